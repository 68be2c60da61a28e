#pragma once

#include "engine/object/service.h"
#include "engine/record/date.h"
#include "engine/record/dictionary.h"

namespace zel {

enum class AGENT_TYPE : int;

struct EntityCampaign;
struct EntityComeback;
struct EntityCustomer;
struct EntityEventQuest;
struct EntityWeeklyTower;

// What the server has told in this run, as far as its own records go by it. The data store is one.
class ServerState {
  public:
    bool m_IsOnline = false;
    Ptr<EntityCustomer> m_Customer;  // null for a player registered in this run
    Ptr<EntityComeback> m_ActiveComeback;
    Dictionary<std::string, Ptr<EntityCampaign>> m_Campaign;     // by code; several of one code with their numbers
    Dictionary<int, Ptr<EntityEventQuest>> m_EventQuest;         // by event
    Dictionary<int, Ptr<EntityWeeklyTower>> m_EventWeeklyTower;  // by day of the week, 0 is Sunday
    Dictionary<int, List<int>> m_QuestEventArea;                 // the areas of each event

    DateTime m_LastCheckFriendCoinStock;

    virtual bool IsUnlockExTower() const = 0;
    virtual bool IsAreaCleared(int area_id) const = 0;
    virtual int GetPromiseEvent(int area_id) const = 0;  // whose stage opens that area; 0 for none
    virtual List<int> GetExTowerAreas(int event_id) const = 0;
    virtual AGENT_TYPE GetExTowerType(int area_id) const = 0;  // of its first stage's enemies

    static ServerState* Get() { return Offered<ServerState>(); }

  protected:
    ~ServerState() = default;
};

}  // namespace zel
