/*
 * Runs the shop's gacha screens: a list of stalls, and a page for the one that is chosen. ShowFair
 * opens GachaFair, waits for a row, opens a GachaPage or an exchange for it and refreshes the list
 * when that is over. Throughout, a null campaign means the usual premium gacha, so the helpers
 * either take null or are called after a check. On the page, OnChangeKind starts a fresh view,
 * Refresh rebuilds the offers and Turn shows the next agent or picture. m_IsBusy stops turning,
 * expiry and further draws while a window or a draw is under way.
 */
#include "screens/gacha/page.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/gacha.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/texts.h"
#include "data/player/agent_gacha.h"
#include "data/player/agent_info.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/remote.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/motion/fade.h"
#include "engine/motion/tween.h"
#include "engine/object/clock.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/purchases.h"
#include "net/records/campaigns.h"
#include "screens/agents/detail.h"
#include "screens/arms/detail.h"
#include "screens/arms/tile.h"
#include "screens/gacha/agents.h"
#include "screens/gacha/draw.h"
#include "screens/gacha/info.h"
#include "ui/common/about.h"
#include "ui/common/ask.h"
#include "ui/common/header_menu.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/pictures.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/switchers.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(GachaFair, List_Stalls, Figure, Balloon, OnClickStall, OnClickGoods)
FIELDS(GachaPage, Backdrop, Front, Slide, Info, Badge_Period, List_Offers, Tab_Kind, Label_Title, Label_Text,
       Label_Period, Label_Stand, Label_Name, Label_Arms, Label_Gems, Balloon, Figure, Sprite_Type, Speaker,
       Root_Figure, Root_Cats, Button_Ticket, Badge_Tickets, Button_Points, Badge_Points, Button_Agents, Button_About,
       Button_Film, Button_Next, Button_Prev, Plate, Bonus, OnChangeKind, OnClickOffer, OnClickTicket, OnClickRates,
       OnClickHistory, OnClickPoints, OnClickAgents, OnClickAbout, OnClickText, OnClickDetail, OnClickArms, OnClickFilm,
       OnClickGems, OnClickCat, OnClickNext, OnClickPrev)
PREVIEW(GachaFair)
PREVIEW(GachaPage, Ptr<EntityCampaign>())

