// What the battle's screen explains when the player asks: the agents and what they can do, enemies, panels, the place.
#include <set>

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/board/areas.h"
#include "battle/board/picture.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/ui/enemy_window.h"
#include "battle/ui/help.h"
#include "battle/ui/result.h"
#include "battle/ui/screen.h"
#include "battle/ui/status_words.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "ui/common/help_dialog.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/widgets/skill_icon.h"

namespace zel {

namespace {

// Uses the value of an enum as the row, without a range check of its own. The table needs a row
// for each value that is passed, in the order of the enum.
template <class Table, class E>
const auto& RowOf(const Table& table, E value) {
    return table[static_cast<std::size_t>(value)];
}
// The note is put straight after the name, for example the turns a skill needs. If the atlas or
// the sprite in it can't be found, the entry names skill_EX instead, but keeps the atlas as it was
// found.
HelpEntry EntryOf(SKILL_ID skill, const std::string& note) {
    const UISkillParam look = SkillDef::GetSkillParam(skill, false);
    const Ptr<Atlas> atlas = Atlas::Find(SkillDef::GetSkillAtlas(look._iconAtlas));
    const bool drawn = atlas && atlas->GetSprite(look._iconSpriteName);
    return {SkillDef::GetSkillName(skill) + note, SkillDef::GetDescription(skill, 0), atlas,
            drawn ? look._iconSpriteName : "skill_EX"};
}
// Traits of agents and of cats share this. The caller chooses the picture, and it is not checked
// here as that of a skill is.
HelpEntry EntryOf(const ArmsSkillParam& trait, Ptr<Atlas> atlas, const std::string& sprite) {
    return {trait._skill_name, ArmsDef::GetArmsPassiveSkillDesc(trait._skill_id), std::move(atlas), sprite};
}

// The order of the tests matters: a sample is answered first, even if it is marked as a helper
// too. The player's own agent comes from the unlock data, and a helper's record is made afresh
// from what the battle's setting knows about it. AgentHelp checks the result for null before it
// reads the equipment.
Ptr<AgentUnlockParam> RecordOf(const PlayerParam& pl) {
    if (pl._is_sample) return AgentDef::GetSampleStatus(pl._agent_id);
    if (!pl._is_helper) return CurrentPlayer().m_AgentUnlockData.GetParam(pl._agent_id);
    const auto lent = Make<AgentUnlockParam>();
    lent->SetOnlineAgentStatus(Sys::Battle()->Setting().m_Helper);
    return lent;
}

// Lists the agent with its current values, then its skills, the EX skill, the passive skills and
// last the equipment. The entries are copies of the values at this moment and don't follow the
// battle.
std::vector<HelpEntry> AgentHelp(const PlayerParam& pl) {
    std::vector<HelpEntry> entries{{AgentDef::GetName(pl._agent_id),
                                    fmt::format("Lv{}　攻撃 {}\nHP {}/{}　シールド {}/{}", pl._lv, pl.GetSummaryAtk(),
                                                pl.GetSumHP(), pl.GetSumHPMax(), pl.GetSumDUR(), pl.GetSumDURMax()),
                                    Atlas::Find("Faces"), FaceSprite(pl._agent_id)}};
    // _skill_num says how many places are filled, and the skills and their turns are read at the
    // same index. A skill that needs 3 turns gets （3ターン） after its name.
    for (std::size_t i = 0; i < static_cast<std::size_t>(pl._skill_num); ++i)
        entries.push_back(EntryOf(SKILL_ID{pl._skills[i]}, fmt::format("（{}ターン）", pl._skill_require_turns[i])));
    // A party shares one EX skill, so the agent's own is shown only outside the tag mode.
    const bool party = Sys::Battle()->Setting().IsBattleModeTag();
    entries.push_back(
        EntryOf(party ? BattleDef::GetTagExSkill() : AgentDef::GetExSkill(pl._agent_id), "（エナジー満タン）"));
    // The level decides which passive skills are returned; empty places among them are skipped.
    for (const ArmsSkillParam& trait : AgentDef::GetPassiveSkill(pl._agent_id, pl._lv))
        if (trait) entries.push_back(EntryOf(trait, Atlas::Find(kPassiveSkills), PassiveSkillSprite(trait._skill_id)));
    // What it wears.
    constexpr int kSlots = 3;
    // Fetched once before the loops, since a helper's record is built anew on each call. Without a
    // record the equipment is left out and the rest is still shown.
    const Ptr<AgentUnlockParam> record = RecordOf(pl);
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK, ARMS_KIND::RING})
        for (int i = 0; record && i < kSlots; ++i)
            if (const Ptr<ArmsInventory> thing = record->_equip.GetItem(kind, i)) {
                // The attack is the sum of two fields: 30 in _attack and 5 in _base_attack are
                // shown as +35.
                const AgentBaseParam& gives = thing->GetStatus();
                // A ring is listed without a level, the other kinds with theirs.
                const std::string level = kind == ARMS_KIND::RING ? "" : fmt::format(" Lv{}", thing->_lv);
                entries.push_back({thing->GetInfo()._name + level,
                                   fmt::format("HP +{}　シールド +{}　攻撃 +{}", gives._hp, gives._durability,
                                               gives._attack + gives._base_attack),
                                   Atlas::Find("Items"), std::to_string(thing->_item_id)});
            }
    return entries;
}

