// What all screens show in the same way. Their looks are the parts in assets/Prefab/UI/Parts.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/widgets/tabs.h"

namespace zel {

// {"item": …}: a picture in the frame of its rarity, with how many.
class ItemIcon : public Component {
    COMPONENT(ItemIcon, Component)
    Ref<Sprite> Picture;
    Ref<Label> Number;

    void Show(std::string_view sprite, int rarity, const std::string& number = "");
    void Show(int item, int rarity, int number) { Show(std::to_string(item), rarity, fmt::format("×{}", number)); }
};

// {"price": …}
class PriceTag : public Component {
    COMPONENT(PriceTag, Component)
    Ref<Sprite> Icon;
    Ref<Label> Label_Price;

    // The currency is a sprite: gold, gem, ap. What one can't pay is red.
    void Show(int price, std::string_view currency = "gold", bool affordable = true);
};

// {"stars": …}
class StarRow : public Component {
    COMPONENT(StarRow, Component)
    int most = 5, shining = 0;
    float size = 28;

    void Show(int stars, int outOf = 0);  // 0: only those that shine

  protected:
    void OnCreate() override;
};

// {"dots": …}
class PageDots : public Component {
    COMPONENT(PageDots, Component)
    int count = 0;

    void Show(int page, int pages);  // may be called in every frame

  protected:
    void OnCreate() override { Show(0, count); }

  private:
    int m_Page = -1;
};

// {"tabs": ["武器", "防具"], "click": "OnClickTab"}; the handler gets the page's number, from 0.
class TabRow : public UITab {
    COMPONENT(TabRow, UITab)
    List<std::string> tabs;
    float gap = 6;
    HandlerList onChange;

    void SetTabs(const List<std::string>& names);

  protected:
    void OnCreate() override;
};

}  // namespace zel
