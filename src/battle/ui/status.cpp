#include "battle/ui/status.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/random.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/trace/pop_ups.h"
#include "battle/ui/skill_board.h"
#include "battle/ui/stocks.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/status_names.h"
#include "data/defs/params/interface.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/definitions.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "net/connection/asset_bundle_manager.h"
#include "ui/anim/control.h"
#include "ui/widgets/buttons.h"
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
FIELDS(BattleUIStatus, m_SkillBoard, m_Sprite_EnergyGauge, m_Root_Buddy, m_Root_Buddy_StatusFrame, m_Buddy_Icon,
       m_PlStatusFrames, m_Label_Atk, m_Label_Percent_Energy, m_Label_Hungry, m_Buddy_RestTurn,
       m_CounterLabel_EnergyNum, m_Gauge_Hungry, m_Anim_Hungry, m_Buddy_CounterSprite_HP, m_Buddy_CounterSprite_DUR,
       m_Buddy_CounterSprite_HP_D, m_Buddy_CounterSprite_DUR_D, m_Anim_StatusHelpButton, m_Button_MenuBtn,
       m_Button_TypeBtn, m_Button_MissionBtn, m_Button_AutoBtn, m_Button_SwitchAgent, m_Label_AutoBtn, m_Buddy_DieText,
       m_Buddy_NextText, m_Buddy_HelperIcon, m_Sprite_CampCat_1, m_Sprite_CampCat_2, m_Sprite_Ground, BeginnerButton)

namespace {

float Share(int value, int whole) {
    return whole > 0 ? static_cast<float>(std::max(value, 0)) / static_cast<float>(whole) : 0;
}
std::string Percent(float rate) { return fmt::format("{}%", static_cast<int>(rate * 100 + 0.0001f)); }

void Run(AnimControlBase& anim, bool flag) {
    if (flag && !anim.IsActiveAnim()) anim.StartAnim();
    if (!flag) anim.StopAnim();
}

}  // namespace

void BattleUIGauge::SetRate(float rate, bool anim) {
    const auto show = [anim](CmnUICounterSprite& bar, float to) {
        anim ? bar.StartToValue(to) : bar.SetValue(to, true, true);
    };
    show(*_Bar, std::min(rate, 1.0f));
    show(*_Bar_Over, std::max(rate - 1, 0.0f));
}
void BattleUIGauge::SetPre(float rate) {
    _Pre->SetValue(std::min(rate, 1.0f), true, true);
    _Pre_Over->SetValue(std::max(rate - 1, 0.0f), true, true);
}

// ---- One agent ------------------------------------------------------------------------------------------------------

void BattleUIStatusPlayer::InitialApplyImmediate(bool isContinue, bool /*isResume*/) {
    const PlayerParam& pl = *m_PlParam;
    m_BtlSetting = Sys::Battle()->m_Setting;
    SetAgentPic(pl._agent_id);
    m_Label_Name->text = pl._name.empty() ? AgentDef::GetName(pl._agent_id) : pl._name;
    m_Sprite_Type->Set(fmt::format("type_{}", static_cast<int>(pl._type)));
    m_HelperIcon->SetActive(pl._is_helper);
    showHP(pl.GetSumHP(), true, isContinue);
    showDUR(pl.GetSumDUR(), true, isContinue);
    SetPre_HP(0), SetPre_DUR(0);
    // Whoever can have more than everything has it written in another colour.
    const Color deep{0.56f, 1, 1, 1}, plain{1, 1, 1, 1};
    m_Gauge_HP->_Label->color = pl._d_hp_max > 0 ? deep : plain;
    m_Gauge_DUR->_Label->color = pl._d_durability_max > 0 ? deep : plain;

    m_CounterLabel_RepairNum->_Callback_Update = [this] {
        writeRepair(m_PlParam->GetAddRepairGaugeRate(m_CounterLabel_RepairNum->_DispValue));
    };
    Restore_RepairNum();
    writeRepair(pl.GetCurrentRepairGaugeRate());
    ApplyArmorBreak();
    ApplyAbnormalStIcon();
    SetTempBarrier(pl._happou_barrier, true);
    SetDispSelected(false, false, false), SetDispAtkRate(false, 1), StopComment();
}

