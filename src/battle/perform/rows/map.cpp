// What lies on the ground: what it does to enemies who stand there, and to agents who trace over it.
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "battle/perform/show.h"
#include "battle/records/turn_states.h"
#include "data/defs/battle_def.h"
#include "data/defs/names/se_name.h"

namespace zel {

namespace {

// Spells out what is shown when something on the ground acts: effects, sounds, pauses, damage
// numbers and status sprites. MapWords adds the ground's own words to ShowWords, and the rows
// below chain them from left to right, so the order of the words is the order of the show. They
// share `frames`, the places the next word works on: On, Whom and Ailing fill it, Over and Glow
// draw there, and a later pick replaces an earlier one. What happened comes from `step`. Closures
// handed to now carry copies and a pointer to the stage, nothing of the MapWords object itself.
struct MapWords : ShowWords {
    using ShowWords::ShowWords;

    // A rectangle bursts, and what ailed the panels in it is gone.
    void Purge(int effect, float delay, SE_NAME se) {
        // The burst is shown first, `delay` seconds pass, and the hits follow; Settle and Reveal
        // close the show, once the hits have been dealt with.
        Panels(effect), Sound(se), Struck(effect), Rest(delay), Hits(), Settle(), Reveal();
    }
    // Glow works on whatever frames holds, so a row picks its people with On first. It asks for
    // its sound even if nobody was picked.
    void Glow(int effect = 225) { Over(effect, 3), Sound(BATTLE_AURA); }
    // With nobody charged there is neither glow nor sound, which Glow alone would not see to. Skip
    // gives the conditional a second arm that does nothing.
    void Charge() { frames.empty() ? Skip() : Glow(); }
    // Looks at the first member in the battle's settings, not at whoever is acting, and needs that
    // entry to be there. MAP_JINIKI picks its look by it: with agent 150 in front it strikes with
    // effect 863, with anyone else with 835.
    bool LedBy(AGENT_ID id) const { return Sys::Battle()->Setting().m_MemberPlParams[0]->_agent_id == id; }
    // Picks its people itself, by the state they are in, so a row needs no On before it. Effect,
    // sprite and pause match those of FIGHTING_SPIRIT among the skills; keep them alike.
    void Guard() {
        On(WHOSE(m.IsProtection())), Over(32), Status(BTL_PL_STATUS_APPEAR_SPRITE::PROTECTION);
        Rest(pfm.EffTime_FightingSprit);
    }
    // Unlike Guard it doesn't pick anybody: the row must have called On already, as
    // MAP_RETURN_SHOOT does with IsCounterGun and MAP_RETURN_STANCE with IsCounterSlash.
    void Answer() {
        Over(86, 1, 2), Sound(SKILL_OPENEYES), Status(BTL_PL_STATUS_APPEAR_SPRITE::COUNTER);
        Rest(pfm.EffTime_FightingSprit);
    }

    // The conditions come after the pause, so that the effect on the panels has `seconds` to be
    // seen before anyone is told to be held.
    void Slow(int effect, SE_NAME se, float seconds) { Panels(effect), Sound(se), Rest(seconds), Conditions(); }

