// Arithmetic over named numbers, read once and computed for thousands of rows: "120 + 14 * _lv ^ 1.2".
//
// Operators: + - * / % ^ < > and brackets; floor, min and max. A comparison is 1 or 0.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

class Formula {
  public:
    // The place of a name's value among those given to Compute; -1 when nothing is called that.
    using FindName = std::function<int(std::string_view name)>;

    // Nothing when the text makes no sense; `failure` then says why.
    static std::optional<Formula> Parse(std::string_view text, const FindName& find, std::string& failure);

    double Compute(std::span<const double> values) const;

  private:
    friend class FormulaParser;
    struct Step {
        char operation;  // '=' puts down the number, 'n' a named value; all others take what lies on top
        double number;
        std::size_t place;
    };
    std::vector<Step> m_Steps;
};

}  // namespace zel
