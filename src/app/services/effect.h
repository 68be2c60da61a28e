// Particle effects by number.
#pragma once

#include "app/frame/behaviour.h"
#include "data/defs/names/effect_names.h"
#include "engine/motion/particles.h"
#include "engine/object/service.h"

namespace zel {

// On the top object of every effect: follows a target, ends by itself, and is adjusted in a chain:
//   Sys::Effect()->CreateEffect(Effect(88), x, y)->SetPlaySpeed(2)->SetEndCallback(…);
class EffectBase : public AppBehaviour {
    COMPONENT(EffectBase, AppBehaviour)
    EFFECT_NO m_No{};
    float m_AutoKillTimer = 2;
    bool m_IsNotAutoKill = false;
    Ref<ParticleSystem> m_RootParticleSystem;

    Ref<SceneObject> m_TargetTrans;
    std::function<void(Ref<EffectBase>)> m_DestroyCallback;  // at its natural end only

    Ref<EffectBase> SetPlaySpeed(float spd, bool sync_kill_timer = false);
    Ref<EffectBase> SetScale(float scale);
    // Among the widgets instead of over them all.
    Ref<EffectBase> SetWidgetDepth(int depth, bool override_depth = false);
    Ref<EffectBase> SetEndCallback(std::function<void(Ref<EffectBase>)> func);

    const std::vector<Ref<ParticleSystem>>& GetAllParticle();
    // The one that stands for the whole effect.
    Ref<ParticleSystem> GetMainParticle() const;

  protected:
    void moveUpdate() override;
    virtual void followTarget();
    void OnDestroy() override { m_DestroyCallback = nullptr; }

  private:
    float m_Scale = 1;
    std::vector<Ref<ParticleSystem>> m_Cache_AllParticle;
};

class SysEffect : public Singleton<SysEffect>, public Pausable {
    COMPONENT(SysEffect, Singleton<SysEffect>)

    // Null when there is no such effect: callers go on without it.
    Ref<EffectBase> CreateEffect(EFFECT_NO no, float x, float y, float scale = 1,
                                 EFFECT_LAYER layer = EFFECT_LAYER::NORMAL, bool isWidgetLocal = false,
                                 Ref<SceneObject> target_trans = {}, bool isNotPause = false);
    void DestroyAllEffects(bool isAll);
    void SetPause(bool flag) override;

    bool LoadResource(EFFECT_NO no);
    void UnloadResources() { m_Resources.clear(); }

    Ref<SceneObject> RootObj() const { return m_RootObj; }

  protected:
    void Initialize() override;

  private:
    Ref<SceneObject> m_RootObj;
    std::unordered_map<EFFECT_NO, Ref<SceneObject>> m_Resources;
};

SERVICE(Effect)

}  // namespace zel