// These words are fixed and hold no current values; the numbers of an agent are in AgentHelp. The
// first three pictures come from the board's atlas, while food is found among the items.
std::vector<HelpEntry> GaugeHelp() {
    const Ptr<Atlas> board = Atlas::Find("Board");
    return {{"HP", "なくなると、立っていられない。ハートのパネルで回復する。", board, "heart_on"},
            {"シールド", "敵の攻撃を先に受けとめる。こわれたら、リペアのパネルで直す。", board, "clover_on"},
            {"エナジー", "エナジーのパネルでたまる。いっぱいになると、とっておきの灯が使える。", board, "diamond_on"},
            {"おなか", "戦うと、減っていく。0になると、ターンの終わりにHPが減る。", Atlas::Find("Items"), "rice_ball"}};
}

std::vector<HelpEntry> CatHelp(const BattleSetting& setting) {
    std::vector<HelpEntry> entries;
    // A number of 0 means that no cat is there. Entries are made for skills, not for cats, so a
    // cat with two skills appears twice with the same picture.
    for (const auto& [cat, level] :
         {std::pair(setting.m_CampCat1, setting.m_CampCatLv1), std::pair(setting.m_CampCat2, setting.m_CampCatLv2)})
        if (cat > 0)
            for (const ArmsSkillParam& skill : CampCatDef::GetSkills(cat, level))
                if (skill) entries.push_back(EntryOf(skill, Atlas::Find("Cats"), CatSprite(cat)));
    return entries;
}

// Gives a line for each mission and, if there are any, one for what completing them all brings.
std::vector<HelpEntry> MissionHelp(BattleSetting& setting) {
    std::vector<HelpEntry> entries;
    const auto& missions = setting.GetStageData().m_ChallengeMissionList;
    const List<bool>& current = setting.m_ChallengeMissionCurrent;
    for (std::size_t i = 0; i < missions.size(); ++i) {
        // The list of results may be shorter than that of the missions; what it lacks counts as
        // not done.
        const bool done = i < current.size() && current[i];
        // Empty places are skipped only after the index has been used, so missions and results
        // stay in step.
        if (!missions[i]) continue;
        // What must not happen is lost as soon as it has.
        const bool lost =
            EnumText(missions[i]->_kind).starts_with("NO_") && !IsClear(*missions[i], setting.m_ActualParam, true);
        // Done is tested before lost, so a mission with a result of true reads 達成 whatever the
        // second check says.
        entries.push_back({missions[i]->GetDescription(),
                           done   ? "達成"
                           : lost ? "失敗"
                                  : "まだ",
                           Atlas::Find("Common"), done ? "star" : "star_off"});
    }
    // Without missions there is nothing to complete, so the reward isn't mentioned either.
    if (entries.empty()) return entries;
    const QuestIncentiveData prize =
        setting.GetStageData().GetMasterClearReward(setting.m_IsExMode, setting.m_IsEx2Mode);
    // An empty list contains no false, and without the first test it would pass for all missions
    // done.
    const bool all = !current.empty() && !current.Contains(false);
    const bool skips = QuestDef::IsQuestSkip(setting.GetStageData());
    std::string gains = prize.m_Kind == INCENTIVE_KIND::NONE ? "" : RewardText(prize);
    // The comma is needed only after a prize. A prize and the skip make one sentence of two parts,
    // the skip alone stands without a comma, and with neither the text stays empty and no entry is
    // added.
    if (skips) gains += gains.empty() ? "スキップできるようになる" : "、スキップできるようになる";
    const bool item = prize.m_Kind == INCENTIVE_KIND::ITEM;
    // An item is drawn by its number from the items' atlas. Of the rest, gold has its own picture
    // and all others get the gem, also when skipping is the only gain.
    if (!gains.empty())
        entries.push_back({all ? "コンプリート！" : "コンプリートすると", gains, Atlas::Find(item ? "Items" : "Common"),
                           item                                   ? std::to_string(prize.m_Data)
                           : prize.m_Kind == INCENTIVE_KIND::GOLD ? "gold"
                                                                  : "gem"});
    return entries;
}