namespace {

// Who stands before a stall: those it features, or any whom its boxes bring.
List<AGENT_ID> AgentsOf(const Ptr<EntityCampaign>& gacha, int most) {
    // Null takes this way too, so the code below may read gacha->code.
    if (!gacha || gacha->IsPickupGacha() || gacha->IsLegendGacha())
        return AgentDef::GetGachaDisplayAgentList(most, gacha.get());
    // Only the first offer for guns is looked at. Without offers the list stays empty, which the
    // page takes as having nobody to show.
    const std::vector<GachaOffer> offers = OffersOf(gacha, ARMS_KIND::GUN);
    List<AGENT_ID> agents;
    if (!offers.empty()) agents = AgentDef::GetGachaOpenerAgentList(*offers[0].draw.box);
    // Always the same ones for a stall.
    std::uint32_t seed = 7;
    // Unsigned arithmetic wraps without harm, and the cast keeps bytes above 127 the same whether
    // char is signed or not. A code of "a" gives 7 * 31 + 97 = 314.
    for (const char letter : gacha->code) seed = seed * 31 + static_cast<unsigned char>(letter);
    // Sorts by a scrambled number from 0 to 1008 instead of by the agents themselves.
    // Multiplication binds before ^, so agent and seed are each spread out and then mixed; another
    // code gives another order.
    std::ranges::sort(agents, {}, [seed](AGENT_ID agent) {
        return (static_cast<std::uint32_t>(agent) * 2654435761U ^ seed * 40503U) % 1009;
    });
    // Only ever shortens the list. A box with fewer agents gives fewer than asked for, so callers
    // have to go by the count.
    if (agents.Count() > most) agents.resize(static_cast<std::size_t>(most));
    return agents;
}

// What one of its stars says there. People speak for themselves, in whatever clothes.
std::string LineOf(const EntityCampaign& gacha, AGENT_ID star) {
    return fmt::format("gacha_pickup_{}_{}", gacha.num, AgentDef::GetSameness(star));
}

// For its stall. That of the usual one has no campaign, but a setting of theirs.
std::string BannerOf(const EntityCampaign* gacha) {
    // A campaign without a banner file gets the default name as well, but it is still looked up on
    // the campaign's own path. Only null leads to the default folder.
    std::string file = gacha ? gacha->gacha_banner_file : RemoteParam("default_gacha.gacha_banner_file");
    if (file.empty()) file = "gacha_banner_v2.png";
    return gacha ? CampaignPath(*gacha, file) : WithResourceVersion("campaign/default/" + file);
}
// What explains it. The usual one tells whom it features just now.
List<std::string> PicturesOf(const Ptr<EntityCampaign>& gacha) {
    // Starts with gacha itself, which may be null. The next line replaces the whole list in that
    // case, so the loop does not meet that null.
    List<Ptr<EntityCampaign>> told{gacha};
    if (!gacha) told = Sys::DataStore()->GetCampaignAll(CAMPAIGN_KIND::BASIC_GACHA_PICKUP);
    List<std::string> paths;
    for (const Ptr<EntityCampaign>& each : told)
        for (const std::string& file : each->desc_image_list) paths.push_back(CampaignPath(*each, file));
    // Only the usual gacha has something to fall back on. A campaign without pictures returns an
    // empty list, and then the page hides Button_About and AskForFirst gives up.
    if (!gacha && paths.empty()) {
        const std::string file = RemoteParam("default_gacha.gacha_info_file");
        paths.push_back(WithResourceVersion(file.empty() ? "gacha_info/gacha_premium_info_01.png" : file));
    }
    return paths;
}

// For those who have just come, or come back. The operators may have pictures of their own for these.
bool IsWelcome(const EntityCampaign* gacha) {
    using enum CAMPAIGN_KIND;
    // False for null, so whoever gets true may follow the pointer without another check.
    return gacha && (gacha->kind == FIRST_SALE || gacha->kind == COMEBACK_GACHA);
}

// What a thing is worth at its best.
std::string WorthOf(int item) {
    const ArmsInventory best = BestArms(item);
    std::string text =
        fmt::format("{} {}", StrengthName(best),
                    ArmsDef::GetKindPrimaryParam(best.GetArmsKind(), best.GetStatus(), false, best._match_rank));
    // The first skill is set off by the line break and each later one by the dot, as exchange
    // hands out the old gap and leaves the new one. Without skills no empty line is added.
    const char* gap = "\n";
    for (const ArmsSkillParam& skill : best.GetSkill())
        if (skill) text += std::exchange(gap, "・") + skill._skill_name;
    return text;
}

Color ColorOf(const EntityCampaign* gacha) {
    using enum CAMPAIGN_KIND;
    // Has to stand before the switch, which reads the kind through the pointer.
    if (!gacha) return Color::Hex(0x7aa0f0);
    switch (gacha->kind) {
        case PICKUP_GACHA:
            return Color::Hex(0xffb860);
        case LEGEND_GACHA:
            return Color::Hex(0xc890ff);
        case PICKUP_GACHA_CAMP_CAT:
            return Color::Hex(0xa0d878);
        case REWARD_GACHA:
            return Color::Hex(0x70d0c8);
        case STEPUP_GACHA:
        case SSR_RATEUP_GACHA:
            return Color::Hex(0xff8aa0);
        default:
            return Color::Hex(0xf0d070);
    }
}

std::string TagOf(const EntityCampaign* gacha) {
    // Asked before IsPermanent, so that an exchange without an end keeps its tag.
    if (gacha && gacha->kind == CAMPAIGN_KIND::ITEM_EXCHANGE) return "招待状";
    // GachaFair::Refresh hides the whole tag when this comes back empty.
    if (!gacha || gacha->IsPermanent()) return "";
    return gacha->kind == CAMPAIGN_KIND::FIRST_SALE ? "はじめて限定" : "期間限定";
}
std::string TimeOf(const EntityCampaign& gacha) {
    using enum CAMPAIGN_KIND;
    constexpr double kYear = 365 * 86400.0;  // for most, an offer to newcomers ends long before its campaign
    // Here the adverts left for today count, not the days, so this kind returns before any time is
    // looked at.
    if (gacha.kind == REWARD_GACHA) {
        const auto& adverts = Sys::DataStore()->m_RewardGacha;
        return fmt::format("残り回数 {}/{}", adverts.today_count, adverts.today_max_count);
    }
    // A welcome with a year or more to go isn't finished here: it falls through to the last line
    // and is treated like any other campaign. PeriodOf differs and shows nothing for it.
    if (IsWelcome(&gacha) && gacha.GetDiffTime() < kYear) {
        const auto left = gacha.GetDiffTimeLabel("あと");
        return left ? "終了まで" + *left : "";
    }
    return gacha.IsPermanent() ? "" : gacha.GetDiffTimeDaysLabel("あと").value_or("");
}

// Until when one may draw; by the second where it isn't long any more.
std::string PeriodOf(const EntityCampaign& gacha) {
    using enum CAMPAIGN_KIND;
    constexpr double kWeek = 7 * 86400.0, kYear = 365 * 86400.0;
    const auto& adverts = Sys::DataStore()->m_RewardGacha;
    // While today_max is set, the countdown runs to next_time, when adverts go on, rather than to
    // the end of the campaign.
    const bool rests = gacha.kind == REWARD_GACHA && adverts.today_max;
    const double left = rests ? adverts.next_time.SecondsSince(Sys::App()->GetExternalDateTime()) : gacha.GetDiffTime();
    // Rounds up, so 0.2 seconds still count as one. The clamp turns a time already past into 0 and
    // keeps huge spans below what an int can hold.
    const auto clock = [left] {
        return NimbrelUtil::GetRemainTimeHourText(static_cast<int>(std::ceil(std::clamp(left, 0.0, 1e9))));
    };
    // The cases below go from the special to the general, and the first that fits wins. Welcomes
    // come first, so neither their end date nor IsPermanent matters to them.
    if (IsWelcome(&gacha)) return left < kYear ? "開催期間あと\n" + clock() : "";
    if (rests) return "次の動画まで\n" + clock();
    if (gacha.IsPermanent()) return "";
    if (gacha.kind == LIMITED_GACHA && gacha.code == "pr_gacha") return gacha.GetDiffTimeDaysLabel("あと").value_or("");
    // The added second makes an end at 23:59:59 read as midnight of the following day. The last
    // line of this function does the same.
    if (gacha.kind == PICKUP_GACHA || gacha.kind == BASIC_GACHA_PICKUP)
        return "〜" + gacha.end_date.AddSeconds(1).Text("M月d日HH:mm");
    // These two are kept out of the countdown below, so they show their end date even in the last
    // week.
    const bool is_daily = gacha.code == "free_gacha" || gacha.code == "redraw_gacha";
    // With three days left a limited gacha gets the clock; with ten days left it goes on to the
    // end date.
    if (gacha.kind == LIMITED_GACHA && !is_daily && left < kWeek) return "あと" + clock();
    // The short "〜" is for limited gachas outside the three codes named here. Stairs get a word of
    // their own, and whatever remains gets the longest.
    const bool is_plain = gacha.kind == LIMITED_GACHA && !is_daily && gacha.code != "all_in_gacha";
    const char* word = is_plain ? "〜" : gacha.kind == STEPUP_GACHA ? "期間：〜" : "開催期間：〜";
    return word + gacha.end_date.AddSeconds(1).Text("M/d H:mm");
}

// Whom a basket of cats shows: those it features, then the rarest of the others.
List<int> CatsOf(const EntityCampaign& gacha) {
    constexpr int kMost = 3, kTicket = 7014;
    const PickupCampCatGachaParam* basket = NimbrelDef::GetPickupGachaCampCat(gacha.num);
    // Without a basket for this number there is nobody to show. ShowCats then hides all its
    // places.
    if (!basket) return {};
    // Both are lists: cats begins as a copy of those featured, others begins empty. kMost limits
    // only what is added later, so a basket that features four keeps all four.
    List<int> cats = basket->_pickup_camp_cats, others;
    // The others come from the box that is paid with tickets. Those already featured are passed
    // over, and without such a box the featured ones stand alone.
    if (const GachaBoxParam* box =
            NimbrelDef::GetGachaParam(GACHA_TYPE::PICKUP_GACHA_CAMP_CAT, basket->_type_num, GACHA_BOX_RESOUCE::TICKET,
                                      ARMS_KIND::MAX_NUM, kTicket, false))
        for (const GachaBoxRateRow& row : box->_item_List->param)
            if (ItemDef::IsCampCat(row._item_id) && !cats.Contains(row._item_id)) others.push_back(row._item_id);
    // Rarest first, while cats of equal rarity keep the order of the table. With one featured and
    // others of rarity 3, 5 and 5, the two of rarity 5 are added.
    std::ranges::stable_sort(others, std::greater(), [](int cat) { return ItemDef::GetItem(cat)->_rare; });
    // The second look at cats drops a cat that the box lists more than once, as others may hold it
    // twice.
    for (const int cat : others)
        if (cats.Count() < kMost && !cats.Contains(cat)) cats.push_back(cat);
    return cats;
}

// The usual one runs for good, but not those whom it features.
std::string PeriodNow(const Ptr<EntityCampaign>& gacha) {
    // May still be null when no campaign features anyone. Then there is no period to tell.
    const Ptr<EntityCampaign> told =
        gacha ? gacha : Sys::DataStore()->GetCampaignFirst(CAMPAIGN_KIND::BASIC_GACHA_PICKUP);
    return told ? PeriodOf(*told) : "";
}

// Welcomes are called by what one draw of them brings.
std::string NameOf(const GachaOffer& offer) {
    const EntityCampaign* gacha = offer.draw.campaign.get();
    const GachaBoxParam& box = *offer.draw.box;
    // The two values follow each other without a space: a box of ten without kinds of arms gives
    // "10連ガチャ". Where an agent has to be chosen, the offer's own label stays.
    if (!IsWelcome(gacha) || offer.asks_agent) return offer.label;
    return fmt::format("{}{}連ガチャ", HasArmsKinds(gacha) ? EnumText(box._arms_kind) : "", box._lot_count);
}

// Whoever came for one of them sees it at once, also the free one, which has its place at home.
Ptr<EntityCampaign> FindGacha(const std::string& named) {
    // Takes a bare code or one with its number, such as "free_gacha" or "free_gacha:3". A bare
    // code yields the first match in the order of the map. A campaign that is over or has no
    // offers for guns doesn't count.
    for (const auto& [key, gacha] : Sys::DataStore()->m_Campaign)
        if (gacha->IsValidDate() && (gacha->code == named || fmt::format("{}:{}", gacha->code, gacha->num) == named) &&
            !OffersOf(gacha, ARMS_KIND::GUN).empty())
            return gacha;
    return nullptr;
}

// Stalls where an invitation brings whom one wishes. That for newcomers shows to whoever holds one.
bool IsExchange(const Ptr<EntityCampaign>& gacha) { return gacha && gacha->kind == CAMPAIGN_KIND::ITEM_EXCHANGE; }
List<Ptr<EntityCampaign>> InvitationsNow() {
    constexpr int kForNewcomers = 7302;
    List<Ptr<EntityCampaign>> stalls;
    const auto add = [&](const char* code) {
        // A missing campaign is skipped and not added as null. That matters because a null entry
        // in m_Gachas stands for the usual gacha.
        if (const auto stall = Sys::DataStore()->GetCampaignFirst(CAMPAIGN_KIND::ITEM_EXCHANGE, code))
            stalls.push_back(stall);
    };
    add("exchange_select_agent");
    if (CurrentPlayer().m_Inventory._material->GetAmount(kForNewcomers) > 0) add("exchange_select_agent_newcomer");
    return stalls;
}

Routine ShowFair(Component& home, std::string child) {
    // Goods are asked for by their names, gachas with their numbers or without a word.
    const bool is_gacha = child.empty() || child == "gacha" || child.find(':') != child.npos || FindGacha(child);
    // Only a name without a colon that FindGacha doesn't know either gets here, and the fair isn't
    // opened for it.
    if (!is_gacha) co_return co_await ShowGoods(home, child);
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    const auto fair = Open<GachaFair>();
    // The order counts: until the lessons are over, CheckAndSetFirstInfo isn't called, so the mark
    // isn't used up and the help can still come later.
    if (lessons.IsEnd() && lessons.CheckAndSetFirstInfo(FIRST_INFO::FIRST_GACHA)) {
        const List<std::string> pages{"gacha",       "open_agent_weapon", "gacha_kind",     "gacha_gun",
                                      "gacha_armor", "gacha_tank",        "count_of_gacha", "weapon_priority"};
        // Saved before the help is shown, so the mark is already kept if somebody leaves in the
        // middle of the pages.
        SaveCurrentPlayer();
        co_await ShowHelp(home, pages);
    }
    if (const Ptr<EntityCampaign> wanted = FindGacha(child)) {
        co_await NextFrame();  // each of the two takes half a frame
        co_await Open<GachaPage>(wanted);
        // Draws on the page may have changed the pieces held and which stalls there are.
        fair->Refresh();
    }
    // Each round waits for the next answer of the same open fair. The value is the row passed to
    // Answer, and an empty one ends the loop and with it the page.
    while (const std::optional<int> chosen = co_await fair) {
        // Looked up before anything refreshes the fair, since Refresh rebuilds the list that the
        // row points into. It is copied, so the campaign stays alive while its page is open.
        const Ptr<EntityCampaign> gacha = fair->At(*chosen);
        if (IsExchange(gacha)) {
            // Hides the header's count of pieces for the exchange. The Refresh below opens it
            // again if it is no longer active by then.
            Sys::CmnUI()->CmnHeader()->_ItemCapitalUI->StartHide();
            co_await ShowExchange(home, gacha->code, gacha->num);
        } else {
            co_await Open<GachaPage>(gacha);
        }
        fair->Refresh();
    }
}
PAGE(SHOP, ShowFair)

}  // namespace

