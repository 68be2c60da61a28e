/*
 * Prepares a battle: shows the stage with its foes, costs, missions and prizes, and lets the
 * player change the agents and cats that will go. Whatever is shown is drawn from m_Choice,
 * m_Stage and m_Party. A change of party is stored for the stage and then drawn by showParty,
 * while a change of difficulty redraws everything. The window ends by answering with the choice,
 * the party and whether to skip the battle. CatWindow, opened from here, sorts the player's cats,
 * shows one in detail and gives back the number of the one to take.
 */
#include "screens/quest/prepare.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/agents_order.h"
#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/stage.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/player/agent_info.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/boss_poses.h"
#include "data/player/event_areas.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/motion/fade.h"
#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"
#include "screens/agents/choose.h"
#include "screens/agents/detail.h"
#include "screens/agents/tile.h"
#include "screens/arms/detail.h"
#include "screens/arms/growth.h"
#include "screens/quest/effects.h"
#include "screens/quest/news.h"
#include "screens/quest/rescue.h"
#include "screens/quest/tower_page.h"
#include "ui/anim/move.h"
#include "ui/common/enemy_page.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/places.h"
#include "ui/widgets/skill_icon.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(PartyMember, Face, Sprite_Kind, Sprite_Tag, Camps, Label_Name, Label_Power, Label_Bonus, Root_Member, Root_Empty,
       Mark_Cat, Mark_Number)
FIELDS(PrepareWindow, Place, Picture_Event, Foe, Label_Foe, Label_About, Root_About, Leader, Label_Stage,
       Label_Advantage, Label_Cost, Label_Free, Label_Given, Label_Warning, Label_Auto, Former, Label_Ooparts,
       Label_Artifact, Root_Ooparts, Root_Artifact, Side, Board, OnClickTypes, Label_NoContinue, Label_Random,
       Sprite_Enemies, Sprite_Advantage, Sprite_Points, Sprite_Key, Item_First, Item_Master, Members, Bosses, Cats,
       Grounds, Missions, MissionMarks, CatPlaces, Root_Missions, Button_Skip, Button_Auto, Button_Recommend,
       Mark_First, Button_Hard, Button_Turn, Button_Go, Label_Go, Label_Hard, OnClickMember, OnHoldMember, OnClickGrow,
       OnClickEffects, OnClickHard, OnClickCat, OnClickRecommend, OnClickTurn, OnClickAuto, OnClickGo, OnClickSkip,
       OnClickBoss)
FIELDS(CatWindow, List_Cats, Label_Sort, Label_View, Label_Name, Label_Camp, Label_Skills, Picture, Stars_Shown,
       Button_None, Root_Shown, OnClickCat, OnClickTake, OnHoldCat, OnClickNone, OnClickSort, OnClickDirection,
       OnClickView)

PREVIEW(PrepareWindow, StageChoice{28})
PREVIEW(CatWindow, QuestParty{}, 0)

namespace {

// The zero value of the type marks an empty place in a party; test for it before looking an agent
// up.
constexpr AGENT_ID kNobody{};

// A prize without a kind or with a count of 0 hides its icon. Callers read that back from
// ActiveSelf to learn whether there is a prize.
void Promise(const Ref<ItemIcon>& icon, const QuestIncentiveData& reward) {
    icon->Host().SetActive(reward.m_Kind != INCENTIVE_KIND::NONE && reward.m_Count > 0);
    if (icon->Host().ActiveSelf()) ShowReward(*icon, reward);
}

}  // namespace

// ---- A place --------------------------------------------------------------------------------------------------------

void PartyMember::Show(AGENT_ID agent, const QuestParty& party, bool has_tag_skill) {
    Root_Member->SetActive(agent != kNobody);
    Root_Empty->SetActive(agent == kNobody);
    // Nothing below may run for an empty place, as each line looks the agent up. What was there
    // before stays filled in under the hidden root.
    if (agent == kNobody) return;
    Face->Set(FaceSprite(agent));
    Label_Name->text = AgentDef::GetName(agent);
    Label_Power->text = fmt::format("総合力 {}", ShownAgent(CurrentPlayer(), agent)->GetTotalPower());
    Sprite_Kind->Set(TypeSprite(AgentDef::GetType(agent)));
    Sprite_Tag->Host().SetActive(has_tag_skill);
    if (has_tag_skill) ShowSkillIcon(*Sprite_Tag, AgentDef::GetTagSkill(agent));
    ShowCamps(Camps, agent);
    // Friends from the same camp help each other, and so does a cat from there.
    const AgentDef::ByCamp levels = AgentDef::GetCampLevels(party.Members());
    // The best of the agent's camps counts: with camps at levels 0 and 2 the label reads ▲2. Level
    // 0, or an agent without a camp, which keeps -1, shows nothing.
    int level = -1;
    // One cat from the agent's camp is enough, be it the event's or the player's own. The loop
    // further down skips numbers that are no longer in the inventory.
    bool has_cat = party.event_cat > 0 && AgentDef::CheckCamp(agent, CampCatDef::GetCamp(party.event_cat));
    for (const AGENT_CAMP camp : AgentDef::GetCamp(agent))
        level = std::max(level, levels.at(static_cast<std::size_t>(camp)));
    for (const int number : party.cats)
        if (const Ptr<CampCatInventory> cat = CurrentPlayer().m_Inventory._camp_cat->GetItem(number))
            has_cat |= AgentDef::CheckCamp(agent, cat->GetCamp());
    Label_Bonus->text = level > 0 ? fmt::format("▲{}", level) : "";
    Mark_Cat->SetActive(has_cat);
}