// "A while" is as many turns as the number at the icon.
std::string WithTurns(std::string text, int turns) {
    constexpr std::string_view kWhile = "しばらく";
    // With no turns to tell, the search is skipped and the text comes back unchanged. Only the
    // first しばらく is replaced.
    const std::size_t at = turns > 0 ? text.find(kWhile) : std::string::npos;
    if (at == std::string::npos) return text;
    // Positions and sizes count bytes, not characters, which is fine because the whole word is cut
    // out. This view points into the text, so it has to be read before the replacement below
    // changes it.
    const std::string_view rest = std::string_view(text).substr(at + kWhile.size());
    const bool goes_on = rest.starts_with("の") || rest.starts_with("は") || rest.starts_with("、");
    // A comma follows unless the sentence goes straight on. With 3 turns, しばらく動けない becomes
    // あと3ターン、動けない, while しばらくの間 becomes あと3ターンの間.
    return text.replace(at, kWhile.size(), fmt::format("あと{}ターン{}", turns, goes_on ? "" : "、"));
}

std::vector<HelpEntry> StateHelp(const BattleUIStatus& status) {
    std::map<BTL_PL_STATUS_ICON, int> icons;  // and how long they last, with whom they last longest
    // A state that several members have is told once, with the longest time: 2 turns for one and 4
    // for another give 4. A new icon starts at 0 in the map, so the result isn't below that.
    for (const Ref<BattleUIStatusPlayer>& frame : status.PlStatusFrames())
        for (const BTL_PL_STATUS_ICON icon : frame->DispStatusIcons())
            icons[icon] = std::max(icons[icon], frame->TurnsLeft(icon));
    std::vector<HelpEntry> entries;
    for (const auto& [icon, turns] : icons) {
        const UIPlayerConditionParam& state = RowOf(Params::UICmn()->PlayerConditionParamTb, icon);
        const Color good{0.2f, 0.85f, 0.5f, 1}, bad{1, 0.5f, 0, 1};
        const StatusWords words{WordsOf(icon).name, WithTurns(WordsOf(icon).text, turns)};
        // Several steps of one power are told once.
        const auto same = [&](const HelpEntry& told) { return told.name == words.name && told.text == words.text; };
        // The words are compared after the turns have been put in. Two steps of a power with the
        // same text merge, and the first in the order of the enum gives the picture; if they last
        // 2 and 3 turns and the text says so, both are listed.
        if (std::ranges::any_of(entries, same)) continue;
        entries.push_back(
            {words.name, words.text, Atlas::Find("States"), state._icon_name, state._is_useful ? good : bad});
    }
    return entries;
}

