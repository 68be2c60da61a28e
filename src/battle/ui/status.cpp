/*
 * Fills one agent's frame during a battle: gauges, picture, state icons and rising words. The
 * shown health, armour and barrier are kept as numbers apart from the record, so that blows can be
 * taken off one at a time and the Restore methods can bring them back to what the record holds.
 * Health runs through showHP to writeHP, which also picks the mood and settles whether the agent
 * lies down; a changed barrier joins that path at writeHP. InitialApplyImmediate needs a record to
 * be set beforehand and puts everything in place, after which OnFrame turns the icon pages and
 * starts the waiting words in order.
 */
#include "battle/ui/status.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/trace/pop_ups.h"
#include "battle/ui/status_parts.h"
#include "battle/ui/status_words.h"
#include "battle/ui/stocks.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/names/status_names.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/definitions.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "net/connection/asset_bundle_manager.h"
#include "ui/anim/control.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(BattleUIGauge, _Bar, _Bar_Over, _Pre, _Pre_Over, _Label)
FIELDS(BattleUIStatusPlayer, m_EffectScale, m_TransHeal, m_AgentShakeActor, m_HpDmgShakeActor, m_DurDmgShakeActor,
       m_ArmorShakeActor, m_Gauge_HP, m_Gauge_DUR, m_Obj_Gauge_Armor, m_Obj_Gauge_ArmorBreak, m_Anim_ArmorBreak,
       m_Label_DURMeter, m_CounterSprite_DURMeter, m_CounterLabel_RepairNum, m_Sprite_Barrier, m_Tex_Agent,
       m_Label_Name, m_Sprite_Type, m_AnimUISpriteColor_DyingAgent, m_AnimUISpriteColor_HungryAgent, m_Obj_Die,
       m_HelperIcon, m_Anim_SkillOk, m_Grid_StatusIcon, m_Res_StatusIcon, m_Stocks, _AppearTex, _Label_Comment,
       _Anim_Show_Comment, m_Sprite_Selected, m_Anim_Selected_Alpha, m_Anim_Selected_Scale, m_Label_AtkRate,
       m_Anim_AtkRate)

void BattleUIGauge::SetRate(float rate, bool anim) {
    // With anim the bar runs to its new value; without it the value is put there directly.
    const auto show = [anim](CmnUICounterSprite& bar, float to) {
        anim ? bar.StartToValue(to) : bar.SetValue(to, true, true);
    };
    // A rate of 1.3 gives 1 to _Bar and 0.3 to _Bar_Over; a rate of 0.6 gives 0.6 and 0, so the
    // second bar empties once the value is back under the maximum.
    show(*_Bar, std::min(rate, 1.0f));
    show(*_Bar_Over, std::max(rate - 1, 0.0f));
}
void BattleUIGauge::SetPre(float rate) {
    // Splits at the maximum as SetRate does, but never runs: 1.25 stands at once as 1 and 0.25.
    _Pre->SetValue(std::min(rate, 1.0f), true, true);
    _Pre_Over->SetValue(std::max(rate - 1, 0.0f), true, true);
}

// ---- One agent ------------------------------------------------------------------------------------------------------

