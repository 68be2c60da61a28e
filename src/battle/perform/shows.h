// What performances are made of: numbers, words, hits, what agents and enemies get, drops, banners and sounds. Nobody
// has to wait for any of it, and it goes by itself.
//
//   CreateDmgLabel(icon->Host(), 1250, BTL_NUM_COLOR::RED)->SetDispCritical(true);
//   ShowPlDmg(_PfParam._PlBombDmg);
#pragma once

#include "app/frame/trash.h"
#include "app/services/effect.h"
#include "app/util/random.h"
#include "battle/board/board_picture.h"
#include "battle/model/director.h"
#include "battle/model/lists.h"
#include "battle/records/step_results.h"
#include "battle/ui/screen.h"
#include "engine/widget/view.h"

namespace zel {

enum class BIG_BOSS_SKILL_ID : int;
enum class BTL_NUM_COLOR : int;
enum class ENEMY_ID : int;
enum class SE_NAME : int;
enum class SKILL_ID : int;

class ISound;
class SoundBase;
struct BattleIconComputeResult;
struct PlayerParam;

// Short words that rise over somebody.
ENUM(BATTLE_CAPTION, MISS, OVER_KILL, NO_DAMAGE, ABSORBED, DEATH_INVALID, BIO_INVALID, TRAP_INVALID, TERRAIN_INVALID,
     ATK_UP, REPAIRED, ENERGY_BONUS, REPAIR_BONUS, SHIELD_BREAK, SHIELD_REPAIR, SWORD, THRUST, HAMMER, WORTH, PLAIN)

// Announcements across the whole screen.
ENUM(BATTLE_BANNER, QUEST_START, STAGE_INFO, QUEST_CLEAR, BOSS_KILL, BIG_BOSS_EMERGENCY, BIG_BOSS_DEFEAT,
     BIG_BOSS_ESCAPE, ENERGY_MAX, LIMIT_COMBO)

class BattleUIBossStatus;
class BattleUICation;
class BattleUISkillCutin;
class BattleUISkillCutinTag;
class BattleUIStageEffect;

class BattleUIBanner : public Component {
    COMPONENT(BattleUIBanner, Component)
    Ref<Label> _Label, _Label_Small;
    Ref<Widget> _Band;
    Ref<Sprite> _Sign;  // behind the words

    void Play(const std::string& text, const std::string& small, Color color);
    void Mark(const std::string& sign, Color color);  // after that
    bool IsAnimEnd() const { return !Host().ActiveSelf(); }
    float m_Speed = 1, m_Hurried = 1;  // now, and after a tap
    std::shared_ptr<ISound> m_Sound;   // goes when a tap ends it

  protected:
    void OnFrame() override;

  private:
    float _Time = 0;
};

class BattleShows : public BattleShow {
    COMPONENT(BattleShows, BattleShow)

    bool m_IsInstant = false;  // nobody looks: shows end as they begin, and leave the board as if they had been seen

    float m_Lull = 0;  // seconds until anything else is seen; an effect that begins now fills them

    // For those who leaf through shows: all of them concern somebody, and only what a show speaks of strikes.
    bool m_IsPreview = false;

    void SetUp() override;

    // An agent's frame, by its place in the party; null when nobody shows there. What has no frame to show at shows at
    // this object.
    Ref<BattleUIController> _BtlUI;
    Ref<BattleUIStatusPlayer> Frame(int target) const;
    SceneObject& PlaceOf(int target) const;
    float SizeOf(int target) const;  // of effects over it: parties have small frames
    void ForFrames(const std::function<void(BattleUIStatusPlayer&)>& call) const;
    void RestoreFrames() const;  // brings all of them in line with the records

    // ---- Numbers and words ------------------------------------------------------------------------------------------

