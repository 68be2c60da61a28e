/*
 * Plays the scenes that interrupt the board, each as a routine on its own object. A StartPerform
 * gathers what is to be seen and calls start(), which shows the object and launches run(); that
 * awaits the play() of the derived class and hides the object again. Whether a scene is active
 * follows from that routine alone, so callers can poll IsActive. The party's scene drives two
 * skill cutins of its own, which have routines of their own.
 */
#include "battle/ui/cutins.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/names/se_name.h"
#include "data/defs/skill_def.h"
#include "data/player/agent_def.h"
#include "data/player/boss_poses.h"
#include "data/player/portraits.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(BattleUICutin, _WaitTime)
FIELDS(BattleUISkillCutin, _Se, Tex_AgentCutin, Tex_AgentBlur, Label_SkillName, Label_Who, Anim_Dim, Anim_Band,
       Anim_Agent_Slide, Anim_Agent_Blur, Anim_Flash, Anim_SkillName)
FIELDS(BattleUISkillCutinTag, _Cutin_1, _Cutin_2, OnClickSkip)
FIELDS(BattleUICation, _LoopSECallNum, _IsLast, _Anim_Root, (_Anim_Title, Optional), _Se, (OnClickSkip, Optional))

void BattleUICutin::start() {
    if (IsActive()) return;
    Host().SetActive(true);
    _Run = run();
}
Routine BattleUICutin::run() {
    co_await play();
    Host().SetActive(false);
}
// A stopped run() never gets to its last line, so the object has to be hidden here as well.
void BattleUICutin::EndPerform() {
    _Run.Stop();
    Host().SetActive(false);
}
// Returns at once if the animation isn't running, so start it first. The Ref is taken by value
// because the routine outlives the call's arguments.
Routine BattleUICutin::until(Ref<AnimControlBase> anim) {
    while (anim->IsActiveAnim()) co_await NextFrame();
}

// ---- Skills ---------------------------------------------------------------------------------------------------------

// Head and shoulders, cut from the figure when it is first seen.
static Ptr<Atlas> PortraitOf(AGENT_ID agent) {
    // The atlas is registered under the agent's number, 12 giving "AgentCutin12", so the drawing
    // is cut once and found by name from then on.
    const std::string name = fmt::format("AgentCutin{}", static_cast<int>(agent));
    if (const Ptr<Atlas> atlas = Atlas::Find(name)) return atlas;
    const std::string figure = DrawAgent(AgentDef::GetAgent(agent));
    Atlas::Add(Atlas::Make(name, {{"cutin", CutDrawing(figure, "0 0 600 450", 1200, 900)}}));
    return Atlas::Find(name);
}

void BattleUISkillCutin::StartPerform(SKILL_ID skill_id) {
    const AGENT_ID agent = Sys::Battle()->Setting().m_PlParam->_agent_id;
    show(PortraitOf(agent), "cutin", AgentDef::GetName(agent), SkillDef::GetSkillName(skill_id));
}
// Without a skill, the agent's name takes the large label and the small one stays empty.
void BattleUISkillCutin::StartPerform(AGENT_ID agent_id) {
    show(PortraitOf(agent_id), "cutin", "", AgentDef::GetName(agent_id));
}
void BattleUISkillCutin::StartPerform(ENEMY_ID enemy_id, BIG_BOSS_SKILL_ID skill_id) {
    const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss;
    // The poses depend on the level of the boss on the field; without one, level 1 is assumed. If
    // there are none, the enemy's icon stands in, so atlas and sprite name must be chosen by the
    // same test.
    const Ptr<Atlas> poses = PosesOf(enemy_id, boss ? boss->Param()._lv : 1);
    show(poses ? poses : Atlas::Find(EnemyDef::GetEnemyIconAtlas(enemy_id, {})),
         poses ? "skill" : EnemyDef::GetIconSpriteName(enemy_id), EnemyDef::GetName(enemy_id, ENEMY_SKIN{}),
         SkillDef::GetBigBossSkillName(skill_id));
}