// ---- The stalls -----------------------------------------------------------------------------------------------------

void GachaFair::OnOpen() {
    // Comes first because it fills m_Gachas, from which the stars are picked below.
    Refresh();
    // One of the stars of the day speaks for their stall; without any, who has come along from the start does.
    struct Star {
        AGENT_ID agent;
        std::string line;
    };
    List<Star> stars;
    // The usual gacha is null and adds no star. Pickups and limited gachas give at most one each,
    // and none if AgentsOf finds nobody.
    for (const Ptr<EntityCampaign>& gacha : m_Gachas)
        if (gacha && (gacha->IsPickupGacha() || gacha->kind == CAMPAIGN_KIND::LIMITED_GACHA))
            for (const AGENT_ID agent : AgentsOf(gacha, 1)) stars.push_back({agent, LineOf(*gacha, agent)});
    const AGENT_ID first{1};
    const Star star = stars.empty() ? Star{first, "gacha_main"} : stars[Random::Range(0, stars.Count())];
    Figure->Show(star.agent);
    Balloon->SetSerifKey(star.line);
}

void GachaFair::Refresh() {
    const Ref<UIUserItemCapitalHeader> pieces = Sys::CmnUI()->CmnHeader()->_ItemCapitalUI;
    // Read before StartOpen can change it, because SetCapital is to learn whether the header was
    // already there.
    const bool is_here = pieces->Active();
    if (!is_here) pieces->StartOpen();
    pieces->SetCapital(kGoldPiece, CurrentPlayer().m_Inventory._material->GetAmount(kGoldPiece), is_here);
    // Row numbers are places in this list: fill reads it by row, and At gives ShowFair the
    // campaign for a clicked row. So whenever the list changes, the rows must be refreshed along
    // with it, as is done at the end.
    m_Gachas = GachasNow();
    for (const Ptr<EntityCampaign>& stall : InvitationsNow()) m_Gachas.push_back(stall);
    // The list keeps this beyond the call, so it captures only this and no locals. It reads
    // m_Gachas anew for each row, which lets later calls pass nothing but the count.
    const auto fill = [this](SceneObject& row, int i) {
        const Ptr<EntityCampaign>& gacha = m_Gachas[i];
        row.Get<Sprite>()->color = ColorOf(gacha.get());
        const Ref<Picture> banner = row.FindBelow("Banner")->Get<Picture>();
        Sys::Net()->GetTexture(banner, BannerOf(gacha.get()));
        const bool is_cats = gacha && gacha->IsPickupGachaCampCat();
        const List<int> cats = is_cats ? CatsOf(*gacha) : List<int>();
        // One of the two lists is always empty, so their counts can be added below to tell how
        // many faces there are.
        const List<AGENT_ID> agents = is_cats ? List<AGENT_ID>() : AgentsOf(gacha, 2);
        // With three cats only the first two are shown; with a single agent Face2 is switched off.
        for (int place = 0; place < 2; ++place) {
            const Ref<Sprite> face = row.FindBelow(place ? "Face2" : "Face1")->Get<Sprite>();
            face->Host().SetActive(place < cats.Count() + agents.Count());
            if (place < cats.Count())
                face->Set(Atlas::Find("Cats"), CatSprite(cats[place]));
            else if (place < agents.Count())
                face->Set(Atlas::Find("Faces"), BustSprite(agents[place]));
        }
        row.FindBelow("Name")->Get<Label>()->text = gacha ? gacha->title : "プレミアムガチャ";
        row.FindBelow("Words")->Get<Label>()->text =
            gacha ? gacha->sub_text : "相性武具といっしょに\n新しい仲間がやってくる";
        const std::string tag = TagOf(gacha.get());
        row.FindBelow("Tag")->SetActive(!tag.empty());
        row.FindBelow("TagWords")->Get<Label>()->text = tag;
        row.FindBelow("Time")->Get<Label>()->text = gacha ? TimeOf(*gacha) : "";
    };
    // The first time the list is given fill; afterwards a new count is enough to have the rows
    // filled again.
    if (List_Stalls->Count() > 0)
        List_Stalls->Refresh(m_Gachas.Count());
    else
        List_Stalls->Show(m_Gachas.Count(), Bound(this, fill));
}
void GachaFair::OnDestroy() {
    // Back at the title, the header may have gone first.
    if (const auto header = Sys::CmnUI() ? Sys::CmnUI()->CmnHeader() : nullptr) header->_ItemCapitalUI->StartHide();
    Super::OnDestroy();
}
void GachaFair::OnClickStall(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // Ends the wait in ShowFair, which gets this row as its answer.
    Answer(row);
}
Routine GachaFair::OnClickGoods() { co_await ShowGoods(*this, ""); }

