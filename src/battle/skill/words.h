// The words in which rows tell what skills and effects do (row.h). `pl` is the agent that does it, `m` a member of its
// party, `em` an enemy.
#pragma once

#include "app/util/random.h"
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/setup.h"
#include "battle/agent/stocks.h"
#include "battle/agent/terms.h"
#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "battle/skill/skills.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"
#include "data/defs/skill_id.h"

namespace zel {

class BattleGridMap;
struct BattleAttackOption;
struct BattleIconComputeResult;
struct BattlePerformParam;
struct TargetHeal;

using KIND = BTL_ICON_KIND;

// ---- When a skill can be used ---------------------------------------------------------------------------------------

struct WhenWords {
    using MAP = BTL_MAP_STATUS;
    using LINE = BTL_MAP_LINE_STATUS;
    using RECT = BTL_MAP_RECT_STATUS;
    static constexpr KIND ATTACK = KIND::ATTACK, ENERGY = KIND::ENERGY, REPAIR = KIND::REPAIR, HERB = KIND::HERB;

    const PlayerParam& pl;
    const SKILL_ID id;
    const List<Ptr<PlayerParam>>& party = Sys::Battle()->Setting().m_MemberPlParams;
    BattleIconManager& board = *Sys::Battle()->m_IconManager;
    BattleGridMap& map = *Sys::Battle()->m_GridMap;
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();

    // Is there …?
    bool Enemy() const { return board.GetIconNum(KIND::ENEMY) > 0; }
    bool BigBoss() const { return Sys::Battle()->m_EnemyManager->IsExistBigBoss(); }
    bool Foe() const { return Enemy() || BigBoss(); }
    bool Panel(KIND kind) const { return !board.GetReplaceIconList(kind).empty(); }
    bool Plain(KIND kind) const { return board.GetReplaceValidIconNum(kind) > 0; }
    bool Quick(KIND kind) const { return !board.GetQuickIconList(kind).empty(); }
    bool Ailing() const { return board.GetAbnormalStatusIconNum() > 0; }
    bool Trap() const { return !board.GetTrapIconList().empty(); }
    bool Ground() const { return !map.GetTrapMapList().empty(); }
    bool OrdinaryGun() const {
        return std::ranges::any_of(board.GetIconList(ATTACK), [](const Ref<BattleIcon>& icon) {
            return !icon->IsShellPanel() && !icon->IsGoldPanel() && !icon->IsOriginalPanel();
        });
    }
    bool Free(MAP status) const { return map.GetTrapMapList(status).empty(); }
    bool Free(LINE status) const { return map.GetTrapMapLineList(status).empty(); }
    bool Free(RECT status, bool corners) const { return map.GetTrapMapRectList(status, corners).empty(); }

    bool AnotherRests() const {
        for (std::size_t i = 0; i < pl._skills.size(); ++i)
            if (pl._skills[i] > 0 && SKILL_ID{pl._skills[i]} != id && pl._skill_rest_turns[i] >= 1) return true;
        return false;
    }
};

// ---- What it does to the board --------------------------------------------------------------------------------------

struct Few {  // panels
    int min, max;
    Few(int num) : min(num), max(num) {}
    Few(int _min, int _max) : min(_min), max(_max) {}
    Few Half() const { return {min / 2, max / 2}; }
    Few Less(int num) const { return {std::max(min - num, 0), std::max(max - num, 0)}; }
};

struct BoardWords {
    using MAP = BTL_MAP_STATUS;
    using LINE = BTL_MAP_LINE_STATUS;
    using RECT = BTL_MAP_RECT_STATUS;
    using GUN = BTL_ICON_GUN_TYPE;
    using SUB = BTL_ICON_EFFECT_SUB_TYPE;
    using FX = BTL_ICON_EFFECT;
    static constexpr KIND ATTACK = KIND::ATTACK, ENERGY = KIND::ENERGY, REPAIR = KIND::REPAIR, HERB = KIND::HERB,
                          ENEMY = KIND::ENEMY, ANY = KIND::MAX_NUM;
    static constexpr int EVERY = 999;

