/*
 * Shows what an agent wears and lets the player change it, in two windows. EquipWindow draws all
 * places and, on a tap, opens EquipChoice for one of them; that window filters, sorts and compares
 * the items, but only answers with the chosen one. The change itself is made by EquipWindow
 * through Perform, after which Show reads everything anew from the player's data. Filters and
 * orders of the choice live in the player's settings, apart for arms and accessories, so they
 * outlast the window.
 */
#include "screens/agents/equip.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "screens/arms/card.h"
#include "screens/arms/detail.h"
#include "screens/arms/growth.h"
#include "screens/arms/order.h"
#include "screens/arms/teach.h"
#include "screens/arms/tile.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(EquipWindow, Figure, Card, Places, Words, Label_Words, OnClickPlace, OnHoldPlace, OnClickRecommend, OnClickClear,
       OnClickWords)
FIELDS(EquipChoice, Label_Title, Label_Order, Label_All, Label_Who, Label_Names, Label_Values, List_Items,
       Button_Remove, OnClickItem, OnHoldItem, OnClickRemove, OnClickOrder, OnClickAll)
PREVIEW(EquipWindow, AGENT_ID{1})
PREVIEW(EquipChoice, AGENT_ID{1}, EquipPlace{ARMS_KIND::GUN, 0})

namespace {

// Places are numbered kind by kind, three to each. Number 7 gives kind 7 / 3 = 2 and slot 7 % 3 =
// 1, which NameOf calls "TANK 2". Places and Words in the window must follow this order, as must
// kKinds.
constexpr int kPerKind = 3;
constexpr const char* kKinds[] = {"GUN", "ARMOR", "TANK", "ACCESSORY"};

AgentUnlockParam& Agent(AGENT_ID id) { return *CurrentPlayer().m_AgentUnlockData.GetParam(id); }
EquipPlace PlaceOf(int number) { return {static_cast<ARMS_KIND>(number / kPerKind), number % kPerKind}; }

std::string NameOf(const EquipPlace& place) {
    // Kinds from 3 upwards all read ACCESSORY; the cap keeps the index inside kKinds. Slots count
    // from 0 but are shown from 1.
    return fmt::format("{} {}", kKinds[std::min(static_cast<int>(place.kind), 3)], place.slot + 1);
}
// Expects an item that this agent wears in a place of this kind. Only the first two slots are
// compared: if neither holds it, the loop ends with slot 2, which is then taken as the answer. The
// place is a copy, so the caller's slot stays as it is.
std::string WornAt(const AgentUnlockParam& agent, EquipPlace place, const ArmsInventory& item) {
    for (place.slot = 0; place.slot < kPerKind - 1; ++place.slot)
        if (const Ptr<ArmsInventory> worn = EquippedAt(agent, place); worn && worn->_idx == item._idx) break;
    return NameOf(place) + " 装備中";
}

// As strong as it is on that agent. Accessories that were made for it have skills of their own, but no more strength.
int StrengthOn(const ArmsInventory& item, const AgentUnlockParam& agent) {
    const bool gains = item.GetArmsType() == ARMS_TYPE::ARMS && IsMadeFor(item, agent._agent_id);
    return ArmsDef::GetKindPrimaryParam(item.GetArmsKind(), item.GetStatus(), gains, agent.GetMatchAgentRank());
}

// An accessory has some of everything.
std::string Figures(const ArmsInventory& item) {
    const AgentBaseParam& status = item.GetStatus();
    std::string text;
    // Values of 0 or less become a dash, so all three lines are there for each accessory and the
    // rows line up.
    for (const auto& [name, value] :
         {std::pair{"攻撃力", status._base_attack}, {"シールド", status._durability}, {"HP", status._hp}})
        text += fmt::format("{} {}\n", name, value > 0 ? std::to_string(value) : "-");
    return text;
}

}  // namespace

// ---- All places -----------------------------------------------------------------------------------------------------

void EquipWindow::OnOpen(AGENT_ID agent, bool may_change) {
    m_Agent = agent;
    m_MayChange = may_change;
    Show();
    TeachOnce(FIRST_INFO::FIRST_AGENT_EQUIP,
              {"condition_for_equip", "condition_for_equip2", "9_equip_space", "recommend_eqiuip"});
}

