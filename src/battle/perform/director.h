// The director: shows what the computer has just decided, one performance at a time, and another beside it when a boss
// falls.
//
//   performer->PrepareActor(BTL_PFM_CLASS::ENEMY_ATTACK);
//   performer->StartActor();  // … until !performer->IsActive()
#pragma once

#include "battle/perform/act.h"
#include "battle/perform/shows.h"

namespace zel {

enum class BIG_BOSS_SKILL_ID : int;
enum class ENEMY_ID : int;

struct PlayerParam;

class BattlePerformer : public BattleShows {
    COMPONENT(BattlePerformer, BattleShows)

    void SetUp() override;
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) override;

    // Makes the act of that kind the current one; StartActor starts it.
    void PrepareActor(ShowId show);
    void PrepareActorPlTrace();   // of the panels that were traced
    void PrepareActorPlPursue();  // also of pursuits by skills
    void PrepareActorPlSkill();   // of the skill that was just used
    void PrepareActorBossExt1(ENEMY_ID em_id);
    void PrepareActorBigBossSkill(BIG_BOSS_SKILL_ID skill_id);
    void PrepareActorBigBossSkillSecond(BIG_BOSS_SKILL_ID skill_id);
    void StartActor();
    bool IsActive() const { return _currentPerformActor && _currentPerformActor->IsActive(); }

    // The fall of a boss, beside the current act and at once.
    void PrepareSubActorBossWin();
    bool IsSubActive() const { return _subPerformActor && _subPerformActor->IsActive(); }

    void StokBattleInfo_After();

    bool IsAppearSpBravo() const;
    bool IsHealSkillDisable() const { return _PfParam._IsHealSkillDisable; }

  private:
    Ref<BattlePerformActBase> GetActor(ShowId show);

    Ptr<PlayerParam> _PlParam;
    List<Ref<BattlePerformActBase>> _performActers;  // by ShowId, made when first needed
    Ref<BattlePerformActBase> _currentPerformActor, _subPerformActor;
};

}  // namespace zel
