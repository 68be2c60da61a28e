/*
 * Plays the show of one battle act. A table gives a ShowId either a plan or an act type of its
 * own; Play runs the plan to its end, which queues waits, calls and inner routines through
 * ShowWords, and then works through that queue in order. So what a plan reads directly is the
 * state before the show, while what a queued call reads is the state at its turn. Afterwards
 * showRest brings whatever the plan did not show. Flags on the act, and result lists that are
 * emptied as they are shown, keep the two from showing the same thing twice.
 */
#include "battle/perform/show.h"

#include <map>

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/perform/boss_words.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "battle/ui/status_words.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"
#include "data/defs/skill_def.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattlePerformAct_Show)

// Empty for what is no skill, or one that nobody can learn: those have a name in common.
static std::string SkillName(ShowId show) {
    const std::optional<SKILL_ID> skill = show.Skill();
    const std::string own = skill ? SkillDef::GetSkillName(*skill) : "";
    return own == kNameless ? "" : own;
}

// ---- The act --------------------------------------------------------------------------------------------------------

Routine BattlePerformAct_Show::Play() {
    // The queue and the flags belong to one run. A flag left set would make showRest or settle
    // pass over results of this run.
    m_Steps.clear();
    m_HitsShown = m_AgentsShown = m_ConditionsShown = false;
    // Enemies that the flush takes join the requested ones. The Contains test keeps one that was
    // already requested from being listed twice.
    for (const Ref<BattleIcon>& icon : *_IconManager->m_FlushFinalList)
        if (icon->IsEnemy() && icon->m_Enemy && !_reqPerformIconList.Contains(icon))
            _reqPerformIconList.push_back(icon);
    // Some skills take their share from enemies without a blow.
    if (_reqPerformIconList.empty())
        for (const Ref<BattleIcon>& icon : _PfParam->_TempSkillApplyList)
            if (icon && icon->m_ComputeResult->_EmHpBefore > 0) _reqPerformIconList.push_back(icon);
    // The plan is handed the name of the first show in its row, so shows that share a row also
    // share that name. A row with an act type of its own has no plan.
    if (const ShowRow* row = ShowRow::Find(_PfmClass); row && row->plan) row->plan(*this, row->first.OwnName());
    if (m_Steps.empty()) announce();
    for (std::size_t i = 0; i < m_Steps.size(); ++i) {
        if (const auto* seconds = std::get_if<float>(&m_Steps[i])) co_await Wait(*seconds);
        if (const auto* call = std::get_if<1>(&m_Steps[i])) {
            // Looks past this call and the calls right behind it for the next step of another
            // kind. If that is a wait, its length is the lull: for the steps call, call, 0.4 both
            // calls see 0.4. Before an inner routine, or at the end of the queue, the lull is 0.
            const auto next = std::find_if(m_Steps.begin() + static_cast<std::ptrdiff_t>(i), m_Steps.end(),
                                           [](const Step& each) { return each.index() != 1; });
            const float* seconds = next != m_Steps.end() ? std::get_if<float>(&*next) : nullptr;
            _Parent->m_Lull = seconds ? *seconds : 0;
            (*call)();
            // The lull holds for queued calls alone; inner routines and showRest must not find the
            // one of the last call.
            _Parent->m_Lull = 0;
        }
        if (const auto* start = std::get_if<2>(&m_Steps[i])) {
            const Routine inner = (*start)();
            co_await inner;
        }
    }
    const Routine rest = showRest();
    co_await rest;
}

// Counts the plain waits only: the steps 0.4, call, 0.5 give 0.9. An inner routine adds nothing
// here, however long it takes.
float BattlePerformAct_Show::RestsOf() const {
    float sum = 0;
    for (const Step& each : m_Steps)
        if (const auto* seconds = std::get_if<float>(&each)) sum += *seconds;
    return sum;
}

// Many skills only prepare their user: without its name over them, nobody would see that one was used.
void BattlePerformAct_Show::announce() {
    const std::string skill = SkillName(_PfmClass);
    // Nothing is said for a show without a skill name, nor for a follow-up.
    if (skill.empty() || _Computer->m_IsFollowUp) return;
    // The using frame can be negative, and then the caption goes to frame 0.
    SceneObject& user = _Parent->PlaceOf(std::max(_PfParam->_PlSkillUseFrame, 0));
    _Parent->CreateCaption(user, BATTLE_CAPTION::PLAIN, skill);
    _Parent->CreateEffect(kReplaceByAgents, user, 1.5f);
    BattleShows::PlaySE(SE_NAME::SKILL_REPLACE_INVOKE);
}

