/*
 * Turns the outcome of a battle into windows shown one after another. GainsOf and PointLookOf make
 * plain data out of the result and the tables, the windows put such data into their widgets, and
 * the Tell routines open them, each waiting until one is closed before the next. ThankHelper runs
 * the window for the lender of an agent: its heart goes through GiveHeart, and its answer leads to
 * a friend request.
 */
#include "ui/common/gains.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/reward.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_def.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "ui/common/ask.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/pictures.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/widgets/face.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(GainWindow, Icon, Label_Title, Label_Exp, Max, OnClickHelp)
FIELDS(EventPointWindow, Figure, Host_Picture, Icon, Icon_Small, Label_Title, Label_Get, Label_Amount, Label_Bonus,
       OnClickHelp)
FIELDS(ThanksWindow, Face, Face2, Label_Name, Label_Friends, Label_Coins, Label_Goods, Coins, Goods, Thanked,
       Button_Good, Button_Ask, Button_Cancel, Button_Confirm, OnClickGood, OnClickAsk, OnClickFace, OnClickHelp)
PREVIEW(GainWindow, Gain{"オーパーツ経験値", "Board", "type_1", 120, true, {"ooparts_status"}})
PREVIEW(EventPointWindow, EventGain{211, 1250, 1234567, 1.5f, ""})

namespace {

void Help(const List<std::string>& pages) { Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open(pages, {}); }

// The kind is the front part of four page names: "artifact" gives "artifact_status",
// "artifact_type_level" and so on.
List<std::string> HelpOn(const std::string& kind) {
    return {kind + "_status", kind + "_type_level", kind + "_type_exp", kind + "_check_status"};
}

}  // namespace

// Starts from the defaults of PointLook and replaces just what the event's row fills in. An event
// without a row, with empty texts or of another kind keeps the defaults.
PointLook PointLookOf(int event_id) {
    PointLook look;
    // Generic, because the tables have rows of different types that share these two field names.
    const auto take = [&](const auto* event) {
        if (!event) return;
        if (!event->_point_name.empty()) look.name = event->_point_name;
        if (!event->_point_icon_name.empty()) look.icon = event->_point_icon_name;
    };
    switch (EventDef::GetExTowerKind(event_id)) {
        case EX_TOWER_KIND::BIG_BOSS:
        case EX_TOWER_KIND::GUERRILLA:
            take(EventDef::GetBigBossEventParam(event_id));
            break;
        case EX_TOWER_KIND::FORTRESS:
            take(EventDef::GetFortressEventParam(event_id));
            break;
        case EX_TOWER_KIND::POINT:
            take(EventDef::GetPointEventParam(event_id));
            break;
        default:
            break;
    }
    return look;
}

// ---- Old finds and camps --------------------------------------------------------------------------------------------

void GainWindow::OnOpen(const Gain& gain) {
    Label_Title->text = gain.title;
    Icon->Set(Atlas::Find(gain.atlas), gain.icon);
    Label_Exp->text = fmt::format("+{}", gain.exp);
    Max->SetActive(gain.is_max);
    // Copied, as the button may be clicked long after the caller's gain is gone.
    m_Help = gain.help;
}
void GainWindow::OnClickHelp() { Help(m_Help); }

