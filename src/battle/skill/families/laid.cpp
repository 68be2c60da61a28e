// What agents have laid on the ground lasts as long as the state that did it, and many kinds wander twice meanwhile.
// The rest has turns of its own.
#include "app/services/effect.h"
#include "app/services/effect_looks.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/cell.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/records/turn_states.h"
#include "battle/skill/ground.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

using MAP = BTL_MAP_STATUS;
using LINE = BTL_MAP_LINE_STATUS;
using RECT = BTL_MAP_RECT_STATUS;

// Keeps up, once per call of KeepGround, what lies on the battle grid: single cells, whole rows,
// rectangles and souls. The tables tie each kind to the agent states that hold it up, and HolderOf
// looks for a living agent with such a state and gives its turns left and its number of pieces.
// When the state is over the pieces are cleared; at certain turn counts cells and rectangles are
// taken up and strewn anew at random. Kinds with turns of their own are counted down on the map
// instead. Each pass reports whether it changed anything, and the trap icons are redrawn once at
// the end.
struct Owner {
    TurnState state;                   // how long it still lasts
    // A function and not a number, so that the count is worked out at each call from the holder's
    // present values and the loaded parameters.
    int (*num)(const PlayerParam& m);  // pieces
    // Made from a string literal by BY, so the view never dangles. It still has its leading "_is",
    // which LookOf cuts off.
    std::string_view name;             // of the state
};
// The macros below fill this by position, so the order of the fields must match them: owners,
// wanders, size, effect, sound, scale. Fields left out keep the defaults given here.
struct Laid {
    // Several states may hold up the same kind. For one agent the earlier entry wins, as HolderOf
    // stops at the first state that runs.
    std::vector<Owner> owners;
    // Read for cells only; rectangles move by their size and rows don't move at all.
    bool wanders = false;
    // KeepAreas also picks the turns for moving by it. Cells take one panel each, whatever stands
    // here.
    int size = 1;  // of a rectangle's side
    // Where it wanders to.
    int effect = 247;
    // Played once for a kind that moves, not once for each piece.
    SE_NAME sound = SE_NAME::BATTLE_RECOVER;
    float scale = 1;
};
// The count is pasted into the lambda as an expression, so it may use m, battle, skill and skill2,
// though most entries need just one of them. The lambda captures nothing, which is what lets it
// turn into the plain function pointer in Owner. The state is used twice, as a value and as text,
// so its spelling also decides the look that LookOf asks for.
#define BY(state, count)                                                              \
    Owner {                                                                           \
        state,                                                                        \
            []([[maybe_unused]] const PlayerParam& m) -> int {                        \
                [[maybe_unused]] const BattleCmnParam& battle = *Params::Battle();    \
                [[maybe_unused]] const AgentSkillParams& skill = *Params::Skill();    \
                [[maybe_unused]] const AgentSkillParams2& skill2 = *Params::Skill2(); \
                return count;                                                         \
            },                                                                        \
            #state                                                                    \
    }
// Of a pair that moves; the odd one goes to neither or both.
int Half(int num) { return static_cast<int>(std::nearbyint(static_cast<float>(num) / 2)); }
// Takes one or more BY entries, as the inner braces make them the list of owners. The rest stays
// at its default, so such a kind is cleared when its state is over and is never moved.
#define STAYS(...)      \
    Laid {              \
        { __VA_ARGS__ } \
    }
// As STAYS, but with wanders set, which makes KeepCells strew the kind anew at 11 and 6 turns
// left.
#define WANDERS(...) \
    Laid { {__VA_ARGS__}, true }
// Scale comes before sound in the arguments but after it in Laid, so the two are swapped here. The
// sound is written without SE_NAME::, which is added here. A few single cells use this as well,
// for an effect and a sound of their own.
#define AREA(size, effect, scale, sound, ...) \
    Laid { {__VA_ARGS__}, true, size, effect, SE_NAME::sound, scale }
// Works only as the count inside BY, since it leans on the names battle and m of that lambda. Each
// use reads the same list of numbers and differs only in the level.
#define LEVEL(level) ByLevel(battle.SaihaiVortexSetNum, m.level)