void BattleUIStatusPlayer::InitialApplyImmediate(bool isContinue, bool /*isResume*/) {
    // The record is read without a test, so SetPlayerParam must have been given one before.
    const PlayerParam& pl = *m_PlParam;
    m_BtlSetting = Sys::Battle()->m_Setting;
    ApplyFigure();
    m_Tex_Agent->PaintMoods();
    m_Label_Name->text = pl._name.empty() ? AgentDef::GetName(pl._agent_id) : pl._name;
    m_Sprite_Type->Set(TypeSprite(pl._type));
    m_HelperIcon->SetActive(pl._is_helper);
    // showHP winces when the new value is below m_TempHP. Starting from 0, no health of 0 or more
    // can count as a loss.
    m_TempHP = 0;  // what somebody else had is no wound
    // isContinue goes in as anim: the bars then run to their values instead of standing there at
    // once.
    showHP(pl.GetSumHP(), true, isContinue);
    showDUR(pl.GetSumDUR(), true, isContinue);
    SetPre_HP(0), SetPre_DUR(0);
    // Whoever can have more than everything has it written in another colour.
    const Color deep{0.56f, 1, 1, 1}, plain{1, 1, 1, 1};
    m_Gauge_HP->_Label->color = pl._d_hp_max > 0 ? deep : plain;
    m_Gauge_DUR->_Label->color = pl._d_durability_max > 0 ? deep : plain;

    // The meter follows the number the counter is showing at the moment, not the record's, so bar
    // and percentage move along with the count. The callback holds a plain this and must not be
    // called once the frame is gone.
    m_CounterLabel_RepairNum->_Callback_Update = [this] {
        writeRepair(m_PlParam->GetAddRepairGaugeRate(m_CounterLabel_RepairNum->_DispValue));
    };
    m_CounterLabel_RepairNum->SetValue(pl._repair_num, true);
    // Takes the first figure from the record itself, whether or not SetValue has called the
    // callback.
    writeRepair(pl.GetCurrentRepairGaugeRate());
    ApplyArmorBreak();
    ApplyAbnormalStIcon();
    // showHP above wrote its line with whatever barrier was remembered before. This writes the
    // line again with the record's, and needs m_TempHP to be set by then.
    SetTempBarrier(pl._happou_barrier, true);
    SetDispSelected(false, false, false), SetDispAtkRate(false, 1), StopComment();
}

// Smaller, with all that tells something larger.
void BattleUIStatusPlayer::SetSmall(float scale) {
    // The sizes below are measured before this scale: at 0.45 a font of 46 looks about 21 high.
    // All of them are fixed values and not factors, so a second call changes nothing further.
    Host().SetScale(scale);
    m_IsSmall = true;
    // writeHP and writeDUR read this too: with anything but 1 they leave out the maximum, and only
    // the present value stands in the enlarged label.
    m_EffectScale = 0.5f;
    m_Label_Name->fontSize = 46, m_Label_Name->height = 58, m_Label_Name->width = 245;
    m_Sprite_Type->Host().SetScale(1.5f);
    const auto enlarge = [](Label& label, Sprite& back, const List<Ref<CmnUICounterSprite>>& bars) {
        label.fontSize = 46, label.height = 56;
        back.height = 54;
        for (const Ref<CmnUICounterSprite>& bar : bars) bar->_Sprite->height = 44;
    };
    for (const Ref<BattleUIGauge>& gauge : {m_Gauge_HP, m_Gauge_DUR})
        enlarge(*gauge->_Label, *gauge->Get<Sprite>(), {gauge->_Bar, gauge->_Bar_Over, gauge->_Pre, gauge->_Pre_Over});
    enlarge(*m_Label_DURMeter, *m_Obj_Gauge_ArmorBreak->FindBelow("Back")->Get<Sprite>(), {m_CounterSprite_DURMeter});
    Label& word = *m_Obj_Gauge_ArmorBreak->FindBelow("Word")->Get<Label>();
    word.fontSize = 40, word.height = 50;
    // One assignment sets both the icons per line and the icons per page to 5, so a small frame
    // shows a single row at a time. Changing only one of them would break the row or leave it part
    // empty.
    m_IconRoom = static_cast<std::size_t>(m_Grid_StatusIcon->maxPerLine = 5);
    m_Grid_StatusIcon->Host().SetScale(1.6f);
    m_Grid_StatusIcon->Host().SetPosition({-154, 298});
    m_Stocks->Host().SetScale(1.35f);
    m_Label_AtkRate->fontSize = 92, m_Label_AtkRate->height = 110, m_Label_AtkRate->width = 420;
    m_Label_AtkRate->effectSize = 8;
    m_HelperIcon->SetScale(1.8f);
    m_HelperIcon->SetPosition({124, -70});
    m_HpDmgShakeActor->Host().SetPosition({0, -264});
    m_DurDmgShakeActor->Host().SetPosition({0, -326});
    // Their words leave the neighbour free.
    _Label_Comment->Host().Parent()->Parent()->SetScale(1.8f);
    _Label_Comment->Host().Parent()->Get<Sprite>()->width = 240, _Label_Comment->width = 216;
}