// Collects what acts on the whole stage: its terrain, its special surroundings, the gardens of the
// members, and the powers and barriers of a big boss. Each is told only if it is there, so the
// list can be empty.
std::vector<HelpEntry> PlaceHelp(const BattleSetting& setting) {
    const BattleRules& rules = *Sys::Battle()->m_Computer;
    const UICmnParam& texts = *Params::UICmn();
    std::vector<HelpEntry> entries;
    const auto tell = [&](const auto& row) {
        entries.push_back({row._name, row._desc, Atlas::Find("States"), row._icon_name});
    };
    if (rules.m_StageTerrain != STAGE_TERRAIN::NONE) tell(RowOf(texts.TerrainConditionParamTbl, rules.m_StageTerrain));
    for (const STAGE_SP_ENV env : rules.m_StageSpEnvList) tell(RowOf(texts.StageSpEnvParamTbl, env));
    // Takes the question to put to the members as a pointer to a method. One living member who
    // says yes is enough, and a garden whose only owner has fallen is not told.
    const auto grows = [&](bool (PlayerParam::*garden)() const) {
        return std::ranges::any_of(setting.m_MemberPlParams, [&](const Ptr<PlayerParam>& member) {
            return !member->IsDie() && (*member.*garden)();
        });
    };
    if (grows(&PlayerParam::IsPhalaenopsis))
        tell(RowOf(texts.SubTerrainConditionParamTbl, STAGE_SUB_TERRAIN::PHALAENOPSIS));
    if (grows(&PlayerParam::IsLunaflarenopsis)) {
        tell(RowOf(texts.SubTerrainConditionParamTbl, STAGE_SUB_TERRAIN::LUNAFLARENOPSIS));
        // Changes the entry that tell has just added, so it must follow directly. At level 2 the
        // name ends in （月の光 2/3）.
        entries.back().name += fmt::format("（月の光 {}/3）", setting.StageTerrainLunaflarenopsisLevel());
    }
    if (const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss) {
        const EnemyParam& em = boss->Param();
        for (const BIG_BOSS_SP_STATE power : em._big_boss_sp_states) tell(RowOf(texts.TeamRaptureSpParamTbl, power));
        // The barriers are told only for a boss that changes them. The row is not that of the
        // boss's type but of the attribute which GetDisAdvSpAttr returns for it.
        if (em._is_barrier_change)
            for (const BIG_BOSS_TYPE type : em._big_boss_type_barrier)
                tell(RowOf(texts.TeamRaptureBarrierParamTbl, BattleDef::GetDisAdvSpAttr(type)));
    }
    return entries;
}

// Some panels come in several types; others do something else for each kind.
const UIOriginalPanelParam& WordsOf(const BattleIcon& icon) {
    using enum BTL_ICON_EFFECT;
    // Panels with several descriptions, each with the table to look in. Without by_kind the row is
    // the panel's sub-effect, with it the panel's kind: a CHOCO with sub-effect 2 reads row 2, and
    // so does an ORIGINAL_RINDO whose kind is 2.
    static constexpr struct {
        BTL_ICON_EFFECT effect;
        TableList<UIOriginalPanelParam> UICmnParam::*words;
        bool by_kind = false;
    } kTypes[] = {{CHOCO, &UICmnParam::OriginalChocoPanelParamTbl},
                  {KORAN_REPAIR, &UICmnParam::OriginalKoranRepairPanelParamTbl},
                  {KALE_HEART, &UICmnParam::OriginalKaleHeartPanelParamTbl},
                  {MADCORN_HEART, &UICmnParam::OriginalMadcornHeartPanelParamTbl},
                  {MARGUERITE_REPAIR, &UICmnParam::OriginalMargueriteRepairPanelParamTbl},
                  {ORIGINAL_MINT, &UICmnParam::OriginalMintHammerPanelParamTbl},
                  {DIMITRI_ENERGY, &UICmnParam::OriginalDimitriEnergyPanelParamTbl},
                  {ORIGINAL_RINDO, &UICmnParam::OriginalRindoPanelParamTbl, true},
                  {ORIGINAL_VIOLA, &UICmnParam::OriginalViolaPanelParamTbl, true},
                  {ORIGINAL_BORONIA, &UICmnParam::OriginalBoroniaPanelParamTbl, true}};
    const UICmnParam& texts = *Params::UICmn();
    for (const auto& type : kTypes) {
        if (type.effect != icon.m_Effect) continue;
        const List<UIOriginalPanelParam>& rows = texts.*type.words;
        const auto row =
            static_cast<std::size_t>(type.by_kind ? static_cast<int>(icon.m_Kind) : static_cast<int>(icon.m_SubEffect));
        // A row outside the table or without a name is passed over, and the general words below
        // serve instead. A negative number has become a huge one in the cast and is caught by the
        // same test.
        if (row < rows.size() && !rows[row]._name.empty()) return rows[row];
    }
    return RowOf(texts.OriginalPanelParamTbl, icon.m_Effect);
}

