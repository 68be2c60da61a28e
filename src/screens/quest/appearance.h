// A big boss comes unasked: how it appears, and whether it is faced at once.
//
//   co_await Open<AppearanceShow>(*boss);
//   const std::optional<FaceAnswer> answer = co_await Open<UnknownWindow>(*boss);   // or SuddenWindow, for known ones
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

enum class ENEMY_ID : int;
struct EntityBigBossData;

// A short scene of its kind. It ends by itself, or when it is skipped.
class AppearanceShow : public Window<> {
    COMPONENT(AppearanceShow, Window<>)
    Ref<Sprite> Face, Rays, Mark;
    Ref<Label> Label_Big;

    void OnOpen(const EntityBigBossData& boss);
    void OnClickSkip();

  private:
    Routine play(ENEMY_ID boss);
    bool m_MaySkip = false, m_IsSkipped = false;
};

class SuddenWindow : public Window<> {
    COMPONENT(SuddenWindow, Window<>)
    Ref<Sprite> Face;
    Ref<Label> Label_Desc;

    void OnOpen(const EntityBigBossData& boss);
    void OnClickMove() { Answer(); }
};

struct FaceAnswer {
    bool flees = false;
    int lv = 0;
};
// One that nobody knows: before the first blow its level can be chosen.
class UnknownWindow : public Window<FaceAnswer> {
    COMPONENT(UnknownWindow, Window<FaceAnswer>)
    Ref<Sprite> Face;
    Ref<Label> Label_Title, Label_Level;
    Ref<SceneObject> Button_Level;

    void OnOpen(const EntityBigBossData& boss);
    void OnClickMove() { Answer({.lv = m_Level}); }
    Routine OnClickFlee();
    Routine OnClickLevel();

  private:
    void choose(int lv);
    int m_First = 0, m_Lowest = 0, m_Level = 0;
};

class LevelWindow : public Window<int> {
    COMPONENT(LevelWindow, Window<int>)
    Ref<RowList> List_Levels;

    void OnOpen(int lowest, int highest, int chosen);
    void OnClickRow(int row);

  private:
    List<int> m_Levels;
    int m_Chosen = 0;
};

}  // namespace zel
