// What some bosses do besides their attacks: they ail the party, spoil panels, call or strengthen others, or change.
#include "app/services/sound_player.h"
#include "battle/model/enemy.h"
#include "battle/perform/show.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/names/se_name.h"

namespace zel {

namespace {

// Ties boss ids to chains of words that run from left to right and show the skill on the stage.
// Most chains open with Rise, which brings up the boss, then add an effect or a sound and close
// with a Rest that holds back what comes next. Ail, Spoil and Become keep the orders that several
// rows share, so those rows differ just in effect, sound and time. Closures given to now take the
// stage's address and copies of what they need, not `this`, so they do not depend on the words
// object.
struct BossWords : ShowWords {
    using ShowWords::ShowWords;

    void Rise() {
        now([this_stage = &stage] {
            // The boss is looked up when the closure runs. Without a boss or its icon no sprite
            // appears, yet the chain's sounds and rests go on.
            if (const Ptr<Enemy>& boss = Computer().m_ComputeBossExt1; boss && boss->_Icon)
                this_stage->CreateBossFaceupSprite(*boss->_Icon);
        });
    }
    void Ail(int effect, SE_NAME se, float before) {
        frames.clear();
        // A target can suffer several statuses but gets one frame: entries for 1, 1 and 2 leave
        // frames 1 and 2, in the order first met.
        for (const TargetBadStatus& each : step._PlAffectedStatus)
            if (!frames.Contains(each.target)) frames.push_back(each.target);
        Rise(), Cast(effect, se, before), Numbers(), Rest(0.4f);
    }
    void Spoil(SE_NAME se) { Rise(), Sound(se), Reveal(), Rest(0.4f); }
    // The others, or itself; all look as they are now.
    void Show(const List<Ptr<Enemy>>& enemies, int effect) {
        now([this_stage = &stage, enemies, effect] {
            for (const Ptr<Enemy>& em : enemies) {
                if (!em->_Icon) continue;
                // Effect 0 means no effect, just the new look. The list's entries must not be
                // null, as only their icons are checked.
                if (effect) this_stage->CreateEffect(effect, em->_Icon->Host());
                em->_Icon->ApplyEnemyParam();
            }
        });
    }
    void Transform() {
        // Taken once, ahead of the closures, so the effect and the later change of look concern
        // the same enemy. The list always has one entry, which may be null, hence the checks on
        // boss[0].
        const List<Ptr<Enemy>> boss{Computer().m_ComputeBossExt1};
        now([this_stage = &stage, boss] {
            if (boss[0] && boss[0]->_Icon) this_stage->CreateEffect(76, boss[0]->_Icon->Host());
        });
        Rise(), Sound(EM_ATK_FLAME), Rest(1);
        if (boss[0]) Show(boss, 0);
        Rest(0.4f);
    }
    void Become(SE_NAME se = SKILL_REPLACE_INVOKE, int effect = 44) { Rise(), Change(effect, se), Rest(0.4f); }
};

}  // namespace

#define BOSS(...) SHOW_IN(BossWords, __VA_ARGS__)

// The queen's row picks effect and time by her attack type: ATK_DOWN gives 75, anything else 74,
// with the same sound. Asura's row transforms just when the step's flag is set.
BOSS((BOSS_EXT1_POISON), Ail(89, EM_ATK_POISON, pfm.EffTime_Poison))
BOSS((BOSS_EXT1_ELECTRIC), Ail(41, EM_ATK_ELECTRIC, pfm.EffTime_Electric))
BOSS((BOSS_EXT1_CONFUSE), Ail(39, EM_ATK_CONFUSE, pfm.EffTime_Confuse))
BOSS((BOSS_EXT1_DARKNESS), Ail(40, EM_ATK_DARKNESS, pfm.EffTime_Darkness))
BOSS((BOSS_EXT1_QUEEN), step._BossExt1_QueenAttackType == BTL_PL_STATUS::ATK_DOWN
                            ? Ail(75, EM_ATK_DARKNESS, pfm.EffTime_AtkDown)
                            : Ail(74, EM_ATK_DARKNESS, pfm.EffTime_StatusAbnormal))
BOSS((BOSS_EXT1_SILENT), Ail(91, EM_ATK_SILENT, 0.4f), Sound(SE_NAME::SKILL_DISABLE))

BOSS((BOSS_EXT1_ACID, BOSS_EXT1_ATOM, BOSS_EXT1_GLANHART), Spoil(EM_ATK_ACID))
BOSS((BOSS_EXT1_FLAME, BOSS_EXT1_KING, BOSS_EXT1_SLUDGE), Spoil(EM_ATK_FLAME))
BOSS((BOSS_EXT1_FREEZE), Spoil(EM_ATK_FREEZE))

BOSS((BOSS_EXT1_SCREAMER, BOSS_EXT1_TANK, BOSS_EXT1_GURDIAN, BOSS_EXT1_LAZY, BOSS_EXT1_LOVER, BOSS_EXT1_WORMORIGIN_A,
      BOSS_EXT1_PARASITE_SEED_A, BOSS_EXT1_THIEF),
     Become())
BOSS((BOSS_EXT1_WORMORIGIN_B, BOSS_EXT1_PARASITE_SEED_B), Become(BATTLE_GLUTTONY_REPLACE, 877))

BOSS((BOSS_EXT1_GENERAL), Rise(), Show(step._EnhancedEmList, 30), Sound(SKILL_LIMITBREAK_INVOKE), Rest(0.4f))
BOSS((BOSS_EXT1_ASURA), step._IsBossExt1_AsuraChange ? Transform() : Skip())

}  // namespace zel
