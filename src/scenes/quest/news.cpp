// What a battle has opened or brought, told on the way back.
#include "screens/quest/news.h"
#include "app/outside/share.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/objects.h"
#include "data/actions/quests_features.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/defs/settings.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/novel_def.h"
#include "data/player/quest_data.h"
#include "data/player/server_files.h"
#include "data/player/to_home.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "scenes/quest/quest.h"
#include "screens/quest/story_page.h"
#include "ui/common/arrival.h"
#include "ui/common/ask.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

namespace {

// Help pages that come when the player meets something for the first time.
struct Lesson {
    FIRST_INFO info;
    // Judges by the quest record alone; whether the lesson has been told already is checked
    // separately in NextLesson.
    bool (*is_due)(UserQuestUnlockData& quests);
    std::vector<std::string> pages;
    bool after_rewards = false;  // of which it tells
};
// Built once, on the first call. When several lessons are due, they are told in the order of this
// list.
const std::vector<Lesson>& Lessons() {
    static const std::vector<Lesson> lessons{
        {FIRST_INFO::FIRST_QUEST_STORY,
         [](UserQuestUnlockData& quests) { return quests.GetUnlockParam(1)._stage_progress >= 2; },
         {"to_see_stories_again"}},
        {FIRST_INFO::FIRST_AUTO_BATTLE,
         [](UserQuestUnlockData& quests) { return quests.IsUnlockAuto(); },
         {"auto_battle"}},
        {FIRST_INFO::FIRST_CIRCLE,
         [](UserQuestUnlockData& quests) { return quests.IsUnlockTeam() && FindPage(MAIN_MENU_KIND::TEAM); },
         {"team"}},
        {FIRST_INFO::FIRST_GET_ACCESSORY,
         [](UserQuestUnlockData& quests) { return quests.GetUnlockParam(3)._stage_progress >= 5; },
         {"ring"},
         true}};
    return lessons;
}
const Lesson* NextLesson(bool has_rewards) {
    // The check that also marks a lesson as told stands last in the condition, so a lesson that
    // isn't due yet, or must wait for the rewards, stays unmarked.
    for (const Lesson& lesson : Lessons())
        if (!(lesson.after_rewards && has_rewards) && lesson.is_due(CurrentPlayer().m_QuestUnlockData) &&
            CurrentPlayer().m_TutorialData.CheckAndSetFirstInfo(lesson.info))
            return &lesson;
    return nullptr;
}

// The first agent who has joined unseen, or nobody.
AGENT_ID Newcomer() {
    // The position in the list is the agent's number and a value above 0 means unseen: {0, 0, 1}
    // gives agent 2 and leaves {0, 0, 0}, so the next call finds the next one or nobody.
    List<int>& badges = CurrentPlayer().m_AgentUnlockData._able_unlock_new_badges;
    const auto found = std::ranges::find_if(badges, [](int badge) { return badge > 0; });
    if (found == badges.end()) return {};
    *found = 0;
    return AGENT_ID{static_cast<int>(found - badges.begin())};
}

// Some open later, and with them what is found there.
bool IsThere(SYSTEM_LOCK_KIND feature) {
    // Only the team depends on its page being there; every other feature counts as present at
    // once.
    return feature != SYSTEM_LOCK_KIND::TEAM_LOCK || FindPage(MAIN_MENU_KIND::TEAM);
}

News Of(const QuestIncentiveData& reward) {
    std::string text = NimbrelDef::GetIncentiveText(reward.m_Kind, reward.m_Data, reward.m_Count);
    // The text may have a place for the count: "{0} gems" with a count of 30 becomes "30 gems". A
    // text without it stays as it is.
    if (const std::size_t at = text.find("{0}"); at != std::string::npos)
        text.replace(at, 3, std::to_string(reward.m_Count));
    News news{reward.m_Title, text + "\nを獲得しました。"};
    news.reward = reward;
    return news;
}

}  // namespace

