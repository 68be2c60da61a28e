/*
 * Fills the three windows in which the player settles what a skill needs before it works: a party
 * member, one of several sub-skills, or a level for each of three parts. OnOpen puts the present
 * state of the battle into labels, rows and sliders. The click handlers then pass a row number or
 * a list of levels to Answer, which is what the caller awaits. Rows are filled by callbacks that
 * hold their own copies of the lists. No price is deducted here; the windows only show it.
 */
#include "battle/ui/choices.h"

#include "app/services/sound.h"
#include "app/util/objects.h"
#include "battle/agent/stocks.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/ui/help.h"
#include "battle/ui/screen.h"
#include "battle/ui/stocks.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/skill.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/player/agent_def.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/layout.h"
#include "ui/widgets/skill_icon.h"

namespace zel {

// In BattleLevelsWindow one index serves slider, name and price alike, so Parts, Names and Prices
// must be equally long and in the same order.
FIELDS(BattleMemberWindow, Skill, Label_Title, Label_What, List_Members, OnClickMember)
FIELDS(BattleSubSkillWindow, List_Skills, Label_Title, OnClickSkill)
FIELDS(BattleLevelsWindow, (Parts, zel::Count{3}), (Names, zel::Count{3}), (Prices, zel::Count{3}), Label_Title,
       Label_Desc, Label_Price, Label_Wait, Short, OnChangeLevel, OnClickUse)

// ---- Whom it is for -------------------------------------------------------------------------------------------------

void BattleMemberWindow::OnOpen(SKILL_ID skill, const List<Ptr<PlayerParam>>& members) {
    // The zero id stands for a change of agents instead of a skill. Only that branch writes
    // Label_Title; for a skill the title stays as the layout has it.
    if (skill != SKILL_ID{}) {
        ShowSkillIcon(*Skill, skill);
        Label_What->text = SkillDef::GetDescription(skill, 0);
    } else {
        Label_Title->text = "交代";
        // Dereferenced at once, so this mode may only be opened while a next buddy exists.
        const PlayerParam& next = *Sys::Battle()->Setting().GetNextBuddyPlParam();
        Skill->Set(Atlas::Find("Faces"), FaceSprite(next._agent_id));
        Label_What->text =
            fmt::format("{}　HP {}/{}　シールド {}/{}　{}\nだれと交代しますか？（次の交代まで{}ターン）",
                        AgentDef::GetName(next._agent_id), next.GetSumHP(), next.GetSumHPMax(), next.GetSumDUR(),
                        next.GetSumDURMax(), SkillDef::GetSkillName(SKILL_ID{next._skills[0]}),
                        Params::Battle()->SwitchAgentRestTurnTag);
    }
    // Fewer than five stand in the middle.
    constexpr float kCard = 208;
    // The parent is moved, not the rows, by half a card for each one short of five: 3 members give
    // (5 - 3) * 208 / 2 = 208 to the right, 5 give 0. The shift is added to where the list stands
    // now.
    SceneObject& list = *List_Members->Host().Parent();
    list.SetPosition(list.Position() + Vec3{static_cast<float>(5 - members.Count()) * kCard / 2, 0, 0});
    // Without the battle screen, bar stays empty and the rows do without condition and skill
    // icons; the rest comes from PlayerParam.
    const Ref<BattleUIController> screen = NimbrelUtil::GetUIController<BattleUIController>();
    const Ref<BattleUIStatus> bar = screen ? screen->m_UIStatus : nullptr;
    List_Members->Show(members.Count(), [members, bar](SceneObject& row, int i) {
        const PlayerParam& pl = *members[i];
        row.FindBelow("Face")->Get<Sprite>()->Set(BustSprite(pl._agent_id));
        row.FindBelow("Name")->Get<Label>()->text = AgentDef::GetName(pl._agent_id);
        row.FindBelow("Life")->Get<ProgressBar>()->value = pl.GetRateHP();
        row.FindBelow("Armour")->Get<ProgressBar>()->value = pl.GetRateDUR();
        row.FindBelow("Hp")->Get<Label>()->text = fmt::format("{} / {}", pl.GetSumHP(), pl.GetSumHPMax());
        // While the armour is broken, its points give way to the progress of the repair, cut to
        // whole percents: a rate of 0.457 shows 45%.
        row.FindBelow("Dur")->Get<Label>()->text =
            pl.IsArmorBreak() ? fmt::format("リペア中 {}%", static_cast<int>(pl.GetCurrentRepairGaugeRate() * 100))
                              : fmt::format("{} / {}", pl.GetSumDUR(), pl.GetSumDURMax());
        row.FindBelow("Fallen")->SetActive(pl.IsDie());
        // All else that their frame tells.
        const Ref<BattleUIStatusPlayer> frame = bar ? bar->GetPlayerStatusUI(members[i]) : nullptr;
        // A frame may belong to somebody else at the moment. Copying from it would put another
        // member's conditions and skill on this row, so the row goes without.
        if (!frame || frame->m_PlParam != members[i]) return;
        frame->CopyIcons(*row.FindBelow("States")->Get<Grid>(), 10);
        const Ref<BattleUISkillIcon> icon = Instantiate(bar->m_SkillBoard->IconOf(pl._frame), &*row.FindBelow("Skill"));
        icon->Host().SetPosition({});
        icon->Host().SetScale(0.62f);
        // The copy is only a picture. Without owner and collider it cannot act as the board's
        // skill button or catch taps meant for the row.
        icon->SetOwner({});
        icon->Collider->SetEnabled(false);
    });
}

// Rows stand in the order of the members given to OnOpen, so the row number is also the index in
// the caller's list.
void BattleMemberWindow::OnClickMember(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Answer(row);
}

// ---- Which of several -----------------------------------------------------------------------------------------------

namespace {

// Some have levels of their own.
std::string NameOf(SKILL_ID id, const PlayerParam& pl) {
    // Pairs each skill with the PlayerParam field that holds its level, so another levelled skill
    // needs just one more line here.
    static constexpr std::pair<SKILL_ID, int PlayerParam::*> kLevels[] = {
        {SKILL_ID::S_CARTRIDGE_A, &PlayerParam::_is_cartridge_a_level},
        {SKILL_ID::S_CARTRIDGE_B, &PlayerParam::_is_cartridge_b_level},
        {SKILL_ID::S_CARTRIDGE_C, &PlayerParam::_is_cartridge_c_level},
        {SKILL_ID::SOSUIKEN_A, &PlayerParam::_is_sosuiken_a_level},
        {SKILL_ID::SOSUIKEN_B, &PlayerParam::_is_sosuiken_b_level},
        {SKILL_ID::SOSUIKEN_C, &PlayerParam::_is_sosuiken_c_level}};
    // Level 0 falls through to the plain name; level 2 gives the name followed by "Lv2".
    for (const auto& [skill, level] : kLevels)
        if (skill == id && pl.*level > 0) return fmt::format("{} Lv{}", SkillDef::GetSkillName(id), pl.*level);
    return SkillDef::GetSkillName(id);
}

}  // namespace

// usable and idle hold positions in SkillDef::GetSubSkillList(skill), not skill ids. The answer is
// such a position, too.
void BattleSubSkillWindow::OnOpen(SKILL_ID skill, const Ptr<PlayerParam>& user, const List<int>& usable,
                                  const List<int>& idle) {
    m_Usable = usable;
    Label_Title->text = SkillDef::GetSkillName(skill);
    const List<SKILL_ID> skills = SkillDef::GetSubSkillList(skill);
    if (skills.Contains(SKILL_ID::SLUG_KELTER)) {
        // The limit depends on the user: _annihilation_level is the index into SlugControl and
        // must lie within it.
        const List<int>& most = Params::Skill()->SlugControl;
        Label_Title->text +=
            fmt::format("　スラッグ命令回数 {}/{}", user->_is_slug_control, most[user->_annihilation_level]);
    }
    FitRows(Host(), skills.Count(), 128);
    const std::vector<Stock> stocks = StocksOf(*user);  // one for each, or one for all
    // The two slug skills count against the same _is_slug. For the others, as many stocks as
    // skills means one each; any other number means that all share the first. With 3 skills, row 2
    // reads stocks[2] if there are 3 stocks, but stocks[0] if there is one.
    const auto stock = [skills, stocks, user](int i) -> std::string {
        const SKILL_ID id = skills[i];
        if (id == SKILL_ID::SLUG_KELTER) return fmt::format("{}/{}", user->_is_slug_atk, user->_is_slug);
        if (id == SKILL_ID::SLUG_HELTER) return fmt::format("{}/{}", user->_is_slug_def, user->_is_slug);
        if (stocks.empty()) return "";
        const Stock& own = stocks[stocks.size() == skills.size() ? static_cast<std::size_t>(i) : 0];
        // A stock without a maximum shows only what is left, such as ×4 instead of 4/6.
        return own.most > 0 ? fmt::format("{}/{}", own.now, own.most) : fmt::format("×{}", own.now);
    };
    List_Skills->Show(skills.Count(), [this, skills, stock, user, idle](SceneObject& row, int i) {
        const SKILL_ID id = skills[i];
        // Skills that can't be used stay in the list, so that row numbers still match, and tell
        // why instead of what they do.
        const bool able = m_Usable.Contains(i);
        ShowSkillIcon(*row.FindBelow("Skill")->Get<Sprite>(), id);
        row.FindBelow("Name")->Get<Label>()->text = NameOf(id, *user);
        row.FindBelow("Desc")->Get<Label>()->text =
            able ? SkillDef::GetDescription(id, 0) : SkillDef::GetNotPossibleDescription(id, idle.Contains(i));
        row.FindBelow("Closed")->SetActive(!able);
        row.FindBelow("Stock")->Get<Label>()->text = stock(i);
    });
}
void BattleSubSkillWindow::OnClickSkill(int row) {
    // A closed row does nothing, not even a sound, and the window stays open.
    if (!m_Usable.Contains(row)) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Answer(row);
}

// ---- How strong -----------------------------------------------------------------------------------------------------

void BattleLevelsWindow::OnOpen(SKILL_ID skill, const Ptr<PlayerParam>& user, const List<int>& levels) {
    // Must be set before OnChangeLevel runs below, which reads the prices from it.
    m_User = user;
    Label_Title->text = SkillDef::GetSkillName(skill);
    Label_Desc->text = SkillDef::GetDescription(skill, 0);
    const std::vector<Stock> carried = StocksOf(*user);
    // Only the first stock's wait is shown; without stocks or waiting the label stays empty.
    const int wait = carried.empty() ? 0 : carried[0].wait;
    Label_Wait->text = wait > 0 ? fmt::format("あと{}ターンで、いっぱいに戻ります", wait) : "";
    const LevelStock stock = LevelStockOf(*user);
    for (std::size_t i = 0; i < Parts.size(); ++i) {
        Names[i]->text = stock.parts[i];
        // A slider runs from 0 to 1 over steps - 1 intervals: level 2 of 6 steps stands at 2 / 5 =
        // 0.4. levels() turns this back, and both divide the range alike; steps must be above 1.
        Parts[i]->value = static_cast<float>(levels[i]) / static_cast<float>(Parts[i]->steps - 1);
    }
    // Shows prices and sum for the levels it starts with. The argument doesn't matter, since all
    // sliders are read again.
    OnChangeLevel(0);
}
void BattleLevelsWindow::OnClickUse() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Answer(levels());
}
// Rounds instead of cutting off, because a fraction times steps - 1 can land just below the whole
// number: 2.9999998 must give 3, not 2.
List<int> BattleLevelsWindow::levels() const {
    List<int> chosen;
    for (const Ref<Slider>& part : Parts)
        chosen.push_back(static_cast<int>(std::lround(part->value * static_cast<float>(part->steps - 1))));
    return chosen;
}
// Whichever slider moved, all three prices are worked out anew, as the sum needs them all.
void BattleLevelsWindow::OnChangeLevel(float /*value*/) {
    const LevelStock stock = LevelStockOf(*m_User);
    const List<int> chosen = levels();
    int sum = 0;
    for (int i = 0; i < chosen.Count(); ++i) {
        const auto part = static_cast<std::size_t>(i);
        const int price = GetLevelCost(*m_User, i, chosen[part]);
        Prices[part]->text = fmt::format("Lv{}   -{}", chosen[part], price);
        sum += price;
    }
    // A sum equal to the stock is still covered: with 10 left, 3 + 4 + 3 stays green, while 11
    // turns red and shows Short.
    Label_Price->text = fmt::format("消費{} {} / {}", stock.name, sum, stock.now);
    Label_Price->color = sum > stock.now ? Color{1, 0.45f, 0.35f, 1} : Color{0.6f, 0.95f, 0.6f, 1};
    Short->SetActive(sum > stock.now);
}

}  // namespace zel
