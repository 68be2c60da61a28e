// What the board and the agents ask of those who stand above them: the rules, the performances and the screen. Each is
// built in a folder of its own, which includes this one and not the other way round.
#pragma once

#include "battle/records/enemy_param.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "engine/object/component.h"

namespace zel {

enum class ENEMY_SKIN : int;
enum class SKILL_ID : int;

class Enemy;
struct QuestStageData;

using IconList = List<Ref<BattleIcon>>;
using EnemyList = List<Ptr<Enemy>>;

// The battle's computer, as far as others read it.
class BattleRules : public Component {
    COMPONENT(BattleRules, Component)

    int m_EmAppearRate = 0, m_MedicAppearRate = 0;  // chances in percent
    float m_EnergyAddNum = 0, m_RepairAddNum = 0;   // what a panel adds to the gauges
    List<BattleTrapData> m_StageTraps;
    List<STAGE_SP_ENV> m_StageSpEnvList;
    STAGE_TERRAIN m_StageTerrain{};
    int m_TerrainStep = 0;
    SP_ATTR m_StageSpAttr{};
    EnemyList m_EmNmlAtkList, m_EmPierceAtkList, m_EmNmlBossAtkList;  // who attacks, and how

    bool IsStageSpEnv1() const { return m_StageSpEnvList.Contains(STAGE_SP_ENV::SP_1); }
    bool IsStageSpEnv2() const { return m_StageSpEnvList.Contains(STAGE_SP_ENV::SP_2); }

    List<EnemyParam> m_EnemyParam;  // from which ordinary enemies are made

    virtual const QuestDifficultySet& Stage() const;                   // that is fought on
    virtual void SetQuestStageData(const Ptr<QuestStageData>& stage);  // of the coming battle

    // With what every attack of this battle is multiplied first.
    virtual float BaseAtkCalcMulRate() const { return 1; }
    virtual float ArmsAtkCalcMulRate() const { return 1; }

    // The record of the next ordinary enemy, and of a boss.
    virtual Ptr<EnemyParam> CheckGetNormalEnemy(ENEMY_POP_TYPE pop_type);
    virtual Ptr<EnemyParam> CreateBossEmParam(ENEMY_ID boss, ENEMY_ID sub_id, int lv, ENEMY_SKIN skin,
                                              ENEMY_ID status_id, int diff_lv) {
        return nullptr;
    }

    virtual void SetPlayerParam(const Ptr<PlayerParam>& pl_param) {}
    virtual List<LVUP_EVENT> StatusUpEvents() const { return {}; }  // that the last computation has brought
    virtual BTL_SKILL_ABLE IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, int skill_idx) {
        return BTL_SKILL_ABLE::NO_ACTION;
    }
    virtual BTL_SKILL_ABLE IsAbleInvokeExSkill() { return BTL_SKILL_ABLE::GAUGE_SHORTAGE; }
};

// The director of performances, as far as the board and the trace call it.
class BattleShow : public Component {
    COMPONENT(BattleShow, Component)

    BattlePerformParam _PfParam;  // of the current step, for the computer to write and for acts to read

    virtual void SetUp() {}
    virtual void SetPlayerParam(const Ptr<PlayerParam>& pl_param) {}
    virtual void CheckPlus() {}              // the plus marks of panels follow the agents
    virtual void CheckStageSkillEffect() {}  // and so do the marks of skills on the stage
    virtual void PlayPlDying(bool flag) {}   // the screen shows that the leading agent is near its end
    virtual void CreateBonusLabel(const Ref<BattleIcon>& icon, float bonus_num) {}
    virtual void CreateHalfLabel(const Ref<BattleIcon>& icon, float bonus_num) {}
    virtual void CreateHammerLabel(const Ref<BattleIcon>& icon) {}
    virtual void CreateThrustLabel(const Ref<BattleIcon>& icon) {}
    virtual void CreateSwordLabel(const Ref<BattleIcon>& icon) {}
    virtual void flushEffect_Rock(const Ref<BattleIcon>& icon) {}
    virtual void setEffect_EmAtkSpoilRecovery(const Ref<BattleIcon>& icon) {}
};

// One agent's frame on the screen.
class BattleMemberView : public Component {
    COMPONENT(BattleMemberView, Component)

    virtual void SetAgentPic(AGENT_ID id) {}
    virtual void SetPre_HP(float val) {}  // what the trace would leave, as a share of the most
    virtual void SetPre_DUR(float val) {}
    virtual void SetDispSelected(bool flag, bool blink_anim, bool scale_anim) {}
    virtual void SetDispAtkRate(bool flag, float rate) {}
};

// Where the statuses of an enemy show: its panel, or the panel of the big boss.
class EnemyView {
  public:
    virtual void SetDispCondition(ENEMY_CONDITION condition, bool flag) = 0;
    virtual void UpdateEmParam() = 0;  // hit points, waits and shield

  protected:
    ~EnemyView() = default;
};

// What only the player can decide.
struct BattleChoice {
    enum KIND { MEMBER, MEMBER_OR_FALLEN, SUB_SKILL, LEVELS } kind{};
    SKILL_ID skill{};   // that asks
    int user = 0;       // whose: the agent's place on the field
    List<int> options;  // places, of which -1 waits beside the field; numbers of sub skills; or the levels as they are
};

// The battle's screen.
class BattleScreen : public Component {
    COMPONENT(BattleScreen, Component)

    // Answers with an option, or with three levels; with nothing when the player has thought better of it. A screen
    // that has no window for a choice takes what comes first.
    virtual void Ask(const BattleChoice& choice, const std::function<void(const List<int>&)>& answer) {
        const bool whole = choice.kind == BattleChoice::LEVELS || choice.options.empty();
        answer(whole ? choice.options : List<int>{choice.options.front()});
    }

    Ref<class BoardView> m_GridMap;  // the picture of the board
    Ref<BattleShow> m_Performer;
    Ref<class TraceComboChecker> m_ComboChecker;
    bool isOpenPause = false;

    virtual void SetPlayerParam(const Ptr<PlayerParam>& pl_param) {}
    virtual Ref<BattleMemberView> MemberView(int frame) { return nullptr; }
    virtual EnemyView* BossView() { return nullptr; }  // null without a big boss
    virtual void ApplyBossState() {}                   // it has come to its senses
    virtual bool CloseSkillBoard() { return false; }   // false when it isn't open
    virtual bool IsTraceFree() const { return true; }  // no panel is traced

    // A panel was held down.
    virtual void OnLongPressBattleIcon(const Ref<BattleIcon>& icon) {}
    virtual void OnLongPressGimmickPanel(const Ref<BattleIcon>& icon) {}
    virtual void OnLongPressGoldPanel(const Ref<BattleIcon>& icon) {}
    virtual void OnLongPressHighPanel(const Ref<BattleIcon>& icon) {}
    virtual void OnLongPressOriginalPanel(const Ref<BattleIcon>& icon) {}
    virtual void OnLongPressOriginalShellPanel(const Ref<BattleIcon>& icon) {}
};

}  // namespace zel
