#include "battle/model/grid_map.h"

#include "app/util/objects.h"
#include "battle/model/hub.h"
#include "data/defs/battle_def.h"
#include "data/defs/params.h"
#include "data/defs/params/interface.h"
#include "engine/base/text.h"
#include "engine/motion/sprite_frames.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleGridMap, m_IconWidth, m_IconHeight, m_StartX, m_StartY, (m_ParentTransforms, Count(5)), m_ParentTrap,
       m_ParentSurvive, m_TrapIcon)

bool BattleMapInfo::IsAbnormalTrap() const {
    return BattleDef::IsAbnormalTrap(m_Status) || BattleDef::IsAbnormalTrap(m_RectStatus);
}

namespace {

constexpr int kSize = BattleGridMap::kSize;
constexpr const char *RES_TRAP_LINE_PATH = "Prefab/Battle/LineTrap/", *RES_TRAP_RECT_PATH = "Prefab/Battle/RectTrap/";

template <class E>
std::string TemplateName(const char* folder, E status) {
    return folder + ("Res_" + Lower(EnumText(status)));
}

Ref<Widget> MakeFrom(std::string_view path, Ref<SceneObject> parent, Vec2 place) {
    const Ref<SceneObject> source = FindTemplate(path);
    if (!source) return nullptr;
    const Ref<SceneObject> mark = Instantiate(source, parent);
    mark->SetPosition({place.x, place.y, 0});
    mark->SetActive(true);
    return mark->Get<Widget>();
}

// Statuses without a template of their own share a plain one over their cells; they reach to the right and down
// from the place.
Ref<Widget> MakePlain(const char* folder, Ref<SceneObject> parent, Vec2 place, Vec2 cell, Vec2 cells) {
    const Ref<Widget> mark = MakeFrom(folder + std::string("Res"), parent, place);
    if (!mark) return nullptr;
    mark->width = static_cast<int>(cell.x * cells.x);
    mark->height = static_cast<int>(cell.y * cells.y);
    mark->pivot = {0.5f / cells.x, 1 - 0.5f / cells.y};
    return mark;
}

// The first line with a status; there is never more than one mark in each direction.
BattleMapLineInfo* FirstMarked(std::array<BattleMapLineInfo, kSize>& lines) {
    const auto it = std::find_if(lines.begin(), lines.end(), [](const BattleMapLineInfo& line) {
        return line.m_Status != BTL_MAP_LINE_STATUS::NORMAL;
    });
    return it == lines.end() ? nullptr : &*it;
}

template <class T, class Value>
List<Value> Distinct(const List<T*>& from, Value T::*value) {
    List<Value> found;
    for (const T* each : from)
        if (!found.Contains(each->*value)) found.push_back(each->*value);
    return found;
}

}  // namespace

void BattleGridMap::OnCreate() {
    for (int row = 0; row < kSize; ++row) {
        for (int col = 0; col < kSize; ++col) At(row, col).m_Row = row, At(row, col).m_Col = col;
        m_MapRows[static_cast<std::size_t>(row)].m_Row = m_MapCols[static_cast<std::size_t>(row)].m_Row = row;
    }
    updatePos();
}

void BattleGridMap::updatePos() {
    const auto x = [&](int col) { return m_StartX + m_IconWidth * static_cast<float>(col); };
    const auto y = [&](int row) { return m_StartY - m_IconHeight * static_cast<float>(row); };
    for (auto& row : m_MapInfos)
        for (BattleMapInfo& cell : row) {
            cell.m_Pos = {x(cell.m_Col), y(cell.m_Row)};
            if (cell.m_IsSet && cell.m_Icon) cell.m_Icon->SetPos(cell.m_Pos, false);
        }
    for (BattleMapLineInfo& line : m_MapRows) line.m_Pos = {0, y(line.m_Row)};
    for (BattleMapLineInfo& line : m_MapCols) line.m_Pos = {x(line.m_Row), m_StartY};
}

