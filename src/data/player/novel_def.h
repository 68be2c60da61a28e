// The stories, by what opens them.
#pragma once

#include "data/defs/tables/texts.h"

namespace zel {

enum class NOVEL_KIND : int;

}  // namespace zel

namespace zel::NovelDef {

// Null when there is none.
const Novel_TblRow* GetNovel(int novel_id);
const Novel_TblRow* GetNovel(NOVEL_KIND kind, int target_id);  // of a stage, an area, an agent …
const Novel_TblRow* GetGroupNovel(const std::string& group, NOVEL_KIND kind, int target_id);
List<const Novel_TblRow*> GetGroupList(const std::string& group);

}  // namespace zel::NovelDef
