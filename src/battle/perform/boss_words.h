// Words for shows about the big boss, beside those of show.h.
//
//   SHOW_IN(BossWords, (BIG_BOSS_SKILL_KONEN), Opening(629, BATTLE_KONEN, 2), Ills(), Marked(EM_ATK_FLAME))
#pragma once

#include "battle/model/enemy_manager.h"
#include "battle/perform/show.h"
#include "data/defs/names/agent_states.h"

namespace zel {

enum class SE_NAME : int;

class Enemy;
class Sound;

// Where it is; what shows at it shows at the stage as long as nobody sees it.
SceneObject& PlaceOfBoss(const BattleShows& stage);

// What the last step did to it, unless that was shown: a number, its shield, its life.
void ShowBossWound(BattleShows& stage);

struct BossWords : ShowWords {
    using ShowWords::ShowWords;
    using Words = std::initializer_list<BTL_PL_STATUS_APPEAR_SPRITE>;
    enum WHEN { IF_IT_HAS_ONE, ALWAYS };

    // ---- It strikes -------------------------------------------------------------------------------------------------

    void AtBoss(int effect, float scale = 1);
    void Opening(int effect, SE_NAME se, float wait, float scale = 1, float delay = 0) {
        AtBoss(effect, scale), Sound(se, delay), Rest(wait), Blows();
    }
    void Blows();    // what its skill does to the agents
    void Again();    // … and those who are struck a second time
    void Refresh();  // some have lost what their skills gave them
    // What they suffer from now: together with what was shown last, or by itself and `after` seconds to see it.
    void Ills(float after = 0);

    // ---- What it makes of itself ------------------------------------------------------------------------------------

    void Become(Words words);
    void Renew();  // its barrier has another colour now
    void Shield(WHEN when = IF_IT_HAS_ONE);
    void Dream();  // the mood that it has fallen into
    void Order();  // to the others

    // ---- The board --------------------------------------------------------------------------------------------------

    void Marked(SE_NAME se) { Turned(0, se); }
    void Spoil(SE_NAME se = SKILL_REPLACE_INVOKE) { Turned(44, se); }
    void Devour() { Turned(877, BATTLE_GLUTTONY_REPLACE); }
    void Lay(MAP status, SE_NAME se = DEADVOICE) { Laid(status, 247, se); }

    void CallLast();  // the enemies whom it has called come when all else was seen
    void Close();     // … and time to see what has become of the board

    // ---- Its turns --------------------------------------------------------------------------------------------------

    void Shots();   // of the agents, one after the other
    void Wound();   // see ShowBossWound
    void Attack();  // as each agent takes it
    void Left();    // what its attack leaves behind
    void Answer();  // to a blow
    void Vanish();
    void Fall();

  protected:
    void panel(void (*call)(BattleUIBossStatus&));
    const Ptr<Enemy>& boss() const { return act._EmManager->m_BigBoss; }
    IconList m_Called;
};

}  // namespace zel