// ---- The window -----------------------------------------------------------------------------------------------------

void PrepareWindow::OnOpen(const StageChoice& choice) {
    // The stage must be known before its stored party can be read, and both before Refresh. The
    // parts are collected only after that, because Refresh moves some of the lines whose places
    // are recorded as home.
    m_Choice = choice;
    m_Stage = choice.Stage();
    m_Party = StoredParty(*m_Stage);
    Refresh();
    constexpr float kOutside = 700;
    // The step of a part is its turn in the entrance: the side's parts come first from the left,
    // then the board from the right, then the board's lines.
    for (const Ref<SceneObject>& part : Side->Children()) m_Parts.push_back({part, part->Position(), -kOutside, 0});
    m_Parts.push_back({Board, Board->Position(), kOutside, 1});
    for (const Ref<SceneObject>& part : Board->Children()) {
        constexpr float kTop = 330, kBand = 130;
        // Bands of 130 units from the top down give lines at about the same height the same turn:
        // y = 206 falls into band 0 and y = 70 into band 2, so they get steps 2 and 4. The clamp
        // gathers whatever lies above or below into the first or last band.
        const int band = std::clamp(static_cast<int>((kTop - part->Position().y) / kBand), 0, 4);
        // The title gets no turn of its own and arrives with the board.
        if (part->Name() != "Title") m_Parts.push_back({part, part->Position(), kOutside, 2 + band});
    }
    slideIn(0);
}
// Parts before the step `first` stay where they are. OnOpen passes 0 for the whole window,
// OnClickHard 2 to bring in the board's lines alone.
void PrepareWindow::slideIn(int first) {
    constexpr float kStep = 0.09f, kSeconds = 0.2f;
    int heard = 1;
    for (Part& part : m_Parts) {
        if (part.step < first) continue;
        // Only y is read again. The x may belong to a slide that is still under way, and taking it
        // as home would leave the part off its place for good.
        part.home.y = part.object->Position().y;  // some lines stand elsewhere in each way
        // Counted from the first step that moves, so a partial entrance starts at once: step 4
        // waits 0.36 s from 0, but 0.18 s from 2.
        const float delay = kStep * static_cast<float>(part.step - first);
        part.object->SetPosition(part.home + Vec3{part.from, 0, 0});
        Tween::Position(part.object, part.home, kSeconds).SetEase(Ease::OutCubic).Delay(delay);
        // One sound for a step at most, and none for steps 0 and 1 or for hidden parts. The parts
        // are not sorted, so one with a lower step than the last that was heard is silent too.
        if (part.step <= heard || !part.object->ActiveSelf()) continue;
        heard = part.step;
        if (const std::shared_ptr<ISound> sound = Sys::Sound()->PlaySE(SE_NAME::EM_ATK_MISS_01)) sound->Wait(delay);
    }
}
void PrepareWindow::Refresh() {
    showStage();
    showParty();
}

// showGround must come before showMissions, which looks at whether Label_NoContinue is on to lay
// out the frame of the prize.
void PrepareWindow::showStage() {
    showPlace();
    showBosses();
    showGround();
    showCost();
    showMissions();
    showButtons();
}

void PrepareWindow::showPlace() {
    const QuestStageData& stage = *m_Stage;
    const QuestAreaData& area = stage.AreaData();
    // NONE as the better type means that no colour has an edge here; the sprite for it is then
    // hidden.
    const AGENT_TYPE enemies = stage.QuestDiff().Em_Type, better = BattleDef::GetAdvantageType(enemies);
    Place->texture = PictureOfPlace(stage.m_BgName);
    Place->color = QuestDef::IsAgentRaptureStage(stage) ? Params::Battle()->AgentRaptureBackgroudColor : Color();

    const char* const mode = m_Choice.is_ex2 ? "【VERYHARD】" : m_Choice.is_ex ? "【HARD】" : "";
    // A story stage is named by its numbers, such as 3-5 and then its name, and carries no mark of
    // difficulty. The other kinds get the mark after the name.
    Label_Stage->text = QuestDef::IsStory(area.m_QuestKind)
                            ? fmt::format("{}-{}　{}", area.m_AreaNo, stage.m_StageNo, stage.m_StageName)
                            : QuestDef::GetStageName(stage) + mode;
    // Stage names may hold line breaks, which would split the title.
    std::ranges::replace(Label_Stage->text, '\n', ' ');
    Sprite_Enemies->Set(TypeSprite(enemies));
    Sprite_Advantage->Host().SetActive(better != AGENT_TYPE::NONE);
    Sprite_Advantage->Set(TypeSprite(better));
}