    Ref<BattleUIParameterNum> CreateDmgLabel(SceneObject& anchor, int val, BTL_NUM_COLOR color, float scale = 1,
                                             bool random_pos = false);
    Ref<BattleUIParameterNum> CreatePlDmgLabel(SceneObject& anchor, int val, BTL_NUM_COLOR color);
    // Numbers may reach higher on a panel than usual, and words stand above them.
    void CreateCaption(SceneObject& anchor, BATTLE_CAPTION caption, const std::string& text = {}, float higher = 0);
    void CreateMissLabel(SceneObject& anchor) { CreateCaption(anchor, BATTLE_CAPTION::MISS); }
    void TellAtBoss(const std::string& word);   // when those before have been read
    static constexpr float kOverNumbers = 165;  // of an agent: there words leave them to be read
    void CreateToastLabel(const std::string& text);
    void CreateBossFaceupSprite(BattleIcon& icon);  // a boss has come

    // A tap hurries most of them, or ends them together with their sound.
    Ref<BattleUIBanner> PlayBanner(BATTLE_BANNER banner, const std::string& small = {}, std::optional<SE_NAME> se = {});
    bool IsBannerEnd() const { return !_Banner || _Banner->IsAnimEnd(); }
    void HurryBanner() {
        if (_Banner) _Banner->m_Speed = 2;
    }

    // Bands across the board, which holds its breath meanwhile.
    void PlaySkillCutin(SKILL_ID skill);  // of the agent on the field; in a party all show up
    void PlayBossCutin(ENEMY_ID boss, BIG_BOSS_SKILL_ID skill);
    void PlayCaution(bool is_last);  // a boss is near
    bool IsCutinEnd() const;

    // Effects that scatter do so by shares of half the view's height.
    static constexpr float kHalfView = View::kHeight * View::kWorldPerUnit / 2;

    // ---- Effects and sounds -----------------------------------------------------------------------------------------

    // Null when there is no such effect; SetPlaySpeed and the like are for those who look.
    Ref<EffectBase> CreateEffect(int no, const SceneObject& at, float scale = 1, float speed = 1) const;
    static void PlaySE(SE_NAME se, float delay = 0);
    static void PlayHitSE(SE_NAME se);  // a hail of them is one
    void ShakeCamera(float delay = 0) const;
    void FlareSides() const;  // of the screen

    // One shot of an agent on an enemy, as its gun looks and sounds. `seq` counts the shots of a volley.
    Ref<EffectBase> hitEffect_PlAtkPistolToEnemy(const PlayerParam& pl_param, const SceneObject& trans,
                                                 const BattleIconComputeResult& compute_result, int seq,
                                                 bool is_sub_effect);
    void hitSE_PlAtkPistolToEnemy(const PlayerParam& pl_param, const BattleIconComputeResult& compute_result, int seq);
    void hitSE_EmAtkPistolToPlayer(bool pierce) const;
    void PlayCartridgeSE(int hit_num, float last_hit) const;  // shells fall to the ground, soon after the last shot

    void flushEffect_Normal(const BattleIcon& icon) const;  // with a sound
    void flushEffect_Escape(const BattleIcon& icon) const;
    void flushEffect_Enemy(const BattleIcon& icon) const;  // with the sounds of its kind
    void flushEffect_Boss(const BattleIcon& icon) const;

    // ---- Agents -----------------------------------------------------------------------------------------------------

    // Numbers, guards, breaks and what else there is, summed up for each agent. Frames follow the records.
    // Whoever was shot at is heard, too; all else has sounds of its own.
    enum HARM {
        SHOT,
        BY_ENEMIES,
        LANDED,
        SILENT,
        SUFFERED
    };  // shots of enemies have the colour of the stage; LANDED: were heard; SUFFERED: silent, and no blow
    void ShowPlDmg(const List<TargetDmg>& list, HARM harm = SHOT);
    void ShowPlDmg(const List<Ptr<BattleIconComputeResult>>& results);  // the same, from results that name members
    void ShowPlHeal(const List<TargetHeal>& list, bool is_se = true);
    void ShowPlStatus(const List<TargetBadStatus>& list);
    // What statuses did to the party at the end of a turn:  CreatePlStatusDmgLabel(&BattlePerformParam::_PlPoisonDmg)
    // False when there is nothing of it.
    bool CreatePlStatusDmgLabel(List<TargetDmg> BattlePerformParam::*list);
    void CreateHaraheriDmgLabel();  // hunger
    void CreateAutoRecoveryLabel();
    void CreateShieldBreak(SceneObject& anchor);
    void CreateShieldRepair(SceneObject& anchor);