// ---- One of them ----------------------------------------------------------------------------------------------------

void GachaPage::OnOpen(const Ptr<EntityCampaign>& gacha) {
    m_Gacha = gacha;
    Label_Title->text = gacha ? gacha->title : "プレミアムガチャ";
    Label_Text->text = gacha ? gacha->sub_text : "相性武具といっしょに\n新しい仲間がやってくる";
    Label_Period->text = PeriodNow(gacha);
    // Only a text with a picture behind it reacts to touch. OnClickText checks the same again for
    // itself.
    Label_Text->Get<TouchArea>()->SetEnabled(gacha && !gacha->pop_file.empty());
    const bool is_welcome = IsWelcome(gacha.get());
    // Stays empty for null, since IsWelcome is false then. That is what makes it right to follow
    // gacha on the next line.
    const std::string back = is_welcome ? "desc_backDisplay.png" : gacha ? gacha->bg_file : "";
    if (!back.empty()) Sys::Net()->GetTexture(Backdrop, CampaignPath(*gacha, back));
    if (is_welcome)
        Sys::Net()->GetTexture(Front, CampaignPath(*gacha, "desc_frontDisplay.png"));  // before who stands there
    const bool is_cats = gacha && gacha->IsPickupGachaCampCat();
    // For cats the list stays empty. Figure, plate, balloon, Turn and AskForFirst all go by that,
    // so it has to be filled before any of them.
    if (!is_cats) m_Agents = AgentsOf(gacha, 5);
    Root_Figure->SetActive(!m_Agents.empty());
    Plate->SetActive(!m_Agents.empty());
    Root_Cats->SetActive(is_cats);
    Button_Agents->SetActive(!is_cats);
    Button_About->SetActive(!PicturesOf(gacha).empty());
    Tab_Kind->Host().SetActive(HasArmsKinds(gacha.get()));
    // The order has to match the values of ARMS_KIND, as OnChangeKind casts the index of the tab
    // to a kind.
    Tab_Kind->SetTabs({"GUN", "ARMOR", "TANK"});
    // Must be set before OnChangeKind, whose Refresh reads it to keep the offers shut until the
    // server has answered.
    m_AsksCounts = Sys::DataStore()->m_IsOnline && !CountedBoxes(gacha).empty();
    OnChangeKind(0);
    // HasAllKinds looks through m_Offers, which are there only because OnChangeKind has run just
    // before.
    if (is_welcome && !HasAllKinds())
        Sys::Net()->GetTexture(Badge_Period, CampaignPath(*gacha, "desc_labelImage_72h.png"));
    if (is_cats) ShowCats();
    // Welcomes are left out because they bring their own slides through AskForSlide.
    if (!is_cats && !is_welcome) AskForFirst();
    Speak();
    // Not awaited: the page is usable for looking around while the answer is on its way, but its
    // offers stay shut.
    if (m_AsksCounts) AskCounts();
}

