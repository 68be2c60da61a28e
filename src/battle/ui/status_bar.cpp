// The bar around the agents' frames: what they share.
#include "app/util/random.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/ui/skill_board.h"
#include "battle/ui/status.h"
#include "battle/ui/status_parts.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/interface.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "ui/widgets/buttons.h"

namespace zel {

// m_PlStatusFrames must bring at least one frame: PlStatusUI reads the first without a test, and
// further ones are made from it. m_UsePlStatusFrames isn't listed because SetPlayerParam fills it.
FIELDS(BattleUIStatus, m_SkillBoard, m_Sprite_EnergyGauge, m_Root_Buddy, m_Root_Buddy_StatusFrame, m_Buddy_Icon,
       m_PlStatusFrames, m_Label_Atk, m_Label_Percent_Energy, m_Label_Hungry, m_Buddy_RestTurn,
       m_CounterLabel_EnergyNum, m_Gauge_Hungry, m_Anim_Hungry, m_Buddy_CounterSprite_HP, m_Buddy_CounterSprite_DUR,
       m_Buddy_CounterSprite_HP_D, m_Buddy_CounterSprite_DUR_D, m_Anim_StatusHelpButton, m_Button_MenuBtn,
       m_Button_TypeBtn, m_Button_MissionBtn, m_Button_AutoBtn, m_Button_SwitchAgent, m_Label_AutoBtn, m_Buddy_DieText,
       m_Buddy_NextText, m_Buddy_HelperIcon, m_Sprite_CampCat_1, m_Sprite_CampCat_2, m_Signs_Ground, BeginnerButton,
       m_Sign_Score, m_Vacant)

// Who leads, or the whole party when it fights side by side: then all are small, two in a row.
void BattleUIStatus::SetPlayerParam(const Ptr<PlayerParam>& pl_param) {
    m_PlParam = pl_param;
    const BattleSetting& setting = Sys::Battle()->Setting();
    // Both are needed: a tag battle with a single member is shown like any other, with one large
    // frame for pl_param.
    const bool party = setting.IsBattleModeTag() && setting.m_MemberPlParams.size() > 1;
    const List<Ptr<PlayerParam>> members = party ? setting.m_MemberPlParams : List<Ptr<PlayerParam>>{pl_param};
    m_SkillBoard->SetCache(members);
    m_Label_Atk->Host().Parent()->SetActive(!party);
    if (party) {
        m_Root_Buddy->SetPosition({-405, -10});  // in their midst
        placeEnergy(true);
    }
    // The vacant signs stand for the third place and the fourth: a party of two shows both, a
    // party of three only the second, a party of four none.
    for (std::size_t i = 0; i < m_Vacant.size(); ++i) m_Vacant[i]->SetActive(party && members.size() < 3 + i);
    m_UsePlStatusFrames.clear();
    for (std::size_t i = 0; i < members.size(); ++i) {
        // Missing frames are copied from the first and stay in m_PlStatusFrames for later calls,
        // while m_UsePlStatusFrames names those that now have an agent. As i rises by one, a
        // single copy each time is enough.
        if (i == m_PlStatusFrames.size())
            m_PlStatusFrames.push_back(Instantiate(PlStatusUI(), PlStatusUI()->Host().Parent()));
        const Ref<BattleUIStatusPlayer>& frame = m_PlStatusFrames[i];
        frame->SetPlayerParam(members[i]);
        m_UsePlStatusFrames.push_back(frame);
        if (!party) continue;
        frame->SetSmall(0.45f);
        // Even places stand left and odd ones right, the first two above: the third member, at
        // index 2, comes to -503, -94. There is room for four; a fifth would land on the third.
        frame->Host().SetPosition({i % 2 ? -307.0f : -503.0f, i < 2 ? 231.0f : -94.0f});
    }
}
void BattleUIStatus::SetBattleSetting(const Ptr<BattleSetting>& setting) {
    // Must be called before InitialApplyImmediate and the methods for hunger, ground and buddy,
    // which read m_BtlSetting without a test.
    m_BtlSetting = setting;
    SetPlayerParam(setting->m_PlParam);
}
Ref<BattleUIStatusPlayer> BattleUIStatus::GetPlayerStatusUI(const Ptr<PlayerParam>& pl_param) const {
    // Compares the pointers, not what the records contain, so a copied record isn't found. Whoever
    // has no frame, such as a waiting buddy, gets that of the leading agent.
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        if (frame->m_PlParam == pl_param) return frame;
    return PlStatusUI();
}

void BattleUIStatus::InitialApplyImmediate(bool isContinue, bool isResume) {
    const BattleSetting& setting = *m_BtlSetting;
    ApplyAtk();
    // As with the repair meter of a frame, the gauge is drawn from the number the counter is
    // showing, so it fills while the count runs.
    m_CounterLabel_EnergyNum->_Callback_Update = [this] {
        writeEnergy(m_PlParam->GetAddEngGaugeRate(m_CounterLabel_EnergyNum->_DispValue));
    };
    m_CounterLabel_EnergyNum->SetValue(m_PlParam->_energy_num, true);
    writeEnergy(m_PlParam->GetCurrentEngGaugeRate());
    Restore_Stomach(true);
    ApplySkill(false);
    // An id of 0 or less means no cat: the sprite is hidden, and CatSprite isn't asked for a name.
    const auto cat = [](Sprite& sprite, int id) {
        sprite.Host().SetActive(id > 0);
        if (id > 0) sprite.Set(CatSprite(id));
    };
    cat(*m_Sprite_CampCat_1, setting.m_CampCat1), cat(*m_Sprite_CampCat_2, setting.m_CampCat2);
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        frame->InitialApplyImmediate(isContinue, isResume);
    // Comes after the frames have been filled, because it ends in checkAbnormalStatus, which reads
    // their icons.
    ApplyAbnormalStIcon(false);

    m_Sign_Score->SetActive(setting.m_IsScoreMode);
    const bool lesson = setting.m_IsTutorial || setting.m_IsTutorialFreePlay;
    for (const Ref<UICommonButton>& button : {m_Button_MenuBtn, m_Button_TypeBtn, m_Button_MissionBtn})
        button->SetDisable(lesson);
    // Where a party can fight by itself this is false, so outside challenge missions a party sees
    // at most one of the two buttons, the mission's or the auto one.
    const bool party_without_auto = setting.IsBattleModeTag() && !setting.m_IsAvailableAuto;
    m_Button_MissionBtn->SetActive(!setting.m_IsBigBossStage && (setting.m_IsChallengeMission || party_without_auto));
    m_Button_AutoBtn->SetActive(!setting.m_IsBigBossStage && setting.m_IsAvailableAuto &&
                                (setting.m_ChallengeMissionComplete || setting.m_AutoModeActive));
    SetDispModeAutoBtn(setting.m_SetAutoModeSwitch);
    // The pages for beginners stay at hand in the first area, and where a big boss has rules of its own.
    const bool first = setting.m_QuestKind == QUEST_KIND{} && setting.m_QuestAreaID <= 1;
    BeginnerButton->SetActive(!lesson && (first || setting.m_IsBigBossStage));
    // Asks whether the beginners' button is visible, so it must follow the line that decides it.
    // If it is, the auto button moves 52 to the left to make room.
    m_Button_AutoBtn->Host().SetPosition({BeginnerButton->ActiveSelf() ? 484.0f : 536.0f, 412});
    // ApplyAbnormalStIcon has already done this once, but placeSigns measures from the auto
    // button, whose place and visibility have been settled only since then. Without the second
    // call the signs could stand under the button.
    ApplyGround();

    // On floor 10 of 10 the buddy's corner is hidden, on floor 9 it is still there.
    const bool top_floor = setting.IsBattleModeTagMTM() && setting.m_TowerFloor == setting.m_MaxTowerFloor;
    m_Root_Buddy->SetActive((setting.IsValidSupport() || setting.IsBattleModeTagMTM()) && !top_floor);
    if (m_Root_Buddy->ActiveSelf()) ApplyBuddyStatus(true);
}

void BattleUIStatus::writeEnergy(float rate) {
    m_Sprite_EnergyGauge->fill = rate;
    m_Label_Percent_Energy->text = Percent(rate);
}
void BattleUIStatus::AddTempEnergyNum(float add_num) {
    CmnUIFloatCounterLabel& count = *m_CounterLabel_EnergyNum;
    // Capped where the record will be after the step, counting what is already on its way: with a
    // next value of 50 and a goal of 47, adding 6 becomes 3.
    count.StartAddCount(std::min(add_num, static_cast<float>(m_PlParam->_next_energy_num) - count.Goal()));
}
void BattleUIStatus::SetFull_EnergyNumAnim() {
    m_CounterLabel_EnergyNum->StartToValue(static_cast<float>(m_PlParam->_next_energy_num));
}

void BattleUIStatus::AddTempStomach(float add_stomach, bool isUpdateUI) {
    // 95 of 100 plus 10 stays at 100, and 5 minus 10 is 0. Only the shown value moves, and the
    // record is left as it is. clamp needs _stomach_max to be 0 or more.
    m_TempStomach = std::clamp(m_TempStomach + add_stomach, 0.0f, m_PlParam->_stomach_max);
    if (isUpdateUI) showStomach();
}
void BattleUIStatus::Restore_Stomach(bool isUpdateUI) {
    // Drops whatever AddTempStomach has run ahead and starts again from the record.
    m_TempStomach = m_PlParam->_stomach;
    if (isUpdateUI) showStomach();
}
// The energy has the room for itself where nobody is hungry.
void BattleUIStatus::placeEnergy(bool alone) {
    SceneObject& energy = *m_Sprite_EnergyGauge->Host().Parent();
    const bool party = isParty();
    energy.SetPosition({alone ? -384.0f : -465.0f, -284});
    // Beside the hunger gauge the energy is 130 wide; alone it gets 294, or 330 in a party. The
    // frame around it is derived from this width, so the two have to change together.
    m_Sprite_EnergyGauge->width = !alone ? 130 : party ? 330 : 294;
    energy.Get<Sprite>()->width = m_Sprite_EnergyGauge->width + 6;
    energy.FindBelow("Icon")->SetPosition({alone ? -185.0f : -102.0f, 0});
    m_Gauge_Hungry->Host().Parent()->SetActive(!alone);
}
void BattleUIStatus::showStomach() {
    // Without a maximum the rate is 0, which avoids dividing by zero and shows the agent as
    // hungry.
    const float rate = m_PlParam->_stomach_max > 0 ? std::max(m_TempStomach, 0.0f) / m_PlParam->_stomach_max : 0;
    // At 80 of 100 the hunger gauge disappears and the energy spreads out; at 74 it is back. In a
    // tag battle it stays hidden whatever the rate.
    placeEnergy(rate >= 0.75f || m_BtlSetting->IsBattleModeTag());
    m_Gauge_Hungry->StartToValue(rate);
    // Rounded up, so that 0.4 percent still reads 1% and 0% means that truly nothing is left.
    m_Label_Hungry->text = fmt::format("{}%", static_cast<int>(std::ceil(rate * 100)));
    // Exactly a quarter is already written in red.
    m_Label_Hungry->color = rate > 0.25f ? Color{1, 1, 1, 1} : Color{1, 0.45f, 0.35f, 1};
    Run(*m_Anim_Hungry, rate <= 0);
    // The animation may have stopped halfway, so the scale is put back by hand.
    if (rate > 0) m_Anim_Hungry->Host().SetScale(1);
    // A party has no picture that is the hungry one's alone, and whoever is down stays pale.
    if (!isParty() && !m_PlParam->IsDie()) PlStatusUI()->SetAgentHungryAnim(m_TempStomach <= 0);
}

void BattleUIStatus::ApplyAtk() { m_Label_Atk->text = std::to_string(m_PlParam->GetSummaryAtk()); }
bool BattleUIStatus::ShowsFirstAir() const {
    return !m_BtlSetting->IsBattleModeTag() || Sys::Battle()->m_Computer->m_StageTerrain == STAGE_TERRAIN::NONE;
}
void BattleUIStatus::ApplyGround() {
    const BattleRules& rules = *Sys::Battle()->m_Computer;
    const UICmnParam& texts = *Params::UICmn();
    // Collected before anything is drawn, because the number of signs decides how large they are
    // and where they stand.
    std::vector<std::pair<std::string, int>> signs;  // and their levels
    // The enumerator is used as the row's index, so each table must keep the order of its enum. A
    // level of 0 writes no number.
    const auto add = [&](const auto& rows, auto which, int level = 0) {
        signs.emplace_back(rows[static_cast<std::size_t>(which)]._icon_name, level);
    };
    if (rules.m_StageTerrain != STAGE_TERRAIN::NONE) add(texts.TerrainConditionParamTbl, rules.m_StageTerrain);
    // Only the first special environment gets a sign, and not until m_GroundsTold has counted one.
    if (ShowsFirstAir() && !rules.m_StageSpEnvList.empty() && m_GroundsTold > 0)
        add(texts.StageSpEnvParamTbl, rules.m_StageSpEnvList[0]);
    // Gardens live as long as somebody who grows them.
    const auto grows = [&](bool (PlayerParam::*garden)() const) {
        // One living member who grows the garden is enough; the fallen don't count. The method to
        // ask comes in as a pointer, so both gardens share this test.
        return std::ranges::any_of(m_BtlSetting->m_MemberPlParams, [&](const Ptr<PlayerParam>& member) {
            return !member->IsDie() && (*member.*garden)();
        });
    };
    if (grows(&PlayerParam::IsPhalaenopsis)) add(texts.SubTerrainConditionParamTbl, STAGE_SUB_TERRAIN::PHALAENOPSIS);
    if (grows(&PlayerParam::IsLunaflarenopsis))
        add(texts.SubTerrainConditionParamTbl, STAGE_SUB_TERRAIN::LUNAFLARENOPSIS,
            m_BtlSetting->StageTerrainLunaflarenopsisLevel());

    // Places without a sign are hidden, and signs beyond the last place are left out.
    for (std::size_t i = 0; i < m_Signs_Ground.size(); ++i) {
        Sprite& sign = *m_Signs_Ground[i];
        sign.Host().SetActive(i < signs.size());
        if (i >= signs.size()) continue;
        sign.Set(signs[i].first);
        // Emptied when there is no level, or the number of an earlier sign would remain on this
        // place.
        sign.Host().GetBelow<Label>(true)->text = signs[i].second > 0 ? std::to_string(signs[i].second) : "";
    }
    placeSigns(static_cast<int>(signs.size()));
}
// Between the way to the boss and the buttons they have little room: there they stand one above the other.
void BattleUIStatus::placeSigns(int count) {
    constexpr float kLeft = 367, kRight = 600, kSize = 52, kHeight = 74;
    const SceneObject& button = m_Button_AutoBtn->Host();
    // The row ends at the left edge of the auto button, or at kRight if that is hidden. A button
    // at 484 that is 100 wide leaves it at 434.
    const float right =
        button.ActiveSelf() ? button.Position().x - static_cast<float>(button.Get<Sprite>()->width) / 2 : kRight;
    // Up to 600 there is room for four columns, up to 434 for one. At least one is kept even if
    // the button leaves less, since the count is divided by it below.
    const int columns = std::max(static_cast<int>((right - kLeft) / kSize), 1);
    // Division rounded up: five signs in four columns make two rows. No signs would make none, so
    // one is the least, for rows is a divisor as well.
    const int rows = std::max((count + columns - 1) / columns, 1);
    // Two rows share the height of 74, so each sign shrinks to 37; a single row keeps the full 52.
    const float size = std::min(kHeight / static_cast<float>(rows), kSize), middle = rows > 1 ? 419 : 412;
    for (int i = 0; i < m_Signs_Ground.Count(); ++i) {
        SceneObject& sign = m_Signs_Ground[i]->Host();
        const auto column = static_cast<float>(i % columns), row = static_cast<float>(i / columns);
        // Rows spread evenly around the middle, the first on top: with two rows of 37 they stand
        // at 437.5 and 400.5. A single row stands exactly on the middle.
        sign.SetPosition({kLeft + (column + 0.5f) * size, middle + (static_cast<float>(rows - 1) / 2 - row) * size});
        sign.SetScale(size / kSize);
    }
}
void BattleUIStatus::ApplySkill(bool anim) {
    if (Sys::Battle()->m_IsSimulated) return;  // nobody looks
    m_SkillBoard->ApplySkillIcon(anim);
    // A lone agent never gets this mark, and the board isn't asked. In a party the icon is found
    // by the member's own _frame, not by the place in this list.
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        frame->SetDispSkillOk(isParty() && m_SkillBoard->IconOf(frame->Frame())->IsReady());
    m_SkillBoard->ApplyBoardSkillNameAndDesc();
}
void BattleUIStatus::ApplyAbnormalStIcon(bool init) {
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames) frame->ApplyAbnormalStIcon();
    ApplyGround();
    // In a party each is silent for themselves, unless a great shadow silences all.
    const EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    const bool is_silent = !isParty() && m_PlParam->IsSkillDisable();
    // IsExistBigBoss has to be asked first: m_BigBoss may only be used when there is one.
    SetDispSkillLock(is_silent || (enemies.IsExistBigBoss() && enemies.m_BigBoss->IsFieldSkillLock()), init);
}
void BattleUIStatus::SetDispSkillLock(bool flag, bool /*init*/) {
    m_SkillBoard->SetDispBoardLock(flag);
    // The frames change their lock icons before checkAbnormalStatus counts icons. In the other
    // order the help button would go by the state before.
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames) frame->SetDispSkillLockIcon(flag);
    checkAbnormalStatus();
}
// Icons are small in a party: the button that explains them calls for a look.
void BattleUIStatus::checkAbnormalStatus() {
    // Fallen members are left out by name of the record: applyDie only hides their grid, so their
    // icons can still be in the list.
    const bool any = isParty() && std::ranges::any_of(m_UsePlStatusFrames, [](const Ref<BattleUIStatusPlayer>& frame) {
                         return !frame->m_PlParam->IsDie() && !frame->DispStatusIcons().empty();
                     });
    m_Anim_StatusHelpButton->Host().SetActive(any);
    Run(*m_Anim_StatusHelpButton, any);
}
void BattleUIStatus::SetEnabledSkillCollider(bool flag) { m_SkillBoard->SetEnabledSkillCollider(flag); }

