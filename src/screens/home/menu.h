// The home base: its menu, and the agent who stands there and speaks. It asks where the player wants to go:
//
//   const auto menu = Open<HomeMenu>();
//   while (const auto wish = co_await menu) …
#pragma once

#include <set>

#include "data/defs/enums/menu.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class HomeBanners;
class UIUserBPMini;
struct EntityCampaign;
struct EntityEventQuest;
struct JsonResChunkGetHomeData;
struct JsonResHome;
struct News;

// One way from there.
class HomeEntry : public Component {
    COMPONENT(HomeEntry, Component)
    MAIN_MENU_KIND kind = MAIN_MENU_KIND::MAX_NUM;
    Ref<Sprite> Board, Icon, Sprite_Lock;
    Ref<Label> Words, Number, Label_Lock;
    Ref<SceneObject> Badge, Lock;

    void ShowBadge(int count);  // 0: none
    void ShowMark(bool shown);  // where nothing is counted
    // `sign` stands on the button; without one it has a lock, and a tap tells why.
    void Close(const std::string& why, const std::string& sign = "");
    void Reopen() { Close(""); }
    const std::string& Why() const { return m_Why; }
    bool IsClosed() const { return Lock->ActiveSelf(); }

  private:
    std::string m_Why;
};

struct HomeWish {
    NESTED_ENUM(Kind, Page, Mail, News, Setting, Story, Ranking, Exchange, Advert, Beginner, Profile, Film, Campaign,
                Event, Games, Title)
    Kind kind = Kind::Page;
    MAIN_MENU_KIND page = MAIN_MENU_KIND::MAX_NUM;
    Ptr<EntityCampaign> campaign;
    Ptr<EntityEventQuest> event;
};

class HomeMenu : public Window<HomeWish> {
    COMPONENT(HomeMenu, Window<HomeWish>)
    Ref<SceneObject> Root_Left, Figure, Balloon, Change, Button_Next;
    Ref<AgentFigure> Sprite_Figure;
    Ref<Label> Label_Name, Label_Time, Label_Says;
    List<Ref<HomeEntry>> Entries;
    Ref<SceneObject> Badge_Mail, Badge_News, Badge_Film, Tile_Exchange, Tile_Advert, Tile_Beginner, Badge_Beginner,
        Tile_Film, Offers;
    Ref<HomeBanners> Banners;
    // Beside the way to calls for help: the points that they cost, and what waits there.
    Ref<UIUserBPMini> Points;
    Ref<SceneObject> Badge_Results, Mark_Raid, Mark_Gifts;

    void OnOpen();
    void Refresh();                                      // badges, locks and banners, after anything may have changed
    void SetBattle(bool waits) { m_HasBattle = waits; }  // one that was interrupted; then agents can't change
    void ShowNews(int unread, bool film);
    void ShowPeople(const JsonResHome& home);  // friends and calls for help
    HomeEntry& Entry(MAIN_MENU_KIND kind) const;
    // While somebody learns the game only one way is open, or none.
    void OpenOnly(MAIN_MENU_KIND kind);
    void ShowAll();                               // at the end of the lessons, though nothing answers yet
    void SetBusy(bool busy) { m_IsBusy = busy; }  // taps do nothing

    void OnClickEntry(Ref<SceneObject> button);
    void OnClickMail() { go(HomeWish::Kind::Mail); }
    void OnClickNews() { go(HomeWish::Kind::News); }
    void OnClickStory() { go(HomeWish::Kind::Story); }
    void OnClickExchange() { go(HomeWish::Kind::Exchange); }
    void OnClickAdvert() { go(HomeWish::Kind::Advert); }
    void OnClickBeginner() { go(HomeWish::Kind::Beginner); }
    void OnClickProfile() { go(HomeWish::Kind::Profile); }
    void OnClickFilm() { go(HomeWish::Kind::Film); }
    void OnClickTitle() { go(HomeWish::Kind::Title); }
    void OnClickBanner(int banner);
    void OnClickOffer(Ref<SceneObject> tile);
    void OnClickComputer();  // the game on other machines
    void OnClickFigure() { Speak(); }
    Routine OnClickChange();  // somebody else is to stand there
    void OnClickNext();       // the one whose number comes next
    void Speak();

  protected:
    void OnFrame() override;
    void OnDestroy() override;

  private:
    void go(HomeWish::Kind kind, MAIN_MENU_KIND page = MAIN_MENU_KIND::MAX_NUM);
    void showFigure();
    void stand(int agent);
    void showOffers();
    void showIcon(SceneObject& tile, const EntityCampaign& campaign);

    bool m_IsBusy = false, m_HasGreeted = false, m_HasBattle = false;
    MAIN_MENU_KIND m_Only = MAIN_MENU_KIND::MAX_NUM;
    bool m_IsLesson = false;
    std::int64_t m_Second = 0;         // that the clock has shown
    float m_Wait = 60, m_Silence = 0;  // until the next word, and until the last one goes
    Ref<class SoundBase> m_Voice;
    Ptr<JsonResChunkGetHomeData> m_News;
    std::set<std::string> m_Icons;  // asked for already
};

}  // namespace zel
