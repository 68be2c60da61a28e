/*
 * Finds the texts and voices of an agent. Texts come from a table searched by id, voices from a
 * name built out of occasion and agent, which Speak passes on to the sound player.
 */
#include "data/player/agent_words.h"

#include "app/services/sound.h"
#include "data/defs/params/interface.h"
#include "data/player/agent_def.h"
#include "engine/base/text.h"
#include "engine/object/random.h"

namespace zel::AgentDef {

const agent_comment_tblRow& GetCommentData(AGENT_ID id) {
    // Static, because callers get a reference that must outlive the call.
    static const agent_comment_tblRow kNone;
    if (const auto& table = Params::UICmn()->Agent_Comment_Tbl)
        for (const agent_comment_tblRow& row : table->param)
            if (AGENT_ID{row._id} == id) return row;
    return kNone;
}

std::string GetBattleProgressComment(AGENT_ID id, int level) {
    const agent_comment_tblRow& row = GetCommentData(id);
    const std::string* const texts[] = {&row._hungry_comment_1, &row._hungry_comment_2, &row._hungry_comment_3,
                                        &row._hungry_comment_4};
    // Levels count from 1, the array from 0. Any other level gets the dots of someone who says
    // nothing.
    return level >= 1 && level <= 4 ? *texts[level - 1] : "・・・";
}

std::string GetVoice(AGENT_ID id, AGENT_VOICE occasion) {
    // STAND_1 of agent 12 becomes agent_stand_1_12. Renaming a value of AGENT_VOICE would
    // therefore change which sound is looked for.
    return GetAgent(id)._voice ? fmt::format("agent_{}_{}", Lower(EnumText(occasion)), static_cast<int>(id)) : "";
}

const char* GetVoiceLabel(AGENT_VOICE occasion) {
    static constexpr const char* kLabels[] = {"入手時",  "リザルト", "バトル1", "バトル2", "バトル3",
                                              "バトル4", "待機中1",  "待機中2", "待機中3", "待機中4"};
    // The labels follow the order of AGENT_VOICE, and MAX_NUM has none, so it must not be passed.
    return kLabels[static_cast<std::size_t>(occasion)];
}

AGENT_VOICE AnyStandVoice() {
    // This counts on the four STAND values following one another in the enum.
    return static_cast<AGENT_VOICE>(static_cast<int>(AGENT_VOICE::STAND_1) + Random::Range(0, 4));
}

Ref<SoundBase> Speak(AGENT_ID id, AGENT_VOICE occasion) {
    const std::string voice = GetVoice(id, occasion);
    // The sound system is tested before it is used below. Whoever stays silent gets an empty Ref,
    // which callers must expect.
    const bool heard = !voice.empty() && Sys::Sound() && SysSound::IsVoiceOn();
    return heard ? Sys::Sound()->PlayVoice(voice, true) : Ref<SoundBase>();
}

}  // namespace zel::AgentDef