int BattleGridMap::GetFreeBottomRow(int col) const {
    for (int row = kSize - 1; row >= 0; --row)
        if (m_MapInfos.at(static_cast<std::size_t>(row)).at(static_cast<std::size_t>(col)).IsFree()) return row;
    return -1;
}

int BattleGridMap::GetRow(float y) const {
    const int row = std::abs(static_cast<int>(m_StartY - y)) / static_cast<int>(m_IconHeight);
    return row > kSize - 1 ? -2 : row;
}

// ---- Marks ----------------------------------------------------------------------------------------------------------

Ref<Sprite> BattleGridMap::makeMark(const BattleMapInfo& cell, Ref<SceneObject> parent, const UIMapStatusParam& look) {
    const Ref<Sprite> mark = Instantiate(m_TrapIcon, parent);
    mark->Host().SetPosition({cell.m_Pos.x, cell.m_Pos.y, 0});
    mark->Host().SetActive(true);
    mark->Set(Atlas::Find(Params::UICmn()->KindIconAtlas[static_cast<std::size_t>(look._icon_atlas)]), look._icon_name);
    if (const Ref<SpriteAnimation> frames = mark->Get<SpriteAnimation>()) {
        std::string prefix = look._icon_name;
        for (const char* first : {"_01", "_1"})
            if (const auto at = prefix.find(first); at != std::string::npos)
                prefix.replace(at, std::strlen(first), "_");
        frames->prefix = prefix;
    }
    return mark;
}

void BattleGridMap::ApplyTrapIcon() {
    m_TrapIconList.clear();
    m_TrapLineList.clear();
    m_TrapRectList.clear();
    if (m_ParentTrap) NimbrelUtil::DestroyChildObject(*m_ParentTrap);
    const UICmnParam& looks = *Params::UICmn();
    const Vec2 cell{m_IconWidth, m_IconHeight};

    for (auto& row : m_MapInfos)
        for (BattleMapInfo& at : row) {
            at.m_Sprite_Trap = nullptr;
            if (at.m_Status == BTL_MAP_STATUS::NORMAL) continue;
            at.m_Sprite_Trap =
                makeMark(at, m_ParentTrap, looks.MapStatusParamTbl[static_cast<std::size_t>(at.m_Status)]);
            m_TrapIconList.push_back(at.m_Sprite_Trap);
        }

    for (auto* lines : {&m_MapRows, &m_MapCols})
        for (BattleMapLineInfo& line : *lines) line.m_Widget_Trap = nullptr;
    if (BattleMapLineInfo* line = FirstMarked(m_MapRows)) {
        int count = 0;  // neighbours of the same status share a wider mark
        for (int row = line->m_Row; row < kSize && m_MapRows[static_cast<std::size_t>(row)].m_Status == line->m_Status;
             ++row)
            ++count;
        const std::string name = TemplateName(RES_TRAP_LINE_PATH, line->m_Status);
        line->m_Widget_Trap = MakeFrom(name + "_" + std::to_string(count), m_ParentTrap, line->m_Pos);
        if (!line->m_Widget_Trap) line->m_Widget_Trap = MakeFrom(name, m_ParentTrap, line->m_Pos);
        if (!line->m_Widget_Trap)
            line->m_Widget_Trap = MakePlain(RES_TRAP_LINE_PATH, m_ParentTrap, {m_StartX, line->m_Pos.y}, cell,
                                            {kSize, static_cast<float>(count)});
        if (line->m_Widget_Trap) m_TrapLineList.push_back(line->m_Widget_Trap);
    }
    if (BattleMapLineInfo* line = FirstMarked(m_MapCols)) {
        line->m_Widget_Trap = MakeFrom(TemplateName(RES_TRAP_LINE_PATH, line->m_Status), m_ParentTrap, line->m_Pos);
        if (!line->m_Widget_Trap)  // it is turned below
            line->m_Widget_Trap =
                MakePlain(RES_TRAP_LINE_PATH, m_ParentTrap, line->m_Pos, {cell.y, cell.x}, {kSize, 1});
        if (line->m_Widget_Trap) {
            line->m_Widget_Trap->Host().SetScale({1, -1, 1});
            line->m_Widget_Trap->Host().SetRotation({0, 0, -90});
            m_TrapLineList.push_back(line->m_Widget_Trap);
        }
    }

    for (BattleMapInfo* root : m_MapRectTraps) {
        root->m_Widget_RectTrap = nullptr;
        if (root->m_RectStatus == BTL_MAP_RECT_STATUS::NORMAL) continue;
        root->m_Widget_RectTrap =
            MakeFrom(TemplateName(RES_TRAP_RECT_PATH, root->m_RectStatus), m_ParentTrap, root->m_Pos);
        if (!root->m_Widget_RectTrap)
            root->m_Widget_RectTrap =
                MakePlain(RES_TRAP_RECT_PATH, m_ParentTrap, root->m_Pos, cell,
                          {static_cast<float>(root->m_RectChildCol + 1), static_cast<float>(root->m_RectChildRow + 1)});
        if (root->m_Widget_RectTrap) m_TrapRectList.push_back(root->m_Widget_RectTrap);
    }
}

