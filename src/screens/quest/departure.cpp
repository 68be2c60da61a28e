#include "screens/quest/departure.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(DepartureShow, Root_Bolts, Bolts, Label_Spent)
PREVIEW(DepartureShow, 3, false)

Routine DepartureShow::Play(int points, bool is_bp) {
    Label_Spent->text = fmt::format("{} -{}", is_bp ? "BP" : "AP", points);
    for (const Ref<Sprite>& bolt : Bolts) {
        bolt->Set(is_bp ? "bp" : "ap");
        bolt->Host().SetActive(false);
    }
    for (int i = 0; i < points && points <= Bolts.Count(); ++i) {
        const Ref<SceneObject> bolt = &Bolts[i]->Host();
        bolt->SetActive(true);
        bolt->SetScale(Vec3{3, 3, 1});
        Tween::Scale(bolt, {1, 1, 1}, 0.12f).SetEase(Ease::InQuad);
        co_await Seconds(0.12f);
        Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_2);
        Tween::Position(Root_Bolts, {0, -14, 0}, 0.04f).Loops(2, LoopType::Yoyo);
        co_await Seconds(0.08f);
    }
    co_await Seconds(0.35f);
    Answer();
}

}  // namespace zel