// What the flush has left of the board: hits, and panels that go. Then new ones may fall.
Routine BattlePerformAct_Show::settle(bool refill) {
    // The exchange comes first in the condition, so the flag is set whatever the rest yields. Hits
    // therefore appear once: when a plan has used Settle or Blows, the settle call in showRest
    // gets an empty target list and flushes panels only. A preview of something that is no skill
    // shows no hits.
    const bool shown = std::exchange(m_HitsShown, true) || (_Parent->m_IsPreview && !_PfmClass.Skill());
    const IconList targets = shown ? IconList() : Targets();
    PanelList flushed;
    for (const Ref<BattleIcon>& icon : *_IconManager->m_FlushFinalList) {
        // Enemies are not flushed as panels, and a panel whose host is inactive has nothing left
        // to play.
        if ((icon->IsEnemy() && icon->m_Enemy) || !icon->Host().ActiveSelf()) continue;
        BattleIconPerformer& panel = *PictureOf(*icon).m_IconPerformer;
        panel.ClearCallbacks();
        panel._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
        // The size before the push is the panel's turn, so skipped icons leave no gap: the first
        // goes at 0, the second at 0.03, the third at 0.06.
        panel._Delay = 0.03f * static_cast<float>(flushed.size());
        panel.RegistHitCallback([this](const Ref<BattleIcon>& at) { _Parent->flushEffect_Normal(*at); });
        flushed.push_back(&panel);
    }
    // Created before the hits and awaited after them, so the panels need not wait until the hits
    // are over.
    const Routine flush = PlayPanels(flushed);
    if (!targets.empty()) {
        const Routine hits = ShowHits(targets, 0.05f);
        co_await hits;
    }
    co_await flush;
    ShowBossWound(*_Parent);
    if (!refill) co_return;
    const Routine fall = Refill();
    co_await fall;
}

BTL_NUM_COLOR BattlePerformAct_Show::colorOf(const PlayerParam&) const { return BTL_NUM_COLOR::WHITE; }

// The board first, then who stands on it, then the party.
Routine BattlePerformAct_Show::showRest() {
    // Filled only if the plan has left changed panels alone, because showChanged empties the lists
    // that changed() reads.
    if (!changed().empty()) {
        showChanged(kReplaceByAgents);
        BattleShows::PlaySE(SE_NAME::SKILL_REPLACE_INVOKE);
        co_await Wait(0.35f);
    }
    // No refill here; that is left to a Settle step of the plan.
    const Routine flush = settle(false);
    co_await flush;
    if (!m_ConditionsShown) showConditions(0, SE_NAME::MAX_NUM);
    // May be emptied only now, since showConditions goes through this list.
    _PfParam->_TempSkillApplyList.clear();
    // The pause is for the numbers to be read, so it is left out when showAgents had nothing to
    // show.
    if (!m_AgentsShown && showAgents()) co_await Wait(0.5f);
    _Parent->RestoreFrames();
    _Parent->CheckPlus();
    _Parent->CheckStageSkillEffect();
    // The stage can be without a battle UI; what follows needs one.
    if (!_Parent->_BtlUI) co_return;
    BattleUIStatus& status = *_Parent->_BtlUI->m_UIStatus;
    status.Restore_EnergyNum();
    status.Restore_Stomach(true);
    status.ApplyBuddyStatus(true);
    status.ApplySkill(true);
}

// ---- Panels ---------------------------------------------------------------------------------------------------------

IconList BattlePerformAct_Show::changed() const {
    // Joins the three lists in this order and keeps an icon once, even if it stands in several.
    // Null entries, icons without a view and inactive ones are dropped, so callers can use the
    // host and picture straight away.
    IconList all;
    for (const IconList* list : {_IconManager->m_ReplacedIconList.get(), _IconManager->m_TargettedIconList.get(),
                                 &_PfParam->_ReplacedIconList})
        for (const Ref<BattleIcon>& icon : *list)
            if (icon && icon->m_View && icon->Host().ActiveSelf() && !all.Contains(icon)) all.push_back(icon);
    return all;
}
// Takes the lists: what was shown is not shown again by the next step that leaves them alone.
void BattlePerformAct_Show::showChanged(int effect) {
    // Has to be read before the lists are emptied below, or there would be nothing left to show.
    const IconList panels = changed();
    _IconManager->m_ReplacedIconList = Make<IconList>(), _IconManager->m_TargettedIconList = Make<IconList>();
    _PfParam->_ReplacedIconList.clear();
    // Vanish may have made these panels transparent; without this they would change unseen.
    for (const Ref<BattleIcon>& icon : panels) PictureOf(*icon).Sprite()->SetAlpha(1);
    replaceDispIconList(panels, effect);
    Sys::Battle()->m_GridMap->ApplyTrapIcon();
}

// ---- Enemies --------------------------------------------------------------------------------------------------------