// A status that is neither here nor in kTimed is left as it is by KeepCells. Kinds in pairs, such
// as FALL_SPEAR_A and FALL_SPEAR_B, hang on one state and take Half of its number each. Half
// rounds ties to the even number: 3 gives 2 and 2, so four pieces in all, and 5 gives 2 and 2 as
// well.
const std::map<MAP, Laid> kCells = {
    {MAP::SANCTUARY, WANDERS(BY(_is_sanctuary, m._sanctuary_set_num))},
    {MAP::ESCAPE_POINT,
     WANDERS(BY(_is_escape_point, battle.EscapePointSetNum), BY(_is_hitokugiri, battle.EscapePointSetNum))},
    {MAP::SEKIMON, WANDERS(BY(_is_sekimon, m._sekimon_set_num))},
    {MAP::PRISON, WANDERS(BY(_is_prison, battle.PrisonTrapSetNum))},
    {MAP::WORMHOLE, WANDERS(BY(_is_wormhole, m._wormhole_set_num))},
    {MAP::ORNAMENT, WANDERS(BY(_is_ornament, m._ornament_set_num))},
    {MAP::STARTRAP, WANDERS(BY(_is_startrap, battle.StartrapTrapSetNum))},
    {MAP::ZANTETSUSETTEI, WANDERS(BY(_is_zantetsusettei, battle.ZantetsusetteiTrapSetNum))},
    {MAP::ENROU, WANDERS(BY(_is_metsukon, m._enrou_set_num))},
    {MAP::AEGIS, WANDERS(BY(_is_aegis, m._aegis_set_num))},
    {MAP::VORTEX, WANDERS(BY(_is_vortex, LEVEL(_saihai_level)))},
    {MAP::MANEUVER, WANDERS(BY(_is_maneuver, battle.ManeuverSetNum))},
    {MAP::SHOT_POINT, WANDERS(BY(_is_gavotte, battle.GavotteSetNum))},
    {MAP::TENSOKU, WANDERS(BY(_is_tensoku, battle.TensokuSetNum))},
    {MAP::HYDRATION, WANDERS(BY(_is_hydration, battle.HydrationSetNum))},
    {MAP::KYOKUTEN, WANDERS(BY(_is_kyokuten, battle.KyokutenSetNum))},
    {MAP::PRISM, WANDERS(BY(_is_prism, battle.PrismSetNum))},
    {MAP::REDFLOWER, WANDERS(BY(_is_redflower, battle.RedflowerSetNum))},
    {MAP::RETURN_STANCE, WANDERS(BY(_is_return_stance, battle.ReturnShootTrapSetNum),
                                 BY(_is_gyakushu, battle.GyakushuReturnStanceTrapSetNum),
                                 BY(_is_yumeshazin, battle.GyakushuReturnStanceTrapSetNum),
                                 BY(_is_gentohansen, battle.GyakushuReturnStanceTrapSetNum),
                                 BY(_is_oppression, skill.OppressionTrapSetNum))},
    {MAP::RAITEN, WANDERS(BY(_is_raiten, battle.BlueNeilTrapSetNum))},
    {MAP::RAISHO, WANDERS(BY(_is_raisho, LEVEL(_raiko_level)))},
    {MAP::SMOKE, WANDERS(BY(_is_smoke, battle.BigBabueSetNum))},
    {MAP::SHADING, WANDERS(BY(_is_shading, battle.BlueNeilTrapSetNum))},
    {MAP::LIGHTNINGFLOOR, WANDERS(BY(_is_lightningfloor, LEVEL(_is_erosion_level)))},
    {MAP::ZANRYU, WANDERS(BY(_is_zanryu, battle.BigBabueSetNum))},
    {MAP::CLATOS, WANDERS(BY(_is_clatos, battle.ClatosZoneSetNum))},
    {MAP::HOMING_BULLET, WANDERS(BY(_is_homing_bullet, battle.HomingBulletSetNum))},
    {MAP::KYUDAN, WANDERS(BY(_is_ammunition_belt, battle.BigBabueSetNum))},
    {MAP::ALIGMENT, WANDERS(BY(_is_aligment, battle.AligmentSetNum))},
    {MAP::KALDIA_BOMB, WANDERS(BY(_is_kaldia_bomb, battle.KaldiaBombSetNum))},
    {MAP::KOUSEN, WANDERS(BY(_is_giobba, battle.GiobbaTrapSetNum))},
    {MAP::HASHOKU, WANDERS(BY(_is_hashoku, battle.HashokuSetNum))},
    {MAP::BIRIBIRITRAP, WANDERS(BY(_is_biribiritrap, battle.BiribiritrapSetNum))},
    {MAP::TOUJIN, WANDERS(BY(_is_gentosouken, battle.HydrationSetNum))},
    {MAP::NADEGIRI, WANDERS(BY(_is_nadegiri, battle.NadegiriSetNum))},
    {MAP::SUMMON_SPEAR, WANDERS(BY(_is_blue_spear, battle.BlueNeilTrapSetNum))},
    {MAP::MAMEZOU, WANDERS(BY(_is_nice_mamezou, battle.NiceMamezouSetNum))},
    {MAP::COCKTALI, WANDERS(BY(_is_tropical_cocktali, battle.HydrationSetNum))},
    {MAP::MONITOR, WANDERS(BY(_is_drone_fire, battle.DroneFireSetNum))},
    {MAP::SWAMP_ZONE, WANDERS(BY(_is_swamp_zone, skill.SwampZoneSetNum))},
    {MAP::LIFE_REAP, WANDERS(BY(_is_life_reap, skill.LifeReapSetNum))},
    {MAP::FALL_SPEAR_A, WANDERS(BY(_is_luintiim, Half(skill.LuintiimSetNum)))},
    {MAP::FALL_SPEAR_B, WANDERS(BY(_is_luintiim, Half(skill.LuintiimSetNum)))},
    {MAP::LEISURE, WANDERS(BY(_is_welcomedrink, battle.NiceMamezouSetNum))},
    {MAP::CHARGE, WANDERS(BY(_is_liquid_filling, skill.LiquidFillingSetNum))},
    {MAP::MIXED, WANDERS(BY(_is_enticezone, skill.LuintiimSetNum))},
    {MAP::MEIKAI_A, WANDERS(BY(_is_invite_underworld, Half(skill.MeikaiSetNum)))},
    {MAP::MEIKAI_B, WANDERS(BY(_is_invite_underworld, Half(skill.MeikaiSetNum)))},
    {MAP::GEIST_ZONE, WANDERS(BY(_is_geistschatten, skill.SwampZoneSetNum))},
    {MAP::KANMOKUAN, WANDERS(BY(_is_kanmokuan, skill.KanmokuanSetNum))},
    {MAP::KINIKI, WANDERS(BY(_is_thunder_domain, skill.ThunderDomainSetNum))},
    {MAP::APPOINTMENT, WANDERS(BY(_is_heart_seeker, battle.NiceMamezouSetNum))},
    {MAP::STRONG_BOMB, WANDERS(BY(_is_heres_gift, battle.KaldiaBombSetNum))},
    {MAP::BREAKER, WANDERS(BY(_is_doctrine_drain, battle.NiceMamezouSetNum))},
    {MAP::CHARGE_2, AREA(1, 1241, 1, BATTLE_BABEL_CHARGELINE, BY(_is_babel_chargeline, skill.LiquidFillingSetNum))},
    {MAP::KANMIDOKORO, WANDERS(BY(_is_nagomi_sweetsuan, skill2.KanmidokoroSetNum))},
    {MAP::SHINAN_A, AREA(1, 1321, 1, BATTLE_ANEINOKINIKI_A, BY(_is_aneinokiniki, Half(skill.MeikaiSetNum)))},
    {MAP::SHINAN_B, AREA(1, 1322, 1, BATTLE_ANEINOKINIKI_B, BY(_is_aneinokiniki, Half(skill.MeikaiSetNum)))},
    {MAP::HEIL_ZONE, WANDERS(BY(_is_heil_imperium, skill2.KanmidokoroSetNum))},

    {MAP::RED_TRAP, STAYS(BY(_is_red_trap, battle.RedTrapSetNum))},
    {MAP::BLUE_TRAP, STAYS(BY(_is_blue_trap, battle.BlueTrapSetNum))},
    {MAP::ENKAI, STAYS(BY(_is_enkai, m._enkai_set_num))},
    {MAP::BLACKHOLE, STAYS(BY(_is_blackhole, battle.BlackholeTrapSetNum))},
    {MAP::RETURN_SHOOT, STAYS(BY(_is_return_shoot, battle.ReturnShootTrapSetNum))},
    {MAP::BEHIND, STAYS(BY(_is_behind, battle.EscapePointSetNum), BY(_is_lurk, battle.EscapePointSetNum),
                        BY(_is_cloud_hiding, battle.EscapePointSetNum))},
    {MAP::QUEENTHRUST, STAYS(BY(_is_queenthrust, battle.QueenthrustSetNum))},
    {MAP::CLAYMORE, STAYS(BY(_is_claymore, battle.ClaymoreSetNum))},
    {MAP::PUMPKINBOMB, STAYS(BY(_is_pumpkinbomb, battle.PumpkinbombSetNum))},
    {MAP::CHOCOLABOMB, STAYS(BY(_is_chocolabomb, battle.ChocolabombSetNum))},
    {MAP::ICE_FLOOR, STAYS(BY(_is_ice_prison, LEVEL(_ice_flower_level)))},
    {MAP::NAGIHARAI, STAYS(BY(_is_kuuseturetsu, battle.KuuseturetsuSetNum))},
    {MAP::COLOR_BOMB, STAYS(BY(_is_color_bomb, battle.ColorBombSetNum))},
    {MAP::KYOUBI, STAYS(BY(_is_kyoubi, skill.KyoubiSetNum))},
    {MAP::BAKUSOU, STAYS(BY(_is_code_flare, skill.KyoubiSetNum))},
};