// Smaller, with larger words and bars.
void BattleUIStatusPlayer::SetSmall(float scale) {
    Host().SetScale(scale);
    m_EffectScale = scale;
    m_Label_Name->fontSize = 46, m_Label_Name->height = 58, m_Label_Name->width = 300;
    m_Sprite_Type->Host().SetScale(1.5f);
    for (const Ref<BattleUIGauge>& gauge : {m_Gauge_HP, m_Gauge_DUR}) {
        gauge->_Label->fontSize = 46, gauge->_Label->height = 56;
        gauge->Get<Sprite>()->height = 54;
        for (const Ref<CmnUICounterSprite>& bar : {gauge->_Bar, gauge->_Bar_Over, gauge->_Pre, gauge->_Pre_Over})
            bar->_Sprite->height = 44;
    }
    m_HpDmgShakeActor->Host().SetPosition({0, -264});
    m_DurDmgShakeActor->Host().SetPosition({0, -326});
}

void BattleUIStatusPlayer::showHP(int hp, bool isUpdateUI, bool anim) {
    m_TempHP = hp;
    if (!isUpdateUI) return;
    m_Gauge_HP->SetRate(Share(hp, m_PlParam->GetHPMax()), anim);
    writeHP(hp);
}
void BattleUIStatusPlayer::showDUR(int dur, bool isUpdateUI, bool anim) {
    m_TempDUR = dur;
    if (!isUpdateUI) return;
    m_Gauge_DUR->SetRate(Share(dur, m_PlParam->_durability_max), anim);
    writeDUR(dur);
}
int BattleUIStatusPlayer::AddTempHP(int add_hp, bool isUpdateUI) {
    const int before = m_TempHP;
    SetTempHP(std::min(m_TempHP + add_hp, m_PlParam->GetSumHPMax()), isUpdateUI);
    return m_TempHP - before;
}
int BattleUIStatusPlayer::AddTempDUR(int add_dur, bool isUpdateUI) {
    const int before = m_TempDUR;
    SetTempDUR(std::min(m_TempDUR + add_dur, m_PlParam->GetSumDURMax()), isUpdateUI);
    return m_TempDUR - before;
}
void BattleUIStatusPlayer::ApplyHP() {
    m_Gauge_HP->SetRate(Share(m_PlParam->GetSumHP(), m_PlParam->GetHPMax()), false);
    writeHP(m_PlParam->GetSumHP());
}
void BattleUIStatusPlayer::ApplyDUR() {
    m_Gauge_DUR->SetRate(Share(m_PlParam->GetSumDUR(), m_PlParam->_durability_max), false);
    writeDUR(m_PlParam->GetSumDUR());
}
void BattleUIStatusPlayer::SetTempBarrier(int dur, bool isUpdateUI) {
    m_TempBarrier = dur;
    if (isUpdateUI) writeHP(m_TempHP);
}
void BattleUIStatusPlayer::writeHP(int hp) {
    std::string& text = m_Gauge_HP->_Label->text;
    text = std::to_string(std::max(hp, 0));
    if (m_EffectScale == 1) text += fmt::format(" / {}", m_PlParam->GetSumHPMax());
    if (m_TempBarrier > 0) text += fmt::format(" ({})", m_TempBarrier);
    applyDie();
}
// Follows the record: whoever falls is seen to as soon as the last blow has landed.
void BattleUIStatusPlayer::applyDie() {
    const bool dead = m_PlParam->IsDie();
    if (dead == m_Obj_Die->ActiveSelf()) return;
    m_Obj_Die->SetActive(dead);
    m_Grid_StatusIcon->Host().SetActive(!dead);
    if (dead) SetAgentDyingAnim(false), SetAgentHungryAnim(false), SetDispSkillOk(false), StopComment();
    m_Tex_Agent->color = dead ? Color{0.45f, 0.45f, 0.5f, 1} : Color{1, 1, 1, 1};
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
    const float room = static_cast<float>(m_PlParam->_next_repair_num) - count._EndValue;
    count.StartAddCount(std::min(add_num, room));
}
void BattleUIStatusPlayer::SetFull_RepairNumAnim() {
    m_CounterLabel_RepairNum->StartToValue(static_cast<float>(m_PlParam->_next_repair_num));
}

