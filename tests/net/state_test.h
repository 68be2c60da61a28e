// What the server has told, as a test wants it, and a clock of the server's to turn.
#pragma once

#include "../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "engine/object/service.h"
#include "engine/object/world.h"
#include "net/records/server_state.h"

namespace zel {

// Takes the server's place: answers questions about towers, areas and promised events from plain
// fields that a test fills in. The fixture makes a fresh state beside a SysApp before each test
// and clears the world afterwards. The fields have to be filled before the code under test asks
// for them.
enum class AGENT_TYPE : int;

class FakeState : public Component, public ServerState {
    COMPONENT(FakeState, Component)
    bool hasExTower = false;
    List<int> cleared;
    Dictionary<int, int> promised;                 // event by area
    Dictionary<int, List<AGENT_TYPE>> towerTypes;  // by event; its areas are 1, 2, 3 …

    bool IsUnlockExTower() const override { return hasExTower; }
    bool IsAreaCleared(int area_id) const override { return cleared.Contains(area_id); }
    int GetPromiseEvent(int area_id) const override { return promised.Get(area_id); }
    List<int> GetExTowerAreas(int event_id) const override {
        List<int> areas;
        for (std::size_t i = 1; i <= towerTypes.Get(event_id).size(); ++i) areas.push_back(static_cast<int>(i));
        return areas;
    }
    AGENT_TYPE GetExTowerType(int area_id) const override {
        // Areas count from 1, hence the minus one. The first event told is the one looked into, so
        // there must be one, with at least area_id types.
        return towerTypes.begin()->second[static_cast<std::size_t>(area_id) - 1];
    }
};

class StateTest : public PlayerFolderTest {
  protected:
    void SetUp() override {
        const Ref<SceneObject> services = SceneObject::New("Services");
        services->Add<SysApp>();
        state = services->Add<FakeState>();
        detail::Hold(state.GetObject());
    }
    void TearDown() override { World::Clear(); }

    Ref<FakeState> state;
};

}  // namespace zel
