// What the player has done, seen and owned: a record, arms, people, stories to read again, shadows and films.
//
//   co_await Open<AlbumWindow>();                        // the stories, where keys open those that lie ahead
//   co_await Open<AlbumWindow>(AlbumWindow::Record);     // the whole book, of what is known already
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class ProfilePage;
struct Novel_TblRow;

// Everything that somebody says in the game.
class VoicesWindow : public Window<> {
    COMPONENT(VoicesWindow, Window<>)
    Ref<Label> Label_Title;
    Ref<RowList> List_Voices;

    void OnOpen(int agent);
    void OnClickVoice(int row);

  protected:
    void OnDestroy() override;

  private:
    struct Voice {
        std::string name, label;
    };
    std::vector<Voice> m_Voices;
    Ref<class SoundBase> m_Playing;
};

class AlbumWindow : public Window<> {
    COMPONENT(AlbumWindow, Window<>)
    enum Kind { Record, Arms, Agents, Stories, Enemies, Films };
    Ref<TabRow> Tab_Kind, Tab_Part;
    Ref<RowList> List_Things, List_Stories;
    Ref<Label> Label_Count, Label_Thing, Label_About, Label_Key;
    Ref<Sprite> Thing;
    Ref<SceneObject> Root_Things, Root_Stories, Button_Voice, Colours;
    Ref<ProfilePage> Root_Record;

    void OnOpen() { OnOpen(Stories); }
    void OnOpen(Kind first);
    void OnChangeKind(int kind);
    void OnChangePart(int part);
    void OnClickThing(int row);
    Routine OnClickStory(int row);
    Routine OnClickVoice();

  private:
    struct Entry {
        std::string atlas, sprite, name, about;
        bool is_known = false;
        int id = 0;                    // of an agent, a story or a film; an enemy's number in the book
        std::string note{}, banner{};  // beside the name, and behind it
    };
    Routine paintShadows();
    void fill();
    std::vector<const Novel_TblRow*> storiesOf(int part) const;
    void addStories();
    void addAgents();
    void addArms();
    void addEnemies();
    void addFilms();
    Reply<bool> unlock(const Entry& story);  // for a story key

    Kind m_Kind = Stories;
    bool m_HasKeys = false;  // which open stories
    int m_Part = 0;          // of the kind, as its tabs name them
    List<Entry> m_Entries;
    int m_Chosen = 0;
};

}  // namespace zel
