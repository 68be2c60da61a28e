// What a record holds and its list of fields doesn't name is lost at the next start, and nothing else tells. So the
// sources themselves are compared.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

namespace {

using Names = std::set<std::string>;

// Without comments, texts and lines of the preprocessor.
std::string Code(const std::string& source) {
    // Copies the source character by character and moves i past whatever is to go. Definitions of
    // macros go with their '#' line, so a RECORD or FIELDS in one of them isn't taken for a class.
    std::string code;
    for (std::size_t i = 0; i < source.size(); ++i) {
        const char c = source[i];
        // The '#' counts only at the start of a line. A backslash before the line's end carries
        // the skipping on, so a macro of several lines goes as a whole.
        if (source.compare(i, 2, "//") == 0 || (c == '#' && (i == 0 || source[i - 1] == '\n'))) {
            while (i < source.size() && (source[i] != '\n' || source[i - 1] == '\\')) ++i;
            // The skipping stops at the newline and the outer ++i steps over it, so it is put back
            // by hand. The search for FIELDS further down needs a newline in front.
            code += '\n';
        } else if (c == '"' || (c == '\'' && (i == 0 || !std::isalnum(static_cast<unsigned char>(source[i - 1]))))) {
            while (++i < source.size() && source[i] != c) i += source[i] == '\\';
        } else {
            // A ' behind a letter or digit gets here too: it parts digits, as in 100'000, and
            // opens no text.
            code += c;
        }
    }
    return code;
}

// Finds the bracket that closes the one at open, counting brackets of that one kind: in "(a(b)c)"
// from 0 it gives 6. One that isn't closed gives the size. There has to be one of the four opening
// brackets at open.
std::size_t EndOf(std::string_view code, std::size_t open) {
    constexpr std::string_view kOpening = "({[<", kClosing = ")}]>";
    const std::size_t kind = kOpening.find(code[open]);
    int depth = 0;
    for (std::size_t i = open; i < code.size(); ++i) {
        depth += code[i] == kOpening[kind] ? 1 : code[i] == kClosing[kind] ? -1 : 0;
        if (depth == 0) return i;
    }
    return code.size();
}

Names Words(std::string_view code) {
    Names words;
    std::string word;
    // The blank at the end flushes a word that reaches to the last character.
    for (const char c : std::string(code) + ' ') {
        if (std::isalnum(static_cast<unsigned char>(c)) || c == '_')
            word += c;
        else if (!word.empty())
            words.insert(std::exchange(word, ""));
    }
    return words;
}

// The members that are declared from there to the end of the class. Those that are mutable are caches.
Names MembersFrom(std::string_view code, std::size_t at) {
    // One of these as a whole word marks a declaration that adds no member to the list.
    static const Names kNone{"static",  "using", "friend",  "struct",   "class", "enum",
                             "virtual", "union", "mutable", "operator", "RECORD"};
    Names members;
    std::string line;  // of one declaration, without what stands in brackets
    const auto end = [&] {
        // A missing label gives npos, and npos + 1 wraps to 0, so the sum is above zero only if a
        // label stands in the line. It has no semicolon of its own and so sticks to the
        // declaration after it.
        const std::size_t colon = line.rfind("public:") + 1 + line.rfind("private:") + 1 + line.rfind("protected:") + 1;
        if (colon > 0) line.erase(0, line.find(':') + 1);
        const Names words = Words(line);
        // A bracket before any '=' means a function, one behind it belongs to a member's first
        // value. With neither, both are npos and the line counts as data.
        const bool is_call = line.find('(') < line.find('=');
        const bool is_other = std::ranges::any_of(words, [](const std::string& word) { return kNone.contains(word); });
        std::stringstream parts(is_call || is_other ? "" : line);
        for (std::string part; std::getline(parts, part, ',');) {
            // From "int _idx = 0, _item_id = 0" come the parts "int _idx " and " _item_id "; the
            // last word of each, behind a blank, * or &, is the name.
            part.erase(std::min(part.find('='), part.size()));
            const std::size_t last = part.find_last_not_of(" \n");
            if (last == part.npos) continue;
            const std::size_t first = part.find_last_of(" \n*&", last) + 1;
            members.insert(part.substr(first, last + 1 - first));
        }
        line.clear();
    };
    // Inner braces are jumped over as a whole, so the first '}' met here is the end of the class.
    for (std::size_t i = at; i < code.size() && code[i] != '}'; ++i) {
        const char c = code[i];
        if (c == ';') {
            end();
        } else if (c == '(' || c == '{' || c == '[' || (c == '<' && line.find('=') == line.npos)) {
            // Kept as the mark by which end() knows a function; the parameters themselves are
            // dropped.
            if (c == '(') line += c;
            i = EndOf(code, i);
            // Braces followed by ; or , hold a first value, as in pair{1, 2}; and the declaration
            // goes on. Otherwise they are a body, which no semicolon ends.
            const std::size_t next = code.find_first_not_of(" \n", i + 1);
            if (c == '{' && code[next] != ';' && code[next] != ',') end();  // a body
        } else {
            line += c;
        }
    }
    return members;
}

TEST(Fields, NameAllThatARecordHolds) {
    // These are found anew, or stand elsewhere in the file.
    const Names kLeftOut{
        "Account.user_id",
        "BattleSetting.m_AgentUnlockParam",
        "BattleSetting.m_QuestStageData",
        "EntityEventQuest._cached_banner_big",
        "EntityEventQuest._cached_banner_small",
        "EntityEventQuest._cached_complete",
        "EntityEventQuest._cached_sort_num",
        "PlayerParam._perform_result",
        "PlayerParam._tmp_camp_level",
        "PlayerParam._turn_states",
        "PlayerParam.m_ArmsSkillList",
        "ServerContent.residents",
        "ServerContent.shop",
        "UISkillParam.IsUpgrade",
        "UISkillParam.SkillId",
    };
    // Both are kept by the bare name of the class, so classes of the same name in different files
    // are merged into one entry.
    std::map<std::string, Names> members, fields;
    // The paths are relative: the test has to run where both folders are, or the iterator throws.
    for (const char* folder : {"src", "server"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
            std::stringstream read;
            read << std::ifstream(file.path()).rdbuf();
            const std::string code = Code(read.str());
            for (std::size_t at = 0; (at = code.find(" RECORD(", at)) != code.npos;) {
                // at + 7 is the bracket itself, since " RECORD(" has eight characters.
                const std::size_t open = at + 7, close = EndOf(code, open);
                const std::string name = code.substr(open + 1, code.find_first_of(",)", open) - open - 1);
                // The assignment in the argument also moves the search on; the loop has no step of
                // its own. Members of a base aren't added here, they are checked under the base's
                // own name.
                members[name].merge(MembersFrom(code, at = close + 1));
            }
            // Nested records are named with the class around them; the longest lists are written out.
            for (std::size_t at = 0; (at = code.find("\nFIELDS(", at)) != code.npos; ++at) {
                const std::string list = code.substr(at + 8, EndOf(code, at + 7) - at - 8);
                const std::string name = list.substr(0, list.find(','));
                // For a nested A::B only B is kept, as RECORD names it. The words of the options
                // get into the set as well, but it is only asked for members.
                fields[name.substr(name.find_last_of(": \n") + 1)].merge(Words(list));
            }
            for (std::size_t at = 0; (at = code.find("::StaticType() {", at)) != code.npos; ++at) {
                const std::size_t open = at + 15, name = code.find_last_of(" \n", at) + 1;
                fields[code.substr(name, at - name)].merge(Words(code.substr(open, EndOf(code, open) - open)));
            }
        }
    // Should the search stop recognising records, fewer members would be compared; this tells of
    // it.
    EXPECT_GT(members.size(), 300U);
    Names left_out;
    // A record without a list gets an empty one here, so each of its members turns up.
    for (const auto& [record, names] : members)
        for (const std::string& name : names)
            if (!fields[record].contains(name)) left_out.insert(record + '.' + name);
    // Looks from both sides: a member that is neither in FIELDS nor in kLeftOut is wrong, and so
    // is an entry of kLeftOut that has got into FIELDS or is gone.
    std::string wrong;
    for (const Names& names : {left_out, kLeftOut})
        for (const std::string& name : names)
            if (left_out.contains(name) != kLeftOut.contains(name)) wrong += '\n' + name;
    EXPECT_EQ(wrong, "") << "FIELDS has to name what this test doesn't";
}

}  // namespace