// Those of the stage, unless they are a surprise.
void PrepareWindow::showBosses() {
    const QuestStageData& stage = *m_Stage;
    const QuestDifficultySet& diff = stage.QuestDiff();
    // A hard stage without a list of its own has the bosses of the normal one.
    const List<ENEMY_ID>& bosses =
        m_Choice.is_ex && !diff.ExKeySpEmSetList.empty() ? diff.ExKeySpEmSetList : diff.KeySpEmSetList;
    // In a tower the floor tells how many bosses there are, elsewhere the stage's own number does.
    // The list is the limit: floor 2 of a tower with a list of 5 shows 2 of them, floor 8 shows 5.
    const int count =
        std::min(QuestDef::IsTower(stage.AreaData().m_QuestKind) ? stage.m_Floor : stage.m_KeyBravoNum, bosses.Count());
    for (int i = 0; i < Bosses.Count(); ++i) {
        // Where any boss may turn up none is shown, and Label_Random takes their place.
        const bool shown = !diff.IsAllBoss && i < count;
        Bosses[i]->Host().SetActive(shown);
        if (shown) Bosses[i]->Show(bosses[i], QuestDef::GetSkinEnemyStage(stage), parasite());
    }
    Bosses[0]->Host().Parent()->SetScale(count > 3 ? 0.75f : 1.f);  // four of them are crowded
    // Kept in the order of the places, because OnClickBoss finds the boss by the number of the
    // place that was clicked.
    m_Bosses = bosses;
    Label_Random->Host().SetActive(diff.IsAllBoss);
}

void PrepareWindow::showGround() {
    const QuestDifficultySet& diff = m_Stage->QuestDiff();
    struct Condition {
        std::string icon, words;
    };
    // Collected first and laid out afterwards, since the size and place of a line depend on how
    // many there are. The terrain goes before the fields. Both tables are indexed by the value of
    // the enum.
    std::vector<Condition> ground;
    if (diff.StageTerrain != STAGE_TERRAIN::NONE) {
        const auto& terrain = Params::UICmn()->TerrainConditionParamTbl[static_cast<std::size_t>(diff.StageTerrain)];
        ground.push_back({terrain._icon_name, "【地形効果】" + terrain._desc});
    }
    for (const STAGE_SP_ENV field : diff.StageSpEnvList) {
        const auto& air = Params::UICmn()->StageSpEnvParamTbl[static_cast<std::size_t>(field)];
        ground.push_back({air._icon_name, "【フィールド効果】" + air._desc});
    }
    for (std::size_t i = 0; i < Grounds.size(); ++i) {
        SceneObject& line = Grounds[i]->Host();
        line.SetActive(i < ground.size());
        // Lines without a condition are only switched off. Conditions beyond the number of lines
        // are not shown.
        if (i >= ground.size()) continue;
        Grounds[i]->Set(ground[i].icon);
        line.GetBelow<Label>()->text = ground[i].words;
        const bool narrow = ground.size() > 1;  // two of them share the room between the panels
        line.SetScale(narrow ? 0.85f : 1.f);
        Grounds[i]->width = Grounds[i]->height = narrow ? 22 : 28;
        // A single line stands at 206. Two stand 10.5 above and below that, at 216.5 and 195.5,
        // and are smaller so that both fit.
        line.SetPosition({-268, 206 + (narrow ? (i == 0 ? 10.5f : -10.5f) : 0.f), 0});
    }
    Label_NoContinue->Host().SetActive(!diff.AbleContinue);
}

void PrepareWindow::showCost() {
    const QuestStageData& stage = *m_Stage;
    // A rescue is paid in BP, everything else in AP. The sprite beside the number has to follow
    // the same test.
    const int cost = m_Choice.is_rescue ? QuestDef::GetBpCost(stage) : ApCost(m_Choice);
    const ItemIdCount key = EntryItem(stage);
    Label_Cost->text = fmt::format("{}", cost);
    Sprite_Points->Set(m_Choice.is_rescue ? "bp" : "ap");
    Label_Free->Host().SetActive(IsFreeFirstTime(m_Choice));
    // A rescuer sees no entry item, even where the stage has one.
    Sprite_Key->Host().SetActive(key.count > 0 && !m_Choice.is_rescue);
    if (key.count > 0) Sprite_Key->Set(std::to_string(key.item_id));
    // A single one needs no number; 3 of them read ×3.
    Sprite_Key->Host().GetBelow<Label>()->text = key.count > 1 ? fmt::format("×{}", key.count) : "";
}

// Counts for the difficulty now chosen, so the answer changes when the player switches between
// normal and hard.
bool PrepareWindow::areMissionsDone() const {
    const UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    return std::ranges::all_of(quests.GetChallengeClear(m_Stage->m_StageId, m_Choice.is_ex, m_Choice.is_ex2),
                               std::identity());
}
void PrepareWindow::showMissions() {
    const QuestStageData& stage = *m_Stage;
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    const bool has_missions = QuestDef::ValidChallengeMission(stage);
    // One flag for each mission, in the order of the stage's list, which lets the loop use the
    // same index for both.
    const auto done = quests.GetChallengeClear(stage.m_StageId, m_Choice.is_ex, m_Choice.is_ex2);
    // The missions and the description share one area, and one of them at most is on. The
    // description is filled only when it is needed.
    Root_Missions->SetActive(has_missions);
    Root_About->SetActive(!has_missions);
    if (!has_missions) showAbout();
    for (std::size_t i = 0; i < Missions.size(); ++i) {
        // The list of missions is touched only when the stage has valid ones; otherwise the texts
        // are cleared.
        Missions[i]->text = has_missions ? stage.m_ChallengeMissionList[i]->GetDescription() : "";
        MissionMarks[i]->SetActive(has_missions && done.at(i));
    }
    Promise(Item_Master, stage.GetMasterClearReward(m_Choice.is_ex, m_Choice.is_ex2));
    Label_Given->text = areMissionsDone() ? "コンプリート！" : "そろうと";
    const QuestIncentiveData first =
        QuestDef::GetFirstClearReward(stage, m_Choice.is_ex, m_Choice.is_ex2, *CurrentPlayer().m_Inventory._arms);
    Promise(Item_First, m_Choice.is_rescue ? QuestIncentiveData() : first);  // which is its finder's
    const int event = stage.AreaData().m_EventId;
    const bool is_again = event > 0 && EventDef::IsAllOpen(event);  // and it was given before
    // Each difficulty has its own record. The harder kind is asked first, and only the normal one
    // takes account of a stage that is open again.
    const bool is_given = m_Choice.is_ex2  ? quests.IsExtra2Clear(stage.m_StageId)
                          : m_Choice.is_ex ? quests.IsExtraClear(stage.m_StageId)
                                           : quests.IsStageClear(stage.m_StageId, is_again);
    Mark_First->SetActive(is_given && !m_Choice.is_rescue);
    // Without a prize its frame is a mere line.
    const bool has_prize = Item_First->Host().ActiveSelf();
    const Ref<SceneObject> frame = Item_First->Host().Parent();
    frame->SetActive(has_prize || Label_NoContinue->Host().ActiveSelf());
    frame->Get<Sprite>()->height = has_prize ? 118 : 56;
    // Beside a prize the note is narrow and moved to the right; alone it takes the whole width and
    // stands in the middle.
    Label_NoContinue->width = has_prize ? 150 : 400;
    Label_NoContinue->Host().SetPosition({has_prize ? 206.f : 0.f, 0, 0});
}