void BattleGridMap::ApplySurviveIcon() {
    for (auto& row : m_MapInfos)
        for (BattleMapInfo& cell : row) {
            if (cell.HasSurvive()) {
                if (cell.m_Sprite_Survive) continue;
                cell.m_Sprite_Survive =
                    makeMark(cell, m_ParentSurvive,
                             Params::UICmn()->MapSurviveParamTbl[static_cast<std::size_t>(cell.m_SurviveType)]);
                m_SurviveIconList.push_back(cell.m_Sprite_Survive);
                continue;
            }
            if (cell.m_SurviveType == BTL_SURVIVE_TYPE::DELETE) {
                if (cell.m_Sprite_Survive) {
                    m_SurviveIconList.Remove(cell.m_Sprite_Survive);
                    cell.m_Sprite_Survive->Host().Destroy();
                }
                cell.m_SurviveValue = 0;
                cell.m_SurviveType = BTL_SURVIVE_TYPE::NONE;
            }
            cell.m_Sprite_Survive = nullptr;
        }
}

List<Ref<Widget>> BattleGridMap::GetTrapList() const {
    List<Ref<Widget>> all;
    for (const Ref<Sprite>& mark : m_TrapIconList) all.push_back(mark);
    all.insert(all.end(), m_TrapLineList.begin(), m_TrapLineList.end());
    all.insert(all.end(), m_TrapRectList.begin(), m_TrapRectList.end());
    for (const Ref<Sprite>& mark : m_SurviveIconList) all.push_back(mark);
    return all;
}

void BattleGridMap::SetTrapNeutral(bool flag) {
    const float shade = flag ? 0.6f : 1;
    for (const Ref<Widget>& mark : GetTrapList())
        if (mark) mark->color = {shade, shade, shade, 1};
}

// ---- Rectangles -----------------------------------------------------------------------------------------------------

bool BattleGridMap::ValidRectChange(int row, int col, int row_num, int col_num) {
    for (int r = row; r <= row + row_num; ++r)
        for (int c = col; c <= col + col_num; ++c)
            if (At(r, c).m_RectStatus != BTL_MAP_RECT_STATUS::NORMAL) return false;
    return true;
}

void BattleGridMap::SetRectChange(int row, int col, int row_num, int col_num, BTL_MAP_RECT_STATUS status,
                                  int rest_turn) {
    BattleMapInfo& root = At(row, col);
    root.m_IsRectRoot = true;
    root.m_RectChildRow = row_num;
    root.m_RectChildCol = col_num;
    for (int r = row; r <= row + row_num; ++r)
        for (int c = col; c <= col + col_num; ++c) At(r, c).m_RectStatus = status, At(r, c).m_RectRestTurn = rest_turn;
    m_MapRectTraps.push_back(&root);
}

