// The big boss in the course of turns: it comes, is struck, strikes, changes, and leaves.
#include "net/records/big_boss.h"
#include "app/services/sound.h"
#include "battle/boss/boss.h"
#include "battle/flow/state.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/records/big_boss.h"
#include "battle/records/enemy_param.h"
#include "battle/ui/stage_effect.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/player/boss_poses.h"
#include "engine/record/fields.h"

namespace zel {

namespace {

// What the big boss's states share: short ways to its computer, its enemy record and its panel,
// and the usual ends of a step.
class BossTurnState : public BattleFlowState {
    COMPONENT(BossTurnState, BattleFlowState)

  protected:
    BattleBossComputer& computer() const { return BossComputer(); }
    const Ptr<Enemy>& boss() const { return enemies().m_BigBoss; }
    BattleUIBossStatus& panel() const { return *ui().m_UIBossStatus; }
    // It counts anew, and tells whether its skill is next.
    void showWaits() {
        // Reads the boss as it is now, so call it after the counts have changed; the attack
        // restores its turns first for that reason.
        const EnemyParam& em = boss()->Param();
        panel().SetEmTurn(em._rest_atk_turn);
        panel().SetEmSkillTurn(em._rest_skill_turn);
        panel().SetEmTurnlabel();
    }
    // For states that may be put in between others: the one held in reserve goes on if there is
    // one, else the queue does.
    void end() { m_Owner->CheckReserveState() ? m_Owner->ReturnReserveState() : m_Owner->NextState(); }
};

// It moves, as the light around the board tells.
class BossMove : public BossTurnState {
    COMPONENT(BossMove, BossTurnState)
    void Enter() override {
        Super::Enter();
        ui().SetTurn(BattleUIController::Side::ENEMIES);
    }
    // Stands in Exit so that the light goes out on each way from the state, also when a lost
    // battle cuts the move short.
    void Exit() override { ui().SetTurn(BattleUIController::Side::NOBODY); }
};

// ---- The agents' shots ----------------------------------------------------------------------------------------------

class State_BattleTurn_PlayerBigBossAttack : public BossTurnState {
    COMPONENT(State_BattleTurn_PlayerBigBossAttack, BossTurnState)
    void step() override {
        if (m_Rno++ == 0) {
            // The state was queued before the agents' action was shown, and that action or what
            // followed may have ended the fight. It then leaves without computing.
            if (nobodyLives() || boss()->IsDie()) return m_Owner->NextState();
            computer().DoComputeBigBossPl();
            board().SetAllIconNeutral(true);
            return play(BTL_PFM_CLASS::PLAYER_ATTACK_BIG_BOSS);
        }
        showGains();
        if (boss()->IsDie() || nobodyLives()) return m_Owner->NextState();
        // Pursuit goes before the boss's counter. The counter isn't lost by this, because the
        // state of the pursuit asks for it again at its end.
        if (computer().HasBigBossPursuit()) return to(S::PLAYER_BIG_BOSS_ATTACK_PURSUE);
        if (computer().m_IsBigBossCounter) return to(S::PLAYER_BIG_BOSS_ENEMY_REFLECT);
        m_Owner->NextState();
    }
};

// Reached from the plain attack, or from the queue when there was a pursuit alone. So it can't
// count on the other state having run and does its own computing.
class State_BattleTurn_PlayerBigBossAttackPursue : public BossTurnState {
    COMPONENT(State_BattleTurn_PlayerBigBossAttackPursue, BossTurnState)
    void step() override {
        if (m_Rno++ == 0) {
            computer().DoComputeBigBossPlPursue();
            board().SetAllIconNeutral(true);
            return play(BTL_PFM_CLASS::PLAYER_ATTACK_BIG_BOSS_PURSUE);
        }
        // A boss that the pursuit has felled doesn't strike back, even if a counter was noted.
        if (!boss()->IsDie() && computer().m_IsBigBossCounter) return to(S::PLAYER_BIG_BOSS_ENEMY_REFLECT);
        m_Owner->NextState();
    }
};

// The boss's answer to the agents' shots: a short pause, one strike, and then a look at whether
// anybody is left.
class State_BattleTurn_BigBossEnemyReflect : public BossTurnState {
    COMPONENT(State_BattleTurn_BigBossEnemyReflect, BossTurnState)
    void Enter() override {
        Super::Enter();
        m_Timer = 0.2f;
    }
    void step() override {
        // The step is raised by hand, after the pause, because this part is entered again on each
        // call until the timer has run out.
        if (m_Rno == 0) {
            if (!isOver(m_Timer)) return;
            m_Rno = 1;
            // Cleared before the computation, so that the show has this strike's outcome and not
            // that of an earlier one.
            result().ClearEmParam();
            computer().DoComputeBigBossEnemyReflect();
            return play(BTL_PFM_CLASS::BIGBOSS_ENEMY_REFLECT);
        }
        // With everybody fallen the queue no longer matters, so it goes straight to the result.
        if (nobodyLives()) return to(S::RESULT_CHECK);
        m_Owner->NextState();
    }
    float m_Timer = 0;
};

// The agents' answer once the boss has struck, computed and shown in one go and not agent by agent
// as against plain enemies.
class State_BattleTurn_CheckComputeBigBossReflectionFlushList : public BossTurnState {
    COMPONENT(State_BattleTurn_CheckComputeBigBossReflectionFlushList, BossTurnState)
    void step() override {
        // The first call finds 0 and goes on to compute; the next finds 1 and leaves.
        if (m_Rno++ > 0) return m_Owner->NextState();
        computer().DoComputeBigBossPlReflection();
        board().SetAllIconNeutral(true);
        play(BTL_PFM_CLASS::PLAYER_ATTACK_BIG_BOSS_REFLECTION);
    }
};

// ---- Its turn -------------------------------------------------------------------------------------------------------

class State_BattleTurn_BigBossActionStart : public BossMove {
    COMPONENT(State_BattleTurn_BigBossActionStart, BossMove)
    void Enter() override {
        Super::Enter();
        // Starts from 0 with each turn; a count left from the last one would cut the strikes
        // short.
        m_AttackCnt = 0;
    }
    void step() override {
        // Case 0 is one strike, case 1 decides on another, case 2 ends the move. If
        // _big_boss_attack_num is 3, the count is 1 and 2 on the ways back to case 0, and 3 leads
        // on. As the count is looked at after the strike, there is at least one.
        switch (m_Rno++) {
            case 0:
                // The step was raised already, so it is lowered again to wait here until the panel
                // is idle. Otherwise the next strike would start in the middle of a pose.
                if (!panel().IsAnimStateIdol()) return void(--m_Rno);
                ++m_AttackCnt;
                result().ClearEmParam();
                computer().DoComputeEmAtkBigBoss();
                play(BTL_PFM_CLASS::ENEMY_ATTACK_BIG_BOSS);
                return performer().PlaySE(SE_NAME::BIGBOSS_ATTACK);
            case 1:
                if (nobodyLives()) return to(S::RESULT_CHECK);
                if (m_AttackCnt < boss()->Param()._big_boss_attack_num) {
                    // Sets the pose for the next strike; case 0 then waits until it is over.
                    panel().SetPose(BIG_BOSS_POSE::ATTACK);
                    m_Rno = 0;
                    return;
                }
                // Restored after the last strike and before the numbers are shown, so that the
                // panel tells the new wait.
                boss()->RestoreAtkTurn();
                showWaits();
                result().ClearEmParam();
                // A second attack with a result and a show of its own, made once after all the
                // main strikes and not after each.
                computer().DoComputeEmAtkSubBigBoss();
                return play(BTL_PFM_CLASS::ENEMY_ATTACK_SUB_BIG_BOSS);
            case 2:
                if (nobodyLives()) return to(S::RESULT_CHECK);
                // Asked at the very end, so the agents answer the whole move at once, and just if
                // somebody has survived it.
                if (computer().HasBigBossReflection()) return to(S::CHECK_COMPUTE_BIGBOSS_REFLECTION_FLUSH_LIST);
                return m_Owner->NextState();
        }
    }
    int m_AttackCnt = 0;
};

// A skill takes a cut-in, its computation, the refill and show, and for some skills a second part.
// Each stage waits for the one before, as later ones use the board that it leaves.
class State_BattleTurn_BigBossSkillActionStart : public BossMove {
    COMPONENT(State_BattleTurn_BigBossSkillActionStart, BossMove)
    void step() override {
        switch (m_Rno++) {
            case 0:
                board().SetAllIconNeutral(true);
                if (!panel().IsAnimStateIdol()) return void(--m_Rno);
                // Looked up once and kept, so that the cut-in, the show and the second part belong
                // to the same skill even if the computation changes the boss.
                m_Skill = EnemyDef::GetBigBossSkill(boss()->Param())._skill_id;
                return performer().PlayBossCutin(boss()->Param()._id, m_Skill);
            case 1:
                // Lowers the step again until the cut-in is over; nothing is computed before that.
                if (!performer().IsCutinEnd()) return void(--m_Rno);
                computer().DocomputBigBossSkill();
                return recordFlush();
            case 2:
                refill();
                performer().PrepareActorBigBossSkill(m_Skill);
                return play();
            case 3:
                // Without a second part the break leads to the end below in the same call. With
                // one, the step is 4 after the show, no case fits, and the next call comes to the
                // same end.
                if (!EnemyDef::HasSecondPart(m_Skill)) break;
                computer().DocomputBigBossSkillSecond();
                performer().PrepareActorBigBossSkillSecond(m_Skill);
                return play();
        }
        showWaits();
        m_Owner->NextState();
    }
    BIG_BOSS_SKILL_ID m_Skill{};
};

// Its time is over: it leaves, and the battle is lost.
class State_BattleTurn_BigBossEndActionStart : public BossTurnState {
    COMPONENT(State_BattleTurn_BigBossEndActionStart, BossTurnState)
    void step() override {
        // The farewell is computed and shown on the first call, and the loss is declared on the
        // second.
        if (m_Rno++ == 0) {
            result().ClearEmParam();
            board().SetAllIconNeutral(false);
            computer().DoComputeBigBossEnd();
            return play(BTL_PFM_CLASS::ENEMY_END_BIG_BOSS);
        }
        // Marks why the battle ended before the result is looked at, so the mark is there when
        // that state begins.
        setting().m_IsBossCountDownDie = true;
        to(S::RESULT_CHECK);
    }
};

// ---- It comes, and changes ------------------------------------------------------------------------------------------

class State_BattleTurn_BigBossAppearPerform : public BossTurnState {
    COMPONENT(State_BattleTurn_BigBossAppearPerform, BossTurnState)
    void step() override {
        // The step isn't raised here: COME and STAY are run again until their wait is over, while
        // WARN must run just once.
        switch (m_Rno) {
            case WARN:
                warn();
                m_Rno = COME;
                return;
            case COME:
                // Both are awaited because the warning takes different ways: a lone boss has a
                // banner, one of many a caution.
                if (!performer().IsBannerEnd() || !performer().IsCutinEnd()) return;
                // Back to full volume; after a caution it wasn't lowered, and this changes
                // nothing.
                setMusic(1);
                if (isOneOfMany()) {
                    performer().PlaySE(SE_NAME::BOSSSCREAM);
                    playMusic(setting().m_BossBgm);
                }
                // The boss is created here, not at the warning, which merely asks for the id and
                // level of the next one.
                panel().Open(computer().CreateBigBoss());
                m_Timer = 0.5f;
                m_Rno = STAY;
                return;
            case STAY:
                if (isOver(m_Timer)) end();
                return;
        }
    }