    BattleSkillComputer& computer;
    const Ptr<PlayerParam> agent;
    const SKILL_ID id;
    PlayerParam& pl = *agent;
    BattleIconManager& board = *computer.m_IconManager;
    BattleGridMap& map = *board.m_GridMap;
    EnemyManager& enemies = *computer.m_EmManager;
    BattleSetting& setting = *computer.m_BtlSetting;
    BattlePerformParam& shown = computer.PfParam();
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    const bool big = setting.m_IsBigBossStage;
    IconList changed = *board.m_ReplacedIconList, last;  // by all steps, and by the last one

    BoardWords(BattleSkillComputer& _computer, Ptr<PlayerParam> _agent, SKILL_ID _id)
        : computer(_computer), agent(std::move(_agent)), id(_id) {}

    template <class T>
    static T At(const List<T>& list, int level) {
        return ByLevel(list, level);
    }

    void Shuffle() {
        computer.m_IsPlSkillBlockCheckFailed = !board.ShuffleAllWithBlockCheck();
        board.SetAllIconNeutral(false);
    }
    void Request(const IconList& panels) {
        computer.RequestFlush(panels);
        board.SetIconListNeutral(false, panels);
    }
    IconList Square() {
        const int row = Random::Range(0, 4), col = Random::Range(0, 4);
        IconList panels;
        for (int i = 0; i < 9; ++i) panels.push_back(board.m_GridMap->GetIcon(row + i / 3, col + i % 3));
        return panels;
    }

    void Turn(KIND from, KIND to, Few num, BTL_ICON_EFFECT effect = {}, GUN gun = {}) {
        last.clear();
        if (num.max <= 0) return;
        const bool done =
            board.ReplaceIconListWithBlockCheck(from, to, from == ENEMY, num.min, num.max, effect, gun, true);
        computer.m_IsPlSkillBlockCheckFailed = !done;
        if (done) last = *board.m_ReplacedIconList;
        for (const Ref<BattleIcon>& icon : last)
            if (!changed.Contains(icon)) changed.push_back(icon);
        board.m_ReplacedIconList = Make<IconList>(changed);
        board.SetIconListNeutral(false, changed);
    }
    void Polish() {
        const List<int> rates{battle.LuckyBringReplaceRateNormal, battle.LuckyBringReplaceRateHigh,
                              battle.LuckyBringReplaceRateGold};
        static constexpr BTL_ICON_EFFECT kEffects[] = {BTL_ICON_EFFECT::NORMAL, BTL_ICON_EFFECT::HIGH,
                                                       BTL_ICON_EFFECT::GOLD};
        for (const Ref<BattleIcon>& icon : last)
            if (const int drawn = UniUtil::DevideRandom(rates); drawn > 0)
                board.ReplaceIconToKind(icon, ATTACK, kEffects[drawn]);
    }
};

// ---- And what else --------------------------------------------------------------------------------------------------

struct SkillWords : BoardWords {
    using BoardWords::BoardWords;
    using Result = BattleIconComputeResult;
    // What befalls an enemy; those whom it doesn't concern aren't even told.
    struct Change {
        std::function<void(Enemy&)> act;
        std::function<bool(const Enemy&)> whom;

        Change() = default;
        template <std::invocable<Enemy&> Do>
        requires(!std::same_as<Do, Change>) Change(const Do& _act) : act(_act) {}
        template <class Test, class Do>
        Change(const Test& _whom, const Do& _act) : act(_act), whom(_whom) {}
        explicit operator bool() const { return static_cast<bool>(act); }
        void operator()(Enemy& em) const { act(em); }
    };
    using Damage = std::function<int(Enemy&, Result&)>;
    // What spares an enemy a condition: it is immune to poisons, which may be told or just seen, to anything that
    // weakens, or a boss. With NOTHING the change looks for itself.
    enum GUARD { BIO, BIO_TOLD, BIO_SEEN, DEBUFF, NO_BOSS, NOTHING };
    // A burst strikes a big boss by rules of its own; others don't even aim at one that is immune to them.
    enum REACH { BOARD, BIG_BOSS, BURST, OPEN_BIG_BOSS };

    const int more = pl._passive_happou_barrier_add_dur;  // of every barrier
    bool aimed = false;                                   // at some, or at nobody
    bool struck = false;                                  // results of a blow are to be shown
    bool seen = false;                                    // anything at all is
    float held = 0;                                       // a number that later steps need

