// The help book: what there is to know, by chapters, and pages with pictures to read again.
//
//   co_await Open<HelpBookWindow>();
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class CmnUIHelpView;

class HelpBookWindow : public Window<> {
    COMPONENT(HelpBookWindow, Window<>)
    Ref<TabRow> Tab_Part;
    Ref<RowList> List_Chapters;
    Ref<Label> Label_Text;
    Ref<CmnUIHelpView> Page;

    void OnOpen();
    void OnChangePart(int part);
    void OnClickChapter(int row);

  private:
    struct Chapter {
        std::string name, text, page;  // or a page of the help, by its keyword
    };
    struct Part {
        std::string name;
        std::vector<Chapter> chapters;
    };
    void read();
    Routine show();

    std::vector<Part> m_Parts;
    std::size_t m_Part = 0, m_Chapter = 0;
};

}  // namespace zel
