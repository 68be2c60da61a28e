#include "app/outside/share.h"

#include "app/services/local_storage.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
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

static void Share(const std::string& text, const std::string& url, const std::string& more = "") {
    Device::Share(text, url);
    Sys::CmnUI()->CmnDialog()->OpenMessage("クリップボードにコピーしました" + more, true);
}
static void Invite(const std::string& text, const std::string& url) {
    Share(text, url);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}

void ShareUtility::OnShareClick() { Invite(kInvitation, Settings::Get().URL_SHARE); }
void ShareUtility::OnShareMenuClick() { Invite(kInvitation, Settings::Get().URL_SHARE_MENU); }
void ShareUtility::OnLineShareClick() {
    if (const Ptr<EntityCustomer>& customer = Sys::DataStore()->m_Customer)
        Invite(customer->online_id, Settings::Get().URL_SHARE);
}
void ShareUtility::OnPushResultShare() { SharePicture(); }
Routine ShareUtility::SharePicture() {
    co_await EndOfFrame();
    const std::string picture = Sys::LS()->MakeAbsolutePath("screenShot.png");
    const bool kept = WritePng(picture, Screen::Shot());
    if (!kept) LogError("{} can't be written", picture);
    Share("ハイスコア出したよ!!", Settings::Get().URL_OFFICIAL, kept ? "\n画像：" + picture : "");
}

static bool OpenLine(const std::string& kind, const std::string& content) {
    return Device::OpenPage(fmt::format("line://msg/{}/{}", kind, content));
}
void LINE::ShareText(const std::string& message) {
    if (!OpenLine("text", UrlEscape(message)))
        Sys::CmnUI()->CmnDialog()->OpenMessage("LINEがインストールされていません", true);
}
void LINE::ShareImage(const std::string& url) { OpenLine("image", url); }

void ReviewManager::RequestReview() { Device::OpenPage(Settings::Get().StorePage(Sys::Net()->ServerUrl)); }

}  // namespace zel