    static int Between(int min, int max) { return Random::Range(min, max + 1); }
    static int Down(float value) { return static_cast<int>(std::floor(value)); }
    template <class Do>
    void party(bool dead_too, const Do& act) const {
        for (const Ptr<PlayerParam>& member : setting.m_MemberPlParams)
            if (dead_too || !member->IsDie()) act(*member);
    }
    void Attack() { shown._IsAttackToEnemy = true; }

    // ---- Blows --------------------------------------------------------------------------------------------------

    // The condition, if the enemy takes it; true when there is something to show.
    bool change(Enemy& em, Result& result, GUARD guard, const Change& act);
    using Conditions = std::array<bool, static_cast<std::size_t>(ENEMY_CONDITION::MAX_NUM)>;
    static Conditions conditionsOf(const Enemy& em);
    void mark(const Enemy& em, const Conditions& before);
    // Whatever changes the conditions of an enemy, its marks follow.
    template <class Do>
    void marking(Enemy& em, const Do& act) {
        const auto before = conditionsOf(em);
        act(em);
        mark(em, before);
    }
    // What an earlier step did to an enemy is not shown again.
    void forget(const Ref<BattleIcon>& icon) const {
        if (!struck) icon->m_ComputeResult->Clear(), icon->m_AllComputeResults.clear();
    }

    // Whoever strikes, strikes everyone on the board, unless others were chosen before: a row whose BOARD chooses none
    // needs a WHEN that asks for the same ones, or it could be used up on nobody.
    void aim() {
        computer.beginTotals();
        if (!aimed && computer.m_ReqFlushComboList.empty()) Request(board.GetIconList(KIND::ENEMY));
    }
    // Every enemy of the request takes what `damage` says, and survivors a condition.
    void Deal(const Damage& damage, GUARD guard = BIO, const Change& act = {}, float chance = 1, REACH reach = BOARD);
    void hitBigBoss(const Damage& damage, const Change& act, GUARD guard = BIO);
    bool fell(const Ref<BattleIcon>& icon);
    int slay(const std::function<bool(Enemy&, Result&)>& falls);  // gives how many
    int cut(int dmg, Enemy& em, Result& result) const {
        return computer.calcDamageCut(pl, std::max(dmg, 1), em, result, true, false, id == SKILL_ID::BIG_PUNCH);
    }

    // With its own attack and its guns, each so many times.
    int power(const PlayerParam& m, Enemy& em, Result& result, float base, float arms,
              const BattleAttackOption& option) const;
    int blow(Enemy& em, Result& result, float base, float arms, const BattleAttackOption& option) const {
        const int dmg = power(pl, em, result, base, arms, option);
        return !option._apply_fixed_dmg                  ? cut(dmg, em, result)
               : EnemyDef::IsFixedDmgInvalid(em.Param()) ? 0
                                                         : std::max(dmg, 1);
    }
    void Strike(float base, float arms, const BattleAttackOption& option, GUARD guard = BIO, const Change& act = {},
                float chance = 1) {
        Deal([&](Enemy& em, Result& result) { return blow(em, result, base, arms, option); }, guard, act, chance);
    }
    // … and at a big boss, too, perhaps in another manner.
    void StrikeFoes(float base, float arms, const BattleAttackOption& option, GUARD guard = BIO, const Change& act = {},
                    const BattleAttackOption* on_boss = nullptr) {
        const auto strike = [&](Enemy& em, Result& result) {
            return blow(em, result, base, arms, on_boss && em.IsBigBoss() ? *on_boss : option);
        };
        Deal(strike, guard, act, 1, BIG_BOSS);
    }
    const BattleAttackOption& manner(const Enemy& em) const {
        return em.IsBigBoss() ? battle.AttackOption_NormalAttack : battle.AttackOption_Missile;
    }
    void Flurry() {  // of its own attack
        Deal([&](Enemy& em, Result& result) {
            const int hits = Between(battle.HasaidanAttackNumMin, battle.HasaidanAttackNumMax);
            result._PlAtkMultiHit = pl.IsTrance() ? battle.HasaidanAttackNumMax : hits;
            return blow(em, result, static_cast<float>(result._PlAtkMultiHit), 1, battle.AttackOption_BaseAtkSkill);
        });
    }
    void Barrage() {  // of its guns
        Deal(
            [&](Enemy& em, Result& result) {
                const int hits = std::max(Between(battle.ReppuAttackNumMin, battle.ReppuAttackNumMax), 1);
                result._PlAtkMultiHit = hits;
                return blow(em, result, 0, static_cast<float>(hits), battle.AttackOption_Missile);
            },
            BIO, {}, 1, BIG_BOSS);
    }
    const Enemy* Bird() const {  // the big boss, if it is one
        const Ptr<Enemy>& boss = enemies.m_BigBoss;
        return boss && boss->Param().BigBossTypeMulti().Contains(BIG_BOSS_TYPE::BIRD) ? boss.get() : nullptr;
    }
    void Snipe(float base, const Change& act = {});  // at the big boss
    void Hits(int num) {
        for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) icon->m_ComputeResult->_PlAtkMultiHit = num;
        shown._BigBossResult._PlAtkMultiHit = num;
    }
    void Fire(float base, float arms) {
        Deal([&](Enemy& em, Result& result) { return blow(em, result, base, arms, manner(em)); }, BIO, {}, 1, BIG_BOSS);
    }
    void Empty(int& stock) {  // one shot of each gun for everything in store
        Fire(1, static_cast<float>(stock));
        stock = 0;
    }
    float Crowd() const { return static_cast<float>(enemies.m_EmList.size()); }

