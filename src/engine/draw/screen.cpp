/*
 * Keeps one SDL window and renderer for the whole program, gathers triangles into batches, draws
 * them and hands the user's events to Input. A frame runs Begin, Draw for each list, then Present,
 * all sharing the state below. Drawing goes straight to the window unless it has to be read back,
 * for a hidden window or a blur; then it goes to a texture first. Batches keep the order in which
 * they were added, since later ones cover earlier ones. A device number goes up when the
 * renderer's textures are lost, which tells each Texture to make its own anew.
 */
#include "engine/draw/screen.h"

#include <SDL2/SDL.h>

#include <atomic>

#include "engine/base/input.h"
#include "engine/base/log.h"
#include "engine/base/ready_memory.h"
#include "engine/draw/ahead.h"
#include "engine/draw/atlas.h"
#include "engine/draw/font.h"

namespace zel {

namespace {
SDL_Window* g_Window = nullptr;
SDL_Renderer* g_Renderer = nullptr;
SDL_Texture* g_Frame = nullptr;           // what has to be read back is drawn here: see Begin
std::array<SDL_Texture*, 5> g_Smaller{};  // each half as wide and high as the one before; made when blur needs them
// The size is that of the renderer's output in pixels, not the window's in points, and is kept up
// to date by FitFrame.
int g_Width = 0, g_Height = 0, g_Device = 0;
bool g_Hidden = false, g_IsUnseen = false, g_Blurs = false, g_IsSoftware = false;
constexpr int kUsualLargest = 16384;
// Atomic because pictures are painted on other threads, which ask LargestTexture how far they may
// scale.
std::atomic<int> g_LargestTexture = kUsualLargest;

// Given to Input in place of a finger's id, so that the mouse goes through the same calls as
// touch.
constexpr int kFingerOfMouse = -1;

SDL_Texture* NewTarget(int width, int height) {
    SDL_Texture* target = SDL_CreateTexture(g_Renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET,
                                            std::max(width, 1), std::max(height, 1));
    // Without blending, each copy of a blur replaces what its target held instead of mixing with
    // it.
    SDL_SetTextureBlendMode(target, SDL_BLENDMODE_NONE);
    SDL_SetTextureScaleMode(target, SDL_ScaleModeLinear);
    return target;
}

// The pointers are set to null as well, which is how DrawTo and BlurFrame know that they have to
// make new targets.
void DropTargets() {
    if (g_Frame) SDL_DestroyTexture(std::exchange(g_Frame, nullptr));
    for (SDL_Texture*& each : g_Smaller)
        if (each) SDL_DestroyTexture(std::exchange(each, nullptr));
}

void FitFrame() {
    int width = 0, height = 0;
    // SDL answers with the size of the current target, so the window has to be the target here;
    // Present and Shot leave it so.
    SDL_GetRendererOutputSize(g_Renderer, &width, &height);
    // An unchanged size keeps the targets. After another one they would no longer fit the picture,
    // so they are dropped and made again when next used.
    if (width == g_Width && height == g_Height) return;
    DropTargets();
    g_Width = width;
    g_Height = height;
}

// To the texture, or else to the window.
void DrawTo(bool texture) {
    // If the texture can't be made, g_Frame stays null, which as a target means the window.
    if (texture && !g_Frame) g_Frame = NewTarget(g_Width, g_Height);
    SDL_SetRenderTarget(g_Renderer, texture ? g_Frame : nullptr);
    // A clip set for an earlier batch must not cut what comes next.
    SDL_RenderSetClipRect(g_Renderer, nullptr);
}
}  // namespace

// Places that Triangles gave before this no longer hold for Change.
void DrawList::Clear() {
    m_Vertices.clear();
    m_Indices.clear();
    m_Batches.clear();
}

// Each frame asks this of all that moves: without branches, several corners are looked at together.
static bool IsInside(const Vertex* vertices, int count) {
    // Comparisons with a coordinate that is not a number are false, so it counts as outside.
    bool inside = true;
    for (const Vertex& v : std::span(vertices, static_cast<std::size_t>(count)))
        inside &= (v.u >= 0) & (v.u <= 1) & (v.v >= 0) & (v.v <= 1);
    return inside;
}

int DrawList::Triangles(const Ptr<Texture>& texture, Blend blend, const Rect* clip, const Vertex* vertices, int count,
                        const int* indices, int indexCount) {
    // The place is an index into all vertices of the list, while the indices count from their
    // batch's first vertex.
    const int place = static_cast<int>(m_Vertices.size());
    if (indexCount == 0) return place;
    Batch* batch = m_Batches.empty() ? nullptr : &m_Batches.back();
    // Only the last batch may be joined, as joining an older one would change what covers what. A
    // blur ends the batch before it, and so does another texture, blend or clip.
    if (!batch || batch->blur > 0 || batch->texture != texture || batch->blend != blend ||
        batch->clipped != (clip != nullptr) || (clip && batch->clip != *clip))
        batch = &m_Batches.emplace_back(Batch{texture, blend, clip != nullptr, clip ? *clip : Rect(),
                                              static_cast<int>(m_Vertices.size()), 0,
                                              static_cast<int>(m_Indices.size()), 0, 0});
    // Without a texture, u and v don't matter, so such corners never need repeating.
    if (!texture || IsInside(vertices, count)) {
        m_Vertices.insert(m_Vertices.end(), vertices, vertices + count);
        const std::size_t first = m_Indices.size();
        m_Indices.resize(first + static_cast<std::size_t>(indexCount));
        // With 4 vertices already in the batch, the indices 0, 1, 2 become 4, 5, 6. This has to
        // happen before the batch's count grows.
        std::transform(indices, indices + indexCount, m_Indices.data() + first,
                       [before = batch->vertices](int index) { return before + index; });
        batch->vertices += count;
        batch->indices += indexCount;
        return place;
    }
    // One triangle may become many here, so the caller's corners have no single place any more and
    // Change has to refuse. One or two indices left over at the end are ignored.
    for (int i = 0; i + 2 < indexCount; i += 3)
        Repeat(*batch, vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
    return kRepeated;
}

bool DrawList::Change(int place, const Vertex* vertices, int count) {
    // Corners that have moved outside the texture would need to be cut into copies, which can't be
    // done in place. The caller then gathers the list again.
    if (place == kRepeated || !IsInside(vertices, count)) return false;
    std::copy_n(vertices, count, m_Vertices.begin() + place);
    return true;
}

namespace {
Vertex Between(const Vertex& a, const Vertex& b, float t) {
    const auto mix = [t](std::uint8_t from, std::uint8_t to) {
        // Adding a half rounds instead of cutting off: midway from 0 to 255 is 127.5, which
        // becomes 128.
        return static_cast<std::uint8_t>(Lerp(static_cast<float>(from), static_cast<float>(to), t) + 0.5f);
    };
    return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t), mix(a.r, b.r),     mix(a.g, b.g),
            mix(a.b, b.b),     mix(a.a, b.a),     Lerp(a.u, b.u, t), Lerp(a.v, b.v, t)};
}

// A convex shape of textured corners.
struct Shape {
    // Cutting a convex shape along a straight line adds at most one corner, so 3 grow to no more
    // than 3 + 4 = 7.
    std::array<Vertex, 7> corners;  // a triangle cut at four sides
    int count = 0;

