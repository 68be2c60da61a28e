#include "screens/quest/resume.h"

#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(ResumeWindow, Label_StageName, OnClickGoOn, OnClickDiscard, OnClickHome)

PREVIEW(ResumeWindow, *QuestDef::GetStageData(27))

void ResumeWindow::OnOpen(const QuestStageData& stage) {
    std::string name = QuestDef::GetStageName(stage);
    std::ranges::replace(name, '\n', ' ');
    Label_StageName->text = name + (stage.m_IsEx2Mode ? "\n【VERYHARD】" : stage.m_IsExMode ? "\n【HARD】" : "");
}

}  // namespace zel
