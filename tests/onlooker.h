// Whoever sits in front of the screen in a test: sees what is there, touches it and waits.
//
// Things are known by the text on them or by their object's name. Whatever can't be found fails the test with a list of
// what is there instead. With WALK_PICTURES=folder set, every step leaves a picture there; WALK_WIDTH=1200 makes the
// screen 4:3, 2100 21:9. film.h tells how to see what happens in between.
#pragma once

#include <gtest/gtest.h>

#include <thread>

#include "engine/base/input.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/widget/label.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"
#include "film.h"

namespace zel {

class Onlooker {
  protected:
    Onlooker() {
        const char *folder = std::getenv("WALK_PICTURES"), *width = std::getenv("WALK_WIDTH");
        if (!folder && !Film::IsWanted()) return;
        std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
        std::ranges::replace(name, '/', '-');
        if (!Screen::Open({"Test", width ? std::atoi(width) : 1600, 900, true})) throw std::runtime_error("no screen");
        if (folder) m_Pictures = fmt::format("{}/{}-", folder, name);
        if (Film::IsWanted()) m_Film = std::make_unique<Film>(name);
    }
    Onlooker(const Onlooker&) = delete;
    virtual ~Onlooker() {
        if (!m_Pictures.empty() || m_Film) Screen::Close();
    }

    virtual void Frame() {
        World::Frame(Clock::Nominal());
        if (m_Film) m_Film->Frame();
        // What is painted beside the game comes as soon as in front of a player.
        if (!m_Pictures.empty() || m_Film) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Input::NextFrame();
    }
    void Pass(float seconds) {
        for (; seconds > 0; seconds -= Clock::Nominal()) Frame();
    }
    bool Wait(const std::function<bool()>& condition, float seconds = 90) {
        for (; seconds > 0 && !condition(); seconds -= Clock::Nominal()) Frame();
        return condition();
    }

    // The centre of what has this text or name, if a finger can get at it or at least an eye.
    static std::optional<Vec2> Find(const std::string& what, bool touchable) {
        const auto* camera = static_cast<TouchCamera*>(World::FindComponent(TouchCamera::StaticType()));
        if (touchable && camera && !camera->useTouch) return {};
        const std::optional<Vec2> exact = Find(what, touchable, true);
        return exact ? exact : Find(what, touchable, false);
    }
    static std::optional<Vec2> Find(const std::string& what, bool touchable, bool exact) {
        const std::vector<View::Entry>& entries = View::Entries();
        for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
            if (!entry->widget || entry->alpha < 0.4f) continue;  // a field's hint is pale
            const auto* label = dynamic_cast<const Label*>(entry->widget);
            const bool told = label && (exact ? label->text == what : label->text.find(what) != std::string::npos);
            if (entry->widget->Name() != what && !told) continue;
            const auto corners = entry->widget->WorldCorners();
            const Vec2 centre = View::ToPixel((corners[0] + corners[2]) * 0.5f);
            if (!touchable) return centre;
            // Whatever lies behind it in the same window takes the touch, too.
            const Ref<SceneObject> hit = TouchCamera::Hit(centre);
            if (hit && hit->GetAbove<Panel>() == entry->widget->FindPanel()) return centre;
        }
        return {};
    }
    bool Shows(const std::string& what) const { return Find(what, false).has_value(); }
    static std::string TextOf(const std::string& name) {
        for (const View::Entry& entry : View::Entries())
            if (const auto* label = dynamic_cast<const Label*>(entry.widget); label && label->Name() == name)
                return label->text;
        return "";
    }

    void Tap(Vec2 place) {
        Input::Press(1, place);
        Frame();
        Input::Release(1);
        Frame();
        ++taps;
    }
    virtual void Hesitate() { Pass(0.3f); }  // nobody is faster
    void Touch(const std::string& what) {
        if (!Wait([&] { return Find(what, true).has_value(); })) Stop(what + " can't be touched");
        Hesitate();
        Picture();
        if (const std::optional<Vec2> at = Find(what, true)) Tap(*at);  // some things go by themselves
    }
    void WaitFor(const std::string& what) {
        if (!Wait([&] { return Shows(what); })) Stop(what + " doesn't come");
        Picture();
    }
    // Nothing that follows would make sense.
    [[noreturn]] static void Stop(const std::string& trouble) {
        std::string texts = trouble + "; there is\n";
        for (const View::Entry& entry : View::Entries())
            if (const auto* label = dynamic_cast<const Label*>(entry.widget);
                label && entry.alpha > 0 && !label->text.empty())
                texts += "  " + entry.widget->Name() + ": " + label->text + "\n";
        throw std::runtime_error(texts);
    }

    void Picture() {
        if (m_Pictures.empty()) return;
        Pass(0.4f);
        Screen::Begin();
        View::Draw();
        Screen::Present();
        WritePng(fmt::format("{}{:02}.png", m_Pictures, ++m_Step), Screen::Shot());
    }

    int taps = 0;
    std::unique_ptr<Film> m_Film;

  private:
    std::string m_Pictures;
    int m_Step = 0;
};

}  // namespace zel
