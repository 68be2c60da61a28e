/*
 * Draws small repeated or composed pieces: item slots, prices, rows of stars, page dots and tabs.
 * Stars and dots share ShowMarks(), which reuses the host's children as marks and is told the
 * sprite for each position; the tab row clones a template child instead.
 */
#include "ui/widgets/tiles.h"

#include "app/util/numbers.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(ItemIcon, Picture, Number)
FIELDS(PriceTag, Icon, Label_Price)
FIELDS(StarRow, most, shining, size)
FIELDS(PageDots, count)
FIELDS(TabRow, tabs, gap, onChange)

// As many pictures side by side as asked for, about the object's place.
static void ShowMarks(SceneObject& host, int count, float size, float step,
                      const std::function<const char*(int)>& spriteOf) {
    constexpr int kMost = 100;  // more are nobody's to count: something is damaged
    count = std::min(count, kMost);
    // Runs over old marks as well: with five children and a count of 3, the last two are switched
    // off and kept for later.
    for (int i = 0; i < std::max(count, host.ChildCount()); ++i) {
        Ref<SceneObject> mark = host.Child(i);
        if (!mark) {
            mark = SceneObject::New("Mark", &host);
            const Ref<Sprite> sprite = mark->Add<Sprite>();
            sprite->atlas = Atlas::Find("Common");
            sprite->width = sprite->height = static_cast<int>(size);
            sprite->depth = 6;
        }
        mark->SetActive(i < count);
        if (i >= count) continue;
        mark->Get<Sprite>()->Set(spriteOf(i));
        // Centred on the host: four marks with a step of 34 stand at -51, -17, 17 and 51.
        mark->SetPosition({(static_cast<float>(i) - static_cast<float>(count - 1) / 2) * step, 0, 0});
    }
}

void ItemIcon::Show(std::string_view sprite, int rarity, const std::string& number) {
    Picture->Set(sprite);
    Number->text = number;
    // Rarity 0 uses "slot_1" and rarity 9 "slot_5".
    if (const Ref<Sprite> frame = Get<Sprite>()) frame->Set(fmt::format("slot_{}", std::clamp(rarity, 1, 5)));
}

void PriceTag::Show(int price, std::string_view currency, bool affordable) {
    Icon->Set(currency);
    Label_Price->text = UniUtil::Get3ketaFormatStr(price);
    Label_Price->color = affordable ? Color{1, 1, 1, Label_Price->color.a} : Color::Hex(0xff9a8a);
}

void StarRow::OnCreate() {
    if (shining > 0) Show(shining, most);
}
void StarRow::Show(int stars, int outOf) {
    shining = stars;
    // With more stars than outOf the row grows, so none is cut off below the limit of marks.
    ShowMarks(Host(), std::max(stars, outOf), size, size * 0.86f,
              [stars](int i) { return i < stars ? "star" : "star_off"; });
}

void PageDots::Show(int page, int pages) {
    // The page is stored even on the early return, which happens only when neither page nor count
    // has changed.
    if (std::exchange(m_Page, page) == page && count == pages) return;
    count = pages;
    ShowMarks(Host(), pages, 24, 34, [page](int i) { return i == page ? "dot_on" : "dot_off"; });
}

void TabRow::OnCreate() {
    if (!tabs.empty()) SetTabs(tabs);
    OnChange = Bound(this, [this] { onChange.Run(Host(), SelectedIdx); });
}
void TabRow::SetTabs(const List<std::string>& names) {
    const Ref<SceneObject> original = Host().FindChild("Tab");
    for (const Ref<UITabButton>& old : Tab_Buttons) old->Host().Destroy();
    Tab_Buttons.clear();
    for (int i = 0; i < names.Count(); ++i) {
        const Ref<SceneObject> made = Instantiate(original, &Host());
        made->SetName(fmt::format("Tab{}", i));
        const auto width = static_cast<float>(made->Get<Widget>()->width) + gap;
        // Three tabs 100 wide with a gap of 10 stand at -110, 0 and 110.
        made->SetPosition({(static_cast<float>(i) - static_cast<float>(names.Count() - 1) / 2) * width, 0, 0});
        made->SetActive(true);
        const Ref<UITabButton> button = made->Get<UITabButton>();
        // Index equals the position here, so SelectedIdx can serve as an index into the names.
        button->Index = i;
        button->SetLabel(names[i]);
        Tab_Buttons.push_back(button);
    }
    SetSelect(0);
}

}  // namespace zel