    // Shares of an enemy's hit points. Some are immune to that.
    Damage Pelt(int min, int max, float percent) const;
    Damage Spit() const {
        return Pelt(battle.SpitFireAttackNumMin, battle.SpitFireAttackNumMax,
                    static_cast<float>(battle.SpitFireEmHPMulRate));
    }
    Damage OfAll(float share) const;
    Damage OfRest(float share) const;
    Damage OfRestSparing(float share) const;      // nobody falls
    Damage Through(const Damage& damage) const {  // weakened by what guards the enemy
        return [=, this](Enemy& em, Result& result) {
            const int dmg = damage(em, result);
            return dmg > 0 ? cut(dmg, em, result) : 0;
        };
    }
    void Refuel(float base, float add) {  // a party has one gauge
        const auto panels = static_cast<float>(computer.m_ReqFlushComboList.size());
        PlayerParam& leader = *computer.m_PlParam;
        leader._energy_num += (base + add * (panels - 1)) * static_cast<float>(leader._next_energy_num);
    }

    // Some fall at once, and the others are told so, or get a condition. Gives how many.
    int Slay(float percent, bool spare_strong = true, const Change& spared = {}, GUARD guard = BIO);
    // Death takes some, perhaps after a condition for all, and only those who never fall at once see it miss them.
    int Claim(float percent, const Change& first = {});
    void Deathly();  // whoever fell is seen to die a death without wounds
    void Reap(int& atk_up);

    void Echo(int fallen) {
        if (fallen == 0) return;
        pl._is_zankyo_empty = 0;
        Step(pl._is_zankyo, skill.ZankyoMax, fallen);
    }
    void Scorch();

    // Enemies lose a share of their strength, but not their life.
    template <class Share>
    void Cut(const EnemyList& targets, const Share& share, bool critical = false) {
        shown._TempSkillApplyList.clear();
        struck = true;
        for (const Ptr<Enemy>& em : targets) {
            Result& result = *em->_Icon->m_ComputeResult;
            result.Clear();
            em->_Icon->m_AllComputeResults.clear();
            EnemyParam& param = em->Param();
            result._EmHpBefore = param._hp;
            if (!EnemyDef::IsPDmgInvalid(param, false))
                result._EmDmg = std::clamp(share(param, param._hp), 0, std::max(param._hp - 1, 0));
            em->ReceiveDamage(result._EmDmg);
            result._IsEmDmgCritical = critical;
            shown._TempSkillApplyList.push_back(em->_Icon);
        }
        board.SetIconListNeutral(false, shown._TempSkillApplyList);
        Attack();
    }
    void GravityBomb();
    void Pay(int hp);
    void PayShare() { Pay(std::min(Up(battle.Lebecca_OwnDmgRate * static_cast<float>(pl._hp)), pl._hp - 1)); }

