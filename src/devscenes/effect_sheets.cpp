/*
 * Draws effects by number into PNG sheets, up to sixty on each, every cell showing the moment at
 * which its effect is seen best. MakeEffectSheets splits the numbers into sheets. WriteSheet
 * builds a new world for each one, takes a picture without effects, then starts them and compares
 * frame after frame with that picture. Reach decides how far an effect is shrunk, Worth which
 * frame of it is kept.
 */
#include "devscenes/effect_sheets.h"

#include <filesystem>

#include "app/frame/service.h"
#include "app/services/effect.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/view.h"

namespace zel {

namespace {

// A sheet is 1840 by 1104 pixels. Place, the comparison and the copying count the cells alike, row
// by row from the top left.
constexpr int kColumns = 10, kRows = 6, kWidth = 184, kHeight = 184;
constexpr float kMoment = 0.05f;

// How far it reaches at most, from what its particles are told.
float Reach(const EffectBase& effect) {
    // Starts at 1 and can only grow, since WriteSheet divides by it.
    float reach = 1;
    for (const Ref<ParticleSystem>& each : effect.Host().GetAllBelow<ParticleSystem>(true)) {
        const ParticleValue& size = each->sizePerAxis ? each->sizeX : each->size;
        const float width = std::max(std::abs(size.a), std::abs(size.b)) * std::max(each->startSize, each->endSize);
        if (width > 2500) continue;  // the dark behind great skills
        // A width of 200 at x = 50 gives 100 + 30 = 130, which WriteSheet turns into a scale of
        // 110 / 130, about 0.85.
        reach = std::max(reach, width / 2 + std::abs(each->shape.position.x) * 0.6f);
    }
    return reach;
}

// How much of it is to be seen. What is merely white hides more than it shows.
std::uint64_t Worth(const Pixels& picture, const Pixels& before, int left, int top) {
    std::uint64_t sum = 0;
    for (int y = top; y < top + kHeight; y += 3)
        for (int x = left; x < left + kWidth; x += 3) {
            int change = 0, least = 255;
            for (int part = 0; part < 24; part += 8) {
                const int light = static_cast<int>(picture.Row(y)[x] >> part & 255);
                change += std::abs(light - static_cast<int>(before.Row(y)[x] >> part & 255));
                least = std::min(least, light);
            }
            // On the ground colour 0x1c2044, white changes the parts by 227 + 223 + 187 = 637 and
            // counts 159, while yellow without any blue counts its full 518.
            sum += static_cast<std::uint64_t>(least > 245 ? change / 4 : change);
        }
    return sum;
}

void Place(SceneObject& object, int index) {
    const float unit = View::UnitsPerPixel();
    // Cell 0 lands at (-828, 460) and cell 59 at (828, -460), times unit: the middle is 0 and y
    // goes up, while rows count downwards.
    object.SetPosition({(static_cast<float>(index % kColumns) + 0.5f - kColumns / 2.f) * kWidth * unit,
                        (kRows / 2.f - static_cast<float>(index / kColumns) - 0.5f) * kHeight * unit, 0});
}

bool WriteSheet(const std::string& path, int first, int last) {
    World::Clear();
    Screen::Resize(kColumns * kWidth, kRows * kHeight);
    SceneObject::New("SystemInstance")->Add<SystemInstance>()->LoadSubSystem();
    const Ref<SceneObject> root = SceneObject::New("Sheet");
    root->SetScale(View::kWorldPerUnit);
    root->Add<Panel>();
    const Ref<Shade> ground = SceneObject::New("Ground", root)->Add<Shade>();
    ground->width = ground->height = 4000;
    ground->color = Color::Hex(0x1c2044);
    ground->depth = -5;
    const float unit = View::UnitsPerPixel();
    std::vector<Ref<EffectBase>> effects;
    static constexpr const char* kPanels[] = {"heart_icon", "gun_icon", "diamond_icon", "clover_icon"};
    for (int number = first; number <= last; ++number) {
        const int index = number - first;
        const Ref<Sprite> panel = SceneObject::New("Panel", root)->Add<Sprite>();
        panel->atlas = Atlas::Find("Panels");
        panel->sprite = kPanels[number % 4];
        panel->width = panel->height = static_cast<int>(110 * unit);
        Place(panel->Host(), index);
        const Ref<Label> name = SceneObject::New("Name", root)->Add<Label>();
        name->text = fmt::format("{}", number);
        name->width = static_cast<int>(kWidth * unit);
        name->height = static_cast<int>(24 * unit);
        name->fontSize = static_cast<int>(18 * unit);
        name->depth = 1;
        Place(name->Host(), index);
        name->Host().SetPosition(name->Host().Position() - Vec3{0, (kHeight / 2.f - 14) * unit, 0});
    }
    for (int i = 0; i < 3; ++i) World::Frame(kMoment), Screen::Present();  // until all pictures are packed
    World::Frame(kMoment);
    // Taken once panels and numbers are drawn and before the effects exist, so that Worth measures
    // what the effects add.
    const Pixels before = Screen::Shot();
    for (int number = first; number <= last; ++number) {
        const int index = number - first;
        const Ref<EffectBase> effect = Sys::Effect()->CreateEffect(Effect(number), 0, 0);
        // An effect that can't be made leaves its panel and number alone in the cell.
        if (!effect) continue;
        Place(effect->Host(), index);
        // Large effects are shrunk to fit, small ones aren't enlarged.
        effect->Host().SetScale(std::min(1.f, 110 / Reach(*effect)) * unit);
        const Ref<Panel> frame = effect->Host().GetOrAdd<Panel>();  // it stays in its place
        frame->depth = 1;
        frame->clips = true;
        // The clip lies inside the scaled effect, so dividing by the scale makes it one cell wide
        // on the sheet.
        const float size = kWidth * unit / effect->Host().Scale().x;
        frame->clipSize = {size, size};
        effect->SetWidgetDepth(0, true);
        effects.push_back(effect);
    }
    Pixels sheet = before;
    std::vector<std::uint64_t> best(kColumns * kRows);
    for (float time = 0; time < 3.5f; time += kMoment) {
        World::Frame(kMoment);
        const Pixels picture = Screen::Shot();
        for (int i = 0; i < kColumns * kRows; ++i) {
            const int left = i % kColumns * kWidth, top = i / kColumns * kHeight;
            const std::uint64_t light = Worth(picture, before, left, top);
            // best starts at 0, so a cell in which nothing shows keeps the picture without
            // effects; on a tie the earlier moment stays.
            if (light <= best[static_cast<std::size_t>(i)]) continue;
            best[static_cast<std::size_t>(i)] = light;
            for (int y = top; y < top + kHeight; ++y) std::copy_n(picture.Row(y) + left, kWidth, sheet.Row(y) + left);
        }
        Screen::Present();
    }
    return WritePng(path, sheet);
}

}  // namespace

bool MakeEffectSheets(const std::string& folder, int first) {
    constexpr int last = static_cast<int>(EFFECT_NO::MAX_NUM) - 1;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    bool written = true;
    // With first at 0 or below, sheets start at 1, 61, 121 and so on; a positive first gives one
    // sheet from that number. If it lies past the last effect, no sheet is written and the result
    // is true.
    for (int at = std::max(first, 1); at <= last; at += kColumns * kRows) {
        const std::string path = fmt::format("{}/effects{:04}.png", folder, at);
        // A sheet that fails doesn't stop the others, but makes the result false.
        written &= WriteSheet(path, at, std::min(at + kColumns * kRows - 1, last));
        if (first > 0) break;
    }
    World::Clear();
    return written;
}

}  // namespace zel