// Everything is told once, in this order, and each thing may bring others. Only rewards and the stage that opened are
// lost when the program ends meanwhile; all else waits in the player's record. What belongs to the story's map waits
// until the player comes there.
Routine SceneQuest::tellNews(StoryPage* story) {
    // Without a story map there are no controls to hide and no areas to open, and the lessons, the
    // opened stage and the features below are left for later.
    if (story) {
        Sys::CmnUI()->CmnHeader()->_ApUI->StartHide();
        story->ShowControls(false);
        if (CurrentPlayer().m_QuestUnlockData.IsUnlockNewArea(isHard())) {
            // Cleared because openAreas puts its own stage there, the first of the area it opened
            // last.
            m_To.opened_stage = 0;
            co_await openAreas(*story);
        }
        // Shown as closed for now, so that OpenStage can open it before the player's eyes when its
        // turn comes.
        if (m_To.opened_stage > 0) story->Map().Close(m_To.opened_stage);
    }
    bool has_rung = false;  // once for all rewards
    // Each round tells one thing and starts again from the top, so that whatever has come up
    // meanwhile takes its proper place. Each branch must use up what it tells, or the loop
    // wouldn't end.
    while (true) {
        if (const Lesson* lesson = story ? NextLesson(!m_To.rewards.empty()) : nullptr) {
            const List<std::string> pages(lesson->pages);
            co_await ShowHelp(*this, pages);
        } else if (!m_To.rewards.empty()) {
            // The news has its own copy of the reward, so the entry can be erased before the
            // window opens.
            const News news = Of(m_To.rewards[0]);
            m_To.rewards.erase(m_To.rewards.begin());
            if (!std::exchange(has_rung, true)) Sys::Sound()->PlaySE(SE_NAME::BATTLE_GEMGET);
            co_await Open<NewsWindow>(news);
        } else if (!m_To.found.empty()) {
            // Unlike the rewards above, everything found is told in a single window, and the list
            // is emptied in the same step.
            const Rewards found{std::exchange(m_To.found, {}), "影の落としもの", false, SE_NAME::POPUP};
            // The stage is taken out only when there is a story map. Otherwise m_To.opened_stage
            // keeps its value until the map is there.
            co_await Open<RewardWindow>(found);
        } else if (const int stage = story ? std::exchange(m_To.opened_stage, 0) : 0; stage > 0) {
            CurrentSettings().SetQuestLastStage(stage, false, false);
            {
                const NoTouches hold;  // the balloons would open their boxes under what follows
                co_await story->Map().OpenStage(stage);
            }
            story->ShowStage(stage);
        } else if (std::exchange(m_To.is_story_end, false)) {
            co_await Tell("昼のストーリーは、これでおしまいです。\nここまでの旅、おつかれさまでした！");
        } else if (const AGENT_ID agent = Newcomer(); agent != AGENT_ID{}) {
            // If the player chooses to go to the agent, this never comes back, and the words about
            // the newcomer below are not spoken.
            co_await openAgent(agent);
            if (story) co_await learnOfNewcomers(*story, agent);
        } else if (const std::optional<QuestSystemLockParam> feature = story ? NextFeature(IsThere) : std::nullopt) {
            co_await openFeature(*feature, *story);
            story->Refresh();
        } else if (!m_To.messages.empty()) {
            // Copied first, since erasing the entry destroys the text that the window is to show.
            const std::string message = m_To.messages[0];
            m_To.messages.erase(m_To.messages.begin());
            co_await Tell(message);
        } else {
            break;
        }
    }
    // Keeps the marks that were set only in memory on the way, such as those for lessons and
    // newcomers.
    Sys::DataStore()->SaveUserGameData(false);
    if (!story) co_return;
    story->ShowControls(true);
    // Comes after the controls are back, as this lesson ends by asking for a button on the page.
    co_await learnOfTowers(*story);
}