    // The panels go, and small enemies with them; only the panels count.
    void Clear();

    // ---- Great skills -------------------------------------------------------------------------------------------

    struct Strength {
        float rate = 0;
        bool armed = false;
    };
    template <class T>
    static Strength Alone(T rate) {
        return {static_cast<float>(rate), false};
    }
    template <class T>
    static Strength Alone(const List<T>& rates, int level) {
        return Alone(At(rates, level));
    }
    template <class... Args>
    static Strength Armed(const Args&... args) {
        return {Alone(args...).rate, true};
    }
    static Strength ArmedFrom1(const List<float>& rates, int level) { return {At(rates, level), level >= 1}; }
    Strength Eclipse() const;

    // Skills of this kind have boosts of their own.
    float boost(const PlayerParam& from) const {
        float mul = from._ex_skill_dmg_mul_rate;
        if (from.IsYellowCandy()) mul += At(battle.YellowCandyExDmgMulRate, from._yellow_candy_level);
        return from.IsOnceExSkillUp() ? mul + from._once_ex_skill_up_dmg_mul_rate : mul;
    }
    int onStage(int dmg) const {
        return computer.m_StageSpEnvList.Contains(STAGE_SP_ENV::SP_3)
                   ? Up(battle.SpEnv_NimbrelBurstMulRate * static_cast<float>(dmg))
                   : dmg;
    }
    void Release(Strength given);

    // The whole party at once. What the last of them has counts for all.
    void Burst();
    void Bloom(PlayerParam& m) const {
        if (m.IsPhalaenopsis()) m._is_phalaenopsis += battle.AkashicRecordsPhalaenopsisAddTurnNum;
    }

    // ---- Conditions ---------------------------------------------------------------------------------------------

    enum ICE { SHELTERS, SHELTERS_SEEN, SHELTERS_TOLD, THAT_DOES_NOT_SHELTER };  // whoever is frozen in
    void Afflict(GUARD guard, const Change& act, REACH reach = BOARD, ICE ice = SHELTERS);
    void AfflictBigBoss(const Change& act);  // whatever it is immune to
    void Weaken(int turn, float atk_rate, float dmg_rate, ICE ice = SHELTERS) {
        Afflict(
            DEBUFF, [=](Enemy& em) { em.SetBreak(turn, atk_rate), em.SetDefBreak(turn, dmg_rate); }, BIG_BOSS, ice);
        Attack();
    }
    void Smoke(int turn);
    void Shorten(REACH reach) {  // those who have just come
        Afflict(BIO_TOLD,
                {[](const Enemy& em) { return em.IsBigBoss() || (em.IsAppearApply() && !em.IsShort()); },
                 [&](Enemy& em) { em.SetShort(skill.MamorubekimonoShortTurnNum); }},
                reach, THAT_DOES_NOT_SHELTER);
        for (const Ref<BattleIcon>& icon : shown._TempSkillApplyList) icon->m_Enemy->SetAppearApply(false);
        pl._is_koku_yasha_active = true;
    }
    void Either(void (Enemy::*one)(int), int turn, void (Enemy::*other)(int), int other_turn) {  // … likewise
        Afflict(BIO_TOLD,
                {[](const Enemy& em) { return em.IsAppearApply(); },
                 [=](Enemy& em) { UniUtil::CheckRate(50) ? (em.*one)(turn) : (em.*other)(other_turn); }},
                BOARD, THAT_DOES_NOT_SHELTER);
    }
    void FourWinds() {  // one each for four enemies; a few get any
        static constexpr void (Enemy::*kWinds[])(int) = {&Enemy::SetEnten, &Enemy::SetHyoga, &Enemy::SetKyofu,
                                                         &Enemy::SetRaigo};
        const int turns[] = {battle.HyogaEntenShotTurnNum, battle.HyogaEntenShotTurnNum, battle.KyofuShotTurnNum,
                             battle.RaigoShotTurnNum};
        const bool many = enemies.m_EmList.size() > 3;
        std::vector<Ptr<Enemy>> left = enemies.m_EmList, chosen;
        while (many && chosen.size() < std::size(kWinds)) chosen.push_back(UniUtil::TakeRandom(left));
        const auto place = [&](const Enemy& em) {
            return std::ranges::find(chosen, &em, &Ptr<Enemy>::get) - chosen.begin();
        };
        Afflict(BIO_TOLD,
                {[&](const Enemy& em) { return !many || place(em) < std::ssize(chosen); },
                 [&](Enemy& em) {
                     const auto i = many ? place(em) : Random::Range(0, 4);
                     (em.*kWinds[i])(turns[i]);
                 }},
                BOARD, THAT_DOES_NOT_SHELTER);
    }
    int BindNet() const { return Between(battle.BindNetAvailableNumMin, battle.BindNetAvailableNumMax); }
    void Delay(const EnemyList& targets, int turn, REACH reach = BOARD);

