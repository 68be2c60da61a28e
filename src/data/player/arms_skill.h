// What arms, accessories and camp cats do for whoever has them.
#pragma once

#include "data/defs/arms_skill_kind.h"
#include "engine/record/codec.h"

namespace zel {

// A passive skill. One without a number does nothing: it stands where there is none.
struct ArmsSkillParam {
    RECORD(ArmsSkillParam)
    ARMS_SKILL_KIND _kind{};
    bool _not_duplicate = false;  // doesn't add up with others of its kind
    float _value = 0, _value_2 = 0, _value_3 = 0, _value_4 = 0, _value_5 = 0, _value_6 = 0;
    int _skill_id = 0;
    std::string _skill_name;

    explicit operator bool() const { return _skill_id > 0; }
};

}  // namespace zel