void BattlePerformAct_Show::showConditions(int effect, SE_NAME se) {
    // Tells whether a condition took hold anywhere, which decides about the sound at the end.
    // Misses and invalidated effects do not count.
    bool took = false;
    m_ConditionsShown = true;
    for (const Ref<BattleIcon>& icon : _PfParam->_TempSkillApplyList) {
        // Dead enemies are passed over, as are list entries that are no enemies.
        if (!icon || !icon->IsEnemy() || !icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        const BattleIconComputeResult& result = *icon->m_ComputeResult;
        if (result._IsPlAtkEffectInvalided) {
            PictureOf(*icon).CreateEffectInvalidAppearSprite();
        } else if (result._IsPlAtkMiss) {
            _Parent->CreateMissLabel(icon->Host());
        } else {
            icon->Refresh();  // conditions that were renewed last longer now
            if (effect) _Parent->CreateEffect(effect, icon->Host());
            took = true;
        }
    }
    // The exchange leaves the member empty, so calling this again, by a plan that shows conditions
    // twice, does not repeat the statuses.
    _Parent->ShowEmStatus(std::exchange(_PfParam->_EmAffectedStatus, {}));
    // The big boss has no entry in the list above; its state is in a panel of its own and is drawn
    // anew even if the effect was invalidated.
    if (_PfParam->_IsBigBossTargetSkill && _Parent->_BtlUI && _Parent->_BtlUI->BossView()) {
        BattleUIBossStatus& boss = *_Parent->_BtlUI->m_UIBossStatus;
        boss.UpdateEmParam(), boss.ApplyState(), boss.ApplyConditions();
        if (_PfParam->_IsBigBossEffectInvalided)
            _Parent->CreateCaption(*boss.m_Face, BATTLE_CAPTION::BIO_INVALID);
        else if (effect)
            _Parent->CreateEffect(effect, *boss.m_Face), took = true;
    }
    if (took && se != SE_NAME::MAX_NUM) BattleShows::PlaySE(se);
}

// The targets are passed by value on purpose: a coroutine keeps its own copy in its frame, while a
// reference could outlive the caller's list during the waits. There is also a wait after the last
// shot.
Routine BattlePerformAct_Show::shoot(IconList targets, int effect, SE_NAME se, float term) {
    for (const Ref<BattleIcon>& icon : targets) {
        _Parent->CreateEffect(effect, icon->Host());
        BattleShows::PlaySE(se);
        co_await Wait(term);
    }
}
// Lets shots and hits overlap. With three targets, a term of 0.1 and an after of 0.3, shots leave
// at about 0, 0.1 and 0.2, and the hits start at about 0.3. ShowHits gets an empty strike because
// the shots are the effect already, and the shots are awaited last so that the step does not end
// before them.
Routine BattlePerformAct_Show::volley(int effect, SE_NAME se, float after, float term, ORDER order) {
    const IconList targets = Targets(order);
    m_HitsShown = true;
    const Routine shots = shoot(targets, effect, se, term);
    co_await Wait(after);
    const Routine hits = ShowHits(targets, term, [](const BattleIcon&) {});
    co_await hits;
    co_await shots;
}

// ---- Agents ---------------------------------------------------------------------------------------------------------

template <class T>
static void Take(List<T>& into, List<T>& from) {
    into.insert(into.end(), from.begin(), from.end());
    from.clear();
}

// Gathers what the step did to the party from many fields into three lists and shows each kind in
// one go. Sources are emptied on the way, so a second call finds only what came in since. Returns
// whether there was anything to show.
bool BattlePerformAct_Show::showAgents() {
    m_AgentsShown = true;
    List<TargetDmg> harm;
    List<TargetHeal> heals;
    List<TargetBadStatus> statuses;
    // Sorts a field by its type at compile time. A field of any other type matches no branch and
    // stays as it is, so the whole field list can be run through it.
    const auto collect = [&]<class T>(T& field) {
        if constexpr (std::is_same_v<T, List<TargetDmg>>) Take(harm, field);
        if constexpr (std::is_same_v<T, List<TargetHeal>>) Take(heals, field);
        if constexpr (std::is_same_v<T, List<TargetBadStatus>>) Take(statuses, field);
    };
    BattlePerformParam& step = *_PfParam;
// The included list names the fields of the step, and this macro pair turns it into one collect
// call per name. A new damage, heal or status list is shown as soon as it is named there.
#define COLLECT(name) collect(step.name)
#define RESULT_FIELDS(type, cleared, ...) (ZEL_FOR_EACH(COLLECT, __VA_ARGS__));
#include "battle/records/perform_param_fields.inc"
#undef COLLECT
    const List<Ptr<BattleIconComputeResult>> results = std::exchange(step._PlBigBossComputeResults, {});
    // Some only sum up what their user got.
    TargetHeal& own = heals.emplace_back(std::max(step._PlSkillUseFrame, 0));
    own.hp_heal = std::exchange(step._TotalAddHp, 0) + std::exchange(step._Generator_RecoverHP, 0);
    own.dur_heal = std::exchange(step._TotalAddDur, 0);
    if (own.hp_heal + own.dur_heal <= 0) heals.pop_back();
    _Parent->ShowPlDmg(results);
    _Parent->ShowPlDmg(harm, BattleShows::SILENT);
    _Parent->ShowPlHeal(heals, false);  // what heals has a sound of its own
    _Parent->ShowPlStatus(statuses);
    return !(results.empty() && harm.empty() && heals.empty() && statuses.empty());
}

// ---- The words ------------------------------------------------------------------------------------------------------

void ShowWords::Sound() {
    // Looks for a sound called BATTLE_ plus the name of the show. If there is none, the error is
    // logged and the show goes on without it.
    const std::optional<SE_NAME> se = named<SE_NAME>("BATTLE_");
    se ? Sound(*se) : LogError("There is no sound BATTLE_{}", name);
}

void ShowWords::Pitched(float pitch, SE_NAME se) {
    now([pitch, se] {
        // The player may return no sound, and then there is no pitch to set.
        if (const Ref<SoundBase> sound = Sys::Sound()->PlayClipSE(se)) sound->Source().SetPitch(pitch);
    });
}

// Chooses the frames that the following words work on. Words copy the list when they are queued,
// so a later On does not move effects that are queued already. The choice itself is made while the
// plan runs, from the party and the step as they are then.
void ShowWords::On(WHO who, const Member& which) {
    const List<Ptr<PlayerParam>>& party = act._BtlSetting->m_MemberPlParams;
    frames.clear();
    switch (who) {
        case USER:
            frames = {pl._frame};
            break;
        case FIRST:
            frames = {party[0]->_frame};
            break;
        case TEAM:
        case ALL:
            // ALL takes the dead as well, TEAM does not. An empty filter lets everybody through.
            for (const Ptr<PlayerParam>& m : party)
                if ((who == ALL || !m->IsDie()) && (!which || which(*m))) frames.push_back(m->_frame);
            break;
        case TARGET:
            frames = {step._PlSkillTargetFrame};
            break;
        case TARGETS:
            for (const int target : step._PlTargetList)
                if (!which || which(*party[target])) frames.push_back(target);
            break;
        case FINDERS:
            for (const Ptr<PlayerParam>& m : step._CreateHaveItemApplyList) frames.push_back(m->_frame);
            break;
        case HEALED:
            // One frame can have several heals; it is listed once, or it would get the effect
            // several times.
            for (const TargetHeal& heal : step._PlHealList)
                if (!frames.Contains(heal.target)) frames.push_back(heal.target);
            break;
    }
    // A preview may have no real targets, so the user stands in and the effect can still be seen.
    if (frames.empty() && stage.m_IsPreview) frames = {pl._frame};
}
// The frames are looked up when the step plays. Negative numbers and frames that do not exist are
// skipped, so the call gets a real frame.
void ShowWords::forFrames(std::function<void(BattleUIStatusPlayer&)> call) {
    now([this_stage = &stage, on = frames, call = std::move(call)] {
        for (const int target : on)
            if (const Ref<BattleUIStatusPlayer> frame = target < 0 ? nullptr : this_stage->Frame(target)) call(*frame);
    });
}

// Unlike forFrames this does use negative numbers: they mean the buddy's icon beside the field.
// For the others the scale is multiplied by the size of the place: 1.5 at a place of size 2 gives
// 3.
void ShowWords::Over(int effect, float scale, float speed) {
    now([this_stage = &stage, on = frames, effect, scale, speed] {
        for (const int target : on) {
            if (target < 0) {  // who waits beside the field
                if (this_stage->_BtlUI)
                    this_stage->CreateEffect(effect, this_stage->_BtlUI->m_UIStatus->m_Buddy_Icon->Host(), scale,
                                             speed);
                continue;
            }
            this_stage->CreateEffect(effect, this_stage->PlaceOf(target), scale * this_stage->SizeOf(target), speed);
        }
    });
}

// The level is a pointer to a member, not a value, so the number is read from the player when the
// step plays. The skill name, in contrast, is fixed when the step is queued.
void ShowWords::Status(BTL_PL_STATUS_APPEAR_SPRITE word, int PlayerParam::*level) {
    now([this_stage = &stage] { this_stage->CheckStageSkillEffect(); });  // some lie over the whole stage
    forFrames([word, level, skill = SkillName(act._PfmClass)](BattleUIStatusPlayer& frame) {
        frame.ApplyAbnormalStIcon();
        const int num = level ? (*frame.m_PlParam).*level : 0;
        // With a level of 0 or less the state is not there: the icons were brought up to date
        // above, but no word appears.
        if (level && num <= 0) return;
        const Ref<BattleUISimpleTexture> words = frame.CreateAppearSprite(word, num);
        // Most states have no name of their own, but the skill that brought them has.
        if (std::string& text = words->_Label->text; !skill.empty() && text.starts_with(kNameless))
            text.replace(0, kNameless.size(), skill);
    });
}
void ShowWords::Status() {
    const auto word = named<BTL_PL_STATUS_APPEAR_SPRITE>();
    word ? Status(*word) : LogError("There is no word for the status {}", name);
}
// Answers at once, from the icons on display before the show begins. A plan can use it to tell a
// renewed state from a new one. False if the user has no frame.
bool ShowWords::Has(BTL_PL_STATUS_ICON icon) const {
    const Ref<BattleUIStatusPlayer> frame = stage.Frame(pl._frame);
    return frame && frame->IsDispStatusIcon(icon);
}
void ShowWords::Icons() {
    forFrames([](BattleUIStatusPlayer& frame) { frame.ApplyAbnormalStIcon(); });
}

// Works on the healed frames for a moment and then puts back the choice made by On. If nobody was
// healed, nothing is queued, not even the sound or the wait.
void ShowWords::Heal(int effect, SE_NAME se, float before, int own) {
    const List<int> others = frames;
    On(HEALED);
    if (!frames.empty()) {
        // With healed frames 0, 2 and 3, user 2 and an own effect given, frame 2 gets the own
        // effect and 0 and 3 the common one. Without an own effect the user stays among the
        // others.
        if (own && frames.Remove(pl._frame)) {
            const List<int> rest = std::exchange(frames, {pl._frame});
            Over(own);
            frames = rest;
        }
        Over(effect), Sound(se), Rest(before), Numbers();
    }
    frames = others;
}
// Shows all results for the party, damage and statuses too, and not just heals. It sets the flag
// that keeps showRest from doing so again.
void ShowWords::Numbers() {
    now([this_act = &act] { this_act->showAgents(); });
}

void ShowWords::Sooner(int turns) {
    now([this_stage = &stage, user = pl._frame, turns] {
        // The user is left out, as the turns are taken off for the others: 2 gives スキル -2ターン over
        // each of them.
        this_stage->ForFrames([&](BattleUIStatusPlayer& frame) {
            if (frame.m_PlParam->_frame != user)
                this_stage->CreateCaption(frame.Host(), BATTLE_CAPTION::PLAIN, fmt::format("スキル -{}ターン", turns));
        });
    });
}
void ShowWords::Mend(int effect) {
    Over(33), Sound(SKILL_RESTORE_INVOKE), Rest(pfm.EffTime_Restore);
    if (effect) Over(effect);
    Rearm(), Rest(0.5f);
}
void ShowWords::Rebuild() {
    // Done while the plan runs, before any Numbers step, so the repaired durability does not
    // appear a second time beside the full value shown below.
    std::erase_if(stage._PfParam._PlHealList, [](const TargetHeal& heal) { return heal.dur_heal > 0; });  // told here
    Over(33), Sound(SKILL_RESTORE_INVOKE), Rest(0.4f);
    forFrames([this_stage = &stage](BattleUIStatusPlayer& frame) {
        TargetHeal heal(frame.Frame());
        heal.dur_heal = frame.m_PlParam->_durability_max;
        this_stage->ShowPlHeal({heal}, false);
        frame.CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::REBREAK);
    });
}
void ShowWords::Gauges() {
    now([this_stage = &stage] { this_stage->RestoreFrames(); });
}
void ShowWords::Whole(bool told) {
    // Acts at once and not as a step, so its place among the queued words makes no difference to a
    // Numbers step. Heals without durability lose the mark, and with told false all of them do.
    for (TargetHeal& heal : stage._PfParam._PlHealList) heal.shield_repair = told && heal.dur_heal > 0;
}
void ShowWords::Rearm() {
    // Heals in the step bring their own numbers. Only without them are the bars and the armour
    // state moved by hand, for the chosen frames.
    if (!step._PlHealList.empty()) return Numbers();
    forFrames([](BattleUIStatusPlayer& frame) {
        frame.Restore_HPAnim(), frame.Restore_DURAnim(), frame.ApplyArmorBreak();
        frame.CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::REBREAK);
    });
}

