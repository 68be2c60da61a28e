#include "engine/draw/atlas.h"

#include <algorithm>
#include <charconv>
#include <condition_variable>
#include <future>
#include <list>
#include <mutex>
#include <unordered_set>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/newer_assets.h"
#include "engine/base/side_by_side.h"
#include "engine/base/text.h"
#include "engine/draw/ahead.h"
#include "engine/draw/font.h"
#include "engine/draw/late_sprites.h"
#include "engine/draw/screen.h"

namespace zel {

namespace {

// The value of an attribute in the head of an SVG; empty when it has none.
std::string_view Attribute(std::string_view head, std::string_view name) {
    // The space in front keeps "width" from being found in "stroke-width". Space, equals sign and
    // quote are the 3 added below: for width="300" that skips 5 + 3 characters and leaves 300 and
    // its closing quote.
    const std::size_t at = head.find(fmt::format(" {}=\"", name));
    if (at == head.npos) return {};
    head.remove_prefix(at + name.size() + 3);
    return head.substr(0, head.find('"'));
}

// Takes one number off the front and rounds it: "12.6 4" gives 13 and leaves " 4". What is no
// number gives 0 and stays in the text, so a missing side counts as 0.
int Number(std::string_view& text) {
    while (!text.empty() && (text.front() == ' ' || text.front() == ',')) text.remove_prefix(1);
    float value = 0;
    text.remove_prefix(
        static_cast<std::size_t>(std::from_chars(text.data(), text.data() + text.size(), value).ptr - text.data()));
    return static_cast<int>(std::lround(value));
}

// One number alone holds for the four sides; otherwise they come as left, top, right, bottom. "8"
// gives 8 everywhere, "8 4" gives left 8, top 4 and nothing for the others.
SpriteData::Sides ReadSides(std::string_view text) {
    if (text.empty()) return {};
    SpriteData::Sides sides;
    sides.left = Number(text);
    if (text.empty()) return {sides.left, sides.left, sides.left, sides.left};
    sides.top = Number(text);
    sides.right = Number(text);
    sides.bottom = Number(text);
    return sides;
}

// False unless both sides are above zero. Callers take a width of 0 as "not measured yet", so a
// drawing whose head gives no size counts as no picture.
bool Measure(SpriteData& sprite, const std::string& data) {
    const std::string_view text = data;
    if (const std::size_t start = text.substr(0, 2000).find("<svg"); start != text.npos) {
        // Just the first tag is searched, or the width of some shape further in could be taken for
        // that of the drawing.
        const std::string_view head = text.substr(start, text.find('>', start) - start);
        std::string_view width = Attribute(head, "width"), height = Attribute(head, "height");
        sprite.width = Number(width);
        sprite.height = Number(height);
        sprite.border = ReadSides(Attribute(head, "data-border"));
        sprite.margin = ReadSides(Attribute(head, "data-margin"));
    } else {
        std::tie(sprite.width, sprite.height) = SizeOfPicture(data);
    }
    return sprite.width > 0 && sprite.height > 0;
}

// Goes on behind what it has put in, so a new text that contains the old one isn't replaced again.
// The old one must not be empty: it would be found at each place, and the text would grow without
// end.
void Replace(std::string& text, std::string_view old, std::string_view by) {
    for (std::size_t at = 0; (at = text.find(old, at)) != text.npos; at += by.size()) text.replace(at, old.size(), by);
}

constexpr std::string_view kLightRed = "#ff6b5a", kDarkRed = "#b8343c";

// "1001..1004" are four names; "1010..1040:10" are, too.
void AddNames(std::vector<std::string>& names, std::string_view word) {
    const char* const end = word.data() + word.size();
    const std::size_t dots = word.find("..");
    // What stands before the digits in front of the dots: "hat_1..3" gives "hat_", with first 1
    // and last 3. In "a..b" no digit is there, so it reaches up to the dots, and the word is one
    // name as it stands.
    const std::string_view start = word.substr(0, word.find_last_not_of("0123456789", dots - 1) + 1);
    int first = 0, last = 0, step = 1;
    if (dots == word.npos || start.size() == dots) return names.emplace_back(word), void();
    std::from_chars(word.data() + start.size(), end, first);
    const char* at = std::from_chars(word.data() + dots + 2, end, last).ptr;
    if (at != end && *at == ':') std::from_chars(at + 1, end, step);
    // A step of 0 or less counts as 1, or the loop wouldn't end. A last number below the first
    // gives no names.
    for (int i = first; i <= last; i += std::max(step, 1)) names.push_back(fmt::format("{}{}", start, i));
}

// Where a drawing lies: "cat" in the folder, "Cats/cat" in another, and "Faces:agent_1" is a sprite that a program
// draws.
std::string PathOf(const std::string& folder, std::string_view drawing, const std::string& tint) {
    if (drawing.find(':') != drawing.npos) return std::string(drawing);
    // The folder brings its own slash at the end. A tint comes behind the file's name, as in
    // art/Items/tea.svg#6fb8ff#2f62b8, where DrawingOf cuts it off again.
    return fmt::format("{}{}.svg{}", drawing.find('/') == drawing.npos ? folder : "art/", drawing, tint);
}

// The sprites that share a drawing, as a folder's sprites.txt tells: see atlas.h.
void AddShared(const std::string& folder, std::vector<SpriteData>& sprites) {
    // Read once from top to bottom, so colours, parts and endings hold for the lines below them.
    // The maps keep views into this text, which has to outlive them.
    const std::string text = ReadAsset(folder + "sprites.txt").value_or("");
    std::map<std::string_view, std::string> colours;
    std::map<std::string_view, std::string_view> lists;  // of parts
    // Stays in force until the next "also"; one without a word ends it.
    std::string_view ending;
    for (std::string_view line : Split(text, '\n')) {
        const std::string_view drawing = TakeWord(line);
        if (drawing.empty() || drawing.starts_with('#')) continue;
        if (drawing == "colour") {
            const std::string_view name = TakeWord(line), light = TakeWord(line);
            colours[name] = fmt::format("#{}#{}", light, TakeWord(line));
            continue;
        }
        if (drawing == "parts") {
            const std::string_view name = TakeWord(line);
            lists[name] = Trim(line);
            continue;
        }
        if (drawing == "also") {
            ending = TakeWord(line);
            continue;
        }
        std::vector<std::string> names, tints;
        std::vector<std::vector<std::string>> parts;
        // A word that is a known colour is a tint, even if a sprite was meant by it. One with a
        // plus is a list of parts, and the others are names.
        for (std::string_view word; !(word = TakeWord(line)).empty();)
            if (const auto colour = colours.find(word); colour != colours.end())
                tints.push_back(colour->second);
            else if (word.starts_with('+')) {
                const auto list = lists.find(word.substr(1));
                parts.emplace_back();
                // When no list has that name, the word itself is read as one: "+hat_top,hat_straw"
                // needs no "parts" line.
                for (const std::string_view part : Split(list == lists.end() ? word.substr(1) : list->second, ','))
                    AddNames(parts.back(), part);
            } else
                AddNames(names, word);
        // Colours and parts are shared out by the same index. With red and blue, three sprites
        // become red, blue, red; with two colours and three parts, the pairs start again after six
        // sprites.
        for (std::size_t i = 0; i < names.size(); ++i) {
            SpriteData& sprite = sprites.emplace_back();
            const std::string tint = tints.empty() ? "" : tints[i % tints.size()];
            sprite.name = std::move(names[i]);
            sprite.path = PathOf(folder, drawing, tint);
            // The path grows by one file for each part, joined by a plus. GetSprite has
            // PutTogether turn that into one drawing at the first look-up.
            for (const std::vector<std::string>& choice : parts)
                if (const std::string& part = choice[i % choice.size()]; part != "-")
                    sprite.path += "+" + PathOf(folder, part, tint);
            if (ending.empty()) continue;
            // A copy is made first: push_back may move the elements, and then `sprite` would refer
            // to freed memory.
            SpriteData other = sprite;
            other.name += ending;
            sprites.push_back(std::move(other));
        }
    }
}

using FolderMap = std::map<std::string, std::vector<SpriteData>, std::less<>>;

// Made at the first call and kept to the end, so files that come later aren't in it; Newer looks
// for those.
const FolderMap& Folders() {
    static const auto* folders = [] {
        auto* found = new FolderMap;
        for (const std::string& path : ListAssets("art")) {
            // "art/Cats/cat.svg" gives the folder "Cats" and the name "cat"; a folder within a
            // folder keeps both names, as "A/B". A file right below art has its last slash before
            // `folder` and is passed over.
            const std::size_t folder = path.find('/') + 1, slash = path.rfind('/'), dot = path.rfind('.');
            if (slash < folder || dot == path.npos) continue;
            if (path.ends_with("/sprites.txt"))
                AddShared(path.substr(0, slash + 1), (*found)[path.substr(folder, slash - folder)]);
            const std::string_view type = std::string_view(path).substr(dot);
            if (type != ".svg" && type != ".png") continue;
            SpriteData sprite;
            sprite.name = path.substr(slash + 1, dot - slash - 1);
            sprite.path = path;
            (*found)[path.substr(folder, slash - folder)].push_back(std::move(sprite));
        }
        return found;
    }();
    return *folders;
}

}  // namespace

static auto& Known() {
    static auto* known = new std::map<std::string, Ptr<Atlas>, std::less<>>;
    return *known;
}

// Atlases that are known come before folders, so an added one hides a folder of its name. A folder
// that is only among the newer assets gets an atlas with an empty list, in which Newer finds the
// sprites. A miss isn't kept: the next call looks again.
Ptr<Atlas> Atlas::Find(std::string_view name) {
    if (const auto it = Known().find(name); it != Known().end()) return it->second;
    const auto folder = Folders().find(name);
    if (folder == Folders().end() && (name.empty() || !IsReplaced(fmt::format("art/{}/", name)))) return {};
    return Known()[std::string(name)] =
               Of(std::string(name), folder == Folders().end() ? std::vector<SpriteData>() : folder->second);
}

// Takes the place of an atlas of the same name; whoever holds a pointer to the old one keeps that.
// std::move by itself takes nothing away, so the name can still be read here.
void Atlas::Add(Ptr<Atlas> atlas) { Known()[atlas->Name()] = std::move(atlas); }

// The bytes go where a path would be. DrawingOf tells them from a path by their first byte, so an
// SVG has to begin with "<" at once, without blanks before it.
Ptr<Atlas> Atlas::Make(std::string name, std::vector<std::pair<std::string, std::string>> pictures) {
    std::vector<SpriteData> sprites;
    for (auto& [sprite, bytes] : pictures) {
        SpriteData& data = sprites.emplace_back();
        data.name = std::move(sprite);
        data.path = std::move(bytes);
    }
    return Of(std::move(name), std::move(sprites));
}

// The index holds views of the names in m_Sprites, so that list must neither grow nor be moved
// about afterwards. Of two sprites with one name, the first is found.
Ptr<Atlas> Atlas::Of(std::string name, std::vector<SpriteData> sprites) {
    const auto atlas = std::make_shared<Atlas>();
    atlas->m_Name = std::move(name);
    atlas->m_Sprites = std::move(sprites);
    for (std::size_t i = 0; i < atlas->m_Sprites.size(); ++i)
        atlas->m_Index.emplace(atlas->m_Sprites[i].name, static_cast<int>(i));
    return atlas;
}

// A sprite that came later than the program, if there is one.
static const SpriteData* Newer(const std::string& atlas, std::string_view name) {
    static auto* sprites = new std::map<std::string, SpriteData>;
    static bool any = false;
    static int version = 0;
    if (std::exchange(version, NewerAssetsVersion()) != version) {
        any = IsReplaced("art/");
        // Sizes and pictures of the last version no longer hold: width 0 has a sprite measured
        // again, packed 0 painted again. The entries themselves stay, because callers may hold
        // pointers to them.
        for (auto& [path, sprite] : *sprites) sprite.width = sprite.packed = 0;
    }
    if (!any) return nullptr;
    // An SVG goes before a PNG. One that can't be measured is logged, and the look-up goes on as
    // if it weren't there.
    for (const char* type : {"svg", "png"}) {
        const std::string path = fmt::format("art/{}/{}.{}", atlas, name, type);
        if (!IsReplaced(path)) continue;
        SpriteData& sprite = (*sprites)[path];
        sprite.name = name;
        sprite.path = path;
        if (sprite.width > 0 || Measure(sprite, DrawingOf(sprite))) return &sprite;
        LogError("{} is no picture", path);
    }
    return nullptr;
}

// The first drawing with all others on it. Parts go to where the first keeps a place for their kind (data-at="crest"),
// their atlas or any part, and lie on all else if there is none: <!-- crest translate(300 80) -->.
static std::string PutTogether(std::string_view paths) {
    // For "a.svg+b.svg+c.svg", `all` starts as a, and then b and c are put into it one after the
    // other.
    SpriteData part;
    part.path = TakeUntil(paths, '+');
    std::string all = DrawingOf(part);
    while (!paths.empty()) {
        part.path = TakeUntil(paths, '+');
        std::string place = "part";
        if (const std::size_t colon = part.path.find(':'); colon != part.path.npos) {
            const Ptr<Atlas> atlas = Atlas::Find(place = part.path.substr(0, colon));
            const SpriteData* sprite = atlas ? atlas->GetSprite(part.path.substr(colon + 1)) : nullptr;
            if (!sprite) LogError("there is no {} to put on a drawing", part.path);
            if (!sprite) continue;
            // GetSprite may have put this one together already, so its path can be a whole
            // picture, which DrawingOf gives back as it is.
            part.path = sprite->path;
        }
        const std::string drawing = DrawingOf(part);
        std::string_view inside = drawing, change;
        // TakeUntil moves `inside` behind the opening tag, and the next line cuts off the closing
        // one. What is left can stand in a group of another drawing.
        if (const std::string_view kind = Attribute(TakeUntil(inside, '>'), "data-at"); !kind.empty()) place = kind;
        inside = inside.substr(0, inside.rfind("</svg>"));
        // Without a mark, the part goes before the last closing tag and so lies on top. With one,
        // it goes right behind the mark; a second part for the same mark comes in before the first
        // and lies below it.
        std::size_t at = all.rfind("</svg>");
        if (const std::size_t mark = all.find(fmt::format("<!-- {} ", place)); mark != all.npos) {
            // The 6 are "<!-- " and the space behind the name. From "<!-- crest translate(300 80)
            // -->" this takes "translate(300 80)", which moves the part's group.
            const std::size_t begin = mark + place.size() + 6, end = all.find(" -->", begin);
            if (end == all.npos) continue;
            change = std::string_view(all).substr(begin, end - begin);
            at = end + 4;
        }
        // The new text is complete before insert changes `all`, into which `change` still points.
        all.insert(std::min(at, all.size()), fmt::format("<g transform=\"{}\">{}</g>", change, inside));
    }
    return all;
}

// Null ends the replacement. The version counts up in both cases, so that what was looked up
// before can be looked up again.
void Atlas::SetReplacement(Ptr<Atlas> atlas) {
    m_Replacement = std::move(atlas);
    ++s_ReplacementVersion;
}

namespace {
// A sprite that isn't in `all` hasn't been asked for, one of width 0 is being searched for, and
// one with a width is there. The version goes up when a sprite comes or is given up.
struct LateSprites {
    SpriteSearch search;
    std::map<std::string, SpriteData, std::less<>> all;  // "Items/1001"; without a size until they are there
    int version = 0;
    static LateSprites& Get() {
        static auto& late = *new LateSprites;
        return late;
    }
};
}  // namespace
void SearchForSprites(SpriteSearch search) {
    LateSprites& late = LateSprites::Get();
    late.search = std::move(search);
    // Sprites that have come stay. The open ones go, or MissSprite would take them as asked for
    // and the new search would not hear of them.
    std::erase_if(late.all, [](const auto& each) { return each.second.width == 0; });  // the one before is gone
}
// The entry is made before the search is called, so a sprite that is missed in each frame is asked
// for once. Without a search nothing is noted, and a later one can still be asked.
void MissSprite(const std::string& atlas, const std::string& sprite) {
    LateSprites& late = LateSprites::Get();
    if (late.search && late.all.try_emplace(atlas + "/" + sprite).second) late.search(atlas, sprite);
}
// Also takes sprites that nobody asked for. When the picture can't be measured, its entry stays,
// so the search isn't asked for it again.
void AddLateSprite(const std::string& atlas, const std::string& sprite, std::string picture) {
    SpriteData& late = LateSprites::Get().all[atlas + "/" + sprite];
    late.name = sprite;
    late.path = std::move(picture);
    if (!Measure(late, late.path)) return LogError("what came for {}/{} is no picture", atlas, sprite);
    ++LateSprites::Get().version;
}
// Without its entry, the sprite is searched for again when it is next missed. One that has come in
// the meantime is left alone.
void GiveUpLateSprite(const std::string& atlas, const std::string& sprite) {
    LateSprites& late = LateSprites::Get();
    const auto found = late.all.find(atlas + "/" + sprite);
    if (found == late.all.end() || found->second.width > 0) return;
    late.all.erase(found);
    ++late.version;
}
const SpriteData* FindLateSprite(std::string_view atlas, std::string_view sprite) {
    const LateSprites& late = LateSprites::Get();
    // Until something has come or been given up there is nothing to find, which saves making the
    // key.
    if (late.version == 0) return nullptr;
    const auto found = late.all.find(fmt::format("{}/{}", atlas, sprite));
    return found == late.all.end() || found->second.width == 0 ? nullptr : &found->second;
}
int LateSpritesVersion() { return LateSprites::Get().version; }

const SpriteData* Atlas::GetSprite(std::string_view name) {
    if (m_Replacement) return m_Replacement->GetSprite(name);
    if (const SpriteData* newer = Newer(m_Name, name)) return newer;
    const auto it = m_Index.find(name);
    if (it == m_Index.end()) return FindLateSprite(m_Name, name);
    SpriteData& sprite = m_Sprites[static_cast<std::size_t>(it->second)];
    // Done once: afterwards the path is the drawing itself. The test for "art/" is needed because
    // such a drawing may contain a plus, too.
    if (sprite.width == 0 && sprite.path.starts_with("art/") && sprite.path.find('+') != sprite.path.npos)
        sprite.path = PutTogether(sprite.path);
    if (sprite.width == 0 && !Measure(sprite, DrawingOf(sprite))) {
        LogError("{}/{} is no picture", m_Name, sprite.name);
        // Out of the index, though not out of the list: the error is logged once, and later
        // look-ups can find a late sprite of that name.
        m_Index.erase(it);
        return nullptr;
    }
    return &sprite;
}

const std::vector<SpriteData>& Atlas::Sprites() { return m_Replacement ? m_Replacement->Sprites() : m_Sprites; }

// A path that begins as an SVG or a PNG does is the picture itself. Otherwise it is a file,
// perhaps with a tint behind it; one that can't be read gives an empty drawing.
std::string DrawingOf(const SpriteData& sprite) {
    if (sprite.path.starts_with('<') || sprite.path.starts_with('\x89')) return sprite.path;
    const std::size_t tint = std::min(sprite.path.find('#'), sprite.path.size());
    std::string drawing = ReadAsset(std::string_view(sprite.path).substr(0, tint)).value_or("");
    if (tint < sprite.path.size()) {
        std::string_view own = drawing;
        own = Attribute(TakeUntil(own, '>'), "data-tint");
        // Copies, as `own` points into the drawing that Replace is about to change. If the drawing
        // names one colour, TakeWord leaves nothing for the second, and the usual dark red stands
        // in.
        const std::string light(own.empty() ? kLightRed : TakeWord(own)), dark(own.empty() ? kDarkRed : own);
        Replace(drawing, light, sprite.path.substr(tint, kLightRed.size()));
        Replace(drawing, dark, sprite.path.substr(tint + kLightRed.size()));
    }
    return drawing;
}

namespace {
// Tells which picture is meant without pointing to a sprite, so threads can hold it. The version
// of the assets is part of it, or a picture of a replaced file could still be taken.
struct Order {
    std::string path;
    int width, height;  // in pixels
    int assets;         // of which version
    bool operator==(const Order&) const = default;
};
Order OrderOf(const SpriteData& sprite) {
    const auto pixels = [](int units) {
        return std::max(static_cast<int>(std::lround(static_cast<float>(units) * PixelScale())), 1);
    };
    return {sprite.path, pixels(sprite.width), pixels(sprite.height), NewerAssetsVersion()};
}
Pixels PaintNow(const Order& order) {
    SpriteData sprite;
    sprite.path = order.path;
    return DecodePicture(DrawingOf(sprite), order.width, order.height);
}

// Pictures that are painted before anybody shows them.
class Painted {
  public:
    // Those that nobody has ordered yet.
    std::vector<Order> Add(const std::vector<Order>& orders) {
        // The limit counts pixels. At a scale of 1 the lower bound of 4194304 holds, at a scale of
        // 2 it is 12000000.
        std::lock_guard lock(m_Lock);
        // Not everything is asked for in the end. A great boss has as much as this on any screen.
        m_Most = std::max<std::size_t>(4 << 20, static_cast<std::size_t>(3e6f * PixelScale() * PixelScale()));
        std::vector<Order> fresh;
        for (const Order& order : orders)
            if (find(order) == m_All.end()) m_All.push_back({order}), fresh.push_back(order);
        return fresh;
    }
    // May run on several threads at once. The lock is held to claim the order and to hand in the
    // pixels, not while painting.
    void Paint(const Order& order) {
        {
            std::lock_guard lock(m_Lock);
            const auto found = find(order);
            if (found == m_All.end() || found->is_begun) return;  // somebody couldn't wait
            found->is_begun = true;
        }
        Pixels pixels = PaintNow(order);
        {
            std::lock_guard lock(m_Lock);
            // It is still there: Take waits for a picture that is begun, and drop is used on
            // finished ones alone.
            const auto found = find(order);
            found->pixels = std::move(pixels);
            found->is_done = true;
            // Finished pictures go, oldest first, until the rest fits; the new one may be among
            // them. Who waits for a dropped one finds nothing and paints it anew.
            m_Kept += found->pixels.argb.size();
            for (auto each = m_All.begin(); m_Kept > m_Most && each != m_All.end();)
                each = each->is_done ? drop(each) : std::next(each);
        }
        m_Done.notify_all();
    }
    // One that isn't in the list was taken or dropped and counts as done, or its caller would wait
    // forever.
    bool IsDone(const Order& order) {
        std::lock_guard lock(m_Lock);
        const auto found = find(order);
        return found == m_All.end() || found->is_done;
    }
    // One that is being painted is waited for.
    std::optional<Pixels> Take(const Order& order) {
        std::unique_lock lock(m_Lock);
        // An order that nobody has begun is taken out, so that Paint skips it, and the caller
        // paints it at once. After each wait it is looked up again, since the entry may be gone by
        // then.
        auto found = find(order);
        if (found != m_All.end() && found->is_begun)
            m_Done.wait(lock, [&] { return (found = find(order)) == m_All.end() || found->is_done; });
        if (found == m_All.end()) return std::nullopt;
        std::optional<Pixels> pixels;
        if (found->is_done) pixels = std::move(found->pixels), m_Kept -= pixels->argb.size();
        m_All.erase(found);
        return pixels;
    }