    // Keeps what lies beyond the edge, in the direction of `side`.
    Shape Cut(float Vertex::*axis, float edge, float side) const {
        Shape rest;
        for (int i = 0; i < count; ++i) {
            const Vertex &a = corners[static_cast<std::size_t>(i)],
                         &b = corners[static_cast<std::size_t>((i + 1) % count)];
            // Both are distances from the edge, positive on the side that is kept. With the edge
            // at 1, side 1, and u going from 0.5 to 1.5, they are -0.5 and 0.5, and the crossing
            // lies at -0.5 / -1 = 0.5 of the way.
            const float from = (a.*axis - edge) * side, to = (b.*axis - edge) * side;
            if (from >= 0) rest.Add(a);
            // A corner right on the edge was kept by the line before; the strict comparisons
            // prevent it from being added twice.
            if ((from > 0 && to < 0) || (from < 0 && to > 0)) rest.Add(Between(a, b, from / (from - to)));
        }
        return rest;
    }
    void Add(const Vertex& corner) {
        if (count < static_cast<int>(corners.size())) corners[static_cast<std::size_t>(count++)] = corner;
    }
};
}  // namespace

// The GPU takes only places inside a texture, so each copy is a piece of its own.
void DrawList::Repeat(Batch& batch, Vertex a, Vertex b, Vertex c) {
    constexpr float kMostCopies = 100;
    // Whole repeats are taken off, which leaves the picture the same: u from 2.25 to 3.5 becomes
    // 0.25 to 1.5, and -0.5 becomes 0.5. The loops below can then start at 0.
    const float firstU = std::floor(std::min({a.u, b.u, c.u})), firstV = std::floor(std::min({a.v, b.v, c.v}));
    for (Vertex* corner : {&a, &b, &c}) corner->u -= firstU, corner->v -= firstV;
    // At least 0.5, so that a triangle whose corners all have the same whole u, which is now 0,
    // still gets one round of the loop.
    const float lastU = std::max({a.u, b.u, c.u, 0.5f}), lastV = std::max({a.v, b.v, c.v, 0.5f});
    // Beyond 100 copies in either direction, the triangle is left out. Written as a negation, the
    // test also ends here when a result is not a number.
    if (!(lastU <= kMostCopies && lastV <= kMostCopies)) return;
    for (float u = 0; u < lastU; ++u)
        for (float v = 0; v < lastV; ++v) {
            // Cuts the triangle down to the one copy that reaches from u to u + 1 and from v to v
            // + 1.
            const Shape piece = Shape{{a, b, c}, 3}
                                    .Cut(&Vertex::u, u, 1)
                                    .Cut(&Vertex::u, u + 1, -1)
                                    .Cut(&Vertex::v, v, 1)
                                    .Cut(&Vertex::v, v + 1, -1);
            // The triangle misses this copy or only touches its border.
            if (piece.count < 3) continue;
            // A fan around corner 0: four corners give 0, 1, 2 and 0, 2, 3. The indices are made
            // while batch.vertices still counts only what came before this piece.
            for (int i = 2; i < piece.count; ++i)
                for (const int corner : {0, i - 1, i}) m_Indices.push_back(batch.vertices + corner);
            for (int i = 0; i < piece.count; ++i) {
                Vertex& corner = m_Vertices.emplace_back(piece.corners[static_cast<std::size_t>(i)]);
                // Brings the corner into its own copy; the clamp takes off what rounding left
                // outside 0 to 1.
                corner.u = std::clamp(corner.u - u, 0.f, 1.f);
                corner.v = std::clamp(corner.v - v, 0.f, 1.f);
            }
            batch.vertices += piece.count;
            batch.indices += (piece.count - 2) * 3;
        }
}

