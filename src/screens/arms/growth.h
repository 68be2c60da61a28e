// An arm grows: by polish, by a second one of its kind, or by the brand of its type. Camp cats grow by a second cat.
//
//   co_await Open<GrowArmsWindow>(item->_idx);
#pragma once

#include "data/actions/arms.h"
#include "data/actions/cats.h"
#include "screens/arms/feed.h"
#include "ui/common/window.h"

namespace zel {

class GrowthCard;
class TabRow;
class ThingTile;

class GrowArmsWindow : public Window<> {
    COMPONENT(GrowArmsWindow, Window<>)
    Ref<ThingTile> Tile;
    Ref<GrowthCard> Card;
    Ref<TabRow> Tab_Way;
    Ref<FeedPanel> Panel_Feed;
    Ref<EvolvePanel> Panel_Evolve;
    Ref<SceneObject> Note_Special;  // why the usual polish isn't among the food

    void OnOpen(int item);
    Routine OnClickTile();  // all about it, with its marks
    Routine OnClickOrder();
    void OnChangeWay(int way);
    void OnClickCopy(int row);
    Routine OnHoldCopy(int row);
    Routine OnClickGrow();
    Routine OnClickEvolve();

  private:
    enum Way { Polish, Copy, Brand };
    Ptr<ArmsInventory> Arms() const;
    void ShowTile();
    void ShowEvolution();
    void ShowCard(const ArmsGrowth& growth);

    int m_Item = 0, m_Copy = 0;
    Way m_Way = Polish;
    std::optional<StrengthenArms> m_Strengthen;
    List<Ptr<ArmsInventory>> m_Copies;
};

class EvolveCatWindow : public Window<> {
    COMPONENT(EvolveCatWindow, Window<>)
    Ref<ThingTile> Tile;
    Ref<GrowthCard> Card;
    Ref<EvolvePanel> Panel_Evolve;

    void OnOpen(int cat);
    Routine OnClickTile();
    Routine OnClickOrder();
    void OnClickCopy(int row);
    Routine OnHoldCopy(int row);
    Routine OnClickEvolve();

  private:
    void ShowTile();
    void Show();
    int m_Cat = 0, m_Copy = 0;
    List<Ptr<CampCatInventory>> m_Copies;
};

}  // namespace zel
