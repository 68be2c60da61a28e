// Other players to be measured against: whoever gets further in the tower without an end than one of them has won. It
// answers with the opponent once the player is sure.
//
//   while (const auto opponent = co_await Open<MatchWindow>(matches)) …
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "net/messages/rankings.h"
#include "ui/common/window.h"

namespace zel {

class UICommonButton;

std::string WhyNoMatches(const JsonResMatchEntry& matches);  // empty: they are on
int MatchesLeft(const JsonResMatchEntry& matches);           // today

class MatchWindow : public Window<Ptr<EntityMatchUser>> {
    COMPONENT(MatchWindow, Window<Ptr<EntityMatchUser>>)
    Ref<RowList> List_Opponents;
    Ref<Label> Label_Point, Label_BattleCount, Label_MatchChange, Label_NextMatch, Label_LockTime;
    Ref<UICommonButton> Button_MatchUpdate;

    void OnOpen(Ptr<JsonResMatchEntry> matches);
    Routine OnClickOpponent(int row);
    Routine OnClickMatchUpdate();

  private:
    bool canFight(const EntityMatchUser& opponent) const;
    Ptr<JsonResMatchEntry> m_Matches;
};

}  // namespace zel