// The number is m_Words: 0 strength, 1 level, 2 and 3 the first and second skill, so 3 reads entry
// 3 - 2 = 1. A missing entry and an empty one both give "なし". The headings in Show keep the same
// order.
std::string EquipWindow::WordsOf(const ArmsInventory& item, int what) const {
    if (what == 0) return fmt::format("{} {}", StrengthName(item), StrengthOn(item, Agent(m_Agent)));
    if (what == 1) return item.GetArmsType() == ARMS_TYPE::ARMS ? fmt::format("Lv {}", item._lv) : "なし";
    const List<ArmsSkillParam> skills = SkillsOn(item, m_Agent);
    const auto at = static_cast<std::size_t>(what - 2);
    return at < skills.size() && skills[at] ? skills[at]._skill_name : "なし";
}
void EquipWindow::Show(int power_before) {
    const AgentUnlockParam& agent = Agent(m_Agent);
    Figure->Show(agent);
    constexpr const char* kWords[] = {"ステータス", "レベル", "発動効果1", "発動効果2"};
    Label_Words->text = kWords[m_Words];
    for (int i = 0; i < Places.Count(); ++i) {
        const EquipPlace place = PlaceOf(i);
        const auto at = static_cast<std::size_t>(i);
        // A slot is open while its number is below what EquipPlaces grants: with 2 granted, slots
        // 0 and 1 are open and slot 2 is locked. A locked place is drawn without an item.
        const bool open = place.slot < EquipPlaces(agent, place.kind);
        const Ptr<ArmsInventory> item = open ? EquippedAt(agent, place) : nullptr;
        const Ref<ItemIcon> icon = Places[at]->Get<ItemIcon>();
        icon->Picture->color = {};
        if (item) {
            Places[at]->Show(*item);
            // Whatever stands here is worn by this very agent, so naming the wearer would add
            // nothing.
            Places[at]->Wearer->Host().SetActive(false);
        } else {
            Places[at]->Clear();
            ShowOutline(*icon, place.kind, open);
        }
        Places[at]->Mark_Locked->SetActive(!open);
        Words[at]->text = item ? WordsOf(*item, m_Words) : open ? "なし" : "未解放";
        Words[at]->color = Color::Hex(item ? 0xffffff : 0xb8c8e0);
        // Called for empty places too, with a null item, because the tiles are used again and
        // could otherwise keep the frame of what was there before.
        FrameMatch(*Places[at]->Get<Sprite>(), item.get(), agent);
    }
    // The card gets each figure twice, without equipment and with it. Attack is the sum of two
    // fields, _attack and _base_attack, here as in EquipChoice.
    const AgentBaseParam own = agent.GetStatus() + agent.GetInheritStatus(), all = own + agent.GetEquipStatus();
    Card->ShowName(AgentDef::GetName(m_Agent), agent._grow, agent.GetMaxGrow());
    Card->ShowLines({{"総合力", own.GetTotal(), all.GetTotal()},
                     {"HP", own._hp, all._hp},
                     {"攻撃力", own._attack + own._base_attack, all._attack + all._base_attack},
                     {"シールド", own._durability, all._durability}});
}

Routine EquipWindow::OnClickPlace(int number) {
    const EquipPlace place = PlaceOf(number);
    if (place.slot >= EquipPlaces(Agent(m_Agent), place.kind)) {
        Tell("才能開花で開放");
        co_return;
    }
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // There are three outcomes: no answer means the window was closed and nothing changes, an
    // answer that counts as false takes the item off, and any other is the _idx of the item to put
    // on.
    const auto item = co_await Open<EquipChoice>(m_Agent, place, m_MayChange);
    if (item) {
        const auto done = *item ? Perform(Equip{m_Agent, place, *item}) : Perform(Unequip{m_Agent, place});
        if (!done) Tell(done.refused.Why());
    }
    // Runs even without an answer, since items can be made stronger from within the choice.
    Show();
}
Routine EquipWindow::OnHoldPlace(int number) {
    const Ptr<ArmsInventory> item = EquippedAt(Agent(m_Agent), PlaceOf(number));
    if (!item) co_return;
    // A true answer from the details leads on to the growth window. Show follows in either case,
    // so new strength is seen at once.
    if (co_await Open<ArmsDetail>(item, m_MayChange)) co_await Open<GrowArmsWindow>(item->_idx);
    Show();
}

Routine EquipWindow::OnClickRecommend() {
    // Perform comes before Show so that the places behind the message are already the new ones.
    // The gain may be read only on success; {:+} writes its sign, so 120 appears as +120.
    const auto gain = Perform(EquipRecommended{m_Agent});
    Show();
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const std::string words =
        gain ? fmt::format("おすすめの武具を装備しました\n総合力 {:+}", *gain) : gain.refused.Why();
    co_await Tell(words);
}
Routine EquipWindow::OnClickClear() {
    const auto cleared = Perform(UnequipAll{m_Agent});
    Sys::Sound()->PlaySE(SE_NAME::LAB_004_CANCEL);
    Show();
    if (!cleared) co_await Tell(cleared.refused.Why());
}
void EquipWindow::OnClickWords() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The 4 must match the number of headings in Show and the cases in WordsOf; after 3 it starts
    // again at 0.
    m_Words = (m_Words + 1) % 4;
    Show();
}

