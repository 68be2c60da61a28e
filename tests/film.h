// What a test's screen does from frame to frame. With WALK_FILM=folder set, it leaves film.txt there: below each
// frame's number all that appeared (+), changed (~) or went (-), with its place, size, opacity, colour, and picture or
// text. flicker.txt tells what looked different for a moment only. WALK_SHOTS=120-150 leaves a picture of each of these
// frames.
#pragma once

#include <SDL2/SDL.h>
#include <SDL2/SDL_opengl.h>

#include <filesystem>
#include <fstream>

#include "engine/draw/screen.h"
#include "engine/draw/texture.h"
#include "engine/object/world.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/view.h"

namespace zel {

class Film {
  public:
    static bool IsWanted() { return std::getenv("WALK_FILM") != nullptr; }
    explicit Film(const std::string& test) : m_Folder(fmt::format("{}/{}", std::getenv("WALK_FILM"), test)) {
        std::filesystem::create_directories(m_Folder);
        m_List.open(m_Folder + "/film.txt");
        m_Flickers.open(m_Folder + "/flicker.txt");
        if (const char* shots = std::getenv("WALK_SHOTS")) std::sscanf(shots, "%d-%d", &m_First, &m_Last);
    }

    // After each frame.
    void Frame() {
        const bool is_shot = ++m_Frame >= m_First && m_Frame <= m_Last;
        if (!is_shot) discard("glEnable");  // without a GPU it is the painting that takes long
        Screen::Begin();
        View::Draw();
        Screen::Present();
        if (!is_shot) discard("glDisable");
        if (is_shot) WritePng(fmt::format("{}/{:06}.png", m_Folder, m_Frame), Screen::Shot());

        std::map<std::string, std::string> now;
        for (const View::Entry& entry : View::Entries())
            if (entry.widget && entry.alpha >= 0.01f) now.emplace(nameOf(entry), lookOf(entry));
        m_List << m_Frame << '\n';
        for (const auto& [name, look] : now)
            if (const auto was = m_Seen.find(name); was == m_Seen.end() || was->second != look) {
                m_List << (was == m_Seen.end() ? "+ " : "~ ") << name << '\t' << look << '\n';
                turnTo(name, look);
            }
        for (const auto& [name, look] : m_Seen)
            if (!now.contains(name)) {
                m_List << "- " << name << '\n';
                turnTo(name, "");
            }
        m_Seen = std::move(now);
    }

  private:
    static void discard(const char* change) {
        if (const auto call = reinterpret_cast<void (*)(unsigned)>(SDL_GL_GetProcAddress(change)))
            call(GL_RASTERIZER_DISCARD);
    }
    static std::string nameOf(const View::Entry& entry) {
        std::string path = fmt::format("#{}", entry.slot);  // others may bear the same name
        for (const SceneObject* at = &entry.widget->Host(); at; at = at->Parent().Get()) path = at->Name() + "/" + path;
        return path;
    }
    static std::string lookOf(const View::Entry& entry) {
        const auto corners = entry.widget->WorldCorners();
        const Vec2 low = View::ToPixel(corners[0]), high = View::ToPixel(corners[2]);
        const Color& color = entry.widget->color;
        std::string look = fmt::format("{:.0f} {:.0f} {:.0f} {:.0f} a{:.2f} {:.2f},{:.2f},{:.2f}", (low.x + high.x) / 2,
                                       (low.y + high.y) / 2, std::abs(high.x - low.x), std::abs(high.y - low.y),
                                       entry.alpha, color.r, color.g, color.b);
        if (const auto* sprite = dynamic_cast<const Sprite*>(entry.widget)) look += " " + sprite->sprite;
        if (const auto* label = dynamic_cast<const Label*>(entry.widget)) look += " " + label->text;
        std::ranges::replace(look, '\n', '|');
        return look;
    }

    void turnTo(const std::string& name, const std::string& look) {
        constexpr int kMoment = 12;  // frames; nothing that is meant to be seen is shorter
        Turn& last = m_Turns[name];
        if (look == last.before && m_Frame - last.frame <= kMoment)
            m_Flickers << fmt::format("{} for {} {}\t{}\t{}\n", last.frame, m_Frame - last.frame, name, look,
                                      last.look);
        last = {m_Frame, std::move(last.look), look};
    }

    struct Turn {
        int frame = 0;
        std::string before, look;
    };
    std::map<std::string, Turn> m_Turns;  // when each thing changed last
    std::string m_Folder;
    std::ofstream m_List, m_Flickers;
    std::map<std::string, std::string> m_Seen;  // in the frame before
    int m_Frame = 0, m_First = 0, m_Last = -1;
};

}  // namespace zel
