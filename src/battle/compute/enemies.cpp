// Which enemies a stage has, how strong they are, and which of them comes next.
#include <numeric>

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/random.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/battle_rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/turn_states.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/quests.h"
#include "data/player/enemy_book.h"
#include "data/player/quest_data.h"

namespace zel {

namespace {

constexpr AGENT_TYPE kAllColours{5};  // of a stage's Em_Type

// The levels and values of a battle: EX stages have their own.
struct Strength {
    // Both are references, so a Strength is made anew where it is needed and must not outlive the
    // setting or the stage.
    const BattleSetting& setting;
    const QuestDifficultySet& stage;

    // The addition is the same for usual and EX levels. On tower floor 4, when levels go by the
    // floor, it is 4 * 3 - 3 = 9, and a level of 10 becomes 19.
    int Lv(int usual, int ex) const { return add + (setting.m_IsExMode ? ex : usual); }
    // An EX stage without a key of its own falls back to the usual one. The answer refers into the
    // stage and is no copy.
    const std::string& StatusKey() const {
        return setting.m_IsExMode && !stage.Ex_Enemy_StatusKey.empty() ? stage.Ex_Enemy_StatusKey
                                                                       : stage.Enemy_StatusKey;
    }
    Ptr<const SO_EnemyReferenceData> Tables() const {
        return EnemyDef::GetEnemyRefferenceData(setting.m_BattleMode, StatusKey());
    }
    template <class Row>
    void Set(EnemyParam& em, const Row& row, int diff_lv) const {
        // Works on any row whose fields bear these names. The diff_lv is an index into both lists
        // of rates and is not checked here, so it has to lie within them.
        const BattleCmnParam& battle = *Params::Battle();
        const auto at = static_cast<std::size_t>(diff_lv);
        // An enemy enters at full strength, hence the value and its maximum are set together. The
        // shield in CreateBossEmParam is reckoned from this maximum.
        em._hp = em._hp_max = Up(battle.DiffLevelEnemyHpMulRate[at] * static_cast<float>(row.hp));
        em._atk = em._atk_max = Up(battle.DiffLevelEnemyAtkMulRate[at] * static_cast<float>(row.attack));
        em._def = em._def_max = 0;
        em._lv = row.lv, em._gold = row.gold, em._exp = row.exp, em._score = row.score;
        em._is_aura = !StatusKey().empty();
    }