void BattleUIStatus::SetDispModeAutoBtn(int mode_switch) {
    // One arrow for mode 1, two for anything above, none for 0 or less.
    m_Label_AutoBtn->text = mode_switch < 1 ? "AUTO" : mode_switch == 1 ? "AUTO ▶" : "AUTO ▶▶";
    m_Button_AutoBtn->Get<Sprite>()->Set(mode_switch < 1 ? "button_gray" : "button");
    // A running auto mode closes the open skill board. Turning it off doesn't open it again.
    if (mode_switch >= 1) m_SkillBoard->StartClose();
}

void BattleUIStatus::SetDispRestSwitchAgent(bool flag, int turn) {
    m_Buddy_RestTurn->Host().SetActive(flag);
    m_Buddy_RestTurn->text = std::to_string(turn);
}
void BattleUIStatus::ApplyBuddyStatus(bool /*anim*/) {
    const Ptr<PlayerParam> buddy = m_BtlSetting->GetNextBuddyPlParam();
    // With nobody left to come, the corner keeps what it showed last.
    if (!buddy) return;
    m_Buddy_Icon->Set(FaceSprite(buddy->_agent_id));
    const bool dead = buddy->IsDie(), waits = m_BtlSetting->m_RestSwitchAgentTurn != 0;
    // In an MTM battle the buddy is marked as next instead of having gauges, and the button for
    // switching is disabled below.
    const bool comes_next = m_BtlSetting->IsBattleModeTagMTM(), broken = buddy->IsArmorBreak();
    m_Root_Buddy_StatusFrame->SetActive(!comes_next);
    m_Buddy_NextText->SetActive(comes_next);
    m_Buddy_HelperIcon->SetActive(buddy->_is_helper);
    // As in a frame, what lies above the maximum goes to a second bar. All bars of a fallen buddy
    // are set to 0, whatever rates the record would give.
    m_Buddy_CounterSprite_HP->SetValue(dead ? 0 : buddy->GetRateHP(), true, true);
    m_Buddy_CounterSprite_HP_D->SetValue(dead ? 0 : buddy->GetRateDeepHP(), true, true);
    m_Buddy_CounterSprite_DUR_D->SetValue(dead ? 0 : buddy->GetRateDeepDUR(), true, true);
    // Armour that is broken shows how far it is mended.
    const float armour = broken ? buddy->GetCurrentRepairGaugeRate() : buddy->GetRateDUR();
    m_Buddy_CounterSprite_DUR->SetValue(dead ? 0 : armour, true, true);
    m_Buddy_CounterSprite_DUR->_Sprite->Set(broken ? "fill_repair" : "fill_armour");
    m_Buddy_DieText->SetActive(dead);
    // Each of the three is enough to forbid switching.
    m_Button_SwitchAgent->SetDisable(dead || waits || comes_next);
    // The turns still to wait are hidden for a fallen buddy, even if some remain.
    SetDispRestSwitchAgent(!dead && waits, m_BtlSetting->m_RestSwitchAgentTurn);
}

