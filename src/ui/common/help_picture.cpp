/*
 * Turns a line of words that name sprites into one SVG drawing, so that a help page can show
 * things of the game without a picture file. A first pass counts the columns and notes the marks,
 * which gives the width of a step; a second sets each sprite or arrow into its column. A line and
 * a hand are laid over them last, if marks ask for them. The sprites' own drawings are copied in
 * as text, each with a number that keeps its names apart.
 */
#include "ui/common/help_picture.h"

#include <fmt/format.h>

#include <array>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"

namespace zel {

namespace {

constexpr float kWidth = 640, kHeight = 220, kLargest = 136, kArrow = 0.5f;

// The drawing without its frame: its own names mustn't meet those of others, and its corner goes to 0, 0.
std::string Inside(std::string drawing, int number) {
    const std::string own = fmt::format("n{}", number);
    // With number 3, id="a" becomes id="n3a" and url(#a) becomes url(#n3a), so references still
    // meet their names. Each step jumps over the mark and what was put in behind it.
    for (const std::string_view mark : {" id=\"", "url(#", "href=\"#"})
        for (std::size_t at = 0; (at = drawing.find(mark, at)) != drawing.npos; at += mark.size() + own.size())
            drawing.insert(at + mark.size(), own);
    const std::size_t begin = drawing.find('>', drawing.find("<svg")), end = drawing.rfind("</svg>");
    // A drawing without its opening or closing tag gives an empty string. The second test is
    // needed because npos is larger than any position.
    return begin < end && end != drawing.npos ? drawing.substr(begin + 1, end - begin - 1) : "";
}

// Its corner and its width in the units of its lines.
std::array<float, 3> FrameOf(const SpriteData& sprite, std::string_view drawing) {
    std::array<float, 3> frame{0, 0, static_cast<float>(sprite.width)};
    // Cut down to the opening tag, so that a viewBox further inside is not taken for that of the
    // drawing.
    drawing = drawing.substr(0, drawing.find('>', drawing.find("<svg")));
    constexpr std::string_view kBox = "viewBox=\"";
    const std::size_t box = drawing.find(kBox);
    if (box == drawing.npos) return frame;
    drawing.remove_prefix(box + kBox.size());
    // Reads x, y and width; the height isn't needed, as drawings are scaled evenly. A number that
    // can't be read keeps its default.
    for (float& number : frame) number = ParseNumber<float>(TakeWord(drawing)).value_or(number);
    return frame;
}

}  // namespace

// Words are separated by spaces. A thing is "atlas:sprite", or just "sprite" for one from
// "Panels", and "+" lays several on one another. ">" and "<" are arrows, half a column wide. "~"
// draws a line from the first thing to the one before it and puts the hand there; "!" puts just
// the hand. The last mark decides where the hand goes.
std::string DrawThings(std::string_view things) {
    std::vector<std::string_view> row;
    float columns = 0, traced = 0, touched = 0;
    const auto is_arrow = [](std::string_view word) { return word == ">" || word == "<"; };
    for (std::string_view word; !(word = TakeWord(things)).empty();) {
        if (word == "~" || word == "!") {
            touched = columns;
            if (word == "~") traced = columns;
            continue;
        }
        row.push_back(word);
        columns += is_arrow(word) ? kArrow : 1;
    }
    std::string drawing = fmt::format(
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}"><rect width="{0}" height="{1}" rx="20" fill="#141c34"/>)svg",
        kWidth, kHeight);
    // For "a > b" there are 2.5 columns; 600 / 2.5 is 240, so the step is held at 136 and the row
    // begins at 150. The centres are 218, 320 and 422. Six things get a step of 100. The lower
    // bound of 1 keeps an empty row from dividing by zero.
    const float step = std::min((kWidth - 40) / std::max(columns, 1.f), row.size() == 1 ? 180 : kLargest);
    const float size = step * 0.92f, middle = kHeight / 2, left = (kWidth - step * columns) / 2;
    float x = left;
    int number = 0;
    for (const std::string_view word : row) {
        const float column = step * (is_arrow(word) ? kArrow : 1), centre = x + column / 2;
        x += column;
        if (is_arrow(word)) {
            drawing += fmt::format(
                R"svg(<path transform="translate({} {}) scale({} 1)" d="M-16 0H16M2 -14L16 0L2 14" fill="none" stroke="#ffd070" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>)svg",
                centre, middle, word == "<" ? -1 : 1);
            continue;
        }
        float scale = 0;  // what lies on a thing keeps its size beside it
        for (const std::string_view part : Split(word, '+')) {
            const std::size_t colon = part.find(':');
            const Ptr<Atlas> atlas = Atlas::Find(colon == part.npos ? "Panels" : part.substr(0, colon));
            // Without a colon, npos + 1 wraps round to 0, so the whole part is the sprite's name.
            const SpriteData* sprite = atlas ? atlas->GetSprite(part.substr(colon + 1)) : nullptr;
            if (!sprite) {
                LogError("there is no {} for a picture", part);
                continue;
            }
            // The first sprite found sets the scale for all parts of this word. If the first part
            // is missing, the next one sets it.
            if (scale == 0) scale = size / static_cast<float>(std::max(sprite->width, sprite->height));
            const std::string own = DrawingOf(*sprite);
            const auto [u, v, wide] = FrameOf(*sprite, own);
            const auto width = static_cast<float>(sprite->width), height = static_cast<float>(sprite->height);
            // Read from right to left: the corner goes to 0, 0, the units of the lines become
            // those of the picture, and the sprite moves to the middle of its column. A sprite 100
            // wide, drawn 50 units wide, at scale 0.5 gets the factor 1.
            drawing += fmt::format(R"svg(<g transform="translate({} {}) scale({}) translate({} {})">{}</g>)svg",
                                   centre - width * scale / 2, middle - height * scale / 2, scale * width / wide, -u,
                                   -v, Inside(own, ++number));
        }
    }
    // Takes the columns counted up to the end of a thing and goes half a column back. In "a > b !"
    // the count is 2.5, which gives 150 + 136 * 2 = 422, the centre of b, although an arrow stands
    // before it.
    const auto middleOf = [&](float thing) { return left + step * (thing - 0.5f); };
    if (traced > 0)
        drawing += fmt::format(
            R"svg(<path d="M{} {}H{}" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="14" stroke-linecap="round"/>)svg",
            middleOf(1), middle, middleOf(traced));
    // A mark before the first thing leaves the count at 0, and then there is neither line nor
    // hand. If the hand's sprite isn't found, the picture is finished without it.
    const Ptr<Atlas> guide = touched > 0 ? Atlas::Find("Guide") : nullptr;
    if (const SpriteData* hand = guide ? guide->GetSprite("hand") : nullptr)
        drawing += fmt::format(R"svg(<g transform="translate({} {}) scale(.85)">{}</g>)svg", middleOf(touched) - 42,
                               middle, Inside(DrawingOf(*hand), ++number));
    return drawing + "</svg>";
}

}  // namespace zel