// Rows are never laid again here, so the counts matter only in IsOver: a count of 0 would clear
// the row even while the state runs.
const std::map<LINE, Laid> kLines = {
    {LINE::OVERRUN, STAYS(BY(_is_overrun, battle.OverrunSetRowNum))},
    {LINE::JUDGE_POINT, STAYS(BY(_is_judge_point, battle.JudgePointTrapSetNum))},
    {LINE::VERSE, STAYS(BY(_is_akontio, battle.OverrunSetRowNum))},
    {LINE::OOGAMA, STAYS(BY(_is_man_slaughter, battle.ManSlaughterSetRowNum))},
    {LINE::IRANAI, STAYS(BY(_is_iranai, battle.JudgePointTrapSetNum))},
    {LINE::JINIKI, STAYS(BY(_is_jiniki, skill.JinikiTrapSetNum), BY(_is_zigeniki, skill.ZigenikiTrapSetNum))},
    {LINE::SOREIRANAI, STAYS(BY(_is_babel_soreiranai, battle.JudgePointTrapSetNum))},
};

// Looked up by the status of a rectangle's root cell. RECT::PLUTO isn't listed, because it counts
// its own turns in KeepAreas.
const std::map<RECT, Laid> kAreas = {
    {RECT::SPIRALERA, AREA(3, 911, 1.2f, BATTLE_SPIRALERA, BY(_is_spiralera, 1))},
    {RECT::ROLLERBLADE, AREA(2, 962, 0.7f, BATTLE_ROLLERBLADE, BY(_is_rollerblade, skill.RollerbladeSetNum))},
    {RECT::DESTROY, AREA(3, 1082, 1.2f, BATTLE_CRUSHDOWN, BY(_is_crushdown, 1))},
    {RECT::TRAJECTORY, AREA(1, 1105, 1, BATTLE_TRAJECTORY, BY(_is_trajectory, skill.TrajectorySetNum))},
    {RECT::PURGING_LEGION, AREA(1, 1150, 1, BATTLE_PURGING_LEGION, BY(_is_purging_legion, m._purging_legion_num))},
    {RECT::SHAKUGOKU, AREA(2, 1180, 0.7f, BATTLE_SHAKUGOKUIKI, BY(_is_hunjinnotengai, skill.RollerbladeSetNum))},
    {RECT::KYOKUJU, AREA(3, 1220, 1, BATTLE_JURAKUNOJUBAKU, BY(_is_jurakunojubaku, 1))},
    {RECT::GRAVITAL_NODE, AREA(1, 1258, 1, BATTLE_GRAVITAL_NODE, BY(_is_gravital_node, skill.TrajectorySetNum))},
    {RECT::SEIKANKUKAN, AREA(3, 1351, 1.2f, BATTLE_SEIKANKUKAN, BY(_is_seikannomeguri, 1))},
    {RECT::FEGH_CORE, AREA(1, 1379, 1, BATTLE_FEGH_RICHTER, BY(_is_fegh_richter, m._fegh_richter_num))},
};

