/*
 * Lets the player pick a lent agent for a battle and confirm the departure. HelperWindow keeps
 * stage, party and boss; its load asks the server for helpers that suit them and fills the rows. A
 * click on a row or on going alone leads through decide to SetOutWindow, and only a yes there
 * makes HelperWindow answer, with the helper or with null for nobody. The end of the file hands
 * the view of a lent agent to other screens through ShowLentAgent.
 */
#include "screens/quest/helpers.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/agents_order.h"
#include "data/actions/quests.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/event.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "data/player/arms_skill.h"
#include "data/player/boss_poses.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/team_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/connection/sys_net.h"
#include "net/messages/friends.h"
#include "net/records/big_boss.h"
#include "net/records/people.h"
#include "screens/agents/detail.h"
#include "screens/quest/raid_facts.h"
#include "ui/anim/look.h"
#include "ui/common/ask.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(HelperWindow, List_Helpers, OnClickHelper, OnHoldHelper, OnClickAlone, OnClickReload, OnClickHelp)
FIELDS(SetOutWindow, Faces, Foe, Sprite_Points, Label_Foe, Label_Hp, Label_Mood, Label_Cost, Label_Question, Bar,
       Bar_Mood, Root_Party, Root_Boss, Mark_Helper, Mark_Free, Button_Go, OnClickGo)

PREVIEW(HelperWindow, StageChoice{2110101}, QuestParty{}, nullptr, false)
PREVIEW(SetOutWindow, StageChoice{2110101}, QuestParty{.agents = {AGENT_ID{1}, AGENT_ID{2}}}, AGENT_ID{5}, nullptr)

// What the player's team adds to its members' help.
static int TeamBonus() {
    // Adds up the skills of this kind that the team's level grants; without a team it is 0. Each
    // value is cut to a whole number before it is added, so 1.5 and 1.5 make 2.
    const auto& team = Sys::DataStore()->m_MyTeam;
    int bonus = 0;
    if (team)
        for (const ArmsSkillParam& skill : TeamDef::GetLevelPassiveSkillList(team->lv))
            if (skill._kind == ARMS_SKILL_KIND::TEAM_HELP_POWERUP) bonus += static_cast<int>(skill._value);
    return bonus;
}

namespace {

// What an event grants whose agent comes along.
class EventFavours {
  public:
    explicit EventFavours(const QuestAreaData& area) {
        const int event = area.m_EventId;
        const EX_TOWER_KIND kind = EventDef::GetExTowerKind(event);
        // Set before the early return; For leaves out the friend lines for these two kinds.
        m_HasBoss = kind == EX_TOWER_KIND::BIG_BOSS || kind == EX_TOWER_KIND::GUERRILLA;
        // Outside events, and in the later areas of a GUERRILLA event, the lists stay empty, so
        // For finds nothing to say about anybody.
        if (event < 1 || (kind == EX_TOWER_KIND::GUERRILLA && area.m_AreaNo > 1)) return;
        m_Main = EventDef::GetMainBonusHelperEventAgents(event, kind);
        m_All = EventDef::GetEventHelperAgents(event, kind);
        m_Better = EventDef::GetEventAdvantageAgents(event, kind);
        m_Effect = EventDef::GetPickupEffectText(event, kind);
        m_MainText = EventDef::GetPickupMainBonusText(event, kind);
        m_OtherText = EventDef::GetPickupSubBonusText(event, kind);
        m_Param = EventDef::GetBaseEventParam(event);
    }

    // Builds the lines in the order in which the row shows them; the first one is seen at once.
    // Near means friend or team member. The brighter colour marks the better case of each line.
    List<std::string> For(const EntityOnlineAgentStatus& helper) const {
        const bool is_near = helper.is_friend || helper.is_team, is_main = m_Main.Contains(helper.id);
        List<std::string> lines;
        const auto add = [&](bool is_best, const std::string& text) {
            lines.push_back((is_best ? "[ffd24a]" : "[d5dbe6]") + text + "[-]");
        };
        // An agent with an advantage gets this line from anybody, but the text for the main bonus
        // only if the helper is near.
        if (m_Better.Contains(helper.id)) add(is_near, m_Effect + (is_near ? m_MainText : m_OtherText));
        // The lines below are only for agents in m_All; being in m_Main or m_Better alone is not
        // enough.
        if (!m_All.Contains(helper.id)) return lines;
        const std::string more = is_main ? "大UP" : "UP", by = is_main ? m_MainText : m_OtherText;
        // Where the event has no text for the lesser bonus, plain words for a big or a normal rise
        // stand in for both texts.
        if (!m_HasBoss && is_near) add(is_main, m_Effect + (m_OtherText.empty() ? more : by));
        // A stranger grants nothing here, so the line tells what the same agent would bring as a
        // friend.
        if (!m_HasBoss && !is_near) lines.push_back("フレンドなら、" + m_Effect + "UP");
        // The score bonus depends on the team alone; a friend outside it does not bring it. A rate
        // of 1 or less changes nothing worth telling and gets no line.
        if (m_Param && m_Param->_is_bonus_agent_score && helper.is_team) {
            const float rate =
                is_main ? m_Param->_helper_main_agent_score_mul_rate : m_Param->_helper_sub_agent_score_mul_rate;
            if (rate > 1) add(is_main, "獲得スコア" + UniUtil::TimesText(rate));
        }
        return lines;
    }

