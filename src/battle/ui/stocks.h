// Bombs, shells, liquids, rage: what an agent carries along for its arms and skills.
//
//   for (const Stock& stock : StocksOf(pl)) …
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/layout.h"
#include "engine/widget/sprite.h"

namespace zel {

struct PlayerParam;

struct Stock {
    std::string icon;
    int now = 0, most = 0;                         // now -1: nobody counts that
    enum { THINGS, BADGE, FILLS, DRAINS } kind{};  // one by one, or a gauge that is to get full, or that is to last
    int price = 0;                                 // what the next attack takes of it
    int wait = 0;                                  // turns until it is full again
    int step = 0;                                  // that a gauge has reached: written in place of how much there is
    bool operator==(const Stock&) const = default;
};
std::vector<Stock> StocksOf(const PlayerParam& pl);

// On an agent's frame: a picture for each, with how many, and a bar below.
class BattleUIStocks : public Component {
    COMPONENT(BattleUIStocks, Component)
    void Show(const PlayerParam& pl, bool force);

  private:
    void showOne(SceneObject& place, const Stock& stock);

    std::vector<Stock> m_Shown;
    int m_Owner = -1;
    Ref<Grid> Grid_Stocks;
    Ref<SceneObject> Res_Stock;  // copied for each
};

}  // namespace zel
