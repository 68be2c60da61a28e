// What a template's text says before it is read: parts with parameters, computed values, and looks.
//
// A part is a template that names its parameters, with what they are when nobody gives them. A string that begins with
// "=" is computed from them, and {name} within a text stands for a value:
//
//   {"parameters": {"button": "OK", "color": "", "width": 280, "click": null},
//    "Sprite": {"sprite": "button{color}", "width": "=width"}, "EventTrigger": {"onClick": "=click"},
//    "children": [{"name": "Label", "Label": {"text": "=button", "width": "=width-40"}}]}
//
// Values that everybody may use, such as colours, and the looks of components stand in assets/styles.json. A value that
// is null leaves a member as it is.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

// Names with the JSON texts of their values, in the order written.
struct PartValues {
    std::vector<std::pair<std::string, std::string>> values;

    const std::string* Find(std::string_view name) const;
    void Set(std::string_view name, std::string_view json);
};

// The text with all values filled in. Errors are logged under `name`.
std::string FillPart(std::string_view name, std::string_view text, const PartValues& given);

// What a template can be told, with what is taken otherwise; empty for plain ones and for those that don't exist.
const PartValues& ParametersOf(const std::string& path);

// The part that a key such as "button" names, "Prefab/UI/Parts/Button"; empty when there is none.
std::string PartNamed(std::string_view key);

// The members of a component's look, as the text of an object; nothing when there is none.
const std::string* LookOf(std::string_view component, std::string_view look);

void ForgetParts();

}  // namespace zel
