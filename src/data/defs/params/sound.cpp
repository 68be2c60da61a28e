/*
 * Gives the record code the field list of SoundCmnParam, so that the sound settings can be found
 * by name. No logic runs here.
 */
#include "data/defs/params/sound.h"

#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

// The list names all members of the struct, in the order in which they are declared. A member that
// is added, renamed or removed there needs the same change here, since the names link the stored
// values to the members.
FIELDS(SoundCmnParam, SE_PistolPitchChangeRate, SE_PistolPitchSubMin, SE_PistolPitchAddMax, SE_CartridgeTbl,
       SE_CartridgeDelay, SE_CartridgeDelayTerm, SE_DivideCartridgeBaseNum, SE_CartridgeVolume, SE_PistolReverbType,
       SE_CartridgeReverbType, SE_TraceIconReverbType, SE_SkillShuffleReverbType, SE_SkillReplaceReverbType,
       SE_SkillMissileReverbType, SE_SkillGravityBombReverbType, SE_SkillSulfuricGasReverbType,
       SE_SkillRevengeReverbType, SE_SkillFlamethrowerReverbType, SE_SkillThunderboltReverbType,
       SE_SkillQuickGetReverbType, SE_SkillLimitBreakReverbType, SE_SkillFullStomachReverbType,
       SE_SkillProtectionReverbType, SE_SkillRestoreReverbType, SE_SkillShoutReverbType, SE_SkillOverpowerReverbType,
       SE_EmAtkPoisonReverbType, SE_EmAtkConfuseReverbType, SE_EmAtkDarknessReverbType, SE_EmAtkElectricReverbType,
       SE_EmAtkFlameReverbType, SE_EmAtkFreezeReverbType, SE_EmAtkAcidReverbType, SE_EmAtkReflecterReverbType,
       SE_EmEscapeReverbType, SE_PlDyingReverbType, SE_BattleWinReverbType, SE_TraceIcon_Guns,
       SE_TraceIcon_EnemyLockOns, SE_TraceIcon_Energys, SE_TraceIcon_Repairs, SE_TraceIcon_Herbs)

}  // namespace zel
