/*
 * Keeps what is drawn of the board in step with the battle's model: panels come from a pool and
 * are set on cells, and marks are made for what the grid map says lies there. Marks are held by
 * cell, or in lists of wide ones, and the methods that fade and light them walk these later. Marks
 * of traps are remade as a whole, those in the survivors' table cell by cell. Panels have to be
 * shown before marks are applied, since a mark takes its light from the panel on its cell.
 */
#include "battle/board/board_picture.h"

#include "app/frame/trash.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/services/tween.h"
#include "app/util/objects.h"
#include "app/util/rules.h"
#include "battle/board/areas.h"
#include "battle/board/performer.h"
#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "engine/base/text.h"
#include "engine/motion/sprite_frames.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BoardPicture, m_IconWidth, m_IconHeight, m_StartX, m_StartY, (m_ParentTransforms, Count(5)), m_ParentTrap,
       m_ParentSurvive, m_TrapIcon, m_BattleIconPool)

// ---- Panels ---------------------------------------------------------------------------------------------------------

void BoardPicture::Show(BattleIcon& icon, int above) {
    const Ref<SceneObject> object = m_BattleIconPool->Get();
    object->SetName(fmt::format("Panel_{}", EnumText(icon.m_Kind)));
    // The kind is the index, so the list needs a parent for each kind that a panel can have.
    object->SetParent(m_ParentTransforms[static_cast<std::size_t>(icon.m_Kind)]);
    // A panel that comes in from above gets a negative row: with `above` 2 it is placed at row -2,
    // two cell heights over the first row.
    object->Get<PanelPicture>()->Show(icon, PlaceOf(above > 0 ? -above : icon.m_Row, icon.m_Col));
}

void BoardPicture::ShowKind(const BattleIcon& icon) {
    icon.Host().SetParent(m_ParentTransforms[static_cast<std::size_t>(icon.m_Kind)]);
}

void BoardPicture::LiftAndDrop() {
    m_IsLifted = true;
    Host().SetPosition({0, 800, 0});
    Tween::Position(&Host(), {0, 0, 0}, 0.4f).SetEase(Ease::InSine).EndWith(this).OnComplete([this] {
        // Cleared before the panels land, so that whatever asks IsMoving() from there on finds the
        // board at rest.
        m_IsLifted = false;
        for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList()) PictureOf(*icon).Land();
    });
}

void BoardPicture::Rearrange() {
    for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList()) PictureOf(*icon).Place();
}

// The call that ends a selection has to name the kind that began it. Panels of the named kind are
// skipped by the fading below, so another kind would leave its own panels faded and the first ones
// protruding.
void BoardPicture::SetSelecting(BTL_ICON_KIND sel_kind, bool isSelect) {
    // At the end this is 1, so the same loop that fades also restores.
    const float faded = isSelect ? Params::Battle()->SelectingElseIconAlpha : 1;
    const bool breaks = Sys::Battle()->Setting().m_PlParam->_is_special_rock_break;
    for (const Ref<BattleIcon>& icon : Sys::Battle()->m_IconManager->GetIconList()) {
        PanelPicture& panel = PictureOf(*icon);
        const bool same = NimbrelUtil::IsSameNormalizeKind(icon->m_Kind, sel_kind);
        panel.SetColliderEnabled(same || !isSelect);
        if (same) {
            panel.SetEnableProtrude(isSelect);
            if (breaks && icon->IsRock()) panel.SetStatusBlink(isSelect);
            continue;
        }
        panel.Sprite()->color.a = faded;
        for (const Ref<Sprite>& mark : MarksOf(icon->m_Row, icon->m_Col))
            if (mark) mark->color.a = faded;
    }
    // A line can lie under panels of several kinds, so it fades as a whole.
    for (const Wide& line : m_Lines) line.mark->color.a = faded;
}

// ---- Marks ----------------------------------------------------------------------------------------------------------

