/*
 * Ties the members of the text rows to the record layer, with one FIELDS entry for each row struct
 * of the header.
 */
#include "data/defs/tables/texts.h"

#include "engine/record/fields.h"

namespace zel {

// Same members as the next entry, but each struct needs its own. Keep the names in step with the
// header.
FIELDS(Beginner_Help_TblRow, _name, _path)
FIELDS(TutorialInfo_Help_TblRow, _name, _path)
FIELDS(Help_Text_TblRow, _cat_first, _first_left, _first_right, _cat_second, _second_left, _second_right, _text)
FIELDS(Tips_Text_TblRow, _place, _path, _title, _text)
FIELDS(tutorial_comment_tblRow, _id, _text, _voice)
FIELDS(tutorial_icon_navigation_tblRow, _id, _trace, _icon)
FIELDS(serif_tblRow, _serif_key, _serif_text, _font_size)
FIELDS(Novel_TblRow, _novel_id, _title, _kind, _target_id, _group, _old_group, _chapter, _scenario, _start, _end)
FIELDS(Pv_Master_TblRow, _pv_id, _title, _movie, _banner)
FIELDS(Bg_Master_TblRow, _bg_id, _group, _asset, _asset_after, _atlas, _icon, _default)
FIELDS(MessageDataListRow, id_name, message_body)
FIELDS(MessageTitleDataListRow, id_name, message_title)

}  // namespace zel