  private:
    List<AGENT_ID> m_Main, m_All, m_Better;
    std::string m_Effect, m_MainText, m_OtherText;
    const QuestBaseEventParam* m_Param = nullptr;
    bool m_HasBoss = false;
};

}  // namespace

void HelperWindow::OnOpen(const StageChoice& choice, const QuestParty& party, Ptr<EntityBigBossData> boss,
                          bool is_quick) {
    m_Choice = choice;
    m_Party = party;
    m_Boss = boss;
    m_IsQuick = is_quick;
    // Stays 0 without a boss and for the player's own one, so the finder's mark and the wish for
    // the finder in load apply only to the boss of somebody else.
    m_BossOwner = boss && !boss->is_owner ? boss->user_id : 0;
    // Not awaited: the rows come in when the server has answered, while the help below may already
    // be open.
    load();
    UserTutorialData& lessons = Sys::DataStore()->m_UserGameData->m_TutorialData;
    // The order matters, because CheckAndSetFirstInfo also sets the mark. Before the tutorial has
    // ended it is not called, so the help still comes at a later visit.
    if (lessons.IsEnd() && lessons.CheckAndSetFirstInfo(FIRST_INFO::FIRST_HELPER_SELECT)) OnClickHelp();
}
void HelperWindow::OnClickHelp() {
    const List<std::string> pages{"help_select1", "help_select2"};
    // The callback saves the player, and with it the mark that OnOpen may just have set.
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->Open(pages,
                                                               [] { Sys::DataStore()->SaveUserGameData(false); });
}

