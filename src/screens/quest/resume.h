// A battle was interrupted: go on, give it up, or leave it for later?
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

struct QuestStageData;

enum class ResumeAnswer { GoOn, Discard, Home };

class ResumeWindow : public Window<ResumeAnswer> {
    COMPONENT(ResumeWindow, Window<ResumeAnswer>)
    Ref<Label> Label_StageName;

    void OnOpen(const QuestStageData& stage);
    void OnClickGoOn() { Answer(ResumeAnswer::GoOn); }
    void OnClickDiscard() { Answer(ResumeAnswer::Discard); }
    void OnClickHome() { Answer(ResumeAnswer::Home); }
};

}  // namespace zel