namespace {

constexpr const char *RES_TRAP_LINE_PATH = "Prefab/Battle/LineTrap/", *RES_TRAP_RECT_PATH = "Prefab/Battle/RectTrap/";

// For a status whose text is MOUKA, the rectangle folder gives "Prefab/Battle/RectTrap/Res_mouka".
template <class E>
std::string TemplateName(const char* folder, E status) {
    return folder + ("Res_" + Lower(EnumText(status)));
}

Ref<Widget> MakeFrom(std::string_view path, Ref<SceneObject> parent, Vec2 place) {
    // A missing template is no error here: null tells the caller to try the next, plainer one.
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
    // Puts the pivot on the centre of the top left cell, which is where `place` points. For 2
    // cells across and 3 down it is {0.25, 0.83}: half a cell from the left edge and half a cell
    // from the top.
    mark->pivot = {0.5f / cells.x, 1 - 0.5f / cells.y};
    return mark;
}

}  // namespace

Ref<Sprite> BoardPicture::makeMark(int row, int col, Ref<SceneObject> parent, const UIMapStatusParam& look) {
    const Ref<Sprite> mark = Instantiate(m_TrapIcon, parent);
    mark->Host().SetPosition({PlaceOf(row, col).x, PlaceOf(row, col).y, 0});
    mark->Host().SetActive(true);
    // A cell without a panel leaves the mark in the colour of the template.
    if (const Ref<BattleIcon> icon = Sys::Battle()->m_GridMap->GetIcon(row, col))
        mark->color = PictureOf(*icon).Light();
    mark->Set(Atlas::Find(Params::UICmn()->KindIconAtlas[static_cast<std::size_t>(look._icon_atlas)]), look._icon_name);
    // The animation needs the part of the name that its frames share, so the number of the first
    // frame is cut off: "fog_01" and "fog_1" both become "fog_".
    if (const Ref<SpriteAnimation> frames = mark->Get<SpriteAnimation>()) {
        std::string prefix = look._icon_name;
        for (const char* first : {"_01", "_1"})
            if (const auto at = prefix.find(first); at != std::string::npos)
                prefix.replace(at, std::strlen(first), "_");
        frames->prefix = prefix;
    }
    return mark;
}

void BoardPicture::ApplyTrapIcon() {
    BattleGridMap& map = *Sys::Battle()->m_GridMap;
    m_Traps = {};
    m_Lines.clear();
    m_Rects.clear();
    // Everything under this parent goes, whoever put it there. The tables are emptied first, so
    // none of them still holds a mark that is destroyed.
    if (m_ParentTrap) NimbrelUtil::DestroyChildObject(*m_ParentTrap);
    for (const BattleMapInfo* cell : map.GetTrapMapList())
        m_Traps[static_cast<std::size_t>(cell->m_Row)][static_cast<std::size_t>(cell->m_Col)] =
            makeMark(cell->m_Row, cell->m_Col, m_ParentTrap,
                     Params::UICmn()->MapStatusParamTbl[static_cast<std::size_t>(cell->m_Status)]);
    markLines(map);
    markRectangles(map);
    // Comes last, as it works on the lists that the two calls before it fill.
    ShowLight();
}