void BattleUIStatusPlayer::ApplyArmorBreak() {
    const bool broken = m_PlParam->IsArmorBreak(), was_broken = m_Obj_Gauge_ArmorBreak->ActiveSelf();
    m_Obj_Gauge_Armor->SetActive(!broken);
    m_Obj_Gauge_ArmorBreak->SetActive(broken);
    if (broken && !was_broken) {
        if (const auto sound = Sys::Sound()->PlaySE(SE_NAME::BREAK_GAUGE_OPEN)) sound->Wait(1);
        m_Anim_ArmorBreak->StartAnim();
    }
    if (!broken && was_broken && m_PlParam->IsSecondBarrier()) ApplyHappouBarrier(true);
    ApplyShieldDisplay();
    ApplyHivoltageLevel(), ApplyKajinLevel();
}
void BattleUIStatusPlayer::ApplyShieldDisplay() {
    const PlayerParam& pl = *m_PlParam;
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
#define BARRIER(Name) (Apply##Name##Icon(), pl.Is##Name())
    const bool shield = BARRIER(HappouBarrier) | BARRIER(BigShield) | BARRIER(PumpkinShield) | BARRIER(GuardForm);
    const bool other = BARRIER(KalmiaBarrier) | BARRIER(DesireScoreShield) | BARRIER(RyurinKago) |
                       BARRIER(Hyobakukekkai) | BARRIER(CoverBigShield) | BARRIER(CatBarrier) | BARRIER(Ikangan) |
                       BARRIER(ZankyoBarrier) | BARRIER(Reikokukekkai);
#undef BARRIER
    m_Sprite_Barrier->Host().SetActive(shield);
    const float left = Share(pl._happou_barrier, pl._happou_barrier_max);
    m_Sprite_Barrier->Set(left >= 0.6666f ? "barrier_a" : left >= 0.3333f ? "barrier_b" : "barrier_c");
    const bool guard = pl.IsGuardForm() || pl.IsKalmiaBarrier(), pumpkin = !guard && pl.IsPumpkinShield();
    m_Sprite_Barrier->color = pumpkin ? Color{1, 0.7f, 0.4f, 0.8f} : Color{1, 1, 1, 0.7f};
    m_Sprite_Barrier->Host().SetScale(guard ? 1.3f : 1);
    if (is_update_dur) SetTempBarrier(shield || other ? pl._happou_barrier : 0, true);
}

void BattleUIStatusPlayer::SetAgentHungryAnim(bool flag) {
    Run(*m_AnimUISpriteColor_HungryAgent, flag);
    if (!flag) m_Tex_Agent->color = {1, 1, 1, 1};
}
void BattleUIStatusPlayer::SetAgentDyingAnim(bool flag) {
    const bool was = m_AnimUISpriteColor_DyingAgent->IsActiveAnim();
    Run(*m_AnimUISpriteColor_DyingAgent, flag);
    if (was && !flag) m_Tex_Agent->color = {1, 1, 1, 1};
}

void BattleUIStatusPlayer::SetDispSelected(bool flag, bool blink_anim, bool scale_anim) {
    m_Sprite_Selected->Host().SetActive(flag);
    Run(*m_Anim_Selected_Alpha, flag && blink_anim);
    Run(*m_Anim_Selected_Scale, flag && scale_anim);
    if (!blink_anim) m_Sprite_Selected->color.a = 1;
    if (!scale_anim) m_Sprite_Selected->Host().SetScale(1);
}
void BattleUIStatusPlayer::SetDispAtkRate(bool flag, float rate) {
    m_Label_AtkRate->Host().SetActive(flag);
    m_Label_AtkRate->text = fmt::format("x{:.2f}", rate);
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
    static constexpr std::pair<BTL_PL_STATUS_APPEAR_SPRITE, const char*> kWords[] = {
        {REBREAK, "防具がなおった"},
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
        {SHIELD_FUKUGEN, "防具がもどった"},
        {SHIELD_BREAK_REGENERATE, "防具がもどった"}};
    for (const auto& [word, text] : kWords)
        if (word == type) return text;
    const std::optional<int> icon = NamesOf(BTL_PL_STATUS_ICON{}).Value(EnumText(type));
    const List<UIPlayerConditionParam>& states = Params::UICmn()->PlayerConditionParamTb;
    return icon && *icon < states.Count() ? states[static_cast<std::size_t>(*icon)]._name : states.back()._name;
}

