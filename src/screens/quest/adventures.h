// The adventures of agents: each who has joined may have one, and the list tells how far it has come. It answers with
// the event that the player chooses.
//
//   const auto event = co_await Open<AdventuresWindow>(0);       // or the one to begin with
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

struct EntityEventQuest;

class AdventuresWindow : public Window<int> {
    COMPONENT(AdventuresWindow, Window<int>)
    Ref<RowList> List_Adventures;

    void OnOpen(int event_id);
    void OnClickAdventure(int row);

  private:
    struct Adventure {
        Ptr<EntityEventQuest> event;
        int areas = 0, done = 0;  // how many there are, and how many of them were won
        bool IsCleared() const { return done >= areas; }
    };
    std::vector<Adventure> m_Adventures;
};

}  // namespace zel
