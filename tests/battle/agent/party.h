// A battle that is nothing but its hub and a party, for tests of what agents can do.
#pragma once

#include "../../engine/net/player_folder.h"
#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/params.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"
#include "data/player/data_store.h"
#include "engine/object/random.h"
#include "engine/object/world.h"
#include "net/connection/sys_net.h"

namespace zel {

// Each test gets a new battle hub and its own copies of the three parameter sets, while services
// and shipped parameters are made once and shared. A derived fixture may call Join from its member
// initialisers, because this constructor has run by then.
class PartyTest : public PlayerFolderTest {
  protected:
    PartyTest() {
        if (!Sys::DataStore()) SetUpServices();
        SceneObject::New("Battle")->Add<SysBattle>();
        // Params points at copies, so what a test changes is seen by the battle code but not by
        // the next test.
        Params::s_Battle = m_Battle = Make<BattleCmnParam>(*m_Shipped.battle);
        Params::s_Skill = m_Skill = Make<AgentSkillParams>(*m_Shipped.skill);
        Params::s_Skill2 = m_Skill2 = Make<AgentSkillParams2>(*m_Shipped.skill2);
        Random::Seed(7);
    }
    ~PartyTest() override {
        // The data store outlives the test, so remote parameters set by one test would otherwise
        // still hold in the next.
        Sys::DataStore()->m_RemoteParam.Clear();
        Sys::Battle()->Host().Destroy();
        // Runs a frame of no length after Destroy, before another test adds its own hub.
        World::Frame(0);
    }
    static void SetUpServices() {  // once for all tests, as they take a while
        Params::LoadAtStart();
        Params::LoadFromPacks();
        // Has to come after both loads and before the constructor replaces the pointers in Params,
        // or the copies would be made from the wrong objects.
        m_Shipped = {Params::Battle(), Params::Skill(), Params::Skill2()};
        const Ref<SceneObject> services = SceneObject::New("Services");
        services->Add<SysApp>();
        services->Add<SysLocalStorage>();
        services->Add<SysNet>()->ServerUrl = "http://127.0.0.1:9/";  // nobody is there
        services->Add<SysDataStore>();
    }
    static void TearDownTestSuite() { World::Clear(); }

    // One more that stands beside the others.
    static PlayerParam& Join() {
        const Ptr<PlayerParam> pl = Make<PlayerParam>();
        pl->_hp = pl->_hp_max = pl->_base_hp_max = 1000;
        // Rates that multiply start at 1 and those that cut start at 0, so a result differs from
        // the neutral one only by what the test sets.
        pl->_durability = pl->_durability_max = 100;
        pl->_arms_def_mul_rate = pl->_attr_def_dmg_mul_rate = 1;
        // Taken before the push, so the id equals the agent's index in the list.
        pl->_set_id = Setting().m_MemberPlParams.Count();
        for (List<float>* rates :
             {&pl->_arms_nml_type_def_mul_rate, &pl->_arms_boss_type_def_mul_rate,
              &pl->_arms_big_boss_type_def_mul_rate, &pl->_big_type_def_mul_rate, &pl->_big_boss_big_type_def_mul_rate,
              &pl->_attr_type_def_dmg_mul_rate, &pl->_attr_individual_def_dmg_mul_rate})
            rates->assign(8, 1);
        for (List<float>* rates : {&pl->_armor_dmgcut_type_mul_rate, &pl->_big_type_armor_dmgcut_mul_rate,
                                   &pl->_big_boss_big_type_armor_dmgcut_mul_rate})
            rates->assign(8, 0);
        pl->_big_boss_adv_type.assign(8, false);
        pl->_attack_params.resize(1);
        pl->_attack_params[0]._attack = 100;
        pl->_attack_params[0]._attack_mul_rate = 1;
        // The list shares ownership, which keeps the returned reference valid while the battle
        // setting holds the agent.
        Setting().m_MemberPlParams.push_back(pl);
        return *pl;
    }
    static BattleSetting& Setting() { return Sys::Battle()->Setting(); }

    Ptr<BattleCmnParam> m_Battle;  // the numbers in force, for tests to change
    Ptr<AgentSkillParams> m_Skill;
    Ptr<AgentSkillParams2> m_Skill2;

  private:
    static inline struct {
        Ptr<const BattleCmnParam> battle;
        Ptr<const AgentSkillParams> skill;
        Ptr<const AgentSkillParams2> skill2;
    } m_Shipped;
};

}  // namespace zel