void BattleUISkillCutin::show(const Ptr<Atlas>& atlas, const std::string& sprite, const std::string& who,
                              const std::string& what) {
    // start() would refuse as well, but only after picture and names of the running cutin had been
    // replaced.
    if (IsActive()) return;
    for (const Ref<Sprite>& each : {Tex_AgentCutin, Tex_AgentBlur}) each->Set(atlas, sprite);
    Label_Who->text = who;
    Label_SkillName->text = what;
    constexpr float kWidth = 1600;
    // A view 1200 wide gives 1200 / 1600 = 0.75; wider ones than 1600 stay at 1.
    Host().SetScale(std::min(View::Size().x / kWidth, 1.0f));  // narrow windows show the whole name, too
    start();
}

Routine BattleUISkillCutin::play() {
    // These two belong to the end. Hidden now, they can't show while the picture slides in.
    for (const Ref<AnimControlBase>& each : {Anim_Agent_Blur, Anim_Flash}) each->Host().SetActive(false);
    Anim_Dim->StartAnim(), Anim_Band->StartAnim(), Anim_Agent_Slide->StartAnim(), Anim_SkillName->StartAnim();
    Sys::Sound()->PlaySE(_Se);
    co_await until(Anim_Agent_Slide);
    co_await Seconds(_WaitTime);
    Anim_Agent_Blur->StartAnim(), Anim_Flash->StartAnim();
    Anim_Dim->ReverseAnim(), Anim_Band->ReverseAnim(), Anim_SkillName->ReverseAnim();
    // Only the flash is awaited, and run() hides everything right after it. What runs backwards
    // here has no longer than the flash lasts.
    co_await until(Anim_Flash);
}

void BattleUISkillCutinTag::StartPerform() {
    // In automatic battles nothing starts, so IsActive stays false and whoever waits for the end
    // goes on at once.
    if (IsActive() || Sys::Battle()->GetAutoBattleFlag()) return;
    // Those alive are noted now; the list doesn't change while the scene runs. An empty one ends
    // it at once.
    _Members.clear();
    for (const Ptr<PlayerParam>& member : Sys::Battle()->Setting().m_MemberPlParams)
        if (!member->IsDie()) _Members.push_back(member->_agent_id);
    start();
}
Routine BattleUISkillCutinTag::play() {
    for (std::size_t i = 0; i < _Members.size(); ++i) {
        if (i > 0) co_await Seconds(_WaitTime);
        // Members 0, 2 and 4 take the first cutin, 1 and 3 the second. Each is awaited to its end,
        // since StartPerform is ignored on one that is still active.
        const Ref<BattleUISkillCutin> each = i % 2 ? _Cutin_2 : _Cutin_1;
        each->StartPerform(_Members[i]);
        while (each->IsActive()) co_await NextFrame();
    }
}
void BattleUISkillCutinTag::OnClickSkip() {
    // The cutins run by themselves, so stopping only this routine would leave the present one on
    // the board.
    for (const Ref<BattleUISkillCutin>& each : {_Cutin_1, _Cutin_2}) each->EndPerform();
    EndPerform();
}

// ---- Bosses that come -----------------------------------------------------------------------------------------------

void BattleUICation::StartPerform() {
    if (IsActive()) return;
    // Set anew for each start, which also clears an earlier tap. If true from the outset, the
    // waiting loop in play() is never entered and no alarm sounds.
    _IsClickSkip = _IsLast && Sys::Battle()->GetAutoBattleFlag();
    start();
}
Routine BattleUICation::play() {
    _Anim_Root->StartAnim();
    if (_Anim_Title) _Anim_Title->StartAnim();
    // Others fade in completely before their effect; the last one goes on to the alarm while it
    // still fades in.
    if (!_IsLast) {
        co_await until(_Anim_Root);
        Sys::Effect()->CreateEffect(Effect(51), 0, 0);
    }
    Ref<SoundBase> alarm;
    int left = _LoopSECallNum;
    for (float time = 0; time < _WaitTime && !_IsClickSkip; time += Clock::Delta()) {
        // left only falls while there is no alarm, so PlayClipSE is called at most _LoopSECallNum
        // times. The time limit holds regardless of the sound.
        if (!alarm && left-- > 0) alarm = Sys::Sound()->PlayClipSE(_Se);
        co_await NextFrame();
    }
    // Only a tap cuts the alarm short; when the time runs out, it isn't stopped here.
    if (alarm && _IsClickSkip) alarm->StopFadeOut(0.2f);
    _Anim_Root->ReverseAnim();
    co_await until(_Anim_Root);
}

}  // namespace zel