// The star of a fair, whoever keeps the legends, or else the shop's own girl.
void GachaPage::Speak() {
    Balloon->Host().SetActive(!m_Agents.empty());  // where cats come, only cats are there
    if (m_Agents.empty()) return;
    const GachaParam& fair = *Params::Gacha();
    AGENT_ID speaker{11};
    std::string line = "gacha_main";
    if (m_Gacha && m_Gacha->IsLegendGacha()) {
        speaker = fair.LegendGacha_AgentFace;
        line = fair.LegendGacha_SerifKey;
    } else if (m_Gacha && m_Gacha->IsPickupGacha()) {
        // There is at least one agent here, because an empty list has returned above.
        speaker = m_Agents[0];
        line = LineOf(*m_Gacha, speaker);
    }
    Speaker->Set(FaceSprite(speaker));
    Balloon->SetSerifKey(line);
}

void GachaPage::OnChangeKind(int tab) {
    m_Kind = static_cast<ARMS_KIND>(tab);
    Tab_Kind->SetSelect(tab);
    Refresh();
    // The slides belong to one kind, so they go before those of the new kind are asked for from
    // number 1.
    m_Slides.clear();
    AskForSlide(1);
    // A step of 0 stays with the same agent but shows the arms that suit them for the new kind.
    Turn(0);
}

// What explains the gacha stands before its stars, once it has come.
void GachaPage::AskForFirst() {
    const List<std::string> paths = PicturesOf(m_Gacha);
    if (paths.empty() || m_Agents.empty()) return;
    // For up to half a second nobody is shown, so the star doesn't flash up just before the
    // picture takes its place. OnFrame counts this down and brings the star if the picture is
    // late.
    m_Patience = 0.5f;
    Turn(0);
    Sys::Net()->GetTextureAsync(paths[0], Bound(this, [this](const Ptr<Texture>& texture) {
                                    m_Patience = 0;
                                    // The wait is already over at this point, so Turn brings the
                                    // star at once instead of the picture.
                                    if (!texture) return Turn(0);
                                    Info->texture = texture;
                                    // Keeps the proportions of the picture. At a width of 600, a
                                    // texture of 1200 by 900 gets a height of 450, and the frame
                                    // around it 464.
                                    Info->height = Info->width * texture->Height() / texture->Width();
                                    Info->Host().FindChild("Frame")->Get<Sprite>()->height = Info->height + 14;
                                    // From now on place 0 belongs to the picture, and the agents
                                    // come after it.
                                    m_HasInfo = true;
                                    // The agents have moved up by one place, so someone looking at
                                    // place 2 has to be at 3 to see the same one. Without a turn
                                    // so far, place 0 stays and the picture appears.
                                    if (m_HasTurned) ++m_Shown;  // whoever has gone on stays where they are
                                    Turn(0);
                                }));
}

// One draw for whatever comes, without a choice.
bool GachaPage::HasAllKinds() const {
    // Reads m_Offers, so the answer holds only after a Refresh for the current kind.
    return !HasArmsKinds(m_Gacha.get()) && std::ranges::none_of(m_Offers, &GachaOffer::asks_agent);
}

// The operators may have pictures for a newcomer's first offers. Without any, the agents stand there.
void GachaPage::AskForSlide(int number) {
    constexpr int kMost = 6;
    // Ends the chain of calls after the sixth picture, and keeps it from starting for null, for
    // which IsWelcome is false.
    if (!IsWelcome(m_Gacha.get()) || number > kMost) return;
    static constexpr const char* kNames[] = {"desc_gun", "desc_armor", "desc_tank"};
    // The first picture is "desc_gun_1.png" where there are kinds of arms, "slide_1.png" where one
    // draw brings everything, and "desc_1.png" where an agent is to be chosen.
    const std::string name = HasArmsKinds(m_Gacha.get()) ? kNames[static_cast<std::size_t>(m_Kind)]
                             : HasAllKinds()             ? "slide"
                                                         : "desc";
    // Asks for one picture at a time and for the next only when this one has come. So m_Slides
    // keeps the order of the numbers, and the first missing picture ends the row.
    Sys::Net()->GetTextureAsync(CampaignPath(*m_Gacha, fmt::format("{}_{}.png", name, number)),
                                Bound(this, [this, number, kind = m_Kind](const Ptr<Texture>& texture) {
                                    // The kind is remembered from when the picture was asked for.
                                    // One that arrives after a change of tab would otherwise end
                                    // up among the slides of another kind.
                                    if (!texture || kind != m_Kind) return;
                                    m_Slides.push_back(texture);
                                    Turn(0);
                                    AskForSlide(number + 1);
                                }));
}