void BattleUIStatusPlayer::showHP(int hp, bool isUpdateUI, bool anim) {
    // exchange stores hp and returns the old value: from 80 to 65 is a loss, from 65 to 80 is not.
    // It must stand before the early return, since SubTempHP counts on from m_TempHP even when
    // nothing is drawn.
    const bool less = hp < std::exchange(m_TempHP, hp);
    if (!isUpdateUI) return;
    if (less) m_Tex_Agent->Wince();
    // Measured against GetHPMax, while the text in writeHP names GetSumHPMax. That is how health
    // can pass a rate of 1 and reach the gauge's second bar.
    m_Gauge_HP->SetRate(UniUtil::Share(hp, m_PlParam->GetHPMax()), anim);
    writeHP(hp);
}
void BattleUIStatusPlayer::showDUR(int dur, bool isUpdateUI, bool anim) {
    m_TempDUR = dur;
    if (!isUpdateUI) return;
    // Like health, measured against the plain maximum and not the sum: 150 with a _durability_max
    // of 100 fills the first bar and half of the second.
    m_Gauge_DUR->SetRate(UniUtil::Share(dur, m_PlParam->_durability_max), anim);
    writeDUR(dur);
}
// A barrier has no bar of its own. Its number stands in brackets behind the health, so a change
// only needs that line to be written again.
void BattleUIStatusPlayer::SetTempBarrier(int dur, bool isUpdateUI) {
    m_TempBarrier = dur;
    if (isUpdateUI) writeHP(m_TempHP);
}
void BattleUIStatusPlayer::writeHP(int hp) {
    std::string& text = m_Gauge_HP->_Label->text;
    // With 80 health, a summed maximum of 120 and a barrier of 30 the label reads "80 / 120 (30)",
    // and in a small frame "80 (30)". Below zero it shows 0.
    text = std::to_string(std::max(hp, 0));
    if (m_EffectScale == 1) text += fmt::format(" / {}", m_PlParam->GetSumHPMax());
    if (m_TempBarrier > 0) text += fmt::format(" ({})", m_TempBarrier);
    // Judged by the hp that is shown, so the colour and the face change when the blow lands and
    // not when the record does. Standing exactly at the limit already counts as danger.
    const int danger = m_PlParam->CalcHPRate(static_cast<float>(Params::Battle()->PlDyingHPRate));
    m_Gauge_HP->_Bar->_Sprite->Set(hp <= danger ? "fill_danger" : "fill_life");
    m_Tex_Agent->SetMood(hp <= danger ? "sad" : "");
    applyDie();
}
// The record knows before the last blow has landed.
void BattleUIStatusPlayer::applyDie() {
    // While blows are still being shown, m_TempHP is above the record: with 40 shown and 0
    // recorded the agent stays up, and lies down once the shown value has come to 0 as well.
    const bool dead = m_PlParam->IsDie() && m_TempHP <= m_PlParam->GetSumHP();
    // The active state of m_Obj_Die serves as memory of the last answer. Health is written often,
    // and only a change may go on to stop comments and rebuild the figure.
    if (dead == m_Obj_Die->ActiveSelf()) return;
    m_Obj_Die->SetActive(dead);
    m_Grid_StatusIcon->Host().SetActive(!dead);
    // These come before the colour below: pulse paints the picture white when the last animation
    // ends, which would wipe out the pale tint if it were set first.
    if (dead) SetAgentDyingAnim(false), SetAgentHungryAnim(false), SetDispSkillOk(false), StopComment();
    m_Tex_Agent->color = dead ? Color{0.45f, 0.45f, 0.5f, 1} : Color{1, 1, 1, 1};
    ApplyFigure();
}
void BattleUIStatusPlayer::writeDUR(int dur) {
    std::string& text = m_Gauge_DUR->_Label->text;
    text = std::to_string(std::max(dur, 0));
    if (m_EffectScale == 1) text += fmt::format(" / {}", m_PlParam->GetSumDURMax());
}