    // Turns a list of harm into frames. With `all` unset, those whom a trap or the terrain can't
    // harm are left out: of three entries with one is_trap_invalid, Warn gets three frames and
    // Hurt two.
    void Whom(const List<TargetDmg>& harm, bool all = true) {
        frames.clear();
        // An agent who stands in the list twice gets two frames; Ailing, in contrast, takes care
        // to add each target once.
        for (const TargetDmg& each : harm)
            if (all || !(each.is_trap_invalid || each.is_terrain_invalid)) frames.push_back(each.target);
        // A preview has no victims to show, so the user stands in for them. The test is on `harm`,
        // not on frames: a list in which all are spared leaves frames empty, even in a preview.
        if (harm.empty() && stage.m_IsPreview) On(USER);
    }
    // First the warning, over those whom it concerns …
    void Warn(const List<TargetDmg>& harm, int effect, float scale, SE_NAME se, float seconds = 0.3f) {
        // Nobody is concerned, so there is no effect, no sound and no pause either. A preview goes
        // on, since Whom then falls back on the user.
        if (harm.empty() && !stage.m_IsPreview) return;
        // The spared are warned as well, because Whom takes the whole list here; Hurt narrows it
        // afterwards.
        Whom(harm), Over(effect, scale), Sound(se), Rest(seconds);
    }
    // … then the harm, over those who aren't safe from it.
    void Hurt(const List<TargetDmg>& harm, int effect = 61, SE_NAME se = EM_ATK_PISTOL_PIERCE_03, float after = 0) {
        // An empty list is told by the sound of a miss and nothing else, not even the pause of
        // `after`. Together with Warn, this means that Harm over nobody is a single sound.
        if (harm.empty() && !stage.m_IsPreview) return Sound(EM_ATK_MISS_01);
        // Whom comes first, as it replaces the frames Warn has left, and Over must not touch those
        // who were spared.
        Whom(harm, false), Over(effect, 1, 1.5f), Numbers(), Sound(se);
        // Most callers leave `after` at 0 and set their own pace; Shock and TRAP_BARBED_WIRE pass
        // 1.
        if (after > 0) Rest(after);
    }
    // Some things tell of a loss of nothing, too.
    void Zeros(const List<TargetDmg>& harm, bool armour = false) {
        // Called before Hurt or Claim in the rows, so the white zeros come ahead of the other
        // numbers. It doesn't touch frames.
        for (const TargetDmg& each : harm) {
            // Whoever is spared for one of these four reasons lost nothing because nothing reached
            // them, and gets no zero.
            const bool spared =
                each.is_trap_invalid || each.is_terrain_invalid || each.is_death_invalid || each.is_miss;
            // Both losses count together: 0 and 0 gives a zero, while 0 health and 5 durability is
            // a real loss and is passed over here.
            if (spared || each.hp_dmg + each.dur_dmg > 0) continue;
            // `each` is a reference into the caller's list, so the closure takes a copy of the
            // target and not the entry.
            now([this_stage = &stage, at = each.target, armour] {
                const auto number = this_stage->CreatePlDmgLabel(this_stage->PlaceOf(at), 0, BTL_NUM_COLOR::WHITE);
                // The flag changes the icon beside the zero and nothing in the test above.
                // TERRAIN_GAS sets it, to tell of durability rather than health.
                armour ? number->SetDispDurIcon(true) : number->SetDispHpIcon(true);
            });
        }
    }
    // Whoever is spared is only told so.
    void Claim(const List<TargetDmg>& harm) {
        // A list of its own, since Hurt leaves out those whom traps or terrain can't harm but
        // knows nothing of is_death_invalid or is_miss.
        List<TargetDmg> claimed;
        std::ranges::copy_if(harm, std::back_inserter(claimed),
                             [](const TargetDmg& each) { return !each.is_death_invalid && !each.is_miss; });
        // Three cases: if all were spared, there are numbers but no effect or sound; if some were
        // claimed, Hurt puts effect 84 over them; if `harm` itself was empty, Hurt gets an empty
        // list and plays the miss, or shows the user in a preview.
        claimed.empty() && !harm.empty() ? Numbers() : Hurt(claimed, 84);
    }
    // Tells whether this step's harm reached `m`, matched by frame. MAP_ATELIER and MAP_MIASMA ask
    // it beside the status itself, so that someone who bears the status but wasn't reached this
    // time isn't shown getting it. An entry with is_trap_invalid doesn't count.
    static bool Took(const List<TargetDmg>& harm, const PlayerParam& m) {
        return std::ranges::any_of(
            harm, [&](const TargetDmg& each) { return each.target == m._frame && !each.is_trap_invalid; });
    }
    void Shock(const List<TargetDmg>& harm, int effect = 0) {
        // The opening sound needs a victim; with an empty list outside a preview, the miss from
        // Hurt is all that is heard.
        if (!harm.empty()) Sound(BATTLE_SHOURAI);
        // The second of rest belongs to the blow: Hurt returns before it when there is nobody to
        // hurt.
        Hurt(harm, effect, EM_ATK_PISTOL_NORMAL_01, 1);
    }
    void Harm(const List<TargetDmg>& harm, int effect, float scale, SE_NAME se) {
        // The warning's frames and pause come first, then Hurt with its usual effect 61 and sound.
        // Rows that want another effect or sound for the harm call Warn and Hurt themselves, as
        // MAP_CRASH does.
        Warn(harm, effect, scale, se), Hurt(harm);
    }
    // It bursts under some, and weaker under those beside them.
    void Burst(int effect, SE_NAME se) {
        Marks(), Sound(se);
        // Both lists are copied here, so the closure doesn't depend on `step` or on what targets()
        // would give by the time it runs.
        now([this_stage = &stage, all = targets(), under = step._TempSkillApplyList, effect] {
            // An icon in _TempSkillApplyList gets 0.3, any other target 0.15, half as much. Being
            // in that list decides it; no distance is measured.
            for (const Ref<BattleIcon>& icon : all)
                this_stage->CreateEffect(effect, icon->Host(), under.Contains(icon) ? 0.3f : 0.15f);
        });
        // One second for the bursts to be seen before the hits are told.
        Rest(1), Hits();
    }
    // It bursts under each of them, and the ground is another.
    void Blast(int effect, SE_NAME se, float seconds) {
        // Effect, sound and pause don't ask whether anybody was caught, unlike Warn: the ground
        // bursts all the same, and an empty list is told afterwards by the miss in Hurt. The
        // effect goes over the spared, too.
        Whom(step._PlTrapBombDmg), Over(effect), Sound(se), Rest(seconds);
        // Hurt picks its frames anew from the same list, this time without the spared. Settle
        // waits until the harm has been told.
        Marks(), Hurt(step._PlTrapBombDmg), Settle(), Rest(0.3f);
    }

