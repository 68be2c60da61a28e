/*
 * Builds a book of parts and chapters from three tables and shows one chapter at a time. OnOpen
 * calls read once, makes a tab of each part and opens the first; OnChangePart and OnClickChapter
 * move m_Part and m_Chapter and then call show. A chapter carries either text, which is shown at
 * once, or the keyword of a help page, which show may have to ask the server for.
 */
#include "screens/windows/help_book.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "data/defs/tables/texts.h"
#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "net/messages/daily.h"
#include "net/records/account.h"
#include "ui/common/ask.h"
#include "ui/common/help_dialog.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(HelpBookWindow, Tab_Part, List_Chapters, Label_Text, Page, OnChangePart, OnClickChapter)
PREVIEW(HelpBookWindow)

static bool IsHeading(const std::string& cell) { return !cell.empty() && cell != "-"; }

// A heading opens a part or a chapter, and tells its first and last row; each row brings a paragraph.
void HelpBookWindow::read() {
    const auto book = LoadTable<Help_Text_Tbl>("Data/Help/Help_Text_Tbl");
    const List<Help_Text_TblRow> rows = book ? book->param : List<Help_Text_TblRow>();
    // Both ends belong to the range and are positions in rows, cut to what exists: of 10 rows, a
    // range from 8 to 12 visits 8 and 9. If right is below left, nothing is visited.
    const auto among = [&](int left, int right, const auto& call) {
        for (int i = std::max(left, 0); i <= std::min(right, rows.Count() - 1); ++i) call(rows[i]);
    };
    for (const Help_Text_TblRow& first : rows) {
        // Rows with an empty cell or "-" belong to a heading above them and are reached through
        // its range.
        if (!IsHeading(first._cat_first)) continue;
        Part part{first._cat_first, {}};
        among(first._first_left, first._first_right, [&](const Help_Text_TblRow& second) {
            if (!IsHeading(second._cat_second)) return;
            Chapter chapter{second._cat_second, "", ""};
            among(second._second_left, second._second_right, [&](const Help_Text_TblRow& row) {
                // A blank line goes between paragraphs, but not before the first.
                chapter.text += (chapter.text.empty() ? "" : "\n\n") + row._text;
            });
            part.chapters.push_back(chapter);
        });
        m_Parts.push_back(part);
    }
    // A table that can't be loaded adds no part, and so no tab.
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
    // OnChangePart indexes m_Parts, so it must not run on an empty book.
    if (!m_Parts.empty()) OnChangePart(0);
}
void HelpBookWindow::OnChangePart(int part) {
    m_Part = static_cast<std::size_t>(part);
    // Back to the first chapter before the list is drawn, as the rows compare their place with
    // m_Chapter to find the lit one.
    m_Chapter = 0;
    List_Chapters->Show(static_cast<int>(m_Parts[m_Part].chapters.size()), [this](SceneObject& row, int i) {
        const auto place = static_cast<std::size_t>(i);
        row.FindBelow("Name")->Get<Label>()->text = m_Parts[m_Part].chapters[place].name;
        row.Get<Sprite>()->Set(place == m_Chapter ? "row_on" : "row");
    });
    show();
}
Routine HelpBookWindow::show() {
    const std::vector<Chapter>& chapters = m_Parts[m_Part].chapters;
    // A copy, because the player may choose another chapter during the wait below; its page is
    // compared with the current one afterwards.
    const Chapter chapter = chapters.empty() ? Chapter() : chapters[m_Chapter];
    Label_Text->text = chapter.text;
    // Hidden first, so the page of the last chapter doesn't stand beside the new one while the
    // server is asked.
    Page->Host().SetActive(false);
    if (chapter.page.empty()) co_return;
    if (!NimbrelDef::GetHelp(chapter.page)) {  // the server knows it
        const JsonReqGetHelp request(List<std::string>{chapter.page});
        const auto answer = co_await Hear<JsonResGetHelp>(*this, request);
        if (!answer) co_return;
        // Kept under its keyword, so that GetHelp finds it below and no later visit has to ask.
        for (const Ptr<EntityHelp>& help : answer->getHelp) Sys::DataStore()->m_HelpMaster[help->keyword] = help;
    }
    const Ptr<EntityHelp> help = NimbrelDef::GetHelp(chapter.page);
    if (!help || m_Parts[m_Part].chapters[m_Chapter].page != chapter.page) co_return;  // the player has gone on
    Page->Host().SetActive(true);
    Page->Apply(*help, "");
}

void HelpBookWindow::OnClickChapter(int row) {
    const auto chosen = static_cast<std::size_t>(row);
    // A tap on the open chapter makes no sound and asks for nothing.
    if (chosen == m_Chapter) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Chapter = chosen;
    // m_Chapter must have changed by now, since the rows are lit by it.
    List_Chapters->Refresh();
    show();
}

}  // namespace zel
