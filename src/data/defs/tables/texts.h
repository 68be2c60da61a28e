// Help, tips, tutorial, character lines, stories and films.
#pragma once

#include "engine/record/table.h"

namespace zel {

// Strings start empty without an initializer, unlike the numbers in other rows, which need their =
// 0.
struct Beginner_Help_TblRow {
    RECORD(Beginner_Help_TblRow)
    std::string _name, _path;
};
struct Beginner_Help_Tbl : FlatTable<Beginner_Help_TblRow> {
    using Param = Beginner_Help_TblRow;
};

// The same two strings as Beginner_Help_TblRow, yet a separate type: a row of one table cannot be
// put into the other by mistake, and a column can be added to one alone.
struct TutorialInfo_Help_TblRow {
    RECORD(TutorialInfo_Help_TblRow)
    std::string _name, _path;
};
struct TutorialInfo_Help_Tbl : FlatTable<TutorialInfo_Help_TblRow> {
    using Param = TutorialInfo_Help_TblRow;
};

// Two levels, each with a text and a left and right number, and then the text itself. The order
// matches the FIELDS list, which is why strings and numbers alternate.
struct Help_Text_TblRow {
    RECORD(Help_Text_TblRow)
    std::string _cat_first;
    int _first_left = 0, _first_right = 0;
    std::string _cat_second;
    int _second_left = 0, _second_right = 0;
    std::string _text;
};
struct Help_Text_Tbl : FlatTable<Help_Text_TblRow> {
    using Param = Help_Text_TblRow;
};

struct Tips_Text_TblRow {
    RECORD(Tips_Text_TblRow)
    int _place = 0;
    std::string _path, _title, _text;
};
struct Tips_Text_Tbl : FlatTable<Tips_Text_TblRow> {
    using Param = Tips_Text_TblRow;
};

struct tutorial_comment_tblRow {
    RECORD(tutorial_comment_tblRow)
    int _id = 0;
    std::string _text, _voice;
};
struct tutorial_comment_tbl : FlatTable<tutorial_comment_tblRow> {
    using Param = tutorial_comment_tblRow;
};

struct tutorial_icon_navigation_tblRow {
    RECORD(tutorial_icon_navigation_tblRow)
    int _id = 0;
    std::string _trace;
    // A list, so a row can have no icon at all; check for that before taking the first.
    List<int> _icon;
};
struct tutorial_icon_navigation_tbl : FlatTable<tutorial_icon_navigation_tblRow> {
    using Param = tutorial_icon_navigation_tblRow;
};

// The row does not make _serif_key unique, so a lookup has to settle which of two equal keys wins.
struct serif_tblRow {
    RECORD(serif_tblRow)
    std::string _serif_key, _serif_text;
    // 0 is the starting value, so code that draws the text has to be ready for a size of 0.
    int _font_size = 0;
};
struct serif_tbl : FlatTable<serif_tblRow> {
    using Param = serif_tblRow;
};

// _group and _old_group are text, while _kind and _target_id are numbers.
struct Novel_TblRow {
    RECORD(Novel_TblRow)
    int _novel_id = 0;
    std::string _title;
    int _kind = 0, _target_id = 0;
    std::string _group, _old_group, _chapter, _scenario, _start, _end;
};
struct Novel_Tbl : SheetTable<Novel_TblRow> {
    using Param = Novel_TblRow;
};

struct Pv_Master_TblRow {
    RECORD(Pv_Master_TblRow)
    int _pv_id = 0;
    std::string _title, _movie, _banner;
};
struct Pv_Master_Tbl : FlatTable<Pv_Master_TblRow> {
    using Param = Pv_Master_TblRow;
};

struct Bg_Master_TblRow {
    RECORD(Bg_Master_TblRow)
    int _bg_id = 0;
    std::string _group, _asset, _asset_after;
    int _atlas = 0;
    std::string _icon;
    // An int used without a bool's guarantee: values other than 0 and 1 fit too. The plain word
    // default is a C++ keyword and could not name a member.
    int _default = 0;
};
struct Bg_Master_Tbl : FlatTable<Bg_Master_TblRow> {
    using Param = Bg_Master_TblRow;
};

struct MessageDataListRow {
    RECORD(MessageDataListRow)
    std::string id_name, message_body;
};
struct MessageDataList : FlatTable<MessageDataListRow> {
    using Param = MessageDataListRow;
};

// Shares id_name with MessageDataListRow, but a title and a body are in separate tables, so either
// can exist without the other.
struct MessageTitleDataListRow {
    RECORD(MessageTitleDataListRow)
    std::string id_name, message_title;
};
struct MessageTitleDataList : FlatTable<MessageTitleDataListRow> {
    using Param = MessageTitleDataListRow;
};

}  // namespace zel