Ref<BattleUISimpleTexture> BattleUIStatusPlayer::CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE type, int num) {
    const Ref<BattleUISimpleTexture> words = Instantiate(_AppearTex, &Host());
    words->Host().SetActive(false);
    std::string picture = BattleDef::StatusAppearSpriteNameTbl[type];
    if (num >= 1) picture += fmt::format("_{}", num);
    if (AssetBundleManager::Contains("bufftext_/" + picture)) {
        words->_Tex->texture = NimbrelDef::GetBuffTextTexture("BuffText", picture);
    } else {
        words->_Label->text = WordFor(type);
        if (num >= 1) words->_Label->text += fmt::format(" Lv{}", num);
    }
    m_Apper_Sprite_List.push_back(words);
    return words;
}

void BattleUIStatusPlayer::OnFrame() {
    List<Ref<BattleUISimpleTexture>>& queue = m_Apper_Sprite_List;
    if (!queue.empty())
        if (const Ref<BattleUISimpleTexture>& first = queue[0];
            !first || (first->IsAction() && (first->IsEnd() || first->ActionTime() > 0.7f)))
            queue.erase(queue.begin());
    if (!queue.empty() && queue[0] && !queue[0]->IsAction()) queue[0]->StartAction();
}

void BattleUIStatusPlayer::ShowComment(int level) {
    _Label_Comment->text = AgentDef::GetBattleProgressComment(m_PlParam->_agent_id, level);
    m_CommentVoice =
        AgentDef::Speak(m_PlParam->_agent_id, AGENT_VOICE{static_cast<int>(AGENT_VOICE::HUNGRY_1) + level - 1});
    _Label_Comment->Host().Parent()->SetActive(true);
    _Anim_Show_Comment->StartAnim();
    CancelLater(&BattleUIStatusPlayer::StopComment);
    Later(4, &BattleUIStatusPlayer::StopComment);
}
void BattleUIStatusPlayer::StopComment() {
    _Label_Comment->Host().Parent()->SetActive(false);
    if (m_CommentVoice) Sys::Sound()->StopVoice(m_CommentVoice);
    m_CommentVoice = nullptr;
}

// ---- The bar --------------------------------------------------------------------------------------------------------

// Who leads, or the whole party when it fights side by side: then all are small, two in a row.
void BattleUIStatus::SetPlayerParam(const Ptr<PlayerParam>& pl_param) {
    m_PlParam = pl_param;
    const BattleSetting& setting = Sys::Battle()->Setting();
    const bool party = setting.IsBattleModeTag() && setting.m_MemberPlParams.size() > 1;
    const List<Ptr<PlayerParam>> members = party ? setting.m_MemberPlParams : List<Ptr<PlayerParam>>{pl_param};
    m_SkillBoard->SetCache(members);
    m_Label_Atk->Host().Parent()->SetActive(!party);
    m_Gauge_Hungry->Host().Parent()->SetActive(!party);  // nobody gets hungry among others
    if (party) {
        m_Root_Buddy->SetPosition({-405, -10});  // in their midst
        m_Sprite_EnergyGauge->Host().Parent()->SetPosition({-405, -284});
    }
    m_UsePlStatusFrames.clear();
    for (std::size_t i = 0; i < members.size(); ++i) {
        if (i == m_PlStatusFrames.size())
            m_PlStatusFrames.push_back(Instantiate(PlStatusUI(), PlStatusUI()->Host().Parent()));
        const Ref<BattleUIStatusPlayer>& frame = m_PlStatusFrames[i];
        frame->SetPlayerParam(members[i]);
        m_UsePlStatusFrames.push_back(frame);
        if (!party) continue;
        frame->SetSmall(0.45f);
        frame->Host().SetPosition({i % 2 ? -307.0f : -503.0f, i < 2 ? 231.0f : -94.0f});
    }
}
void BattleUIStatus::SetBattleSetting(const Ptr<BattleSetting>& setting) {
    m_BtlSetting = setting;
    SetPlayerParam(setting->m_PlParam);
}
Ref<BattleUIStatusPlayer> BattleUIStatus::GetPlayerStatusUI(const Ptr<PlayerParam>& pl_param) const {
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        if (frame->m_PlParam == pl_param) return frame;
    return PlStatusUI();
}