// Opens every area that is due, one after another, and leaves the first stage of the last one in
// m_To.opened_stage for tellNews to show.
Routine SceneQuest::openAreas(StoryPage& page) {
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    Ptr<QuestAreaData> area;
    // Several areas can be due at once. The outer variable keeps the latest, so after areas 4 and
    // 5 it is 5 whose first stage counts.
    while (const Ptr<QuestAreaData> next = quests.GetNextUnlockAbleArea(isHard())) {
        area = next;
        // Stories belong to the normal difficulty only; on hard the area opens without one.
        if (!isHard())
            if (const Novel_TblRow* story = NovelDef::GetNovel(NOVEL_KIND::AREA_UNLOCK, area->m_AreaId)) {
                CurrentPlayer().m_HistoryData.SetNovelUnlock(story->_novel_id);
                co_await playStory(story->_novel_id);
                // The story may have brought its own music, so the map's is started again.
                playMusic();
            }
        page.ShowStage(area->GetStageIds().front());
        {
            const NoTouches hold;
            // The first one is shown around in a lesson.
            co_await page.Map().OpenArea(area->m_AreaId, CurrentPlayer().m_TutorialData.IsEnd());
        }
        // Moves the record on to the next area. Without this step the loop would get the same area
        // again and never end.
        quests.SetNextUnlockAbleArea(isHard());
        page.Refresh();
    }
    quests.SetClearBadgeAll(isHard());
    Sys::DataStore()->SaveUserGameData(false);
    if (area) m_To.opened_stage = area->GetStageIds().front();
}

Routine SceneQuest::openAgent(AGENT_ID agent) {
    const std::string caption = ArrivalCaption(agent);
    // Whoever closes the window without going returns to the rest of the news.
    if (!co_await Open<ArrivalWindow>(agent, caption, "育成へ")) co_return;
    CurrentSettings().m_AgentID = agent;  // who stands there
    SaveCurrentSettings();
    // Saved before the jump, because the save at the end of tellNews isn't reached on this way.
    Sys::DataStore()->SaveUserGameData(false);
    Sys::Scene()->Jump("SceneLabo", ToHome{MAIN_MENU_KIND::AGENT, "strengthen"});
    // A condition that never comes true: the routine rests here until the scene goes, so that no
    // further news opens during the jump.
    co_await Until([] { return false; });
}

// Whoever is told of a new possibility can go there at once.
Routine SceneQuest::openFeature(const QuestSystemLockParam& feature, StoryPage& page) {
    using K = SYSTEM_LOCK_KIND;
    // Done before anything else, because some kinds below return without a window. The feature
    // must count as opened even then, or tellNews would be given it again and again.
    Perform(OpenFeature{feature});
    const UserGameData& player = CurrentPlayer();
    // The general wording, from which the cases below change only what differs for their kind.
    News news{"新機能開放！", "\"" + feature._name + "\"が新たに開放されました", "Quest", "feature"};
    // Must be filled for each kind whose window can send the player somewhere, since it is
    // dereferenced at the end. Sharing is the exception and returns before that.
    std::optional<ToHome> way;
    List<std::string> help;
    switch (feature._kind) {
        case K::REQUEST_REVIEW1:
        case K::REQUEST_REVIEW3:
            co_await askForReview(feature._kind == K::REQUEST_REVIEW1 ? 1 : 3, page);
            co_return;
        case K::CHANGE_OFFERWALL:
            co_return;
        case K::INVITE_CODE_INPUT: {
            // For those who came while there were invitations.
            const Ptr<EntityCampaign> campaign = Sys::DataStore()->GetCampaignFirst(CAMPAIGN_KIND::INVITE);
            const auto& customer = Sys::DataStore()->m_Customer;
            // Whoever finished the tutorial before the campaign began gets no invitation window:
            // with a start on day 10, an end on day 9 returns here, and one on day 10 goes on.
            if (!campaign || !campaign->IsValidDate() || !customer || customer->tutorial_end < campaign->start_date)
                co_return;
            news = {"招待コード", "お友だちの招待コードを入力すると、\nごほうびがもらえます", "Common", "chat"};
            news.go = "入力する";
            news.sound = SE_NAME::LAB_003_SELECT_MAIN;
            way = ToHome{MAIN_MENU_KIND::BANNER, campaign->code};
            break;
        }
        case K::USER_SHARE:
            news = {"シェアしよう！", "楽しい冒険を、お友だちにも教えてあげませんか？", "Common", "share"};
            news.go = "シェアする";
            news.picture = WithResourceVersion("share/share_banner.jpg");
            break;
        case K::ADD_AP:
            news.text = fmt::format("\"{}\"が{}まで開放されました", feature._name, player.m_Status.GetMaxAp());
            news.atlas = "Common";
            news.sprite = "ap";
            break;
        case K::AGENT_EVO_LOCK:
            news.go = "育成へ";
            way = ToHome{MAIN_MENU_KIND::AGENT, "strengthen"};
            break;
        case K::ARMS_LOCK:
            news.go = "武具強化へ";
            way = ToHome{MAIN_MENU_KIND::ARMS, "strengthen"};
            break;
        case K::EX_TOWER_LOCK:
            news.sprite = "tower";
            break;
        case K::QUEST_AUTO_LOCK:
        case K::TEAM_LOCK:
            news.text = "\"" + feature._name + "\"が開放されました";
            break;
        case K::OOPARTS_LOCK:
            news.text = "オーパーツを獲得しました。";
            help = {"ooparts_status", "ooparts_type_level", "ooparts_type_exp", "ooparts_check_status"};
            break;
        case K::ARTIFACT_LOCK:
            news.text = "アーティファクトを獲得しました。";
            break;
        default:
            break;
    }
    Sys::Sound()->PlaySE(SE_NAME::EV_SUC_01);
    const bool goes = co_await Open<NewsWindow>(news);
    // The help comes whether or not the player wants to go anywhere, and so before that answer is
    // acted on.
    if (!help.empty()) co_await ShowHelp(*this, help);
    if (!goes) co_return;
    if (feature._kind == K::USER_SHARE) {
        Host().GetOrAdd<ShareUtility>()->OnShareClick();
        co_return;
    }
    // The jump leaves tellNews unfinished, so its closing save has to be made here.
    Sys::DataStore()->SaveUserGameData(false);
    Sys::Scene()->Jump("SceneLabo", *way);
    // Rests here as openAgent does, so that tellNews doesn't go on while the scene changes.
    co_await Until([] { return false; });
}