void BattleUIStatusPlayer::writeRepair(float rate) {
    m_Label_DURMeter->text = Percent(rate);
    m_CounterSprite_DURMeter->SetValue(rate, true, true);
}
void BattleUIStatusPlayer::AddTempRepairNum(float add_num) {
    CmnUIFloatCounterLabel& count = *m_CounterLabel_RepairNum;
    // Goal is where the running count will end, so additions in quick succession share one limit:
    // with a next value of 10 and a goal of 8, adding 5 becomes 2.
    count.StartAddCount(std::min(add_num, static_cast<float>(m_PlParam->_next_repair_num) - count.Goal()));
}
void BattleUIStatusPlayer::SetFull_RepairNumAnim() {
    m_CounterLabel_RepairNum->StartToValue(static_cast<float>(m_PlParam->_next_repair_num));
}

void BattleUIStatusPlayer::ApplyArmorBreak() {
    // The old state is read from the gauge before it is switched. Sound and opening thus belong to
    // the change alone, and calling this again while the armour is still broken repeats neither.
    const bool broken = m_PlParam->IsArmorBreak(), was_broken = m_Obj_Gauge_ArmorBreak->ActiveSelf();
    m_Obj_Gauge_Armor->SetActive(!broken);
    m_Obj_Gauge_ArmorBreak->SetActive(broken);
    if (broken && !was_broken) {
        if (const auto sound = Sys::Sound()->PlaySE(SE_NAME::BREAK_GAUGE_OPEN)) sound->Wait(1);
        m_Anim_ArmorBreak->StartAnim();
    }
    // Armour that has just been mended can come with a second barrier; icons, picture and the
    // number in brackets are then taken from the record again.
    if (!broken && was_broken && m_PlParam->IsSecondBarrier()) ApplyHappouBarrier(true);
    ApplyShieldDisplay();
    Apply(BTL_PL_STATUS_ICON::HIVOLTAGE_LEVEL), Apply(BTL_PL_STATUS_ICON::KAJIN_LEVEL);
}
void BattleUIStatusPlayer::ApplyShieldDisplay() {
    const PlayerParam& pl = *m_PlParam;
    // The first that holds wins: with _is_tenyoku and IsKailCall both true the bar is
    // "fill_armour_tenyoku". With none it is the plain "fill_armour".
    const char* const kind = pl._is_tenyoku         ? "_tenyoku"
                             : pl.IsSummonTyphos()  ? "_typhos"
                             : pl.IsKailCall()      ? "_kail"
                             : pl.IsPlagarium()     ? "_plagarium"
                             : pl.IsSummonHeimdal() ? "_heimdal"
                                                    : "";
    m_Gauge_DUR->_Bar->_Sprite->Set(fmt::format("fill_armour{}", kind));
}