    void Flare() {
        now([this_stage = &stage] { this_stage->FlareTerrain(); });
    }

    // Prepares frames for the words on illness, so Infect and Choke call it before any Over, and
    // before Tell, which takes a list of affected statuses away.
    void Ailing() {
        // Those whom it can't catch hear so at once.
        now([this_stage = &stage] {
            // The exchange happens when the closure runs and leaves the stage's damage list empty,
            // so these entries can't be shown a second time from there.
            this_stage->ShowPlDmg(std::exchange(this_stage->_PfParam._PlDmgList, {}), BattleShows::SILENT);
        });
        frames.clear();
        // One agent may have several entries, one for each illness: poison and confusion on the
        // same target still make one frame, so the effect isn't laid over them twice.
        for (const TargetBadStatus& each : step._PlAffectedStatus)
            if (!frames.Contains(each.target)) frames.push_back(each.target);
        if (frames.empty() && stage.m_IsPreview) On(USER);
    }
    // Each illness comes over the party in its own way.
    void Infect() {
        using enum BTL_PL_STATUS;
        // One line of the table below: how an illness looks, sounds and how long it holds the
        // show. The scale is 1 unless a line gives its own, which SPLIT does with 2.
        struct Look {
            BTL_PL_STATUS illness;
            int effect;
            SE_NAME se;
            float seconds, scale = 1;
        };
        // Built anew at each call, because several of the durations are read from `pfm`. An
        // illness that is to be seen here needs a line; one without is passed over below.
        const Look looks[] = {{POISON, 89, EM_ATK_POISON, pfm.EffTime_Poison},
                              {CONFUSE, 39, EM_ATK_CONFUSE, pfm.EffTime_Confuse},
                              {DARKNESS, 40, EM_ATK_DARKNESS, pfm.EffTime_Darkness},
                              {ELECTRIC, 41, EM_ATK_ELECTRIC, 0.5f},
                              {ATK_DOWN, 75, EM_ATK_DARKNESS, pfm.EffTime_AtkDown},
                              {DULL, 75, EM_ATK_DARKNESS, pfm.EffTime_Dull},
                              {SILENT, 91, EM_ATK_SILENT, 0.4f},
                              {DEF_DOWN, 75, EM_ATK_DARKNESS, 0.5f},
                              {SPLIT, 144, SKILL_SHOUT_INVOKE, 0.5f, 2},
                              {SLEEP, 981, BATTLE_SLEEP, 0.5f}};
        // Must come first: the loop draws over frames and takes the size of the first of them.
        Ailing();
        // The order is that of the step's list, not of the table, and the pauses add up: poison
        // and then electricity takes EffTime_Poison and another 0.5 seconds. An illness without a
        // line costs no time.
        for (const BTL_PL_STATUS illness : step._PlStageTrap_GrassEffectType)
            if (const auto look = std::ranges::find(looks, illness, &Look::illness); look != std::end(looks)) {
                // Darkness is as large over the small frames of a party.
                const float own = illness == DARKNESS && !frames.empty() ? stage.SizeOf(frames[0]) : 1;
                // Dividing undoes the frame's own size: at a size of 0.5, darkness is drawn at 1 /
                // 0.5 = 2. The first frame speaks for all of them. For other illnesses `own` is 1
                // and the table's scale stands.
                Over(look->effect, look->scale / own), Sound(look->se), Rest(look->seconds);
            }
    }
    // One illness is named after the other, `term` seconds apart. Who caught any isn't told what passed by.
    void Tell(float term) {
        // Taken out at once and not in a closure, since the grouping below needs the entries now.
        // The stage's list is empty from here on.
        const List<TargetBadStatus> all = std::exchange(stage._PfParam._PlAffectedStatus, {});
        // Any illness counts, not just the one in hand: one hit anywhere in the list makes its
        // target caught.
        const auto caught = [&](const TargetBadStatus& other) {
            return std::ranges::any_of(
                all, [&](const TargetBadStatus& each) { return each.is_hit && each.target == other.target; });
        };
        // A vector of pairs keeps the illnesses in the order in which they first appear, which is
        // the order they are told in. A map would sort them by their value.
        std::vector<std::pair<BTL_PL_STATUS, List<TargetBadStatus>>> told;
        // Misses that have already been granted a place, across all illnesses, so that a target
        // hears of the same kind of miss once.
        List<TargetBadStatus> passed;
        for (const TargetBadStatus& each : all) {
            const auto known = std::ranges::find(told, each.pl_status, [](const auto& kind) { return kind.first; });
            // The reference is good for this turn of the loop only, as a later emplace_back may
            // move the vector's contents; hence the new search each time.
            List<TargetBadStatus>& kind =  // which takes its time even if it has passed everybody by
                (known == told.end() ? told.emplace_back(each.pl_status, List<TargetBadStatus>{}) : *known).second;
            // Say A catches poison but not confusion, and B neither, for the same reason both
            // times. Poison then lists A's hit and B's miss. A's confusion is dropped because A
            // was caught, B's because B has been told, and confusion is left with an empty list.
            if (!each.is_hit && (caught(each) || std::ranges::any_of(passed, [&](const TargetBadStatus& other) {
                                     return other.target == each.target && other.is_invalid == each.is_invalid;
                                 })))
                continue;
            // Hits aren't noted here: two illnesses that both catch the same target are both told.
            if (!each.is_hit) passed.push_back(each);
            kind.push_back(each);
        }
        for (std::size_t i = 0; i < told.size(); ++i) {
            // `told` ends with this method, so the closure takes its own copy of the list.
            now([this_stage = &stage, list = told[i].second] { this_stage->ShowPlStatus(list); });
            // The last illness gets a short 0.3 instead of `term`: three of them at 0.6 take 0.6 +
            // 0.6 + 0.3 = 1.5 seconds. With nothing to tell there is no pause at all.
            Rest(i + 1 < told.size() ? term : 0.3f);
        }
    }
    // Dust has one look whatever it brings: effect 75 is laid over the party once, where Infect
    // goes through the illnesses one by one. Their names still follow through Tell, further apart
    // than those of the grass.
    void Choke() { Ailing(), Over(75), Sound(BATTLE_DUST, 1), Rest(pfm.EffTime_AtkDown), Tell(0.8f); }
};

}  // namespace

// Rows that use a word of MapWords must go through this one, while plain SHOW is enough for those
// that need ShowWords alone. When a row calls On more than once, each call picks for the words up
// to the next: MAP_BEHIND draws 497 over the protected who hide in clouds, 32 over the other
// protected, and then picks both groups together for the status. A conditional inside a row takes
// Skip for its empty arm, and parentheses around a chain keep it in one arm.
#define MAP_SHOW(...) SHOW_IN(MapWords, __VA_ARGS__)

// ---- Blows ----------------------------------------------------------------------------------------------------------

SHOW((MAP_RED_TRAP), Blow(273, 1, 0.3f, BATTLE_RED_TRAP))
SHOW((MAP_ENKAI), Blow(5, 1, 0.3f, SKILL_FLAMETHROWER_INVOKE))
SHOW((MAP_BLACKHOLE), Blow(292, 1, 1.5f, BATTLE_BLACKHOLE))
SHOW((MAP_WORMHOLE), Strike(303, 1, 1, BATTLE_WORMHOLE))
SHOW((MAP_STARTRAP), Strike(134, 1, 1, SE_NAME::SKILL_DISABLE))
SHOW((MAP_ZANTETSUSETTEI), Strike(312, 1, 0.7f, BATTLE_ZANTETSUSETTEI))
SHOW((MAP_VORTEX), Strike(366, 1, 1, BATTLE_WORMHOLE))
SHOW((MAP_OVERRUN), Strike(372, 0.3f, 1, BATTLE_LOBELIA_ATTACK))
SHOW((MAP_KYOKUTEN), Strike(372, 0.3f, 1, BATTLE_LOBELIA_ATTACK))
SHOW((MAP_JUDGE_POINT), Strike(428, 1, 1, BATTLE_HAMMER))
SHOW((MAP_RAISHO), Strike(431, 1, 1, BATTLE_SHINTAN))
SHOW((MAP_ICE_FLOOR), Strike(468, 1, 1, BATTLE_ICE_PRISON))
SHOW((MAP_VERSE), Strike(484, 0.8f, 0.5f, BATTLE_AKONTIO))
SHOW((MAP_LIGHTNINGFLOOR), Strike(366, 1, 1, BATTLE_WORMHOLE))
SHOW((MAP_CLATOS), Strike(366, 1, 1, BATTLE_WORMHOLE))
SHOW((MAP_OOGAMA), Strike(577, 1, 1, BATTLE_STATICE_ATTACK))
SHOW((MAP_HASHOKU), Strike(659, 1, 1, BATTLE_HASHOKU))
SHOW((MAP_IRANAI), Strike(747, 1, 1, BATTLE_IRANAI_EFFECT))
SHOW((MAP_MONITOR), Strike(4, 1, 1, BATTLE_FREESIA_BOM))
SHOW((MAP_SWAMP_ZONE), Strike(858, 1, 1, BATTLE_SWAMP_ZONE_ATTACK))
SHOW((MAP_ROLLERBLADE), Strike(963, 0.5f, 1, BATTLE_ROLLERBLADE_ATTACK))
SHOW((MAP_MIXED), Strike(1011, 1, 1, BATTLE_ENTICEZONE_ATTACK))
SHOW((MAP_MEIKAI_A), Strike(1043, 1, 1, BATTLE_KUROBA_TSUIGEKI_WIND))
SHOW((MAP_MEIKAI_B), Strike(1042, 1, 1, BATTLE_KUROBA_TSUIGEKI_FREEZE))
SHOW((MAP_GEIST_ZONE), Strike(1055, 1, 0.7f, BATTLE_GEISTSCHATTEN_EFFECT))
SHOW((MAP_KINIKI), Strike(1115, 1, 0.5f, BATTLE_THUNDER_DOMAIN_ATTACK))
SHOW((MAP_SOREIRANAI), Strike(1243, 1, 1, BATTLE_SOREIRANAI_EFFECT))
SHOW((MAP_SHINAN_A), Strike(1323, 1, 1, BATTLE_ANEINOKINIKI_EFFECT_A))
SHOW((MAP_SHINAN_B), Strike(1324, 1, 1, BATTLE_ANEINOKINIKI_EFFECT_B))
MAP_SHOW((MAP_JINIKI), LedBy(AGENT_ID{150}) ? Strike(863, 1, 0.8f, BATTLE_NISHIKIGI_ATTACK)
                                            : Strike(835, 1, 0.8f, BATTLE_REN_ATTACK_3))

// Bombs burst beside their cell, too.
MAP_SHOW((MAP_CLAYMORE, MAP_KALDIA_BOMB, MAP_STRONG_BOMB, MAP_CHOCOLABOMB, MAP_PUMPKINBOMB),
         Burst(382, BATTLE_CLAYMORE))
SHOW((MAP_COLOR_BOMB), Marks(), Strike(721, 1, 1, BATTLE_COLOR_BOMB))
MAP_SHOW((MAP_KYOUBI), Burst(1066, BATTLE_KYOUBI_ATTACK))
SHOW((MAP_BAKUSOU), Marks(), Strike(1253, 1, 1, BATTLE_CODE_FLARE_ATTACK))

MAP_SHOW((MAP_SPIRALERA), Purge(910, 1, BATTLE_ARBITRATER_EFFECT))
MAP_SHOW((MAP_DESTROY), Purge(1083, 1, BATTLE_CRUSHDOWN_EFFECT))
MAP_SHOW((MAP_TRAJECTORY), Purge(1106, 1, BATTLE_TRAJECTORY_EFFECT))
MAP_SHOW((MAP_PURGING_LEGION), Purge(1155, 1, BATTLE_LEGIO_RAT_ATTACK))
MAP_SHOW((MAP_SHAKUGOKU), Purge(1179, 0.5f, BATTLE_SHAKUGOKUIKI_ATTACK))
MAP_SHOW((MAP_GRAVITAL_NODE), Purge(1259, 1, BATTLE_GRAVITAL_NODE_ATTACK))
MAP_SHOW((MAP_SEIKANKUKAN), Purge(1352, 1, BATTLE_SEIKANKUKAN_EFFECT))
MAP_SHOW((MAP_FEGH_CORE), Purge(1380, 1, BATTLE_FEGH_RICHTER_ATTACK))

// ---- Agents who trace over it ---------------------------------------------------------------------------------------

MAP_SHOW((MAP_APPOINTMENT), On(WHOSE(IsHeartSeeker(m))), Glow(225))
MAP_SHOW((MAP_BREAKER), On(WHOSE(IsDoctrineDrain(m))), Glow(225))
MAP_SHOW((MAP_COCKTALI), On(WHOSE(IsTropicalCocktali(m))), Glow(225))
MAP_SHOW((MAP_ENROU), On(WHOSE(IsMetsukon(m))), Glow(225))
MAP_SHOW((MAP_FALL_SPEAR_A), On(WHOSE(IsLuintiim(m))), Glow(225))
MAP_SHOW((MAP_FALL_SPEAR_B), On(WHOSE(IsLuintiim(m))), Glow(217))
MAP_SHOW((MAP_HOMING_BULLET), On(WHOSE(IsHomingBullet(m))), Glow(226))
MAP_SHOW((MAP_HYDRATION), On(WHOSE(IsHydration(m))), Glow(225))
MAP_SHOW((MAP_KOUSEN), On(WHOSE(IsGiobba(m))), Glow(225))
MAP_SHOW((MAP_KYUDAN), On(WHOSE(IsAmmunitionBelt(m))), Glow(225))
MAP_SHOW((MAP_LEISURE), On(WHOSE(IsWelcomedrink(m))), Glow(225))
MAP_SHOW((MAP_LIFE_REAP), On(WHOSE(IsLifeReap(m))), Glow(225))
MAP_SHOW((MAP_MAMEZOU), On(WHOSE(IsNiceMamezou(m))), Glow(225))
MAP_SHOW((MAP_NADEGIRI), On(WHOSE(IsNadegiri(m))), Glow(225))
MAP_SHOW((MAP_NAGIHARAI), On(WHOSE(IsKuuseturetsu(m))), Glow(225))
MAP_SHOW((MAP_PRISM), On(WHOSE(IsPrism(m))), Glow(226))
MAP_SHOW((MAP_QUEENTHRUST), On(WHOSE(IsQueenthrust(m))), Glow(225))
MAP_SHOW((MAP_RAITEN), On(WHOSE(IsRaiten(m))), Glow(225))
MAP_SHOW((MAP_REDFLOWER), On(WHOSE(IsRedflower(m))), Glow(225))
MAP_SHOW((MAP_SHADING), On(WHOSE(IsShading(m))), Glow(225))
MAP_SHOW((MAP_SHOT_POINT), On(WHOSE(IsGavotte(m))), Glow(225))
MAP_SHOW((MAP_SMOKE), On(WHOSE(IsSmoke(m))), Glow(225))
MAP_SHOW((MAP_SUMMON_SPEAR), On(WHOSE(IsBlueSpear(m))), Glow(225))
MAP_SHOW((MAP_TENSOKU), On(WHOSE(IsTensoku(m))), Glow(225))
MAP_SHOW((MAP_TOUJIN), On(WHOSE(IsGentosouken(m))), Glow(225))
MAP_SHOW((MAP_ZANRYU), On(WHOSE(IsZanryu(m))), Glow(225))
MAP_SHOW((MAP_CHARGE), On(WHOSE(IsLiquidFilling(m) && m._charge_apply_num > 0)), Charge())
MAP_SHOW((MAP_CHARGE2), On(WHOSE(IsBabelChargeline(m) && m._charge2_apply_num > 0)), Charge())
MAP_SHOW((MAP_SURVIVE_SOUL), On(WHOSE(m._is_passive_crocus_a_1)), Over(225), Icons(), Sound(BATTLE_AURA))
MAP_SHOW((MAP_RINDO_ORIGINAL), On(WHOSE(m.IsRindoCriticalUp() || IsRindoEvaUp(m))), Glow(),
         step._IsRindoCriticalUp ? (Status(RINDO_CRITICAL_UP), Rest(0.3f)) : Skip(), On(WHOSE(IsRindoEvaUp(m))),
         step._IsRindoEvaUp ? (Status(RINDO_EVA_UP), Rest(0.3f)) : Skip())
MAP_SHOW((MAP_BORONIA_ORIGINAL), On(WHOSE(m.IsCounterGun() && m._agent_id == AGENT_ID{121})), Glow(),
         step._IsBoroniaCounter ? (Status(COUNTER), Rest(0.3f)) : Skip())
SHOW((MAP_AEGIS, MAP_ALIGMENT, MAP_NEKOASHI, MAP_ORNAMENT, MAP_SANCTUARY, MAP_SEKIMON), Recover())
MAP_SHOW((MAP_HEIL_ZONE, MAP_KANMIDOKORO), On(HEALED), Recover(), Status(PROTECTION))
MAP_SHOW((MAP_ESCAPE_POINT, MAP_KANMOKUAN), Guard())
MAP_SHOW((MAP_BEHIND), On(WHOSE(m.IsProtection() && IsCloudHiding(m))),
         frames.empty() ? Skip() : (Over(497, 0.5f), Sound(BATTLE_CLOUD_HIDING)),
         On(WHOSE(m.IsProtection() && !IsCloudHiding(m))), Over(32), On(WHOSE(m.IsProtection())), Status(PROTECTION),
         Rest(pfm.EffTime_FightingSprit))
MAP_SHOW((MAP_RETURN_SHOOT), On(WHOSE(m.IsCounterGun())), Answer())
MAP_SHOW((MAP_RETURN_STANCE), On(WHOSE(m.IsCounterSlash())), Answer())
SHOW((MAP_SHINING_PRISM), Change(), Rest(0.5f))
SHOW((MAP_TURNING), Rest(0.3f), Rearrange(), Centre(21), Sound(SKILL_SHUFFLE_INVOKE), Rest(1))

// ---- Agents whom it hurts -------------------------------------------------------------------------------------------

MAP_SHOW((MAP_ATELIER), Harm(step._PlAtelierDmg, 876, 2, BATTLE_ADIRIUM),
         On(WHOSE(m.IsAdirium() && Took(step._PlAtelierDmg, m))), Status(ADIRIUM))
MAP_SHOW((MAP_CRASH), Warn(step._PlCrashDmg, 228, 0.3f, TRAP_ROCK_FALL), Hurt(step._PlCrashDmg, 0, BATTLE_BAD_STATUS))
MAP_SHOW((MAP_DEATH_POINT), Sound(SKILL_VENOM), Rest(0.3f), Zeros(step._PlDeathPointDmg), Claim(step._PlDeathPointDmg))
MAP_SHOW((MAP_FOCUS), Harm(step._PlFocusDmg, 799, 1, BATTLE_SNIPER_ASSIST_ATTACK))
MAP_SHOW((MAP_KYOGEKI), Harm(step._PlKyogekiDmg, 200, 0.3f, BATTLE_SPITFIRE))
MAP_SHOW((MAP_MIASMA), Warn(step._PlMiasmaDmg, 1007, 2, BATTLE_ZOMBIE), Hurt(step._PlMiasmaDmg, 0),
         On(WHOSE(m.IsZombie() && Took(step._PlMiasmaDmg, m))), Status(ZOMBIE))
MAP_SHOW((MAP_SPIKE_A, MAP_SPIKE_B), Sound(TRAP_SPEAR_HIT), Rest(0.3f), Zeros(step._PlSpikeDmg), Hurt(step._PlSpikeDmg))
MAP_SHOW((MAP_SPIKE_VINE), Zeros(step._PlSpikeDmg), Hurt(step._PlSpikeDmg))
MAP_SHOW((MAP_UPLIFT), Warn(step._PlUpliftDmg, 228, 0.3f, TRAP_ROCK_FALL),
         Hurt(step._PlUpliftDmg, 0, BATTLE_BAD_STATUS))
MAP_SHOW((MAP_LANDMINE), Turn(4, 1, 0, SKILL_BURST), Marks(), Hurt(step._PlTrapBombDmg), Rest(0.7f))
MAP_SHOW((MAP_BAKUFUN, MAP_MOUKA, MAP_RENDOKU, MAP_RINPUN), Blast(905, SKILL_BURST, 1))
MAP_SHOW((MAP_PLUTO), Blast(1135, BATTLE_PLUTE_ATTACK, 0.5f))
MAP_SHOW((MAP_ROCKFALL), Blast(228, TRAP_ROCK_FALL, 1))
MAP_SHOW((MAP_HYOGOKU, MAP_OUEN), Shock(step._PlTrapBarbedWireDmg), Change(44), Rest(0.4f))
MAP_SHOW((MAP_ELECTRIC_FLOOR), Shock(step._PlTrapElectricFloorDmg, 61))
SHOW((MAP_ATPOISON, MAP_POISON_VINE, MAP_ADHESIVE),
     step._PlTrapPoisonStatus.empty() ? Sound(EM_ATK_MISS_01) : (Numbers(), Sound(EM_ATK_POISON), Rest(1)))

MAP_SHOW((TRAP_SPEAR), Sound(TRAP_SPEAR_HIT), Rest(0.3f), Zeros(step._PlSpearDmg), Hurt(step._PlSpearDmg))
MAP_SHOW((TERRAIN_HEAT), Flare(), Sound(TRAP_HEAT_DAMAGE), Rest(0.5f), Zeros(step._PlStageTerrain_HeatDamage),
         Hurt(step._PlStageTerrain_HeatDamage))
MAP_SHOW((TERRAIN_GAS), Flare(), Sound(SKILL_SULFURIC_GAS), Rest(0.5f), Zeros(step._PlStageTerrain_HeatDamage, true),
         Hurt(step._PlStageTerrain_HeatDamage, 61, EM_ATK_PISTOL_PIERCE_01))
MAP_SHOW((TRAP_BARBED_WIRE), Whom(step._PlTrapBarbedWireDmg), Over(1266),
         Hurt(step._PlTrapBarbedWireDmg, 61, BATTLE_HYOGOKU, 1))
MAP_SHOW((TRAP_BOMB), Sound(SKILL_BURST), Bombs(), Marks(), Hurt(step._PlTrapBombDmg), Settle(), Rest(0.3f))
MAP_SHOW((TRAP_GRASS), Infect(), Tell(0.6f))
MAP_SHOW((TRAP_DUST), Choke())
MAP_SHOW((TRAP_SAND_VORTEX), Sound(TRAP_GRASS_HIT), Choke())
SHOW((TRAP_DESTROY), Turn(574, 1, 1.2f, BATTLE_RETINA), Marks())

// ---- Enemies whom it holds ------------------------------------------------------------------------------------------

MAP_SHOW((MAP_BLUE_TRAP), Slow(274, BATTLE_BLUE_TRAP, 0.5f))
MAP_SHOW((MAP_BIRIBIRITRAP), Slow(674, BATTLE_BIRIBIRITRAP, pfm.EffTime_Delay))
SHOW((MAP_KYOKUJU), Curse(1221, BATTLE_JURAKUNOJUBAKU_ATTACK, 0.5f))
MAP_SHOW((MAP_PRISON, MAP_MANEUVER), Slow(79, SKILL_DELAY, pfm.EffTime_Delay))

}  // namespace zel
