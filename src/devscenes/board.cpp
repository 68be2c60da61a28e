/*
 * Deals and changes a battle board without a battle around it, for looking at its panels. LayBoard
 * provides what the board needs and deals it; the buttons then work on the shared Sys::Battle, so
 * what they do adds up on the same board. Taking off panels is the one change that goes on over
 * time: OnClickFlush starts the fall, and Move drives it until the board stands still.
 */
#include "devscenes/board.h"

#include "app/util/random.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/quests.h"
#include "data/player/quest_data.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SceneBoard, m_Counts, OnClickMany, OnClickDeal, OnClickFlush, OnClickEnemies, OnClickStates, OnClickEffects)

static BattleIconManager& Board() { return *Sys::Battle()->m_IconManager; }

void LayBoard() {
    // Parameters and a SysBattle that are already there are kept, so this can follow an earlier
    // call.
    if (!Params::Battle()) Params::LoadFromPacks();
    if (!Sys::Battle()) SceneObject::New("SysBattle")->Add<SysBattle>();
    BattleSetting setting;
    setting.m_SetPlParams = {Make<PlayerParam>()};
    setting.m_MemberSets = {0};
    Quest_DiffSet_MainRow stage;
    // The setting and the stage's row get the same stage and area, as both go into the battle.
    setting.m_QuestStageID = stage._stage_id = 1001;
    setting.m_QuestAreaID = stage._area_id = 10;
    SysBattle& battle = *Sys::Battle();
    battle.SetSetting(setting);
    battle.Setting().m_QuestStageData = Make<QuestStageData>(stage, Quest_DiffSet_SubRow());
    battle.SetUpUI();
    battle.SetUp();
    battle.SetPlayerParam();
    DealBoard();
}
void DealBoard() {
    // The manager's enemies are cleared before the new board is dealt, so that those of the old
    // one don't stay registered.
    Sys::Battle()->m_EnemyManager->ClearAll();
    Board().GenerateInStart();
    Board().SetAllIconNeutral(false);
}

void SceneBoard::Init() {
    TestScene::Init();
    LayBoard();
}
void SceneBoard::OnClickDeal() { DealBoard(); }

void SceneBoard::OnClickMany() {
    constexpr int kBoards = 200;
    std::map<BTL_ICON_KIND, int> panels;
    int stuck = 0;
    for (int i = 0; i < kBoards; ++i) {
        OnClickDeal();
        for (const Ref<BattleIcon>& icon : Board().GetIconList()) ++panels[icon->m_Kind];
        // A false answer counts as 1, so this is the number of boards on which nothing can be
        // traced.
        stuck += !Board().CheckEmulateTrace();
    }
    m_Counts->text = fmt::format("{}回\nなぞれない盤 {}\n", kBoards, stuck);
    // An average per board: a kind seen on 1800 panels in 200 boards is printed as 9.0. A kind
    // that didn't turn up has no line.
    for (const auto& [kind, count] : panels)
        m_Counts->text += fmt::format("{} {:.1f}\n", EnumText(kind), static_cast<double>(count) / kBoards);
}

void SceneBoard::OnClickFlush() {
    if (m_Falls) return;
    const Ptr<IconList> list = Make<IconList>();
    for (const Ref<BattleIcon>& icon : Board().GetIconList())
        if (Random::Range(0, 3) == 0) list->push_back(icon);
    if (list->empty()) return;
    BattleIconManager& board = Board();
    // The board gets a list of its own, and the refill is worked out from it before FlushFinal and
    // SupplyFinal carry it out.
    board.SetUpdateFlushFinalList(Make<IconList>(*list));
    board.DecideSupplyKind();
    board.CheckAffectSupplyList();
    board.CheckEmulateSupplyAndTrace();
    board.FlushFinal();
    board.SupplyFinal();
    // A supplied enemy panel gets its enemy here, with made-up values, since no battle hands one
    // out.
    for (const Ref<BattleIcon>& icon : board.m_SupplyFinalList) {
        icon->SetNeutralColor(false);
        if (icon->IsEnemy()) putEnemy(icon);
    }
    m_Falls = true;
}

void SceneBoard::Move() {
    if (!m_Falls) return;
    Board().Execute();
    m_Falls = !Board().IsAllStop();
}