// A batch without triangles, which marks where in the order the blur happens.
void DrawList::Blur(float strength) { m_Batches.push_back({nullptr, Blend::Normal, false, {}, 0, 0, 0, 0, strength}); }

// Hints come first, since SDL reads the video driver's while it starts. Then each renderer is
// tried with a window of its own, and what depends on the renderer follows once one works.
bool Screen::Open(const Options& options) {
    PrepareFonts();
    if (options.hidden) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody reads its events: Ctrl+C ends the program itself
    }
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // ten kana would be the end otherwise
    // PumpEvents handles fingers itself; otherwise SDL would report a touch a second time as the
    // left mouse button.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) {
        LogError("no display: {}", SDL_GetError());
        return false;
    }
    // SDL's last resort is a window that nobody sees.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    // Whoever names a driver in the hint, which SDL also reads from the environment, may have one
    // that shows nothing.
    if (!options.hidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER) && (driver == "offscreen" || driver == "dummy")) {
        LogError("no display");
        SDL_Quit();
        return false;
    }
    const Uint32 flags = options.hidden ? 0 : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    // Hidden windows draw with the GPU's interface too when the machine offers one, in software otherwise.
    for (const char* renderer : {options.hidden ? "opengles2" : "", "software"}) {
        if (*renderer) SDL_SetHint(SDL_HINT_RENDER_DRIVER, renderer);
        g_Window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                    options.width, options.height, flags);
        if (g_Window) g_Renderer = SDL_CreateRenderer(g_Window, -1, SDL_RENDERER_TARGETTEXTURE);
        if (g_Renderer) break;
        // A window whose renderer failed goes too, so that the next round starts without one.
        if (g_Window) SDL_DestroyWindow(g_Window);
        g_Window = nullptr;
    }
    if (!g_Renderer) {
        LogError("no window: {}", SDL_GetError());
        return false;
    }
    // Only now: Wayland ends whoever draws a maximised window at another size than its own.
    constexpr int kTitle = 40;  // the desktop's part of the window
    SDL_Rect room;
    // The usable part leaves out the desktop's bars. A 1280 x 720 window in a room of 1280 x 740
    // is maximised, as 720 + 40 = 760 doesn't fit.
    if (!options.hidden && SDL_GetDisplayUsableBounds(0, &room) == 0 &&
        (room.w < options.width || room.h < options.height + kTitle))
        SDL_MaximizeWindow(g_Window);
    ++g_Device;
    g_Hidden = options.hidden;
    // Asks which driver runs, not the options: a hint from outside can make a window unseen that
    // was not opened as hidden.
    g_IsUnseen = driver == "offscreen";
    g_IsSoftware = Driver() == "software";
    // Zeroed, so that a failed query ends at the usual limit as well.
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(g_Renderer, &info);
    const int largest = std::min(info.max_texture_width, info.max_texture_height);
    g_LargestTexture = largest > 0 ? largest : kUsualLargest;  // without a GPU, SDL names none
    FitFrame();
    WhiteRegion().texture->Handle();  // the first page of pictures: no frame has to wait for it
    // SDL may start with text input on; SetTextArea turns it on when there is something to type
    // into.
    SDL_StopTextInput();
    return true;
}