void ShowWords::Every(BTL_ICON_KIND kind, int effect, SE_NAME se) {
    now([this_act = &act, kind, effect, se] {
        // Asked for when the step plays, so panels that earlier steps brought in are found.
        // Without any there is no sound either.
        const IconList panels = this_act->_IconManager->GetIconList(kind);
        if (panels.empty()) return;
        this_act->_IconManager->SetIconListNeutral(false, panels);
        for (const Ref<BattleIcon>& icon : panels) this_act->_Parent->CreateEffect(effect, icon->Host());
        this_act->_Parent->CheckPlus();
        if (se != SE_NAME::MAX_NUM) BattleShows::PlaySE(se);
    });
}
void ShowWords::Settle() {
    // The index is spelled out because a callable that returns a Routine would also fit a plain
    // call, and there its routine would be dropped instead of awaited. The same goes for the other
    // steps of this kind.
    act.m_Steps.emplace_back(std::in_place_index<2>, [this_act = &act] { return this_act->settle(true); });
}
void ShowWords::Rearrange() {
    now([] { PictureOfBoard().Rearrange(); });
}

// Answers while the plan runs, so a plan can choose its steps by it.
bool ShowWords::Clears() const { return !act._IconManager->m_FlushFinalList->empty(); }
void ShowWords::Energy() {
    now([this_stage = &stage] {
        if (this_stage->_BtlUI) this_stage->_BtlUI->m_UIStatus->Restore_EnergyNum();
    });
}
void ShowWords::Refuel() {
    now([this_stage = &stage] {
        if (this_stage->_BtlUI) this_stage->_BtlUI->m_UIStatus->Restore_EnergyNumAnim();
    });
}