    // ---- Panels -------------------------------------------------------------------------------------------------

    void Dope() {
        shown._TempSkillApplyList = board.GetIconList(HERB);
        pl.SetDoping(true);
    }
    void Load(std::initializer_list<KIND> kinds, BTL_ICON_DOPING with);
    void Lure(KIND from, int num, const Change& act = {});
    // Hearts become guns of the agent's own. Gives the new ones.
    IconList arm(int num, BTL_ICON_EFFECT effect);
    void FullCharge();
    void Bombs(int& stock, BTL_ICON_EFFECT effect);
    // Takes traps off panels, cells and rectangles; each kind is as likely as the others. It counts what it takes, so
    // that the stage waits before it lays new ones: whoever also cures panels does so afterwards. At a battle's start
    // it leaves rectangles. Gives how many are missing.
    int Purge(int num, bool at_start = false);
    void clear(BattleMapInfo& cell, bool at_start = false);
    template <class Status>
    static int& countDestroyed(List<int>& counts, Status status) {
        const auto i = static_cast<std::size_t>(status);
        if (i >= counts.size()) counts.resize(i + 1);
        return ++counts[i];
    }

    // ---- The ground ---------------------------------------------------------------------------------------------

    void Cells(MAP status, int num, int kinds = 1);
    void InTurns(MAP status, int num) { Cells(status, num, 2); }  // and the next one
    void Rows(LINE status, int num) {
        const int first = Random::Range(0, std::max(map.RowNum() + 1 - num, 1));
        for (int row = first; row < std::min(first + num, map.RowNum()); ++row)
            map.m_MapRows.at(static_cast<std::size_t>(row)).m_Status = status;
    }
    void Block(RECT status, int more_cells, int num);
    void Rearm() {  // enemies can step into it
        for (const Ptr<Enemy>& em : enemies.m_EmList) em->SetTrapApply(false);
    }

    // ---- The party ----------------------------------------------------------------------------------------------

