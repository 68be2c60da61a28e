// What others do in a battle against a big boss. One line after another slides in and pushes those before it on, until
// they fade; it stays to be read.
//
//   for (const auto& entry : log) News->Tell(entry);
//
// A line has a text, and where its template has room for them a portrait, its age and the mark of the boss. Lists of
// such lines fill theirs with ShowRaidEntry.
#pragma once

#include "engine/base/math.h"
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "net/records/big_boss.h"

namespace zel {

std::string RaidWords(const EntityBigBossBattleLog& entry);
void ShowRaidEntry(SceneObject& line, const EntityBigBossBattleLog& entry);

class RaidNews : public Component {
    COMPONENT(RaidNews, Component)
    Ref<SceneObject> Line;  // copied; it has a panel of its own
    int most = 3;           // at once
    Vec2 step{0, -60};      // from one to the one before it

    void Clear();
    void Tell(const EntityBigBossBattleLog& entry);

  protected:
    void OnFrame() override;

  private:
    struct Shown {
        Ref<SceneObject> line;
        EntityBigBossBattleLog entry;
    };
    void slide(const EntityBigBossBattleLog& entry);

    List<EntityBigBossBattleLog> m_Waiting;
    std::vector<Shown> m_Lines;  // the newest first
    float m_Pause = 0;
};

}  // namespace zel