void ShowWords::Centre(int effect, float scale, float speed) {
    now([this_stage = &stage, effect, scale, speed] {
        this_stage->CreateEffect(effect, PictureOfBoard().Host(), scale, speed);
    });
}
void ShowWords::AlsoAtBoss(int effect, float scale) {
    if (const Ref<BattleUIBossStatus> boss = aimedBoss())
        now([this_stage = &stage, boss, effect, scale] { this_stage->CreateEffect(effect, *boss->m_Face, scale); });
}
void ShowWords::Panels(int effect, float scale, float speed) {
    // Panels and boss are fixed now, so the step does not depend on what happens to the list
    // before its turn. The boss takes the size set for it and not the scale of the panels.
    now([this_stage = &stage, panels = step._TempSkillApplyList, boss = aimedBoss(), size = m_SizeOnBoss, effect, scale,
         speed] {
        for (const Ref<BattleIcon>& icon : panels)
            if (icon) this_stage->CreateEffect(effect, icon->Host(), scale, speed);
        if (boss) this_stage->CreateEffect(effect, *boss->m_Face, size, speed);
    });
}
// The panels are picked while the plan runs. Picked at its turn, this would find nothing once an
// earlier Change or Reveal had emptied the lists.
void ShowWords::Changing(int effect, float scale) {
    now([this_stage = &stage, panels = act.changed(), effect, scale] {
        for (const Ref<BattleIcon>& icon : panels) this_stage->CreateEffect(effect, icon->Host(), scale);
    });
}
void ShowWords::Call(BATTLE_CAPTION word) {
    now([this_stage = &stage, panels = act.changed(), word] {
        for (const Ref<BattleIcon>& icon : panels) this_stage->CreateCaption(icon->Host(), word);
    });
}
// Returns false and queues nothing if no panel has changed, so a plan can fall back on something
// else.
bool ShowWords::Change(int effect, SE_NAME se) {
    if (act.changed().empty()) return false;
    now([this_act = &act, effect] { this_act->showChanged(effect); });
    Sound(se);
    return true;
}
void ShowWords::Reveal() {
    now([this_act = &act] { this_act->showChanged(0); });
}
// The effect covers the old look for the length of the delay before Reveal swaps it, so the order
// of these four matters.
void ShowWords::Turn(int effect, float scale, float delay, SE_NAME se) {
    if (act.changed().empty()) return;
    Changing(effect, scale), Sound(se), Rest(delay), Reveal();
}
// If no sound bears the show's name, the turn is not queued at all; the changed panels then appear
// in showRest.
void ShowWords::Turn(int effect, float scale, float delay) {
    if (const std::optional<SE_NAME> se = named<SE_NAME>("BATTLE_"))
        Turn(effect, scale, delay, *se);
    else
        LogError("There is no sound BATTLE_{}", name);
}
void ShowWords::TurnAndCure(int effect, SE_NAME se, float before) {
    const bool cures = !act._IconManager->m_TargettedIconList->empty();
    if (!act._IconManager->m_ReplacedIconList->empty()) {
        now([this_act = &act, effect] {
            // Takes the replaced panels out of their list and leaves the targeted ones, so the
            // Change below shows the cured panels with their own effect.
            const Ptr<IconList> turned = std::exchange(this_act->_IconManager->m_ReplacedIconList, Make<IconList>());
            this_act->replaceDispIconList(*turned, effect);
        });
        Sound(se), Rest(before);
    }
    if (cures) Change(22, SKILL_LIMITBREAK_INVOKE);
}
// Each panel has two moments, a strike and its removal after the stay, and those of different
// panels interleave. They are sorted by time first and then queued with the gaps as waits. Two
// panels with term 0.1, stay 0.4 and no unevenness are struck at 0 and 0.1 and removed at 0.4 and
// 0.5, so the waits are 0.1, 0.3 and 0.1.
void ShowWords::Leaving(const std::function<void(const BattleIcon&)>& strike, float stay, float term, float uneven) {
    std::multimap<float, std::function<void()>> course;
    float turn = 0;
    for (const Ref<BattleIcon>& icon : *act._IconManager->m_FlushFinalList) {
        // The random shift could put the first panels before the start, so it is cut off at 0.
        // Several may share a moment, which is why the map is a multimap.
        const float due = std::max(turn + Random::Looks().Range(-uneven, uneven), 0.0f);
        course.emplace(due, [strike, icon] { strike(*icon); });
        course.emplace(due + stay, [this_stage = &stage, icon] {
            PictureOf(*icon).m_IconPerformer->Remove();
            if (icon->IsEnemy()) this_stage->updateUI_Progress();
        });
        turn += term;
    }
    constexpr float kFrame = 1 / 60.0f;
    float reached = 0;
    for (const auto& [due, call] : course) {
        // A gap shorter than a frame is not waited for but carried on, as reached stays where it
        // was. For 0, 0.01 and 0.02 the second call follows at once, and the third waits the full
        // 0.02.
        if (due - reached >= kFrame) Rest(due - std::exchange(reached, due));
        now(call);
    }
}
void ShowWords::Leaving(int effect, float stay) {
    Leaving([this_stage = &stage, effect](const BattleIcon& icon) { this_stage->CreateEffect(effect, icon.Host()); },
            stay);
}
void ShowWords::Bolts() {
    const float term = pfm.PlAtkDelayTerm_Thunderbolt;
    const auto strike = [this_stage = &stage](const BattleIcon& icon) {
        this_stage->CreateEffect(28, icon.Host());
        this_stage->ShakeCamera();
        BattleShows::PlayHitSE(SE_NAME::SKILL_THUNDERBOLT_HIT);
    };
    // Half a term of unevenness is the most that keeps the bolts in turn. With a term of 0.2 the
    // first falls between 0 and 0.1 and the second between 0.1 and 0.3.
    Leaving(strike, pfm.EffTime_Thunderbolt, term, term / 2);
}
void ShowWords::Bombs() {
    const auto burst = [this_stage = &stage](const BattleIcon& icon) {
        const bool acid = icon.m_Status == BTL_ICON_STATUS::ACID_BOMB;
        this_stage->CreateEffect(acid ? 905 : 4, icon.Host());
        BattleShows::PlayHitSE(acid ? SE_NAME::BATTLE_AEGIS_REPLACE : SE_NAME::EM_ATK_FLAME);
    };
    Leaving(burst, 0.4f, pfm.PlAtkFlushDelayTerm_Attack);
}
// Hides the panels without taking them from the lists, so a later Change or Reveal still finds
// them and makes them visible again.
void ShowWords::Vanish() {
    now([this_stage = &stage, panels = act.changed()] {
        for (const Ref<BattleIcon>& icon : panels) {
            this_stage->flushEffect_Escape(*icon);
            PictureOf(*icon).Sprite()->SetAlpha(0);
        }
    });
}