  private:
    struct Picture {
        Order order;
        bool is_begun = false, is_done = false;
        Pixels pixels;
    };
    using Place = std::list<Picture>::iterator;
    Place find(const Order& order) { return std::ranges::find(m_All, order, &Picture::order); }
    Place drop(Place picture) {
        m_Kept -= picture->pixels.argb.size();
        return m_All.erase(picture);
    }

    std::mutex m_Lock;
    std::condition_variable m_Done;
    std::list<Picture> m_All;
    // m_Kept is the sum over the finished pictures in m_All, so whatever takes one out has to
    // subtract its size.
    std::size_t m_Kept = 0, m_Most = 0;  // pixels
};
Painted& ThePainted() {
    // Stays to the end of the program, as threads may still be painting into it while static
    // objects are destroyed.
    static auto* painted = new Painted;
    return *painted;
}
}  // namespace

static Pixels Paint(const SpriteData& sprite) {
    const Order order = OrderOf(sprite);
    std::optional<Pixels> painted = ThePainted().Take(order);
    return painted ? std::move(*painted) : PaintNow(order);
}

std::function<bool()> PaintAhead(const std::vector<const SpriteData*>& sprites) {
    std::vector<Order> orders;
    // Without a screen nothing is ordered, and the answer is true from the start.
    for (const SpriteData* sprite : sprites)
        if (Screen::IsOpen() && sprite && sprite->packed != PackedVersion())
            if (Order order = OrderOf(*sprite); std::ranges::find(orders, order) == orders.end())
                orders.push_back(std::move(order));
    static std::vector<std::future<void>> works;  // a program that ends meanwhile waits for them
    // The future of std::async waits in its destructor, so just those that are ready may go;
    // another would hold up the frame.
    std::erase_if(works,
                  [](auto& work) { return work.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    if (std::vector<Order> fresh = ThePainted().Add(orders); !fresh.empty())
        works.push_back(std::async(std::launch::async, [fresh = std::move(fresh)] {
            SideBySide(static_cast<int>(fresh.size()),
                       [&](int i) { ThePainted().Paint(fresh[static_cast<std::size_t>(i)]); });
        }));
    // Holds orders and no sprites, so the sprites may go in the meantime. It also covers orders
    // that an earlier call has begun.
    return [orders = std::move(orders)] {
        return std::ranges::all_of(orders, [](const Order& order) { return ThePainted().IsDone(order); });
    };
}

static const Region& Pack(const SpriteData& sprite, const Pixels& pixels) {
    sprite.packed = PackedVersion();
    sprite.region = PackRegion(pixels);
    if (!sprite.region && !sprite.path.starts_with('<')) {
        LogError("{} can't be drawn", sprite.path.starts_with('\x89') ? sprite.name : sprite.path);
        const SpriteData& other = StandInSprite(sprite.name, sprite.width, sprite.height);
        sprite.region = other.packed == PackedVersion() ? other.region : Pack(other, Paint(other));
    }
    return sprite.region;
}

static std::vector<const SpriteData*>* g_Lacking = nullptr;
void NoteLackingSprites(std::vector<const SpriteData*>* list) { g_Lacking = list; }

// While a list is set, the sprite isn't marked as packed. It may be noted several times, and its
// pointer has to hold until PaintSprites.
const Region& SpriteRegion(const SpriteData& sprite) {
    if (sprite.packed == PackedVersion()) return sprite.region;
    if (!g_Lacking) return Pack(sprite, Paint(sprite));
    static const Region kNone;
    g_Lacking->push_back(&sprite);
    return kNone;
}

void PaintSprites(std::vector<const SpriteData*> sprites) {
    if (sprites.empty()) return;  // each frame asks
    std::unordered_set<const SpriteData*> seen;
    // A sprite noted twice would be painted twice and take up room in the texture twice.
    std::erase_if(sprites, [&](const SpriteData* sprite) { return !seen.insert(sprite).second; });
    std::vector<Pixels> pictures(sprites.size());
    SideBySide(static_cast<int>(sprites.size()),
               [&](int i) { pictures[static_cast<std::size_t>(i)] = Paint(*sprites[static_cast<std::size_t>(i)]); });
    for (std::size_t i = 0; i < sprites.size(); ++i) Pack(*sprites[i], pictures[i]);
}

const SpriteData& StandInSprite(std::string_view name, int width, int height) {
    static auto* made = new std::unordered_map<std::uint64_t, SpriteData>;
    // A tile that grows or shrinks slowly takes a new picture only now and then.
    const auto rounded = [](int size) {
        // 50 becomes 48, 130 becomes 128 and 270 becomes 300. With 600 as the highest value, both
        // sizes fit into the 16 bits that the key has for each.
        const int step = size < 64 ? 8 : size < 256 ? 32 : 100;
        return std::clamp((size + step / 2) / step * step, 8, 600);
    };
    width = rounded(width);
    height = rounded(height);
    const auto hash = static_cast<std::uint32_t>(TextHash(name));
    SpriteData& sprite = (*made)[static_cast<std::uint64_t>(hash) << 32 | static_cast<std::uint64_t>(width) << 16 |
                                 static_cast<std::uint64_t>(height)];
    if (sprite.width > 0) return sprite;
    const int hue = static_cast<int>(hash % 360);
    const auto color = [hue](float light) {
        // From hue, saturation and lightness to red, green and blue. Hue 0 at 0.62 gives a = 0.16
        // and the channels 198, 117, 117, a dull red; the hue hangs on the name alone, so each
        // size of a tile has the same.
        const float s = 0.42f, a = s * std::min(light, 1 - light);
        const auto channel = [&](int n) {
            const float k = std::fmod(static_cast<float>(n) + static_cast<float>(hue) / 30, 12.f);
            return static_cast<int>(255 * (light - a * std::max(-1.f, std::min({k - 3, 9 - k, 1.f}))));
        };
        return fmt::format("#{:02x}{:02x}{:02x}", channel(0), channel(8), channel(4));
    };
    // The frame's line is drawn half to each side of the edge; moved in by its full width, it
    // stays within the picture.
    const int radius = std::min(width, height) / 8, inset = std::max(std::min(width, height) / 40, 1);
    sprite.path = fmt::format(
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}"><defs><linearGradient id="g" x1="0%" y1="0%" x2="0%" y2="100%"><stop offset="0" stop-color="{2}"/><stop offset="1" stop-color="{3}"/></linearGradient></defs><rect x="{4}" y="{4}" width="{5}" height="{6}" rx="{7}" fill="url(#g)" stroke="{8}" stroke-width="{4}"/></svg>)svg",
        width, height, color(0.62f), color(0.4f), inset, width - 2 * inset, height - 2 * inset, radius, color(0.78f));
    sprite.name = name;
    sprite.width = width;
    sprite.height = height;
    return sprite;
}

const Region& WhiteRegion() {
    static Region white;
    static int version = 0;
    if (version != PackedVersion()) {
        version = PackedVersion();
        // The middle of four by four white pixels, so that smoothing at its rim finds white there,
        // too. A new version means new textures, for which it is packed again.
        white = PackRegion(Pixels(4, 4, 0xFFFFFFFF)).Part(0.4f, 0.4f, 0.6f, 0.6f);
    }
    return white;
}

}  // namespace zel
