// The way of a new player through the base: first gacha, equipment, first quest, first reward. Each lesson is saved
// when it ends, so that one who leaves in the middle begins the same lesson again.
#include "app/frame/app.h"
#include "app/outside/external.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/agents_equip.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/common.h"
#include "data/defs/params/gacha.h"
#include "data/player/battle_order.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/messages/daily.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "scenes/labo/labo.h"
#include "screens/agents/equip.h"
#include "screens/agents/page.h"
#include "screens/arms/card.h"
#include "screens/arms/tile.h"
#include "screens/gacha/draw.h"
#include "screens/gacha/page.h"
#include "screens/home/menu.h"
#include "screens/windows/achievements.h"
#include "ui/common/deal.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/lesson.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

using enum TUTORIAL_STATUS;

namespace {

constexpr AGENT_ID kAnn{1};
constexpr Vec2 kBelow{0, -250}, kBeside{-300, 90};
constexpr int kGift = 300;  // gems: the price of one draw

// Ends one lesson and begins the next. The order counts: the first report is made while the record
// still holds the finished lesson, the second when it holds the next one and has been handed over
// to be saved.
void GoOnTo(TUTORIAL_STATUS next) {
    ReportLesson(true);
    CurrentPlayer().m_TutorialData.SetStatus(next);
    Sys::DataStore()->SaveUserGameData(false);
    ReportLesson(false);
}

}  // namespace

// Plays the lessons in a single pass. lessons refers into the player's record, the same one that
// GoOnTo changes, so each if sees the status that the lesson before it has just set: from
// AFTER_BATTLE the way goes through FIRST_LABO, FIRST_GACHA and ARMS_EQUIP to FIRST_QUEST. The ifs
// must therefore keep this order and must not become else branches. It returns with the status at
// END.
Routine SceneLabo::learn() {
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    if (lessons._status == BEFORE_START || lessons._status == BATTLE_START || lessons._status == BATTLE_START2) {
        constexpr int kFirstStage = 10001;  // always begins anew: nobody is asked whether to take it up again
        // BATTLE_START2 leads to stage 1, the two others to kFirstStage. The wait below never
        // ends, so no menu is opened while the scenes change.
        Sys::Scene()->Jump("SceneBattle", lessons._status == BATTLE_START2 ? BattleOrder{{kAnn}, 1}
                                                                           : BattleOrder{{kAnn}, kFirstStage, false});
        co_await Until([] { return false; });
    }
    if (lessons._status == FIRST_TOWER) co_await leave("SceneQuest");
    if (lessons._status == AFTER_BATTLE) GoOnTo(FIRST_LABO);

    const auto menu = Open<HomeMenu>();
    m_Menu = menu.operator->();
    m_Menu->OpenOnly(MAIN_MENU_KIND::MAX_NUM);
    Guide& guide = Guide::Of(*m_Menu);
    // The one way that is open, and the player takes it.
    const auto point = [&](MAIN_MENU_KIND kind) {
        m_Menu->OpenOnly(kind);
        guide.AskFor(&m_Menu->Entry(kind).Host());
    };
    if (lessons._status == FIRST_LABO) {
        Sys::Sound()->PlaySE(SE_NAME::HELP_POP);
        co_await guide.Say(1001, 1002, kBelow);
        const List<std::string> pages{"how_to_be_strong"};
        co_await ShowHelp(*this, pages);
        GoOnTo(FIRST_GACHA);
    }
    if (lessons._status == FIRST_GACHA) {
        co_await guide.Say(1010, kBelow);
        const Rewards gift{{{INCENTIVE_KIND::GEM, 0, kGift, "", 0, 0}}, "アンからの贈りもの"};
        co_await Open<RewardWindow>(gift);
        const Ref<UIUserCapitalHeader> purse = Sys::CmnUI()->CmnHeader()->_CapitalUI;
        purse->StartOpen(false);
        purse->SetCapital(kGift, 0, true);  // only shown: the lesson spends it at once
        co_await guide.Say(1011, kBelow);
        point(MAIN_MENU_KIND::SHOP);
        co_await menu;
        co_await learnToDraw();
        // The header was filled by hand with 300, so it is emptied by hand, too; it then agrees
        // with the "300 → 0" in the question of learnToDraw.
        purse->SetCapital(0, 0, true);
        co_await guide.Say(1016, kBelow);
        purse->StartHide();
        playMusic();
        GoOnTo(ARMS_EQUIP);
    }
    if (lessons._status == ARMS_EQUIP) {
        // There must be something to put on.
        ArmsInventoryList& arms = *CurrentPlayer().m_Inventory._arms;
        // Guns only, because learnToEquip fills a gun's place. As long as GetItems finds one, a
        // lesson that is begun again adds no second.
        if (arms.GetItems(ARMS_KIND::GUN).empty()) arms.AddItem(3101, 1, true);
        co_await guide.Say(1020, kBelow);
        point(MAIN_MENU_KIND::AGENT);
        co_await menu;
        co_await learnToEquip();
        GoOnTo(FIRST_QUEST);
    }
    if (lessons._status == FIRST_QUEST) {
        Sys::Scene()->LoadAhead("SceneQuest");
        co_await guide.Say(1050, kBelow);
        point(MAIN_MENU_KIND::PROMENADE);
        co_await menu;
        // No GoOnTo here: the status stays FIRST_QUEST, and one who comes back with it is sent out
        // again. No lesson of this routine sets FIRST_ACHIEVEMENT either, so the next one is only
        // for a player who arrives with it.
        co_await leave("SceneQuest");
    }
    if (lessons._status == FIRST_ACHIEVEMENT) {
        co_await guide.Say(2010, kBelow);
        point(MAIN_MENU_KIND::MISSION);
        co_await menu;
        co_await learnOfRewards();
        GoOnTo(CLEARED);
    }
    if (lessons._status == CLEARED) {
        m_Menu->ShowAll();
        co_await guide.Say(1040, kBelow);
        const List<std::string> pages{"porpose_of_game_second",
                                      "difficult_to_listen",
                                      "get_weapon",
                                      "agent",
                                      "how_to_get_jem",
                                      "help",
                                      "open_stories"};
        co_await ShowHelp(*this, pages);
        co_await guide.Say(1041, 1042, kBelow);
        if (Sys::DataStore()->m_IsOnline && CurrentPlayer().CheckLoginBonus()) co_await takeLogin();
        m_Menu->ShowAll();
        guide.SetDispTutorialAttention(m_Menu->Badge_Mail->Parent(), false, true, true);
        co_await guide.Say(1043, 1044, kBelow);
        guide.RemoveTutorialAttention();
        endLessons();
    }
    if (!lessons.IsEnd()) lessons.SetStatus(END);  // a lesson that was left in another scene comes again there
}