// ---- One place ------------------------------------------------------------------------------------------------------

List<int>& EquipChoice::Order() const {
    // Hands out the setting itself rather than a copy, so ChangeOrder works on the stored order.
    // It depends on m_Place, which OnOpen therefore sets before Refill.
    return m_Place.IsAccessory() ? CurrentSettings()._AgentEquipAccSort : CurrentSettings()._AgentEquipArmsSort;
}
void EquipChoice::OnOpen(AGENT_ID agent, const EquipPlace& place, bool may_change) {
    m_Agent = agent;
    m_MayChange = may_change;
    m_Place = place;
    // Remembered for the whole visit: Refill puts this item first, and ShowRow measures the others
    // against it. It is null for an empty place, where there is nothing to remove either.
    m_Worn = EquippedAt(Agent(agent), place);
    Label_Title->text = NameOf(place);
    Button_Remove->SetActive(m_Worn != nullptr);
    const AgentUnlockParam& who = Agent(agent);
    // Includes what is worn now, so these are the same totals as the second figures on
    // EquipWindow's card.
    const AgentBaseParam all = who.GetStatus() + who.GetInheritStatus() + who.GetEquipStatus();
    Label_Who->text = AgentDef::GetName(agent) + " ステータス";
    Label_Names->text = "総合力\nHP\n攻撃力\nシールド";
    Label_Values->text =
        fmt::format("{}\n{}\n{}\n{}", all.GetTotal(), all._hp, all._attack + all._base_attack, all._durability);
    Refill();
}
void EquipChoice::Refill() {
    const ArmsInventoryList& all = *CurrentPlayer().m_Inventory._arms;
    const ListOrder order(Order());
    const bool accessories = m_Place.IsAccessory();
    if (accessories) {
        // The two settings work in opposite ways: this one narrows the list to favourites when on,
        // while _IsAllArms widens it from the agent's own type to all arms of the kind.
        m_Items = CurrentSettings()._IsViewFavoriteAcc ? all.GetFavoriteItems(ARMS_TYPE::ACCS)
                                                       : all.GetItems(ARMS_TYPE::ACCS);
        SortAccessories(m_Items, ArmsList::Equip, order);
        Label_All->text = CurrentSettings()._IsViewFavoriteAcc ? "お気に入りのみ" : "すべて表示中";
    } else {
        m_Items = CurrentSettings()._IsAllArms ? all.GetItems(m_Place.kind)
                                               : all.GetItems(m_Place.kind, AgentDef::GetType(m_Agent));
        SortArms(m_Items, ArmsList::Equip, order);
        Label_All->text = CurrentSettings()._IsAllArms ? "すべて表示中" : "同じタイプのみ";
    }
    // What was made for others alone is of no use here.
    std::erase_if(m_Items, [this](const Ptr<ArmsInventory>& item) {
        return item->GetInfo()._rare == static_cast<int>(ITEM_RARE::PR) && !IsMadeFor(*item, m_Agent);
    });
    // Has to come after the sorting, which would otherwise move the worn item back among the rest.
    PutFirst(m_Items, m_Worn, m_Agent);
    const Ref<Label> none = List_Items->empty->Get<Label>();
    none->height = 90;
    none->text = accessories ? "ACCESSORYは\nクエスト進行等で入手可能"
                             : fmt::format("{}を所持していません", kKinds[static_cast<int>(m_Place.kind)]);
    Label_Order->text = OrderText(accessories ? AccessoryOrderNames() : ArmsOrderNames(), order);
    // Rows and taps both find their item by its index in m_Items, so the list is shown anew each
    // time m_Items is rebuilt.
    List_Items->Show(m_Items.Count(), Bound(this, [this](SceneObject& row, int i) { ShowRow(row, *m_Items[i]); }));
}
void EquipChoice::ShowRow(SceneObject& row, const ArmsInventory& item) const {
    const AgentUnlockParam& agent = Agent(m_Agent);
    // Gives a reference to the label's own text, so an assignment to text("Name") changes the row
    // directly. Each name used here must exist as a label in the row.
    const auto text = [&](const char* name) -> std::string& { return row.FindBelow(name)->Get<Label>()->text; };
    const Refusal why = CanWear(agent, m_Place, item);
    row.GetBelow<ThingTile>()->Show(item);
    text("Name") = item.GetInfo()._name;
    const bool is_arms = item.GetArmsType() == ARMS_TYPE::ARMS;
    text("Level") = is_arms ? fmt::format("Lv {}/{}", item._lv, item.GetMaxLevel()) : "";
    text("Strength") = is_arms ? fmt::format("{} {}", StrengthName(item), StrengthOn(item, agent)) : "";
    text("Figures") = is_arms ? "" : Figures(item);
    // An empty place counts as strength 0. Against a worn item of 290, one of 320 shows ▲30 and
    // one of 250 shows ▼40, the minus sign being dropped for the arrow. Accessories have no single
    // strength to compare, so their gain stays 0 and the text empty.
    const int gain = is_arms ? StrengthOn(item, agent) - (m_Worn ? StrengthOn(*m_Worn, agent) : 0) : 0;
    const bool is_worn = m_Worn && m_Worn->_idx == item._idx;
    text("Gain") = is_worn || gain == 0 ? ""
                   : gain > 0           ? fmt::format("[9cf0a0]▲{}[-]", gain)
                                        : fmt::format("[ff9a8a]▼{}[-]", -gain);
    const bool suits = IsMadeFor(item, m_Agent);
    std::string skills;
    int slot = 0;
    for (const ArmsSkillParam& skill : SkillsOn(item, m_Agent)) {
        if (slot > 0) skills += "\n";
        // What an accessory does for its own agent alone stands out.
        if (skill) skills += !is_arms && suits ? "[ff9a8a]" + skill._skill_name + "[-]" : skill._skill_name;
        // Runs for empty skills too, so that slot stays the skill's real position and SkillLater
        // can add its words where the skill itself is still missing.
        skills += SkillLater(item, slot++, static_cast<bool>(skill));
    }
    text("Skills") = skills;
    // The first reason that fits is shown: a refusal, then worn by this agent, then worn by
    // another. Only the first line of a refusal fits the row; without a line break, find gives
    // npos and substr keeps the whole text.
    text("Note") = why                              ? why.Why().substr(0, why.Why().find('\n'))
                   : item._equiped_agent == m_Agent ? WornAt(agent, m_Place, item)
                   : item.IsEquipped()              ? AgentDef::GetName(item._equiped_agent) + "が装備中"
                                                    : "";
    // Whom it was made for: in colour where that is who looks for something.
    const AGENT_ID owner = suits ? m_Agent : OwnerOf(item);
    const Ref<SceneObject> match = row.FindBelow("Match");
    // AGENT_ID{} means the item was made for nobody in particular, and the picture is hidden.
    match->SetActive(owner != AGENT_ID{});
    match->Get<Sprite>()->Set(FaceSprite(owner));
    match->Get<Sprite>()->color = Color::Hex(suits ? 0xffffff : 0x58606e);
    match->FindBelow("Good")->SetActive(suits);
    // Items worn by someone else stay bright, since they can still be taken after a question; see
    // OnClickItem.
    row.FindBelow("Dim")->SetActive(why || item._equiped_agent == m_Agent);
}