void PrepareWindow::showButtons() {
    const QuestStageData& stage = *m_Stage;
    const QuestAreaData& area = stage.AreaData();
    const bool all = areMissionsDone();
    Button_Skip->SetActive(QuestDef::IsQuestSkip(stage) && !QuestDef::IsBigBossStage(stage));  // its page offers that
    // Grey doesn't block the click: OnClickSkip then tells the reason.
    Button_Skip->Get<Sprite>()->Set(QuestDef::CheckQuestSkip(stage) ? "button_green" : "button_gray");
    // Stages of events that have no page of their own for their harder kind.
    Button_Hard->SetActive(area.m_QuestKind == QUEST_KIND::EX_TOWER && QuestDef::CheckExMode(stage) &&
                           !QuestDef::ValidExDifficulty(stage));
    // In hard mode `all` speaks of the hard missions, which may well be undone. Without the second
    // test the player couldn't get back to normal.
    m_IsHardOpen = all || m_Choice.is_ex;
    Button_Hard->Get<Sprite>()->Set(m_IsHardOpen ? "button_red" : "button_gray");
    Label_Hard->text = m_Choice.is_ex ? "ノーマル" : "ハード";
    // The name of the remote switch that governs automatic battle on this stage; empty where there
    // is none.
    const std::string automatic = QuestDef::AutoSwitch(stage);
    // Where the server doesn't grant it to everybody, an event's stage must be mastered first, if that helps at all.
    const EX_TOWER_KIND kind = EventDef::GetExTowerKind(area.m_EventId);
    // Three ways to be granted: no missions to master, a story stage, or the server's switch.
    const bool is_granted = !QuestDef::ValidChallengeMission(stage) || QuestDef::IsStory(area.m_QuestKind) ||
                            IsRemoteOn("BattleAutoEnable3");
    const bool can_be_earned = kind == EX_TOWER_KIND::POINT || kind == EX_TOWER_KIND::FORTRESS;
    // Two locks: the player must have unlocked automatic battle at all, and this stage must grant
    // it or be mastered. OnClickAuto gives each its own message.
    m_IsAutoOpen = CurrentPlayer().m_QuestUnlockData.IsUnlockAuto() && (is_granted || all);
    // Shown also while locked, if it can be earned: a POINT event's stage with undone missions has
    // a grey button. In other events that don't grant it there is no button.
    Button_Auto->SetActive(!automatic.empty() && !IsRemoteOff(automatic) && (is_granted || can_be_earned));
    Button_Auto->Get<Sprite>()->Set(m_IsAutoOpen ? "button_blue" : "button_gray");
    static constexpr const char* kAuto[] = {"オート OFF", "オート ON", "オート 高速"};
    // The clamp keeps a stored mode outside 0 to 2 from reading past the three labels.
    Label_Auto->text = kAuto[std::clamp(CurrentSettings()._BattleAutoMode, 0, 2)];
    // Where a helper can come along the button leads to that choice first, except in a rescue.
    Label_Go->text = !HasHelper(stage) ? "バトル開始" : m_Choice.is_rescue ? "救援する" : "助っ人選択へ";
}

void PrepareWindow::showAbout() {
    const QuestAreaData& area = m_Stage->AreaData();
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(area.m_EventId);
    const bool has_boss = QuestDef::IsBigBossStage(*m_Stage);
    // Switched off first, so that a stage with a big boss or without an event shows no banner.
    Picture_Event->Host().SetActive(false);
    if (event && !has_boss) ShowBanner(Picture_Event, *event);
    Foe->Host().SetActive(has_boss);
    Label_Foe->text = area.m_AreaName;
    // The stage's own description goes before that of its area.
    Label_About->text = m_Stage->m_Desc.empty() ? area.m_Desc1 : m_Stage->m_Desc;
    if (!has_boss) return;
    // Made from the choice, since the boss's level is needed to pick its poses.
    const Ptr<EntityBigBossData> boss = NewBoss(m_Choice);
    Foe->Set(PosesOf(boss->enemy_id, boss->lv), "idle");
    Label_Foe->text = EnemyDef::GetName(boss->enemy_id, ENEMY_SKIN::NORMAL);
}

