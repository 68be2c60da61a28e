// What agents say, and in which voice.
//
//   Label_Says->text = AgentDef::GetCommentData(agent)._unlock_comment;
//   voice = AgentDef::Speak(agent, AGENT_VOICE::UNLOCK);
#pragma once

#include "app/services/sound_player.h"
#include "data/defs/tables/agents.h"
#include "engine/record/enum.h"

namespace zel {

NUMBER_ID(AGENT_ID);

// HUNGRY: the further a battle has come.
ENUM(AGENT_VOICE, UNLOCK, BATTLE_RESULT, HUNGRY_1, HUNGRY_2, HUNGRY_3, HUNGRY_4, STAND_1, STAND_2, STAND_3, STAND_4,
     MAX_NUM)

namespace AgentDef {

const agent_comment_tblRow& GetCommentData(AGENT_ID id);       // without texts when there is none
std::string GetBattleProgressComment(AGENT_ID id, int level);  // 1 to 4
std::string GetVoice(AGENT_ID id, AGENT_VOICE occasion);       // of the sound; empty for whoever has none
const char* GetVoiceLabel(AGENT_VOICE occasion);               // as the album calls it
AGENT_VOICE AnyStandVoice();

// Nobody speaks while voices are switched off.
Ref<SoundBase> Speak(AGENT_ID id, AGENT_VOICE occasion);

}  // namespace AgentDef
}  // namespace zel
