#include "ui/common/window.h"

#include <chrono>

#include "app/frame/scene.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/template_sounds.h"
#include "data/defs/names/se_name.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/draw/ahead.h"
#include "engine/draw/screen.h"
#include "engine/motion/fade.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"
#include "ui/common/root.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/placement.h"

namespace zel {

FIELDS(WindowBase, (depth, OnLadder), dim, entry, closesBeside, (OnClickClose, Optional))

namespace {

constexpr int kBetween = 20;  // depths from one window to the next
constexpr float kIn = 0.2f, kOut = 0.12f;

Ref<SceneObject> TemplateOf(std::string_view name) {
    static std::map<std::string, std::string, std::less<>> paths;
    auto found = paths.find(name);
    if (found == paths.end()) {
        for (const std::string& file : ListAssets("Prefab")) {
            const std::size_t folder = file.rfind('/') + 1, end = file.rfind('.');
            paths[file.substr(folder, end - folder)] = file.substr(0, end);
        }
        found = paths.find(name);
    }
    if (found != paths.end()) return FindTemplate(found->second);
    // What it refers to becomes widgets all the same, so that it can be tried.
    LogWarning("the window {} has no template yet", name);
    return ReadTemplate(name,
                        fmt::format(R"({{"{0}": {{}}, "children": [{{"template": "Prefab/UI/Parts/Frame"}}]}})", name));
}

// Below the common UI; a preview has only its own root.
Ref<SceneObject> Ground() {
    Ref<SceneObject> root = World::FindTagged("CmnUIRoot");
    if (!root)
        for (const Ref<SceneObject>& each : World::Roots())
            if (each->Active() && each->Get<Panel>()) root = each;
    if (!root) throw Error("there is nothing to open a window on");
    const Ref<SceneObject> ground = root->FindChild("Windows");
    return ground ? ground : SceneObject::New("Windows", root);
}

// Touches end at it, however clear it is.
Ref<Shade> AddShade(const char* name, const Ref<SceneObject>& parent) {
    const Ref<Shade> shade = SceneObject::New(name, parent)->Add<Shade>();
    shade->width = 4000;
    shade->height = 3000;
    shade->Host().Add<TouchArea>();
    return shade;
}

bool IsInBattle() { return Sys::Scene() && Sys::Scene()->IsInBattle(); }

void Lift(const SceneObject& frame, int by) {
    for (const Ref<Panel>& panel : frame.GetAllBelow<Panel>(true)) panel->depth += by;
    if (const Ref<BlurEffect> blur = frame.Get<BlurEffect>()) blur->belowDepth += by;
}

// A page covers the windows from which it was opened, but not what stands above all pages: they go down together.
// Answers by how much.
int Lower(const SceneObject& page, int level, std::vector<Ref<SceneObject>>& below) {
    const int own = page.Get<Panel>()->depth, reach = level + 1000;
    if (own < reach) return 0;
    int top = level - kBetween, lowest = own;
    for (const Ref<SceneObject>& other : page.Parent()->Children()) {
        const int depth = other->Get<Panel>()->depth;
        if (depth >= own || !other->GetBelow<WindowBase>(true)) continue;
        if (depth < reach) {
            top = std::max(top, depth);
        } else {
            lowest = std::min(lowest, depth);
            below.push_back(other);
        }
    }
    const int by = lowest - top - kBetween;
    for (const Ref<SceneObject>& window : below) Lift(*window, -by);
    Lift(page, -by);
    return by;
}

}  // namespace

Component* WindowBase::MakeOne(const TypeInfo& type) {
    const Ref<SceneObject> ground = Ground(), original = TemplateOf(type.name);
    const Ref<Panel> panel = SceneObject::New(type.name, ground)->Add<Panel>();
    panel->alpha = 0;
    const Ref<SceneObject> content = Instantiate(original, &panel->Host());
    Component* found = nullptr;
    for (const Ref<WindowBase>& each : content->GetAllBelow<WindowBase>(true))
        if (!found && each->Type().IsA(type)) found = each.Get();
    if (!found) {
        panel->Host().Destroy();
        throw Error(fmt::format("the template of {} has no such component", type.name));
    }
    auto& window = static_cast<WindowBase&>(*found);
    window.m_Frame = &panel->Host();
    int top = window.depth - kBetween;
    for (const Ref<SceneObject>& other : ground->Children()) {
        // A page that is opened from a window stands on it, too.
        const Ref<WindowBase> open = other == window.m_Frame ? nullptr : other->GetBelow<WindowBase>(true);
        const int reach = std::max(window.depth + 1000, open && !open->m_Leaves ? Depth(Level::story) : 0);
        if (const int depth = other->Get<Panel>()->depth; open && depth < reach) top = std::max(top, depth);
    }
    panel->depth = top + kBetween;
    for (const Ref<Panel>& inner : content->GetAllBelow<Panel>(true)) inner->depth += panel->depth;

    const Ref<Shade> shade = AddShade("Behind", window.m_Frame);
    shade->depth = -1000;
    shade->color = {0.02f, 0.03f, 0.07f, window.dim};
    if (window.closesBeside) shade->Host().Add<EventTrigger>()->onClick.Add({&window, &WindowBase::OnClickBeside});
    if (IsInBattle()) window.m_Frame->Add<BlurEffect>()->belowDepth = panel->depth;  // the board doesn't distract
    content->SetActive(true);
    if (CmnUIEventLongPress::TakeHeld() && Sys::Sound()) Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    return found;
}

Staying::Staying(Component* owner) {
    if (!owner || !owner->Type().IsA(WindowBase::StaticType())) return;
    m_Window = static_cast<WindowBase*>(owner);
    ++m_Window->m_Stays;
}

void WindowBase::OnClickClose() {
    if (m_Stays == 0) Settle();
}
void WindowBase::OnClickBeside() {
    if (m_Stays > 0 || !Settle()) return;
    const Ref<SceneObject> button = m_Frame->FindBelow("Close");
    const Ref<ClickSound> own = button ? button->Get<ClickSound>() : nullptr;
    const SE_NAME name = own && own->name ? *own->name : SE_NAME::LAB_005_CLOSE;
    if (const Ref<SysSound> sound = Sys::Sound()) sound->PlaySE(name);
}

// What it shows is painted beside the game, but for its signs, which take a part of several frames. The window comes
// when all is there, and nothing stands still meanwhile. For its rows it waits as well, but not long: the server may be
// far away.
static Routine ComeIn(WindowBase& window, Ref<Panel> panel, std::function<bool()> is_asking,
                      std::function<bool()> is_leaving, std::function<void()> lower) {
    using Time = std::chrono::steady_clock;
    constexpr auto kPart = std::chrono::milliseconds(7);
    Time::time_point begin = Time::now() - kPart / 2;  // this frame has built the window already
    // Nobody presses what can't be seen yet. One that is hidden meanwhile comes back whole.
    struct Waiting {
        Ref<Panel> panel;
        Ref<Panel> cover = SceneObject::New("Coming", &panel->Host())->Add<Panel>();
        ~Waiting() {
            if (cover) cover->Host().Destroy();
            if (panel) panel->alpha = 1;
        }
    } waiting{panel};
    waiting.cover->depth = panel->depth + kBetween - 1;
    AddShade("Clear", &waiting.cover->Host())->color.a = 0;
    const Ref<SceneObject> content = panel->Host().Child(0);
    const auto lacks_rows = [&] {
        return std::ranges::any_of(content->GetAllBelow<RowList>(), [](const Ref<RowList>& list) {
            return list->Count() == 0 && !(list->empty && list->empty->ActiveSelf());
        });
    };
    constexpr double kPatience = 0.5;  // seconds
    const double start = Clock::Real();
    co_await Until([&] { return !is_asking() || is_leaving() || Clock::Real() - start > kPatience || !lacks_rows(); });
    if (Screen::IsOpen() && !content->GetAllBelow<RowList>().empty()) {
        co_await NextFrame();  // lists fill their rows at the end of this one
        begin = Time::now();
    }
    std::vector<const SpriteData*> sprites;
    for (const Ref<Sprite>& place : content->GetAllBelow<Sprite>()) sprites.push_back(place->GetSprite());
    const std::function<bool()> are_sprites_painted = PaintAhead(sprites);
    std::vector<Ref<Label>> labels;
    if (Screen::IsOpen()) labels = content->GetAllBelow<Label>();
    for (const Ref<Label>& label : labels)
        for (std::size_t i = 0; label && i < label->Layout().glyphs.size(); ++i) {
            const char32_t sign = label->Layout().glyphs[i].code;
            GetGlyph(sign, label->bold, label->Layout().size);
            if (label->effect == Label::Effect::Outline)
                GetGlyph(sign, label->bold, label->Layout().size, label->effectSize);
            if (Time::now() - begin < kPart) continue;
            co_await NextFrame();
            begin = Time::now();
        }
    const std::vector<Ref<Picture>> pictures = content->GetAllBelow<Picture>();
    const auto is_painted = [&] {
        return are_sprites_painted() && std::ranges::all_of(pictures, [](const Ref<Picture>& picture) {
                   return !picture || !picture->texture || picture->texture->IsReady();
               });
    };
    co_await Until(is_painted);
    waiting.panel = nullptr;
    if (is_leaving()) co_return;
    lower();
    FadeTo(panel, 1, kIn * 0.6f);
    const Vec3 home = content->Position();
    if (window.entry == WindowBase::Entry::Pop) {  // its own scale is for the screen's shape
        panel->Host().SetScale(0.86f);
        Tween::Scale(&panel->Host(), {1, 1, 1}, kIn).SetEase(Ease::OutBack);
    } else if (window.entry == WindowBase::Entry::Rise) {
        content->SetPosition(home - Vec3{0, 60, 0});
        Tween::Position(content, home, kIn).SetEase(Ease::OutQuad);
    }
}

void WindowBase::Enter() {
    SceneObject& content = *m_Frame->Child(0);
    for (const Ref<Anchors>& edges : content.GetAllBelow<Anchors>()) edges->Reposition();
    m_Scale = content.Scale();
    Fit();
    const auto is_asking = [this] {
        const auto boxes = Sys::CmnUI() ? Sys::CmnUI()->CmnDialog() : nullptr;
        return m_Stays > 0 && !(boxes && boxes->IsOpen());  // troubles are told over it
    };
    const auto is_leaving = [this] { return m_Leaves; };
    const auto lower = [this] {
        if (IsInBattle()) return;  // there is no header to keep free
        // Of pages that open at once the lowest takes the windows down, as it goes last.
        for (const Ref<SceneObject>& frame : m_Frame->Parent()->Children()) {
            const Ref<WindowBase> each = frame->GetBelow<WindowBase>(true);
            if (each && !each->m_Leaves) each->m_Lowered += Lower(*frame, each->depth, each->m_Below);
            if (frame == m_Frame) break;
        }
    };
    ComeIn(*this, m_Frame->Get<Panel>(), is_asking, is_leaving, lower);
}

// The widest ones shrink where a screen is nearly square. Their close button stands out a little.
void WindowBase::Fit() {
    if (!m_Frame) return;
    constexpr float kOutside = 40;
    SceneObject& content = *m_Frame->Child(0);
    const Ref<Sprite> frame = content.Get<Sprite>();
    content.SetScale(m_Scale * (frame ? std::min(View::Size().x / (frame->width + kOutside), 1.f) : 1));
}

void WindowBase::Leave() {
    if (std::exchange(m_Leaves, true)) return;
    m_Asked = false;
    if (!m_Frame) return;
    m_Below.push_back(m_Frame);
    for (const Ref<SceneObject>& frame : m_Below)
        if (frame) Lift(*frame, m_Lowered);
    if (!Host().Active()) return m_Frame->Destroy();
    const Ref<SceneObject> content = m_Frame->Child(0);
    for (const Ref<TouchArea>& area : content->GetAllBelow<TouchArea>(true)) area->SetEnabled(false);
    const Ref<Panel> panel = m_Frame->Get<Panel>();
    if (entry == Entry::Pop) Tween::Scale(m_Frame, {0.94f, 0.94f, 1}, kOut);
    FadeTo(panel, 0, kOut).OnComplete([panel] { panel->Host().Destroy(); });
}

}  // namespace zel