void BattleUIStatus::InitialApplyImmediate(bool isContinue, bool isResume) {
    const BattleSetting& setting = *m_BtlSetting;
    ApplyAtk();
    ApplyGround();
    m_CounterLabel_EnergyNum->_Callback_Update = [this] {
        writeEnergy(m_PlParam->GetAddEngGaugeRate(m_CounterLabel_EnergyNum->_DispValue));
    };
    m_CounterLabel_EnergyNum->SetValue(m_PlParam->_energy_num, true);
    writeEnergy(m_PlParam->GetCurrentEngGaugeRate());
    Restore_Stomach(true);
    ApplySkill(false);
    const auto cat = [](Sprite& sprite, int id) {
        sprite.Host().SetActive(id > 0);
        if (id > 0) sprite.Set(fmt::format("cat_camp_{}", id));
    };
    cat(*m_Sprite_CampCat_1, setting.m_CampCat1), cat(*m_Sprite_CampCat_2, setting.m_CampCat2);
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        frame->InitialApplyImmediate(isContinue, isResume);
    ApplyAbnormalStIcon(false);

    const bool lesson = setting.m_IsTutorial || setting.m_IsTutorialFreePlay;
    for (const Ref<UICommonButton>& button : {m_Button_MenuBtn, m_Button_TypeBtn, m_Button_MissionBtn})
        button->SetDisable(lesson);
    m_Button_MissionBtn->SetActive(!setting.m_IsBigBossStage && setting.m_IsChallengeMission);
    m_Button_AutoBtn->SetActive(!setting.m_IsBigBossStage && setting.m_IsAvailableAuto &&
                                (setting.m_ChallengeMissionComplete || setting.m_AutoModeActive));
    SetDispModeAutoBtn(setting.m_SetAutoModeSwitch);
    // The pages for beginners stay at hand in the first area, and where a big boss has rules of its own.
    const bool first = setting.m_QuestKind == QUEST_KIND{} && setting.m_QuestAreaID <= 1;
    BeginnerButton->SetActive(!lesson && (first || setting.m_IsBigBossStage) && !m_Button_AutoBtn->Host().ActiveSelf());

    const bool top_floor = setting.IsBattleModeTagMTM() && setting.m_TowerFloor == setting.m_MaxTowerFloor;
    m_Root_Buddy->SetActive((setting.IsValidSupport() || setting.IsBattleModeTagMTM()) && !top_floor);
    if (m_Root_Buddy->ActiveSelf()) ApplyBuddyStatus(true);
}

void BattleUIStatus::writeEnergy(float rate) {
    m_Sprite_EnergyGauge->fill = rate;
    m_Label_Percent_Energy->text = Percent(rate);
}
void BattleUIStatus::AddTempEnergyNum(float add_num) {
    const float room = static_cast<float>(m_PlParam->_next_energy_num) - m_CounterLabel_EnergyNum->_EndValue;
    m_CounterLabel_EnergyNum->StartAddCount(std::min(add_num, room));
}
void BattleUIStatus::SetFull_EnergyNumAnim() {
    m_CounterLabel_EnergyNum->StartToValue(static_cast<float>(m_PlParam->_next_energy_num));
}