    void Restore(PlayerParam& m, float percent) { m.AddDUR(m.CalcDURRate(percent)), m.RepairBreak(); }
    void Restore(float percent) { Restore(pl, percent); }
    template <class Hp, class Dur>
    void Heal(PlayerParam& m, Hp hp_percent, Dur dur_percent) {
        TargetHeal heal(m._frame);
        heal.hp_heal = m.CalcHPRate(static_cast<float>(hp_percent));
        heal.dur_heal = m.CalcDURRate(static_cast<float>(dur_percent));
        m.AddHP(heal.hp_heal);
        if (heal.dur_heal > 0) m.AddDUR(heal.dur_heal), m.RepairBreak(), heal.shield_repair = id != SKILL_ID::NONE;
        shown._PlHealList.push_back(heal);
        seen = true;
    }
    template <class Rate>
    void HealBoth(PlayerParam& m, Rate percent) {
        Heal(m, percent, percent);
    }
    // For every panel that has become another.
    void HealByPanels(KIND kind);
    void Unite(PlayerParam& m, int heal_rate);
    void Generate();
    // All skills but the one that does it rest less.
    void Recharge(PlayerParam& m, SKILL_ID own, int turns) {
        for (std::size_t i = 0; i < m._skills.size(); ++i)
            if (m._skills[i] > 0 && (&m != &pl || SKILL_ID{m._skills[i]} != own))
                m._skill_rest_turns[i] = std::max(m._skill_rest_turns[i] - turns, 0);
    }
    PlayerParam& Chosen();
    void Counter(COUNTER_TYPE type, int turn, float base = 1, float arms = 1) {
        SetCounter(pl, turn, type, base, arms);
    }
    void Answer() { pl._counter_base_atk_rate = pl._counter_arms_atk_rate = 1; }
    void Barrier(PlayerParam& m, int& state, int durability);
    float IceWall(const PlayerParam& m) const {
        return static_cast<float>(In(m, AGENT_CAMP::WELLINGTON) ? skill.HyobakuKekkaiDurRate_MatchCamp
                                                                : skill.HyobakuKekkaiDurRate);
    }
    void CoverShield();
    void Chant() { Step(pl._chant_level), pl._is_chant = 1, Shine(SKILL_TRANCE_COLOR::YELLOW); }
    void ProtectShell(int num) { pl._is_shell_protect = num, pl._is_anti_trap = pl._is_once_anti_bio = 0; }
    void SpendQuantum(int num) {
        if (pl._is_quantum_energy > 0) pl._is_quantum_energy = std::max(pl._is_quantum_energy - num, 0);
    }
    void ChargeQuantum() { Step(pl._is_quantum_energy, pl._quantum_energy_max, battle.QuantumEnergy_Charge); }

    // ---- States that grow ---------------------------------------------------------------------------------------

    static void Step(int& level, int most = 3, int by = 1) { level = std::min(level + by, most); }
    static void Fill(int& stock, int most) { stock = std::max(stock, most); }
    void Shine(SKILL_TRANCE_COLOR color) { pl._trance_color = color; }
    void Summon(int& state, int& level) {  // it falls with the armour and begins anew
        const bool there = state >= 1 && pl._durability > 0;
        state = 1;
        level = there ? std::min(level + 1, 3) : 1;
        Restore(100);
    }
    void Share(int& to, int& from);
    void BreakGods();
    void Stance(int PlayerParam::*stance) {  // only one of the party holds it
        PlayerParam* target = &pl;
        if (setting.IsBattleModeTag())
            target = &Chosen();
        else
            shown._PlSkillTargetFrame = pl._frame;
        party(true, [&](PlayerParam& m) { m.*stance = 0; });
        target->*stance = skill.TatakainoGokuiAvailableTurnNum;
        --pl._is_mario_ball;
    }
    void Order();

    // ---- Stocks -------------------------------------------------------------------------------------------------

    void Use(int& stock, int& level, int most) { --stock, Step(level, most); }
    void Cartridge(int& stock, int& level) {
        --stock;
        if (level >= pl._is_cartridge_level_max) return;
        ++level;
        shown._IsPlCartridgeLevelUp = true;
    }
    void Sosuiken(int& stock, int& level) {
        --stock;
        level += level < At(skill.SosuikenLevelMax, pl._matsurika_level);
    }
    // Heals shares of hit points and durability. Broken armour is put together, or gets nothing.
    enum ARMOUR { REPAIR_ARMOUR, SPARE_BROKEN };
    template <class Hp, class Dur>
    void Mend(PlayerParam& m, Hp hp_percent, Dur dur_percent, ARMOUR armour = REPAIR_ARMOUR, bool detox = false) {
        mend(m, static_cast<float>(hp_percent), static_cast<float>(dur_percent), armour, detox);
    }
    void mend(PlayerParam& m, float hp_percent, float dur_percent, ARMOUR armour, bool detox);
    void Raise(int hp_percent);  // one of the fallen stands up, and all the others are healed
    void Rise(PlayerParam& m);   // after it fell: silence holds for whoever comes back
    // The whole party, those of the camp by another share; the fallen of the camp stand up.
    // With REPAIR_ARMOUR armed.
    void Rally(AGENT_CAMP camp, float percent, float percent_of_camp, ARMOUR armour = REPAIR_ARMOUR);
    void AddBarrier(PlayerParam& m, int& state, int durability);
    void Adjust(int& first, int& second, int& third) {
        first = computer.m_ChosenLevels[0], second = computer.m_ChosenLevels[1], third = computer.m_ChosenLevels[2];
    }
    void Grasp();  // what the agent's current grasp of things gives