// What lies on a panel or under it, and what is special about the panel itself.
std::vector<HelpEntry> PanelHelp(const BattleIcon& icon) {
    const UICmnParam& texts = *Params::UICmn();
    std::vector<HelpEntry> entries;
    // Here the row also says which atlas its picture is in, whereas PlaceHelp takes all of its
    // pictures from one.
    const auto tell = [&](const auto& row) {
        entries.push_back(
            {row._name, row._desc, Atlas::Find(RowOf(texts.KindIconAtlas, row._icon_atlas)), row._icon_name});
    };
    if (icon.IsTrapStatus()) {
        tell(RowOf(texts.IconStatusParamTbl, icon.m_Status));
        // Those that move go through several pictures.
        HelpEntry& status = entries.back();
        // If the atlas lacks the sprite that the table names, the one the panel is showing at the
        // moment is used. The reference into the list must not be used after another entry is
        // added, since the list may then move.
        if (!status.atlas || !status.atlas->GetSprite(status.sprite)) {
            const Sprite& mark = *PictureOf(icon).m_Sprite_Status2;
            status.atlas = mark.atlas, status.sprite = mark.sprite;
        }
    }
    // These checks don't exclude one another, so a panel can get several entries: first what lies
    // on it, then the ground, and last the panel itself.
    if (icon.IsMapObject()) tell(RowOf(texts.MapStatusParamTbl, icon.MapStatus()));
    if (icon.IsSurviveSoul()) tell(RowOf(texts.MapSurviveParamTbl, BTL_SURVIVE_TYPE::SOUL));
    const BattleGridMap& map = *Sys::Battle()->m_GridMap;
    const BTL_MAP_RECT_STATUS status = icon.MapInfo().m_RectStatus;
    const bool is_marked =
        map.m_MapRows[static_cast<std::size_t>(icon.m_Row)].m_Status != BTL_MAP_LINE_STATUS::NORMAL ||
        map.m_MapCols[static_cast<std::size_t>(icon.m_Col)].m_Status != BTL_MAP_LINE_STATUS::NORMAL;
    // A mark on the row or the column is enough. The words still come from the status of the
    // panel's own square, even if that is NORMAL.
    if (is_marked || status != BTL_MAP_RECT_STATUS::NORMAL) {
        const GroundArea& area = AreaOf(status);
        entries.push_back({area.name, area.text, Atlas::Find("Board"), area.sign});
    }
    if (icon.IsSerumPanel())
        entries.push_back({"血清", "なぞると、ゾンビと絵の具まみれが治る。", Atlas::Find("Board"), "serum"});
    // The shell and the effect below are both drawn with the picture that the panel has now.
    const Ref<Sprite> face = PictureOf(icon).Sprite();
    if (icon.IsTypeAttack()) {
        const UIOriginalShellPanelParam& shell = RowOf(texts.OriginalShellPanelParamTbl, icon.m_GunType);
        entries.push_back({shell._name, shell._desc, face->atlas, face->sprite});
    }
    // The zero value stands for a panel without an effect, which needs no words here.
    if (icon.m_Effect != BTL_ICON_EFFECT{}) {
        const UIOriginalPanelParam& words = WordsOf(icon);
        // Only an original panel that isn't a high one takes its name from the table. Others are
        // named after their kind and effect, but the description comes from the table in both
        // cases.
        const bool own = icon.IsOriginalPanel() && !icon.IsHighPanel();
        entries.push_back({own ? words._name : BattleDef::GetIconName(icon.m_Kind, icon.m_Effect, {}), words._desc,
                           face->atlas, face->sprite});
    }
    return entries;
}

}  // namespace