void BattleUIStatusPlayer::ApplyHappouBarrier(bool is_update_dur) {
    const PlayerParam& pl = *m_PlParam;
    using enum BTL_PL_STATUS_ICON;
    // Each of these is refreshed whether it holds or not, so an ended one is looked at too. A new
    // barrier belongs in this list for its icon and in one of the two tests below for its number.
    for (const BTL_PL_STATUS_ICON barrier :
         {HAPPOU_BARRIER, BIG_SHIELD, PUMPKIN_SHIELD, GUARD_FORM, KALMIA_BARRIER, DESIRE_SCORE_SHIELD, RYURIN_KAGO,
          HYOBAKUKEKKAI, COVER_BIG_SHIELD, CAT_BARRIER, IKANGAN, ZANKYO_BARRIER, REIKOKUKEKKAI})
        refresh(barrier);
    ApplyFigure();
    // These four show the picture over the agent. Those gathered in other count for the number
    // only.
    const bool shield = pl.IsHappouBarrier() || pl.IsBigShield() || pl.IsPumpkinShield() || pl.IsGuardForm();
    const bool other = pl.IsKalmiaBarrier() || pl.IsDesireScoreShield() || pl.IsRyurinKago() || pl.IsHyobakukekkai() ||
                       pl.IsCoverBigShield() || pl.IsCatBarrier() || pl.IsIkangan() || pl.IsZankyoBarrier() ||
                       pl.IsReikokukekkai();
    m_Sprite_Barrier->Host().SetActive(shield);
    // With 70 of 100 left the picture is barrier_a, with 50 barrier_b and with 20 barrier_c.
    const float left = UniUtil::Share(pl._happou_barrier, pl._happou_barrier_max);
    m_Sprite_Barrier->Set(left >= 0.6666f ? "barrier_a" : left >= 0.3333f ? "barrier_b" : "barrier_c");
    // Guard goes before pumpkin: when both hold, the picture is large and white, not orange.
    // Kalmia alone doesn't bring the picture up, but enlarges it when one of the four does.
    const bool guard = pl.IsGuardForm() || pl.IsKalmiaBarrier(), pumpkin = !guard && pl.IsPumpkinShield();
    m_Sprite_Barrier->color = pumpkin ? Color{1, 0.7f, 0.4f, 0.8f} : Color{1, 1, 1, 0.7f};
    m_Sprite_Barrier->Host().SetScale(guard ? 1.3f : 1);
    // Once no barrier holds, 0 is shown even if the record still has an amount. Without
    // is_update_dur the number stays as SetTempBarrier last left it.
    if (is_update_dur) SetTempBarrier(shield || other ? pl._happou_barrier : 0, true);
}

void BattleUIStatusPlayer::SetAgentHungryAnim(bool flag) { pulse(*m_AnimUISpriteColor_HungryAgent, flag); }
void BattleUIStatusPlayer::SetAgentDyingAnim(bool flag) { pulse(*m_AnimUISpriteColor_DyingAgent, flag); }
// Both may colour the picture: it is white again once neither does.
void BattleUIStatusPlayer::pulse(AnimUISpriteColor& anim, bool flag) {
    // Asked before Run changes it. A call with false for an animation that wasn't running must
    // leave the colour alone, or it would whiten the pale picture of a fallen agent.
    const bool was = anim.IsActiveAnim();
    Run(anim, flag);
    if (was && !m_AnimUISpriteColor_HungryAgent->IsActiveAnim() && !m_AnimUISpriteColor_DyingAgent->IsActiveAnim())
        m_Tex_Agent->color = {1, 1, 1, 1};
}

void BattleUIStatusPlayer::SetDispSelected(bool flag, bool blink_anim, bool scale_anim) {
    m_Sprite_Selected->Host().SetActive(flag);
    Run(*m_Anim_Selected_Alpha, flag && blink_anim);
    Run(*m_Anim_Selected_Scale, flag && scale_anim);
    // A stopped animation can leave the ring half faded or enlarged, so without blinking or
    // scaling the plain values are put back by hand.
    if (!blink_anim) m_Sprite_Selected->color.a = 1;
    if (!scale_anim) m_Sprite_Selected->Host().SetScale(1);
}
void BattleUIStatusPlayer::SetDispAtkRate(bool flag, float rate) {
    m_Label_AtkRate->Host().SetActive(flag);
    m_Label_AtkRate->text = fmt::format("x{:.2f}", rate);
    // The type gives the colour, so a frame without an agent keeps the one it has.
    if (m_PlParam) m_Label_AtkRate->color = AgentDef::GetAgentTypeColor(m_PlParam->_type);
    if (flag) m_Anim_AtkRate->StartAnim();
}

