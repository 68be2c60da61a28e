/*
 * Makes particle effects from templates that are kept by number, and lets each one run until its
 * timer is out. The service loads a template on first use, copies it below a common root, and
 * places, scales and layers the copy. From then on the component on the copy follows its target,
 * counts down and destroys its object. Pausing and clearing go through the children of the root,
 * so an effect moved elsewhere would be missed.
 */
#include "app/services/effect.h"

#include "app/frame/timer.h"
#include "app/services/effect_looks.h"
#include "data/defs/names/effect_names.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(EffectBase, m_No, m_AutoKillTimer, m_IsNotAutoKill, (m_RootParticleSystem, Optional))
FIELDS(SysEffect)

void EffectBase::followTarget() {
    if (m_TargetTrans) Host().SetWorldPosition(m_TargetTrans->WorldPosition());
}

void EffectBase::moveUpdate() {
    followTarget();
    if (m_IsNotAutoKill || !NimbrelUtil::CheckSubTime(m_AutoKillTimer)) return;
    // The callback is taken out of the member before it runs, so it can't run a second time, and
    // it runs before Destroy, so it still gets a whole effect.
    if (const auto callback = std::exchange(m_DestroyCallback, nullptr)) callback(this);
    Host().Destroy();
}

const std::vector<Ref<ParticleSystem>>& EffectBase::GetAllParticle() {
    // Searched once and then kept: particles added below later are not in the list. An empty
    // result is searched for again.
    if (m_Cache_AllParticle.empty()) m_Cache_AllParticle = Host().GetAllBelow<ParticleSystem>(true);
    return m_Cache_AllParticle;
}

Ref<ParticleSystem> EffectBase::GetMainParticle() const {
    const Ref<ParticleSystem> own = Get<ParticleSystem>();
    return own ? own : m_RootParticleSystem;
}

Ref<EffectBase> EffectBase::SetPlaySpeed(float spd, bool sync_kill_timer) {
    for (const auto& particle : GetAllParticle()) particle->playbackSpeed = spd;
    // The speed is set outright, but the remaining time is divided at each synced call: 2 seconds
    // at speed 2 become 1. Zero or less leaves the timer alone.
    if (sync_kill_timer && spd > 0) m_AutoKillTimer /= spd;
    return this;
}

// Undoes the last scale, then applies the new one.
Ref<EffectBase> EffectBase::SetScale(float scale) {
    // After a scale of 2, asking for 3 gives a factor of 1.5, so a size that began as 10 goes from
    // 20 to 30. A last scale of 0 counts as 1 here, to avoid dividing by it.
    const float factor = scale / (m_Scale == 0 ? 1 : m_Scale);
    for (const auto& particle : GetAllParticle()) {
        particle->size.Scale(factor);
        if (particle->sizePerAxis)
            for (ParticleValue* size : {&particle->sizeX, &particle->sizeY, &particle->sizeZ}) size->Scale(factor);
        particle->speed.Scale(factor);
        particle->gravity *= factor;
        particle->shape.position = particle->shape.position * factor;
        particle->shape.radius *= factor;
        SceneObject& object = particle->Host();
        // The effect's own object is left out, because its position is its place in the world and
        // not part of the look.
        if (&object != &Host()) object.SetPosition(object.Position() * factor);
    }
    m_Scale = scale;
    return this;
}

Ref<EffectBase> EffectBase::SetWidgetDepth(int depth, bool override_depth) {
    for (const auto& particle : GetAllParticle()) {
        // Particles already among the widgets keep their depth unless the caller overrides it, so
        // a second plain call changes nothing for them.
        if (particle->queue == Widget::kPanelQueue && !override_depth) continue;
        particle->queue = Widget::kPanelQueue;
        particle->depth = depth;
    }
    return this;
}

Ref<EffectBase> EffectBase::SetEndCallback(std::function<void(Ref<EffectBase>)> func) {
    m_DestroyCallback = std::move(func);
    return this;
}

// ---------------------------------------------------------------------------------------------------------------------

void SysEffect::Initialize() {
    constexpr const char* kName = "EffectRoot";
    m_RootObj = World::Find(kName);
    // A root that is already there is emptied and used again, so no second one of that name is
    // made.
    if (m_RootObj) {
        for (const Ref<SceneObject>& child : m_RootObj->Children()) child->DestroyNow();
        return;
    }
    m_RootObj = SceneObject::New(kName);
    m_RootObj->SetScale(View::kWorldPerUnit);
    m_RootObj->Keep();
}

bool SysEffect::LoadResource(EFFECT_NO no) {
    const int number = static_cast<int>(no);
    // Only negative numbers are refused here. Numbers above the named ones must pass, for EffectOf
    // gives such numbers to looks that belong to one user.
    if (number < 0) return false;
    const Ref<SceneObject> found = EffectTemplate(number);
    m_Resources[no] = found;
    return static_cast<bool>(found);
}

Ref<EffectBase> SysEffect::CreateEffect(EFFECT_NO no, float x, float y, float scale, EFFECT_LAYER layer,
                                        bool isWidgetLocal, Ref<SceneObject> target_trans, bool isNotPause) {
    // A failed load leaves a null entry, so the next call for that number tries the load again.
    if (!m_Resources[no] && !LoadResource(no)) return {};
    const Ref<SceneObject> object = Instantiate(m_Resources[no], m_RootObj);
    const Ref<EffectBase> effect = object->GetOrAdd<EffectBase>();
    effect->m_No = no;
    if (isWidgetLocal) {
        x *= View::kWorldPerUnit;
        y *= View::kWorldPerUnit;
    }
    // Only x and y come from the caller; z stays as the copy has it. With a target, the next
    // moveUpdate replaces all three.
    object->SetWorldPosition({x, y, object->WorldPosition().z});
    effect->m_TargetTrans = target_trans;
    if (scale != 1) effect->SetScale(scale);
    if (layer == EFFECT_LAYER::FRONT) object->SetLayer(SceneLayer::TransparentFXFront, true);
    if (layer == EFFECT_LAYER::LAST) object->SetLayer(SceneLayer::TransparentFXLast, true);
    // Effects lie over all panels, each layer over the one before.
    for (const auto& particle : effect->GetAllParticle()) particle->queue = 4000 + 100 * static_cast<int>(layer);
    effect->m_IsNotPause = isNotPause;
    return effect;
}

void SysEffect::DestroyAllEffects(bool isAll) {
    for (const Ref<EffectBase>& effect : m_RootObj->GetAllBelow<EffectBase>(true))
        if (isAll || !effect->m_IsNotPause) effect->Host().Destroy();
}

void SysEffect::SetPause(bool flag) {
    for (const Ref<EffectBase>& effect : m_RootObj->GetAllBelow<EffectBase>()) {
        const Ref<ParticleSystem> particle = effect->GetMainParticle();
        if (effect->m_IsNotPause || !particle) continue;
        if (flag && particle->IsPlaying()) particle->Pause();
        // Only what was paused is resumed, so an effect that had already stopped doesn't start
        // again.
        if (!flag && particle->IsPaused()) particle->Resume();
    }
}

}  // namespace zel
