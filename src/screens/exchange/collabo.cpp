/*
 * Runs the window of a campaign shared with another game: entering the id used there, both games'
 * missions and their rewards. Refill is the heart of it: it asks the server for the state, counts
 * what the player has already done, saves and asks again while there was something new, and then
 * shows the result. Most of the drawing depends on three things together: the campaign's number,
 * which game's side is open, and whether an id is entered. What the server said is kept in m_Data,
 * which is null until the first answer.
 */
#include "screens/exchange/collabo.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/achievements.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/names/se_name.h"
#include "data/player/achievements.h"
#include "data/player/data_store.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/device/device.h"
#include "engine/draw/screen.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/connection/sys_net.h"
#include "net/messages/events.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "screens/exchange/deal.h"
#include "ui/common/ask.h"
#include "ui/common/pictures.h"
#include "ui/common/rewards.h"
#include "ui/common/save.h"

namespace zel {

FIELDS(CollaboWindow, Picture_Main, Picture_Download, List_Missions, Label_Title, Label_Schedule, Label_End,
       Label_OwnId, Label_Id, Label_About, Input_Id, Root_Enter, Root_Entered, Root_Late, Root_Download, Button_About,
       Button_More, OnChangeGame, OnClickEnter, OnClickCopy, OnClickDownload, OnClickAbout, OnClickMore, OnClickReward)

void CollaboWindow::OnOpen(const Ptr<EntityCampaign>& campaign) {
    m_Campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Schedule->text = campaign->sub_text;
    // Each button is there only if it has pictures to open.
    Button_About->SetActive(!PicturePaths(*campaign, campaign->desc_image_list).empty());
    Button_More->SetActive(!PicturePaths(*campaign, campaign->desc2_image_list).empty());
    // Which of these belongs here depends on the server's answer, so they stay hidden until Show.
    for (const Ref<SceneObject>& later : {Root_Enter, Root_Entered, Root_Late, Root_Download}) later->SetActive(false);
    const auto load = [&](const Ref<Picture>& picture, const char* file) {
        Sys::Net()->GetTexture(picture, WithResourceVersion(fmt::format("campaign/{}/{}", campaign->code, file)));
    };
    load(Picture_Main, "collabo_top.png");
    load(Picture_Download, "download.png");
    Refill();
}

Routine CollaboWindow::Refill() {
    // Keeps OnClickEnter from sending an id while the state is being asked for.
    m_IsBusy = true;
    do {
        co_await HearNotices(*this);
        const JsonReqGetCollaboData request(*m_Campaign);
        const auto data = co_await Hear(*this, request, &JsonResGetCollaboData::getData);
        // Without an answer the window closes, and the flag stays set so that nothing can be
        // entered on the way out.
        if (!data) co_return Back();
        // Must be read before m_Data is replaced: only the first answer finds it null. Otherwise
        // the pictures could open again on the next turn or after entering.
        const bool is_first = !m_Data && data->is_first;
        m_Data = data;
        const List<std::string> pages = PicturePaths(*m_Campaign, m_Campaign->desc_image_list);
        if (is_first && !pages.empty()) co_await Open<PicturesWindow>(pages);
        // Nothing new was counted, so the missions just received are up to date.
        if (!CountMissions()) break;
        // The counts are saved before the next turn asks, so that the answer can take them into
        // account.
        co_await SaveAndWait(*this);
    } while (true);
    Show();
    m_IsBusy = false;
}

bool CollaboWindow::CountMissions() {
    const std::string& key = m_Data->mission_code;
    SysDataStore& store = *Sys::DataStore();
    // Nothing counts before an id is entered, nor without a campaign of missions under this code.
    if (m_Data->connect_id.empty() || !store.GetCampaignFirst(CAMPAIGN_KIND::COLLABO_MISSION, key)) return false;
    UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    // A record made just now is news in itself, even if no value is raised below.
    bool is_new = !record.GetCollaboData(key);
    if (is_new) store.NewOrderCollaboAcvData(key);
    if (!record.GetCollaboData(key)) return false;  // there are no missions under that name
    CountReached(CurrentPlayer());
    // Raises a value from 0 to 1 and leaves a higher one alone, so a later turn doesn't report the
    // same thing as new.
    const auto raise = [&](ACV_KIND kind) {
        if (record.GetValueCollabo(key, kind) == 0) is_new |= record.SetValueCollabo(kind, 1);
    };
    raise(ACV_KIND::TUTORIAL_CLEAR);
    raise(ACV_KIND::TOTAL_LOGIN_BONUS);
    // The daily missions count only if they were completed in the present daily record.
    if (record.GetValueDaily(ACV_DAY_KIND::DAILY_MISSION_COMPLETE) > 0) raise(ACV_KIND::DAILY_MISSION_COMPLETE);
    // The update stands first on purpose: with is_new in front, a true value would skip it.
    return store.UpdateAcvRecordCollaboUnlockStepLists(key) || is_new;
}

// ---- What is there --------------------------------------------------------------------------------------------------

List<Ptr<EntityCollaboMission>> CollaboWindow::Missions() const {
    // Needs m_Data, so callers must have had an answer.
    return m_Game == 0 ? m_Data->my_mission_list : m_Data->target_mission_list;
}
std::string CollaboWindow::Filled(std::string text) const {
    const std::pair<std::string_view, const std::string&> words[] = {
        {"{TARGET_APP_NAME}", m_Data->app_name},
        {"{TARGET_ID_NAME}", m_Data->id_name},
        {"{RESULT_DATE}", m_Data->result_date},
        {"{TARGET_INCENTIVE_NAME}", m_Data->incentive_name}};
    // The search goes on behind the word put in, so a word that holds its own placeholder can't
    // keep the loop running. With a word of 3 letters put in at 0, it goes on at 3.
    for (const auto& [place, word] : words)
        for (auto at = text.find(place); at != text.npos; at = text.find(place, at + word.size()))
            text.replace(at, place.size(), word);
    return text;
}

void CollaboWindow::Show() {
    // The values follow the campaign's number, hence the start at 1. The texts below treat a
    // number other than 1 or 2 like Sent.
    enum Phase { Runs = 1, Counted, Sent };
    const int phase = m_Campaign->num;
    const bool is_own = m_Game == 0, is_entered = !m_Data->connect_id.empty();
    // Own missions only: the mail with rewards is spoken of just to those who completed at least
    // one here.
    const bool has_done = std::ranges::any_of(m_Data->my_mission_list, [](const auto& each) { return each->is_clear; });
    // The other game's side has no text while the campaign is being counted; once that is over,
    // both sides say that it has ended.
    Label_End->text = phase == Runs      ? ""
                      : phase == Counted ? is_own ? "コラボ期間は終了しました。\n現在集計中です。" : ""
                      : is_own && has_done ? "コラボ期間は終了しました。\n報酬は受信箱へ送りました。"
                                           : "コラボ期間は終了しました。";
    Label_About->text =
        phase != Runs ? ""
                      : Filled(is_own ? "{TARGET_APP_NAME}の{TARGET_ID_NAME}を登録して、\n依頼を達成しよう。\n"
                                        "報酬は{RESULT_DATE}ごろ、受信箱に届きます。"
                                      : "{TARGET_APP_NAME}で依頼を達成すると、\n{TARGET_INCENTIVE_NAME}がもらえます。");
    Label_OwnId->text = Sys::DataStore()->m_Customer ? std::to_string(Sys::DataStore()->m_Customer->user_id) : "";
    Label_Id->text = m_Data->connect_id;
    // At most one of these three is on. Without an id it is the entry field in phase 1, the late
    // notice in phase 2 and none in phase 3; with an id it is Root_Entered in every phase. The
    // other game's side shows the download instead.
    Root_Enter->SetActive(is_own && phase == Runs && !is_entered);
    Root_Entered->SetActive(is_own && is_entered);
    Root_Late->SetActive(is_own && phase == Counted && !is_entered);
    Root_Download->SetActive(!is_own);
    // Rows read the missions when they are filled, so they follow m_Game and m_Data.
    const auto fill = [this](SceneObject& row, int i) { FillRow(row, *Missions()[i]); };
    List_Missions->Show(Missions().Count(), Bound(this, fill));
}
void CollaboWindow::FillRow(SceneObject& row, const EntityCollaboMission& mission) {
    row.FindBelow("Text")->Get<Label>()->text = mission.desc;
    row.FindBelow("Clear")->SetActive(mission.is_clear);
    const Ref<SceneObject> things = row.FindBelow("Things");
    for (int i = 0; i < things->ChildCount(); ++i) {
        const Ref<SceneObject> place = things->Child(i);
        // Rows have a fixed number of places: those left over are hidden, and rewards beyond them
        // are not shown.
        place->SetActive(i < mission.incentives.Count());
        if (i >= mission.incentives.Count()) continue;
        const EntityCollaboMissionIncentive& thing = *mission.incentives[i];
        const Ref<Picture> foreign = place->FindBelow("Foreign")->Get<Picture>();
        // Switched both ways, because the same row may have shown the other game's reward before.
        foreign->Host().SetActive(m_Game == 1);
        if (m_Game == 1) {
            // The other game's things are no items here, so the icon is left empty but for the
            // count and the picture comes from the server by its file name.
            place->Get<ItemIcon>()->Show("", 1, fmt::format("×{}", thing.target_count));
            Sys::Net()->GetTexture(
                foreign, WithResourceVersion(fmt::format("campaign/{}/{}", m_Campaign->code, thing.target_file_name)));
        } else {
            ShowReward(*place->Get<ItemIcon>(), {thing.kind, thing.data, thing.count, "", 0, 0});
        }
    }
}
void CollaboWindow::OnChangeGame(int game) {
    m_Game = game;
    // Before the first answer only the side is noted; Refill shows it later.
    if (m_Data) Show();
}
Routine CollaboWindow::OnClickReward(int row) {
    // The window below shows rewards of this game, which the other side's missions don't have.
    if (m_Game == 1) co_return;
    Rewards things{{}, Missions()[row]->desc};
    for (const auto& thing : Missions()[row]->incentives)
        things.things.push_back({thing->kind, thing->data, thing->count, "", 0, 0});
    things.is_offer = true;
    co_await Open<RewardWindow>(things);
}

// ---- Entering -------------------------------------------------------------------------------------------------------

Routine CollaboWindow::OnClickEnter() {
    // Taken once, so that the id sent is the one that was confirmed, whatever the field holds by
    // then.
    const std::string id = Input_Id->value;
    if (id.empty() || m_IsBusy) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const std::string question = fmt::format("{}\n「{}」\nを登録しますか？", m_Data->id_name, id);
    const bool is_sure = co_await Confirm("登録確認", question, "登録する", "やめる")
                             .Sounding(SE_NAME::LAB_002_SELECT_SMALL, SE_NAME::LAB_006_RETURN);
    if (!is_sure) co_return;
    const JsonReqCollaboConnectFin request(*m_Campaign, id);
    const bool is_entered = co_await Hear(*this, request, &JsonResCollaboConnectFin::connectFin);
    if (is_entered) co_await Tell(m_Campaign->title, m_Data->id_name + "の登録が完了しました");
    // Done whether the id was accepted or not: the new state decides if the entry field stays or
    // gives way to the id.
    Refill();
}
void CollaboWindow::OnClickCopy() {
    Screen::SetClipboard(Label_OwnId->text);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Tell("クリップボードにコピーしました");
}
void CollaboWindow::OnClickDownload() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The address comes with the server's answer, so before that a click only sounds.
    if (m_Data) Device::OpenPage(m_Data->url);
}
Routine CollaboWindow::OnClickAbout() {
    const List<std::string> paths = PicturePaths(*m_Campaign, m_Campaign->desc_image_list);
    co_await Open<PicturesWindow>(paths);
}
Routine CollaboWindow::OnClickMore() {
    const List<std::string> paths = PicturePaths(*m_Campaign, m_Campaign->desc2_image_list);
    co_await Open<PicturesWindow>(paths);
}

}  // namespace zel
