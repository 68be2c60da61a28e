/*
 * Runs the rotation of condition icons beside a panel, and the pop-up pictures that remove
 * themselves. Adding and removing icons edits one list; OnFrame() waits for the timer and lets
 * NextIcon() turn to the next page of that list. The rotation starts with the first icon and ends
 * when a removal with is_reset, or Clear(), leaves the list empty.
 */
#include "battle/board/marks.h"

#include "app/frame/timer.h"
#include "battle/board/picture.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "data/defs/enums/atlas.h"
#include "data/defs/params/interface.h"
#include "engine/record/fields.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(BattleIconConditionShowOrder, _WaitTime, (_Sprite_Icons, zel::Count{2}))
FIELDS(BattleIconReference, _BattleIcon)
FIELDS(BattleUISimpleSprite, _Sprite, _Anim_Alpha, _Anim_Scale)

Ptr<Atlas> BattleIconConditionShowOrder::AtlasOf(STATUS_CONDITION_ICON_ATLAS atlas) {
    // A value outside the list, a negative one included, gives no atlas.
    const List<AssetName>& names = Params::UICmn()->StatusIconAtlas;
    const auto place = static_cast<std::size_t>(atlas);
    return place < names.size() ? Atlas::Find(names[place]) : nullptr;
}

// Icons are told apart by name alone. One that is already listed keeps its place and gets only its
// new turns, which are redrawn at once wherever it is on show.
void BattleIconConditionShowOrder::AddIcon(Ptr<Atlas> atlas, const std::string& icon_name, int turn, bool is_reset) {
    const auto at = std::find_if(_IconList.begin(), _IconList.end(),
                                 [&](const IconData& icon) { return icon.IconName == icon_name; });
    if (at != _IconList.end()) {
        if (std::exchange(at->Turn, turn) == turn) return;
        for (const Ref<Sprite>& sprite : _Sprite_Icons)
            if (sprite->sprite == icon_name) SetIcon(sprite, *at);
        return;
    }
    _IconList.insert(_IconList.begin(), {std::move(atlas), icon_name, turn});
    if (is_reset) _OrderIndex = 0, _timer = 0;  // what is shown stays until the next frame turns its page
    if (!IsActive) StartPerform();
}

void BattleIconConditionShowOrder::remove(List<IconData>::iterator at, bool is_reset) {
    if (at == _IconList.end()) return;
    // Without is_reset the places keep their pictures until the page turns; with it they are
    // hidden and filled again from the shortened list.
    _IconList.erase(at);
    if (!is_reset) return;
    ResetIcon();
    _IconList.empty() ? EndPerform() : StartPerform();
}
void BattleIconConditionShowOrder::RemoveIcon(const std::string& icon_name, bool is_reset) {
    remove(std::find_if(_IconList.begin(), _IconList.end(),
                        [&](const IconData& icon) { return icon.IconName == icon_name; }),
           is_reset);
}
void BattleIconConditionShowOrder::Clear() {
    _IconList.clear();
    ResetIcon();
    EndPerform();
}

void BattleIconConditionShowOrder::StartPerform() {
    IsActive = true;
    // NextIcon() returns before setting the timer when the list is empty, so it is set here too.
    Reset();
    NextIcon();
    Host().SetActive(true);
}
void BattleIconConditionShowOrder::EndPerform() {
    IsActive = false;
    Host().SetActive(false);
}
void BattleIconConditionShowOrder::ResetIcon() {
    for (const Ref<Sprite>& sprite : _Sprite_Icons) sprite->Host().SetActive(false);
    _OrderIndex = 0;
    _timer = 0;
}

void BattleIconConditionShowOrder::NextIcon() {
    if (_IconList.empty()) return;
    const int places = _Sprite_Icons.Count();
    // With 5 icons and 2 places the index goes 0, 1, 2 and then back to 0, because 3 * 2 >= 5.
    // Page 2 holds only icon 4, so its second place is hidden.
    if (++_OrderIndex * places >= Count()) _OrderIndex = 0;
    for (int i = 0; i < places; ++i) {
        const int icon = _OrderIndex * places + i;
        _Sprite_Icons[i]->Host().SetActive(icon < Count());
        if (icon < Count()) SetIcon(_IconList[icon], i);
    }
    Reset();
}

void BattleIconConditionShowOrder::SetIcon(const Ref<Sprite>& sprite, const IconData& icon_data) {
    sprite->Set(icon_data.Atlas, icon_data.IconName);
    // The number is optional: a place without a label as its first child shows just the picture.
    const Ref<SceneObject> number = sprite->Host().Child(0);
    const Ref<Label> label = number ? number->Get<Label>() : nullptr;
    if (!label) return;
    number->SetActive(icon_data.Turn >= 1 && !Sys::Battle()->Setting().m_IsHiddenStatusTurn);
    label->text = std::to_string(icon_data.Turn);
    const bool dark = icon_data.IconName == "inochiduku_icon";  // its picture is white
    label->color = dark ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1};
    label->effectColor = dark ? Color{1, 0, 0, 1} : Color{0, 0, 0, 1};
}

void BattleIconConditionShowOrder::OnFrame() {
    // While paused, the timer isn't touched, so the page keeps the time it had left.
    if (IsActive && !IsPause && UniUtil::CheckSubTime(_timer)) NextIcon();
}

// ---------------------------------------------------------------------------------------------------------------------

void BattleUISimpleSprite::StartAction() {
    // Set before the start, so that the end of the fade can't be missed. The fade alone decides
    // how long the object lives.
    _Anim_Alpha->EndCallback = [this] { Host().Destroy(); };
    _Anim_Alpha->StartAnim();
    _Anim_Scale->StartAnim();
}

}  // namespace zel