Routine HelperWindow::load() {
    const Ptr<QuestStageData> stage = m_Choice.Stage();
    const AGENT_TYPE better = BattleDef::GetAdvantageType(stage->QuestDiff().Em_Type);
    // The strongest member of the type that beats the enemy sets the power to ask for: with 12000
    // and 15000 of that type and 20000 of another it is 15000. Without such a member it stays 0.
    int power = 0;
    for (const AGENT_ID id : m_Party.Members())
        if (AgentDef::GetType(id) == better) power = std::max(power, ShownAgent(CurrentPlayer(), id)->GetTotalPower());
    List<AGENT_CAMP> camps = QuestDef::GetCampOnly(*stage, m_Choice.is_ex2);
    // Of the camps that the stage admits, only those remain to which the whole party belongs. If
    // camps 1 and 2 may enter and all members are of camp 2, helpers are wished for from camp 2
    // only.
    std::erase_if(camps, [&](AGENT_CAMP camp) {
        return camp == AGENT_CAMP::NONE ||
               !std::ranges::all_of(m_Party.Members(), [&](AGENT_ID id) { return AgentDef::CheckCamp(id, camp); });
    });
    const int event = stage->AreaData().m_EventId;
    const List<AGENT_ID> favourites =
        event > 0 ? EventDef::GetMainBonusHelperEventAgents(event, QuestDef::GetExTowerKind(stage->m_AreaId))
                  : List<AGENT_ID>{};

    // Names the finder of the boss to the server, so that this player can be among the helpers.
    const List<int> owners = m_BossOwner > 0 ? List<int>{m_BossOwner} : List<int>();
    const JsonReqGetHelperList wish(power, static_cast<int>(better), owners, QuestDef::IsAdvMemberOnly(*stage), camps,
                                    favourites);
    const auto answer = co_await Hear<JsonResGetHelperList>(*this, wish);
    if (!answer) co_return;
    m_Helpers = answer->getHelperList;
    // The rows look up name, type and level of each agent, so those that this game does not know
    // must go before the list is shown.
    std::erase_if(m_Helpers, [](const auto& each) { return !AgentDef::FindAgent(each->id); });  // of newer games
    const EventFavours favours(stage->AreaData());
    // Captures copies of the locals, because rows may be filled after load has ended. The team's
    // bonus is reckoned once for all of them.
    List_Helpers->Show(m_Helpers.Count(), Bound(this, [=, this, bonus = TeamBonus()](SceneObject& row, int i) {
                           const EntityOnlineAgentStatus& helper = *m_Helpers[i];
                           const auto text = [&](const char* name) -> std::string& {
                               return row.FindBelow(name)->Get<Label>()->text;
                           };
                           const bool near = helper.is_friend || helper.is_team;
                           row.FindBelow("Face")->Get<Sprite>()->Set(FaceSprite(helper.id));
                           row.FindBelow("Kind")->Get<Sprite>()->Set(TypeSprite(AgentDef::GetType(helper.id)));
                           text("Name") = helper.nickname;
                           text("Agent") = fmt::format("{}　Lv {} / {}", AgentDef::GetName(helper.id), helper.lv,
                                                       AgentDef::GetMaxLevel(helper.grow));
                           text("Power") = fmt::format("総合力 {}", helper.power);
                           // The test of the id comes first, so its words win over friend and
                           // team.
                           text("Near") = helper.user_id > 100'000'000         ? "旅の仲間"
                                          : helper.is_friend && helper.is_team ? "フレンド・大部隊"
                                          : helper.is_team                     ? "大部隊"
                                          : helper.is_friend                   ? "フレンド"
                                                                               : "";
                           // Friends and team members share one rate of support; everybody else
                           // has the other.
                           text("Strength") = fmt::format("攻撃力{}%", near ? Params::Battle()->SupportFriendStatusRate
                                                                            : Params::Battle()->SupportOtherStatusRate);
                           text("Team") = bonus > 0 && helper.is_team ? fmt::format("大部隊効果 ▲{}", bonus) : "";
                           // The finder of the boss may be called without limit, other near
                           // helpers as often as call_limit says, and for strangers nothing is
                           // shown.
                           text("Left") = helper.user_id == m_BossOwner ? "[ffeb04]無制限[-]"
                                          : near                        ? fmt::format("あと{}回", helper.call_limit)
                                                                        : "";
                           row.FindBelow("Finder")->SetActive(m_BossOwner > 0 && helper.user_id == m_BossOwner);
                           row.FindBelow("Good")->SetActive(AgentDef::GetType(helper.id) == better);
                           // Must come after the number of calls, which it replaces: a helper who
                           // cannot join needs no count.
                           if (isTaken(helper)) text("Left") = "[ff9a8a]同一編成不可[-]";
                           row.Get<Sprite>()->color = isTaken(helper) ? Color{0.55f, 0.55f, 0.55f, 1} : Color();
                           const List<std::string> lines = favours.For(helper);
                           text("Favour") = lines.empty() ? "" : lines[0];
                           const auto blink = row.FindBelow("Favour")->Get<AnimUILabelBlink>();
                           blink->_ChangeLabels = lines;
                           // Stopped and brought back to full strength first, so that a single
                           // line, or none, stands still and is not left half faded. Only two or
                           // more lines take turns.
                           blink->StopAnim();
                           blink->_Label->color.a = 1;
                           if (lines.Count() > 1) blink->StartAnim();
                       }));
}

// Only one of them can exist.
bool HelperWindow::isTaken(const EntityOnlineAgentStatus& helper) const {
    // Both must hold: an agent that may exist twice can be lent even if the party already has the
    // same one.
    return AgentDef::IsNotDuplicate(helper.id) && m_Party.agents.Contains(helper.id);
}
Routine HelperWindow::OnClickHelper(int row) {
    const Ptr<EntityOnlineAgentStatus> helper = m_Helpers[row];
    // A gray row can still be clicked, so the rule is checked again here, before anything is
    // asked.
    if (isTaken(*helper)) co_return (void) co_await Tell("同一編成不可");
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await decide(helper);
}
Routine HelperWindow::OnClickAlone() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await decide(nullptr);
}

Routine HelperWindow::decide(Ptr<EntityOnlineAgentStatus> helper) {
    const AGENT_ID agent = helper ? helper->id : AGENT_ID{};
    // Only a quick strike passes the boss on. In a normal battle against it SetOutWindow gets null
    // and shows the party instead.
    const Ptr<EntityBigBossData> struck = m_IsQuick ? m_Boss : nullptr;
    const bool sure = co_await Open<SetOutWindow>(m_Choice, m_Party, agent, struck);
    // After a no this window stays open and another helper can be chosen.
    if (sure) Answer(helper);
}