void BattleGridMap::ResetRectChange(int row, int col) {
    BattleMapInfo& root = At(row, col);
    for (int r = row; r <= row + root.m_RectChildRow; ++r)
        for (int c = col; c <= col + root.m_RectChildCol; ++c)
            At(r, c).m_RectStatus = BTL_MAP_RECT_STATUS::NORMAL, At(r, c).m_RectRestTurn = 0;
    root.m_IsRectRoot = false;
    root.m_RectChildRow = root.m_RectChildCol = 0;
    m_MapRectTraps.Remove(&root);
}

// ---- What lies there ------------------------------------------------------------------------------------------------

template <class Test>
List<BattleMapInfo*> BattleGridMap::cells(bool marked, const Test& test) {
    List<BattleMapInfo*> found;
    if (marked)
        for (auto& row : m_MapInfos)
            for (BattleMapInfo& cell : row)
                if (test(cell)) found.push_back(&cell);
    return found;
}

template <class Test>
IconList BattleGridMap::panels(bool marked, const Test& test) {
    IconList found;
    for (const BattleMapInfo* cell : cells(marked, [&](BattleMapInfo& cell) { return cell.m_Icon && test(cell); }))
        found.push_back(cell->m_Icon);
    return found;
}

namespace {
bool IsFreshEnemy(const BattleMapInfo& cell) { return cell.m_Icon->IsEnemy() && !cell.m_Icon->m_Enemy->IsTrapApply(); }
bool IsAbnormal(const BattleMapInfo& cell) { return cell.m_Icon->IsAbnormalStatus() || cell.IsAbnormalTrap(); }
}  // namespace

List<BattleMapInfo*> BattleGridMap::GetTrapMapList() {
    return cells(!m_TrapIconList.empty(), [](auto& cell) { return cell.m_Status != BTL_MAP_STATUS::NORMAL; });
}
List<BattleMapInfo*> BattleGridMap::GetTrapMapList(BTL_MAP_STATUS map_status) {
    return cells(!m_TrapIconList.empty(), [&](auto& cell) { return cell.m_Status == map_status; });
}
List<BattleMapInfo*> BattleGridMap::GetTrapMapList(const List<BTL_MAP_STATUS>& map_statuses) {
    return cells(!m_TrapIconList.empty(), [&](auto& cell) { return map_statuses.Contains(cell.m_Status); });
}
List<BattleMapInfo*> BattleGridMap::GetTrapMapAbnormalList() {
    return cells(!m_TrapIconList.empty(), [](auto& cell) { return cell.IsAbnormalTrap(); });
}
List<BTL_MAP_STATUS> BattleGridMap::GetTrapMapStatusList() {
    return Distinct(GetTrapMapList(), &BattleMapInfo::m_Status);
}
IconList BattleGridMap::GetTrapApplyEnemy(BTL_MAP_STATUS map_status) {
    return panels(!m_TrapIconList.empty(),
                  [&](auto& cell) { return cell.m_Status == map_status && IsFreshEnemy(cell); });
}
IconList BattleGridMap::GetTrapApplyIcon(BTL_MAP_STATUS map_status) {
    return panels(!m_TrapIconList.empty(), [&](auto& cell) { return cell.m_Status == map_status && IsAbnormal(cell); });
}