// Another one comes from aside, while the one before fades.
void PrepareWindow::showLeader() {
    // The exchange remembers who is shown now, for the next call. The leader is animated only when
    // one agent follows another: the first showing and a redraw with the same leader stay still.
    const AGENT_ID leader = m_Party.Leader(), before = std::exchange(m_Leader, leader);
    const bool is_other = before != kNobody && before != leader;
    Former->Host().SetActive(is_other);
    Leader->Host().SetActive(leader != kNobody);
    if (leader != kNobody) Leader->Show(*ShownAgent(CurrentPlayer(), leader));
    if (!is_other) return;
    constexpr float kGoes = 0.2f, kComes = 0.7f, kAside = 120;
    Former->Show(*ShownAgent(CurrentPlayer(), before));
    Fade(Former, 1, 0, kGoes);
    // Taken from Former, which this method never moves. Leader may still be sliding in from the
    // change before, and its own position would then drift further aside each time.
    const Vec3 home = Former->Host().Position();
    // Starts out invisible, as it would otherwise flash at full strength before the fade takes
    // hold.
    Leader->color.a = 0;
    FadeTo(Leader, 1, kComes);
    Leader->Host().SetPosition(home + Vec3{-kAside, 0, 0});
    Tween::Position(&Leader->Host(), home, kComes).SetEase(Ease::OutCubic);
}

// Run after every change to the party, and also when nothing may have changed, so each step in it
// must bear being repeated.
void PrepareWindow::showParty() {
    showLeader();
    for (int i = 0; i < Members.Count(); ++i) {
        const bool shown = i < m_Party.agents.Count();
        Members[i]->Host().SetActive(shown);
        // Places beyond the size of the party are hidden and not filled, as they have no entry in
        // the list.
        if (!shown) continue;
        Members[i]->Show(m_Party.agents[i], m_Party, QuestDef::IsTagBattle(m_Stage->m_BattleMode));
        Members[i]->Mark_Number->SetActive(m_Stage->m_BattleMode == BATTLE_MODE::TAG_MTM);  // each meets one boss
    }
    Button_Recommend->SetDisable(isFixed());
    // Turning the order round needs at least two members.
    Button_Turn->SetActive(m_Party.Members().Count() > 1);
    showRelics();
    showCats();
    showAdvantage();
    // A refusal disables the button and its reason is shown. A warning uses the same label, but
    // the player may still go.
    const Refusal why = CheckParty(m_Choice, m_Party);
    Button_Go->SetDisable(false);  // which gives it back its colour
    Button_Go->Get<Sprite>()->Set(m_Choice.is_ex2 ? "button_red" : m_Choice.is_ex ? "button_purple" : "button");
    Button_Go->SetDisable(static_cast<bool>(why));
    Label_Warning->text = why ? why.Why() : WarnOfParty(m_Choice, m_Party);
    Label_Warning->Host().SetActive(!Label_Warning->text.empty());
}

void PrepareWindow::showRelics() {
    const auto& arms = CurrentPlayer().m_ArmsUnlockData;
    // Builds one line from the levels of the four types. The first carries the heading and the
    // others a dot: levels 3, 5, 2 and 1 end in "Lv 3・5・2・1".
    const auto levels = [](const char* word, auto level) {
        std::string text = word;
        for (int type = 0; type < 4; ++type)
            text += fmt::format("{}{}", type ? "・" : "　Lv ", level(AGENT_TYPE{type}));
        return text;
    };
    // Each kind of relic stays hidden until its lock has been raised above 0.
    Root_Ooparts->SetActive(arms._ooparts_lock > 0);
    Root_Artifact->SetActive(arms._artifact_lock > 0);
    Label_Ooparts->text = levels("オーパーツ", [&](AGENT_TYPE type) { return arms.GetOopartsLevel(type); });
    Label_Artifact->text = levels("アーティファクト", [&](AGENT_TYPE type) { return arms.GetArtifactLevel(type); });
}

void PrepareWindow::showCats() {
    const bool has_cats = IsRemoteOn("CampCatEnable");
    for (int i = 0; i < Cats.Count(); ++i) {
        const bool is_open = isCatPlaceOpen(i);
        // The first place is there whenever cats are enabled. The second also shows while locked,
        // once the server announces it.
        CatPlaces[i]->SetActive(has_cats && (i == 0 || is_open || IsRemoteOn("CampCatFrame2Enable")));
        CatPlaces[i]->FindBelow("Locked")->SetActive(!is_open);
        // An event's cat takes the first place and pushes the player's own back by one: place 1
        // then holds cats[0], and place 0 gets -1, which stands for the event's cat. Without one
        // the numbers are the same.
        const int own = m_Party.event_cat > 0 ? i - 1 : i;
        const Ptr<CampCatInventory> cat =
            own < 0 ? nullptr : CurrentPlayer().m_Inventory._camp_cat->GetItem(m_Party.cats[own]);
        // The event's cat is known by its item, the player's by a number in the inventory. A
        // number that finds nothing gives 0, an empty place.
        const int item = own < 0 ? m_Party.event_cat : cat ? cat->_item_id : 0;
        Cats[i]->Host().SetActive(item > 0);
        CatPlaces[i]->FindBelow("Hint")->SetActive(is_open && item == 0);
        if (item > 0) Cats[i]->Set(CatSprite(item));
    }
}