  private:
    enum Step { WARN, COME, STAY };
    void warn() {
        // It is painted while its coming is told.
        const auto [id, lv] = computer().NextBigBoss();
        // Called for what it sets going, not for its value. A simulated battle has no use for the
        // poses.
        if (!Sys::Battle()->m_IsSimulated) PosesOf(id, lv);
        ui().m_UIProgressBar->SetDispBossApper(true, false);
        result()._IsAppearKeySpBravo = false;
        // One of many gets a caution and leaves here, so the music is lowered for the banner of a
        // lone boss alone.
        if (isOneOfMany()) return performer().PlayCaution(false);
        setMusic(0.3f);
        performer().PlayBanner(BATTLE_BANNER::BIG_BOSS_EMERGENCY, {}, SE_NAME::BATTLE_BIG_BOSS_EMERGENCY);
    }
    // Then it comes as plain bosses do.
    bool isOneOfMany() const { return setting().m_RestKeySpEmIDList.Count() >= 2; }
    // The alarm is heard above it.
    static void setMusic(float volume) {
        if (SysSound::IsMusicOn()) Sys::Sound()->SetBGMVolume(SysSound::MAIN_CHANNEL, volume);
    }
    float m_Timer = 0;
};

// Shows the state that the boss is already in. Anger has a sound, a pose and 1.5 to wait, a break
// has a sound alone, and others just refresh the panel.
class State_BattleTurn_BigBossStateChangePerform : public BossTurnState {
    COMPONENT(State_BattleTurn_BigBossStateChangePerform, BossTurnState)
    void step() override {
        if (m_Rno == 0) {
            const BIG_BOSS_STATE state = boss()->Param()._big_boss_state;
            const bool angry = state == BIG_BOSS_STATE::ANGRY;
            if (angry) performer().PlaySE(SE_NAME::BATTLE_BIG_BOSS_ANGRY);
            if (state == BIG_BOSS_STATE::BREAK) performer().PlaySE(SE_NAME::BATTLE_BIG_BOSS_STUN);
            panel().ApplyState();
            // Set after ApplyState, so that the pose for anger is the last word on the panel.
            if (angry) panel().SetPose(BIG_BOSS_POSE::SKILL);
            m_Timer = angry ? 1.5f : 0;
            m_Rno = 1;
            return;
        }
        if (isOver(m_Timer)) end();
    }
    float m_Timer = 0;
};

// Shows an aura around the boss's face, then the powers of the field one by one, and brings the
// panel up to date at the end.
class State_BattleTurn_BigBossSpStateChangePerform : public BossTurnState {
    COMPONENT(State_BattleTurn_BigBossSpStateChangePerform, BossTurnState)
    void step() override {
        if (m_Rno == 0) {
            const ENEMY_ID id = boss()->Param()._id;
            // Neo and fortress bosses are taken out here, so they get the effect and sound of one
            // of the other two groups.
            const bool team = EnemyDef::IsBigBossTeamRapture(id) && !EnemyDef::IsBigBossNeoRapture(id) &&
                              !EnemyDef::IsBigBossFortressRapture(id);
            const bool rapture = EnemyDef::IsBigBossAgentRapture(id);
            performer().CreateEffect(team ? 670 : rapture ? 814 : 853, *panel().m_Face);
            performer().PlaySE(team      ? SE_NAME::BATTLE_TEAM_RAPTURE_SP_AURA
                               : rapture ? SE_NAME::BATTLE_SP_AURA
                                         : SE_NAME::BATTLE_BOSS_EXTREME_AURA);
            // An agent rapture waits 3, the others 2, before the first power is told.
            m_Timer = rapture ? 3 : 2;
            m_Rno = 1;
            return;
        }
        if (!isOver(m_Timer)) return;
        // One power after the other, so that each can be read.
        const Ref<BattleUIStageEffect> field = performer().Host().GetBelow<BattleUIStageEffect>();
        // Each call wakes one power and gives its text, and an empty text means that none is left.
        // With two powers there are two captions of 0.7 each, and the third call goes on to the
        // end. An instant performer skips them, and WakePower isn't called.
        if (const std::string power = performer().m_IsInstant ? "" : field->WakePower(); !power.empty()) {
            performer().CreateCaption(*panel().m_Face, BATTLE_CAPTION::PLAIN, power);
            m_Timer = 0.7f;
            return;
        }
        // Reached once, after the last caption, so the panel keeps its old look while the powers
        // are told.
        panel().ApplyState();
        end();
    }
    float m_Timer = 0;
};

FIELDS(BossTurnState)
FIELDS(BossMove)
FIELDS(State_BattleTurn_PlayerBigBossAttack)
FIELDS(State_BattleTurn_PlayerBigBossAttackPursue)
FIELDS(State_BattleTurn_BigBossEnemyReflect)
FIELDS(State_BattleTurn_CheckComputeBigBossReflectionFlushList)
FIELDS(State_BattleTurn_BigBossActionStart)
FIELDS(State_BattleTurn_BigBossSkillActionStart)
FIELDS(State_BattleTurn_BigBossEndActionStart)
FIELDS(State_BattleTurn_BigBossAppearPerform)
FIELDS(State_BattleTurn_BigBossStateChangePerform)
FIELDS(State_BattleTurn_BigBossSpStateChangePerform)

}  // namespace

}  // namespace zel