void GachaPage::Refresh() {
    const UserGameData& player = CurrentPlayer();
    // Built anew each time, so what is closed or noted below lasts only until the next Refresh.
    m_Offers = OffersOf(m_Gacha, m_Kind);
    if (m_Gacha && m_Gacha->kind == CAMPAIGN_KIND::REWARD_GACHA && !HasAdvert()) {
        Label_Text->text = "動画読み込みに失敗しました\n時間を置いて再度お試しください";
        for (GachaOffer& offer : m_Offers) offer.is_open = false;
    }
    // Comes after the advert check and also replaces the notes. The offers open again when
    // AskCounts clears the flag and refreshes.
    if (m_AsksCounts)
        for (GachaOffer& offer : m_Offers) offer.is_open = false, offer.note = "確認中…";
    const auto fill = [this](SceneObject& row, int i) {
        const GachaOffer& offer = m_Offers[static_cast<std::size_t>(i)];
        const GachaDraw& draw = offer.draw;
        // Tickets are left out, as they are paid in pieces and not by a price in gems.
        const bool is_free = draw.kind != GachaDraw::Kind::Ticket && draw.Price() < 1;
        // The first that applies decides: a closed offer is gray even when it is free, and a free
        // one is green even when it brings ten.
        row.Get<Sprite>()->Set(!offer.is_open             ? "button_gray"
                               : is_free                  ? "button_green"
                               : draw.box->_lot_count > 1 ? "button_red"
                                                          : "button_orange");
        row.FindBelow("Words")->Get<Label>()->text = NameOf(offer);
        row.FindBelow("Note")->Get<Label>()->text = offer.note;
        // A lone word stands in the middle.
        const float middle = offer.note.empty() && !draw.TakesPaid() ? 4 : 14;
        // Words and price share one height, and each keeps its own place from left to right.
        for (const char* name : {"Words", "Price"}) {
            const Ref<SceneObject> part = row.FindBelow(name);
            part->SetPosition({part->Position().x, middle, 0});
        }
        const Ref<PriceTag> price = row.GetBelow<PriceTag>(true);
        row.FindBelow("Paid")->SetActive(draw.TakesPaid());
        if (draw.kind == GachaDraw::Kind::Ticket) {
            // What the box asks for per use, times the tickets of this draw: 2 per use and 10
            // tickets make 20. The last argument below tells the tag whether the player holds that
            // many.
            const int use = draw.box->GetTicketUseCount(draw.ticket_id) * draw.tickets;
            price->Icon->atlas = Atlas::Find("Items");
            price->Show(use, std::to_string(draw.ticket_id), draw.Held(CurrentPlayer()) >= use);
        } else {
            price->Icon->atlas = Atlas::Find("Common");
            price->Show(draw.Price(), "gem", draw.Held(CurrentPlayer()) >= draw.Price());
            // Comes after Show, so that this word stands whatever Show has put there.
            if (is_free) price->Label_Price->text = "無料";
        }
    };
    if (List_Offers->Count() > 0)
        List_Offers->Refresh(static_cast<int>(m_Offers.size()));
    else
        List_Offers->Show(static_cast<int>(m_Offers.size()), Bound(this, fill));

    Label_Gems->text = fmt::format("所持ジェム {}（有償 {}）", UniUtil::Get3ketaFormatStr(player.m_GemData.GetAmount()),
                                   UniUtil::Get3ketaFormatStr(player.m_GemData.GetPayAmount()));
    // Each draw brings golden pieces, and the cats' takes tickets.
    const int held = m_Gacha && m_Gacha->IsPickupGachaCampCat() ? BuyCatTickets::kTicket : kGoldPiece;
    Sys::CmnUI()->CmnHeader()->_ItemCapitalUI->SetCapital(held, TicketsOf(player, held), true);
    // How many things they would bring, each ticket by the first of its draws.
    int ticket = 0, things = 0;
    // Counts an offer only when its ticket differs from that of the offer before, which needs
    // offers for the same ticket to stand side by side. The division comes first and drops the
    // rest: 7 held at 2 per use make 3 draws, and with one item each 3 things.
    for (const GachaOffer& offer : TicketOffersOf(m_Gacha, m_Kind))
        if (const GachaDraw& draw = offer.draw; std::exchange(ticket, draw.ticket_id) != draw.ticket_id)
            things += draw.Held(player) / draw.box->GetTicketUseCount(ticket) * draw.ItemCount();
    Button_Ticket->SetActive(things > 0);
    // Keeps the badge short: 99 is still written out, 100 becomes "99+".
    Badge_Tickets->GetBelow<Label>()->text = things > 99 ? "99+" : std::to_string(things);
    ShowStand();
}

// Leaves only offers that bring a single thing and have a price of at least 1. m_IsBusy stays set
// when this returns, so OnFrame neither turns nor expires the page and Draw returns at once. A
// later Refresh would bring the other offers back.
void GachaPage::ShowLesson() {
    m_IsBusy = true;
    std::erase_if(m_Offers,
                  [](const GachaOffer& offer) { return offer.draw.ItemCount() > 1 || offer.draw.Price() < 1; });
    List_Offers->Refresh(static_cast<int>(m_Offers.size()));
}

// How far one is: towards the prize, or towards an exchange.
void GachaPage::ShowStand() {
    // Both are cleared first, because for most gachas nothing below sets them again and the last
    // state would remain.
    Label_Stand->text = "";
    Button_Points->SetActive(false);
    // Takes either kind of fair, as both have the same fields. It follows m_Gacha without a check,
    // so it may only be called where that is set.
    const auto show = [this](const auto& fair) {
        const int points = NimbrelDef::GetGachaPointAmount(*m_Gacha);
        // Counts down to the prize and stops at 1: with a limit of 100, 97 points leave 3 draws
        // and 100 points still say 1.
        if (fair._stock_mode)
            Label_Stand->text =
                fmt::format("最大あと[ffff00]{}回[-]で{}", std::max(fair._set_limited - points, 1), fair._stock_pr);
        else if (fair._set_limited >= 1)
            Label_Stand->text = fmt::format("キャラpt [ffff00]{}[-]/{}", points, fair._set_limited);
        // How many exchanges the points pay for: 450 points at 200 each make 2. The -1 stands for
        // a fair without an exchange, unlike 0, which means not enough points yet.
        return !fair._stock_mode && fair._set_limited >= 1 ? points / fair._set_limited : -1;
    };
    if (m_Gacha && m_Gacha->IsPickupGacha())
        if (const PickupGachaParam* fair = NimbrelDef::GetPickupGacha(m_Gacha->num)) {
            // At 0 the button shows without its badge; at -1 both stay away.
            const int exchanges = show(*fair);
            Button_Points->SetActive(exchanges >= 0);
            Badge_Points->SetActive(exchanges > 0);
            Badge_Points->GetBelow<Label>()->text = std::to_string(exchanges);
        }
    // For cats only the text is wanted. The result is dropped and Button_Points stays hidden.
    if (m_Gacha && m_Gacha->IsPickupGachaCampCat())
        if (const PickupCampCatGachaParam* basket = NimbrelDef::GetPickupGachaCampCat(m_Gacha->num)) show(*basket);
    ShowBonus();
}

// What a box brings besides; of stairs all steps tell it.
void GachaPage::ShowBonus() {
    const bool has_steps = m_Gacha && m_Gacha->kind == CAMPAIGN_KIND::STEPUP_GACHA;
    List<const GachaBoxParam*> boxes;
    if (has_steps)
        for (const int id : CountedBoxes(m_Gacha)) boxes.push_back(NimbrelDef::GetGacha(id));
    else if (Box())
        boxes.push_back(Box());
    // Counts things and is also the place of the latest one. It is raised before use, so the first
    // thing goes to place 1 and the heading at 0 is left alone.
    int things = 0;
    const List<Ref<SceneObject>> places = Bonus->Children();  // after the heading
    for (int step = 0; step < boxes.Count(); ++step)
        for (const ItemIdCount& thing : boxes[step]->_incentives) {
            // Leaves only the inner loop. Later boxes stop here at their first thing too, as the
            // count is already too high.
            if (++things >= places.Count()) break;
            const Ref<SceneObject>& place = places[things];
            ShowItem(*place->GetBelow<ItemIcon>(true), thing.item_id, fmt::format("×{}", thing.count));
            place->FindBelow("Step")->Get<Label>()->text = has_steps ? fmt::format("STEP{}", step + 1) : "";
        }
    // Takes back what was counted past the end. With a heading and three places, five things stop
    // the count at 4, and this makes it 3.
    things = std::min(things, places.Count() - 1);
    for (int i = 1; i < places.Count(); ++i) {
        const Ref<SceneObject>& place = places[i];
        place->SetActive(i <= things);
        // Centres the row with 112 between neighbours: three things stand at -112, 0 and 112, two
        // at -56 and 56.
        place->SetPosition({112 * (static_cast<float>(i) - static_cast<float>(things + 1) / 2), 0, 0});
    }
    Bonus->SetActive(things > 0);
}