List<BattleMapLineInfo*> BattleGridMap::GetTrapMapLineList() {
    List<BattleMapLineInfo*> found;
    if (!m_TrapLineList.empty())
        for (auto* lines : {&m_MapRows, &m_MapCols})
            if (BattleMapLineInfo* line = FirstMarked(*lines)) found.push_back(line);
    return found;
}
List<BattleMapLineInfo*> BattleGridMap::GetTrapMapLineList(BTL_MAP_LINE_STATUS map_status) {
    List<BattleMapLineInfo*> found;
    if (!m_TrapLineList.empty())
        for (auto* lines : {&m_MapRows, &m_MapCols})
            for (BattleMapLineInfo& line : *lines)
                if (line.m_Status == map_status) {
                    found.push_back(&line);
                    break;
                }
    return found;
}
List<BTL_MAP_LINE_STATUS> BattleGridMap::GetTrapMapLineStatusList() {
    List<BattleMapLineInfo*> marked;
    if (m_TrapLineList.empty()) return {};
    for (BattleMapLineInfo& line : m_MapRows)
        if (line.m_Status != BTL_MAP_LINE_STATUS::NORMAL) marked.push_back(&line);
    if (BattleMapLineInfo* line = FirstMarked(m_MapCols)) marked.push_back(line);
    return Distinct(marked, &BattleMapLineInfo::m_Status);
}
IconList BattleGridMap::GetTrapLineAppyEnemy(BTL_MAP_LINE_STATUS map_status) {
    IconList found;
    for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList)
        if (em->_Icon && !em->IsTrapApply() &&
            m_MapRows[static_cast<std::size_t>(em->_Icon->m_Row)].m_Status == map_status)
            found.push_back(em->_Icon);
    return found;
}

List<BattleMapInfo*> BattleGridMap::GetTrapMapRectList() {
    return cells(!m_TrapRectList.empty(), [](auto& cell) { return cell.m_RectStatus != BTL_MAP_RECT_STATUS::NORMAL; });
}
List<BattleMapInfo*> BattleGridMap::GetTrapMapRectList(BTL_MAP_RECT_STATUS map_status, bool is_root_only) {
    if (!is_root_only)
        return cells(!m_TrapRectList.empty(), [&](auto& cell) { return cell.m_RectStatus == map_status; });
    List<BattleMapInfo*> roots;
    for (BattleMapInfo* root : m_MapRectTraps)
        if (root->m_IsRectRoot && root->m_RectStatus == map_status) roots.push_back(root);
    return roots;
}
List<BTL_MAP_RECT_STATUS> BattleGridMap::GetTrapMapRectStatusList() {
    return Distinct(GetTrapMapRectList(), &BattleMapInfo::m_RectStatus);
}
List<BattleMapInfo*> BattleGridMap::GetTrapRectAbnormalList() {
    List<BattleMapInfo*> roots;
    for (BattleMapInfo* root : m_MapRectTraps)
        if (root->IsAbnormalTrap()) roots.push_back(root);
    return roots;
}
IconList BattleGridMap::GetTrapRectApplyEnemy(BTL_MAP_RECT_STATUS map_status, bool force_apply) {
    return panels(!m_TrapRectList.empty(), [&](auto& cell) {
        return cell.m_RectStatus == map_status && (force_apply ? cell.m_Icon->IsEnemy() : IsFreshEnemy(cell));
    });
}
IconList BattleGridMap::GetTrapRectApplyIcon(BTL_MAP_RECT_STATUS map_status) {
    return panels(!m_TrapRectList.empty(),
                  [&](auto& cell) { return cell.m_RectStatus == map_status && IsAbnormal(cell); });
}

List<BattleMapInfo*> BattleGridMap::GetSurviveMapList(BTL_SURVIVE_TYPE survive_type) {
    return cells(!m_SurviveIconList.empty(), [&](auto& cell) { return cell.m_SurviveType == survive_type; });
}
List<BTL_SURVIVE_TYPE> BattleGridMap::GetSurviveMapStatusList() {
    return Distinct(cells(!m_SurviveIconList.empty(), [](auto& cell) { return cell.HasSurvive(); }),
                    &BattleMapInfo::m_SurviveType);
}

}  // namespace zel