// These are counted by turns; mines go off then.
const List<MAP> kTimed = {MAP::DEATH_POINT, MAP::DEATH_POINT_2,  MAP::BARBED_WIRE,   MAP::SPIKE_A,  MAP::SPIKE_B,
                          MAP::UPLIFT,      MAP::KYOGEKI,        MAP::SHINING_PRISM, MAP::NEKOASHI, MAP::CRASH,
                          MAP::LANDMINE,    MAP::ELECTRIC_FLOOR, MAP::SHINING_DRY,   MAP::FOCUS,    MAP::ATELIER,
                          MAP::OUEN,        MAP::MIASMA,         MAP::HYOGOKU,       MAP::RENDOKU};

// Who holds it up: the turns left, and how many pieces. None: it is over.
struct Held {
    // The defaults already mean over, so an empty Held needs no check of its own.
    int turns = 0, num = 0;
    std::string_view by;
    // A state that reads 1 is over already, although HolderOf still returns its holder. With 2
    // turns left and at least one piece it still holds.
    bool IsOver() const { return turns <= 1 || num <= 0; }
};
// The first match wins, by the order of the members and then of the owners. Turns and pieces thus
// come from one agent, and a second holder adds nothing to either. The fallen are passed over, so
// what they laid goes unless a living agent has one of the states.
Held HolderOf(const Laid& laid) {
    for (const Ptr<PlayerParam>& m : Sys::Battle()->Setting().m_MemberPlParams)
        for (const Owner& owner : laid.owners)
            if (!m->IsDie() && (*m)[owner.state] > 0) return {(*m)[owner.state], owner.num(*m), owner.name};
    return {};
}