void GachaPage::ShowCats() {
    const List<int> cats = CatsOf(*m_Gacha);
    // The places are fixed in the layout. Those left over are switched off, and cats beyond the
    // last place don't appear.
    for (int i = 0; i < Root_Cats->ChildCount(); ++i) {
        const Ref<SceneObject> cat = Root_Cats->Child(i);
        cat->SetActive(i < cats.Count());
        if (i >= cats.Count()) continue;
        const int id = cats[i];
        cat->Get<Sprite>()->Set(Atlas::Find("Cats"), CatSprite(id));
        // An id without an item gets an empty name instead of the one left from before.
        cat->FindBelow("N")->Get<Label>()->text = ItemDef::GetItem(id) ? ItemDef::GetItem(id)->_name : "";
        std::string skills;
        for (const ArmsSkillParam& skill : BestCat(id).GetSkill())
            skills += (skills.empty() ? "" : "\n") + skill._skill_name;
        cat->FindBelow("Skills")->Get<Label>()->text = skills;
    }
}

Routine GachaPage::OnClickCat(Ref<SceneObject> cat) {
    // The same list in the same order as in ShowCats, so the place of a child is also the place of
    // its cat.
    const List<int> cats = CatsOf(*m_Gacha);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    for (int i = 0; i < Root_Cats->ChildCount(); ++i)
        if (Root_Cats->Child(i) == cat) {
            const int id = cats[i];
            co_return (void) co_await Open<CatDetail>(id);
        }
}

// ---- Who comes along ------------------------------------------------------------------------------------------------

void GachaPage::Turn(int step) {
    // Taking time off infinity leaves infinity, so the countdown in OnFrame doesn't run out for
    // such a fair. The arrows still turn it.
    constexpr float kPause = 6, kNever = std::numeric_limits<float>::infinity();
    const PickupGachaParam* fair =
        m_Gacha && m_Gacha->IsPickupGacha() ? NimbrelDef::GetPickupGacha(m_Gacha->num) : nullptr;
    const bool tells_arms = fair && fair->_is_first_image_item_detail;  // the first one's are what it is about
    m_Turn = tells_arms ? kNever : kPause;
    const int panels = CountPanels();
    for (const Ref<SceneObject>& each : {Button_Next, Button_Prev}) each->SetActive(panels > 1);
    if (m_Agents.empty()) return;
    // A step of 0 leaves the wait alone; any real step ends it, whether or not the picture has
    // come. During the wait no star is in sight yet, so going on shows the first one and doesn't
    // skip to the second.
    const bool leaves_gap = step != 0 && std::exchange(m_Patience, 0.f) > 0;
    // Adding panels keeps the sum from going below zero, where % would give a negative place: from
    // 0 a step of -1 among 5 gives 4. Going forward out of the wait adds 0, going back still adds
    // -1.
    m_Shown = (m_Shown + (leaves_gap ? std::min(step, 0) : step) + panels) % panels;
    // There are three states: the picture, a star, or neither of them while the wait for the
    // picture lasts.
    const bool is_info = m_HasInfo && m_Shown == 0, is_star = !is_info && m_Patience <= 0;
    Info->Host().SetActive(is_info);
    Plate->SetActive(is_star || tells_arms);
    // Slides take the place of the figure as soon as there is one. Both are switched in the same
    // call, so they don't lie on top of each other.
    Slide->Host().SetActive(is_star && !m_Slides.empty());
    Figure->Host().SetActive(is_star && m_Slides.empty());
    // The place may go beyond the number of slides that have come, so it wraps around.
    if (!m_Slides.empty()) Slide->texture = m_Slides[m_Shown % m_Slides.Count()];
    const AGENT_ID agent = Star();
    Figure->Show(agent);
    Label_Name->text = AgentDef::GetName(agent);
    Sprite_Type->Set(TypeSprite(AgentDef::GetType(agent)));
    const int arms = AgentDef::GetOpenerArmsKind(agent, m_Kind);
    // May be null when no arms suit the agent. Then the text is emptied and the icon hidden, so
    // those of the last agent don't remain.
    const item_master_tblRow* info = ItemDef::GetItem(arms);
    Label_Arms->text = info ? fmt::format("相性武具　{}\n{}", info->_name, WorthOf(arms)) : "";
    Plate->GetBelow<ItemIcon>(true)->Host().SetActive(info);
    if (info) ShowItem(*Plate->GetBelow<ItemIcon>(true), arms);
    Button_Film->SetActive(AgentDef::HasAgentPv(agent));
    // Turn(0) only brings the view up to date. Without this it would slide in again with each
    // picture that arrives, and would count as a turn by hand.
    if (step == 0) return;
    m_HasTurned = true;
    // Comes in from the side one is turning to: a step of 1 starts at 60, a step of -1 at -60, and
    // both end at 0.
    Root_Figure->SetPosition({static_cast<float>(step) * 60, Root_Figure->Position().y, 0});
    Tween::Position(Root_Figure, {0, Root_Figure->Position().y, 0}, 0.3f).SetEase(Ease::OutCubic);
    // Made invisible first, so that the fade has something to start from.
    Figure->color.a = 0;
    FadeTo(Figure, 1, 0.25f);
}
void GachaPage::OnFrame() {
    // Set on each frame, because the period may be a clock that counts in seconds.
    Label_Period->text = PeriodNow(m_Gacha);
    // The time is taken off only while there is a wait, so this fires once, when it runs out. Turn
    // then finds it at or below 0 and shows the star.
    if (m_Patience > 0 && (m_Patience -= Clock::Delta()) <= 0) Turn(0);
    // Expire sets m_IsBusy before it waits, so the following frames don't start it again. During a
    // draw or in a window it is put off until the page is free. The usual gacha is null and
    // doesn't expire.
    if (!m_IsBusy && m_Gacha && !m_Gacha->IsValidDate()) Expire();
    // The time runs only while nothing is open and there is something to turn to. Turn sets m_Turn
    // anew, so a turn by hand also restarts the pause.
    if (!m_IsBusy && CountPanels() > 1 && (m_Turn -= Clock::Delta()) <= 0) Turn(1);
}
Routine GachaPage::Expire() {
    m_IsBusy = true;
    co_await Tell("期間限定ガチャは終了しました");
    // m_IsBusy stays set, as the page is being left and nothing should start on it any more.
    Back();
}
Routine GachaPage::OnClickDetail() {
    // Keeps the page from turning or expiring beneath the window. The methods below that open arms
    // or a film do the same.
    m_IsBusy = true;
    co_await Open<AgentDetail>(AtItsBest(Star()));
    m_IsBusy = false;
}
Routine GachaPage::OnClickArms() {
    m_IsBusy = true;
    const int arms = AgentDef::GetOpenerArmsKind(Star(), m_Kind);
    co_await Open<ArmsDetail>(arms);
    m_IsBusy = false;
}
Routine GachaPage::OnClickGems() {
    const QuestIncentiveData gems{INCENTIVE_KIND::GEM, 0, 1, "", 0, 0};
    co_await Open<AboutWindow>(gems);
}
Routine GachaPage::OnClickFilm() {
    m_IsBusy = true;
    co_await PlayAgentFilm(*this, Star());
    m_IsBusy = false;
}
Routine GachaPage::OnClickAgents() {
    // With the arms of all kinds, whichever is in sight.
    List<const GachaBoxParam*> boxes;
    // The first offer of each kind lends its box, and a kind without offers is left out.
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
        if (const std::vector<GachaOffer> offers = OffersOf(m_Gacha, kind); !offers.empty())
            boxes.push_back(offers[0].draw.box);
    if (boxes.empty()) co_return void(co_await Tell(kNoGacha));
    co_await Open<GachaAgents>(boxes, false);
}

