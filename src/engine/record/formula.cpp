/*
 * Compiles a formula into steps in postfix order and runs them on a small stack of numbers.
 * FormulaParser descends from the weakest operators in Binary through Power to Value, and each of
 * them puts the operands down before their operator. Put follows the depth of the stack while
 * parsing, which lets Compute use a fixed array without checks. The first failure is kept, and
 * Whole then returns no formula.
 */
#include "engine/record/formula.h"

#include <charconv>
#include <cmath>

namespace zel {

static constexpr int kDeepest = 16;  // numbers that wait for their operator

// Serves for one text: m_Text shrinks from the front as it is read, and Whole moves the formula
// out. It holds a reference to the name finder, which must outlive it.
class FormulaParser {
  public:
    FormulaParser(std::string_view text, const Formula::FindName& find) : m_Text(text), m_Find(find) {}

    std::optional<Formula> Whole(std::string& failure) {
        Binary(0);
        // Something left over, as in "1 2", means that the text is more than one formula.
        if (m_Failure.empty() && Next()) m_Failure = "it goes on behind its end";
        failure = m_Failure;
        return failure.empty() ? std::optional(std::move(m_Formula)) : std::nullopt;
    }

  private:
    char Next() {
        while (!m_Text.empty() && m_Text.front() == ' ') m_Text.remove_prefix(1);
        return m_Text.empty() ? '\0' : m_Text.front();
    }
    bool Take(char c) { return Next() == c && (m_Text.remove_prefix(1), true); }
    void Expect(char c) {
        if (!Take(c) && m_Failure.empty()) m_Failure = std::string("it lacks a \"") + c + "\"";
    }
    void Put(char operation, double number = 0, std::size_t place = 0) {
        // Counts how many numbers will lie on the stack after this step. A value adds one, a sign
        // or floor replaces the top, and a two-sided operator leaves one of two. pick(i, a, b) has
        // place 2 and leaves one of three.
        const bool value = operation == '#' || operation == 'n';
        m_Depth += value                                  ? 1
                   : operation == '_' || operation == 'f' ? 0
                   : operation == 'p'                     ? -static_cast<int>(place)
                                                          : -1;
        if (m_Depth > kDeepest && m_Failure.empty()) m_Failure = "it is nested too deeply";
        m_Formula.m_Steps.push_back({operation, number, place});
    }

    // Operators that bind equally, weakest first.
    void Binary(std::size_t level) {
        static constexpr std::string_view kLevels[] = {"<>=", "+-", "*/%"};
        if (level == std::size(kLevels)) return Power();
        Binary(level + 1);
        // Looping here binds to the left: "8-3-2" becomes 8 3 - 2 -, which is 3. A stronger level
        // is read whole before the operator is put, so "1+2*3" becomes 1 2 3 * +.
        while (m_Failure.empty() && Next() && kLevels[level].find(Next()) != std::string_view::npos) {
            const char operation = Next();
            m_Text.remove_prefix(1);
            Binary(level + 1);
            Put(operation);
        }
    }
    void Power() {
        // The sign covers the whole power, so -2^2 is -4.
        if (Take('-')) return Power(), Put('_');
        Value();
        // Calling Power again binds to the right: 2^3^2 is 2^9 = 512. It also allows a sign in the
        // exponent, as in 2^-1.
        if (Take('^')) Power(), Put('^');
    }
    void Value() {
        if (!m_Failure.empty()) return;
        if (Take('(')) return Binary(0), Expect(')');
        const auto letter = [](char c) { return c == '_' || std::isalpha(static_cast<unsigned char>(c)); };
        if (!letter(Next())) {
            double number = 0;
            const auto [end, error] = std::from_chars(m_Text.data(), m_Text.data() + m_Text.size(), number);
            if (error != std::errc()) m_Failure = "a number is missing";
            m_Text.remove_prefix(static_cast<std::size_t>(end - m_Text.data()));
            // After a failure this step does no harm, since Whole throws the formula away.
            return Put('#', number);
        }
        std::size_t length = 0;
        while (length < m_Text.size() && (letter(m_Text[length]) || std::isdigit(m_Text[length]))) ++length;
        const std::string_view name = m_Text.substr(0, length);
        m_Text.remove_prefix(length);
        static const std::unordered_map<std::string_view, char> kFunctions{
            {"floor", 'f'}, {"min", 'm'}, {"max", 'M'}, {"pick", 'p'}};
        // The name is a function only with a bracket behind it; otherwise it goes to m_Find like
        // other names.
        if (const auto function = kFunctions.find(name); function != kFunctions.end() && Take('(')) {
            // Counts the values behind the first: none for floor, one for min and max, one or more
            // for pick.
            std::size_t more = 0;
            for (Binary(0); Take(','); ++more) Binary(0);
            Expect(')');
            const std::size_t wanted = function->second == 'f' ? 0 : 1;
            if (m_Failure.empty() && (more < wanted || (more > wanted && function->second != 'p')))
                m_Failure = fmt::format("{} gets the wrong number of values", name);
            return Put(function->second, 0, more);
        }
        const Formula::Meaning meaning = m_Find(name);
        // A fixed number is built into the formula now; a place is looked up at each Compute.
        if (const double* number = std::get_if<double>(&meaning)) return Put('#', *number);
        if (const Formula::Place* place = std::get_if<Formula::Place>(&meaning)) return Put('n', 0, place->index);
        m_Failure = fmt::format("nothing is called \"{}\"", name);
    }

    std::string_view m_Text;
    const Formula::FindName& m_Find;
    Formula m_Formula;
    std::string m_Failure;
    int m_Depth = 0;
};

std::optional<Formula> Formula::Parse(std::string_view text, const FindName& find, std::string& failure) {
    return FormulaParser(text, find).Whole(failure);
}

// `values` must reach as far as the highest place the formula names; this is not checked here.
double Formula::Compute(std::span<const double> values) const {
    // The first slot stays unused, since top moves up before a number is put down; the other
    // kDeepest slots match the limit in Put.
    double stack[kDeepest + 1];
    double* top = stack;
    for (const Step& step : m_Steps) {
        switch (step.operation) {
            case '#':
                *++top = step.number;
                continue;
            case 'n':
                *++top = values[step.place];
                continue;
            case '_':
                *top = -*top;
                continue;
            case 'f':
                *top = std::floor(*top);
                continue;
            case 'p':
                // Goes back to the index, with the choices lying above it. For pick(1, a, b) the
                // result is top[2], which is b. An index outside the range takes the first or last
                // choice, and a fraction is cut off.
                top -= step.place;
                *top = top[1 + static_cast<std::size_t>(std::clamp(*top, 0.0, static_cast<double>(step.place - 1)))];
                continue;
        }
        // The steps handled above have gone on to the next one, so what remains takes two numbers.
        // The right one is on top, and the left one's slot receives the result.
        const double right = *top--;
        double& left = *top;
        switch (step.operation) {
            case '+':
                left += right;
                break;
            case '-':
                left -= right;
                break;
            case '*':
                left *= right;
                break;
            case '/':
                // A zero divisor gives 0 instead of infinity, and likewise for the remainder
                // below.
                left = right == 0 ? 0 : left / right;
                break;
            case '%':
                left = right == 0 ? 0 : std::fmod(left, right);
                break;
            case '^':
                left = std::pow(left, right);
                break;
            case '<':
                left = left < right;
                break;
            case '>':
                left = left > right;
                break;
            case '=':
                left = left == right;
                break;
            case 'm':
                left = std::min(left, right);
                break;
            case 'M':
                left = std::max(left, right);
                break;
        }
    }
    return *top;
}

}  // namespace zel