// Marks look as they did when the skill laid them, which has the name of the state.
int LookOf(const Laid& laid, const Held& held) {
    // From "_is_trajectory" the first three characters go, "_trajectory" is joined to "SKILL", and
    // the next line makes it "SKILL_TRAJECTORY". The name must not be empty, as substr throws when
    // it starts past the end; the callers get here only with a holder that isn't over.
    std::string skill = "SKILL" + std::string(held.by.substr(std::string_view("_is").size()));
    // The character is taken as unsigned because toupper is undefined for negative values other
    // than EOF.
    std::ranges::transform(skill, skill.begin(), [](unsigned char c) { return std::toupper(c); });
    return EffectOf(laid.effect, skill);
}

// In the middle of the panels from one corner to the other.
void ShowAt(const Laid& laid, const Held& held, const BattleMapInfo& from, const BattleMapInfo& to) {
    // Without icons there is no place to show the effect. The piece lies there all the same, since
    // the callers set the status on the map first.
    if (!from.m_Icon || !to.m_Icon || !from.m_Icon->m_View || !to.m_Icon->m_View) return;
    // For a single cell both ends are the same, so the middle is the cell itself. For a side of 3
    // from row 2, column 4 the other corner is row 4, column 6, and the effect sits on row 3,
    // column 5. With a side of 2 it falls where the four panels meet.
    const Vec3 at = from.m_Icon->Host().WorldPosition(), end = to.m_Icon->Host().WorldPosition();
    const Ref<EffectBase> effect =
        Sys::Effect()->CreateEffect(Effect(LookOf(laid, held)), (at.x + end.x) / 2, (at.y + end.y) / 2, laid.scale);
    if (!effect) return;
    effect->Host().GetOrAdd<Panel>()->depth = 290;  // below the numbers
    effect->SetWidgetDepth(0, true);
}