void BattleUIStatusPlayer::SetDispSkillOk(bool flag) {
    m_Anim_SkillOk->Host().SetActive(flag);
    Run(*m_Anim_SkillOk, flag);
}

// ---- Words ----------------------------------------------------------------------------------------------------------

// The name of the state will do, but some words tell of no state.
static std::string WordFor(BTL_PL_STATUS_APPEAR_SPRITE type) {
    using enum BTL_PL_STATUS_APPEAR_SPRITE;
    // These texts go before the lookups further down: GUARD_FORM is also a status icon, yet gets
    // its words from here.
    static constexpr std::pair<BTL_PL_STATUS_APPEAR_SPRITE, const char*> kWords[] = {
        {REBREAK, "シールドがなおった"},
        {HUNGRY, "はらぺこ"},
        {DEBUFF, "よわり"},
        {SKILL_DISABLE, "スキル封印"},
        {EXP, "経験アップ"},
        {FULL_STOMACH, "おなかいっぱい"},
        {FULL_RECOVER, "全回復"},
        {DETOX, "すっきり"},
        {GUTS, "ふんばり"},
        {FUKUTSU, "まだまだ"},
        {DIVINE_BRESSING, "おかえり"},
        {ACC_ATK_UP, "いきおいアップ"},
        {SHIELD_FUKUGEN, "シールドがもどった"},
        {SHIELD_BREAK_REGENERATE, "シールドがもどった"},
        {PROTECTION, "まもりの灯"},
        {CONDITION_RESET, "力が消された"},
        {KORAN_REPAIR_DEF_UP, "防御アップ"},
        {RED_CANDY, "攻撃アップ"},
        {GREEN_CANDY, "防御アップ"},
        {YELLOW_CANDY, "とっておきアップ"},
        {RINDO_CRITICAL_UP, "クリティカルアップ"},
        {RINDO_EVA_UP, "回避アップ"},
        {TENKAKU_ADD, "天の角がのびた"},
        {AGLITTER_GAUGE_MAX, "羽化のきらめき"},
        {GUARD_FORM, "まもりの構え"},
        // What agents make or find by themselves.
        {FREESIA_BOMB, "爆弾がふえた"},
        {EXPLOSIVE, "爆弾がふえた"},
        {RYUKIJU, "木の実がふえた"},
        {ACID_SHELL, "酸の弾がふえた"},
        {SP_SHELL, "特別な弾がふえた"},
        {STELLA, "星がふえた"},
        {MINI_CHOCO, "チョコがふえた"},
        {ONIGIRI, "おにぎりがふえた"},
        {ELBSCALL, "雷がたまった"},
        {REIKOKUHEN_ADD, "月のかけらがふえた"},
        {MOBILE_PLANT_ADD, "植木ばちがふえた"},
        {PRICILLA_LEVELUP, "植木ばちが育った"},
        {MAGAZINE_CHARGE, "マガジンをこめた"},
        {BABEL_MAGAZINE_CHARGE, "巨砲弾をこめた"},
        {COLOR_LIQUID_CHARGE, "カラーリキッドをたした"},
        {EXHAUST_HEAT_GAUGE, "排熱がたまった"},
        {FOCUS_POINT_ADD, "ねらいがたまった"}};
    for (const auto& [word, text] : kWords)
        if (word == type) return text;
    // Looked up by the enumerator's spelling, not by its number: first among the icons, then among
    // the skills. Renaming an entry in one of these enums alone breaks the match, and the words
    // end up as kNameless.
    const std::optional<int> icon = NamesOf(BTL_PL_STATUS_ICON{}).Value(EnumText(type));
    if (icon) return WordsOf(BTL_PL_STATUS_ICON{*icon}).name;
    if (const std::optional<int> skill = NamesOf(SKILL_ID{}).Value(EnumText(type)))
        return SkillDef::GetSkillName(SKILL_ID{*skill});
    return std::string(kNameless);
}