// While a window comes in, a hasty second tap doesn't go on there without the lesson.
static Routine ComeIn(Component&) {
    // Touches stay off as long as hold lives, so it has to stand before the wait and needs a name;
    // a nameless one would end on its own line.
    const NoTouches hold;
    co_await Seconds(0.3f);
}

// Through the fair to the first box, as later on; what comes is sure.
Routine SceneLabo::learnToDraw() {
    {
        const auto fair = Open<GachaFair>();
        co_await ComeIn(*this);
        Guide& there = Guide::Of(*fair.operator->());
        co_await there.AskFor(fair->List_Stalls->RowAt(0));
        const auto page = Open<GachaPage>(Ptr<EntityCampaign>());
        page->ShowLesson();
        Guide& beside = Guide::Of(*page.operator->());
        const Ref<SceneObject> offer = page->List_Offers->RowAt(0);
        co_await beside.Say(1012, kBelow);
        beside.SetDispPeeping(page->Host().FindBelow("Tab_Kind"), 3.6f, 0.55f);
        co_await beside.Say(1013, kBelow);
        beside.SetDispPeeping(offer, 3.6f, 0.65f);
        co_await beside.Say(1014, kBelow);
        beside.RemoveTutorialAttention();
        co_await beside.Say(1015, kBelow);
        co_await beside.AskFor(offer);
        // The price is kGift and the rest a fixed 0, so the text reads "300 → 0". That fits only
        // as long as the header shows exactly the price of one draw, as learn() has set it.
        const std::string question =
            fmt::format("{}\n1回引きますか？\nジェム使用　{} → 0", NimbrelDef::GetGacha(1)->_name, kGift);
        co_await BoxAnswer(
            Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, "ガチャ", question, {}, {}, "引く"))
            .Sounding(SE_NAME::LAB_003_SELECT_MAIN);
    }
    ReportLesson(false, false, 1);
    co_await PlayFirstGacha(*this);
}

// Windows that the player opens while a lesson waits for it.
template <class W>
static Reply<Ref<W>> Awaited(Component& owner) {
    // Looks once a frame until the player's tap has brought the window, however long that takes.
    // One that is there already is taken without waiting for the next frame.
    Ref<W> window;
    while (!(window = Sys::CmnUI()->UIRoot()->GetBelow<W>())) co_await NextFrame();
    co_await ComeIn(owner);
    co_return window;
}

