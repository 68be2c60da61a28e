/*
 * Checks the tables that turn the numbers of sounds, status icons and effects into names. A name
 * usually is its enumerator in small letters, as with LAB_009_INFORMATION, and the cases add some
 * that differ. MAX_NUM, the end of the sounds, has an empty name.
 */
#include <gtest/gtest.h>

#include "data/defs/names/bgm_name.h"
#include "data/defs/names/effect_names.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sound_names.h"
#include "data/defs/names/status_names.h"

using namespace zel;

TEST(NameTables, FollowTheirRuleButForTheExceptions) {
    // The names are held as std::string, so that EXPECT_EQ compares their text and not the
    // addresses of two literals.
    const std::pair<std::string, const char*> cases[] = {
        {SENameDef::Tbl[SE_NAME::LAB_009_INFORMATION], "lab_009_information"},
        {SENameDef::Tbl[static_cast<SE_NAME>(97)], "touch_to_start"},
        {SENameDef::Tbl[static_cast<SE_NAME>(581)], "battle_sayabarai"},
        {SENameDef::Tbl[static_cast<SE_NAME>(1381)], "battle_boss_venomidus"},
        {SENameDef::Tbl[SE_NAME::MAX_NUM], ""},
        {BGMNameDef::Tbl[static_cast<BGM_NAME>(70)], "bgm_097"},
        {VoiceNameDef::Tbl[VOICE_NAME::TOUCHTOSTART_VOICE], "touchstart_voice"},
        {BattleDef::PlayerConditionSpriteNameTbl[static_cast<BTL_PL_STATUS_ICON>(231)], "shield_def_down_icon"},
        {BattleDef::PlayerConditionSpriteNameTbl[static_cast<BTL_PL_STATUS_ICON>(557)], "doom_zelvane_icon"},
        {BattleDef::StatusAppearSpriteNameTbl[static_cast<BTL_PL_STATUS_APPEAR_SPRITE>(487)], "vacation_a_level"},
        {EffectDef::Name(Effect(5)), "Effect05"},
    };
    for (const auto& [name, expected] : cases) EXPECT_EQ(name, expected);
    // The search goes from name to number and takes capitals as well as small letters. The digits
    // in a name aren't its number: 210 stands at 206.
    EXPECT_EQ(BGMNameDef::SearchBgmName("BGM_210"), 206);
    EXPECT_EQ(BGMNameDef::SearchBgmName("bgm_098"), 207);
}