// The first of each kind that got anything.
List<Gain> GainsOf(const JsonResChunkBattleResult& result) {
    const UserArmsUnlockData& levels = Sys::DataStore()->m_UserGameData->m_ArmsUnlockData;
    List<Gain> gains;
    // Walks through the amounts by position and adds a gain for the first that is at least 1, then
    // stops, so a kind gives one box at most. With attack 0 and defense 120 it stops at i = 1 and
    // shows +120 with the icon and level of type 1.
    const auto add = [&](const char* title, const char* help, std::initializer_list<int> all, const auto& icon_of,
                         const auto& is_max) {
        int i = 0;
        for (const int exp : all) {
            if (exp >= 1) {
                const std::pair<std::string, std::string> icon = icon_of(i);
                gains.push_back({title, icon.first, icon.second, exp, is_max(i), HelpOn(help)});
                return;
            }
            ++i;
        }
    };
    // The position is cast straight to AGENT_TYPE, so the amounts below must stand in the order of
    // its values, from 0 on.
    const auto type = [](int i) { return std::pair<std::string, std::string>("Board", TypeSprite(AGENT_TYPE{i})); };
    // The level is read from the player's data at this moment, not from the result. Whether the
    // box says "max" depends on what the store holds when GainsOf is called.
    add("オーパーツ経験値", "ooparts",
        {result.ooparts_attack_exp, result.ooparts_defense_exp, result.ooparts_technical_exp,
         result.ooparts_special_exp},
        type, [&](int i) { return levels.GetOopartsLevel(AGENT_TYPE{i}) >= ArmsDef::GetOopartsMaxLevel(); });
    add("アーティファクト経験値", "artifact",
        {result.artifact_attack_exp, result.artifact_defense_exp, result.artifact_technical_exp,
         result.artifact_special_exp},
        type, [&](int i) { return levels.GetArtifactLevel(AGENT_TYPE{i}) >= ArmsDef::GetArtifactMaxLevel(); });
    // Camps are counted from 1 and positions from 0, hence the i + 1: camp_training_3_exp stands
    // at i = 2 and belongs to AGENT_CAMP{3}.
    add(
        "陣営訓練経験値", "camp_training",
        {result.camp_training_1_exp, result.camp_training_2_exp, result.camp_training_3_exp, result.camp_training_4_exp,
         result.camp_training_5_exp, result.camp_training_6_exp, result.camp_training_7_exp, result.camp_training_8_exp,
         result.camp_training_9_exp, result.camp_training_10_exp, result.camp_training_11_exp,
         result.camp_training_12_exp},
        [](int i) { return std::pair<std::string, std::string>("Common", CampSprite(AGENT_CAMP{i + 1})); },
        [&](int i) { return levels.GetCampTrainingLevel(AGENT_CAMP{i + 1}) >= ArmsDef::GetCampTrainingMaxLevel(); });
    return gains;
}

// ---- Points of an event ---------------------------------------------------------------------------------------------

void EventPointWindow::OnOpen(const EventGain& gain) {
    m_EventId = gain.event_id;
    const PointLook look = PointLookOf(gain.event_id);
    Label_Title->text = look.name + "獲得";
    Label_Get->text = UniUtil::Get3ketaFormatStr(gain.get);
    Label_Amount->text = UniUtil::Get3ketaFormatStr(gain.amount);
    // A rate of 1 is no bonus and hides the label. A rate of 1.5 without a text of its own reads
    // "BONUS ×1.5".
    Label_Bonus->Host().SetActive(gain.bonus > 1);
    Label_Bonus->text = fmt::format("{} ×{}", gain.bonus_text.empty() ? "BONUS" : gain.bonus_text, gain.bonus);
    for (const Ref<Sprite>& icon : {Icon, Icon_Small}) icon->Set(Atlas::Find("Common"), look.icon);
    // Shown at once, and hidden only when the event's own picture has come. With no net or no
    // picture the figure stays.
    Figure->Show(EventDef::GetHost(gain.event_id));
    if (const Ref<SysNet> net = Sys::Net())
        net->GetTextureAsync(EventPath(gain.event_id, "chara/main.png"),
                             Bound(this, [this](const Ptr<Texture>& texture) {
                                 Host_Picture->texture = texture;
                                 Figure->Host().SetActive(!texture);
                             }));
}
// Does nothing for an event that can't be found or has no pages.
Routine EventPointWindow::OnClickHelp() {
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(m_EventId);
    const List<std::string> pages = event ? PagesOf(*event) : List<std::string>();
    if (!pages.empty()) co_await Open<PicturesWindow>(pages);
}

// Holds the result by Ptr, since it is read again after each window has been waited for.
Routine TellGains(Component& /*owner*/, Ptr<JsonResChunkBattleResult> result) {
    for (const Gain& gain : GainsOf(*result)) co_await Open<GainWindow>(gain);
    // Without points there is no window for them, even if the result names an event.
    if (result->event_get_point < 1) co_return;
    const EventGain points{result->event_point_id, result->event_get_point, result->event_acc_point,
                           result->event_bonus_rate, result->event_bonus_text};
    co_await Open<EventPointWindow>(points);
}

// Marks only refers to the caller's list, so that list has to live until its rewards have been
// copied into told.
Routine TellMarks(Component& /*owner*/, Marks marks) {
    if (marks.rewards.empty()) co_return;
    const EntityIncentive& first = *marks.rewards[0];
    // With the next mark at 500 and 320 now, the line says that 180 are left. Exactly 0 means that
    // none is left and gives the closing words; a negative number adds nothing.
    const std::string next = marks.next >= 1   ? fmt::format("\n次報酬まで あと{}", marks.next - marks.now)
                             : marks.next == 0 ? fmt::format("\n{}", marks.all)
                                               : "";
    // The first reward speaks for all of them: its title heads the window, and its to_inventory
    // decides the flag.
    Rewards told{{}, first.title + next, !first.to_inventory, SE_NAME::POPUP};
    for (const Ptr<EntityIncentive>& reward : marks.rewards)
        told.things.push_back({INCENTIVE_KIND{reward->kind}, reward->data, reward->count, "", 0, 0});
    co_await Open<RewardWindow>(told);
}