// Asks whether the player likes the game. A yes leads to the public review, a no to a private
// opinion that goes to the server; the number tells which of the two occasions it was.
Routine SceneQuest::askForReview(int number, StoryPage& page) {
    UserHistoryData& history = CurrentPlayer().m_HistoryData;
    const auto& customer = Sys::DataStore()->m_Customer;
    // Players whom that agency brought are left in peace.
    if (history.m_IsClickOpinionFinish || !customer || customer->agency == "vidadadazid_int") co_return;
    if (co_await Confirm(
            "レビューのお願い",
            "このゲームを楽しめていますか？\nよろしければ、評価をお願い致します！\n高評価を頂けると、励みになります！",
            "はい", "いいえ")) {
        // Only a yes settles the matter. After a no to the first request the flag stays unset, so
        // the second one may still ask.
        history.m_IsClickOpinionFinish = true;
        Host().GetOrAdd<ReviewManager>()->RequestReview();
        co_return;
    }
    co_await Guide::Of(page).Say(5100, 5101);
    const std::optional<std::string> opinion = co_await Open<OpinionWindow>();
    if (!opinion) co_return;
    Texts post{{"body", *opinion},
               {"review_num", std::to_string(number)},
               {"customer_id", std::to_string(customer->user_id)},
               {"viewer_id", Sys::Net()->GetDeviceUDID()},
               {"version", Settings::Get().version}};
    // Comes after the fields above, so a system value of the same name replaces the one already
    // there.
    for (const auto& [name, value] : UniUtil::GetSysInfo()) post[name] = value;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = Reads<std::string>;
    // Builds a new request at each call, so it can be repeated. It refers to post, which lives in
    // this routine until Ask is done.
    const auto request = [&] { return Sys::Net()->CreateGameRequest(post, "Contacts", "review_post"); };
    co_await Ask(*this, request, asked);
    // A cancelled or failed sending ends quietly; thanks are given only when the server has
    // answered.
    if (asked->answered) co_await Tell("ご協力ありがとうございました。");
}

}  // namespace zel
