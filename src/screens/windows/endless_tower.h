// The tower without an end, which is about how far one gets: beside the way in stand those around the player, the best
// of all, and the player's own runs. Whoever is tapped shows with which agent that was. It answers when the player goes
// in.
#pragma once

#include "screens/windows/ranking.h"

namespace zel {

class EndlessTowerWindow : public Window<> {
    COMPONENT(EndlessTowerWindow, Window<>)
    enum Page { Around, Top, Own, PageCount };
    Ref<RowList> List_Ranks;
    Ref<Label> Label_Cost;
    Ref<SceneObject> Button_Stream, Button_Share;  // the own best is shared

    void OnOpen(int ap);
    void OnChangePage(int page);
    Routine OnClickRank(int row);
    void OnClickGo() { Answer(); }
    void OnClickStream();  // shows one's run to others

  private:
    struct Run : Ranked {
        std::string id;
    };
    Routine fetch(Page page);
    void take(Page page);
    void show();

    Page m_Page = Around;
    bool m_IsAsked[PageCount] = {}, m_IsKnown[PageCount] = {};
    List<Run> m_Runs[PageCount];
};

}  // namespace zel