void Screen::Close() {
    if (!g_Renderer) return;
    // Packed textures are destroyed while the number still matches theirs and the renderer lives.
    // Only then does the number go up, so that textures which live on don't destroy what has gone
    // with the renderer.
    ClearPackedRegions();
    DropTargets();
    ++g_Device;
    SDL_DestroyRenderer(std::exchange(g_Renderer, nullptr));
    SDL_DestroyWindow(std::exchange(g_Window, nullptr));
    SDL_Quit();
    g_Width = g_Height = 0;
}

bool Screen::IsOpen() { return g_Renderer != nullptr; }
int Screen::Width() { return g_Width; }
int Screen::Height() { return g_Height; }
void Screen::Resize(int width, int height) {
    SDL_SetWindowSize(g_Window, width, height);
    // Takes over the new size at once if the desktop has followed already; if not, the event in
    // PumpEvents does it.
    FitFrame();
}
bool Screen::Minimised() { return g_Window && (SDL_GetWindowFlags(g_Window) & SDL_WINDOW_MINIMIZED); }
void Screen::SetFullscreen(bool full) {
    static bool was_maximised = false;
    if (!g_Window) return;
    // Noted on the way in, since the flags after leaving may not tell it any more.
    if (full) was_maximised = SDL_GetWindowFlags(g_Window) & SDL_WINDOW_MAXIMIZED;
    SDL_SetWindowFullscreen(g_Window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (!full && was_maximised) SDL_MaximizeWindow(g_Window);  // not every desktop remembers
}
void Screen::Raise() {
    if (!g_Window) return;
    SDL_RestoreWindow(g_Window);
    SDL_RaiseWindow(g_Window);
}
void Screen::SetClipboard(const std::string& text) {
    if (g_Window) SDL_SetClipboardText(text.c_str());
}
std::string Screen::Clipboard() {
    if (!g_Window || !SDL_HasClipboardText()) return "";
    // SDL gives a copy that belongs to the caller and has to go back through SDL_free.
    char* text = SDL_GetClipboardText();
    std::string copied = text ? text : "";
    SDL_free(text);
    return copied;
}
void Screen::KeepAwake(bool awake) {
    if (!g_Window) return;
    if (awake)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}
std::string Screen::Driver() {
    SDL_RendererInfo info;
    return g_Renderer && SDL_GetRendererInfo(g_Renderer, &info) == 0 ? info.name : "none";
}

int Screen::LargestTexture() { return g_LargestTexture; }

// The window is measured in points, the picture in pixels.
static float Density() {
    int points = 0;
    SDL_GetWindowSize(g_Window, &points, nullptr);
    // 2560 pixels across 1280 points give 2. Without a window there are no points, and 1 leaves
    // all lengths as they are.
    return points > 0 ? static_cast<float>(g_Width) / static_cast<float>(points) : 1;
}

void Screen::SetTextArea(const Rect& pixels) {
    if (!g_Window) return;
    if (pixels.width <= 0) {
        Input::Compose("");
        return SDL_StopTextInput();
    }
    // At a density of 2, 300 pixels become 150 points. Here y counts down from the top, unlike the
    // places that PumpEvents gives to Input.
    const auto points = [density = Density()](float length) { return static_cast<int>(length / density); };
    const SDL_Rect rect{points(pixels.x), points(pixels.y), points(pixels.width), points(pixels.height)};
    SDL_SetTextInputRect(&rect);
    // While typing goes on, further calls only move the area.
    if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

static Key KeyOf(SDL_Keysym pressed) {
    // Ctrl with a letter not listed here goes on to the plain keys, so Ctrl+N is still Key::N.
    if (pressed.mod & KMOD_CTRL) switch (pressed.sym) {
            case SDLK_c:
                return Key::Copy;
            case SDLK_x:
                return Key::Cut;
            case SDLK_v:
                return Key::Paste;
            case SDLK_a:
                return Key::SelectAll;
            default:
                break;
        }
    switch (pressed.sym) {
        case SDLK_ESCAPE:
            return Key::Escape;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_SPACE:
            return Key::Space;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_n:
            return Key::N;
        case SDLK_l:
            return Key::L;
        default:
            // Count stands for a key that has no meaning here; PumpEvents leaves it out.
            return Key::Count;
    }
}

bool Screen::PumpEvents() {
    bool open = true;
    const float density = Density();
    const auto pixel = [&](int x, int y) {
        // Input counts y upwards from the bottom, SDL downwards: at a density of 2 and a height of
        // 1440, y = 100 becomes 1440 - 200 = 1240.
        return Vec2{static_cast<float>(x) * density, static_cast<float>(g_Height) - static_cast<float>(y) * density};
    };
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT:
                // The loop goes on, so that the events still waiting are handled too.
                open = false;
                break;
            case SDL_WINDOWEVENT:
                // Sizes that follow each other within 300 milliseconds, as when a border is
                // dragged, make NoteNewSize put off a change of the pixel scale.
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FitFrame(), NoteNewSize();
                // With the focus elsewhere, the release of what is held down may never arrive
                // here.
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::Cancel();
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT)
                    Input::Press(kFingerOfMouse, pixel(event.button.x, event.button.y));
                if (event.button.button == SDL_BUTTON_RIGHT) Input::PressSecondary();
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) Input::Release(kFingerOfMouse);
                break;
            case SDL_MOUSEMOTION:
                Input::MovePointer(pixel(event.motion.x, event.motion.y));
                Input::Move(kFingerOfMouse, pixel(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEWHEEL:
                Input::TurnWheel(event.wheel.preciseY);
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: {
                const int id = static_cast<int>(event.tfinger.fingerId);
                // SDL gives fingers as parts of the window from 0 to 1, so they need no density: y
                // = 0.25 in a height of 720 becomes 540 from the bottom.
                const Vec2 at{event.tfinger.x * static_cast<float>(g_Width),
                              (1 - event.tfinger.y) * static_cast<float>(g_Height)};
                if (event.type == SDL_FINGERDOWN) Input::Press(id, at);
                if (event.type == SDL_FINGERMOTION) Input::Move(id, at);
                if (event.type == SDL_FINGERUP) Input::Release(id);
                break;
            }
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                if (const Key key = KeyOf(event.key.keysym); key != Key::Count)
                    Input::SetKey(key, event.type == SDL_KEYDOWN);
                // F11 has no Key and is handled here alone. The desktop flag contains the bit of
                // plain fullscreen, so either kind counts as full.
                if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_F11)
                    SetFullscreen(!(SDL_GetWindowFlags(g_Window) & SDL_WINDOW_FULLSCREEN_DESKTOP));
                break;
            case SDL_TEXTINPUT:
                Input::Type(event.text.text);
                break;
            case SDL_TEXTEDITING:
                Input::Compose(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:
                Input::Compose(event.editExt.text ? event.editExt.text : "");
                // The long form of this event brings text of its own, which the receiver has to
                // free.
                SDL_free(event.editExt.text);
                break;
            case SDL_RENDER_DEVICE_RESET:
                // The number goes up before the regions are cleared, so that Texture::Replace
                // doesn't destroy textures of the lost device.
                ++g_Device;
                DropTargets();
                ClearPackedRegions();
                break;
            default:
                break;
        }
    }
    return open;
}

