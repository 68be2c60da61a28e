// What follows from a trace once it was shown.
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/perform/act.h"
#include "battle/perform/director.h"
#include "battle/perform/show_row.h"
#include "battle/perform/shows.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "battle/ui/status.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/item_count.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/skill_text.h"
#include "engine/record/fields.h"
#include "net/records/big_boss.h"

namespace zel {

using enum SE_NAME;

// Plays what a trace did to the party and the enemies in a fixed order: heals, confusion, members
// striking each other, reflected damage, transformed enemies, follow-up skills, level-ups. The
// stages read the shared perform parameters and skip their own waits when there is nothing to
// show, so a trace without consequences takes no time. Play awaits showTransforms and
// showFollowUps in turn, so they do not overlap; showLevelUps has no wait and comes last.
class BattlePerformAct_TraceAfter : public BattlePerformActBase {
    COMPONENT(BattlePerformAct_TraceAfter, BattlePerformActBase)

  protected:
    Routine Play() override;

  private:
    Routine showTransforms();
    Routine showFollowUps();
    void showLevelUps();
};
FIELDS(BattlePerformAct_TraceAfter)
PLAYS(BattlePerformAct_TraceAfter, TRACE_AFTER)

Routine BattlePerformAct_TraceAfter::Play() {
    // Taken out of the parameters, so that nothing later shows the same heals again.
    const List<TargetHeal> heals = std::exchange(_PfParam->_PlHealList, {});
    for (const Ptr<PlayerParam>& member : _BtlSetting->m_MemberPlParams) {  // one after the other
        List<TargetHeal> own;
        // Gathers the heals of one member, as a target may occur more than once. Entries for slots
        // 0, 2 and 0 give two heals at once for slot 0, then one for slot 2, 0.3 seconds apart.
        // Heals for the dead are dropped.
        for (const TargetHeal& heal : heals)
            if (heal.target == member->_frame && !member->IsDie()) own.push_back(heal);
        // Members without a heal cost no wait.
        if (own.empty()) continue;
        _Parent->ShowPlHeal(own, false);
        co_await Wait(0.3f);
    }
    if (!_PfParam->_PlConfuseDmg.empty()) {
        // The effects start together; the numbers follow after one shared wait.
        for (const TargetDmg& dmg : _PfParam->_PlConfuseDmg)
            _Parent->CreateEffect(92, _Parent->PlaceOf(dmg.target), _Parent->SizeOf(dmg.target));
        co_await Wait(Params::Pfm()->PlConfuseDmg_Wait);
        // The call gets a pointer to the member, not the list itself, so _PlConfuseDmg has to stay
        // filled here and is not exchanged away like the others.
        _Parent->CreatePlStatusDmgLabel(&BattlePerformParam::_PlConfuseDmg);
    }
    if (!_PfParam->_PlAdiriumDmg.empty()) {  // members strike each other
        for (const TargetDmg& dmg : _PfParam->_PlAdiriumDmg) {
            // pl_from indexes the member list directly, so it must be a valid position there.
            const PlayerParam& from = *_BtlSetting->m_MemberPlParams[dmg.pl_from];
            // The shot normally aimed at enemies is reused, with another member's place as its
            // goal.
            _Parent->hitEffect_PlAtkPistolToEnemy(from, _Parent->PlaceOf(dmg.target), {}, 0, false);
            _Parent->hitSE_PlAtkPistolToEnemy(from, {}, 0);
        }
        co_await Wait(1);
        _Parent->ShowPlDmg(std::exchange(_PfParam->_PlAdiriumDmg, {}));
    }
    if (!_PfParam->_PlReflectedDmg.empty()) {
        co_await Wait(Params::Pfm()->PlConfuseDmg_Wait);
        // Kept in a local because the test for breaks still needs the entries after the shared
        // list is emptied.
        const List<TargetDmg> back = std::exchange(_PfParam->_PlReflectedDmg, {});
        _Parent->ShowPlDmg(back);
        // A broken armour or barrier gets another 0.2 seconds before the next stage begins.
        if (std::ranges::any_of(back, [](const TargetDmg& dmg) { return dmg.is_armor_break || dmg.is_barrier_break; }))
            co_await Wait(0.2f);
    }
    co_await showTransforms();
    co_await showFollowUps();
    showLevelUps();
}

// Some enemies change when they are hit.
Routine BattlePerformAct_TraceAfter::showTransforms() {
    IconList changing;
    // Collected before the first wait, so a trace that changes no enemy returns at once. Enemies
    // without an icon have nothing to show and are left out.
    for (const Ptr<Enemy>& em : _EmManager->m_EmList)
        if (em->Param()._is_hit_transformed && em->_Icon) changing.push_back(em->_Icon);
    if (changing.empty()) co_return;
    const PerformCmnParam& pfm = *Params::Pfm();
    co_await Wait(pfm.PlAtkTransformStartWait);
    for (const Ref<BattleIcon>& icon : changing) {
        _Parent->CreateEffect(76, icon->Host());
        // The picture is hidden while the effect plays, so the switch to the new parameters is not
        // seen; the next loop brings it back.
        PictureOf(*icon).Sprite()->SetAlpha(0);
    }
    co_await Wait(pfm.PlAtkTransformWait);
    for (const Ref<BattleIcon>& icon : changing) {
        Enemy& em = *icon->m_Enemy;
        PictureOf(*icon).Sprite()->SetAlpha(1);
        icon->ApplyEnemyParam();
        // The counter shows one more than is stored: a remaining 0 is displayed as 1.
        PictureOf(*icon).SetEmTurn(em.Param()._rest_atk_turn + 1);
        PictureOf(*icon).Tremble();
    }
    co_await Wait(pfm.PlAtkTransformWait);
    BattleShows::PlaySE(BOSSSCREAM);
}

// Skills that a trace has set off, one after the other.
Routine BattlePerformAct_TraceAfter::showFollowUps() {
    using P = BattlePerformParam;
    using enum BTL_PL_STATUS_APPEAR_SPRITE;
    // A null level means that the caption carries no level, and 0 is passed for it.
    struct FollowUp {
        List<Ptr<PlayerParam>> P::*list;
        BTL_PL_STATUS_APPEAR_SPRITE caption;
        int PlayerParam::*level = nullptr;
    };
    static constexpr FollowUp kFollowUps[] = {
        {&P::_CeleryEnhancedCounterPlList, COUNTER},
        {&P::_HalloweenEnhancedExAtkupPlList, YELLOW_CANDY, &PlayerParam::_yellow_candy_level},
        {&P::_DimitriEnergyEnhancedAtkupPlList, ACC_ATK_UP},
        {&P::_ChocoEnhancedAtkupPlList, LIMIT_BREAK},
        {&P::_KaleHeartEnhancedAtkupPlList, ATTACHMENT},
        {&P::_ChocoEnhancedProtectionPlList, PROTECTION},
        {&P::_HalloweenEnhancedAtkupPlList, RED_CANDY, &PlayerParam::_red_candy_level},
        {&P::_MargueriteEnhancedRestoreAbnoramlStatusPlList, DETOX},
        {&P::_KoranRepairEnhancedDefupPlList, KORAN_REPAIR_DEF_UP},
        {&P::_KoranRepairEnhancedRestorePlList, REBREAK},
        {&P::_HalloweenEnhancedDefupPlList, GREEN_CANDY, &PlayerParam::_green_candy_level}};
    // Table order is playing order. Empty lists take no time; two filled ones take a second in
    // all.
    for (const auto& [list, caption, level] : kFollowUps) {
        if ((_PfParam->*list).empty()) continue;
        for (const Ptr<PlayerParam>& member : _PfParam->*list) {
            const Ref<BattleUIStatusPlayer> frame = _Parent->Frame(member->_frame);
            if (!frame) continue;
            // REBREAK alone adds an effect on the frame.
            if (caption == REBREAK) _Parent->CreateEffect(66, frame->Host(), frame->m_EffectScale);
            frame->CreateAppearSprite(caption, level ? (*member).*level : 0);
            // Durability, armour and status icons are refreshed along with the caption, so that
            // the frame agrees with the skill just named.
            frame->Restore_DUR(true), frame->ApplyArmorBreak(), frame->ApplyAbnormalStIcon();
        }
        co_await Wait(0.5f);
    }
}

void BattlePerformAct_TraceAfter::showLevelUps() {
    using P = BattlePerformParam;
    using L = PlayerParam;
    using enum BTL_PL_STATUS_APPEAR_SPRITE;
    // The flag says that a level rose at all; the level, read from the member behind a frame,
    // decides who shows it.
    struct LevelUp {
        bool P::*flag;
        BTL_PL_STATUS_APPEAR_SPRITE caption;
        int L::*level;
    };
    static constexpr LevelUp kLevelUps[] = {{&P::_IsPlVacationALevelUp, VACATION_A, &L::_is_vacation_a},
                                            {&P::_IsPlVacationBLevelUp, VACATION_B, &L::_is_vacation_b},
                                            {&P::_IsPlVacationCLevelUp, VACATION_C, &L::_is_vacation_c},
                                            {&P::_IsPlVacationDLevelUp, VACATION_D, &L::_is_vacation_d},
                                            {&P::_IsPlManjuuALevelUp, MANJUU_A, &L::_is_manjuu_a},
                                            {&P::_IsPlManjuuBLevelUp, MANJUU_B, &L::_is_manjuu_b},
                                            {&P::_IsPlManjuuCLevelUp, MANJUU_C, &L::_is_manjuu_c},
                                            {&P::_IsPlManjuuDLevelUp, MANJUU_D, &L::_is_manjuu_d},
                                            {&P::_IsPlSeraphicALevelUp, SERAPHIC_A, &L::_is_seraphic_a},
                                            {&P::_IsPlSeraphicBLevelUp, SERAPHIC_B, &L::_is_seraphic_b},
                                            {&P::_IsPlSeraphicCLevelUp, SERAPHIC_C, &L::_is_seraphic_c},
                                            {&P::_IsPlSeraphicDLevelUp, SERAPHIC_D, &L::_is_seraphic_d}};
    // No wait lies between rows, so a member concerned by two of them gets both captions in the
    // same moment.
    for (const auto& [flag, caption, level] : kLevelUps)
        if (_PfParam->*flag)
            _Parent->ForFrames([&](BattleUIStatusPlayer& frame) {
                // A level of 0 means that the member has no part in this; with level 2 the caption
                // is given a 2.
                if ((*frame.m_PlParam).*level == 0) return;
                frame.CreateAppearSprite(caption, (*frame.m_PlParam).*level);
            });
}

}  // namespace zel