    // ---- Enemies ----------------------------------------------------------------------------------------------------

    void ShowEmStatus(const List<EnemyBadStatus>& list);
    void ShowEmAtkStatus(BattleIcon& icon);  // what an attack left on it
    void ShowEmAtkStatus(BattleUIBossStatus& boss, const BattleIconComputeResult& result);
    void checkAndCreateDrop(const BattleIcon& icon);
    void CreateDrop(const BattleIcon& icon, int rank);
    void CreateGold(const BattleIcon& icon, int count);
    void CreateBomb(const SceneObject& agent);  // one that sticks to them
    void updateUI_Progress() const;
    // Whoever attacks now moves, and the others step back. With an empty list all are as before.
    void setEmAlphaActive(const EnemyList& list) const;

    // ---- Flights ----------------------------------------------------------------------------------------------------

    // A light that flies from one place to another.
    void CreateBall(const SceneObject& from, const SceneObject& to, Color color, float duration, float delay = 0,
                    std::function<void()> arrived = {});

    void HastenSkills(int turns);  // lights tell all skills that they may be used so much sooner

    // Asked for by the board and the trace.
    void CheckPlus() override;
    void CheckStageSkillEffect() override;
    void FlareTerrain() const;  // until the next check
    void PlayPlDying(bool flag) override;
    void CreateBonusLabel(const Ref<BattleIcon>& icon, float bonus_num) override;
    void CreateHalfLabel(const Ref<BattleIcon>& icon, float bonus_num) override;
    void CreateHammerLabel(const Ref<BattleIcon>& icon) override;
    void CreateThrustLabel(const Ref<BattleIcon>& icon) override;
    void CreateSwordLabel(const Ref<BattleIcon>& icon) override;
    void flushEffect_Rock(const Ref<BattleIcon>& icon) override;
    void setEffect_EmAtkSpoilRecovery(const Ref<BattleIcon>& icon) override;
    // An enemy has healed itself: unless it falls before, that shows a moment later, whatever goes on.
    void ShowEmHeal(const Ref<BattleIcon>& icon, int val, bool at_once = false);

  protected:
    static void paintEffects();
    int lookOf(int effect) const;
    std::string m_Playing, m_PlayingFirst;  // the show that goes on, and the first of its row

  private:
    template <class T>
    Ref<T> take(const Ref<Pool>& pool, SceneObject& anchor, float scale);
    Vec3 stageShake() const;
    void tellNextAtBoss();
    void showDrop(const BattleIcon& icon, const Ref<Sprite>& sprite, std::function<void(BattleUIDropList&)> add,
                  SE_NAME se);

    // Set by the template.
    Ref<Pool> _DmgObjPool, _CaptionPool, _BallPool;
    Ref<Sprite> _Sprite_DropChest, _Sprite_DropGold;
    Ref<BattleUIBanner> _Banner;
    Ref<BattleUISkillCutin> _UISkillCutin, _UISkillCutinBigBoss;
    Ref<BattleUISkillCutinTag> _UISkillCutinTag;
    Ref<BattleUICation> _UICation, _UISpCation;
    Ref<BattleUIStageEffect> _UIStageEffect;
    Ref<Label> _ToastLabel;
    Ref<Sprite> _BossFaceUp;
    Ref<AnimUIWidgetAlpha> Anim_TexDying;

    List<std::string> m_WordsAtBoss;  // the first can be seen
    Ref<SoundBase> _plDyingSE;
    int _PrevPlAtkGunEffect = -1;  // none yet
};

}  // namespace zel