// ---------------------------------------------------------------------------------------------------------------------

void Screen::Begin(Color background) {
    if (!g_Renderer) return;
    if (KeepMemoryReady()) MakePageAhead();
    // This may clear every packed region and change the pixel scale, so it comes before anything
    // of the frame is drawn.
    TrimPackedRegions();
    FitFrame();
    // Windows that nobody sees are never swapped: the driver would keep all that was ever drawn until somebody reads
    // it.
    constexpr int kBetweenReads = 60;
    static int frames = 0;
    // The value is dropped; reading a single pixel every sixtieth frame is enough.
    if (g_IsUnseen && ++frames % kBetweenReads == 0) {
        const SDL_Rect one{0, 0, 1, 1};
        std::uint32_t pixel;
        SDL_RenderReadPixels(g_Renderer, &one, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
    }
    // A detour by a texture costs as much as half the drawing. Where the last frame had a blur, this one will, too.
    DrawTo(g_Hidden || std::exchange(g_Blurs, false));
    const auto byte = [](float value) { return static_cast<Uint8>(std::lround(std::clamp(value, 0.f, 1.f) * 255)); };
    SDL_SetRenderDrawColor(g_Renderer, byte(background.r), byte(background.g), byte(background.b), 255);
    SDL_RenderClear(g_Renderer);
}

// Shrinks and stretches the picture a few times; the filter on the way does the rest.
static void BlurFrame(float strength) {
    if (!g_Frame) g_Frame = NewTarget(g_Width, g_Height);
    if (!g_Frame) return;  // the window is larger than the GPU's textures
    g_Blurs = true;
    // No target means the window. This slow way by main memory is needed when blurring starts;
    // g_Blurs then lets the next Begin draw to the texture from the outset. Shot leaves the window
    // as target, hence DrawTo after it.
    if (!SDL_GetRenderTarget(g_Renderer)) {  // the first of them: what the window has so far moves over
        const Pixels drawn = Screen::Shot();
        DrawTo(true);
        SDL_UpdateTexture(g_Frame, nullptr, drawn.argb.data(), drawn.width * 4);
    }
    // A strength of 0.5 gives 2 steps and 1 gives 4; the result is held between 1 and 5.
    const int steps = std::clamp(static_cast<int>(std::lround(strength * 4)), 1, static_cast<int>(g_Smaller.size()));
    const auto at = [](int step) -> SDL_Texture*& {
        return step == 0 ? g_Frame : g_Smaller[static_cast<std::size_t>(step - 1)];
    };
    const auto copy = [&](int from, int to) {
        // From a width of 1280, step 1 is 640 wide and step 5 is 40. The textures stay for later
        // blurs until the size changes.
        if (!at(to)) at(to) = NewTarget(g_Width >> to, g_Height >> to);
        SDL_SetRenderTarget(g_Renderer, at(to));
        SDL_RenderCopy(g_Renderer, at(from), nullptr, nullptr);
    };
    SDL_RenderSetClipRect(g_Renderer, nullptr);
    // Two steps go from the frame to the half, the quarter, back to the half and to the frame. The
    // frame is then the target again, so later batches are drawn sharply over the blurred picture.
    for (int step = 0; step < steps; ++step) copy(step, step + 1);
    for (int step = steps; step > 0; --step) copy(step, step - 1);
}

namespace {
// Without a GPU, SDL multiplies a triangle's area by places in its texture, in 32 bits: large ones go in pieces.
struct Pieces {
    static constexpr float kMost = 1 << 28;
    static constexpr int kMostCuts = 12;
    float width, height;  // of the texture
    std::vector<Vertex> vertices;
    std::vector<int> indices{};

    void Add(int first, int second, int third, int cuts = 0) {
        // Gives copies, not references, because adding the middle below may move the whole vector.
        const auto at = [this](int corner) { return vertices[static_cast<std::size_t>(corner)]; };
        const Vertex a = at(first), b = at(second), c = at(third);
        // This is twice the triangle's area, the same product that SDL forms.
        const float area = std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x));
        const float reach = std::max(std::max({a.u, b.u, c.u}) * width, std::max({a.v, b.v, c.v}) * height);
        // Half of a 1280 x 720 picture on a texture 2048 wide gives 921600 * 2048, about 1.9
        // billion, far over the limit of 268 million. Three halvings bring it below. After 12
        // cuts, at most 4096 pieces, a triangle is taken as it is.
        if (cuts == kMostCuts || area * reach < kMost) {
            indices.insert(indices.end(), {first, second, third});
            return;
        }
        const float ab = std::hypot(b.x - a.x, b.y - a.y), bc = std::hypot(c.x - b.x, c.y - b.y),
                    ca = std::hypot(a.x - c.x, a.y - c.y);
        // Turns the corners, keeping their direction around the triangle, until the longest side
        // comes first. Cutting that side prevents ever thinner slivers; a turn doesn't count as a
        // cut.
        if (ab < std::max(bc, ca)) return bc > ca ? Add(second, third, first, cuts) : Add(third, first, second, cuts);
        const int middle = static_cast<int>(vertices.size());
        vertices.push_back(Between(a, b, 0.5f));
        Add(first, middle, third, cuts + 1);
        Add(middle, second, third, cuts + 1);
    }
};
}  // namespace