void BoardPicture::markLines(const BattleGridMap& map) {
    const Vec2 cell{m_IconWidth, m_IconHeight};
    // Only the first marked row and the run that follows it are drawn. With rows 2 and 3 of one
    // status, count is 2, and the template ending in "_2" is tried before the one for a single row
    // and the plain one.
    if (const BattleMapLineInfo* line = BattleGridMap::FirstMarked(map.m_MapRows)) {
        int count = 0;  // neighbours of the same status share a wider mark
        for (int row = line->m_Row;
             row < kSize && map.m_MapRows[static_cast<std::size_t>(row)].m_Status == line->m_Status; ++row)
            ++count;
        const std::string name = TemplateName(RES_TRAP_LINE_PATH, line->m_Status);
        Ref<Widget> mark = MakeFrom(name + "_" + std::to_string(count), m_ParentTrap, rowPlace(line->m_Row));
        if (!mark) mark = MakeFrom(name, m_ParentTrap, rowPlace(line->m_Row));
        // Templates for rows are placed at x 0, but a plain mark starts from the centre of the
        // first column, because its pivot lies there.
        if (!mark)
            mark = MakePlain(RES_TRAP_LINE_PATH, m_ParentTrap, PlaceOf(line->m_Row, 0), cell,
                             {kSize, static_cast<float>(count)});
        if (mark) m_Lines.push_back({mark, line->m_Row, 0, count, kSize});
    }
    if (const BattleMapLineInfo* line = BattleGridMap::FirstMarked(map.m_MapCols)) {
        // For a column, m_Row holds the number of the column.
        const Vec2 place = PlaceOf(0, line->m_Row);
        Ref<Widget> mark = MakeFrom(TemplateName(RES_TRAP_LINE_PATH, line->m_Status), m_ParentTrap, place);
        // Width and height of a cell change places, since the mark is laid out as a row.
        if (!mark)  // it is turned below
            mark = MakePlain(RES_TRAP_LINE_PATH, m_ParentTrap, place, {cell.y, cell.x}, {kSize, 1});
        if (!mark) return;
        // Together with the turn this swaps the axes: what ran to the right runs down, and the
        // lower edge comes to the right. The turn alone would bring the lower edge to the left.
        mark->Host().SetScale({1, -1, 1});
        mark->Host().SetRotation({0, 0, -90});
        m_Lines.push_back({mark, 0, line->m_Row, kSize, 1});
    }
}

void BoardPicture::markRectangles(const BattleGridMap& map) {
    for (const BattleMapInfo* root : map.m_MapRectTraps) {
        if (root->m_RectStatus == BTL_MAP_RECT_STATUS::NORMAL) continue;
        const Vec2 place = PlaceOf(root->m_Row, root->m_Col);
        Ref<Widget> mark = MakeFrom(TemplateName(RES_TRAP_RECT_PATH, root->m_RectStatus), m_ParentTrap, place);
        // m_RectChildRow and m_RectChildCol count the cells beyond the root, so 1 and 2 mean 2
        // rows by 3 columns.
        if (!mark)
            mark =
                MakePlain(RES_TRAP_RECT_PATH, m_ParentTrap, place, {m_IconWidth, m_IconHeight},
                          {static_cast<float>(root->m_RectChildCol + 1), static_cast<float>(root->m_RectChildRow + 1)});
        if (const Ref<Sprite> frame = mark ? mark->Get<Sprite>() : nullptr) {
            const GroundArea& area = AreaOf(root->m_RectStatus);
            frame->color = area.colour;
            if (const Ref<SceneObject> sign = mark->Host().FindBelow("Sign")) {
                sign->SetActive(true);
                sign->Get<Sprite>()->Set(Atlas::Find("Board"), area.sign);
            }
        }
        // Has to follow the colouring above: Wide copies the mark's colour when it is made, and
        // ShowLight() and LightLines() start from that copy.
        if (mark)
            m_Rects.push_back({mark, root->m_Row, root->m_Col, root->m_RectChildRow + 1, root->m_RectChildCol + 1});
    }
}

void BoardPicture::ApplySurviveIcon() {
    for (const auto& row : Sys::Battle()->m_GridMap->m_MapInfos)
        for (const BattleMapInfo& cell : row) {
            // A reference to the slot itself, so that what is set below stays in the table.
            Ref<Sprite>& mark = m_Survivors[static_cast<std::size_t>(cell.m_Row)][static_cast<std::size_t>(cell.m_Col)];
            // Goes on only where the cell and its mark disagree on whether something is there, so
            // calling this again without a change does nothing.
            if (cell.HasSurvive() == static_cast<bool>(mark)) continue;
            if (cell.HasSurvive()) {
                mark = makeMark(cell.m_Row, cell.m_Col, m_ParentSurvive,
                                Params::UICmn()->MapSurviveParamTbl[static_cast<std::size_t>(cell.m_SurviveType)]);
                continue;
            }
            mark->Host().Destroy();
            // An empty slot is what lets a later call make a new mark here.
            mark = nullptr;
        }
}

