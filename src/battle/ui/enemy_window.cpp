/*
 * Fills the window that describes one enemy. Opening it first settles the name and description,
 * then copies hit points, attack and turns from the enemy's record, and sets the type marks, the
 * parasite's animation and the list of conditions. WordsOf needs no window: it tries the texts of
 * the skin first and falls back on the row that RowOf picks. All is written once, on opening, and
 * nothing here refreshes it while the window is up.
 */
#include "battle/ui/enemy_window.h"

#include "app/util/numbers.h"
#include "battle/model/enemy.h"
#include "battle/records/enemy_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/enemies.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleEnemyWindow, Face, Color_Type, Attribute, Parasite, Beats, BeatenBy, Label_Title, Label_Desc, Label_Hp,
       Label_Attack, Label_Turns, Label_States, Life)

// Where it is described: the ordinary ones by rank or kind, those of events by rank or by whom they play, and parasites
// by their host.
static const UIEnemyParam& RowOf(const EnemyParam& em) {
    const UICmnParam& texts = *Params::UICmn();
    // Ranks count from 1 and rows from 0: rank 3 reads row 2, while rank 0 or less is raised to 1
    // and reads row 0.
    const auto rank = static_cast<std::size_t>(std::max(static_cast<int>(em._rank), 1) - 1);
    const auto dressed = [&]() -> const UIEnemyParam& {
        return texts.EmGenericBossParamTbl[EnemyDef::GetGenericBossId(em._id)];
    };
    if (em._id == ENEMY_ID::NORMAL_MU) return texts.EmNormalMuRankParamTbl[rank];
    // Rank matters only for the normal type; any other type is itself the row number.
    if (em._id == ENEMY_ID::NORMAL)
        return em._enemy_type == ENEMY_TYPE::NORMAL
                   ? texts.EmNormalRankParamTbl[rank]
                   : texts.EmHighTypeParamTbl[static_cast<std::size_t>(em._enemy_type)];
    if (em._id == ENEMY_ID::GENERIC) return texts.EmGenericParamTbl[rank];
    if (EnemyDef::IsEventEnemy(em._id)) return dressed();
    if (EnemyDef::IsPricilla(em._id)) return EnemyDef::GetEnemyParam(em.GetEnemyId());
    // A generic enemy shares the boss texts only if its id has a place among them; a negative
    // place is no index, so it then falls back on its own row.
    return em._generic_en_id != ENEMY_ID{} && EnemyDef::GetGenericBossId(em._id) >= 0 ? dressed()
                                                                                      : EnemyDef::GetEnemyParam(em._id);
}

EnemyWords WordsOf(const EnemyParam& em, ENEMY_SKIN skin) {
    // Without a row for this id, type and rank the skin changes nothing, and the ordinary words
    // below are used.
    if (skin != ENEMY_SKIN::NORMAL)
        if (const EmParamSkin_TblRow* dress = EnemyDef::GetEnemySkinParam(skin, em._id, em._enemy_type, em._rank))
            return {dress->_name, dress->_desc};
    const UIEnemyParam& row = RowOf(em);
    return {row._name, row._desc};
}

void BattleEnemyWindow::OnOpen(const EnemyParam& em, const Sprite& face, SP_ATTR stage, ENEMY_SKIN skin) {
    const EnemyWords words = WordsOf(em, skin);
    Label_Title->text = words.name;
    Label_Desc->text = words.desc;
    Face->Set(face.atlas, face.sprite);
    // Durability is added only above zero: 300 of 500 with 20 reads "300/500(20)", without any
    // "300/500".
    Label_Hp->text =
        fmt::format("{}/{}", em._hp, em._hp_max) + (em._durability > 0 ? fmt::format("({})", em._durability) : "");
    Life->value = UniUtil::Share(em._hp, em._hp_max);
    Label_Attack->text = std::to_string(em._atk);
    Label_Turns->text = std::to_string(std::max(em._rest_atk_turn, 0));

    // Who has the better of whom is what a player wants to know first.
    const auto mark = [](Sprite& sprite, AGENT_TYPE type) {
        sprite.Host().SetActive(type != AGENT_TYPE::NONE);
        sprite.Set(TypeSprite(type));
    };
    mark(*Color_Type, em._type);
    mark(*Beats, BattleDef::GetDisadvantageType(em._type));
    mark(*BeatenBy, BattleDef::GetAdvantageType(em._type));
    // This mark comes from the caller's stage, not from the enemy. The sprite's name ends in the
    // enum's number, so renumbering SP_ATTR would pick other pictures.
    Attribute->Host().SetActive(stage != SP_ATTR::NONE);
    Attribute->Set(fmt::format("agentkind_{}", static_cast<int>(stage)));
    const bool parasite = EnemyDef::IsPricilla(em._id) && em._generic_en_id != ENEMY_ID{};
    Parasite->Host().SetActive(parasite);
    if (parasite) {
        // The letter is the distance from P_NOCTUR: that id gives 'a', the one two places on gives
        // 'c' and so "pricilla_icon_c_". The ids must therefore stay in the order of the pictures.
        const int which = static_cast<int>(em._id) - static_cast<int>(ENEMY_ID::P_NOCTUR);
        Parasite->prefix = fmt::format("pricilla_icon_{}_", static_cast<char>('a' + which));
        Parasite->Get<Sprite>()->Set(Parasite->prefix + "01");
        Parasite->Play();
    }

    std::string states;
    const auto tell = [&](int turns, ENEMY_CONDITION condition) {
        // MAX_NUM names no condition and must not reach the table as an index.
        if (turns <= 0 || condition == ENEMY_CONDITION::MAX_NUM) return;
        states += fmt::format("{}{}", states.empty() ? "" : "、",
                              Params::UICmn()->EnemyConditionParamTb[static_cast<std::size_t>(condition)]._name);
    };
// The included list expands this once for each status it holds, so its order is also the order of
// the names shown.
#define ENEMY_STATUS(field, Name, Question, condition, ...) tell(em.field, ENEMY_CONDITION::condition);
#include "battle/records/enemy_statuses.inc"
    Label_States->text = states;
}

}  // namespace zel
