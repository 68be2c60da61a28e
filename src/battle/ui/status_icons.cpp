// The icons of the agents' states.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/turn_states.h"
#include "battle/ui/status.h"
#include "battle/ui/status_parts.h"
#include "battle/ui/stocks.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"

namespace zel {

namespace {

// Keeps the row of state icons on an agent's frame in step with the agent's parameters. A table
// row for an icon reads whether its state is on and with what number; refresh passes that to
// setDispStatusIcon, which adds, changes or removes the entry in m_StatusIcons, and placeIcons
// sorts the objects and shows one page of them. Some callers set an icon directly, with numbers of
// their own. An entry's turn and its number of arrival decide where it stands.
struct Shown {
    bool on;
    int number;  // turns, or a level
};
struct IconRow {
    bool is_level;
    Shown (*of)(const PlayerParam& pl);
};

// Whoever can hold dropmarks leads the others to them.
bool FollowsDropmarks(const PlayerParam& pl) {
    // An agent's own level is asked first. Otherwise a living member with _is_passive_run_star and
    // the level leads it; an agent that has that flag itself is not led by others.
    return pl.IsDropmarkLevel() ||
           (!pl._is_passive_run_star &&
            std::ranges::any_of(Sys::Battle()->Setting().m_MemberPlParams, [](const Ptr<PlayerParam>& m) {
                return m->_is_passive_run_star && !m->IsDie() && m->IsDropmarkLevel();
            }));
}

// By BTL_PL_STATUS_ICON.
constexpr IconRow kRows[] = {
#define STATE_WHILE(icon, shown, number) {false, [](const PlayerParam& pl) -> Shown { return {shown, number}; }},
#define LEVEL_STATE_WHILE(icon, shown, level) {true, [](const PlayerParam& pl) -> Shown { return {shown, level}; }},
#define STATE(icon, field) STATE_WHILE(icon, pl.field > 0, pl.field)
#define LEVEL_STATE(icon, field) LEVEL_STATE_WHILE(icon, pl.field > 0, pl.field)
#define TURN_STATE(icon, reset, state, question) STATE_WHILE(icon, question(pl), pl[state])
#include "data/defs/names/agent_states.inc"
};

}  // namespace

bool CountsTurns(BTL_PL_STATUS_APPEAR_SPRITE word) {
    // The two enums are matched by the text of their names, not by value. A word that no icon
    // shares gives false.
    const std::optional<int> icon = NamesOf(BTL_PL_STATUS_ICON{}).Value(EnumText(word));
    return icon && !kRows[static_cast<std::size_t>(*icon)].is_level;
}

void BattleUIStatusPlayer::Apply(BTL_PL_STATUS_ICON icon) { refresh(icon), ApplyFigure(); }
void BattleUIStatusPlayer::refresh(BTL_PL_STATUS_ICON icon) {
    const IconRow& row = kRows[static_cast<std::size_t>(icon)];
    auto [on, number] = row.of(*m_PlParam);
    if (icon == BTL_PL_STATUS_ICON::SANTA_UP && m_IsSmall) number = (*m_PlParam)[_is_santa_up];
    setDispStatusIcon(icon, on, row.is_level ? 0 : number, row.is_level ? number : 0);
}

// Goes through refresh rather than Apply, so that the figure is applied once, after all icons. An
// icon set directly before, as by SetDispPlStatus, now shows what its row says instead.
void BattleUIStatusPlayer::ApplyAbnormalStIcon() {
    for (int icon = 0; icon < static_cast<int>(BTL_PL_STATUS_ICON::MAX_NUM); ++icon) refresh(BTL_PL_STATUS_ICON{icon});
    if (m_IsSmall) bringLevels();
    ApplyFigure();
    ApplyHappouBarrier(false);
    ApplyHaveItem();
}
// A party's frames have little room: what has a level is seen first, whatever else has come.
void BattleUIStatusPlayer::bringLevels() {
    // Small frames sort by falling number, so a fresh one brings an icon to the front: with a
    // level icon at 3 and others at 4 and 5, it becomes 6 and leads.
    const std::vector<BTL_PL_STATUS_ICON> before = DispStatusIcons();
    for (auto& [icon, shown] : m_StatusIcons)
        if (kRows[static_cast<std::size_t>(icon)].is_level) shown.number = ++m_IconsCome;
    if (DispStatusIcons() != before) placeIcons();
}
void BattleUIStatusPlayer::ApplyHaveItem(bool force) { m_Stocks->Show(*m_PlParam, force); }

// The flag can only add: while the agent's skills are disabled, the icon stays on even when false
// is passed.
void BattleUIStatusPlayer::SetDispSkillLockIcon(bool flag) {
    setDispStatusIcon(BTL_PL_STATUS_ICON::SKILL_LOCK, flag || m_PlParam->IsSkillDisable(), 0);
}

bool BattleUIStatusPlayer::IsDispStatusIcon(BTL_PL_STATUS_ICON icon) const { return m_StatusIcons.contains(icon); }

std::vector<BTL_PL_STATUS_ICON> BattleUIStatusPlayer::DispStatusIcons() const {
    std::vector<BTL_PL_STATUS_ICON> icons;
    for (const auto& [icon, shown] : m_StatusIcons) icons.push_back(icon);
    // Small frames put the latest arrival first, by its number negated. Others go by the battle
    // turn in which an icon came, earliest first, and icons of one turn keep the map's order.
    std::ranges::stable_sort(icons, {}, [&](BTL_PL_STATUS_ICON icon) {
        return m_IsSmall ? -m_StatusIcons.at(icon).number : m_StatusIcons.at(icon).turn;
    });
    return icons;
}
int BattleUIStatusPlayer::TurnsLeft(BTL_PL_STATUS_ICON icon) const {
    return m_BtlSetting->m_IsHiddenStatusTurn ? 0 : m_StatusIcons.at(icon).told[0];
}
void BattleUIStatusPlayer::CopyIcons(Grid& to, int most) const {
    for (const BTL_PL_STATUS_ICON icon : DispStatusIcons())
        if (most-- > 0) Instantiate(m_StatusIcons.at(icon).object, &to.Host())->SetActive(true);
    to.Reposition();
}

void BattleUIStatusPlayer::SetDispPlStatus(BTL_PL_STATUS status, bool flag, int turn) {
    setDispStatusIcon(BattleDef::GetPlStatusToIcon(status), flag, turn);
    if (flag) Sys::Sound()->PlaySE(SE_NAME::BATTLE_BAD_STATUS);
}

// Icons fly in from where the agent is hit, and stand in the order in which they came.
void BattleUIStatusPlayer::setDispStatusIcon(BTL_PL_STATUS_ICON icon, bool disp, int turn, int level) {
    const auto found = m_StatusIcons.find(icon);
    if (!disp) {
        if (found == m_StatusIcons.end()) return;
        found->second.object->Destroy();
        found->second.object->SetActive(false);
        m_StatusIcons.erase(found);
        return placeIcons();
    }
    const bool comes = found == m_StatusIcons.end();
    Icon& shown = m_StatusIcons[icon];
    // Whether turns are hidden belongs to the comparison, so that a change of that setting redraws
    // icons whose numbers are the same.
    const std::array told{turn, level, static_cast<int>(m_BtlSetting->m_IsHiddenStatusTurn)};
    if (!comes && shown.told == told) return;
    if (comes) {
        shown = {Instantiate(m_Res_StatusIcon, &m_Grid_StatusIcon->Host()), m_BtlSetting->m_TurnNum, ++m_IconsCome};
        // Turns to where newcomers stand: the first page on a small frame, else the last. With
        // room for 4 and 5 icons, (5 - 1) / 4 gives page 1, the second. The time starts anew, so
        // that page is shown in full.
        m_IconPage = m_IsSmall ? 0 : (m_StatusIcons.size() - 1) / m_IconRoom, m_IconPageTime = 0;
        placeIcons();
    }
    shown.told = told;
    const UIPlayerConditionParam& look = Params::UICmn()->PlayerConditionParamTb[static_cast<std::size_t>(icon)];
    const Ref<Sprite> sprite = shown.object->GetBelow<Sprite>(true);
    const std::string leveled = fmt::format("{}_{}", look._icon_name, level);
    const Ptr<Atlas> atlas = Atlas::Find(Params::UICmn()->StatusIconAtlas[static_cast<std::size_t>(look._icon_atlas)]);
    // At level 3 a sprite whose name ends in _3 is looked for. If the atlas has it, the picture
    // tells the level and no number is written; if not, the plain picture carries the number.
    const bool has_level = level > 0 && atlas && atlas->GetSprite(leveled);
    sprite->Set(atlas, has_level ? leveled : look._icon_name);
    const Ref<Label> number = shown.object->GetBelow<Label>(true);
    const int value = has_level ? 0 : std::max(turn, level);
    number->Host().SetActive(value > 0 && !m_BtlSetting->m_IsHiddenStatusTurn);
    number->text = std::to_string(value);
    if (!comes) return;
    if (const Ref<AnimCurveOfs> fly = shown.object->GetBelow<AnimCurveOfs>(true)) {
        const Vec3 from = sprite->Host().Parent()->ToLocal(m_TransHeal->WorldPosition());
        fly->_Ofs_X = from.x, fly->_Ofs_Y = from.y;
        fly->StartAnim();
    }
}

void BattleUIStatusPlayer::placeIcons() {
    const std::vector<BTL_PL_STATUS_ICON> icons = DispStatusIcons();
    // Wraps round both when icons have gone and when turnIconPages has counted past the end: with
    // room for 4 and 5 icons, page 2 gives 8 >= 5 and becomes 0.
    if (m_IconPage * m_IconRoom >= icons.size()) m_IconPage = 0;
    for (std::size_t i = 0; i < icons.size(); ++i) {
        const Ref<SceneObject>& icon = m_StatusIcons[icons[i]].object;
        icon->SetAsLastSibling();
        icon->SetActive(i / m_IconRoom == m_IconPage);
    }
    m_Grid_StatusIcon->Reposition();
}

void BattleUIStatusPlayer::turnIconPages() {
    constexpr float kRead = 2.5f;
    // The time runs only while there are more icons than fit on a page, since the second condition
    // isn't reached otherwise.
    if (m_StatusIcons.size() <= m_IconRoom || (m_IconPageTime += Clock::Delta()) < kRead) return;
    m_IconPageTime = 0;
    ++m_IconPage;
    placeIcons();
}

}  // namespace zel
