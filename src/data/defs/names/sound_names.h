// The files of sounds, music and voices.
#pragma once

#include "engine/record/name_table.h"

namespace zel {

enum class BGM_NAME : int;
enum class SE_NAME : int;

struct SENameDef {
    static const NameTable<SE_NAME> Tbl;
};

struct BGMNameDef {
    static const NameTable<BGM_NAME> Tbl;
    // MAX_NUM when there is no such tune.
    static int SearchBgmName(std::string_view name);
};

ENUM(VOICE_NAME, TOUCHTOSTART_VOICE, AGENT_UNLOCK_118, AGENT_BATTLE_RESULT_118, AGENT_HUNGRY_1_118, AGENT_HUNGRY_2_118,
     AGENT_HUNGRY_3_118, AGENT_HUNGRY_4_118, AGENT_STAND_1_118, AGENT_STAND_2_118, AGENT_STAND_3_118, AGENT_STAND_4_118,
     MAX_NUM)
struct VoiceNameDef {
    static const NameTable<VOICE_NAME> Tbl;
};

}  // namespace zel
