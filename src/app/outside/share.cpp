/*
 * Hands invitations, the player's number or a high score to the device for sharing, and opens web
 * pages for posts and reviews. The button handlers only pick text and address; small helpers do
 * the sharing, the sound and the messages, so all invitations behave alike.
 */
#include "app/outside/share.h"

#include "app/services/local_storage.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/replace.h"
#include "data/defs/names/se_name.h"
#include "data/defs/settings.h"
#include "data/player/data_store.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/screen.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(ShareUtility, OnShareClick, OnShareMenuClick, OnLineShareClick, OnPushResultShare)
FIELDS(ReviewManager, RequestReview)

static constexpr const char* kInvitation =
    "みんなで遊ぼう！\n"
    "パズルRPGで戦略バトル！\n"
    "マッチ3の一筆書きパズルRPGゲームで戦略を駆使しながらストーリーの謎を解き明かせ！";

std::string ShareAddress() { return Settings::PageOf(Settings::Get().URL_SHARE, Sys::Net()->ServerUrl); }

static void Share(const std::string& text, const std::string& url, const std::string& more = "") {
    Device::Share(text, Settings::PageOf(url, Sys::Net()->ServerUrl));
    Sys::CmnUI()->CmnDialog()->OpenMessage("クリップボードにコピーしました" + more, true);
}
static void Invite(const std::string& text, const std::string& url) {
    Share(text, url);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}

void ShareUtility::OnShareClick() { Invite(kInvitation, Settings::Get().URL_SHARE); }
void ShareUtility::OnShareMenuClick() { Invite(kInvitation, Settings::Get().URL_SHARE_MENU); }
void ShareUtility::OnLineShareClick() {
    // Before the customer record is there, no number can be shared, and the tap does nothing, not
    // even a sound.
    if (const Ptr<EntityCustomer>& customer = Sys::DataStore()->m_Customer)
        Invite(customer->online_id, Settings::Get().URL_SHARE);
}
void ShareUtility::OnPushResultShare() { SharePicture(); }
Routine ShareUtility::SharePicture() {
    // Waits until the frame is drawn, so that the picture shows what the player sees. If the file
    // can't be written, the text is shared all the same and the message leaves out the path.
    co_await EndOfFrame();
    const std::string picture = Sys::LS()->MakeAbsolutePath("screenShot.png");
    const bool kept = WritePng(picture, Screen::Shot());
    if (!kept) LogError("{} can't be written", picture);
    Share("ハイスコア出したよ!!", Settings::Get().URL_OFFICIAL, kept ? "\n画像：" + picture : "");
}

static void Post(const std::string& page, const std::string& message, const char* trouble) {
    // The message goes into the query of an address, so it is escaped first: a "&" becomes "%26"
    // and doesn't end the text early. Only a page that fails to open brings up the trouble text.
    if (!Device::OpenPage(Replaced(page, "{0}", UrlEscape(message))))
        Sys::CmnUI()->CmnDialog()->OpenMessage(trouble, true, true);
}
void LINE::ShareText(const std::string& message) {
    Post(Settings::Get().URL_POST_LINE, message, "LINEがインストールされていません");
}
void Twitter::ShareText(const std::string& message) {
    Post(Settings::Get().URL_POST_TWITTER, message, "Twitterがインストールされていません");
}

void ReviewManager::RequestReview() {
    Device::OpenPage(Settings::PageOf(Settings::Get().URL_REVIEW, Sys::Net()->ServerUrl));
}

}  // namespace zel
