// One source of attacks, and how one attack goes.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class AGENT_TYPE : int;
// With its underlying type given, the enum is complete enough for a member of that type, without
// its names.
enum class SE_NAME : int;
NUMBER_ID(AGENT_ID);
NUMBER_ID(EFFECT_NO);

class BattleIcon;
struct AgentBaseParam;
struct ArmsSkillParam;
// Enough to declare ApplyAttackParam, which takes and returns it by value; whoever calls that
// needs the full type.
struct BattleAttackOption;
struct PlayerParam;

// What an agent attacks with: itself first, then one for each of its guns.
struct BattleAttackParam {
    RECORD(BattleAttackParam)
    AGENT_ID _agent_id{};
    int _frame = 0, _attack = 0, _attack_base = 0;
    // Zero until ApplyAgent or ApplyGun sets it to 1; skills then add their shares to that.
    float _attack_mul_rate = 0;
    int _critical = 0;
    bool _is_arms = false, _is_special_strong = false, _is_special_rapid = false, _is_special_pursue = false,
         _is_bonus_damage = false;

    // Looked up from _agent_id at each call, so SetFrame has to come before this and before
    // ApplyAttackParam.
    AGENT_TYPE AgentType() const;

    void SetFrame(AGENT_ID agent_id, int frame) { _agent_id = agent_id, _frame = frame; }
    void ApplyAgent(const AgentBaseParam& param, bool is_dboot);
    void ApplyGun(int level, const AgentBaseParam& status, const List<ArmsSkillParam>& skill);
    // Part of ApplyGun, and adds to the rate: called before it, the share would be lost when the
    // rate goes back to 1.
    void BeforeApplyArmsSkill(const ArmsSkillParam& parm);
    void ApplyPassiveSkill(const ArmsSkillParam& parm);
};

// The option of an attack, filled for this source.
BattleAttackOption ApplyAttackParam(BattleAttackOption option, const BattleAttackParam& param);

// One pursuit of one enemy.
struct BattlePursueParam {
    Ref<BattleIcon> TargetIcon;
    Ptr<PlayerParam> PlParam;
    float BaseAtkRate = 0, ArmsAtkRate = 0, DmgMulRate = 0;
    int FlushGunCnt = 0, MultiHit = 0;
    bool IsPushucketHeartCharm = false, IsConstDefDown = false, IsSeizing = false, IsFreesiaBomb = false;
    bool IsShotStun = false, IsShotColorStun = false, IsShotBurn = false, IsShotFreeze = false, IsShotFear = false,
         IsShotDeath = false, IsShotHyoga = false, IsShotEnten = false, IsShotShort = false, IsShotMeihyo = false,
         IsShotKyofu = false, IsShotInochiduku = false, IsShotCharm = false, IsShotToubaku = false,
         IsShotGenwaku = false;
    // Fifteen flags share twelve rates: Hyoga and Enten have one in common, and so have Meihyo and
    // Kyofu, and Toubaku and Genwaku.
    float ShotStunRate = 0, ShotColorStunRate = 0, ShotBurnRate = 0, ShotFreezeRate = 0, ShotFearRate = 0,
          ShotDeathRate = 0, ShotHyogaEntenRate = 0, ShotShortRate = 0, ShotMeihyoKyofuRate = 0, ShotInochidukuRate = 0,
          ShotCharmRate = 0, ShotToubakuGenwakuRate = 0;
    EFFECT_NO AttackEffect{};
    float AttackEffectScale = 1.2f;
    SE_NAME AttackSE{};
};

}  // namespace zel