void ShowWords::Marks() {
    now([] { Sys::Battle()->m_GridMap->ApplyTrapIcon(); });
}
void ShowWords::Cells(std::initializer_list<MAP> statuses, int effect) {
    // An initializer list does not own its elements, and they are gone by the time the step plays;
    // hence the copy into a list.
    now([this_stage = &stage, laid = List<MAP>(statuses), effect] {
        BattleGridMap& map = *Sys::Battle()->m_GridMap;
        map.ApplyTrapIcon();
        for (const BattleMapInfo* cell : map.GetTrapMapList(laid)) {
            PictureOfBoard().LightCell(cell->m_Row, cell->m_Col);
            if (cell->m_Icon) this_stage->CreateEffect(effect, cell->m_Icon->Host());
        }
    });
}
void ShowWords::Lines(LINE status, int effect) {
    now([this_stage = &stage, status, effect] {
        BattleGridMap& map = *Sys::Battle()->m_GridMap;
        map.ApplyTrapIcon();
        PictureOfBoard().LightLines();
        for (int i = 0; i < BattleGridMap::kSize; ++i)
            for (int k = 0; k < BattleGridMap::kSize; ++k)
                if (const bool lies = map.m_MapRows[static_cast<std::size_t>(i)].m_Status == status ||
                                      map.m_MapCols[static_cast<std::size_t>(k)].m_Status == status;
                    lies && map.GetIcon(i, k))
                    this_stage->CreateEffect(effect, map.GetIcon(i, k)->Host());
    });
}
void ShowWords::Rects(RECT status, int effect) {
    now([this_stage = &stage, status, effect] {
        BattleGridMap& map = *Sys::Battle()->m_GridMap;
        map.ApplyTrapIcon();
        for (const BattleMapInfo* cell : map.GetTrapMapRectList(status, false))
            if (cell->m_Icon) this_stage->CreateEffect(effect, cell->m_Icon->Host());
    });
}
void ShowWords::Middles(RECT status, int effect, float scale) {
    now([this_stage = &stage, status, effect, scale] {
        BattleGridMap& map = *Sys::Battle()->m_GridMap;
        map.ApplyTrapIcon();
        // Here the list gives one corner per rectangle, and the child offsets lead to the opposite
        // cell. From a corner at 1, 2 with offsets 1, 1 that is 2, 3. The effect is made at the
        // corner and then moved halfway between the two icons, so both must be there.
        for (const BattleMapInfo* corner : map.GetTrapMapRectList(status, true)) {
            const Ref<BattleIcon> last =
                map.GetIcon(corner->m_Row + corner->m_RectChildRow, corner->m_Col + corner->m_RectChildCol);
            if (!corner->m_Icon || !last) continue;
            if (const Ref<EffectBase> shown = this_stage->CreateEffect(effect, corner->m_Icon->Host(), scale))
                shown->Host().SetWorldPosition((corner->m_Icon->Host().WorldPosition() + last->Host().WorldPosition()) *
                                               0.5f);
        }
    });
}
void ShowWords::Ground() {
    const std::optional<MAP> status = named<MAP>();
    status ? Ground(*status) : LogError("Nothing on the ground is called {}", name);
}

