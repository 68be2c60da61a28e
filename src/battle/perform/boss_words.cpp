/*
 * Shows the boss's side of the battle: the shots that hit it, its blows and orders, and its end.
 * The free functions draw at once, on the panel that PanelOf finds, and leave out the panel's part
 * when there is none. The BossWords methods instead plan steps, waits and sounds that run later in
 * order. Steps read the panel and _PfParam when they run, while questions put to boss() outside a
 * step are settled during planning. Wounds and shots are taken out of their records, so they
 * aren't told twice.
 */
#include "battle/perform/boss_words.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/board.h"
#include "battle/perform/acts/hits.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"

namespace zel {

using enum BTL_PL_STATUS_APPEAR_SPRITE;

namespace {

// Null when there is no battle UI or it isn't showing its boss view. Callers test the result or go
// through PlaceOfBoss, which falls back to the stage's host.
BattleUIBossStatus* PanelOf(const BattleShows& stage) {
    return stage._BtlUI && stage._BtlUI->BossView() ? stage._BtlUI->m_UIBossStatus.Get() : nullptr;
}

std::string NameOf(BTL_PL_STATUS_APPEAR_SPRITE word) {
    static constexpr std::pair<BTL_PL_STATUS_APPEAR_SPRITE, const char*> kNames[] = {
        {BARRIER_CHANGE, "結界が変わった"},
        {SHIELD_CHARGE, "シールド回復"},
        {COUNTER_T5, "反撃のかまえ"},
        {SUPPORT_ATTACK, "仲間が援護"},
        {SUPPORT_ATTACK_5, "仲間が援護"},
        {REPAIR_JAMMER, "リペア妨害"},
        {ACC_ATK_UP, "攻撃アップ"},
        {ACC_DEF_UP, "防御アップ"},
        {ONEIROS_DMGCUT, "夢の守り"},
        {ONEIROS_SPDMGCUT, "夢の盾"},
        {ONEIROS_ATKUP, "悪夢の力"},
        {ONEIROS_EVAUP, "夢にかくれる"},
        {BIG_BOSS_ORDER_ATTACK, "号令：攻撃"},
        {BIG_BOSS_ORDER_DEFENSE, "号令：防御"},
        {BIG_BOSS_ORDER_SUPPORT, "号令：応援"},
        {BIG_BOSS_ORDER_BACKUP, "号令：援軍"},
        {BOSS_PELFANG, "牙をといだ"},
        {WING_ATTACK, "翼をひろげた"},
        {USELESS_REPLACE, "がらくたを呼ぶ"},
        {ELECTRIC_FLOOR_REPLACE, "床がしびれる"},
    };
    const auto* const found =
        std::ranges::find(kNames, word, &std::pair<BTL_PL_STATUS_APPEAR_SPRITE, const char*>::first);
    return found == std::end(kNames) ? "" : found->second;
}

void BreakShield(BattleShows& stage) {
    stage.CreateEffect(9, PlaceOfBoss(stage), 0.6f);
    BattleShows::PlayHitSE(SE_NAME::ARMOR_BREAK);
    if (BattleUIBossStatus* panel = PanelOf(stage)) panel->SetDispShield(false);
}

// Several numbers stand above each other. A party strikes all at once, so there each agent's have a column of their
// own, from left to right, high and low in turn.
void ShowNumber(BattleShows& stage, int dmg, BTL_NUM_COLOR color, const BattleIconComputeResult& hit, int seq,
                int numbers, int agent = -1) {
    const int party = agent < 0 ? 1 : stage._BtlUI->m_UIStatus->PlStatusFrames().Count();
    const bool in_column = party > 1;
    const NumberSpot spot = SpotAmong(seq, numbers, in_column ? NumberRoom::COLUMN : NumberRoom::BOSS);
    // Weakness outranks the size given in the hit, and a given size of 0 or less means plain size.
    const float size = hit._IsEmDmgWeakness ? 1.2f : hit._EmDmgSize > 0 ? hit._EmDmgSize : 1;
    BattleUIParameterNum& number = *stage.CreateDmgLabel(PlaceOfBoss(stage), dmg, color, size);
    constexpr float kLowest = -38, kTurn = 34, kColumn = 115, kWhole = 460;  // above its card
    // Columns are centred on the party: with five frames and size 1, agents 0 to 4 stand at x
    // -230, -115, 0, 115 and 230. Dividing by size makes up for the label's own scale: at 1.2
    // agent 0 gets about -192, which is drawn at -230.
    Vec3 place{0, kLowest + spot.row * 30, 0};
    // As far apart however large they are: the screen ends soon.
    if (in_column) place.x = (static_cast<float>(agent) - static_cast<float>(party - 1) / 2) * kColumn / size;
    // Raises every other column: in row 0 agent 0 gets y -4 and agent 1 stays at -38. The default
    // agent -1 is raised too, since -1 % 2 is -1 in C++. From three numbers on, nothing is raised.
    if (numbers < 3 && agent % 2 != 1) place.y += kTurn;  // the screen ends above
    number.SetDiffPos(place);
    if (numbers > 1 || in_column)
        number.SetInCrowd(spot.size, spot.side, hit._IsEmDmgCritical, (in_column ? kColumn : kWhole) / size);
    else
        number.SetDispCritical(hit._IsEmDmgCritical);
    if (BattleUIBossStatus* panel = PanelOf(stage)) panel->Flinch();
}

// Its shield has taken a part of what the numbers tell: its life runs to what is left.
void RunToLife(const BattleShows& stage) {
    BattleUIBossStatus* const panel = PanelOf(stage);
    if (!panel) return;
    panel->ApplyHP(true);
    panel->ApplyState();
}

bool IsGuarded(const BattleIconComputeResult& hit) {
    return hit._IsPlAtkDamageInvalided || hit._IsPlAtkDamageCuted || hit._IsPlAtkDamageHalf;
}

// What it has made of a blow.
void TellGuard(BattleShows& stage, const BattleIconComputeResult& hit) {
    // Full protection outranks the other two flags and is told by its caption alone. Of those two,
    // half comes before cut if both are set.
    if (hit._IsPlAtkDamageInvalided) return stage.CreateCaption(PlaceOfBoss(stage), BATTLE_CAPTION::NO_DAMAGE);
    if (!IsGuarded(hit)) return;
    stage.CreateEffect(8, PlaceOfBoss(stage));
    BattleShows::PlayHitSE(SE_NAME::EM_ATK_PISTOL_NORMAL_01);
    stage.CreateCaption(PlaceOfBoss(stage), BATTLE_CAPTION::PLAIN,
                        hit._IsPlAtkDamageHalf ? "ダメージ半減" : "ダメージ軽減");
}

// Shows one piece of one shot. A miss ends at its label, without a number. Otherwise a broken
// shield comes first, then the number, then effect and sound: the hit's own if _AttackEffect is
// set, else those for the agent's shot.
void ShowShot(BattleShows& stage, const PlayerParam& pl, const BattleIconComputeResult& hit, int dmg, int seq,
              int numbers) {
    SceneObject& at = PlaceOfBoss(stage);
    if (hit._IsPlAtkMiss) {
        BattleShows::PlayHitSE(SE_NAME::EM_ATK_MISS_01);
        return stage.CreateMissLabel(at);
    }
    if (hit._IsPlAtkShieldBreak) BreakShield(stage);
    ShowNumber(stage, dmg, BattleDef::AgentTypeToNumColor(pl._type), hit, seq, numbers, pl._frame);
    if (hit._AttackEffect != EFFECT_NO{}) {  // some blows have a look of their own
        stage.CreateEffect(static_cast<int>(hit._AttackEffect), at, hit._AttackEffectScale);
        return BattleShows::PlayHitSE(hit._AttackSE);
    }
    stage.hitEffect_PlAtkPistolToEnemy(pl, at, hit, seq, hit._IsPlAtkReverseEffect);
    stage.hitSE_PlAtkPistolToEnemy(pl, hit, seq);
}

// Whoever shoots comes forward.
void StepForward(const BattleShows& stage, int agent, bool forward) {
    constexpr float kStep = 20;
    const Ref<BattleUIStatusPlayer> frame = stage.Frame(agent);
    if (!frame) return;
    // Shots plans both calls around the pieces of a shot. Stepping back also sets m_IsRingOut and
    // ends the selection.
    frame->SetAgentPosition(0, forward ? kStep : 0, 0, false);
    frame->m_IsRingOut = !forward;
    if (!forward) frame->SetDispSelected(false, false, false);  // its shells are spent
}

}  // namespace

SceneObject& PlaceOfBoss(const BattleShows& stage) {
    const BattleUIBossStatus* panel = PanelOf(stage);
    return panel ? *panel->m_Face : stage.Host();
}

// A word stays in m_WordsAtBoss while it is being read, so a size of 1 after adding means that no
// timer is running and the chain must be started; otherwise the running one will come to it. Three
// words told at once appear at 0, 0.7 and 1.4 seconds.
void BattleShows::TellAtBoss(const std::string& word) {
    m_WordsAtBoss.push_back(word);
    if (m_WordsAtBoss.size() == 1) tellNextAtBoss();
}
void BattleShows::tellNextAtBoss() {
    constexpr float kRead = 0.7f;
    Later(kRead, [this] {
        m_WordsAtBoss.erase(m_WordsAtBoss.begin());
        if (!m_WordsAtBoss.empty()) tellNextAtBoss();
    });
    CreateCaption(PlaceOfBoss(*this), BATTLE_CAPTION::PLAIN, m_WordsAtBoss[0]);
}

// Takes the damage, the guard flags and the shield break out of _BigBossResult, so a second call
// finds nothing and returns early. The flags may be cleared only after TellGuard has read them.
void ShowBossWound(BattleShows& stage) {
    BattleIconComputeResult& hit = stage._PfParam._BigBossResult;
    const List<int> parts = std::exchange(hit._EmContinuousDmg, {});
    const int dmg = std::exchange(hit._EmDmg, 0) + std::exchange(hit._EmDurabilityDmg, 0);
    if (!IsGuarded(hit) && !hit._IsPlAtkShieldBreak && dmg <= 0 && parts.empty()) return;
    TellGuard(stage, hit);
    hit._IsPlAtkDamageInvalided = hit._IsPlAtkDamageCuted = hit._IsPlAtkDamageHalf = false;
    if (std::exchange(hit._IsPlAtkShieldBreak, false)) BreakShield(stage);
    RunToLife(stage);
    int seq = 0;
    // Separate parts each get a number, and the sum is then not shown. Without parts, _EmDmg 300
    // and _EmDurabilityDmg 50 make a single 350. After a mere guard or broken shield the list is
    // empty and no number appears.
    for (const int part : parts.empty() && dmg > 0 ? List<int>{dmg} : parts)
        ShowNumber(stage, part, BTL_NUM_COLOR::WHITE, hit, seq++, std::max(parts.Count(), 1));
    if (BattleUIBossStatus* panel = PanelOf(stage)) panel->ApplyConditions();
}

// ---- It strikes -----------------------------------------------------------------------------------------------------

void BossWords::AtBoss(int effect, float scale) {
    // The lambda holds the stage's address and not this, so the step doesn't depend on the
    // BossWords object still being there when it runs.
    now([this_stage = &stage, effect, scale] { this_stage->CreateEffect(effect, PlaceOfBoss(*this_stage), scale); });
}
void BossWords::Blows() {
    Shake();
    now([this_stage = &stage] { this_stage->ShowPlDmg(this_stage->_PfParam._BigBossHits); });
    Rest(0.5f);
}
void BossWords::Again() {
    if (step._BigBossHits.empty()) return;
    frames.clear();
    for (const Ptr<BattleIconComputeResult>& hit : step._BigBossHits) frames.push_back(hit->_TargetPlNum);
    Over(24), Sound(SKILL_GRAVITYBOMB_HIT), Rest(0.5f), Blows();
}
void BossWords::Refresh() {
    On(TEAM), Icons();
    frames.clear();
    for (const Ptr<BattleIconComputeResult>& hit : step._BigBossHits)
        if (hit->_IsSkillReset) frames.push_back(hit->_TargetPlNum);
    if (!frames.empty()) Over(22), Status(CONDITION_RESET);
    Rest(0.5f);
}
void BossWords::Ills(float after) {
    // With after 0 and a wait (index 0) as the last step, the ills go in front of that wait and so
    // show together with what came before it. Otherwise they go to the end. The bool counts as 1
    // or 0 in the subtraction.
    const auto since = act.m_Steps.end() - (after == 0 && !act.m_Steps.empty() && act.m_Steps.back().index() == 0);
    act.m_Steps.emplace(since, [this_stage = &stage] {
        this_stage->ShowPlStatus(std::exchange(this_stage->_PfParam._PlAffectedStatus, {}));
    });
    if (after > 0) Rest(after);
}

// Has to come after CallLast, which fills m_Called. A plan without steps stays empty even if icons
// were called.
void BossWords::Close() {
    constexpr float kStep = 0.4f;
    if (act.m_Steps.empty()) return;
    if (act.m_Steps.back().index() == 1) Rest(kStep);  // it hasn't been seen yet
    if (m_Called.empty()) return;
    now([this_act = &act, called = m_Called] {
        this_act->_IconManager->SetIconListNeutral(false, called);
        this_act->replaceDispIconList(called, 877);
    });
    Sound(BATTLE_GLUTTONY_REPLACE), Rest(kStep);
}
void BossWords::CallLast() {
    for (IconList* list : {act._IconManager->m_ReplacedIconList.get(), act._IconManager->m_TargettedIconList.get(),
                           &stage._PfParam._ReplacedIconList}) {
        // Gathering has to come before erasing, which would leave nothing to gather. Contains
        // keeps an icon that is on more than one list from being called twice. Off these lists,
        // the enemies are left for Close to replace.
        for (const Ref<BattleIcon>& icon : *list)
            if (icon && icon->IsEnemy() && !m_Called.Contains(icon)) m_Called.push_back(icon);
        std::erase_if(*list, [](const Ref<BattleIcon>& icon) { return icon && icon->IsEnemy(); });
    }
}

// ---- What it makes of itself ----------------------------------------------------------------------------------------

void BossWords::panel(void (*call)(BattleUIBossStatus&)) {
    // call is a plain function pointer, so only lambdas without captures fit. The panel is looked
    // up when the step runs, which does nothing if there is none by then.
    now([this_stage = &stage, call] {
        if (BattleUIBossStatus* panel = PanelOf(*this_stage)) call(*panel);
    });
}
void BossWords::Become(Words words) {
    // The panel takes on the new state before a word is told. TellAtBoss has several words read in
    // turn, so they don't cover each other.
    panel([](BattleUIBossStatus& panel) { panel.ApplyConditions(), panel.ApplyState(); });
    for (const BTL_PL_STATUS_APPEAR_SPRITE word : words)
        now([this_stage = &stage, word] { this_stage->TellAtBoss(NameOf(word)); });
}
void BossWords::Renew() { AtBoss(81), Sound(SKILL_RECHARGE), Rest(0.5f), Become({BARRIER_CHANGE}); }
void BossWords::Shield(WHEN when) {
    // The boss is asked during planning. With another value of when, the charge is shown without
    // asking.
    if (when == IF_IT_HAS_ONE && !(boss() && boss()->IsShield())) return;
    AtBoss(461, 0.3f), Sound(BATTLE_BIG_SHIELD_2), Rest(0.5f), Become({SHIELD_CHARGE});
}
void BossWords::Dream() {
    if (!boss()) return;
    if (boss()->IsOneirosDmgcut()) Become({ONEIROS_DMGCUT});
    if (boss()->IsOneirosSpdmgcut()) Become({ONEIROS_SPDMGCUT});
    if (boss()->IsOneirosAtkup()) Become({ONEIROS_ATKUP});
    if (boss()->IsOneirosEvaup()) Become({ONEIROS_EVAUP});
}
void BossWords::Order() {
    if (!boss()) return;
    Rest(0.4f), AtBoss(755), Sound(BATTLE_ZINSOKUKADA), Rest(0.4f);
    if (boss()->IsOrderAttack()) Become({BIG_BOSS_ORDER_ATTACK});
    if (boss()->IsOrderDefense()) Become({BIG_BOSS_ORDER_DEFENSE});
    if (boss()->IsOrderSupport()) Become({BIG_BOSS_ORDER_SUPPORT});
    if (boss()->IsOrderBackup()) Become({BIG_BOSS_ORDER_BACKUP});
    Rest(0);  // its words are read while the battle goes on
}

// ---- Its turns ------------------------------------------------------------------------------------------------------

void BossWords::Wound() {
    now([this_stage = &stage] { ShowBossWound(*this_stage); });
}

// The results are moved out of _PfParam during planning and kept alive by the steps that hold
// them. For each one that isn't a sub hit the agent steps forward, the pieces follow one by one,
// and the agent steps back. At the end Wound tells what _BigBossResult still holds.
void BossWords::Shots() {
    constexpr float kPause = 0.05f;
    int seq = 0, numbers = 0, shooter = -1;
    bool is_guard_told = false;  // once for all of them, who shoot at the same time
    act.m_HitsShown = true;      // those on the board were seen with the trace
    const List<Ptr<BattleIconComputeResult>> shots = std::exchange(stage._PfParam._PlBigBossComputeResults, {});
    if (shots.empty()) return;
    Shake(), Sound(SKILL_MISSILE_INVOKE);
    now([this_stage = &stage] { RunToLife(*this_stage); });
    for (std::size_t i = 0; i < shots.size(); ++i) {
        const Ptr<BattleIconComputeResult>& hit = shots[i];
        // A sub hit gets only effect and sound, and with _IsEmDmgSubNoEffect not even the wait. It
        // uses the shooter of the hit before, so it must come after its main hit.
        if (hit->_IsEmDmgSub) {  // its damage is in the number before
            if (hit->_IsEmDmgSubNoEffect) continue;
            const Ptr<PlayerParam> agent = act._BtlSetting->m_MemberPlParams[shooter];
            now([this_stage = &stage, agent, hit] {
                this_stage->hitEffect_PlAtkPistolToEnemy(*agent, PlaceOfBoss(*this_stage), *hit, 0, false);
                this_stage->hitSE_PlAtkPistolToEnemy(*agent, *hit, 0);
            });
            Rest(0.03f * Params::Skill()->VandaComboWaitTime);
            continue;
        }
        if (std::exchange(shooter, hit->_TargetPlNum) != shooter) {
            seq = 0;
            // All of this agent's results are counted in advance, as ShowNumber needs the final
            // count to place even the first number.
            List<Ptr<BattleIconComputeResult>> own;
            std::ranges::copy_if(shots, std::back_inserter(own),
                                 [=](const auto& shot) { return shot->_TargetPlNum == shooter; });
            numbers = CountNumbers(own);
            if (IsGuarded(*hit) && !std::exchange(is_guard_told, true))
                now([this_stage = &stage, hit] { TellGuard(*this_stage, *hit); });
        }
        const Ptr<PlayerParam> agent = act._BtlSetting->m_MemberPlParams[shooter];
        int dmg = hit->_EmDmg + hit->_EmDurabilityDmg;
        // A main hit takes in the sub hits directly behind it: 100 with 20 durability, followed by
        // subs of 30 and 30, gives 180.
        for (std::size_t sub = i + 1; hit->_IsEmDmgMain && sub < shots.size() && shots[sub]->_IsEmDmgSub; ++sub)
            dmg += shots[sub]->_EmDmg;
        // A second strike stays out of that sum and gets its own number after the other pieces.
        List<int> pieces = PiecesOf(*hit, dmg);
        if (hit->_IsPlAtkSecond) pieces.push_back(hit->_SecondEmDmg);
        now([this_stage = &stage, at = shooter] { StepForward(*this_stage, at, true); });
        for (const int piece : pieces) {
            now([this_stage = &stage, agent, hit, piece, number = seq++, numbers] {
                ShowShot(*this_stage, *agent, *hit, piece, number, numbers);
            });
            // Long volleys are hurried: more than 4 pieces, or more than 8 results with sub hits
            // included, cut the wait from 0.05 to 0.03 seconds.
            Rest(pieces.size() > 4 || shots.size() > 8 ? kPause * 0.6f : kPause);
        }
        now([this_stage = &stage, hit, at = shooter] {
            StepForward(*this_stage, at, false);
            if (BattleUIBossStatus* panel = PanelOf(*this_stage)) this_stage->ShowEmAtkStatus(*panel, *hit);
        });
    }
    now([this_stage = &stage] { this_stage->_BtlUI->m_UIStatus->PutOutRings(); });  // it may fall before the last
    Wound(), Rest(0.3f);
}

void BossWords::Attack() {
    // Those on the board who are ready to strike step back.
    const auto dim = [this](float alpha) {
        now([enemies = act._EmManager, alpha] {
            for (const Ptr<Enemy>& em : enemies->m_EmList)
                if (em->_Icon && em->IsReadyAttack()) PictureOf(*em->_Icon).Sprite()->SetAlpha(alpha);
        });
    };
    dim(Params::Battle()->SelectingElseIconAlpha);
    // One step shows all hits, so the party is struck at the same moment and lost life shakes the
    // camera once. Misses and blocked hits are told here; the numbers come from ShowPlDmg, which
    // goes through the same results.
    now([this_stage = &stage] {
        bool shakes = false;
        for (const Ptr<BattleIconComputeResult>& hit : this_stage->_PfParam._BigBossHits) {
            SceneObject& at = this_stage->PlaceOf(hit->_TargetPlNum);
            shakes |= hit->_PlHpDmg > 0;
            if (hit->_IsEmAtkMiss) {
                this_stage->CreateMissLabel(at);
                BattleShows::PlayHitSE(EM_ATK_MISS_01);
            } else if (hit->_IsEmAtkInvalid) {
                this_stage->CreateEffect(143, at, 1, 3);
                this_stage->CreateCaption(at, BATTLE_CAPTION::NO_DAMAGE);
            } else {
                const float size = this_stage->SizeOf(hit->_TargetPlNum);
                // Left out for a broken armour, as ShowPlDmg shows that break itself. A hit that
                // costs both durability and life gets both effects.
                if (hit->_PlDurDmg > 0 && !hit->_IsArmorBreak) this_stage->CreateEffect(53, at, size, 1.5f);
                if (hit->_PlHpDmg > 0) this_stage->CreateEffect(61, at, size, 1.5f);
            }
        }
        if (shakes) this_stage->ShakeCamera();
        this_stage->ShowPlDmg(this_stage->_PfParam._BigBossHits);
    });
    Rest(0.6f), Ills(), dim(1);
}

void BossWords::Left() {
    using Result = BattleIconComputeResult;
    const Result& result = step._BigBossResult;
    Ills(), Change(44);
    if (!act.changed().empty()) Rest(0.4f);
    if (result._IsBigBossAccAtkup) Become({ACC_ATK_UP});
    if (result._IsBigBossAccDefup) Become({ACC_DEF_UP});
    if (result._IsBigBossStatusKonen) {
        now([this_stage = &stage, board = act._IconManager] {
            for (const Ref<BattleIcon>& icon : board->GetStatusIconList(BTL_ICON_STATUS::KONEN)) {
                icon->ApplyStatus();
                this_stage->CreateEffect(247, icon->Host());
            }
        });
        Rest(0.3f);
    }
    // Ties a result flag to the trap it lays. Several may be set, and each then gets its own sound
    // and wait.
    static constexpr std::pair<bool Result::*, MAP> kTraps[] = {{&Result::_IsBigBossMapOuen, MAP::OUEN},
                                                                {&Result::_IsBigBossMapHyogoku, MAP::HYOGOKU},
                                                                {&Result::_IsBigBossMapDeath, MAP::DEATH_POINT},
                                                                {&Result::_IsBigBossMapShiningDry, MAP::SHINING_DRY},
                                                                {&Result::_IsBigBossMapRendoku, MAP::RENDOKU}};
    for (const auto& [is_laid, trap] : kTraps)
        if (result.*is_laid) Lay(trap, BATTLE_GLUTTONY_REPLACE), Rest(0.3f);
}

void BossWords::Answer() {
    using enum ENEMY_ID;
    static constexpr ENEMY_ID kOwn[] = {RAPTURE_S_14, RAPTURE_N_5,  RAPTURE_S_18,
                                        RAPTURE_N_9,  RAPTURE_S_22, RAPTURE_N_13};
    // Without a boss the second opening is used. The two differ only in effect and sound.
    const bool own = boss() && std::ranges::count(kOwn, boss()->Param()._id);
    own ? Opening(1202, BATTLE_BOSS_COUNTER, 1.8f, 1, 0.1f) : Opening(218, BOSS_EXSKILL, 1.8f, 1, 0.1f);
}

void BossWords::Vanish() {
    panel([](BattleUIBossStatus& panel) { panel.StartEnemyHide(); });
    Rest(1);
    now([this_stage = &stage] { this_stage->PlayBanner(BATTLE_BANNER::BIG_BOSS_ESCAPE); });
    Sound(BATTLE_BIG_BOSS_ESCAPE), Rest(2);
}

// The board goes dark and the music low, it trembles, fades away, and in the silence its fall is announced.
void BossWords::Fall() {
    const auto music = [this](float volume) {
        now([volume] {
            // Asked when the step runs, so the volume is left alone if music is off by then.
            if (SysSound::IsMusicOn()) Sys::Sound()->SetBGMVolume(SysSound::MAIN_CHANNEL, volume);
        });
    };
    // The first step fills this list and the last one reads it, after this method may have
    // returned, so they share it by pointer. It must be taken before the whole board goes neutral:
    // only icons on it are lit again, and the others stay as they were.
    const auto lit = std::make_shared<IconList>();
    now([board = act._IconManager, lit] {
        *lit = board->GetNeutralIconList(false);
        board->SetAllIconNeutral(true);
    });
    music(0.3f), Sound(BATTLE_BIG_BOSS_KILL);
    panel([](BattleUIBossStatus& panel) { panel.SetPose(BIG_BOSS_POSE::DAMAGE); });
    // Eight rounds of 0.25 seconds make two seconds of bursts, with effects 4 and 23 in turn,
    // growing from 0.6 to 1.65. The rings go out after 0.5 seconds, and at i 4, one second in, the
    // boss starts to vanish while the bursts go on.
    for (int i = 0; i < 8; ++i) {
        panel([](BattleUIBossStatus& panel) { panel.Shake(); });
        AtBoss(i % 2 ? 23 : 4, 0.6f + 0.15f * static_cast<float>(i));
        if (i == 4) panel([](BattleUIBossStatus& panel) { panel.StartEnemyHide(); });
        Rest(0.25f);
        if (i == 1)  // no shell flies any more
            now([this_stage = &stage] {
                if (this_stage->_BtlUI) this_stage->_BtlUI->m_UIStatus->PutOutRings();
            });
    }
    Rest(1);
    now([this_stage = &stage] { this_stage->PlayBanner(BATTLE_BANNER::BOSS_KILL); });
    Rest(0.9f), music(1);
    now([board = act._IconManager, lit] { board->SetIconListNeutral(false, *lit); });
}

}  // namespace zel
