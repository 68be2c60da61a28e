/*
 * Carries out the effects that agents have on enemies, on each other and on panels. The methods
 * for blows build a function that gives the damage to one enemy and hand it to Deal(); the others
 * write to enemies, agents or panels themselves. Many work for all agents in who, some for pl
 * alone. They leave what is to be seen in the lists of shown, name the show in show, and raise
 * seen when there is something to look at.
 */
#include "battle/skill/effect.h"

#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/records/attack_param.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/attack_option.h"

namespace zel {

// ---- Blows ----------------------------------------------------------------------------------------------------------

void EffectWords::Together(CUT how, const Rates& rates, const Change& act, REACH reach) {
    // With EVERY_TIME each agent's blow goes through the enemy's defence by itself, with ONCE only
    // their sum does: blows of 100 and 50 are cut as 100 and 50, or as one 150. Any other choice
    // leaves the sum uncut.
    const auto damage = [&](Enemy& em, Result& result) {
        int sum = 0, by_shield = 0;
        const auto through = [&](const PlayerParam& m, int dmg) {
            const int left = computer.calcDamageCut(m, std::max(dmg, 1), em, result, true, false, false);
            // Each cut reports its own share of the shield in the same field, so the shares are
            // added up here and written back at the end.
            by_shield += result._EmDurabilityDmg;
            return left;
        };
        for (const Ptr<PlayerParam>& m : who) {
            const auto [base, arms] = rates(*m);
            const int dmg = power(*m, em, result, base, arms, manner(em));
            sum += how == EVERY_TIME ? through(*m, dmg) : dmg;
        }
        // The joint blow is cut as if the last member of the party had dealt it, so the party must
        // not be empty.
        if (how == ONCE) sum = through(*setting.m_MemberPlParams.back(), sum);
        result._EmDurabilityDmg = by_shield;
        return sum;
    };
    Deal(damage, BIO, act, 1, reach);
}

void EffectWords::Brand(ENEMY_CONDITION mark, int EnemyParam::*by, const Rates& rates) {
    // Only enemies that bear the mark are aimed at, and this has to be settled before Deal().
    Request(board.GetEnemyIconListTargetStatus(mark)), aimed = true;
    const auto damage = [&](Enemy& em, Result& result) {
        // The enemy keeps the place of the agent who marked it, and that agent's strength counts,
        // not the user's: a 2 means the third of m_SetPlParams.
        const PlayerParam& m = *setting.m_SetPlParams.at(static_cast<std::size_t>(em.Param().*by));
        auto [base, arms] = rates(m);
        // A big boss always gets base rate 1, whatever the rates say; the arms rate stays.
        if (em.IsBigBoss()) base = 1;
        const int dmg = power(m, em, result, base, arms * Might(m, em), manner(em));
        return computer.calcDamageCut(m, std::max(dmg, 1), em, result, true, false, false);
    };
    Deal(damage, BIO, {}, 1, BIG_BOSS);
    Attack();
}

void EffectWords::Linger(bool (Enemy::*has)() const, void (Enemy::*mark)(int, int, int), float chance, float arms,
                         int turns, int times, float more_on_boss) {
    shown._TempSkillApplyList.clear();
    const auto strike = [&](Enemy& em, Result& result) {
        // The chance is a fraction and CheckRate() takes percent: 0.25 with 0.1 more on a boss
        // gives 35. It is drawn before immunity is looked at, so an immune enemy shows as such
        // only when the draw succeeds.
        if (!UniUtil::CheckRate((chance + (em.IsBigBoss() ? more_on_boss : 0)) * 100)) return;
        result._IsPlAtkEffectInvalided = em.IsAntiBio();
        if (em.IsAntiBio()) return;
        const BattleAttackOption& option = battle.AttackOption_NormalAttack;
        marking(em, EM((em.*mark)(turns, power(pl, em, result, 1, arms, option), times)));
    };
    for (const Ptr<Enemy>& em : enemies.m_EmList) {
        // An enemy that already has the state is passed over, so its turns aren't renewed. One
        // without a panel has no result to write to.
        if ((em.get()->*has)() || !em->_Icon) continue;
        forget(em->_Icon);
        strike(*em, *em->_Icon->m_ComputeResult);
        // Listed even when the chance failed or the enemy is immune.
        shown._TempSkillApplyList.push_back(em->_Icon);
    }
    if (enemies.IsExistBigBoss() && !(enemies.m_BigBoss.get()->*has)()) {
        Result result;
        strike(*enemies.m_BigBoss, result);
        shown._IsBigBossTargetSkill = true;
    }
    board.SetIconListNeutral(false, shown._TempSkillApplyList);
    // Only ever added to, so that an earlier effect that was seen isn't forgotten.
    seen |= !shown._TempSkillApplyList.empty() || shown._IsBigBossTargetSkill;
}

void EffectWords::Greet(const Change& act) {
    shown._TempSkillApplyList.clear();
    for (const Ptr<Enemy>& em : enemies.m_EmList) {
        if (!em->IsAppearApply() || !em->_Icon) continue;
        forget(em->_Icon);
        em->_Icon->m_ComputeResult->_IsPlAtkEffectInvalided = em->IsAntiBio();
        if (!em->IsAntiBio()) marking(*em, act);
        // Each enemy is greeted once, also when it is immune. One that has no panel yet keeps its
        // flag and is greeted at a later call.
        em->SetAppearApply(false);
        shown._TempSkillApplyList.push_back(em->_Icon);
    }
    board.SetIconListNeutral(false, shown._TempSkillApplyList);
    seen |= !shown._TempSkillApplyList.empty();
}

void EffectWords::Puppets(int turns) {
    const auto slap = [&](Enemy& em, Result& result) {
        // The computer keeps the rates for the attack it works out next, so they are set before
        // the loop: base 1 and nothing from arms.
        computer.m_FinalBaseAtkRate = 1, computer.m_FinalArmsAtkRate = 0;
        int sum = 0;
        // One blow for each source of attack, added up; together they do at least 1.
        for (const BattleAttackParam& source : pl._attack_params)
            sum += computer.calcFinalTotalPlAttack(pl, GetAtk(pl, source, false),
                                                   ApplyAttackParam(battle.AttackOption_Missile, source), em, result);
        return std::max(sum, 1);
    };
    Deal(slap, DEBUFF,
         EM(em.SetBreak(turns, battle.KairaiBreakAtkMulRate), em.SetDefBreak(turns, battle.KairaiBreakDefMulRate)));
}

void EffectWords::Whim(int guns, const List<int>& weights) {
    // These are the places in weights, so the caller has to keep to this order. A weight of 0
    // rules out that whim.
    enum { DEATH, DARKNESS, PARALYSIS, POISON, WEAKNESS };
    aim();
    Deal([&](Enemy& em, Result& result) {
        const EnemyParam& param = em.Param();
        const int whim = UniUtil::DevideRandom(weights);
        const bool immune = EnemyDef::IsDeathInvalid(param._id, param.GetEnemyType());
        if (whim == DEATH && !immune) {
            // Death takes all hit points that are left. An immune enemy gets the ordinary blow
            // instead and is marked as immune further down.
            result._IsEmDmgCritical = result._IsDeathEffect = true;
            return param._hp;
        }
        const int dmg = guns > 0 ? blow(em, result, 1, static_cast<float>(guns), battle.AttackOption_Missile) : 0;
        // An enemy that falls to the blow gets no state.
        if (dmg >= param._hp) return dmg;
        const auto tell = [&](ENEMY_CONDITION condition, bool invalid = false) {
            shown._EmAffectedStatus.push_back({em._Icon, condition});
            shown._EmAffectedStatus.back().is_invalid = invalid;
        };
        if (whim == DEATH) result._IsDeathInvalid = true;
        if (whim == WEAKNESS) {
            // Weakness asks for immunity to debuffs, the three states below for immunity to bio.
            // An immune enemy is told about once, with the attack break alone.
            tell(ENEMY_CONDITION::ATK_BREAK, em.IsAntiDebuff());
            if (em.IsAntiDebuff()) return dmg;
            // Attack is multiplied by what is left, defence takes the rate as it is: 0.3 gives 0.7
            // for attack and 0.3 for defence.
            em.SetBreak(battle.RouletteDebuffTurn + 1, 1 - battle.RouletteDebuffAtkDefRate);
            em.SetDefBreak(battle.RouletteDebuffTurn + 1, battle.RouletteDebuffAtkDefRate);
            tell(ENEMY_CONDITION::DEF_BREAK);
        }
        if (em.IsAntiBio()) return dmg;
        if (whim == DARKNESS) em.SetDarkness(battle.RouletteDarknessTurn + 1), tell(ENEMY_CONDITION::DARKNESS);
        if (whim == PARALYSIS) em.SetParalysis(battle.RouletteParalysisTurn + 1), tell(ENEMY_CONDITION::PARALYSIS);
        if (whim == POISON) em.SetPoison(battle.RoulettePoisonTurn, 0, 0), tell(ENEMY_CONDITION::POISON);
        return dmg;
    });
}

SkillWords::Damage EffectWords::OfLuck(int shots) const {
    // The function keeps a pointer to this object and may run only while it lives.
    return [=, this](Enemy& enemy, Result& result) {
        const EnemyParam& em = enemy.Param();
        if (EnemyDef::IsPDmgInvalid(em, true)) return 0;
        List<int> weights = skill.SnipeAssistDevideRate;
        // The third place is death, so cutting the list to two takes it out of the draw: 60, 30,
        // 10 becomes 60, 30. The other shots keep their proportions.
        if (EnemyDef::IsDeathInvalid(em._id, em.GetEnemyType())) weights.resize(2);
        int dmg = 0;
        for (int i = 0; i < shots; ++i) {
            const int luck = UniUtil::DevideRandom(weights);
            result._IsDeathEffect |= luck == 2;
            // Each shot draws for itself and takes its share of the enemy's hit points; the shares
            // add up, and one deadly shot is enough for the death effect.
            dmg += em.CalcHPRate(static_cast<float>(At(skill.SnipeAssistDmgHpRate, luck)));
        }
        return dmg;
    };
}

void EffectWords::Spears(void (Enemy::*leave)(int)) {
    // Invulnerable enemies take 0, all others at least 1, even when the drawn share of their hit
    // points comes to nothing. Tough ones have a table of their own.
    Deal(DMG(EnemyDef::IsPDmgInvalid(em, true)
                 ? 0
                 : std::max(em.CalcHPRate(static_cast<float>(
                                At(IsTough(em) ? skill.FallSpearDmgMaxHpRateBoss : skill.FallSpearDmgMaxHpRate,
                                   UniUtil::DevideRandom(skill.FallSpearDmgDevideRate)))),
                            1)),
         BIO, [&](Enemy& em) {
             if (UniUtil::CheckRate(skill.FallSpearAttachRate)) (em.*leave)(battle.HyogaEntenShotTurnNum);
         });
}

// Each agent's slugs choose for themselves, but never whom those before them have felled.
void EffectWords::Slugs() {
    struct Hits {
        Result whole;
        List<Ptr<Result>> each;
    };
    // All hits are worked out first, gathered by panel, and only then handed to Deal(), since the
    // choice of one agent depends on what those before have done.
    std::unordered_map<const BattleIcon*, Hits> hits;
    IconList open = board.GetIconList(KIND::ENEMY), all;
    for (const Ptr<PlayerParam>& m : who)
        for (const Ref<BattleIcon>& icon : some(open, m->_is_slug_def)) {
            Enemy& em = *icon->m_Enemy;
            Hits& on = hits[icon.Get()];
            const float arms = At(skill.SlugHelterArmsAtkRate, m->_annihilation_level);
            Result& one = *on.each.emplace_back(Make<Result>());
            const int dmg = power(*m, em, one, 0, arms, battle.AttackOption_Missile);
            one._EmDmg = computer.calcDamageCut(*m, std::max(dmg, 1), em, one, true, false, false);
            on.whole.Add(one);
            if (!all.Contains(icon)) all.push_back(icon);
            // With 100 hit points and slugs of 60, the first leaves the enemy open and the second
            // closes it: agents who come later choose among the rest.
            if (on.whole._EmDmg >= em.Param()._hp) open.Remove(icon);
        }
    Request(all), aimed = true;
    Deal([&](Enemy& em, Result& result) {
        const Hits& on = hits[em._Icon.Get()];
        result = on.whole;
        // The sum is what the enemy takes; the single hits are kept beside it.
        em._Icon->m_AllComputeResults = on.each;
        return on.whole._EmDmg;
    });
    seen |= enemies.IsExistBigBoss();  // whom they don't reach
}

void EffectWords::Souls(int percent) {
    for (const Ref<BattleIcon>& icon : *computer.m_FlushFinalList)
        if (UniUtil::CheckRate(percent))
            icon->MapInfo().SetSurvive(BTL_SURVIVE_TYPE::SOUL, 1, battle.Survive_SoulTurnNum);
}

// ---- Agents ---------------------------------------------------------------------------------------------------------

void EffectWords::Draw(int& order, List<int>& history, List<int> weights) {
    constexpr int kRemembered = 3;
    // The order before this draw goes into the history, which keeps the last three. With 2, 1, 2
    // in it the weight of 2 becomes 0, so no order comes up a third time within four. Order 0 is
    // exempt. The weights are a copy, and the caller's table stays as it is.
    history.push_back(order);
    if (history.Count() > kRemembered) history.erase(history.begin());
    for (int i = 1; i < weights.Count(); ++i)
        if (std::ranges::count(history, i) >= 2) weights[i] = 0;
    order = UniUtil::DevideRandom(weights);
    seen = true;
}

void EffectWords::KeepFields() {
    using P = PlayerParam;
    // Rows without a shared field concern their holder alone.
    static constexpr struct {
        int P::*field;
        int P::*shared = nullptr;  // with the others, while its holder does this
        bool (P::*sharing)() const = nullptr;
    } kFields[] = {{&P::_is_zekkai_field, &P::_is_zekkai_field_sub, &P::IsGoukenRetsuzin},
                   {&P::_is_calculate_field, &P::_is_calculate_field_sub, &P::IsToritsuB},
                   {&P::_is_happou_field, &P::_is_happou_field_sub, &P::IsTenraikakuB},
                   {&P::_is_teni_field, &P::_is_teni_field_sub, &P::IsGuideMediumF},
                   {&P::_is_kocho_field},
                   {&P::_is_tengan_field},
                   {&P::_is_reikoku_field},
                   {&P::_is_jiai_field},
                   {&P::_is_hyobaku_field}};
    const auto share = [&](int P::*shared, const auto& held) {
        // As long as one member of the party still holds the field and does what shares it, the
        // others keep their part; otherwise all lose it.
        if (std::ranges::none_of(setting.m_MemberPlParams, held)) party(true, [&](P& m) { m.*shared = 0; });
    };
    for (const auto& row : kFields) {
        // Fallen agents and those with broken armour lose their field first, so that they can't
        // keep the shared one alive in the test that follows.
        party(true, [&](P& m) {
            if (m.IsDie() || m.IsArmorBreak()) m.*row.field = 0;
        });
        if (row.shared)
            share(row.shared, [&](const Ptr<P>& m) { return (*m).*row.field > 0 && (m.get()->*row.sharing)(); });
    }
    party(true, [](P& m) {
        if (m.IsDie()) m._is_zankyo_field = 0;  // without echoes it only rests
    });
    share(&P::_is_zankyo_field_sub, [](const Ptr<P>& m) { return m->IsZankyoField(); });
}

void EffectWords::Moon() {
    constexpr int kFull = 3, kTurns = 3, kPhases = 6;
    // The first living member of this kind decides and ends the search; without one the phase
    // stays as it was. Turns 1 to 3 give phase 0, 4 to 6 phase 1, 16 to 18 phase 5, and turn 19
    // starts again at 0.
    for (const Ptr<PlayerParam>& m : setting.m_MemberPlParams)
        if (!m->IsDie() && m->IsLunaflarenopsis())
            return void(setting.m_StageTerrainLunaflarenopsisPhase =
                            m->_is_gekkahensei_a >= 1 ? kFull : (m->_lunaflarenopsis_turn - 1) / kTurns % kPhases);
}

void EffectWords::Produce() {
    for (const Ptr<PlayerParam>& member : who) {
        PlayerParam& m = *member;
        const int joe = m._is_strong_joe_level;
        // Turns and stock are references, so counting in a row changes the agent itself. All rows
        // are built for every agent, so the tables by level are read even for agents who don't
        // make that item, and their level needs an entry too.
        const struct {
            bool on;
            int &turns, need, &stock, most, add = 1;
        } items[] = {
            {m._is_create_freesia_bomb, m._freesia_bomb_rest_turn, m._freesia_bomb_add_turn, m._is_freesia_bomb,
             m._freesia_bomb_max},
            {m._is_create_ryukiju, m._ryukiju_rest_turn, m._ryukiju_add_turn, m._is_ryukiju, m._ryukiju_max},
            {m._is_create_acid_shell, m._acid_shell_rest_turn, m._acid_shell_add_turn, m._is_acid_shell,
             m._acid_shell_max},
            {m._is_create_stella, m._stella_rest_turn, m._stella_add_turn, m._is_stella, m._stella_max,
             m._stella_add_num},
            {m._is_create_mini_choco, m._mini_choco_rest_turn, m._mini_choco_add_turn, m._is_mini_choco,
             m._mini_choco_max, m._mini_choco_add_num},
            {m._is_create_explosive, m._explosive_rest_turn, m._explosive_add_turn, m._is_explosive, m._explosive_max},
            {m._is_create_onigiri, m._onigiri_rest_turn, m._onigiri_add_turn, m._is_onigiri, m._onigiri_max,
             m._onigiri_add_num},
            {m._is_create_sp_shell, m._sp_shell_rest_turn, m._sp_shell_add_turn, m._is_sp_shell, m._sp_shell_max},
            {m._is_create_trump, m._trump_rest_turn, m._trump_add_turn, m._is_trump, m._trump_max, m._trump_add_num},
            {m._is_create_elbscall, m._elbscall_rest_turn, m._elbscall_add_turn, m._is_elbscall, m._elbscall_max,
             m._elbscall_add_num},
            {m._is_create_khobz, m._khobz_rest_turn, At(skill.KhobzAddTurn, joe), m._is_khobz, At(skill.KhobzMax, joe),
             At(skill.KhobzAddNum, joe)},
            {m._is_passive_harmonybell_a_1, m._explosive_2_rest_turn,
             At(skill2.Explosive2AddTurn, m._harmonybell_series_a_level), m._is_explosive_2,
             At(skill2.Explosive2Max, m._harmonybell_series_a_level)},
        };
        for (const auto& item : items) {
            if (!item.on) continue;
            // With a need of 3, the third call adds to the stock and counting starts again. It
            // also starts again when the stock is full, so a used item isn't replaced at once.
            if (++item.turns >= item.need) {
                item.turns = 0;
                if (item.stock < item.most) {
                    item.stock += item.add;
                    shown._CreateHaveItemApplyList.push_back(member);
                    seen = true;
                }
            }
            break;  // an agent makes one kind
        }
    }
}

void EffectWords::LookAfter() {
    List<Ptr<PlayerParam>> attackers;
    // Each agent does one thing: heal at half health or less, else shake off a bad state, else
    // join the blow.
    for (const Ptr<PlayerParam>& m : who)
        if (m->GetRateHP() <= 0.5f)
            Mend(*m, At(battle.LuckyGoodboyHealRate, m->_lucky_level), 0);
        else if (m->IsBadStatus())
            m->RestoreAbnormalStatus(false), shown._PlDetoxList.push_back(m->_frame), seen = true;
        else
            attackers.push_back(m);
    if (attackers.empty() || !enemies.IsExistEnemy()) return;
    // A second object with only the attackers, so that Together() adds up their strength and not
    // that of those who healed.
    EffectWords others(computer, {attackers}, show);
    others.Together(ONCE, RATES(0, At(battle.LuckyGoodboyAtkArmsRate, m._lucky_level)));
    seen = true;
}

void EffectWords::Robot() {
    const int energy = pl._is_quantum_energy;
    // The stock may lie above its maximum until something is spent: 130 with a maximum of 100 and
    // a cost of 20 leaves 100.
    const auto spend = [&](int num) { pl._is_quantum_energy = std::min(energy - num, pl._quantum_energy_max); };
    // The energy has to exceed the cost; having just as much isn't enough. Healing goes before
    // detox, and detox before attack, with one action for each call.
    if (energy > battle.QuantumEnergy_ActionHeal && pl.GetRateHP() <= 0.5f) {
        Mend(pl, At(battle.RoboliaActionHealRate, pl._robolia_level), 0);
        spend(battle.QuantumEnergy_ActionHeal);
        show = "ROBOLIA_ACTION_HEAL";
    } else if (energy > battle.QuantumEnergy_ActionDetox && pl.IsBadStatus()) {
        pl.RestoreAbnormalStatus(false);
        spend(battle.QuantumEnergy_ActionDetox);
        show = "ROBOLIA_ACTION_DETOX", seen = true;
    } else if (energy > battle.QuantumEnergy_ActionAttack && enemies.IsExistEnemy()) {
        Hit(0, At(pl._is_passive_robolia_fly ? battle.RoboliaFlyActionAttackRate : battle.RoboliaActionAttackRate,
                  pl._robolia_level));
        spend(battle.QuantumEnergy_ActionAttack);
    }
}

void EffectWords::Nova() {
    const int level = pl._getsuei_level;
    if (UniUtil::DevideRandom(skill.SearcherNovaSkillDevide) == 1) {
        show = "SEARCHER_NOVA_HEAL", seen = true;
        const auto rate = static_cast<float>(At(skill.SearcherNovaHealRate, level));
        const bool whole = pl.GetSumDUR() == pl.GetSumDURMax(), broken = pl.IsArmorBreak();
        // With nothing to heal, a barrier is put up instead, as large as its share of health.
        if (!broken && whole && pl.GetSumHP() == pl.GetSumHPMax()) {
            pl.SetBarrierBreak();
            pl._happou_barrier = pl._happou_barrier_max =
                pl.CalcHPRate(static_cast<float>(At(skill.SearcherNovaSheldRate, level)));
            pl._is_kalmia_barrier = 1;
        } else {
            // Durability is mended only when the armour is damaged but not broken. In all other
            // cases the healing goes to health.
            const bool health = broken || whole;
            Mend(pl, health ? rate : 0, health ? 0 : rate);
        }
        return;
    }
    const int help = UniUtil::DevideRandom(skill.SearcherNovaSupportDevide);
    // Without a panel to repair, a 1 goes on to the guns at the end, and so does a 2 without
    // enemies.
    if (help == 1 && board.GetAbnormalStatusIconNum() > 0) {
        show = "REPLACE_STATUS_REPAIR";
        return Repair(At(skill.SearcherNovaCureNum, level),
                      [](const BattleIcon& icon) { return icon.IsBroken() && !icon.IsPeatPanel(); });
    }
    if (help > 2 || (help == 2 && enemies.IsExistEnemy())) {
        for (const Ref<BattleIcon>& icon :
             some(board.GetIconList(KIND::ENEMY), At(skill.SearcherNovaParalyzeNum, level))) {
            forget(icon);
            icon->m_ComputeResult->_IsPlAtkEffectInvalided = icon->m_Enemy->IsAntiBio();
            // Frozen and immune enemies aren't paralysed, but they are still listed among those
            // aimed at.
            if (!icon->IsFreeze() && !icon->m_Enemy->IsAntiBio()) marking(*icon->m_Enemy, EM(em.SetParalysis(2)));
            shown._TempSkillApplyList.push_back(icon);
            seen = true;
        }
        return;
    }
    // One gun, and then any.
    show = "REPLACE";
    IconList open = board.GetReplaceIconListWithoutGold(ATTACK), done;
    const auto polish = [&] {
        if (const Ref<BattleIcon> icon = UniUtil::TakeRandom(open))
            done.push_back(icon), board.ReplaceEffect(icon, FX::HIGH);
    };
    // With 3, one attack panel is polished first; then the other kinds join those left over and
    // two more are drawn from all. With 1, the single panel comes from any kind.
    int num = At(skill.SearcherNovaReplaceNum, level);
    if (num > 1 && !open.empty()) polish();
    for (const KIND kind : {ENERGY, HERB, REPAIR})
        for (const Ref<BattleIcon>& icon : board.GetReplaceIconListWithoutGold(kind)) open.push_back(icon);
    for (num -= num > 1; num > 0 && !open.empty(); --num) polish();
    Replaced(done);
}

// ---- Panels ---------------------------------------------------------------------------------------------------------

void EffectWords::Forge(int PlayerParam::*num, float PlayerParam::*worth, FX effect, float BattleIcon::*into) {
    List<float> worths;
    // Writes down each agent's worth as often as it has panels to give: 2 of 1.5 and 1 of 2 make
    // 1.5, 1.5, 2. The number must not be negative.
    for (const Ptr<PlayerParam>& m : who) worths.insert(worths.end(), static_cast<std::size_t>((*m).*num), (*m).*worth);
    Turn(ANY, ATTACK, worths.Count(), effect);
    // Turn() may replace fewer panels than asked, so the shorter list sets the end.
    for (std::size_t i = 0; i < std::min(last.size(), worths.size()); ++i) (*last[i]).*into = worths[i];
}

void EffectWords::Convert(int PlayerParam::*treads, FX effect, GUN gun) {
    int sum = 0;
    // Reading the treads also uses them up: each agent is left with 0, even if there are fewer
    // herb panels than their sum calls for.
    for (const Ptr<PlayerParam>& m : who) sum += std::exchange((*m).*treads, 0);
    big ? Turn(HERB, ATTACK, battle.SmokeToShellReplaceNum * sum, {}, gun)
        : Turn(HERB, ATTACK, battle.SmokeReplaceNum * sum, effect);
}

void EffectWords::MoveOn() {
    Turn(HERB, ATTACK, battle.MoveonReplaceNum * who.Count());
    for (const Ptr<PlayerParam>& m : who)
        if (!m->IsArmorBreak()) Mend(*m, 0, battle.MoveonDurHealRate);
}

void EffectWords::Eclipse(int phase) {
    static constexpr std::string_view kShows[] = {"MOON_ECLIPSE_EFFECT0", "MOON_ECLIPSE_EFFECT1",
                                                  "MOON_ECLIPSE_EFFECT2", "MOON_ECLIPSE_EFFECT3"};
    if (phase < 0 || phase > 3) return;
    show = kShows[phase];
    // Phase 0 only cures, 1 only strikes, 2 brings a state without a blow, and 3 does both a cure
    // and a blow with a state.
    if (phase == 0 || phase == 3) Cure();
    if (phase == 0 || !enemies.IsExistEnemy()) return;
    constexpr int kGuns = 3;
    if (phase == 1) return Hit(1, kGuns);
    const List<int>& drawn = skill.MoonEclipse2EffectDevide;  // without darkness
    // The table has four weights and Whim() wants five, so a 0 goes in at the place of darkness
    // and the rest move up by one.
    Whim(phase == 3 ? kGuns : 0, {At(drawn, 0), 0, At(drawn, 1), At(drawn, 2), At(drawn, 3)});
}

}  // namespace zel