    // Instant death, and for those who are spared one chance for each of these.
    struct Curses {
        float death, debuff;
        int debuff_turn;
        float big_boss_rate, atk_def_rate, darkness;
        int darkness_turn;
        float paralysis;
        int paralysis_turn;
    };
    void Doom(const Curses& curses, float last_rate, const Change& last);

    // ---- More panels --------------------------------------------------------------------------------------------

    // Which have changed is in m_ReplacedIconList.
    void Cure(int num = EVERY);  // those with a status first
    void CureApart();            // … all, and to be seen after those that were turned
    void Repair(int num, const BattleIconManager::Filter& broken);
    void Repair(const IconList& panels);
    void Brighten();             // half panels become golden, useless ones whole
    void PurgeAndCure(int num);  // ground and panel at once
    void CureAndGild(int cures, int gold, int shells, GUN gun);
    void Feast(int charge, FX gun, GUN shell, KIND second, FX special);
    void Wings(int charge);
    void Replaced(const IconList& panels) {
        for (const Ref<BattleIcon>& icon : panels)
            if (!changed.Contains(icon)) changed.push_back(icon);
        board.m_ReplacedIconList = Make<IconList>(changed);
        board.SetIconListNeutral(false, panels);
        seen |= !panels.empty();
    }
};

#define FEW(name) Few(battle.name##_Min, battle.name##_Max)
#define PANELS(...)                                     \
    void(std::ranges::for_each(last, [&](auto& panel) { \
        auto& icon = *panel;                            \
        __VA_ARGS__;                                    \
    }))
#define Anyone(...)                                            \
    std::ranges::any_of(party, [](const Ptr<PlayerParam>& p) { \
        const PlayerParam& m = *p;                             \
        return __VA_ARGS__;                                    \
    })
#define EACH(...) party(false, [&](PlayerParam& m) { __VA_ARGS__; })
#define ALL(...) party(true, [&](PlayerParam& m) { __VA_ARGS__; })
#define MATES(camp, ...)                      \
    party(false, [&](PlayerParam& m) {        \
        if (!In(m, AGENT_CAMP::camp)) return; \
        __VA_ARGS__;                          \
    })
#define EM(...) [&](Enemy& em) { __VA_ARGS__; }
#define EM_WHO(whom, ...)                                      \
    {                                                          \
        [&](const Enemy& em) { return whom; }, EM(__VA_ARGS__) \
    }
#define FOES(...)                                                        \
    std::ranges::for_each(enemies.m_EmList, [&](const Ptr<Enemy>& _em) { \
        Enemy& em = *_em;                                                \
        __VA_ARGS__;                                                     \
    })
#define EM_SHARE(...) [&](EnemyParam& em, int hp) { return (__VA_ARGS__); }
#define DMG(...)                                               \
    [&]([[maybe_unused]] Enemy& enemy, Result& result) {       \
        [[maybe_unused]] const EnemyParam& em = enemy.Param(); \
        return (__VA_ARGS__);                                  \
    }
#define CURSES(from, level)                                                                                            \
    {                                                                                                                  \
        float(At(from##DeathRate, level)), float(At(from##DebuffRate, level)), At(from##DebuffTurn, level),            \
            At(from##DebuffBigBossAtkRate, level), At(from##DebuffAtkDefRate, level),                                  \
            float(At(from##DarknessRate, level)), At(from##DarknessTurn, level), float(At(from##ParalyzeRate, level)), \
            At(from##ParalyzeTurn, level)                                                                              \
    }
#define VENOM(from, level)                                                                               \
    static_cast<float>(At(from##PoisonRate, level)),                                                     \
        EM(em.SetPoison(At(from##PoisonTurn, level), em.IsBigBoss() ? At(from##PoisonHpRate, level) : 0, \
                        em.IsBigBoss() ? At(from##PoisonDmgMax, level) : 0))
#define BARE(from, level, strength) \
    static_cast<float>(At(from##KaijiRate, level)), EM(em.SetKaiji(At(from##KaijiTurn, level), strength))

}  // namespace zel