void SetOutWindow::OnOpen(const StageChoice& choice, const QuestParty& party, AGENT_ID helper,
                          Ptr<EntityBigBossData> struck) {
    // One window with two faces: with a boss to strike it shows him and his mood, otherwise the
    // party that sets out.
    Root_Party->SetActive(!struck);
    Root_Boss->SetActive(struck != nullptr);
    const bool is_free = !choice.is_rescue && IsFreeFirstTime(choice);
    Sprite_Points->Set(choice.is_rescue ? "bp" : "ap");
    // A rescue is paid in BP at the price of the stage, everything else in AP, and the sprite
    // above follows the same choice. A rescue is never marked as free.
    Label_Cost->text = std::to_string(choice.is_rescue ? QuestDef::GetBpCost(*choice.Stage()) : ApCost(choice));
    Mark_Free->SetActive(is_free);
    Label_Question->text = struck ? "一撃だけ加勢します。よろしいですか？" : "バトルを開始します。よろしいですか？";
    Button_Go->GetBelow<Label>()->text = struck ? "加勢する" : "出発する";
    if (struck) {
        // Weak below a third of its strength. With hp_max 1000, 333 gives 999 and is weak, while
        // 334 gives 1002 and is idle. Multiplying avoids the rounding of a whole division.
        Foe->Set(PosesOf(struck->enemy_id, struck->lv), struck->hp * 3 < struck->hp_max ? "weak" : "idle");
        Label_Foe->text = EnemyDef::GetName(struck->enemy_id, ENEMY_SKIN::NORMAL) + "  " + PageLevelText(*struck);
        Label_Hp->text = "HP " + UniUtil::Get3ketaFormatStr(struck->hp);
        Bar->value = UniUtil::Share(struck->hp, struck->hp_max);
        Bar_Mood->value = MoodOf(*struck);
        Label_Mood->text = MoodText(*struck);
        return;
    }
    constexpr int kHelpersPlace = 3;
    List<AGENT_ID> agents = party.Members();
    // The helper takes the fourth place, or the one behind the last member if the party is
    // smaller: with 2 members index 2, with 5 index 3, and the last two move back by one.
    const int at = std::min(agents.Count(), kHelpersPlace);
    if (helper != AGENT_ID{}) agents.insert(agents.begin() + at, helper);
    for (int i = 0; i < Faces.Count(); ++i) {
        // Faces without an agent are hidden, so a small party leaves no empty frames.
        Faces[i]->Host().SetActive(i < agents.Count());
        if (i < agents.Count()) Faces[i]->Set(FaceSprite(agents[i]));
    }
    Mark_Helper->SetActive(helper != AGENT_ID{});
    // The index is the one at which the helper was inserted, so the mark hangs on the right face.
    // Without a helper it was hidden just before.
    Mark_Helper->SetParent(&Faces[at]->Host());
    Mark_Helper->SetPosition({0, -64, 0});
}

static Routine Show(Component&, Ptr<EntityOnlineAgentStatus> helper) {
    // The detail window takes an agent in the form of the player's own, so the lent one is wrapped
    // in that first.
    const auto agent = Make<AgentUnlockParam>();
    agent->SetOnlineAgentStatus(helper);
    co_await Open<AgentDetail>(agent);
}
Routine HelperWindow::OnHoldHelper(int row) { co_await Show(*this, m_Helpers[row]); }

// Whom one has met in a battle can be looked at there, too.
static Routine Fetch(Component& owner, int user_id, int which) {
    const auto answer = co_await Hear<JsonResGetHelperData>(owner, JsonReqGetHelperData(user_id, which));
    if (!answer) co_return;
    const Ptr<EntityOnlineAgentStatus> helper = answer->getHelper;
    // Somebody without a helper, or with an agent that this game does not know, cannot be shown;
    // the player is told instead of opening the detail.
    if (!helper || !AgentDef::FindAgent(helper->id)) co_return void(co_await Tell("データの取得に失敗しました"));
    co_await Show(owner, helper);
}
// The variable exists only so that its initialisation puts Fetch into ShowLentAgent at the start
// of the program. Without this line, whoever calls through ShowLentAgent would not reach Fetch.
static const bool s_Fetches = (ShowLentAgent = Fetch) != nullptr;

}  // namespace zel