// Whether their colours are strong against the stage's.
void PrepareWindow::showAdvantage() {
    // Without a better type there is nothing to recommend for, and both the button and the words
    // go.
    const bool matters = BattleDef::GetAdvantageType(m_Stage->QuestDiff().Em_Type) != AGENT_TYPE::NONE;
    const bool good = HasAdvantage(*m_Stage, m_Party);
    Button_Recommend->Host().SetActive(matters);
    const Ref<AnimLocalScale> pulse = Label_Advantage->Get<AnimLocalScale>();
    if (matters && !good) {
        // Started only when at rest, because this runs after every change and would otherwise
        // begin the pulse anew.
        if (!pulse->IsActiveAnim()) pulse->StartAnim();
    } else {
        pulse->StopAnim();
        // The animation may stop halfway, so the size is put back by hand.
        pulse->Host().SetScale(1);
    }
    Label_Advantage->text = !matters ? "" : good ? "相性ばつぐん！" : "相性がよくありません";
    Label_Advantage->color = good ? Color{0.61f, 0.94f, 0.63f, 1} : Color{1, 0.6f, 0.54f, 1};
}

// In a single battle the event's agent is the whole party, so there is nothing to choose, and no
// recommendation either.
bool PrepareWindow::isFixed() const {
    return m_Stage->m_BattleMode == BATTLE_MODE::SINGLE && PromisedAgent(*m_Stage) != kNobody;
}

ENEMY_ID PrepareWindow::parasite() const {
    const QuestDifficultySet diff = m_Stage->QuestDiff();
    // The harder kind is asked first and wins if both flags are set.
    return m_Choice.is_ex2 ? diff.VeryParasiteEm : m_Choice.is_ex ? diff.ExParasiteEm : diff.ParasiteEm;
}
Routine PrepareWindow::OnClickBoss(int place) {
    const ENEMY_ID boss = m_Bosses[place];
    co_await Open<EnemyPageWindow>(boss, QuestDef::GetSkinEnemyStage(*m_Stage), parasite());
}
Routine PrepareWindow::OnClickMember(int place) {
    const AGENT_TYPE better = BattleDef::GetAdvantageType(m_Stage->QuestDiff().Em_Type);
    AgentQuestion question{.now = m_Party.agents[place]};
    // An event tells of one of them, in just these clothes.
    const AGENT_ID promised = PromisedAgent(*m_Stage);
    // The player can't swap the promised agent out of a larger party, but may change the others.
    if (isFixed() || (promised != kNobody && question.now == promised && m_Party.agents.Count() > 1))
        co_return (void) co_await Tell(AgentDef::GetName(promised) +
                                       "は、このイベントの主役です。\n編成から外せません");
    // The promised agent in other clothes counts as the same one, and can't stand beside them.
    if (promised != kNobody)
        question.waits = [promised](AGENT_ID id) { return id != promised && AgentDef::CheckSameness(id, promised); };
    // Two who fight side by side, or each against one of the others, are never fewer.
    question.may_be_none =
        QuestDef::IsTagBattle(m_Stage->m_BattleMode) && question.now != kNobody && m_Party.Members().Count() > 1;
    question.with_samples = QuestDef::IsValidSampleAgent(*m_Stage);
    // Asks m_Party while the choice is open, so it marks those who are in the party at that
    // moment.
    question.mark = [this](AGENT_ID id) { return m_Party.agents.Contains(id) ? "編成中" : ""; };
    if (better != AGENT_TYPE::NONE) {
        question.suits = [better](AGENT_ID id) { return AgentDef::GetType(id) == better; };
        question.hint = AgentDef::GetAgentTypeName(better) + "タイプが有利です";
    }
    const std::optional<AGENT_ID> agent = co_await Open<AgentChoice>(question);
    // Without an answer the player has closed the choice, and the party stays as it is.
    if (agent) put(place, *agent);
}
// Stored before it is drawn, so that the party is kept even if the player leaves without going to
// battle.
void PrepareWindow::put(int place, AGENT_ID agent) {
    m_Party.Place(place, agent);
    StoreParty(*m_Stage, m_Party);
    showParty();
}
Routine PrepareWindow::OnHoldMember(int place) {
    // An empty place has no agent to tell about, and holding it does nothing.
    if (const AGENT_ID agent = m_Party.agents[place]; agent != kNobody) co_await Open<AgentDetail>(agent);
}
Routine PrepareWindow::OnClickGrow() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await FindPage(MAIN_MENU_KIND::AGENT)(*this, std::to_string(static_cast<int>(m_Party.Leader())));
    // The agents may come back stronger, and their shown power and the checks on the party must
    // follow.
    showParty();
}
Routine PrepareWindow::OnClickEffects() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<EffectsWindow>(m_Party);
}
Routine PrepareWindow::OnClickTypes() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const List<std::string> pages{"relative_merits_of_type1", "relative_merits_of_type2"};
    co_await ShowHelp(*this, pages);
}
void PrepareWindow::OnClickHard() {
    if (!m_IsHardOpen) return (void)Tell("ステージミッションクリアで開放");
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_2);
    // Switches between normal and hard. The harder flag is dropped both ways, as this button knows
    // just two states.
    m_Choice.is_ex = !m_Choice.is_ex;
    m_Choice.is_ex2 = false;
    // Not showStage alone: the check of the party and the colour of the button to go depend on the
    // choice as well. The party itself is kept.
    Refresh();
    slideIn(2);
}
void PrepareWindow::OnClickSkip() {
    // A refusal is told and the window stays; otherwise it closes with the same answer as for a
    // battle, marked as a skip.
    if (const Refusal why = CheckSkip(*m_Stage))
        Tell(why.Why());
    else
        leave(true);
}
// The server's switch closes all the places. Beyond that only a second place that is the player's
// own needs to be unlocked.
bool PrepareWindow::isCatPlaceOpen(int place) const {
    const bool is_second = place == 1 && m_Party.event_cat == 0;  // beside the event's cat there is always room
    return IsRemoteOn("CampCatButtonEnable") &&
           (!is_second || CurrentPlayer().m_QuestUnlockData.IsUnlockCampCatFrame2());
}
Routine PrepareWindow::OnClickCat(int place) {
    // Asked before the other tests, since the event's cat can't be changed even where the place is
    // open.
    if (m_Party.event_cat > 0 && place == 0) co_return (void) co_await Tell("陣営ネコの変更はできません");
    if (!isCatPlaceOpen(place)) co_return (void) co_await Tell("まだ解放されていません");
    if (CurrentPlayer().m_Inventory._camp_cat->GetCount() == 0)
        co_return (void) co_await Tell("陣営ネコを所持していません");
    // Beside the event's cat the player has one place, the second on the screen but cats[0] in the
    // party.
    const int own = m_Party.event_cat > 0 ? 0 : place;
    const std::optional<int> cat = co_await Open<CatWindow>(m_Party, m_Party.cats[own]);
    // Done even when no cat was chosen, as cats can be evolved from that window and used up. It
    // comes before the chosen one is placed.
    for (int& number : m_Party.cats)  // one may have gone when another evolved
        if (!CurrentPlayer().m_Inventory._camp_cat->GetItem(number)) number = 0;
    if (cat) m_Party.PlaceCat(own, *cat);
    // Also after a cancelled choice, so that no number of a vanished cat stays in the stored
    // party.
    StoreParty(*m_Stage, m_Party);
    showParty();
}
void PrepareWindow::OnClickRecommend() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const QuestParty party = RecommendedParty(m_Choice, m_Party);
    // Agents and cats are compared, and if both are the same the player is told so; a silent
    // redraw would look like a dead button.
    if (party.agents == m_Party.agents && party.cats == m_Party.cats)
        return void(Sys::CmnUI()->CmnDialog()->OpenMessage("もう、おすすめの編成です", true));
    m_Party = party;
    StoreParty(*m_Stage, m_Party);
    showParty();
}
void PrepareWindow::OnClickTurn() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // Empty places are turned round along with the agents.
    std::ranges::reverse(m_Party.agents);
    StoreParty(*m_Stage, m_Party);
    showParty();
}
void PrepareWindow::OnClickAuto() {
    // The first message is for players who have no automatic battle yet, the second for those who
    // have it but not on this stage.
    if (!CurrentPlayer().m_QuestUnlockData.IsUnlockAuto()) return (void)Tell("まだ解放されていません");
    if (!m_IsAutoOpen) return (void)Tell("ステージミッションコンプリートで\n開放されます");
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    CurrentSettings().ToggleAutoBattleFlag();
    SaveCurrentSettings();
    // The party is untouched, so drawing the stage is enough to change the button's label.
    showStage();
}
// The party goes along as it stands; whoever opened the window learns from is_skip whether to
// fight.
void PrepareWindow::leave(bool is_skip) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Answer({.choice = m_Choice, .party = m_Party, .is_skip = is_skip});
}