void BattleUIStatus::PutOutRings() {
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames) {
        frame->SetDispSelected(false, false, false);
        // SetDispSelected doesn't look at this flag itself, so whoever lights a ring has to ask it
        // first.
        frame->m_IsRingOut = true;
    }
}
void BattleUIStatus::CheckPlDyingAnim() {
    // Each frame goes by its own record here, while SetAgentDyingAnim below touches only the
    // leading agent's and the show around it.
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        frame->SetAgentDyingAnim(frame->m_PlParam->IsPlayerDying());
}
void BattleUIStatus::SetAgentDyingAnim(bool flag) {
    PlStatusUI()->SetAgentDyingAnim(flag);
    // There may be no performer; the frame is changed all the same.
    if (const Ref<BattleShow>& show = Sys::Battle()->m_Performer) show->PlayPlDying(flag);
}

void BattleUIStatus::ShowComment(int level) {
    if (Sys::Battle()->Setting().m_IsTutorialProgressPlay) return;  // a lesson speaks itself
    List<Ref<BattleUIStatusPlayer>> living;
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames) {
        // Silences everybody first, the fallen included, so that two comments never overlap when
        // the next speaker is somebody else.
        frame->StopComment();
        if (!frame->m_PlParam->IsDie()) living.push_back(frame);
    }
    // One of the living is drawn at random. With nobody alive the list is empty and has no first
    // entry to take, hence the test.
    if (!living.empty()) UniUtil::GetRandomList(living, 1)[0]->ShowComment(level);
}

// Runs from the number now shown to the record's, fraction included.
void BattleUIStatus::Restore_EnergyNum() { m_CounterLabel_EnergyNum->StartToValue(m_PlParam->_energy_num); }
void BattleUIStatus::Restore_EnergyNumAnim() {
    // Starts over at 0 and ends on the whole part, so 12.7 counts up to 12.
    m_CounterLabel_EnergyNum->StartCount(0, std::floor(m_PlParam->_energy_num));
}

}  // namespace zel
