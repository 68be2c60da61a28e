// What can surround an agent, and glow over them, at a glance:
//
//   ./run --template KitFigures --watch
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/figure.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "ui/common/preview.h"
#include "ui/widgets/figure.h"

namespace zel {

// Fills a grid with one figure per variation: first each part, then each trance colour from 1,
// then skining. OnOpen() builds them through add(), which hands back the figure so that the caller
// can switch on the single thing it stands for.
class KitFigures : public Window<> {
    COMPONENT(KitFigures, Window<>)

    void OnOpen() {
        int count = 0;
        const auto add = [&](std::string_view name) {
            constexpr int kColumns = 9, kWidth = 176, kHeight = 224;
            const Ref<SceneObject> place = SceneObject::New(name, &Host());
            // Columns are centred on x 0 and rows run downwards from y 336: with count 10, which
            // is column 1 of row 1, the place is at -528, 112.
            place->SetPosition({static_cast<float>((count % kColumns - kColumns / 2) * kWidth),
                                static_cast<float>(-(count / kColumns) * kHeight) + 1.5f * kHeight, 0});
            const Ref<Label> label = SceneObject::New("Name", place)->Add<Label>();
            label->Host().SetPosition({0, -kHeight / 2 + 12, 0});
            label->text = name;
            label->width = kWidth, label->height = 20, label->fontSize = 16, label->depth = 5;
            const Ref<AgentFigure> figure = SceneObject::New("Figure", place)->Add<AgentFigure>();
            figure->width = 126, figure->height = 189, figure->depth = 2;
            // count moves on only here, after the place was worked out from it, so each cell shows
            // another agent, beginning with 1.
            figure->Show(AGENT_ID{1 + count++});
            return figure;
        };
        for (int part = 0; part < EnumCount<AGENT_TEX_PARTS>(); ++part)
            add(EnumText(AGENT_TEX_PARTS{part}))->SetPart(AGENT_TEX_PARTS{part}, true);
        for (int colour = 1; colour < static_cast<int>(SKILL_TRANCE_COLOR::MAX_NUM); ++colour)
            add(EnumText(SKILL_TRANCE_COLOR{colour}))->SetTrance(true, SKILL_TRANCE_COLOR{colour});
        add("SKINING")->SetSkining(true);
    }
};
FIELDS(KitFigures)
PREVIEW(KitFigures)

}  // namespace zel