// ---- Which cat ---------------------------------------------------------------------------------------------------

void CatWindow::OnOpen(const QuestParty& party, int current) {
    m_Members = party.Members();
    m_Current = current;
    // The setting holds the direction and then the key. Anything but two numbers is replaced,
    // since show reads both without asking.
    if (CurrentSettings()._CampCatSelectSort.Count() != 2) CurrentSettings()._CampCatSelectSort = {0, 0};
    // The cat already in the party is looked at first. If there is none, show takes the first of
    // the list.
    m_Shown = CurrentPlayer().m_Inventory._camp_cat->GetItem(current);
    show();
    // Only after show, which fills the list that is searched here.
    seek();
}
// Rebuilds the whole list from the inventory and the settings. It runs on opening, after each
// change of sorting or view, and after a cat may have been evolved.
void CatWindow::show() {
    static constexpr const char* kNames[] = {"入手順", "進化", "レアリティ", "陣営"};
    const List<int>& order = CurrentSettings()._CampCatSelectSort;
    const bool up = order[0] == 1;
    Label_Sort->text = std::string(kNames[std::clamp(order[1], 0, 3)]) + (up ? " ▲" : " ▼");
    Label_View->text = CurrentSettings()._CampCatSelectViewFavorite ? "お気に入りのみ" : "すべて表示";

    const CampCatInventoryList& bag = *CurrentPlayer().m_Inventory._camp_cat;
    m_Cats = CurrentSettings()._CampCatSelectViewFavorite ? bag.GetFavoriteItems() : bag.GetItems();
    // Three numbers compared one after the other, so the later ones decide ties. Item numbers and
    // camps are negated because the usual order is descending: of two cats equal in growth and
    // rarity, with items 101 and 105, -101 is larger and 101 comes first.
    const auto key = [&](const CampCatInventory& cat) -> std::array<std::int64_t, 3> {
        const int rare = ArmsDef::ArmsRareSortedList.at(static_cast<std::size_t>(cat.GetRare())),
                  camp = -static_cast<int>(cat.GetCamp());
        switch (order[1]) {
            case 1:
                return {cat._grow, rare, -cat._item_id};
            case 2:
                return {rare, camp, -cat._item_id};
            case 3:
                return {camp, rare, -cat._item_id};
            default:
                return {cat._idx, 0, 0};
        }
    };
    // Descending swaps the two sides rather than negating the result, which would break the strict
    // order that sort needs.
    std::ranges::sort(m_Cats, [&](const auto& a, const auto& b) { return up ? key(*a) < key(*b) : key(*b) < key(*a); });
    // Taking the cat away is offered only if the place holds one that still exists.
    Button_None->SetActive(bag.GetItem(m_Current) != nullptr);
    // Looked up in the whole inventory and not in the list. A cat that the view for favourites
    // leaves out therefore stays on show, though no row is lit for it.
    if (m_Shown && !bag.GetItem(m_Shown->_idx)) m_Shown = nullptr;  // used up for another
    if (!m_Shown && !m_Cats.empty()) m_Shown = m_Cats[0];
    List_Cats->Show(m_Cats.Count(), Bound(this, [this](SceneObject& row, int i) {
                        const CampCatInventory& cat = *m_Cats[i];
                        row.FindBelow("Cat")->Get<Sprite>()->Set(CatSprite(cat._item_id));
                        row.FindBelow("Name")->Get<Label>()->text = cat.GetInfo() ? cat.GetInfo()->_name : "";
                        row.GetBelow<StarRow>()->Show(cat._grow, cat.GetGrowMax());
                        row.FindBelow("Helps")->SetActive(std::ranges::any_of(
                            m_Members, [&](AGENT_ID id) { return AgentDef::CheckCamp(id, cat.GetCamp()); }));
                        // Two different marks: this one is for the cat in the party, the lit row
                        // further down for the one being looked at.
                        row.FindBelow("Chosen")->SetActive(cat._idx == m_Current);
                        row.FindBelow("Favorite")->SetActive(cat._favorite);
                        row.FindBelow("Locked")->SetActive(cat._protection);
                        row.Get<Sprite>()->Set(m_Cats[i] == m_Shown ? "row_on" : "row");
                    }));
    showOne();
}
void CatWindow::seek() {
    const auto at = std::ranges::find(m_Cats, m_Shown);
    // A cat that the view leaves out isn't found, and the list stays where it is.
    if (at != m_Cats.end()) List_Cats->ScrollTo(static_cast<int>(at - m_Cats.begin()));
}
void CatWindow::showOne() {
    Root_Shown->SetActive(m_Shown != nullptr);
    // With no cat to show, the panel is hidden and nothing is read.
    if (!m_Shown) return;
    const AGENT_CAMP camp = m_Shown->GetCamp();
    Picture->Set(CatSprite(m_Shown->_item_id));
    Label_Name->text = m_Shown->GetInfo() ? m_Shown->GetInfo()->_name : "";
    // A cat without a camp gets words that fit any of them.
    Label_Camp->text = camp == AGENT_CAMP::NONE ? "どの陣営とも" : AgentDef::GetCampName(camp) + "陣営";
    Stars_Shown->Show(m_Shown->_grow, m_Shown->GetGrowMax());
    // The skills are appended one by one, so those of the cat before must go first.
    Label_Skills->text.clear();
    for (const ArmsSkillParam& skill : m_Shown->GetSkill())
        Label_Skills->text +=
            fmt::format("[ffe0a0]{}[-]\n{}\n", skill._skill_name, ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id));
}
void CatWindow::OnClickCat(int row) {
    // A second click on the same cat changes nothing and makes no sound.
    if (m_Shown == m_Cats[row]) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Shown = m_Cats[row];
    // The order hasn't changed, so the rows are drawn again without sorting, to move the light to
    // the new one.
    List_Cats->Refresh();
    showOne();
}
Routine CatWindow::OnHoldCat(int row) {
    // A Ptr of its own keeps the cat through both windows, whatever becomes of m_Shown meanwhile.
    const Ptr<CampCatInventory> cat = m_Shown = m_Cats[row];
    if (co_await Open<CatDetail>(cat)) co_await Open<EvolveCatWindow>(cat->_idx);
    // The cat may have evolved or others been used up, so the list is built again and scrolled to
    // the one shown.
    show();
    seek();
}
void CatWindow::OnClickSort() {
    // Goes round the four keys, 3 being followed by 0. The number must match the names and the
    // cases in show.
    CurrentSettings()._CampCatSelectSort[1] = (CurrentSettings()._CampCatSelectSort[1] + 1) % 4;
    SaveCurrentSettings();
    show();
}
void CatWindow::OnClickDirection() {
    // The direction is 0 or 1, and 1 means ascending; the subtraction flips it.
    CurrentSettings()._CampCatSelectSort[0] = 1 - CurrentSettings()._CampCatSelectSort[0];
    SaveCurrentSettings();
    show();
}
void CatWindow::OnClickView() {
    // Saved like the sorting, so that the window opens with the same view next time.
    CurrentSettings()._CampCatSelectViewFavorite = !CurrentSettings()._CampCatSelectViewFavorite;
    SaveCurrentSettings();
    show();
}

}  // namespace zel
