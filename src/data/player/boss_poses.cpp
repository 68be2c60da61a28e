/*
 * Makes an atlas of a big boss's poses out of its one drawing by rewriting the drawing's text.
 * PosesOf looks for a finished atlas and has MakePoses build one only when there is none.
 * MakePoses runs InPose and then WithRoom for each pose and registers the result, so that the next
 * call finds it. The sprites go to PaintAhead on every successful call, new atlas or not.
 */
#include "data/player/boss_poses.h"

#include <sstream>

#include "data/defs/big_boss_look.h"
#include "data/player/portraits.h"
#include "engine/draw/ahead.h"

namespace zel {

// Replaces each attribute that begins so by what is made of its value.
template <class Make>
static void Rewrite(std::string& drawing, std::string_view attribute, const Make& make) {
    // The search goes on behind the inserted text, so what make returns is not rewritten in the
    // same pass. A value without a closing quote ends the pass and leaves the rest as it was.
    for (std::size_t at = 0; (at = drawing.find(attribute, at)) != drawing.npos;) {
        const std::size_t value = at + attribute.size(), end = drawing.find('"', value);
        if (end == drawing.npos) return;
        const std::string by = make(drawing.substr(value, end - value));
        drawing.replace(at, end + 1 - at, by);
        at += by.size();
    }
}

std::string InPose(std::string drawing, std::string_view pose) {
    const auto names = [pose](const std::string& list) {
        std::istringstream words(list);
        for (std::string word; words >> word;)
            if (word == pose) return true;
        return false;
    };
    const std::string hidden = "display=\"none\"";
    // Must run before the data-out pass: that one writes the hidden attribute, and with a data-in
    // right behind it the two would match this pattern.
    Rewrite(drawing, hidden + " data-in=\"", [&](const auto& poses) { return names(poses) ? "" : hidden; });
    Rewrite(drawing, "data-out=\"", [&](const auto& poses) { return names(poses) ? hidden : ""; });
    Rewrite(drawing, fmt::format("data-{}=\"", pose),
            [](const auto& change) { return fmt::format("transform=\"{}\"", change); });
    return drawing;
}

// With room around it, on all sides alike.
static std::string WithRoom(const std::string& drawing) {
    const std::size_t box = drawing.find("viewBox=\"");
    if (box == drawing.npos) return drawing;
    std::istringstream numbers(drawing.substr(box + 9, 60));
    float x = 0, y = 0, width = 600, height = 600;
    numbers >> x >> y >> width >> height;
    // The width sets the margin for all four sides: with kPoseRoom at 1.3, a box of 0 0 600 600
    // gets 90 on each and becomes -90 -90 780 780.
    const float more = width * (kPoseRoom - 1) / 2;
    constexpr int kSize = 640;  // units, more than it is ever shown in
    return CutDrawing(drawing, fmt::format("{} {} {} {}", x - more, y - more, width + 2 * more, height + 2 * more),
                      kSize, kSize);
}

static Ptr<Atlas> MakePoses(const std::string& name, const std::string& picture) {
    const Ptr<Atlas> all = Atlas::Find("Bosses");
    const SpriteData* sprite = all && !picture.empty() ? all->GetSprite(picture) : nullptr;
    if (!sprite) return nullptr;
    const std::string drawing = DrawingOf(*sprite);
    if (!drawing.starts_with('<')) return nullptr;
    std::vector<std::pair<std::string, std::string>> poses;
    for (const char* pose : {"idle", "angry", "weak", "attack", "skill", "damage", "down"})
        poses.emplace_back(pose, WithRoom(InPose(drawing, pose)));
    const Ptr<Atlas> atlas = Atlas::Make(name, std::move(poses));
    Atlas::Add(atlas);
    return atlas;
}

Ptr<Atlas> PosesOf(ENEMY_ID boss, int lv) {
    // The atlas is named after the picture, so levels with the same picture share one atlas.
    const std::string picture = EnemyDef::GetBigBossPicture(boss, lv), name = "Boss" + picture;
    Ptr<Atlas> atlas = Atlas::Find(name);
    if (!atlas) atlas = MakePoses(name, picture);
    if (!atlas) return nullptr;
    std::vector<const SpriteData*> pictures;  // none is painted in the middle of a blow
    for (const SpriteData& pose : atlas->Sprites()) pictures.push_back(atlas->GetSprite(pose.name));
    PaintAhead(pictures);
    return atlas;
}

}  // namespace zel
