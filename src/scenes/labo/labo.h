// The home base, where players live between battles. Whoever leads here may say where to begin (data/player/to_home.h).
//
//   labo.cpp      the way in, the menu, and what it leads to
//   home_data.cpp what the server tells on the way in
//   errands.cpp   what is due when one comes home: bonuses, news, gifts, one after the other
//   campaigns.cpp where banners lead
//   lessons.cpp   a new player is led through it all
#pragma once

#include "app/frame/scene.h"
#include "data/player/to_home.h"
#include "engine/object/routine.h"
#include "net/messages/home.h"

namespace zel {

class HomeMenu;
struct EntityCampaign;
struct EntityEventQuest;
struct HomeWish;

class SceneLabo : public SceneBase {
    COMPONENT(SceneLabo, SceneBase)
    void Init() override;
    bool Load() override;
    bool Unload() override;

  private:
    Routine play();
    Routine follow(HomeWish wish);
    Routine openPage(MAIN_MENU_KIND kind, std::string child);
    Routine leave(std::string scene);  // doesn't come back
    Routine openSettings();
    Routine showLoginCalendar();
    Routine showUsualCalendar(bool has_host);
    Routine playFilm();
    Routine offerBattle();  // that was interrupted
    void showHeader(bool animate);
    void hideHeader();
    void playMusic();

    Routine refresh();
    void take(const JsonResHome& home);

    struct Errand {
        bool (SceneLabo::*is_due)() const;
        Routine (SceneLabo::*run)();
    };
    static const std::vector<Errand>& Errands();
    Routine runErrands();
    void settle();  // counts what has come together meanwhile
    bool isNewDay() const;
    Routine beginNewDay();
    bool hasLoginCampaign() const { return !m_LoginCampaigns.empty(); }
    Routine takeLoginCampaign();
    bool isLoginDue() const;
    Routine takeLogin();
    bool hasScores() const;
    Routine sendScores();
    bool isOutdated() const;
    bool hasNewHelpers() const;
    Routine sendHelpers();
    bool hasPopUps() const;
    Routine showPopUps();
    bool hasNews() const;
    Routine showNews();
    bool hasInvited() const { return home() && home()->invite_new_count >= 1; }
    Routine thankForInvitation();
    bool hasMessage() const { return home() && !home()->manage_message_data.empty(); }
    Routine showMessage();
    bool hasGems() const { return home() && home()->gem_incentive_exist; }
    Routine takeGems();
    bool isPassOver() const;
    Routine tellPassIsOver();
    bool hasOldPoints() const;
    bool hasOldMissions() const;
    Routine changeOldPoints();
    Routine takeOldMissions();

    Routine openCampaign(Ptr<EntityCampaign> campaign);
    Routine openEvent(Ptr<EntityEventQuest> event);
    Routine follow(Ptr<EntityCampaign> campaign, Ptr<EntityEventQuest> event);  // whichever there is
    Routine showLoginCampaign(std::string number, bool has_host = true);

    Routine learn();  // until the lessons are over, or lead to another scene
    Routine learnToDraw();
    Routine learnToEquip();
    Routine learnOfRewards();
    void endLessons();
    void tellLessonsEnd();  // as long as the server doesn't know of it

    const Ptr<JsonResChunkGetHomeData>& home() const { return m_News.getHomeData; }

    ToHome m_To;
    JsonResHome m_News;
    bool m_IsRefreshed = false, m_HasFinishedSales = false, m_HaveScoresFailed = false;
    List<std::string> m_LoginCampaigns;  // "code:number", whose gift of today waits
    Ref<HomeMenu> m_Menu;
};

void TakeOverOldNotes();  // of games before this one

}  // namespace zel