void Screen::Draw(const DrawList& list) {
    if (!g_Renderer) return;
    // The vertices are handed to SDL as they lie in memory, so the order of the fields has to stay
    // the same as SDL's, too.
    static_assert(sizeof(Vertex) == sizeof(SDL_Vertex));
    for (const DrawList::Batch& batch : list.m_Batches) {
        if (batch.blur > 0) {
            BlurFrame(batch.blur);
            continue;
        }
        // Held within a million either way, since a larger float might not fit an int.
        const auto edge = [](float place) { return static_cast<int>(std::lround(std::clamp(place, -1e6f, 1e6f))); };
        const int left = edge(batch.clip.x), top = edge(batch.clip.y);
        // The width comes from the rounded edges, so that neighbours meet without a gap: x = 10.4
        // with width 10.2 goes from 10 to 21, and a clip that starts at 20.6 also begins at 21.
        const SDL_Rect clip{left, top, edge(batch.clip.x + batch.clip.width) - left,
                            edge(batch.clip.y + batch.clip.height) - top};
        if (batch.clipped && SDL_RectEmpty(&clip)) continue;
        SDL_RenderSetClipRect(g_Renderer, batch.clipped ? &clip : nullptr);
        SDL_Texture* texture = batch.texture ? batch.texture->Handle() : nullptr;
        // Handle gives null while a picture from elsewhere is still being decoded. Drawn without
        // it, the batch would show as plain coloured areas.
        if (batch.texture && !texture) continue;
        const SDL_BlendMode mode = batch.blend == Blend::Additive   ? SDL_BLENDMODE_ADD
                                   : batch.blend == Blend::Multiply ? SDL_BLENDMODE_MOD
                                                                    : SDL_BLENDMODE_BLEND;
        // SDL takes the blend from the texture when there is one, and from the renderer otherwise.
        if (texture)
            SDL_SetTextureBlendMode(texture, mode);
        else
            SDL_SetRenderDrawBlendMode(g_Renderer, mode);
        // Indices count from the batch's first vertex, so the pointer starts there.
        const Vertex* vertices = list.m_Vertices.data() + batch.firstVertex;
        const int* indices = list.m_Indices.data() + batch.firstIndex;
        if (texture && g_IsSoftware) {
            int width = 0, height = 0;
            SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
            // Works on a copy of the vertices, as cutting adds more and the list may be drawn
            // again.
            Pieces pieces{static_cast<float>(width), static_cast<float>(height), {vertices, vertices + batch.vertices}};
            for (int i = 0; i + 2 < batch.indices; i += 3) pieces.Add(indices[i], indices[i + 1], indices[i + 2]);
            SDL_RenderGeometry(g_Renderer, texture, reinterpret_cast<const SDL_Vertex*>(pieces.vertices.data()),
                               static_cast<int>(pieces.vertices.size()), pieces.indices.data(),
                               static_cast<int>(pieces.indices.size()));
            continue;
        }
        SDL_RenderGeometry(g_Renderer, texture, reinterpret_cast<const SDL_Vertex*>(vertices), batch.vertices, indices,
                           batch.indices);
    }
}