Routine EquipChoice::OnClickItem(int row) {
    const Ptr<ArmsInventory> item = m_Items[row];
    // Only checks here: EquipWindow performs the same Equip once it has the answer. A refusal
    // leaves the list open for another choice.
    if (const Refusal why = Equip{m_Agent, m_Place, item->_idx}.Check(CurrentPlayer())) {
        Tell(why.Why());
        co_return;
    }
    if (item->IsEquipped()) {
        const std::string question =
            fmt::format("{} が装備中です\nはずして装備してよろしいですか？", AgentDef::GetName(item->_equiped_agent));
        // Declining leaves the window open with nothing changed; only Answer hands a choice back.
        if (!co_await Confirm("装備確認", question)) co_return;
    }
    Sys::Sound()->PlaySE(SE_NAME::LAB_007_EQUIP_HIRE);
    Answer(item->_idx);
}
Routine EquipChoice::OnHoldItem(int row) {
    const Ptr<ArmsInventory> item = m_Items[row];
    if (co_await Open<ArmsDetail>(item, m_Agent, m_MayChange)) co_await Open<GrowArmsWindow>(item->_idx);
    Refill();  // some may have been used up
}
Routine EquipChoice::OnClickOrder() {
    const List<std::string> kinds = m_Place.IsAccessory() ? AccessoryOrderNames() : ArmsOrderNames();
    if (const bool has_changed = co_await ChangeOrder(*this, Order(), kinds); has_changed) Refill();
}
void EquipChoice::OnClickAll() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // A reference, so that the flip reaches the settings themselves; they are saved before Refill
    // reads them for the new list and its label.
    bool& setting = m_Place.IsAccessory() ? CurrentSettings()._IsViewFavoriteAcc : CurrentSettings()._IsAllArms;
    setting = !setting;
    SaveCurrentSettings();
    Refill();
}

}  // namespace zel