// Returns whether the trap icons need drawing again. Mines that run out are handed over in treads
// and not cleared here.
bool KeepCells(BattleGridMap& map, bool turn_ends, Treads& treads) {
    // Gathered in full before anything is changed, so pieces strewn anew below aren't met a second
    // time in the same pass. The map also sets the order: kinds are handled by the value of their
    // status, and later ones find the cells that earlier ones freed or took.
    std::map<MAP, List<BattleMapInfo*>> lying;
    for (auto& row : map.m_MapInfos)
        for (BattleMapInfo& cell : row)
            if (cell.m_Status != MAP::NORMAL) lying[cell.m_Status].push_back(&cell);
    // Taken from the gathered cells and not from the map, so both kinds hurry in the same pass
    // even if one of them has just lost its last cell.
    const bool deaths_meet = lying.contains(MAP::DEATH_POINT) && lying.contains(MAP::DEATH_POINT_2);
    bool changed = false;
    for (const auto& [status, cells] : lying) {
        if (kTimed.Contains(status)) {
            // RENDOKU is counted down on every call, the other timed kinds only when the turn
            // ends.
            if (!turn_ends && status != MAP::RENDOKU) continue;
            const bool hurries = deaths_meet && (status == MAP::DEATH_POINT || status == MAP::DEATH_POINT_2);
            for (BattleMapInfo* cell : cells) {
                // While both kinds of death point lie, each loses two turns at a time, but never
                // more than it has left: 5 becomes 3, 2 becomes 0, and 1 becomes 0 instead of -1,
                // which the test for 0 below would miss.
                cell->m_RestTurn -= hurries ? std::clamp(cell->m_RestTurn, 1, 2) : 1;
                // Only a counter that lands on exactly 0 ends the piece.
                if (cell->m_RestTurn != 0) continue;
                changed = true;
                // A mine keeps its status, so the cell in the list can still be told as a mine by
                // whoever works through the treads.
                if (status == MAP::LANDMINE)
                    treads.mines.push_back(cell);
                else
                    cell->m_Status = MAP::NORMAL;
            }
            // Timed kinds end here and never ask for a holder.
            continue;
        }
        const auto laid = kCells.find(status);
        if (laid == kCells.end()) continue;
        const Held held = HolderOf(laid->second);
        // The turns are compared exactly and turn_ends isn't asked, so it is the state's count at
        // the moment of the call that decides. A state that starts with 8 turns wanders once, at
        // 6.
        const bool moves = laid->second.wanders && (held.turns == 11 || held.turns == 6);
        if (!held.IsOver() && !moves) continue;
        changed = true;
        // Cleared before the free cells are gathered, so the places just left may be drawn again.
        // If the state is over, this is all that happens.
        for (BattleMapInfo* cell : cells) cell->m_Status = MAP::NORMAL;
        if (held.IsOver()) continue;
        // Gathered anew for each kind, so that pieces laid a moment ago by another kind aren't
        // overwritten. Only the status of the cell is asked, so a piece may come to lie inside a
        // rectangle.
        List<BattleMapInfo*> free;
        for (auto& row : map.m_MapInfos)
            for (BattleMapInfo& cell : row)
                if (cell.m_Status == MAP::NORMAL) free.push_back(&cell);
        // The number comes from the holder and not from how many pieces still lay, so pieces lost
        // since the last time are put back. If the free cells run out first, fewer are laid.
        for (int i = 0; i < held.num && !free.empty(); ++i) {
            BattleMapInfo& cell = *UniUtil::TakeRandom(free);
            cell.m_Status = status;
            ShowAt(laid->second, held, cell, cell);
        }
        Sys::Sound()->PlaySE(laid->second.sound);
    }
    return changed;
}