Routine TellVoteTickets(Component& /*owner*/, int count) {
    constexpr int kVoteTicket = 7500;
    const Rewards tickets{{{INCENTIVE_KIND::ITEM, kVoteTicket, count, "", 0, 0}}, "キャラクター人気投票用アイテム獲得"};
    if (count > 0) co_await Open<RewardWindow>(tickets);
}

// ---- Whose agent came along -----------------------------------------------------------------------------------------

void ThanksWindow::OnOpen(const EntityOnlineAgentStatus& helper, const HelperThanks& thanks,
                          const std::string& check_key) {
    m_User = helper.user_id;
    m_CheckKey = check_key;
    // Kept so that a heart given later can raise the number shown without asking the server for
    // it.
    m_Goods = thanks.goods;
    ShowFace(*Face, AGENT_ID{thanks.agent});
    ShowFace(*Face2, AGENT_ID{thanks.agent_2});
    Label_Name->text = helper.nickname;
    Label_Friends->text = fmt::format("フレンド数 {} / {}", thanks.friends, thanks.friends_max);
    Coins->SetActive(thanks.coins > 0), Goods->SetActive(thanks.coins > 0);
    Label_Coins->text = fmt::format("+{}", thanks.coins);
    NimbrelUtil::GoodResizeText(*Label_Goods, m_Goods, 50);
    Thanked->SetActive(false);
    // Either the pair of ask and cancel or the single confirm, never both.
    Button_Ask->SetActive(thanks.may_ask), Button_Cancel->SetActive(thanks.may_ask);
    Button_Confirm->SetActive(!thanks.may_ask);
}

Routine ThanksWindow::OnClickFace(int which) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // May be unset; then the click has only its sound.
    if (ShowLentAgent) co_await ShowLentAgent(*this, m_User, which);
}
void ThanksWindow::OnClickHelp() { Help({"friend_pr"}); }

// It counts when the server says so; until then, and after a failure, the button waits for another try.
Routine ThanksWindow::OnClickGood() {
    // The button is hidden before the wait, so a second tap while the request is on its way ends
    // here, and no two hearts are asked for at once.
    if (!Button_Good->ActiveSelf()) co_return;
    Button_Good->SetActive(false);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const bool is_given = co_await GiveHeart(*this, m_User, m_CheckKey, "BattleResult");
    Button_Good->SetActive(!is_given);
    if (!is_given) co_return;
    Thanked->SetActive(true);
    // Only the label counts one more; m_Goods keeps the number the window was opened with.
    NimbrelUtil::GoodResizeText(*Label_Goods, m_Goods + 1, 50);
}

// Takes its texts by value: the request below refers to them, and they live in the routine until
// the wait is over.
Reply<bool> GiveHeart(Component& owner, int user, std::string key, std::string what) {
    const auto asked = std::make_shared<Asked>();
    asked->quiet = asked->failsAtOnce = true;
    // An answer counts only if addGood is above 0. One that can't be parsed is judged by a fresh
    // JsonResAddGood instead.
    asked->sound = [] { return Sys::Net()->ParseJSON<JsonResAddGood>().value_or(JsonResAddGood()).addGood > 0; };
    const auto request = [&] { return Sys::Net()->CreateGameRequest(JsonReqAddGood(user, key, what)); };
    co_await Ask(owner, request, asked);
    co_return asked->answered;
}

Routine ThankHelper(Component& owner, Ptr<EntityOnlineAgentStatus> helper, HelperThanks thanks, std::string check_key) {
    // The window needs a helper and a reason: coins to show or leave to ask. With 0 coins and
    // may_ask set it still opens.
    if (!helper || (thanks.coins < 1 && !thanks.may_ask)) co_return;
    // OnClickAsk gives the answer that leads on to the request; without an answer the routine ends
    // here.
    if (!co_await Open<ThanksWindow>(*helper, thanks, check_key)) co_return;
    const JsonReqAddFriendRequest request(helper->user_id);
    const bool is_sent = co_await Hear(owner, request, &JsonResAddFriendRequest::addFriendRequest);
    // Told on success alone.
    if (is_sent) co_await Tell("フレンド申請を送りました");
}

}  // namespace zel
