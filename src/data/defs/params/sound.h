// Sounds of the battle.
#pragma once

#include "engine/record/table.h"

namespace zel {

// Declared with its underlying type only, which is enough to hold lists of it. The values come
// from se_name.h, which sound.cpp includes.
enum class SE_NAME : int;

class Sound;

struct SoundCmnParam {
    RECORD(SoundCmnParam)
    int SE_PistolPitchChangeRate = 0;
    float SE_PistolPitchSubMin = 0, SE_PistolPitchAddMax = 0;
    // Empty until it is filled, so check the count before picking a sound from it.
    List<SE_NAME> SE_CartridgeTbl;
    float SE_CartridgeDelay = 0, SE_CartridgeDelayTerm = 0;
    int SE_DivideCartridgeBaseNum = 0;
    float SE_CartridgeVolume = 0;
    // Each reverb is the name of an asset, unlike the sounds themselves, which are SE_NAME values.
    AssetName SE_PistolReverbType, SE_CartridgeReverbType, SE_TraceIconReverbType, SE_SkillShuffleReverbType,
        SE_SkillReplaceReverbType, SE_SkillMissileReverbType, SE_SkillGravityBombReverbType,
        SE_SkillSulfuricGasReverbType, SE_SkillRevengeReverbType, SE_SkillFlamethrowerReverbType,
        SE_SkillThunderboltReverbType, SE_SkillQuickGetReverbType, SE_SkillLimitBreakReverbType,
        SE_SkillFullStomachReverbType, SE_SkillProtectionReverbType, SE_SkillRestoreReverbType, SE_SkillShoutReverbType,
        SE_SkillOverpowerReverbType, SE_EmAtkPoisonReverbType, SE_EmAtkConfuseReverbType, SE_EmAtkDarknessReverbType,
        SE_EmAtkElectricReverbType, SE_EmAtkFlameReverbType, SE_EmAtkFreezeReverbType, SE_EmAtkAcidReverbType,
        SE_EmAtkReflecterReverbType, SE_EmEscapeReverbType, SE_PlDyingReverbType, SE_BattleWinReverbType;
    List<SE_NAME> SE_TraceIcon_Guns, SE_TraceIcon_EnemyLockOns, SE_TraceIcon_Energys, SE_TraceIcon_Repairs,
        SE_TraceIcon_Herbs;
};

namespace Params {
// One pointer shared by the whole program, for it is inline. It starts out null.
inline Ptr<const SoundCmnParam> s_Sound;
// Returns the pointer by reference, so a reference that is kept sees a later replacement.
inline const Ptr<const SoundCmnParam>& Sound() { return s_Sound; }
}  // namespace Params

}  // namespace zel