void SceneBoard::putEnemy(const Ref<BattleIcon>& icon) {
    EnemyParam em;
    em._type = static_cast<AGENT_TYPE>(Random::Range(0, 5));
    em._rank = static_cast<ENEMY_NML_RANK>(Random::Range(0, 4));
    if (Random::Range(0, 2)) em._enemy_type = static_cast<ENEMY_TYPE>(Random::Range(1, 17));
    if (Random::Range(0, 4) == 0) em._id = static_cast<ENEMY_ID>(Random::Range(4, 30));
    em._hp_max = 100;
    em._hp = Random::Range(10, 101);
    em._durability_max = 3;
    // The range -6 to 3 has ten numbers, seven of which end as 0; so about three in ten enemies
    // have a durability left, from 1 to 3.
    em._durability = std::max(Random::Range(-6, 4), 0);
    em._is_aura = Random::Range(0, 6) == 0;
    em._paralysis = Random::Range(0, 3);
    em._poison = Random::Range(0, 3);
    em._hyoga = Random::Range(0, 8) == 0;
    // Panel and enemy are linked both ways before Refresh, which comes last so that it finds the
    // new enemy.
    icon->m_Enemy = Sys::Battle()->m_EnemyManager->Create(em, true);
    icon->m_Enemy->_Icon = icon;
    icon->Refresh();
}

void SceneBoard::OnClickEnemies() {
    IconList list = Board().GetIconList([](const BattleIcon& icon) { return !icon.IsEnemy(); });
    list = UniUtil::Shuffle(std::move(list));
    // With fewer than 12 panels to choose from, a plain resize to 12 would add empty ones, which
    // the loop below would then use.
    list.resize(std::min<std::size_t>(list.size(), 12));
    for (const Ref<BattleIcon>& icon : list) {
        icon->ApplyKind(BTL_ICON_KIND::ENEMY, false);
        putEnemy(icon);
    }
}

void SceneBoard::OnClickStates() {
    int status = 1;
    for (const Ref<BattleIcon>& icon : Board().GetIconList()) {
        icon->ResetStatus();
        // Once the statuses run out, the remaining panels must still be reset, hence continue and
        // not break.
        if (status >= static_cast<int>(BTL_ICON_STATUS::FREE_0)) continue;
        icon->m_StatusDurability = Random::Range(1, 6);
        icon->ApplyStatus(static_cast<BTL_ICON_STATUS>(status), true);
        if (icon->IsGrass()) icon->ApplyTrapBadStatus(static_cast<BTL_PL_STATUS>(Random::Range(1, 9)), 50);
        ++status;
    }
    BattleGridMap& map = *Sys::Battle()->m_GridMap;
    // The diagonal from (0, 0) to (5, 5), so the changed cells share no row or column.
    for (int row = 0; row < 6; ++row)
        map.At(row, row).m_Status =
            static_cast<BTL_MAP_STATUS>(Random::Range(1, static_cast<int>(BTL_MAP_STATUS::FREE_0)));
    map.m_MapRows[4].m_Status = BTL_MAP_LINE_STATUS::OVERRUN;
    map.m_MapCols[1].m_Status = BTL_MAP_LINE_STATUS::VERSE;
    if (map.ValidRectChange(0, 3, 1, 2)) map.SetRectChange(0, 3, 1, 2, BTL_MAP_RECT_STATUS::RINPUN, 3);
    map.ApplyTrapIcon();
}

void SceneBoard::OnClickEffects() {
    for (const Ref<BattleIcon>& icon : Board().GetIconList([](const BattleIcon& icon) { return !icon.IsEnemy(); })) {
        // m_Effect goes on from click to click. The face uses it before the increment, doping and
        // plus after it: at 2, the face is 2, the doping 3, and the plus is shown because 3 % 3 is
        // 0.
        icon->m_Effect = static_cast<BTL_ICON_EFFECT>(m_Effect++ % static_cast<int>(BTL_ICON_EFFECT::MAX_NUM));
        icon->m_GunType = icon->m_Kind == BTL_ICON_KIND::ATTACK && icon->m_Effect == BTL_ICON_EFFECT::NORMAL
                              ? BTL_ICON_GUN_TYPE::COMBO
                              : BTL_ICON_GUN_TYPE::NORMAL;
        icon->UpdateSprite();
        icon->SetDoping(true, static_cast<BTL_ICON_DOPING>(m_Effect % 6));
        icon->SetDispPlus(m_Effect % 3 == 0);
    }
}

}  // namespace zel
