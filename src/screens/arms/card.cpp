/*
 * Writes a growth preview onto a card: a name with stars, columns of figures with their gains,
 * and, where there is one, a level with its bar. ShowName puts the card into its form without a
 * level, and ShowLevel brings the level back, so a caller that wants both calls ShowName first.
 * The last level shown is remembered between calls to decide when the effect plays.
 */
#include "screens/arms/card.h"

#include "app/services/effect.h"
#include "app/util/numbers.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(GrowthCard, Label_Who, Label_Level, Label_Next, Label_Names, Label_Values, Label_Gains, Bar, Stars, Root_Level,
       Root_Lines)

void GrowthCard::ShowName(const std::string& name, int stars, int most_stars) {
    Label_Who->text = name;
    Stars->Show(stars, most_stars);
    Root_Level->SetActive(false);
    Root_Lines->SetPosition({0, 50, 0});
}

// The three labels are columns of one table, so a line adds one newline to each, even without a
// gain. 120 becoming 150 gives "120" and "+30"; 120 becoming 110 gives a coloured "-10", whose
// sign comes from the number itself.
void GrowthCard::ShowLines(const List<GrownLine>& lines) {
    std::string names, values, gains;
    for (const GrownLine& line : lines) {
        const int gain = line.after - line.before;
        names += line.name + "\n";
        values += fmt::format("{}\n", line.before);
        gains += gain > 0 ? fmt::format("+{}\n", gain) : gain < 0 ? fmt::format("[ff9a8a]{}[-]\n", gain) : "\n";
    }
    Label_Names->text = names;
    Label_Values->text = values;
    Label_Gains->text = gains;
}

// Experience 150 in a level from 100 to 300 gives 0.25. An empty range counts as full, which also
// avoids dividing by zero.
float GrowthCard::Level::Share() const {
    return now >= new_highest || end <= begin
               ? 1
               : std::clamp(static_cast<float>(exp - begin) / static_cast<float>(end - begin), 0.0f, 1.0f);
}
void GrowthCard::ShowLevel(const Level& level) {
    Root_Level->SetActive(true);
    Root_Lines->SetPosition({});
    Label_Level->text = level.now > level.before
                            ? fmt::format("Lv {} → [9cf0a0]{}[-] / {}", level.before, level.now, level.highest)
                            : fmt::format("Lv {} / {}", level.now, level.highest);
    // Plays when the level climbs past both the starting one and the one last shown. From 5,
    // showing 7 and then 8 plays twice; going back to 6 is silent.
    if (level.now > std::max(level.before, m_Shown)) {
        const Vec3 place = Label_Level->Host().WorldPosition();
        Sys::Effect()->CreateEffect(Effect(30), place.x + 0.08f, place.y - 0.1f);
    }
    m_Shown = level.now;
    Bar->value = level.Share();
    Label_Next->text = level.new_highest > level.highest ? fmt::format("[9cf0a0](開放後){}[-]", level.new_highest)
                       : level.now >= level.highest
                           ? "MAX"
                           : fmt::format("次のLvまで {}", UniUtil::Get3ketaFormatStr(level.end - level.exp));
}

}  // namespace zel
