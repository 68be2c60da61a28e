// Arithmetic over named numbers, read once and computed for thousands of rows: "120 + 14 * _lv ^ 1.2".
//
// Operators: + - * / % ^ < > = and brackets. A comparison is 1 or 0. Functions: floor(x),
// min(a, b), max(a, b), and pick(i, a, b, ...), which is a for i = 0, b for 1 ...
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace zel {

class Formula {
  public:
    // A name stands for a number, or for one of the values given to Compute: the one at that place.
    struct Place {
        std::size_t index;
    };
    using Meaning = std::variant<std::monostate, double, Place>;  // nothing: it has no meaning
    using FindName = std::function<Meaning(std::string_view name)>;

    // Nothing when the text makes no sense; `failure` then says why.
    static std::optional<Formula> Parse(std::string_view text, const FindName& find, std::string& failure);

    double Compute(std::span<const double> values) const;

  private:
    friend class FormulaParser;
    struct Step {
        char operation;  // '#' puts down the number, 'n' a named value; all others take what lies on top
        double number;
        std::size_t place;  // of the value; how many 'p' picks from
    };
    std::vector<Step> m_Steps;
};

}  // namespace zel