void BoardPicture::HearLanding() {
    constexpr int kApart = 4;
    // Landings that are passed over don't move m_HeardAt. After a sound in frame 100, one in 103
    // is silent and one in 104 is heard, so a steady stream still sounds every 4 frames.
    if (Clock::Frame() - m_HeardAt < kApart) return;
    m_HeardAt = Clock::Frame();
    Sys::Sound()->PlaySE(SE_NAME::QUEST_STEP);
}

std::array<Ref<Sprite>, 2> BoardPicture::MarksOf(int row, int col) const {
    const auto r = static_cast<std::size_t>(row), c = static_cast<std::size_t>(col);
    // at() throws for a place off the board; a negative number becomes a huge index and is caught
    // as well.
    return {m_Traps.at(r).at(c), m_Survivors.at(r).at(c)};
}

// Leaves out empty slots, so callers can use each entry without asking for null.
List<Ref<Widget>> BoardPicture::GetTrapList() const {
    List<Ref<Widget>> all;
    const auto add = [&](const Cells& marks) {
        for (const auto& row : marks)
            for (const Ref<Sprite>& mark : row)
                if (mark) all.push_back(mark);
    };
    add(m_Traps);
    for (const List<Wide>* marks : {&m_Lines, &m_Rects})
        for (const Wide& wide : *marks) all.push_back(wide.mark);
    add(m_Survivors);
    return all;
}

// Touches alpha alone, which ShowLight() in turn leaves as it is, so the two can be called in
// either order.
void BoardPicture::FadeMarks(float alpha) {
    for (const Ref<Widget>& mark : GetTrapList()) mark->color.a = alpha;
}

void BoardPicture::ShowLight() {
    BattleGridMap& map = *Sys::Battle()->m_GridMap;
    for (const List<Wide>* marks : {&m_Lines, &m_Rects})
        for (const Wide& wide : *marks) {
            // One panel that isn't neutral is enough to light the whole mark; cells without a
            // panel don't count.
            bool lit = false;
            for (int row = wide.row; row < wide.row + wide.rows; ++row)
                for (int col = wide.col; col < wide.col + wide.cols; ++col)
                    if (const Ref<BattleIcon> icon = map.GetIcon(row, col)) lit |= !icon->IsNeutral();
            const float light = lit ? 1 : 0.6f;
            const Color& own = wide.color;
            // Worked out from the stored colour and not from the present one, or each call would
            // darken the mark further. A red of 0.5 gives 0.3 when unlit, however often this runs.
            wide.mark->color = {own.r * light, own.g * light, own.b * light, wide.mark->color.a};
        }
}

void BoardPicture::LightCell(int row, int col) {
    // Index 0 is the mark of the trap; the survivor's mark on the same cell keeps its colour.
    // Alpha becomes 1 too, which ends a fade.
    if (const Ref<Sprite> mark = MarksOf(row, col)[0]) mark->color = Color{1, 1, 1, 1};
}
void BoardPicture::LightLines() {
    // Brings back the stored colour with its alpha, until ShowLight() or a fade changes it again.
    for (const Wide& line : m_Lines) line.mark->color = line.color;
}

// The cast isn't checked, so the view of the map has to be set, and has to be a BoardPicture,
// before anybody calls this.
BoardPicture& PictureOfBoard() { return static_cast<BoardPicture&>(*Sys::Battle()->m_GridMap->m_View); }

}  // namespace zel
