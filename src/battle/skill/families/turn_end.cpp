// What agents do by themselves at the very end of a turn, once it was counted, and how their gauges come and go.
#include "battle/model/enemy.h"
#include "battle/skill/effect.h"
#include "data/defs/enums/fighter.h"

namespace zel {

// One of these after the other, until none applies.
const std::vector<TurnEffect> kGauges = {
    EFFECT(KOKU_YASHA_DEACTIVATE, WHOEVER(m._is_koku_yasha_active&& m._is_agitation_gauge == 0),
           TIMES(m._is_koku_yasha_active = false, Step(m._is_agitation_level, std::max(m._koku_yasha_max - 1, 0)),
                 Mend(m, At(skill.KokuYashaLastHealRate, m._is_koku_yasha_level), 0))),
    EFFECT(AGLITTER_ACTIVATE, WHOEVER(!m._is_aglitter_active && m._is_passive_koga && m.IsAglitterGaugeMax()),
           TIMES(m._is_aglitter_active = true, m._trance_color = SKILL_TRANCE_COLOR::RED,
                 Step(m._is_aglitter_step, At(skill.AglitterStepMax, m._aparazita_level)), Tell(m))),
    EFFECT(AGLITTER_DEACTIVATE, WHOEVER(m._is_aglitter_active&& m._is_aglitter_gauge == 0),
           TIMES(m._is_aglitter_active = false, Tell(m))),
    EFFECT(SAEBA_ACTIVATE, WHOEVER(!m._is_saeba_active && m._is_passive_ayame_a_1 && m.IsSaebaGaugeMax()),
           TIMES(m._is_saeba_active = true, m._trance_color = SKILL_TRANCE_COLOR::BLUE,
                 Step(m._is_saeba_step, At(skill2.SaebaStepMax, m._ayame_series_a_level)), Tell(m)),
           Greet(EM(if (!em.IsIhaku()) em.SetIhaku(battle.IhakuTurnNum + computer.m_IsTurnEnding)))),
    EFFECT(SAEBA_DEACTIVATE, WHOEVER(m._is_saeba_active&& m._is_saeba_gauge == 0),
           TIMES(m._is_saeba_active = false, Tell(m))),
};

// Before the statuses of enemies are felt.
const std::vector<TurnEffect> kStandUp = {
    EFFECT(FUKUTSU, WHOEVER(m._hp == 0 && m.IsFukutsu()), TIMES(m.ApplyFukutsu(), Tell(m)))};

// A level that rises every few turns.
#define RISES(show, turns, need, level, passive) \
    EFFECT(show, TOGETHER_DUE(turns, need, (m.passive) && m.level < 10), TIMES(Grow(m, m.level, 10)))

// Several conditions here also count. The tests of _is_tenkaku_rest_turn, _is_zankyo_rest_turn and
// _is_reikokuhen_rest_turn lower the counter themselves, so each evaluation uses up one turn, and
// the && before them keeps the counter still while the member lacks the passive or has nothing to
// fade. With _is_tenkaku at 4 and one rest turn left, the decrement gives 0, which is below 1, so
// _is_tenkaku becomes 3 and the wait starts again from TenkakuDecrementTurnNum. _is_reikokuhen
// grows the other way and stops counting once it is 3. Whatever moves a decrement must keep it
// last in its condition.
const std::vector<TurnEffect> kTurnEnd = {
    EFFECT(DRONE_LAUNCH_EFFECT, WHOEVER(m.IsDroneLaunch()), seen = enemies.IsExistEnemy()),
    EFFECT(KANSEI_EFFECT, WHOEVER(m.IsKansei()), Greet(EM(em.SetShort(skill.KanseiShortTurnNum)))),
    EFFECT(SHIKAIHUKUNEM_EFFECT, WHOEVER(m.IsShikaihukunem()), Greet(EM(em.SetEnten(battle.EntenShotTurnNum)))),
    EFFECT(
        SHOKI_EFFECT, LAST(m.IsVacationA()),
        Linger(&Enemy::IsShoki, &Enemy::SetShoki, At(skill.ShokiApplyRate, pl._surely_one_level) + pl.IsAtsuidesune(),
               At(skill.ShokiArmsAtkRate, pl._surely_one_level), battle.ShokiShotTurnNum + 1 + pl.IsAtsuidesune(),
               pl._is_vacation_a)),
    RISES(DARKSHINELAW_EFFECT, _darkshinelaw_rest_turn, skill.DarkshinelawTurnNum, _is_darkshinelaw_level,
          _is_passive_eariy_dawn),
    EFFECT(SILENCE_CHAIN_EFFECT, WHOEVER(m.IsSilenceChain()), Greet(EM(em.SetShort(skill.KanseiShortTurnNum)))),
    RISES(SHAKUWANNOHIBIKI_EFFECT, _shakuwannohibiki_rest_turn, skill.DarkshinelawTurnNum, _is_shakuwannohibiki_level,
          _is_passive_agart_legion),
    EFFECT(KENBAKU_EFFECT, LAST(m.IsSeraphicA()),
           Linger(&Enemy::IsKenbaku, &Enemy::SetKenbaku, At(skill.KenbakuApplyRate, pl._kerbala_series_a_level),
                  At(skill.KenbakuArmsAtkRate, pl._kerbala_series_a_level), battle.KenbakuShotTurnNum,
                  pl._is_seraphic_a, pl.IsAtsuidesune())),
    RISES(DOUEN_EFFECT, _douen_rest_turn, skill.DouenTurnNum, _is_douen_level, _is_passive_plum_a_1),
    UNSEEN(WHOEVER(m._is_passive_celery_a_1 && !m.IsTenganC() && m._is_tenkaku > 0 && --m._is_tenkaku_rest_turn < 1),
           TIMES(--m._is_tenkaku, m._is_tenkaku_rest_turn = skill2.TenkakuDecrementTurnNum)),
    // Echoes fade, too.
    UNSEEN(WHOEVER(m._is_zankyo > 0 && m._is_passive_crocus_a_1 && --m._is_zankyo_rest_turn < 1),
           TIMES(--m._is_zankyo, m._is_zankyo_rest_turn = skill.ZankyoDecrementTurnNum,
                 m._is_zankyo_empty = m._is_zankyo == 0)),
    EFFECT(DOUKANNORASETSUKA_EFFECT, WHOEVER(m.IsDoukannorasetsuka()),
           Greet(EM(em.SetBind3(skill2.DoukannorasetsukaBindTurnNum)))),
    EFFECT(MANJUU_A_EFFECT, LAST(m.IsManjuuA()),
           Linger(&Enemy::IsGekikara, &Enemy::SetGekikara,
                  At(skill2.GekikaraApplyRate, pl._lily_series_a_level) + pl.IsMorimorispice(),
                  At(skill2.GekikaraArmsAtkRate, pl._lily_series_a_level),
                  battle.GekikaraShotTurnNum + pl.IsMorimorispice(), pl._is_manjuu_a)),
    EFFECT(REIKOKUHEN_ADD,
           WHOEVER(m._is_passive_tsukiyona_a_1&& m._is_reikokuhen <= 2 && --m._is_reikokuhen_rest_turn <= 0),
           TIMES(++m._is_reikokuhen,
                 m._is_reikokuhen_rest_turn = At(skill2.ReikokuhenIncrementTurnNum, m._tsukiyona_series_a_level),
                 Tell(m))),
    RISES(YASHA_SOU_EFFECT, _yasha_sou_rest_turn, skill.YashaSouTurnNum, _is_yasha_sou_level, _is_passive_kokuenju),
    UNSEEN(ALWAYS, KeepFields(), Moon()),
    EFFECT(WHITEGRAVE_EFFECT, WHOEVER(m.IsWhitegrave()),
           Greet(EM(UniUtil::CheckRate(50) ? em.SetHyosa(battle.HyogaEntenShotTurnNum)
                                           : em.SetHyoga(battle.HyogaEntenShotTurnNum)))),
};

}  // namespace zel