// ---- Words about enemies --------------------------------------------------------------------------------------------

Ref<BattleUIBossStatus> ShowWords::aimedBoss() const {
    // Null unless the step aims at the big boss and the UI is showing it. Callers use that as
    // their test for whether the boss is to be included.
    const Ref<BattleUIController>& ui = stage._BtlUI;
    return step._IsBigBossTargetSkill && ui && ui->BossView() ? ui->m_UIBossStatus : nullptr;
}

void ShowWords::Struck(int effect, float scale, float speed) {
    if (!effect) return;
    // The boss has its own effect if one was set, else the common one, and its own size. These are
    // fixed now, while the targets are asked for when the step plays.
    now([this_act = &act, this_stage = &stage, boss = aimedBoss(), own = m_OnBoss ? m_OnBoss : effect,
         size = m_SizeOnBoss, effect, scale, speed] {
        for (const Ref<BattleIcon>& icon : this_act->Targets())
            this_stage->CreateEffect(effect, icon->Host(), scale, speed);
        if (boss) this_stage->CreateEffect(own, *boss->m_Face, size, speed);
    });
}
// Sets the count of multiple blows to 0 just before the hits are shown. A plan that wants them
// kept uses Blows directly.
void ShowWords::Hits(float term, float spread) {
    now([this_act = &act] {
        for (const Ref<BattleIcon>& icon : this_act->Targets()) icon->m_ComputeResult->_PlAtkMultiHit = 0;
    });
    Blows(term, spread);
}
void ShowWords::Blows(float term, float spread) {
    act.m_Steps.emplace_back(std::in_place_index<2>, [this_act = &act, term, spread] {
        // Set when the step plays, so settle, which runs later, shows no hits again. The longer or
        // shorter fall wait set here lasts until Linger puts the usual one back.
        this_act->m_HitsShown = true;
        this_act->m_FallWait = Params::Pfm()->EffWait_Missile;
        return this_act->ShowHits(
            this_act->Targets(), term, [](const BattleIcon&) {}, spread);
    });
}

void ShowWords::BlowsOnBoss() {
    now([this_stage = &stage] {
        BattleIconComputeResult& hit = this_stage->_PfParam._BigBossResult;
        // Both kinds of damage are split together: 70 and 30 are handed on as 100. Without damage
        // there is nothing to split.
        if (const int dmg = hit._EmDmg + hit._EmDurabilityDmg; dmg > 0) hit._EmContinuousDmg = PiecesOf(hit, dmg);
    });
}
void ShowWords::Linger() {
    Rest(pfm.EffWait_Missile);
    now([this_act = &act] { this_act->m_FallWait = Params::Pfm()->IconFallWaitTime; });
}
void ShowWords::Aim() {
    now([this_act = &act] {
        // First everything, then the targets back again; the other way round the targets would be
        // covered too.
        this_act->_IconManager->SetAllIconNeutral(true);
        this_act->_IconManager->SetIconListNeutral(false, this_act->Targets());
    });
}
void ShowWords::PassMissed() {
    now([this_act = &act] {
        IconList& all = this_act->_reqPerformIconList;
        // Goes through a copy, because Remove changes the list itself. The exchange also takes the
        // miss mark away, so nothing later reports these enemies as missed.
        for (const Ref<BattleIcon>& icon : IconList(all))
            if (std::exchange(icon->m_ComputeResult->_IsPlAtkMiss, false)) icon->Refresh(), all.Remove(icon);
    });
}

