// A draw as one sees it: the machine takes the price, shakes and lights up, balls roll out, and each opens in the light
// of its rarity. A touch hurries it on; SKIP leads straight to the list of all.
//
//   const GachaShown shown{drawn, &draw};
//   co_await ShowDraw(*this, shown);
//   co_await Open<GachaResult>(shown);
#pragma once

#include "app/services/sound.h"
#include "data/actions/gacha.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

struct GachaShown {
    GachaDrawn drawn;
    const GachaDraw* draw = nullptr;  // only while the window opens
    bool may_redraw = false, may_skip = true;
    int points = 0, new_points = 0;  // of a fair
};

class GachaShow : public Window<> {
    COMPONENT(GachaShow, Window<>)
    Ref<SceneObject> Root_Machine, Root_Reveal, Root_Balls, Root_Lamps, Root_Item, Root_Sparks, Hint, Button_Skip;
    Ref<Sprite> Knob, Flash, Rays, Glow, Ring, Ball, Half_Top, Half_Bottom, Thing, Coin, Sprite_Type, Sprite_Kind;
    Ref<Label> Label_Name, Label_Rare, Label_New, Label_Coin;

    void OnOpen(const GachaShown& shown);
    void OnClickOn() { m_Hurry = true; }
    void OnClickKnob() { m_Turned = true; }
    void OnClickSkip() { m_Skipped = true; }

  private:
    struct Lot {
        int item = 0, rarity = 2, ball = 2;  // the ball may start lower, and rise
        bool is_fresh = false;
        AGENT_ID agent{};
    };
    Routine Play();
    Routine Pay();
    Routine Machine();
    Routine ClearStage();
    Routine Reveal(Lot lot);
    Routine PutAway();
    Routine Celebrate(int rarity, Color light);
    Routine Introduce(AGENT_ID agent);
    Routine Wait(float seconds);
    void Sparkle(int count, Color color, float reach);
    void Blink(float seconds, bool alarm);
    void Hush();

    List<Lot> m_Lots;
    bool m_Hurry = false, m_Turned = false, m_Skipped = false, m_MaySkip = true, m_Alarm = false;
    double m_Opened = 0;  // when the last ball did
    SE_NAME m_PaySound{};
    std::optional<HushedMusic> m_Hushed;  // while somebody new comes
};

// The machine, and then what the player never had before.
Routine ShowDraw(Component& owner, GachaShown shown);

// Everything that came, at one glance. Answers whether to draw again, where one may.
class GachaResult : public Window<bool> {
    COMPONENT(GachaResult, Window<bool>)
    Ref<RowList> List_Items;
    Ref<Label> Label_Bonus;
    Ref<SceneObject> Button_Again, Rays;

    void OnOpen(const GachaShown& shown);
    Routine OnClickItem(int row);
    void OnClickOk() { Answer(false); }
    void OnClickAgain() { Answer(true); }

  private:
    GachaDrawn m_Drawn;
};

}  // namespace zel
