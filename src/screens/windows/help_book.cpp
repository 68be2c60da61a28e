#include "screens/windows/help_book.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "data/defs/tables/texts.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "ui/common/help_dialog.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(HelpBookWindow, Tab_Part, List_Chapters, Label_Text, OnChangePart, OnClickChapter)
PREVIEW(HelpBookWindow)

static bool IsHeading(const std::string& cell) { return !cell.empty() && cell != "-"; }

// A heading opens a part or a chapter, and tells its first and last row; each row brings a paragraph.
void HelpBookWindow::read() {
    const auto book = LoadTable<Help_Text_Tbl>("Data/Help/Help_Text_Tbl");
    const List<Help_Text_TblRow> rows = book ? book->param : List<Help_Text_TblRow>();
    const auto among = [&](int left, int right, const auto& call) {
        for (int i = std::max(left, 0); i <= std::min(right, rows.Count() - 1); ++i) call(rows[i]);
    };
    for (const Help_Text_TblRow& first : rows) {
        if (!IsHeading(first._cat_first)) continue;
        Part part{first._cat_first, {}};
        among(first._first_left, first._first_right, [&](const Help_Text_TblRow& second) {
            if (!IsHeading(second._cat_second)) return;
            Chapter chapter{second._cat_second, "", ""};
            among(second._second_left, second._second_right, [&](const Help_Text_TblRow& row) {
                chapter.text += (chapter.text.empty() ? "" : "\n\n") + row._text;
            });
            part.chapters.push_back(chapter);
        });
        m_Parts.push_back(part);
    }
    const auto add_pages = [this](const char* name, const auto& pages) {
        if (!pages) return;
        Part part{name, {}};
        for (const auto& page : pages->param) part.chapters.push_back({page._name, "", page._path});
        m_Parts.push_back(part);
    };
    add_pages("はじめに", LoadTable<Beginner_Help_Tbl>("Data/Help/Beginner_Help_Tbl"));
    add_pages("ふりかえり", LoadTable<TutorialInfo_Help_Tbl>("Data/Help/Tutorial_Info_Help_Tbl"));
}

void HelpBookWindow::OnOpen() {
    read();
    List<std::string> names;
    for (const Part& part : m_Parts) names.push_back(part.name);
    Tab_Part->SetTabs(names);
    if (!m_Parts.empty()) OnChangePart(0);
}
void HelpBookWindow::OnChangePart(int part) {
    m_Part = static_cast<std::size_t>(part);
    m_Chapter = 0;
    List_Chapters->Show(static_cast<int>(m_Parts[m_Part].chapters.size()), [this](SceneObject& row, int i) {
        const auto place = static_cast<std::size_t>(i);
        row.FindBelow("Name")->Get<Label>()->text = m_Parts[m_Part].chapters[place].name;
        row.Get<Sprite>()->Set(place == m_Chapter ? "row_on" : "row");
    });
    show();
}
void HelpBookWindow::show() {
    const std::vector<Chapter>& chapters = m_Parts[m_Part].chapters;
    Label_Text->text = chapters.empty()                    ? ""
                       : !chapters[m_Chapter].page.empty() ? "読みたいページを選んでください"
                                                           : chapters[m_Chapter].text;
}

Routine HelpBookWindow::OnClickChapter(int row) {
    const auto chosen = static_cast<std::size_t>(row);
    const std::string page = m_Parts[m_Part].chapters[chosen].page;
    if (chosen == m_Chapter && page.empty()) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Chapter = chosen;
    List_Chapters->Refresh();
    show();
    const List<std::string> pages{page};
    if (!page.empty()) co_await ShowHelp(*this, pages);
}

}  // namespace zel