// The outcome is settled before the show starts, so a plan can ask this before a single blow has
// been seen.
bool ShowWords::Fells() const {
    return std::ranges::any_of(targets(), [](const Ref<BattleIcon>& icon) { return icon->m_Enemy->IsDie(); });
}
void ShowWords::Burst(bool critical) {
    now([this_act = &act, this_stage = &stage, critical] {
        bool bang = false;
        // With critical set, only enemies that fell to a critical hit burst. However many do, the
        // sound is played once.
        for (const Ref<BattleIcon>& icon : this_act->Targets())
            if (icon->m_Enemy->IsDie() && (!critical || icon->m_ComputeResult->_IsEmDmgCritical))
                this_stage->CreateEffect(72, icon->Host()), bang = true;
        if (bang) BattleShows::PlaySE(BOSSEXPLODE);
    });
}

void ShowWords::Volley(int effect, SE_NAME se, float after, float term, BattlePerformActBase::ORDER order) {
    act.m_Steps.emplace_back(std::in_place_index<2>,
                             [=, this_act = &act] { return this_act->volley(effect, se, after, term, order); });
}
// Drops one effect per blow on each target, near but not right on it, and then shows the numbers.
// The counts are read while the plan runs, before the Hits step at the end sets them to 0. Three
// blows fall at 0, 0.15 and 0.3 seconds, with the sounds set at 0, 0.1 and 0.2.
void ShowWords::Hail(int effect, float scale, SE_NAME se) {
    constexpr float kTerm = 0.15f, kSoundTerm = 0.1f, kUntilNumbers = 0.5f;
    int most = 0;
    const auto rain = [&](const SceneObject& at, int blows) {
        most = std::max(most, blows);
        for (int i = 0; i < blows; ++i)
            now([this_stage = &stage, on = Ref<const SceneObject>(&at), effect, scale, delay = kTerm * float(i)] {
                // The target is tested again once the delay is over, as it may have gone in the
                // meantime.
                this_stage->Later(delay, [=] {
                    const auto near = [] { return Random::Looks().Range(-0.1f, 0.1f) * BattleShows::kHalfView; };
                    if (const Ref<EffectBase> shown = on ? this_stage->CreateEffect(effect, *on, scale) : nullptr)
                        shown->Host().SetWorldPosition(on->WorldPosition() + Vec3{near(), near(), 0});
                });
            });
    };
    Shake();
    for (const Ref<BattleIcon>& icon : targets())
        rain(icon->Host(), std::max(icon->m_ComputeResult->_PlAtkMultiHit, icon->m_AllComputeResults.Count()));
    if (const Ref<BattleUIBossStatus> boss = aimedBoss()) rain(*boss->m_Face, step._BigBossResult._PlAtkMultiHit);
    // The sounds follow the target with the most blows and not the sum, or many targets would make
    // one long noise.
    for (int i = 0; se != SE_NAME::MAX_NUM && i < most; ++i) Sound(se, kSoundTerm * static_cast<float>(i));
    Rest(kUntilNumbers), Hits();
}
void ShowWords::Conditions(int effect, SE_NAME se) {
    now([=, this_act = &act] { this_act->showConditions(effect, se); });
}
void ShowWords::Curse(int effect, SE_NAME se, float before, float speed, float scale) {
    // Without a panel or boss to curse, the plan does not spend time on a sound and a wait.
    if (step._TempSkillApplyList.empty() && !aimedBoss()) return;
    Panels(effect, scale, speed), Sound(se), Rest(before), Conditions();
}

// ---- The rows -------------------------------------------------------------------------------------------------------

namespace {

std::vector<ShowRow>& Rows() {
    // Built on first use, so a ShowRows that is set up during static initialisation finds the
    // table ready whatever the order. Every show has a place from the start; places without an act
    // count as empty.
    static std::vector<ShowRow> rows(static_cast<std::size_t>(ShowId::Count()));
    return rows;
}

void Add(std::initializer_list<ShowId> shows, const ShowRow& row) {
    for (const ShowId show : shows) {
        ShowRow& place = Rows().at(static_cast<std::size_t>(show.Number()));
        // Two rows for one show are reported, and the later one stays.
        if (place.plan || place.act) LogError("The show {} has several rows", show.Name());
        place = row;
    }
}

}  // namespace

ShowRows::ShowRows(std::initializer_list<ShowId> shows, Plan plan) {
    // The row keeps the first show for its name, so the list must not be empty. All these shows
    // are played by the common act.
    Add(shows, {*shows.begin(), plan, BattlePerformAct_Show::StaticType});
}
ShowRows::ShowRows(std::initializer_list<ShowId> shows, const TypeInfo& (*act)()) {
    // Such shows are played by an act type of their own, and the null plan tells Play that there
    // is nothing to queue.
    Add(shows, {*shows.begin(), nullptr, act});
}

const ShowRow* ShowRow::Find(ShowId show) {
    const ShowRow& row = Rows().at(static_cast<std::size_t>(show.Number()));
    // Both kinds of row set an act, so a missing one marks a show that was never entered.
    return row.act ? &row : nullptr;
}
const TypeInfo& ShowRow::ActOf(ShowId show) {
    const ShowRow* row = Find(show);
    // A show without a row still gets the common act. With no plan to queue steps, Play then
    // announces the skill by name and shows the results.
    return row ? row->act() : BattlePerformAct_Show::StaticType();
}

}  // namespace zel