// Rectangles are handled by their root cell, the corner with the lowest row and column. As in
// KeepCells, the result says whether the icons need drawing again.
bool KeepAreas(BattleGridMap& map, bool turn_ends) {
    // The limit on draws keeps a crowded map from holding the loop up without end. The turns given
    // to a new rectangle are just a large number, since the holder's state ends it and no counter
    // of these kinds is run down here.
    constexpr int kDraws = 50, kForGood = 999;
    // Only root cells are taken, so each rectangle is listed once, however many panels it covers.
    std::map<RECT, List<BattleMapInfo*>> lying;
    for (auto& row : map.m_MapInfos)
        for (BattleMapInfo& cell : row)
            if (cell.m_RectStatus != RECT::NORMAL && cell.m_IsRectRoot) lying[cell.m_RectStatus].push_back(&cell);
    bool changed = false;
    for (const auto& [status, corners] : lying) {
        // Has no holder: its root counts the turns, and only at the end of a turn. The lookup
        // below then finds nothing for it and goes on to the next kind.
        if (status == RECT::PLUTO && turn_ends)
            for (BattleMapInfo* corner : corners)
                if (--corner->m_RectRestTurn == 0) map.ResetRectChange(corner->m_Row, corner->m_Col), changed = true;
        const auto found = kAreas.find(status);
        if (found == kAreas.end()) continue;
        const Laid& laid = found->second;
        const Held held = HolderOf(laid);
        // SHAKUGOKU has a side of 2 but moves at the turns of the single panels, at 9 and 5 left.
        // ROLLERBLADE, of the same size, moves with the large ones, at 10, 7 and 4.
        const bool small = laid.size == 1 || status == RECT::SHAKUGOKU;
        const bool moves =
            small ? held.turns == 9 || held.turns == 5 : held.turns == 10 || held.turns == 7 || held.turns == 4;
        if (!held.IsOver() && !moves) continue;
        changed = true;
        // All old rectangles of the kind go before any new one is drawn, so that they don't stand
        // in the way of their own successors.
        for (const BattleMapInfo* corner : corners) map.ResetRectChange(corner->m_Row, corner->m_Col);
        // The map is told how far a rectangle reaches beyond its root, not its side: 0 for a
        // single panel, 2 for a side of 3.
        const int more = laid.size - 1;
        // The draws are shared by all pieces of the kind and a failed one counts too, so fewer
        // pieces than wanted may end up on a full map. Nothing is drawn when the state is over.
        for (int draw = 0, placed = 0; draw < kDraws && placed < held.num && !held.IsOver(); ++draw) {
            // The bounds shrink by the reach to keep the far corner on the map. With 7 rows and a
            // side of 3 the bound passed is 5, and the last root that fits is row 4, which reaches
            // row 6.
            const int row = Random::Range(0, map.RowNum() - more), col = Random::Range(0, map.ColNum() - more);
            // A place that doesn't fit costs a draw but isn't counted as placed.
            if (!map.ValidRectChange(row, col, more, more)) continue;
            map.SetRectChange(row, col, more, more, status, kForGood);
            ShowAt(laid, held, map.At(row, col), map.At(row + more, col + more));
            ++placed;
        }
        if (!held.IsOver()) Sys::Sound()->PlaySE(laid.sound);
    }
    return changed;
}

// Rows only end, they don't move, so neither the turn count nor turn_ends matters beyond IsOver. A
// row whose status isn't in kLines is left alone.
bool KeepLines(BattleGridMap& map) {
    bool changed = false;
    for (BattleMapLineInfo& line : map.m_MapRows) {
        const auto laid = kLines.find(line.m_Status);
        if (laid == kLines.end() || !HolderOf(laid->second).IsOver()) continue;
        line.m_Status = LINE::NORMAL;
        changed = true;
    }
    return changed;
}

// Souls are shown by icons of their own, so this redraws them itself and reports nothing to
// KeepGround.
void KeepSouls(BattleGridMap& map) {
    // Here the flag alone counts; unlike in HolderOf, nobody asks whether the agent still stands.
    const bool kept = std::ranges::any_of(Sys::Battle()->Setting().m_MemberPlParams,
                                          [](const Ptr<PlayerParam>& m) { return m->_is_passive_crocus_a_1; });
    bool changed = false;
    for (auto& row : map.m_MapInfos)
        for (BattleMapInfo& cell : row) {
            // The countdown stands before kept on purpose of order: it runs on every call for
            // every soul, whether or not an agent keeps them. A soul with 3 turns goes to 2 and
            // stays while one does; without one it goes at once. Other kinds of survivors are
            // never counted, as the first test stops before the countdown.
            if (cell.m_SurviveType != BTL_SURVIVE_TYPE::SOUL || (--cell.m_SurviveRestTurn > 0 && kept)) continue;
            cell.SetSurvive(BTL_SURVIVE_TYPE::DELETE, 0, 0);
            changed = true;
        }
    if (changed) map.ApplySurviveIcon();
}

}  // namespace

void KeepGround(bool turn_ends) {
    BattleGridMap& map = *Sys::Battle()->m_GridMap;
    // Each result is stored before they are joined. Calling the three inside one condition with ||
    // would skip the later passes as soon as an earlier one had changed something.
    const bool cells = KeepCells(map, turn_ends, Computer().m_Treads), lines = KeepLines(map),
               areas = KeepAreas(map, turn_ends);
    if (cells || lines || areas) map.ApplyTrapIcon();
    KeepSouls(map);
}

}  // namespace zel
