/*
 * Holds one named value for a log, whatever its type. The constructor chosen by the argument fills
 * one value field and writes the matching type name, while the other value fields stay zero or
 * empty.
 */
#pragma once

#include "engine/record/json.h"

namespace zel {

// One named value of an activity log.
struct LogParameter {
    RECORD(LogParameter)
    std::string _param_name;
    std::int64_t _long_val = 0;
    std::string _string_val;
    double _double_val = 0;
    std::string _type;  // "string", "long", "double" or "json"

    LogParameter() = default;
    LogParameter(std::string name, std::string value)
        : _param_name(std::move(name)), _string_val(std::move(value)), _type("string") {}
    LogParameter(std::string name, const char* value) : LogParameter(std::move(name), std::string(value)) {}
    // Keeps whole numbers from turning into doubles; bool fits too, so true is stored as 1 with
    // type "long".
    LogParameter(std::string name, std::integral auto value)
        : _param_name(std::move(name)), _long_val(value), _type("long") {}
    LogParameter(std::string name, double value) : _param_name(std::move(name)), _double_val(value), _type("double") {}
    template <class K, class V>
    LogParameter(std::string name, const Dictionary<K, V>& map)
        : _param_name(std::move(name)), _string_val(ToJson(map)), _type("json") {}
};

}  // namespace zel