// Leads through three windows: the agent's page, opened here, the EquipWindow behind its button,
// and the EquipChoice behind place 0. Each Awaited needs the AskFor before it, for the window it
// looks for comes with that tap.
Routine SceneLabo::learnToEquip() {
    constexpr EquipPlace kHand{ARMS_KIND::GUN, 0};
    CurrentSettings()._IsAllArms = true;
    Perform(Unequip{kAnn, kHand});  // whoever left in the middle puts it on again
    const auto page = Open<AgentPage>(std::to_string(static_cast<int>(kAnn)));
    co_await ComeIn(*this);
    co_await Guide::Of(*page.operator->()).AskFor(page->Host().FindBelow("Button_Equip"));

    const Ref<EquipWindow> room = co_await Awaited<EquipWindow>(*this);
    Guide& guide = Guide::Of(*room);
    co_await guide.Say(1021, 1022, kBelow);
    // Each has a row of places.
    for (const int kind : {0, 1, 2}) {
        // Three places to a row, so 3 * kind + 1 is the middle one: places 1, 4 and 7, with the
        // words 1023, 1024 and 1025. The parent is taken to show the row instead of a single
        // place.
        guide.SetDispPeeping(room->Places[3 * kind + 1]->Host().Parent(), 3.6f, 1);  // with its words
        co_await guide.Say(1023 + kind, kBelow);
    }
    guide.SetDispPeeping(room->Places[4]->Host().Parent(), 3.6f, 3);
    co_await guide.Say(1026, kBelow);
    guide.RemoveTutorialAttention();
    co_await guide.Say(1027, 1028, kBelow);
    co_await guide.AskFor(&room->Places[0]->Host());

    const Ref<EquipChoice> choice = co_await Awaited<EquipChoice>(*this);
    Guide& beside = Guide::Of(*choice);
    // Row 0 has to exist, for it is the one the player is asked to take; learn() gave a gun to
    // whoever had none.
    const Ref<SceneObject> first = choice->List_Items->RowAt(0);
    beside.SetDispTutorialAttention(first, false, true, true);
    co_await beside.Say(1029, kBelow);
    beside.SetDispTutorialAttention(first->FindBelow("Strength"), false, true, true);
    co_await beside.Say(1030, kBelow);
    beside.SetDispTutorialAttention(first, false, true);
    co_await beside.Say(1031, kBelow);
    beside.RemoveTutorialAttention();
    co_await beside.AskFor(first);
    // choice is null once its window is gone, so that is tested before IsAsked. A window that has
    // closed already counts as answered.
    const auto chosen = [choice] { return !choice || !choice->IsAsked(); };
    const auto gone = [choice] { return !choice; };
    co_await Until(chosen);
    {
        const NoTouches hold;  // the room's way back lies free before the lesson goes on
        co_await Until(gone);
    }
    guide.SetDispTutorialAttention(&room->Card->Host(), false, true);
    co_await guide.Say(1032, kBeside);
    guide.RemoveTutorialAttention();
    co_await guide.Say(1033, kBeside);
}

Routine SceneLabo::learnOfRewards() {
    const auto window = Open<AchievementsWindow>(ACV_TYPE::IN_GAME);
    Guide& guide = Guide::Of(*window.operator->());
    co_await ComeIn(*this);
    co_await guide.Say(2011, 2012, kBelow);
    // With nothing to take there is no tap to ask for, and the lesson goes on to the tabs.
    if (const Ref<SceneObject> take = window->FirstTake()) co_await guide.AskFor(take);
    const auto told = [&] { return !window->IsBusy(); };
    co_await Until(told);
    // Counted apart from the tabs, because tab 3 is left out: tabs 0, 1, 2 and 4 go with the words
    // 2013, 2014, 2015 and 2016, and 2017 follows after the help.
    int comment = 2013;
    for (const int tab : {0, 1, 2, 4}) {  // for good, of the day, of the week, for a time
        guide.SetDispTutorialAttention(&window->Tab_Type->Tab_Buttons[tab]->Host(), tab > 0, true, true);
        co_await guide.Say(comment++, kBelow);
    }
    guide.RemoveTutorialAttention();
    const List<std::string> pages{"request"};
    co_await ShowHelp(*this, pages);
    co_await guide.Say(2017, kBelow);
    co_await guide.AskFor(window->Host().FindBelow("Close"));
}

// As in GoOnTo, the finished lesson is reported before the status changes, and the save comes
// after. There is no second report, because no lesson follows.
void SceneLabo::endLessons() {
    ReportLesson(true, true);
    SysDataStore& store = *Sys::DataStore();
    CurrentPlayer().m_TutorialData.SetStatus(END);
    store.SaveUserGameData(true);
    store.m_IsSetHomeReload = true;  // there is more to be told from now on
    SysExternal& outside = *Sys::External();
    outside.AnalyticsLogEvent("login");
    outside.AttributionLoginEvent(0);
    outside.AttributionLoginEvent(1);
    outside.AttributionTutorialEvent("tutorial_fin", true);
    outside.AnalyticsLogEvent("tutorial_complete", {});
    outside.ExecFirstPushNotification();
}

// What is for newcomers begins with it, and a report is told only once.
void SceneLabo::tellLessonsEnd() {
    const Ptr<EntityCustomer>& player = Sys::DataStore()->m_Customer;
    // exchange tests and marks in one step: the first call finds false, leaves true and goes on,
    // the next one turns back. Without a customer nothing is marked, so a later call can still
    // report.
    if (!player || std::exchange(player->is_tutorial_fin, true)) return;
    player->tutorial_end = Sys::App()->GetExternalDateTime();
    Owe(JsonReqTutorialProgress(END, Params::Cmn()->TutorialVersion, true, true, 0, false));
}

}  // namespace zel