void BattleUIStatus::AddTempStomach(float add_stomach, bool isUpdateUI) {
    m_TempStomach = std::clamp(m_TempStomach + add_stomach, 0.0f, m_PlParam->_stomach_max);
    if (isUpdateUI) showStomach();
}
void BattleUIStatus::Restore_Stomach(bool isUpdateUI) {
    m_TempStomach = m_PlParam->_stomach;
    if (isUpdateUI) showStomach();
}
void BattleUIStatus::showStomach() {
    const float rate = m_PlParam->_stomach_max > 0 ? std::max(m_TempStomach, 0.0f) / m_PlParam->_stomach_max : 0;
    m_Gauge_Hungry->StartToValue(rate);
    m_Label_Hungry->text = fmt::format("{}%", static_cast<int>(std::ceil(rate * 100)));
    m_Label_Hungry->color = rate > 0.25f ? Color{1, 1, 1, 1} : Color{1, 0.45f, 0.35f, 1};
    Run(*m_Anim_Hungry, rate <= 0);
    if (rate > 0) m_Anim_Hungry->Host().SetScale(1);
    PlStatusUI()->SetAgentHungryAnim(m_TempStomach <= 0);
}

void BattleUIStatus::ApplyAtk() { m_Label_Atk->text = std::to_string(m_PlParam->GetSummaryAtk()); }
void BattleUIStatus::ApplyGround() {
    const BattleRules& rules = *Sys::Battle()->m_Computer;
    const UICmnParam& texts = *Params::UICmn();
    const bool terrain = rules.m_StageTerrain != STAGE_TERRAIN::NONE;
    m_Sprite_Ground->Host().SetActive(terrain || !rules.m_StageSpEnvList.empty());
    const std::string& icon =
        terrain ? texts.TerrainConditionParamTbl[static_cast<std::size_t>(rules.m_StageTerrain)]._icon_name
        : rules.m_StageSpEnvList.empty()
            ? ""
            : texts.StageSpEnvParamTbl[static_cast<std::size_t>(rules.m_StageSpEnvList[0])]._icon_name;
    m_Sprite_Ground->Set(Atlas::Find("States"), icon);
}
void BattleUIStatus::ApplySkill(bool anim) {
    m_SkillBoard->ApplySkillIcon(anim);
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        frame->SetDispSkillOk(isParty() && m_SkillBoard->IconOf(frame->Frame())->IsReady());
    m_SkillBoard->ApplyBoardSkillNameAndDesc();
}
void BattleUIStatus::ApplyAbnormalStIcon(bool init) {
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames) frame->ApplyAbnormalStIcon();
    const EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    SetDispSkillLock(m_PlParam->IsSkillDisable() || (enemies.IsExistBigBoss() && enemies.m_BigBoss->IsFieldSkillLock()),
                     init);
}
void BattleUIStatus::SetDispSkillLock(bool flag, bool /*init*/) {
    m_SkillBoard->SetDispBoardLock(flag);
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames) frame->SetDispSkillLockIcon(flag);
    checkAbnormalStatus();
}
// Icons are small in a party: the button that explains them calls for a look.
void BattleUIStatus::checkAbnormalStatus() {
    const bool any = isParty() && std::ranges::any_of(m_UsePlStatusFrames, [](const Ref<BattleUIStatusPlayer>& frame) {
                         return !frame->m_PlParam->IsDie() && !frame->DispStatusIcons().empty();
                     });
    m_Anim_StatusHelpButton->Host().SetActive(any);
    Run(*m_Anim_StatusHelpButton, any);
}
void BattleUIStatus::SetEnabledSkillCollider(bool flag) { m_SkillBoard->SetEnabledSkillCollider(flag); }

void BattleUIStatus::SetDispModeAutoBtn(int mode_switch) {
    m_Label_AutoBtn->text = mode_switch < 1 ? "AUTO" : mode_switch == 1 ? "AUTO ▶" : "AUTO ▶▶";
    m_Button_AutoBtn->Get<Sprite>()->Set(mode_switch < 1 ? "button_gray" : "button");
    if (mode_switch >= 1) m_SkillBoard->StartClose();
}