void Screen::Present() {
    if (!g_Renderer) return;
    // Asked before DrawTo changes the answer. A hidden window's picture isn't copied over; it
    // stays in g_Frame, where Shot finds it even after this.
    const bool inTexture = SDL_GetRenderTarget(g_Renderer) != nullptr;
    DrawTo(false);
    if (inTexture && !g_Hidden) SDL_RenderCopy(g_Renderer, g_Frame, nullptr, nullptr);
    SDL_RenderPresent(g_Renderer);
}

Pixels Screen::Shot() {
    if (!g_Renderer) return {};
    Pixels pixels(g_Width, g_Height);
    if (g_Hidden) DrawTo(true);  // it is still there
    SDL_RenderReadPixels(g_Renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.argb.data(), g_Width * 4);
    // Whoever wants to go on drawing to g_Frame has to call DrawTo(true) again, as BlurFrame does.
    DrawTo(false);  // the renderer is as large as what it draws to
    // Makes every pixel opaque, whatever alpha the drawing left behind.
    for (std::uint32_t& pixel : pixels.argb) pixel |= 0xFF000000;
    return pixels;
}

// The caller owns the texture and may destroy it only while Device still gives the same number.
// Null means that there is no renderer or that SDL refused the size.
SDL_Texture* Screen::NewTexture(int width, int height) {
    if (!g_Renderer) return nullptr;
    SDL_Texture* texture =
        SDL_CreateTexture(g_Renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
    if (texture) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return texture;
}

int Screen::Device() { return g_Device; }

}  // namespace zel
