// An area of quests, as the parameters tell.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class BGM_NAME : int;
enum class QUEST_KIND : int;
enum class QUEST_UNLOCK_TERMS_PTN : int;
NUMBER_ID(DIFFICULTY);
NUMBER_ID(QUEST_AREA);
NUMBER_ID(QUEST_BG);

struct AcvPFLeaderboard {
    RECORD(AcvPFLeaderboard)
    std::string _str_pf_lb_id;
};

// Enums and ids without a value of their own start as zero through their braces, as the ints do,
// so an area that was only partly filled in holds no stray values. The leaderboard is held by
// value.
struct QuestAreaParam {
    RECORD(QuestAreaParam)
    QUEST_KIND _area_kind{};
    QUEST_AREA _area_id{};
    std::string _name, _desc;
    int _key_bravo_num = 0;
    DIFFICULTY _difficulty{};
    int _difficulty_star_num = 0;
    QUEST_BG _bg_no{};
    BGM_NAME _bgm{};
    QUEST_UNLOCK_TERMS_PTN _terms_ptn{};
    int _terms_score = 0, _terms_mission = 0;
    AcvPFLeaderboard _leader_board;
};

}  // namespace zel
