// The names of the files behind sounds, music, voices, effects and status pictures: the member's name in lower case,
// but for a few that were drawn or recorded under another one.
#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/status_caption.h"
#include "data/defs/names/status_icon.h"

namespace zel {

template <class E>
class NameTable {
  public:
    NameTable(std::string_view suffix, std::initializer_list<std::pair<E, const char*>> others = {})
        : m_Names(static_cast<std::size_t>(E::MAX_NUM)) {
        for (std::size_t i = 0; i < m_Names.size(); ++i) {
            for (const char c : EnumText(static_cast<E>(i)))
                m_Names[i] += static_cast<char>(c >= 'A' && c <= 'Z' ? c + 32 : c);
            m_Names[i] += suffix;
        }
        for (const auto& [member, name] : others) m_Names[static_cast<std::size_t>(member)] = name;
    }
    // Empty for what is no member.
    const std::string& operator[](E member) const {
        static const std::string kNone;
        const auto i = static_cast<std::size_t>(member);
        return i < m_Names.size() ? m_Names[i] : kNone;
    }
    int Length() const { return static_cast<int>(m_Names.size()); }

  private:
    std::vector<std::string> m_Names;
};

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

ENUM(EFFECT_LAYER, NORMAL, FRONT, LAST, MAX_NUM)

// Effects are known by number: Effect(88) is "Effect88".
enum class EFFECT_NO : int { MAX_NUM = 1407 };
constexpr EFFECT_NO Effect(int number) { return static_cast<EFFECT_NO>(number); }
struct EffectDef {
    static constexpr const char* EffLayerNameTbl[] = {"TransparentFX", "TransparentFXFront", "TransparentFXLast"};
    static std::string Name(EFFECT_NO number) { return fmt::format("Effect{:02}", static_cast<int>(number)); }
};

// Pictures of battle statuses; BattleDef's tables.
struct StatusNames {
    static const NameTable<BTL_PL_STATUS_ICON> Icon;
    static const NameTable<BTL_PL_STATUS_APPEAR_SPRITE> Caption;
    // By BTL_PL_STATUS; later statuses have no colour.
    static constexpr const char* Color[] = {"none", "purple", "orange",     "black", "yellow",
                                            "red",  "red",    "skill_lock", "blue"};
};

}  // namespace zel