Ref<BattleUISimpleTexture> BattleUIStatusPlayer::CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE type, int num) {
    const Ref<BattleUISimpleTexture> words = Instantiate(_AppearTex, &Host());
    // Hidden until its turn comes: OnFrame starts only the first in the queue.
    words->Host().SetActive(false);
    std::string picture = BattleDef::StatusAppearSpriteNameTbl[type];
    // A level is part of the picture's name, so 3 appends "_3". If the bundle lacks exactly that
    // name, the words are written out, even where a picture without a level exists.
    if (num >= 1) picture += fmt::format("_{}", num);
    if (AssetBundleManager::Contains("bufftext_/" + picture)) {
        words->_Tex->texture = NimbrelDef::GetBuffTextTexture("BuffText", picture);
    } else {
        words->_Label->text = WordFor(type);
        if (num >= 1)
            words->_Label->text += CountsTurns(type) ? fmt::format(" {}ターン", num) : fmt::format(" Lv{}", num);
    }
    m_Apper_Sprite_List.push_back(words);
    return words;
}

void BattleUIStatusPlayer::OnFrame() {
    turnIconPages();
    List<Ref<BattleUISimpleTexture>>& queue = m_Apper_Sprite_List;
    // At most one entry leaves per frame, either finished or empty. The next one can start in the
    // same frame.
    if (!queue.empty())
        if (const Ref<BattleUISimpleTexture>& first = queue[0]; !first || first->IsEnd()) queue.erase(queue.begin());
    // Tested afresh, since the queue may just have lost its last entry. IsAction keeps words that
    // are already rising from being started again every frame.
    if (!queue.empty() && queue[0] && !queue[0]->IsAction()) queue[0]->StartAction();
}

void BattleUIStatusPlayer::ShowComment(int level) {
    _Label_Comment->text = AgentDef::GetBattleProgressComment(m_PlParam->_agent_id, level);
    m_CommentVoice =
        AgentDef::Speak(m_PlParam->_agent_id, AGENT_VOICE{static_cast<int>(AGENT_VOICE::HUNGRY_1) + level - 1});
    _Label_Comment->Host().Parent()->SetActive(true);
    _Anim_Show_Comment->StartAnim();
    // Without this the timer of an earlier comment would cut off the new one: begun at 0 and again
    // at 3, it would end at 4 instead of 7.
    CancelLater(&BattleUIStatusPlayer::StopComment);
    Later(4, &BattleUIStatusPlayer::StopComment);
}
void BattleUIStatusPlayer::StopComment() {
    _Label_Comment->Host().Parent()->SetActive(false);
    // May be called with nothing on show, as InitialApplyImmediate and applyDie do; the voice is
    // then null and left out.
    if (m_CommentVoice) Sys::Sound()->StopVoice(m_CommentVoice);
    m_CommentVoice = nullptr;
}

int BattleUIStatusPlayer::Frame() const { return m_PlParam->_frame; }
void BattleUIStatusPlayer::Restore_HPAnim() { SetTempHPAnim(m_PlParam->GetSumHP(), true); }
void BattleUIStatusPlayer::Restore_DUR(bool isUpdateUI) { SetTempDUR(m_PlParam->GetSumDUR(), isUpdateUI); }
void BattleUIStatusPlayer::Restore_DURAnim() { SetTempDURAnim(m_PlParam->GetSumDUR(), true); }
void BattleUIStatusPlayer::Restore_RepairNum() { m_CounterLabel_RepairNum->StartToValue(m_PlParam->_repair_num); }
void BattleUIStatusPlayer::Restore_RepairNumAnim() {
    // Counts anew from 0 to the whole part, 7.8 ending at 7, whereas Restore_RepairNum runs to 7.8
    // from wherever the count stands.
    m_CounterLabel_RepairNum->StartCount(0, std::floor(m_PlParam->_repair_num));
}

}  // namespace zel