// ---- Drawing --------------------------------------------------------------------------------------------------------

// The server has the last word on how often a box was drawn.
Routine GachaPage::AskCounts() {
    const JsonReqGetGachaCount request(CountedBoxes(m_Gacha));
    const auto answer = co_await Hear<JsonResGetGachaCount>(*this, request, true);
    // Without the counts the offers would stay shut, so the page is left.
    if (!answer) co_return Back();
    // Cleared before the Refresh below, which would otherwise shut the offers again.
    m_AsksCounts = false;
    // Stored before OffersOf and CloseFirstOffer are asked, so that they can go by the new counts.
    Sys::DataStore()->SetGachaCount(answer->gachaCount);
    if (CloseFirstOffer(CurrentPlayer(), *m_Gacha)) SaveCurrentPlayer();
    // Goes to the first kind that still has something to draw, in the order of the tabs.
    // OnChangeKind refreshes by itself, so the method ends there. If all are closed, the tab stays
    // and only the offers are refreshed.
    if (HasArmsKinds(m_Gacha.get()))
        for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
            if (std::ranges::any_of(OffersOf(m_Gacha, kind), &GachaOffer::is_open))
                co_return OnChangeKind(static_cast<int>(kind));
    Refresh();
}

Routine GachaPage::OnClickOffer(int row) {
    // The row may have no button at hand. Then an empty caption is passed on, as it is for
    // tickets.
    const Ref<SceneObject> button = List_Offers->RowAt(row);
    const Ref<Label> caption = button ? button->FindBelow("Words")->Get<Label>() : Ref<Label>();
    co_await Draw(m_Offers[static_cast<std::size_t>(row)], caption);
}
Routine GachaPage::OnClickTicket() {
    while (true) {  // whoever has more of them is back among them
        // Fetched anew in each round, because the draw before has used up tickets. The loop ends
        // when no offer is open any more or the window closes without a choice.
        const std::vector<GachaOffer> offers = TicketOffersOf(m_Gacha, m_Kind);
        if (std::ranges::none_of(offers, &GachaOffer::is_open)) co_return;
        const std::optional<int> chosen = co_await Open<GachaTickets>(offers);
        if (!chosen) co_return;
        co_await Draw(offers[static_cast<std::size_t>(*chosen)]);
    }
}
// Takes the offer as a copy: m_Offers can be rebuilt while the draw is awaited, and a reference
// into it would be left hanging.
Routine GachaPage::Draw(GachaOffer offer, Ref<Label> caption) {
    // A second tap during a draw or with a window open does nothing.
    if (m_IsBusy) co_return;
    m_IsBusy = true;
    co_await DrawGacha(*this, offer, caption);
    m_IsBusy = false;
    // The usual gacha has no campaign to pass on. It runs before Refresh, so the offers shown
    // already take the change into account.
    if (m_Gacha && CloseFirstOffer(CurrentPlayer(), *m_Gacha)) SaveCurrentPlayer();
    Refresh();
}

Routine GachaPage::OnClickRates() {
    // Starts from the current box and moves to larger ones that share its table. With boxes of one
    // and ten on the same table, the rates of the ten are shown; a box with another table doesn't
    // count, however large.
    const GachaBoxParam* box = Box();
    if (!box) co_return void(co_await Tell(kNoGacha));
    // One table serves one draw and ten, but only ten come with a promise.
    for (const GachaOffer& offer : m_Offers)
        if (offer.draw.box->_item_List == box->_item_List && offer.draw.box->_lot_count > box->_lot_count)
            box = offer.draw.box;
    co_await Open<GachaRates>(box);
}
Routine GachaPage::OnClickHistory() { co_await ShowGachaHistory(*this); }
Routine GachaPage::OnClickPoints() {
    // The exchange may have used up points, so stand and badge are brought up to date.
    co_await ExchangeGachaPointsOf(*this, m_Gacha);
    Refresh();
}
Routine GachaPage::OnClickText() {
    if (!m_Gacha || m_Gacha->pop_file.empty()) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const List<std::string> picture{CampaignPath(*m_Gacha, m_Gacha->pop_file)};
    co_await Open<PicturesWindow>(picture, m_Gacha->sub_text);
}
Routine GachaPage::OnClickAbout() {
    const List<std::string> paths = PicturesOf(m_Gacha);
    co_await Open<PicturesWindow>(paths);
}

}  // namespace zel