    // Filled from the two references above it, so it has to stay declared after them. EX2 takes
    // the stage's own addition from 1 upwards and the general one otherwise; outside EX2 only
    // stages that go by the floor add something.
    const int add = setting.m_IsEx2Mode
                        ? stage.Very_Add_EmLv >= 1 ? stage.Very_Add_EmLv : Params::Battle()->VHAddEnemyLevel
                    : setting.m_IsEmLevelFromFloor ? setting.m_TowerFloor * 3 - 3
                                                   : 0;
};
// Boss, medic and mimic rows have underscored names, and this gives them the ones that Set reads.
struct Values {
    int lv, hp, attack, gold, exp, score;
    template <class Row>
    explicit Values(const Row& row)
        : lv(row._lv), hp(row._hp), attack(row._attack), gold(row._gold), exp(row._exp), score(row._score) {}
};

// Ids are appended but rates replaced, so it belongs on a fresh record, once. A second call would
// leave the old ids in front of the new ones.
template <class Number, class Rates>
void SetDrops(EnemyParam& em, float rate, const List<Number>& items, const Rates& rates) {
    em._drop_rate = rate;
    for (const Number item : items) em._drop_item_ids.push_back(ItemIdCount(item));
    em._drop_item_rates.assign(rates.begin(), rates.end());
}

// Builds one entry of the stage's table. It is a pattern from which enemies are copied later, so
// nothing here is particular to one that is already on the board.
EnemyParam NormalEnemy(const Strength& s, const EnemyNormalTypeAdapter& row, ENEMY_ID id, ENEMY_SKIN skin,
                       bool has_high_type) {
    EnemyParam em;
    em._id = id;
    em._type = row.agent_type, em._rank = row.rank, em._enemy_type = row.enemy_type;
    em._atk_turn = row.turn;
    em._skin = skin;
    s.Set(em, row, s.setting.m_DiffLevel);

    const std::optional<Quest_Stage_DropRow>& drops = Sys::Battle()->Setting().GetStageData().m_StageDropData;
    // The comparison relies on the order of ENEMY_TYPE: the stage's drops are for normal ones and
    // for RIM and whatever follows it. Types in between keep the drops of their row.
    const bool of_stage = row.enemy_type == ENEMY_TYPE::NORMAL || row.enemy_type >= ENEMY_TYPE::RIM;
    if (!drops || !of_stage)
        SetDrops(em, static_cast<float>(row.drop), row.drop_item, row.drop_rate);
    else if (row.rank == ENEMY_NML_RANK::HIGH)
        SetDrops(em, static_cast<float>(drops->_high_drop), drops->_high_set_item_id, drops->_high_rate);
    else if (row.rank == ENEMY_NML_RANK::MID)
        SetDrops(em, static_cast<float>(drops->_mid_drop), drops->_mid_set_item_id, drops->_mid_rate);
    else if (row.rank == ENEMY_NML_RANK::LOW)
        SetDrops(em, drops->_low_drop, drops->_low_set_item_id, drops->_low_rate);
    // Comes after the drops, which would set the rate again. The items stay listed, but at a rate
    // of 0.
    if (s.setting.m_IsDropNone) em._drop_rate = 0;

    // Set before GetEnemyType is asked just below, whose answer decides about the countdown.
    if (has_high_type && row.rank == ENEMY_NML_RANK::HIGH)
        em._generic_enemy_type = static_cast<ENEMY_TYPE>(s.stage.Em_High_Type);
    const ENEMY_TYPE type = em.GetEnemyType();
    // The four types named here get no countdown. The others take the row's, or 5 where it has
    // none, and the stolen ones a general value.
    if (type != ENEMY_TYPE::NORMAL && type != ENEMY_TYPE::RIM && type != ENEMY_TYPE::DEM && type != ENEMY_TYPE::SEM)
        em._cnt_down = row.enemy_type == ENEMY_TYPE::STOLEN ? Params::Battle()->StolenEscapeCountdown
                       : row.countdown < 1                  ? 5
                                                            : row.countdown;
    if (id == ENEMY_ID::GENERIC) {
        em._big_boss_type_multi = {EnemyDef::GetGenericBigBossType(row.rank)};
    } else if (const BIG_BOSS_TYPE kind = EnemyDef::GetBigBossType(em._id, skin); kind != BIG_BOSS_TYPE::NORMAL) {
        em._big_boss_type_multi = {kind};
    } else {
        // The lists of kinds must not end up empty, since the first entry is read below and
        // GetFinalAttack goes by the whole list. Hence NORMAL is put in where nothing is known.
        em._big_boss_type_multi = EnemyDef::GetBigBossTypeList(EnemyDef::GetBigBossTypeMulti(em._id, skin));
        if (em._big_boss_type_multi.empty()) em._big_boss_type_multi = {BIG_BOSS_TYPE::NORMAL};
    }
    em._big_boss_type = em._big_boss_type_multi[0];
    return em;
}

// Medics and mimics. In the tutorial they strike in every turn and carry nothing.
template <class Row>
EnemyParam Companion(const Strength& s, const Row& row, ENEMY_ID id, AGENT_TYPE type) {
    EnemyParam em;
    em._id = id, em._type = type;
    em._big_boss_type_multi = {BIG_BOSS_TYPE::NORMAL};
    em._atk_turn = s.setting.m_IsTutorial ? 1 : row._turn;
    em._is_appear_random_turn = !s.setting.m_IsTutorial;
    s.Set(em, Values(row), s.setting.m_DiffLevel);
    return em;
}

// The arms only choose the list of items; the strength is the same for all three kinds.
EnemyParam Mimic(const Strength& s, const Em_Mimic_TblRow& row, AGENT_TYPE type, ARMS_KIND arms) {
    EnemyParam em = Companion(s, row, ENEMY_ID::MIMIC, type);
    em._enemy_arms_kind = arms;
    em._cnt_down = 3;
    // Leaves before the items are filled in, so here the list stays empty, unlike in NormalEnemy.
    if (s.setting.m_IsDropNone) return em;
    const List<double>& items = arms == ARMS_KIND::GUN     ? row._gun_drop_item
                                : arms == ARMS_KIND::ARMOR ? row._armor_drop_item
                                                           : row._tank_drop_item;
    // In the tutorial the items are there but the rate is 0, so nothing is carried off.
    SetDrops(em, s.setting.m_IsTutorial ? 0 : static_cast<float>(row._drop), items, row._drop_rate);
    return em;
}

// Gathers the entries that pass the test and copies one of them at random. The caller gets a
// record of its own and may change it without touching the table, or null if nothing fits.
template <class Test>
Ptr<EnemyParam> Any(const List<EnemyParam>& table, const Test& test) {
    List<const EnemyParam*> fits;
    for (const EnemyParam& em : table)
        if (test(em)) fits.push_back(&em);
    return fits.empty() ? nullptr : Make<EnemyParam>(*UniUtil::GetRandom(fits));
}
Ptr<EnemyParam> OfId(const List<EnemyParam>& table, ENEMY_ID id) {
    return Any(table, [=](const EnemyParam& em) { return em._id == id; });
}
// Compares the row's own type, not the high type that NormalEnemy may have lent to a HIGH one.
Ptr<EnemyParam> OfType(const List<EnemyParam>& table, ENEMY_TYPE type) {
    return Any(table, [=](const EnemyParam& em) { return em._enemy_type == type; });
}
// Who asks for NORMAL is content with GENERIC, because a stage of generic enemies stores its
// ordinary ones under that id. For NORMAL_MU the id must match exactly.
Ptr<EnemyParam> OfRank(const List<EnemyParam>& table, ENEMY_NML_RANK rank, ENEMY_ID id) {
    return Any(table, [=](const EnemyParam& em) {
        return em._enemy_type == ENEMY_TYPE::NORMAL && em._rank == rank &&
               (em._id == id || (id == ENEMY_ID::NORMAL && em._id == ENEMY_ID::GENERIC));
    });
}

}  // namespace

// ---- The stage's tables ---------------------------------------------------------------------------------------------

void BattleComputer::initEnemy(bool is_initial) {
    const std::optional<Quest_Stage_BigBossRow>& big = m_BtlSetting->GetStageData().m_StageBigBossData;
    // The big boss stage has a rate of its own, but only if its data is there.
    m_EmAppearRate = m_BtlSetting->m_IsBigBossStage && big ? big->_Enemy_Appear_Rate : Stage().EnemyAppearRate;
    m_MedicAppearRate = Stage().Medic_Appear_Rate;
    initMakeEmSetTable();
    const List<EnemyBookData>& met = m_BtlSetting->m_ActualParam._enemy_book_tmp;
    // When this runs again, a mimic already in the book of this battle counts as having come,
    // which keeps a second one away. On the first call none has.
    m_MimicAppear = !is_initial && std::ranges::count(met, ENEMY_ID::MIMIC, &EnemyBookData::_enemy_id) > 0;
    // The key bosses are settled once. A later call renews the table alone, so that those already
    // beaten do not return.
    if (is_initial) initMakeSpEmSetTable();
}

// Fills m_EnemyParam, from which CheckGetNormalEnemy and rareEnemy draw. Normal ones go in first,
// and that matters: table[0] is the last resort when nothing else fits.
void BattleComputer::initMakeEmSetTable() {
    const Strength s{*m_BtlSetting, Stage()};
    const QuestDifficultySet& stage = s.stage;
    const BattleSetting& setting = s.setting;
    const Ptr<const SO_EnemyReferenceData> tables = s.Tables();
    const int high = s.Lv(stage.Em_High_Lv, stage.Ex_Em_High_Lv);
    // The function can run more than once in a battle, and without this the entries would pile up.
    m_EnemyParam.clear();

    const std::pair<ENEMY_NML_RANK, int> ranks[] = {{ENEMY_NML_RANK::LOW, s.Lv(stage.Em_Row_Lv, stage.Ex_Em_Row_Lv)},
                                                    {ENEMY_NML_RANK::MID, s.Lv(stage.Em_Mid_Lv, stage.Ex_Em_Mid_Lv)},
                                                    {ENEMY_NML_RANK::HIGH, high}};
    // Adds up to three entries, one for each rank that the tables know at its level. A missing row
    // is passed over, so whoever draws must be ready to find no one.
    const auto add_normal = [&](AGENT_TYPE type, ENEMY_ID id) {
        for (const auto& [rank, lv] : ranks) {
            const auto row = EnemyDef::GetNormalEnemyStatus(*tables, type, rank, lv);
            if (!row) continue;
            // The mu ones are kept apart from the stage's character: they never turn generic, wear
            // no skin and get no high type.
            const bool mu = id == ENEMY_ID::NORMAL_MU, generic = setting.m_IsGenericEnemy && !mu;
            m_EnemyParam.push_back(NormalEnemy(s, *row, generic ? ENEMY_ID::GENERIC : id,
                                               mu ? ENEMY_SKIN{} : setting.m_SkinEnemy,
                                               !mu && (generic || setting.m_IsHighTypeGenericSkill)));
        }
    };
    // Those of all colours have one strength of medics.
    const int hard_medic = stage.Em_Type == kAllColours ? stage.Medic_lv : stage.Ex_Medic_lv;
    // Moon and rune have the strength of medics. What sets them apart is the id, the skin and
    // being protectors.
    const auto add_medic = [&](ENEMY_ID id, ENEMY_SKIN skin) {
        const Em_Medic_TblRow* row = EnemyDef::GetMedicEnemyStatus(*tables, s.Lv(stage.Medic_lv, hard_medic));
        if (!row) return;
        m_EnemyParam.push_back(Companion(s, *row, id, AGENT_TYPE::SPECIAL));
        m_EnemyParam.back()._skin = skin;
        m_EnemyParam.back()._is_protector = id != ENEMY_ID::MEDIC;
    };
    // Walks through the enum by number up to STOLEN, so the order of ENEMY_TYPE matters here. All
    // of them take the level of the HIGH rank.
    const auto add_high_types = [&](AGENT_TYPE type, ENEMY_TYPE first) {
        for (int high_type = static_cast<int>(first); high_type <= static_cast<int>(ENEMY_TYPE::STOLEN); ++high_type)
            if (const auto row = EnemyDef::GetHighTypeEnemyStatus(*tables, type, ENEMY_TYPE{high_type}, high))
                m_EnemyParam.push_back(NormalEnemy(s, *row, ENEMY_ID::NORMAL, setting.m_SkinEnemy, false));
    };

    // Four colours at three ranks give up to twelve normal entries. With the medic the table is
    // complete: such a stage has no mimics, high types, guards or mu.
    if (stage.Em_Type == kAllColours) {
        for (int type = 0; type < 4; ++type) add_normal(AGENT_TYPE{type}, ENEMY_ID::NORMAL);
        return add_medic(ENEMY_ID::MEDIC, ENEMY_SKIN::NORMAL);
    }
    add_normal(stage.Em_Type, ENEMY_ID::NORMAL);
    add_medic(ENEMY_ID::MEDIC, ENEMY_SKIN::NORMAL);
    add_medic(ENEMY_ID::MOON, setting.m_SkinEnemy);
    add_medic(ENEMY_ID::RUNE, setting.m_SkinEnemy);
    // Without a colour the types before RAT are left out, and there are no mimics. This fits
    // rareEnemy, which gives those a weight of 0 in such stages.
    if (stage.Em_Type == AGENT_TYPE::NONE) {
        add_high_types(AGENT_TYPE::NONE, ENEMY_TYPE::RAT);
    } else {
        // One row serves all three arms. If it is missing, the stage has no mimics, and a draw for
        // one comes back empty.
        const Em_Mimic_TblRow* mimic =
            EnemyDef::GetMimicEnemyStatus(*tables, stage.Em_Type, s.Lv(stage.Mimic_lv, stage.Ex_Mimic_lv));
        for (const ARMS_KIND arms : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
            if (mimic) m_EnemyParam.push_back(Mimic(s, *mimic, stage.Em_Type, arms));
        add_high_types(stage.Em_Type, ENEMY_TYPE::PROTECTER);
    }
    add_normal(AGENT_TYPE::NONE, ENEMY_ID::NORMAL_MU);
}

void BattleComputer::initMakeSpEmSetTable() {
    const QuestDifficultySet& stage = Stage();
    BattleSetting& setting = *m_BtlSetting;
    // A copy, so that drawing from it at random leaves the stage's own list alone.
    List<ENEMY_ID> source =
        setting.m_IsExMode && !stage.ExKeySpEmSetList.empty() ? stage.ExKeySpEmSetList : stage.KeySpEmSetList;
    // At least one boss, but no more than the list has. For a list of three, a wish of 0 gives 1
    // and a wish of 5 gives 3; an empty list gives 0.
    const int count = std::min(std::max(setting.m_KeyBravoNum, 1), source.Count());
    setting.m_ConstKeySpEmIDList.clear();
    // Both lists receive the same ids. The first keeps the whole line-up, while nextKeyBoss takes
    // from the second until it is empty.
    const auto add = [&](ENEMY_ID id) {
        setting.m_ConstKeySpEmIDList.push_back(id);
        setting.m_RestKeySpEmIDList.push_back(id);
    };
    // With all bosses in play they are drawn at random, and a big boss stage takes the whole list
    // whatever the count. The EX tower picks by floor: floor 1 has the first and floor 12 of a
    // list of ten the tenth. Other stages take the first ones in order.
    if (stage.IsAllBoss)
        for (int i = 0; i < count; ++i) add(UniUtil::TakeRandom(source));
    else if (setting.m_IsBigBossStage)
        for (const ENEMY_ID id : source) add(id);
    else if (setting.m_QuestKind == QUEST_KIND::EX_TOWER && !source.empty())
        add(source[std::clamp(setting.m_TowerFloor - 1, 0, source.Count() - 1)]);
    else
        for (int i = 0; i < count; ++i) add(source[i]);
}

// ---- Who comes ------------------------------------------------------------------------------------------------------

bool BattleComputer::CheckApperKeySpEm() const {
    const BattleSetting& setting = *m_BtlSetting;
    // A shout stands in for the number of kills, but not for the rest: no key boss may be present,
    // and one must be left to come.
    return !m_EmManager->IsExistKeyBoss() && !setting.m_RestKeySpEmIDList.empty() &&
           (setting.m_KillEmNumPerKeySpEm >= setting.m_EnemyNum || setting.m_IsShout);  // one can shout for it
}

// Some sleep behind their guards, some take turns, and tanks wake after a while.
void BattleComputer::CheckEnemyState() {
    using ID = ENEMY_ID;
    for (const Ptr<Enemy>& em : m_EmManager->m_EmList) {
        EnemyParam& param = em->Param();
        // Does nothing when the form is already right, so the turns until an attack are not set
        // back and the icon is not redrawn each time this is called. The record changes before the
        // icon is told to read it.
        const auto become = [&](int form, std::optional<int> attacks_every = {}) {
            if (param._transform_no == form) return;
            param._transform_no = form;
            // The interval and the turns that remain are set together, so the new rhythm begins at
            // once and no rest of the old one is waited for.
            if (attacks_every) param._atk_turn = param._rest_atk_turn = *attacks_every;
            if (em->_Icon) em->_Icon->ApplyEnemyParam();
        };
        switch (param.GetEnemyId()) {
            case ID::LAZY:
            case ID::PROLAZY:
                // Goes both ways: if one of the two guards comes back, so does form 1.
                become(m_EmManager->IsExistEnemy(ID::MOON, ID::RUNE) ? 1 : 2);
                break;
            case ID::P_NOCTUR:
            case ID::P_FLORAL:
            case ID::P_VERDA:
                become(m_EmManager->IsExistEnemy(ID::PARASITE_SEED_A, ID::PARASITE_SEED_B) ? 1 : 2);
                break;
            case ID::GUARDER:
            case ID::LEBHART: {
                // A round has five turns: rest at 0, 1 and 2, attack at 3 and 4. One that came in
                // with a _base_turn of 3 is shifted: its turn 0 counts as 3, so it attacks on
                // turns 0 and 1 while the other rests.
                const bool rests = (param._turn + param._base_turn) % 5 < 3;
                become(rests ? 1 : 2, rests ? 0 : 1);
                break;
            }
            case ID::TANK:
            case ID::WORMORIGIN_A:
            case ID::WORMORIGIN_B:
            case ID::GLANHART:
            case ID::PARASITE_SEED_A:
            case ID::PARASITE_SEED_B:
                // Asked only of those in form 1, so waking happens once. From then on they strike
                // every second turn, first after two.
                if (param._transform_no == 1 && param._turn >= Stage().TankActiveTurn(m_BtlSetting->m_IsExMode))
                    become(2, 2);
                break;
            default:
                break;
        }
    }
}

// The list of remaining bosses must not be empty; CheckApperKeySpEm has made sure of that for
// CheckAndSetEnemy. The one that comes is taken out of the list, so that it does not come twice.
Ptr<EnemyParam> BattleComputer::nextKeyBoss() {
    const Strength s{*m_BtlSetting, Stage()};
    const BattleSetting& setting = s.setting;
    m_BtlSetting->m_SpEmTurnNum = -1;
    // The shout is spent here, whether or not it was needed, and a note is kept that there was
    // one. Otherwise the next boss would come by the same shout.
    m_BtlSetting->m_IsCallKeyBravo |= std::exchange(m_BtlSetting->m_IsShout, false);
    ENEMY_ID boss = UniUtil::TakeRandom(m_BtlSetting->m_RestKeySpEmIDList), host{};
    // EX2 is asked before EX, so a stage in both modes takes the EX2 parasite.
    const ENEMY_ID parasite = setting.m_IsEx2Mode  ? s.stage.VeryParasiteEm
                              : setting.m_IsExMode ? s.stage.ExParasiteEm
                                                   : s.stage.ParasiteEm;
    // If the stage has a parasite, it becomes the boss and the one drawn becomes its host, which
    // CreateBossEmParam receives as sub_id.
    if (parasite != ENEMY_ID::NONE) host = std::exchange(boss, parasite);
    const Ptr<EnemyParam> param = CreateBossEmParam(boss, host, s.Lv(s.stage.Boss_Lv, s.stage.Ex_Boss_Lv),
                                                    setting.m_SkinEnemy, ENEMY_ID::NONE, setting.m_DiffLevel);
    param->_is_key_boss = true;
    param->_en_seq_id = m_BtlSetting->GetEnemySeqId();
    return param;
}

// Gives each enemy panel of the list its enemy. Whether the way is free for a key boss is found
// out once and noted again as soon as one comes, so that several panels in one fall bring no more
// than one.
void BattleComputer::CheckAndSetEnemy(const IconList& panels, ENEMY_POP_TYPE pop_type) {
    bool blocked = m_EmManager->IsExistKeyBoss() || m_EmManager->IsExistBigBoss();
    for (const Ref<BattleIcon>& icon : panels) {
        if (!icon->IsEnemy()) continue;
        // The order of the test matters: with the way blocked, the conditions for a boss are not
        // asked at all.
        const bool boss = !blocked && CheckApperKeySpEm();
        const Ptr<EnemyParam> param = boss ? nextKeyBoss() : CheckGetNormalEnemy(pop_type);
        if (boss) {
            blocked = true;
            PfParam()._IsAppearKeySpBravo = true;
            Sys::Sound()->PlaySE(SE_NAME::BOSS_APPEAR_1);
        }
        const Ptr<Enemy> em = m_EmManager->Create(*param, true);
        // Panel and enemy are tied both ways before Refresh, which then finds the enemy in place.
        icon->m_Enemy = em;
        em->_Icon = icon;
        m_IconManager->m_IsEnDrop = true;
        icon->Refresh();
    }
}

// A rare one, or null.
Ptr<EnemyParam> BattleComputer::rareEnemy() {
    const QuestDifficultySet& stage = Stage();
    BattleSetting& setting = *m_BtlSetting;
    // Drawn between 0 and 99.9 and compared with the stage's rate below: a rate of 100 lets every
    // draw pass, a rate of 0 none.
    const float drawn = Random::Range(0.0f, 99.9f);
    // In the story the first rare one can be made certain, after more than two kills. The option
    // is taken away at once, so this works a single time; it also sets aside the draw below.
    const bool forced = setting.m_IsStory && !setting.m_IsFirstClear && setting.m_KillEmNumPerKeySpEm > 2 &&
                        setting.CheckStageOption(STAGE_OPTION::TUTORIAL_ONCE_RARE_EN_FIX);
    if (forced) setting.RemoveStageOption(STAGE_OPTION::TUTORIAL_ONCE_RARE_EN_FIX);

    // Stolen ones have a draw of their own before the usual one, and it grows with the picked-up
    // agents in the set. For one id the party's own agent counts once, however many times it is
    // there, while each helper adds its rate.
    if (stage.Stolen_Appear_Rate > 0) {
        const BattleCmnParam& battle = *Params::Battle();
        float rate = 0;
        for (const AGENT_ID id : setting.m_EventMainBonusAgents) {
            bool own = false;
            for (const Ptr<PlayerParam>& agent : setting.m_SetPlParams) {
                if (agent->_agent_id != id) continue;
                if (agent->_is_helper)
                    rate += battle.StolenPickupHelperSetAppearRate;
                else if (!std::exchange(own, true))
                    rate += battle.StolenPickupMainSetAppearRate;
            }
        }
        // If the table has no stolen one, the usual draw goes on as if this had failed.
        if (UniUtil::CheckRate(rate))
            if (const Ptr<EnemyParam> stolen = OfType(m_EnemyParam, ENEMY_TYPE::STOLEN)) return stolen;
    }
    if (!forced && drawn >= stage.RareEnemy_Appear_Rate) return nullptr;

    const bool colourless = stage.Em_Type == AGENT_TYPE::NONE;
    const auto coloured = [&](int rate) { return colourless ? 0 : rate; };
    // Those on the board are counted with those beaten. With 20 needed, 18 beaten and 3 present,
    // no rare one comes any more. A mimic that has already come lifts this, and big boss stages do
    // not know it.
    if (!colourless && !m_MimicAppear && !setting.m_IsBigBossStage &&
        setting.m_KillEmNumPerKeySpEm + m_EmManager->m_EmList.Count() >= setting.GetStageData().m_Enemy_Num)
        return nullptr;  // the boss is near
    // The position is the number of the type: 0 stands for mimics, the others for ENEMY_TYPE. The
    // bare zeros hold the places of types that are not drawn here, and without them all that
    // follow would shift.
    const int weights[] = {coloured(m_MimicAppear ? 0 : stage.Mimic_Appear_Rate),
                           coloured(stage.Protecter_Appear_Rate),
                           coloured(stage.Ninja_Appear_Rate),
                           coloured(stage.Immunity_Appear_Rate),
                           coloured(stage.Rim_Appear_Rate),
                           coloured(stage.Dem_Appear_Rate),
                           coloured(stage.Sem_Appear_Rate),
                           stage.Rat_Appear_Rate,
                           stage.Plant_Appear_Rate,
                           0,
                           0,
                           stage.Suphic_Appear_Rate,
                           stage.Raphic_Appear_Rate,
                           stage.Dephic_Appear_Rate,
                           stage.Propeller_Appear_Rate,
                           0,
                           stage.Stolen_Appear_Rate};
    // A draw needs something to share out, so weights that come to nothing end here.
    if (std::accumulate(std::begin(weights), std::end(weights), 0) < 1) return nullptr;
    const int type = UniUtil::DevideRandom(weights);
    // This can be null when the table lacks the type, and CheckGetNormalEnemy then turns to an
    // ordinary enemy.
    if (type > 0) return OfType(m_EnemyParam, ENEMY_TYPE{type});
    // From now on the mimic's weight is 0, so a second one is not drawn.
    m_MimicAppear = true;
    return OfId(m_EnemyParam, ENEMY_ID::MIMIC);
}

// Tries in turn what the pop type asks for, a rare one, an ordinary one of a drawn rank, and
// finally the first entry of the table. The result is therefore never null, provided that the
// table is not empty.
Ptr<EnemyParam> BattleComputer::CheckGetNormalEnemy(ENEMY_POP_TYPE pop_type) {
    using POP = ENEMY_POP_TYPE;
    using RANK = ENEMY_NML_RANK;
    const QuestDifficultySet& stage = Stage();
    const List<EnemyParam>& table = m_EnemyParam;
    // The ranks count from 1 and the draw from 0, hence the addition.
    const auto drawn_rank = [&] {
        const int rates[] = {stage.Em_Row_Appear_Rate, stage.Em_Mid_Appear_Rate, stage.Em_High_Appear_Rate};
        return RANK{1 + UniUtil::DevideRandom(rates)};
    };
    // Such a boss has the level of an ordinary enemy of the given rank, so it grows with the
    // stage. Where that rank is missing, the stage's plain low level serves.
    const auto boss = [&](ENEMY_ID id, RANK as, ENEMY_ID status = ENEMY_ID::NONE) {
        const Ptr<EnemyParam> like = OfRank(table, as, ENEMY_ID::NORMAL);
        return CreateBossEmParam(id, ENEMY_ID::NONE, like ? like->_lv : stage.Em_Row_Lv, ENEMY_SKIN{}, status,
                                 m_BtlSetting->m_DiffLevel);
    };

    Ptr<EnemyParam> em;
    switch (pop_type) {
        // Calls whichever guard is missing, moon before rune, and a medic when both are there. If
        // neither of the two bosses is present, em stays null and the usual ways below decide.
        case POP::BOSS_SKILL:
            if (m_EmManager->IsExistKeyBoss(ENEMY_ID::LAZY, ENEMY_ID::PROLAZY))
                em = OfId(table, !m_EmManager->IsExistEnemy(ENEMY_ID::MOON)   ? ENEMY_ID::MOON
                                 : !m_EmManager->IsExistEnemy(ENEMY_ID::RUNE) ? ENEMY_ID::RUNE
                                                                              : ENEMY_ID::MEDIC);
            break;
        case POP::TANK_SKILL:
            em = OfId(table, ENEMY_ID::MEDIC);
            break;
        case POP::TANK: {
            // The EX choice applies only if the stage has EX tanks at all; otherwise the usual pop
            // type holds in EX mode too.
            const bool ex = m_BtlSetting->m_IsExMode && stage.Ex_Tank_Enemy_Count > 0;
            const int pop = ex ? stage.Ex_Tank_Pop_Type : stage.Tank_Pop_Type;
            em = pop == 1   ? boss(ENEMY_ID::GUARDER, RANK::HIGH)
                 : pop == 2 ? boss(ENEMY_ID::L_SORCERER, RANK::LOW)
                 : pop == 3 ? boss(ENEMY_ID::F_SORCERER, RANK::LOW)
                            : boss(ENEMY_ID::TANK, RANK::LOW);
            break;
        }
        case POP::LOW_ONLY:
            em = OfRank(table, RANK::LOW, ENEMY_ID::NORMAL);
            break;
// Covers the cases whose name is the same in both enums. A type missing from the table leaves em
// null, and the draws below follow.
#define TYPE(name)                            \
    case POP::name:                           \
        em = OfType(table, ENEMY_TYPE::name); \
        break;
            TYPE(PLANT)
            TYPE(NAGA)
            TYPE(CONTROL_SYSTEM)
            TYPE(RAT)
            TYPE(PROPELLER)
            TYPE(GUARD_BIT)
            TYPE(STOLEN)
#undef TYPE
        case POP::MU:
            em = OfRank(table, drawn_rank(), ENEMY_ID::NORMAL_MU);
            break;
        case POP::WORM_ORIGIN_A:
            em = boss(ENEMY_ID::WORMORIGIN_A, RANK::LOW);
            break;
        case POP::WORM_ORIGIN_B:
            em = boss(ENEMY_ID::WORMORIGIN_B, RANK::LOW);
            break;
        case POP::PARASITE_SEED_A:
            em = boss(ENEMY_ID::PARASITE_SEED_A, RANK::LOW);
            break;
        case POP::PARASITE_SEED_B:
            em = boss(ENEMY_ID::PARASITE_SEED_B, RANK::LOW);
            break;
        case POP::GLANHART:
            // The tables are asked for the tank's values, while id, colour and behaviour stay its
            // own. LEBHART borrows from the guarder in the same way.
            em = boss(ENEMY_ID::GLANHART, RANK::LOW, ENEMY_ID::TANK);
            break;
        case POP::LEBHART:
            em = boss(ENEMY_ID::LEBHART, RANK::HIGH, ENEMY_ID::GUARDER);
            break;
        default:
            break;
    }
    // Rare ones keep away while a key boss or another rare one is present.
    if (!em && !m_EmManager->IsExistKeyBoss() && !m_EmManager->IsExistRareEnemy()) em = rareEnemy();
    if (!em) em = OfRank(table, drawn_rank(), ENEMY_ID::NORMAL);
    if (!em) em = Make<EnemyParam>(table[0]);  // a stage without that rank

    const ENEMY_ID big = m_BtlSetting->m_BigBossEnemyId;
    // Beside these big bosses a plain enemy gives way to a mu one of the same rank. Generic ones,
    // medics and special types stay, and so does the plain one if the table has no mu of that
    // rank.
    if (m_BtlSetting->m_IsBigBossStage && (EnemyDef::IsBigBossSoloRapture(big) || EnemyDef::IsBigBossNeoRapture(big)) &&
        em->_id == ENEMY_ID::NORMAL && em->_enemy_type == ENEMY_TYPE::NORMAL)
        if (const Ptr<EnemyParam> mu = OfRank(table, em->_rank, ENEMY_ID::NORMAL_MU)) em = mu;
    // The number is taken last, when it is settled who comes, so an enemy that was exchanged uses
    // none up.
    em->_en_seq_id = m_BtlSetting->GetEnemySeqId();
    return em;
}

// Builds a boss from up to three ids: boss is who it is, sub_id the host of a parasite, status_id
// whose values it borrows. It never returns null but throws if the tables know neither form of it,
// so the callers here use the record straight away.
Ptr<EnemyParam> BattleComputer::CreateBossEmParam(ENEMY_ID boss, ENEMY_ID sub_id, int lv, ENEMY_SKIN skin,
                                                  ENEMY_ID status_id, int diff_lv) {
    const Strength s{*m_BtlSetting, Stage()};
    const bool parasite = EnemyDef::IsPricilla(boss),
               shielded = s.stage.Boss_Shield_Ratio > 0 && EnemyDef::IsBoss(boss);
    // Chooses whose row is read: a parasite has its host's values, another boss those of status_id
    // if one is given, and else its own.
    const ENEMY_ID as = parasite ? sub_id : status_id != ENEMY_ID::NONE ? status_id : boss;
    // Shielded bosses have tables of their own.
    const std::optional<ENEMY_ID> pro = shielded && !parasite ? EnumFrom<ENEMY_ID>("PRO" + EnumText(as)) : std::nullopt;
    const Ptr<const SO_EnemyReferenceData> tables = s.Tables();
    // On a shielded stage FORTRESS is first looked for as PROFORTRESS. If no such id exists, or it
    // has no row at this level, the plain one is used. The enemy's own id is not changed by this.
    const Spb_Param_TblRow* row = EnemyDef::GetBossEnemyStatus(*tables, pro.value_or(as), lv);
    if (!row) row = EnemyDef::GetBossEnemyStatus(*tables, as, lv);
    if (!row) throw Error(fmt::format("nobody knows a boss {} of level {}", EnumText(as), lv));  // the server might

    const Ptr<EnemyParam> em = Make<EnemyParam>();
    em->_id = boss, em->_sub_id = sub_id;
    em->_generic_en_id = parasite ? sub_id : EnemyDef::GetGenericEnId(boss);
    // A parasite takes its colour from the host, but its kind, just below, from itself.
    em->_type = EnemyDef::GetBossEnemyType(parasite ? sub_id : boss, skin);
    em->_big_boss_type = EnemyDef::GetBigBossType(boss, skin);
    em->_big_boss_type_multi = {em->_big_boss_type};
    em->_is_appear_random_turn = false;
    em->_atk_turn = 1;
    em->_skin = skin;
    s.Set(*em, Values(*row), diff_lv);
    em->_skill_turn = row->_skill_turn, em->_move_turn = row->_move_turn;

    if (EnemyDef::IsTransform(boss)) em->_transform_no = 1;
    // If one of its sort is already there, the newcomer begins in its attacking form in half the
    // cases. The base turn of 3 is what keeps it there when CheckEnemyState next reckons the
    // round.
    if ((boss == ENEMY_ID::GUARDER || boss == ENEMY_ID::LEBHART) && m_EmManager->IsExistEnemy(boss) &&
        UniUtil::CheckRate(50.0f))
        em->_transform_no = 2, em->_base_turn = 3, em->_rest_atk_turn = 1;  // two take turns
    // Must follow Set, which fills _hp_max: a ratio of 50 and 2000 HP give a shield of 1000.
    if (s.stage.Boss_Shield_Ratio > 0 && EnemyDef::IsBoss(boss))
        em->_durability = em->_durability_max =
            Up(static_cast<float>(s.stage.Boss_Shield_Ratio) * 0.01f * static_cast<float>(em->_hp_max));
    // The form has a say in this, so it stands after the lines that set it. It overrides the 1
    // from above for those without normal attacks.
    if (!EnemyDef::IsNormalAtkType(boss, em->_transform_no)) em->_atk_turn = 0;

    // These rows keep ten items and ten rates in numbered columns, and here they become the two
    // lists that SetDrops wants. The same number belongs in the same place of both.
    const auto ten = [&](const auto& from) {
        SetDrops(*em, static_cast<float>(from._drop),
                 List<float>{from._drop_item_01, from._drop_item_02, from._drop_item_03, from._drop_item_04,
                             from._drop_item_05, from._drop_item_06, from._drop_item_07, from._drop_item_08,
                             from._drop_item_09, from._drop_item_10},
                 List<float>{from._drop_rate_01, from._drop_rate_02, from._drop_rate_03, from._drop_rate_04,
                             from._drop_rate_05, from._drop_rate_06, from._drop_rate_07, from._drop_rate_08,
                             from._drop_rate_09, from._drop_rate_10});
    };
    const std::optional<Quest_Stage_DropRow>& drops = m_BtlSetting->GetStageData().m_StageDropData;
    const EmParamSkin_TblRow* dress =
        skin == ENEMY_SKIN::NORMAL
            ? nullptr
            : EnemyDef::GetEnemySkinParam(skin, boss, ENEMY_TYPE::NORMAL, ENEMY_NML_RANK::NORMAL);
    // What the stage lays down goes first, then what belongs to the skin, then the boss's own row.
    // The three are not mixed.
    if (drops)
        SetDrops(*em, static_cast<float>(drops->_boss_drop), drops->_boss_set_item_id, drops->_boss_rate);
    else if (dress)
        ten(*dress);
    else
        ten(*row);
    if (s.setting.m_IsDropNone) em->_drop_rate = 0;

    // For a parasite the host is asked once more, as it was for values and colour.
    if (EnemyDef::IsBossExt2Type(parasite ? sub_id : boss, ENEMY_TYPE::NORMAL)) em->_cnt_down = s.stage.BossCountdown;
    // Both ends of the change are noted now, so that they are known before the blow that brings it
    // about.
    if (EnemyDef::IsHitTransform(boss)) {
        em->_transform_before_boss = boss;
        em->_transform_after_boss = EnemyDef::GetTransformAfter(boss);
    }
    return em;
}

// ---- Special panels -------------------------------------------------------------------------------------------------

namespace {
// States in which new panels turn out better.
float LuckOf(const PlayerParam& pl) {
    const BattleCmnParam& battle = *Params::Battle();
    // Several states at once add up. The last row is one state with two marks, which therefore
    // counts once even if both are set.
    return Sum(0.0f, {{pl[_is_aoki_tsubasa], battle.AokiTsubasaAddPanelApperRate},
                      {pl[_is_burnup], battle.BurnupHighPanelApperRate},
                      {pl[_is_battlecry], battle.BurnupHighPanelApperRate},
                      {pl[_is_arc_general], battle.BurnupHighPanelApperRate},
                      {pl[_is_cerberus], battle.BurnupHighPanelApperRate},
                      {pl[_is_orthros], battle.BurnupHighPanelApperRate},
                      {pl[_is_astral_buddy], battle.BurnupHighPanelApperRate},
                      {pl[_is_starlight], battle.StarlightAddPanelApperRate},
                      {pl[_is_santa_up], battle.SantaUpAddPanelApperRate},
                      {pl[_is_todoroku_raimei], battle.StarlightAddPanelApperRate},
                      {pl[_is_teheros], battle.StarlightAddPanelApperRate},
                      {pl[_is_kokuryu_supply], battle.KokuryuOriginaPanelAddApperRate},
                      {pl[_is_panicking_ray], battle.PanickingRayOriginaPanelAddApperRate},
                      {pl[_is_blackd_derringer], battle.BlackdDerringerOriginaPanelAddApperRate},
                      {pl[_is_magical_girl], battle.MagicalGirlOriginaPanelAddApperRate},
                      {pl[_is_track_buster], battle.PanickingRayOriginaPanelAddApperRate},
                      {pl[_is_typhos_stamp], battle.TyphosStampAddPanelApperRate},
                      {pl[_is_deep_blood], battle.TyphosStampAddPanelApperRate},
                      {pl[_is_silent_pride], battle.TyphosStampAddPanelApperRate},
                      {pl[_is_hyakkaryouran], battle.StarlightAddPanelApperRate},
                      {pl[_is_hikaritatsu_meirai], battle.StarlightAddPanelApperRate},
                      {pl[_is_konjinogi], battle.StarlightAddPanelApperRate},
                      {pl._is_rola_samala, battle.StarlightAddPanelApperRate},
                      {pl._is_serious_cony, Params::Skill()->SeriousConyOriginaPanelAddApperRate},
                      {pl[_is_adel_t60] > 0 || pl._is_adel_t60_a > 0, battle.AdelT60AddPanelApperRate}});
}
}  // namespace

// Sums over the living members how likely each special panel is, then hands list and sums to the
// board, which does the dealing. Nothing is changed on the panels until the whole party has been
// asked.
void BattleComputer::CheckSupplyIconAffects(const IconList& list) {
    const BattleCmnParam& battle = *Params::Battle();
    const QuestDifficultySet& stage = Stage();
    BattleIconManager& board = *m_IconManager;
    constexpr float kGoldUpper = 4.8f;

    // What the party brings along.
    List<float> gold(5, battle.GoldIconApperRate), high(5, 0.0f), gun_types(19, 0.0f);
    std::map<BTL_ICON_EFFECT, float> originals;
    float shell = 0, sword = 0, xmas = 0, halloween = 0, daisy = 0, strong_shell = 0, light = 0, heart = 0,
          paralyse = 0, sleep = 0;
    // Stops at the end of the shorter list, so members may bring lists of other lengths than the
    // sums.
    const auto add = [](List<float>& sums, const List<float>& rates) {
        for (std::size_t i = 0; i < sums.size() && i < rates.size(); ++i) sums[i] += rates[i];
    };
    forLiving([&](const PlayerParam& pl) {
        add(gold, pl._gold_panel_apper_rate);
        // The order is that of BTL_ICON_KIND as the sums use it: gun, energy, repair, herb. Two
        // members who raise the same kind add 9.6 together.
        const bool upper[] = {IsGoldUpperGun(pl), IsGoldUpperEnergy(pl), IsGoldUpperRepair(pl), IsGoldUpperHerb(pl)};
        for (std::size_t kind = 0; kind < std::size(upper); ++kind) gold[kind] += upper[kind] ? kGoldUpper : 0;
        add(high, pl._high_panel_apper_rate);
        if (pl._is_apper_high_panel) add(high, pl._apper_kind_high_panel_rate);
        add(gun_types, pl._gun_type_add_apper_rate);
        shell += pl._shell_add_apper_rate;
        if (pl._is_apper_sword_panel) sword += pl._apper_sword_panel_rate;
        // Members with the same panel share one sum, so their rates join in a single deal instead
        // of two.
        if (pl._is_apper_original_panel) originals[pl._apper_effect_original_panel] += pl._apper_original_panel_rate;
        // The agent's own panels, if it has some, or else stronger guns.
        (pl._is_apper_original_panel ? originals[pl._apper_effect_original_panel] : high[0]) += LuckOf(pl);
        // Luck does not reach this second panel; it went to the first, or to the guns.
        if (pl._is_apper_original_panel_2)
            originals[pl._apper_effect_original_panel_2] += pl._apper_original_panel_rate_2;
        if (pl._is_apper_xmas_panel) xmas += pl._apper_xmas_panel_rate;
        if (pl._is_apper_halloween_panel) halloween += pl._apper_halloween_panel_rate;
        if (pl._is_apper_daisy_heart_panel) daisy += pl._apper_daisy_heart_panel_rate;
        if (pl._is_apper_strong_shell_panel) strong_shell += pl._apper_strong_shell_panel_rate;
        light += pl.IsSupplyShellS() ? battle.SupplyShellSApperRate : 0;
        heart += pl.IsSupplyShellH() ? battle.SupplyShellHApperRate : 0;
        paralyse += pl.IsSupplyShellParalyze() ? battle.SupplyShellParalyzeApperRate : 0;
        sleep += pl.IsSupplyShellSleep() ? battle.SupplyShellSleepApperRate : 0;
    });

    // Gold and the four kinds that burden the player are passed on whatever their rate, so the
    // board is called even for a rate of 0. Those that go through deal are not.
    board.CheckAndSetGoldPanel(list, gold);
    board.CheckAndSetHalfPanel(list, static_cast<float>(stage.Half_Panel_Apper_Rate));
    board.CheckAndSetUselessPanel(list, static_cast<float>(stage.Useless_Panel_Apper_Rate));
    board.CheckAndSetPeatPanel(list, static_cast<float>(stage.Peat_Panel_Apper_Rate));
    board.CheckAndSetAtpoisonPanel(list, static_cast<float>(stage.Atpoison_Panel_Apper_Rate));
    // Both the stage and its data must be there, since the rates for guns by type come with the
    // big boss.
    if (m_BtlSetting->m_IsBigBossStage)
        if (const auto& big = m_BtlSetting->GetStageData().m_StageBigBossData)
            board.CheckAndSetTypeGunPanel(list, *big, shell, gun_types);
    // Takes a method of the board as an argument, so that the test for a rate above 0 is written
    // once.
    const auto deal = [&](float rate, void (BattleIconManager::*set)(const IconList&, float)) {
        if (rate > 0) (board.*set)(list, rate);
    };
    deal(sword, &BattleIconManager::CheckAndSetSwordPanel);
    // An agent may name NORMAL as its panel, and there is nothing to deal then.
    for (const auto& [effect, rate] : originals)
        if (rate > 0 && effect != BTL_ICON_EFFECT::NORMAL) board.CheckAndSetOriginalPanel(list, rate, effect);
    // The light shell and the strong one end in the same panel, so their rates are added before
    // the single call.
    deal(light + strong_shell, &BattleIconManager::CheckAndSetEquipShellSPanel);
    deal(heart, &BattleIconManager::CheckAndSetEquipShellHPanel);
    deal(paralyse, &BattleIconManager::CheckAndSetEquipShellParalyzePanel);
    deal(sleep, &BattleIconManager::CheckAndSetEquipShellSleepPanel);
    for (int kind = 0; kind < 4; ++kind)
        if (const float rate = high[kind]; rate > 0) board.CheckAndSetHighPanel(list, rate, BTL_ICON_KIND{kind});
    deal(xmas, &BattleIconManager::CheckAndSetXmasPanel);
    deal(halloween, &BattleIconManager::CheckAndSetHalloweenPanel);
    deal(daisy, &BattleIconManager::CheckAndSetDaisyHeartPanel);
    if (BattleDef::CheckSerumPanel(*m_BtlSetting, m_StageTraps))
        deal(battle.AgentSoloRaptureSerumPanelAppearRate, &BattleIconManager::CheckAndSetSerumHeartPanel);
    // The traps come last, on panels that have already received whatever else fell to them.
    SupplyTraps(list);
}

}  // namespace zel
