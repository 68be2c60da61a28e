// A draw as one sees it: the machine takes the price, shakes and lights up, balls roll out, and each opens in the light
// of its rarity. A touch hurries it on; SKIP leads straight to the list of all.
//
//   co_await Open<GachaShow>(drawn);
//   co_await Open<GachaResult>(drawn);
#pragma once

#include "data/actions/gacha.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class GachaShow : public Window<> {
    COMPONENT(GachaShow, Window<>)
    Ref<SceneObject> Root_Machine, Root_Reveal, Root_Balls, Root_Lamps, Root_Item, Root_Sparks, Hint;
    Ref<Sprite> Knob, Flash, Rays, Glow, Ring, Ball, Half_Top, Half_Bottom, Thing;
    Ref<Label> Label_Name, Label_Rare, Label_New;

    void OnOpen(const GachaDrawn& drawn);
    void OnClickOn() { m_Hurry = true; }
    void OnClickKnob() { m_Turned = true; }
    void OnClickSkip() { Answer(); }

  private:
    struct Lot {
        int item = 0, rarity = 2, ball = 2;  // the ball may start lower, and rise
        bool is_fresh = false;
        AGENT_ID agent{};
    };
    Routine Play();
    Routine Machine();
    Routine Reveal(Lot lot);
    Routine Wait(float seconds);
    void Sparkle(int count, Color color, float reach);
    void Blink(float seconds, bool alarm);

    List<Lot> m_Lots;
    bool m_Hurry = false, m_Turned = false;
};

// Everything that came, at one glance.
class GachaResult : public Window<> {
    COMPONENT(GachaResult, Window<>)
    Ref<RowList> List_Items;
    Ref<Label> Label_Bonus;

    void OnOpen(const GachaDrawn& drawn);
    Routine OnClickItem(int row);
    void OnClickOk() { Answer(); }

  private:
    GachaDrawn m_Drawn;
};

}  // namespace zel