void BattleUIStatus::SetDispRestSwitchAgent(bool flag, int turn) {
    m_Buddy_RestTurn->Host().SetActive(flag);
    m_Buddy_RestTurn->text = std::to_string(turn);
}
void BattleUIStatus::ApplyBuddyStatus(bool /*anim*/) {
    const Ptr<PlayerParam> buddy = m_BtlSetting->GetNextBuddyPlParam();
    if (!buddy) return;
    m_Buddy_Icon->Set(fmt::format("agent_charactor_{:02}", static_cast<int>(buddy->_agent_id)));
    const bool dead = buddy->IsDie(), waits = m_BtlSetting->m_RestSwitchAgentTurn != 0;
    const bool comes_next = m_BtlSetting->IsBattleModeTagMTM(), broken = buddy->IsArmorBreak();
    m_Root_Buddy_StatusFrame->SetActive(!comes_next);
    m_Buddy_NextText->SetActive(comes_next);
    m_Buddy_HelperIcon->SetActive(buddy->_is_helper);
    m_Buddy_CounterSprite_HP->SetValue(dead ? 0 : buddy->GetRateHP(), true, true);
    m_Buddy_CounterSprite_HP_D->SetValue(dead ? 0 : buddy->GetRateDeepHP(), true, true);
    m_Buddy_CounterSprite_DUR_D->SetValue(dead ? 0 : buddy->GetRateDeepDUR(), true, true);
    // Armour that is broken shows how far it is mended.
    const float armour = broken ? buddy->GetCurrentRepairGaugeRate() : buddy->GetRateDUR();
    m_Buddy_CounterSprite_DUR->SetValue(dead ? 0 : armour, true, true);
    m_Buddy_CounterSprite_DUR->_Sprite->Set(broken ? "fill_food" : "fill_armour");
    m_Buddy_DieText->SetActive(dead);
    m_Button_SwitchAgent->SetDisable(dead || waits || comes_next);
    SetDispRestSwitchAgent(!dead && waits, m_BtlSetting->m_RestSwitchAgentTurn);
}

void BattleUIStatus::CheckPlDyingAnim() {
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames)
        frame->SetAgentDyingAnim(frame->m_PlParam->IsPlayerDying());
}
void BattleUIStatus::SetAgentDyingAnim(bool flag) {
    PlStatusUI()->SetAgentDyingAnim(flag);
    if (const Ref<BattleShow>& show = Sys::Battle()->m_Performer) show->PlayPlDying(flag);
}

void BattleUIStatus::ShowComment(int level) {
    List<Ref<BattleUIStatusPlayer>> living;
    for (const Ref<BattleUIStatusPlayer>& frame : m_UsePlStatusFrames) {
        frame->StopComment();
        if (!frame->m_PlParam->IsDie()) living.push_back(frame);
    }
    if (!living.empty()) UniUtil::GetRandomList(living, 1)[0]->ShowComment(level);
}

int BattleUIStatusPlayer::Frame() const { return m_PlParam->_frame; }
void BattleUIStatusPlayer::Restore_HP(bool isUpdateUI) { SetTempHP(m_PlParam->GetSumHP(), isUpdateUI); }
void BattleUIStatusPlayer::Restore_HPAnim() { SetTempHPAnim(m_PlParam->GetSumHP(), true); }
void BattleUIStatusPlayer::Restore_DUR(bool isUpdateUI) { SetTempDUR(m_PlParam->GetSumDUR(), isUpdateUI); }
void BattleUIStatusPlayer::Restore_DURAnim() { SetTempDURAnim(m_PlParam->GetSumDUR(), true); }
void BattleUIStatusPlayer::Restore_RepairNum() { m_CounterLabel_RepairNum->SetValue(m_PlParam->_repair_num); }
void BattleUIStatusPlayer::Restore_RepairNumAnim() {
    m_CounterLabel_RepairNum->StartCount(0, std::floor(m_PlParam->_repair_num));
}
void BattleUIStatus::Restore_EnergyNum() { m_CounterLabel_EnergyNum->StartToValue(m_PlParam->_energy_num); }
void BattleUIStatus::Restore_EnergyNumAnim() {
    m_CounterLabel_EnergyNum->StartCount(0, std::floor(m_PlParam->_energy_num));
}

}  // namespace zel