// While help is open, further requests are dropped without a sound. Before that, a new request
// replaces one that is still waiting, so there is no queue.
void BattleUIController::askHelp(Help help) {
    if (IsHelpOpen()) return;
    m_AskedHelp = help;
    const bool is_held = help == Help::ENEMY || help == Help::PANEL;
    Sys::Sound()->PlaySE(is_held ? SE_NAME::BATTLE_SELECT_3 : SE_NAME::BATTLE_SELECT_2);
}

void BattleUIController::OnLongPressBattleIcon(const Ref<BattleIcon>& icon) {
    // A panel with nothing to tell is ignored, so no empty window opens. The list is made here
    // only for this test; OpenHelp makes it again and so shows the panel as it is by then.
    if (!icon->IsEnemy() && PanelHelp(*icon).empty()) return;
    m_HelpPanel = icon;
    askHelp(icon->IsEnemy() ? Help::ENEMY : Help::PANEL);
}

// To be called only when IsHelpAsked is true: without a request the last branch would go for a
// panel that may not be set. The request is exchanged for OPEN at once, which keeps askHelp from
// changing it during the reading.
Routine BattleUIController::OpenHelp() {
    const Help help = std::exchange(m_AskedHelp, Help::OPEN);
    // The destructor resets the request on each way out, also if the routine is destroyed while it
    // waits for a window.
    struct Done {
        Help& asked;
        ~Done() { asked = Help::NONE; }
    } const done{m_AskedHelp};  // whatever happens: the turn waits for it
    const BattleSetting& setting = *m_BtlSetting;
    if (help == Help::ENEMY) {
        const EnemyParam em = m_HelpPanel->m_Enemy->Param();  // as it was when it was held down
        const Ref<Sprite> face = PictureOf(*m_HelpPanel).Sprite();
        const SP_ATTR attribute = Sys::Battle()->m_Computer->m_StageSpAttr;
        co_await Open<BattleEnemyWindow>(em, *face, attribute, setting.m_SkinEnemy);
    } else if (help == Help::TYPES) {
        co_await Open<BattleTypesWindow>();
    } else if (help == Help::BEGINNER) {
        // A battle with a big boss has its own six pages; other battles show five about the
        // panels.
        const List<std::string> pages =
            setting.m_IsBigBossStage
                ? List<std::string>{"big_boss",       "shell",           "shell_type",
                                    "big_boss_skill", "big_boss_bersak", "big_boss_stamina_empty"}
                : List<std::string>{"heart_panel", "gun_panel", "repair_panel", "energy_panel", "panel_effect_list"};
        // This dialog is a shared one and isn't opened with Open like the windows here, so its end
        // is found by asking whether it is still active.
        CmnUIHelpDialog& dialog = *Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>();
        dialog.OpenX(pages, {});
        Sys::Sound()->PlaySE(SE_NAME::HELP_POP);
        co_await Until([&] { return !dialog.IsActive(); });
    } else {
        // The list is complete before the window opens, and later changes in the battle don't
        // reach it. PanelHelp is what remains after all other cases, so a new kind of help needs a
        // branch of its own here and in the title below, or it would be taken for a panel.
        const std::vector<HelpEntry> entries = help == Help::AGENT      ? AgentHelp(*m_HelpAgent)
                                               : help == Help::GAUGES   ? GaugeHelp()
                                               : help == Help::CATS     ? CatHelp(setting)
                                               : help == Help::MISSIONS ? MissionHelp(*m_BtlSetting)
                                               : help == Help::STATES   ? StateHelp(*m_UIStatus)
                                               : help == Help::PLACE    ? PlaceHelp(setting)
                                                                        : PanelHelp(*m_HelpPanel);
        const std::string title = help == Help::AGENT      ? "エージェント"
                                  : help == Help::GAUGES   ? "ゲージ"
                                  : help == Help::CATS     ? "陣営ネコ"
                                  : help == Help::MISSIONS ? "ミッション"
                                  : help == Help::STATES   ? "状態"
                                  : help == Help::PLACE    ? "この場所"
                                                           : "パネル";
        co_await Open<BattleHelpWindow>(title, entries);
    }
}

}  // namespace zel
