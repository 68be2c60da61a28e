// What one step of computation did to or through a panel, or to the big boss; performances show it.
#pragma once

#include "battle/records/targets.h"
#include "engine/base/checked.h"
#include "engine/base/math.h"
#include "engine/record/enum.h"

namespace zel {

enum class SE_NAME : int;
NUMBER_ID(EFFECT_NO);

struct BattleIconComputeResult {
    BattleIconComputeResult();

    bool _IsComboBonus = false;

    // What an agent gains.
    int _TargetPlNum = -1;  // its place in the team
    int _AddHP = 0, _AddDUR = 0;
    float _AddEnergyNum = 0, _AddRepairNum = 0;
    int _AddExp = 0;
    float _AddStomach = 0;
    int _AddScore = 0, _AddGold = 0;
    bool _IsDrop = false;
    int _DropGold = 0, _DropRank = 0;

    // The damage that an enemy takes.
    bool _IsOverKill = false, _IsEmDmgCritical = false;
    int _IsEmDmgMultiChain = 0;  // 2 or 3 hits in a chain
    bool _IsEmDmgWeakness = false;
    int _EmDmg = 0;
    float _EmDmgSize = 1;
    int _EmHpBefore = 0;
    bool _IsEmDmgMain = false, _IsEmDmgSub = false, _IsEmDmgSubNoEffect = false;
    List<int> _EmContinuousDmg;
    int _EmDurabilityDmg = 0;
    EFFECT_NO _AttackEffect{}, _SubAttackEffect{};
    float _AttackEffectScale = 1, _SubAttackEffectScale = 1;
    SE_NAME _AttackSE, _SubAttackSE;  // MAX_NUM: none

    // How the agents' attack goes.
    bool _IsPlAtkMiss = false, _IsPlAtkReflected = false;
    bool _IsPlAtkTransformed = false, _IsPlAtkDamageCuted = false, _IsPlAtkDamageInvalided = false,
         _IsPlAtkDamageHalf = false, _IsPlAtkEffectInvalided = false, _IsPlAtkShieldBreak = false,
         _IsPlAtkKilled = false, _IsPlAtkRapid = false;
    bool _IsPlAtkSecond = false;
    int _SecondEmDmg = 0;
    bool _IsPlAtkReverseEffect = false, _IsCriticalMultiHit = false;
    int _CriticalMultiHitNum = 0;
    bool _IsFreesiaBomb = false, _IsSteelShell = false, _IsExplosive = false, _IsCheerlyExplosive = false,
         _IsLegioRat = false;
    int _PlAtkMultiHit = 0;

    // The conditions that it leaves.
    bool _IsPlAtkElectric = false, _IsPlAtkBurn = false, _IsPlAtkCharm = false, _IsPlAtkFear = false,
         _IsPlAtkSleeped = false, _IsPlAtkStan = false, _IsPlAtkBlitz = false, _IsPlAtkConfuse = false,
         _IsPlAtkPoison = false, _IsPlAtkDarkness = false, _IsPlAtkFrostbite = false, _IsPlAtkKokuin = false,
         _IsPlAtkTengan = false, _IsPlAtkKanzashi = false, _IsPlAtkShakunetsu = false, _IsPlAtkAtkDown = false,
         _IsPlAtkDefDown = false, _IsPlAtkStun = false, _IsPlAtkArk = false, _IsPlAtkKuroboshi = false,
         _IsPlAtkFreeze = false, _IsPlAtkMeirai = false, _IsPlAtkColorStun = false, _IsPlAtkKaiji = false,
         _IsPlAtkHyoga = false, _IsPlAtkHyosa = false, _IsPlAtkEnten = false, _IsPlAtkShort = false,
         _IsPlAtkStickyBombA = false, _IsPlAtkStickyBombB = false, _IsPlAtkKyofu = false, _IsPlAtkMeihyo = false,
         _IsPlAtkRaigo = false, _IsPlAtkSenritsu = false, _IsPlAtkInochiduku = false, _IsPlAtkKyokuju = false,
         _IsPlAtkToubaku = false, _IsPlAtkGenwaku = false, _IsPlAtkBigBossBreak = false;

    // What the big boss does to the panel, its cell or itself.
    bool _IsBigBossStatusKonen = false, _IsBigBossMapTrap = false, _IsBigBossMapKonen = false,
         _IsBigBossMapOuen = false, _IsBigBossMapHyogoku = false, _IsBigBossMapDeath = false,
         _IsBigBossMapShiningDry = false, _IsBigBossMapRendoku = false, _IsBigBossAccAtkup = false,
         _IsBigBossAccDefup = false;

    // The damage that an agent takes.
    int _PlHpDmg = 0, _PlDurDmg = 0, _PlBarrierDmg = 0;
    bool _IsArmorProtect = false, _IsArmorBreak = false, _IsFixedArmorBreak = false, _IsEmAtkMiss = false,
         _IsEmAtkInvalid = false, _IsDeathEffect = false, _IsDeathInvalid = false, _IsSkillReset = false;
    bool _IsBarrierProtect = false, _IsBarrierBreak = false, _IsReplaceComboShell = false;
    int _RecoverVal_Spoiler = 0, _RecoverVal_AutoHeal = 0;
    List<TargetDmg> _HitStatusDmg;

    void Clear();
    void Add(const BattleIconComputeResult& hit);  // one of several
};

}  // namespace zel
