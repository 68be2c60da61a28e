#include "data/defs/params.h"

#include "data/defs/params/battle.h"
#include "data/defs/params/common.h"
#include "data/defs/params/event.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/purchase.h"
#include "data/defs/params/quest.h"
#include "data/defs/params/skill.h"
#include "data/defs/params/sound.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"

namespace zel {

namespace {

template <class Set>
void Load(const char* path, Ptr<const Set>& set) {
    const std::string file = fmt::format("{}.json", path);
    const std::optional<std::string> text = ReadAsset(file);
    if (!text) return LogError("there is no parameter set {}", file);
    const Ptr<Set> fresh = Make<Set>();
    JsonReader reader(*text, Reading::Lenient, file);
    if (!reader.Record(Set::StaticType(), fresh.get())) return LogError("{}", reader.Failure());
    set = fresh;
}

}  // namespace

void Params::LoadAtStart() {
    Load("Param/CmnParam", s_Cmn);
    Load("Param/UICmnParam", s_UICmn);
    Load("Param/PerformCmnParam", s_Pfm);
    Load("Param/SoundCmnParam", s_Sound);
    Load("Param/QuestCmnParam", s_Quest);
    Load("Param/EventCmnParam", s_Event);
    Load("Param/IapParam", s_Iap);
    Load("Param/GachaParam", s_Gacha);
    Load("Param/AgentSkillParams", s_Skill);
    Load("Param/AgentSkillParams2", s_Skill2);
}

void Params::LoadFromPacks() {
    if (s_Cmn) {
        const Ptr<CmnParam> common = Make<CmnParam>(*s_Cmn);
        if (const auto table = LoadTable<weekly_mark_incentive_tbl>("Data/Setting/weekly_mark_incentive_tbl"))
            common->WeeklyMarkIncentiveTbl = table;
        if (const auto table = LoadTable<monthly_mark_incentive_tbl>("Data/Setting/monthly_mark_incentive_tbl"))
            common->MonthlyMarkIncentiveTbl = table;
        s_Cmn = common;
    }
    Load("Param/UICmnParam", s_UICmn);
    Load("Param/QuestCmnParam", s_Quest);
    Load("Param/BattleCmnParam", s_Battle);
    Load("Param/EventCmnParam", s_Event);
    Load("Param/GachaParam", s_Gacha);
    Load("Param/AgentSkillParams", s_Skill);
    Load("Param/AgentSkillParams2", s_Skill2);
}

}  // namespace zel
