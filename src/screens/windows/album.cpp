/*
 * Shows a collection in pages: arms, agents, stories, enemies and films, each with what the player
 * has or has not met yet, and a second window that plays an agent's voices. A change of tab sets
 * m_Kind and m_Part, and fill() then has one of the add functions build m_Entries from the master
 * tables and the player's records. The lists draw from m_Entries by row number and clicks look up
 * the same number, so a refill must be followed by a Show() or Refresh() of the list. Reading a
 * closed story first goes through unlock(), which spends a key, saves and refills the page.
 */
#include "screens/windows/album.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/big_boss_look.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/enemy_book.h"
#include "data/player/event_def.h"
#include "data/player/novel_def.h"
#include "data/player/remote.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/draw/ahead.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/events.h"
#include "screens/windows/profile.h"
#include "ui/common/about.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(AlbumWindow, Root_Record, Tab_Kind, Tab_Part, List_Things, List_Stories, Label_Count, Label_Thing, Label_About,
       Label_Key, Thing, Colours, Root_Things, Root_Stories, Button_Voice, OnChangeKind, OnChangePart, OnClickThing,
       OnClickStory, OnClickVoice)
FIELDS(VoicesWindow, Label_Title, List_Voices, OnClickVoice)
PREVIEW(AlbumWindow, AlbumWindow::Record)
PREVIEW(VoicesWindow, 1)

namespace {

// The material that unlock() spends, one for each story, and whose amount fill() writes into
// Label_Key.
constexpr int kStoryKey = 7212;
constexpr const char* kUnknown = "？？？？？？？？？";

// The values are the places of the tabs in PartsOf(Stories), and storiesOf() compares them with
// the tab's number. Events has to stay last, because its tab is dropped from the end when there
// are no such stories.
enum StoryPart { Main, People, Events };
// The kind is asked before the group, so an agent's episode goes to People whatever its group is
// called. What is neither that nor of the main story falls to Events, even if its group does not
// begin with "event".
StoryPart PartOf(const Novel_TblRow& story) {
    if (NOVEL_KIND{story._kind} == NOVEL_KIND::CHARA_EPISODE) return People;
    return story._group.starts_with("Chapter") || story._group == "story" ? Main : Events;
}
// "event12" gives 12. A group of another name, or one without a readable number, gives 0.
int EventIdOf(std::string_view group) {
    constexpr std::string_view kEvent = "event";
    return group.starts_with(kEvent) ? ParseNumber(group.substr(kEvent.size())).value_or(0) : 0;
}
// The one that has begun, or else the one that it came back from.
Ptr<EntityEventQuest> EventOf(const Novel_TblRow& story) {
    for (const std::string& group : {story._group, story._old_group}) {
        const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(EventIdOf(group));
        // Only the start is compared, so an event that is over still counts here. Whether it is
        // still running is asked separately, in unlock().
        if (event && event->start_date <= Sys::App()->GetExternalDateTime()) return event;
    }
    return nullptr;
}
// Looks through the whole table, read or not, so the tab for events does not depend on the
// player's progress.
bool HasEventStories() {
    return std::ranges::any_of(Sys::DataStore()->m_NovelMaster,
                               [](const auto& entry) { return entry.second._group.starts_with("event"); });
}

// Indexed by Kind; the first and the last have no parts. The order of names carries meaning:
// addArms() compares the number with ARMS_KIND, addAgents() takes 0 for everybody and the rest as
// AGENT_TYPE plus one, addStories() reads it as StoryPart, and addEnemies() takes 1 for bosses.
List<std::string> PartsOf(int kind) {
    static const std::vector<List<std::string>> parts{{},
                                                      {"銃", "防具", "タンク", "アクセサリー"},
                                                      {"すべて", "攻撃", "防御", "テクニカル", "特殊"},
                                                      {"本編", "エージェント", "イベント"},
                                                      {"盤の影", "ボス"},
                                                      {}};
    // A copy, since the table is shared by later calls and the last name may be taken off below.
    List<std::string> names = parts[static_cast<std::size_t>(kind)];
    if (kind == AlbumWindow::Stories && !HasEventStories()) names.pop_back();
    return names;
}

}  // namespace

void AlbumWindow::OnOpen(Kind first) {
    // Decided once, by the page that the window opens with. Somebody who opens it elsewhere and
    // turns to the stories later sees just those already read, and no line about keys.
    m_HasKeys = first == Stories;
    List<std::string> kinds{"きろく", "武具", "エージェント", "ストーリー", "影"};
    // A tab's number is used as the Kind, so the films, which may be switched off, come last and
    // their absence shifts no other page.
    if (IsRemoteOn("AlbumPvEnable")) kinds.push_back("動画");
    Tab_Kind->SetTabs(kinds);
    Tab_Kind->SetSelect(first);
    // This borrows m_Kind, m_Part and m_Entries before its first wait, so it has to stand ahead of
    // OnChangeKind(), which sets the kind and part that are really wanted.
    paintShadows();
    OnChangeKind(first);
}

// Theirs are the pictures that take longest. They are painted before somebody turns to them.
Routine AlbumWindow::paintShadows() {
    constexpr int kSeen = 24;
    m_Kind = Enemies;
    m_Part = 0;
    fill();
    // Taken out of the member, so the list outlives the wait while the window fills m_Entries with
    // another page. After the wait nothing of the window's own state is read.
    const List<Entry> shadows = std::exchange(m_Entries, {});
    co_await Seconds(0.5f);  // what is to be seen now comes first
    std::vector<const SpriteData*> pictures;
    for (int i = 0; i < std::min(shadows.Count(), kSeen); ++i)
        if (const Ptr<Atlas> atlas = Atlas::Find(shadows[i].atlas))
            pictures.push_back(atlas->GetSprite(shadows[i].sprite));
    PaintAhead(pictures);
}

// Starts again at the first part, as the old part's number may not exist among the new kind's
// tabs.
void AlbumWindow::OnChangeKind(int kind) {
    m_Kind = static_cast<Kind>(kind);
    Tab_Part->SetTabs(PartsOf(kind));
    OnChangePart(0);
}
void AlbumWindow::OnChangePart(int part) {
    m_Part = part;
    Root_Record->Host().SetActive(m_Kind == Record);
    Label_Count->Host().SetActive(m_Kind != Record);
    // The record has a panel of its own and no entries. It must return before fill(), whose table
    // holds a null pointer for this kind.
    if (m_Kind == Record) {
        Root_Stories->SetActive(false);
        Root_Things->SetActive(false);
        return Root_Record->Show();
    }
    fill();
    // Stories and films share the list of strips, and the other kinds share the grid with its
    // large picture.
    const bool read = m_Kind == Stories || m_Kind == Films;
    Root_Stories->SetActive(read);
    Root_Things->SetActive(!read);
    if (read) {
        // What a row may lack is switched both on and off here, so drawing it again after unlock()
        // also removes the "Closed" sign and brings the light from a half to full.
        List_Stories->Show(m_Entries.Count(), [this](SceneObject& row, int i) {
            const Entry& entry = m_Entries[i];
            const float light = entry.is_known ? 1 : 0.5f;
            const Ref<SceneObject> strip = row.FindBelow("Strip"), face = row.FindBelow("Face");
            strip->SetActive(!entry.banner.empty());
            strip->GetBelow<Picture>(true)->color = face->Get<Sprite>()->color = {light, light, light, 1};
            if (!entry.banner.empty() && Sys::Net())
                Sys::Net()->GetTexture(strip->GetBelow<Picture>(true), entry.banner);
            face->SetActive(!entry.atlas.empty());
            if (!entry.atlas.empty()) face->Get<Sprite>()->Set(Atlas::Find(entry.atlas), entry.sprite);
            // The words move 84 to the right to make room for a face, and stand at the edge where
            // the entry has none.
            row.FindBelow("Words")->SetPosition({entry.atlas.empty() ? 0.f : 84.f, 0, 0});
            row.FindBelow("Title")->Get<Label>()->text = entry.name;
            row.FindBelow("Note")->Get<Label>()->text = entry.note;
            row.FindBelow("Closed")->SetActive(!entry.is_known);
            row.FindBelow("Play")->SetActive(entry.is_known);
        });
        return;
    }
    List_Things->Show(m_Entries.Count(), [this](SceneObject& row, int i) {
        const Entry& entry = m_Entries[i];
        const Ref<Sprite> picture = row.FindBelow("Picture")->Get<Sprite>();
        picture->Set(Atlas::Find(entry.atlas), entry.sprite);
        // What is not known yet keeps 0.12 of its light, so its picture shows as a shadow.
        const float light = entry.is_known ? 1 : 0.12f;
        picture->color = {light, light, light, 1};
        row.FindBelow("Number")->Get<Label>()->text = entry.note;
    });
    // The first thing is chosen at once, so that the large picture belongs to the new page. An
    // empty page has no row 0 to read.
    if (!m_Entries.empty()) OnClickThing(0);
}

void AlbumWindow::fill() {
    // One function for each Kind, in the order of that enum. A new kind needs its place here, in
    // PartsOf() and among the tabs of OnOpen().
    static constexpr void (AlbumWindow::*kPages[])() = {nullptr,
                                                        &AlbumWindow::addArms,
                                                        &AlbumWindow::addAgents,
                                                        &AlbumWindow::addStories,
                                                        &AlbumWindow::addEnemies,
                                                        &AlbumWindow::addFilms};
    m_Entries.clear();
    (this->*kPages[m_Kind])();
    const auto known = std::ranges::count_if(m_Entries, &Entry::is_known);
    Label_Count->text = fmt::format("{} / {}", known, m_Entries.Count());
    Label_Key->text.clear();
    if (!m_HasKeys || m_Kind != Stories) return;
    Label_Key->text = fmt::format("ストーリーキー ×{}", CurrentPlayer().m_Inventory._material->GetAmount(kStoryKey));
    const List<std::string> parts = PartsOf(Stories);
    // The parts are counted through storiesOf(part), which leaves m_Part and m_Entries alone. The
    // total includes closed stories that a key could open: with 3 read of 10 listed, the part
    // shows "3 / 10".
    for (int part = 0; part < parts.Count(); ++part) {
        const std::vector<const Novel_TblRow*> stories = storiesOf(part);
        const auto open = std::ranges::count_if(stories, [](const Novel_TblRow* story) {
            return CurrentPlayer().m_HistoryData.IsNovelUnlock(story->_novel_id);
        });
        Label_Key->text += fmt::format("　　{} {} / {}", parts[part], open, stories.size());
    }
}

// Ordinary ones are of four types, and of four colours. Nothing for all others.
static List<std::string> ColoursOf(const Ptr<Atlas>& atlas, const std::string& sprite) {
    constexpr std::string_view kPlain = "blavo_a";
    constexpr std::array<const char*, 4> kEndings[] = {{"_attack_01", "_defense_01", "_tec_01", "_special_01"},
                                                       {"_attack", "_defence", "_tec", "_special"}};
    List<std::string> colours;
    // The letter after "blavo_" is the colour and the rest is kept: "blavo_a_low" becomes
    // blavo_a_low, blavo_d_low, blavo_t_low and blavo_s_low.
    if (sprite.starts_with(kPlain))
        for (const char* colour : {"blavo_a", "blavo_d", "blavo_t", "blavo_s"})
            colours.push_back(colour + sprite.substr(kPlain.size()));
    // Only the first ending of each set is looked up in the atlas, and the other three are taken
    // to be there with it. The first set found wins, as colours is no longer empty after it.
    for (const auto& endings : kEndings)
        if (colours.empty() && atlas && atlas->GetSprite(sprite + endings[0]))
            for (const char* ending : endings) colours.push_back(sprite + ending);
    return colours;
}

void AlbumWindow::OnClickThing(int row) {
    m_Chosen = row;
    const Entry& entry = m_Entries[row];
    const bool stands = m_Kind == Agents;
    // Agents are shown standing, in a tall frame and with another sprite than the bust in the
    // grid. The rest reuse the grid's sprite in a square.
    Thing->width = stands ? 252 : 260;
    Thing->height = stands ? 378 : 260;
    Thing->Set(Atlas::Find(entry.atlas), stands ? StandSprite(AGENT_ID{entry.id}) : entry.sprite);
    const float light = entry.is_known ? 1 : 0.12f;
    Thing->color = {light, light, light, 1};
    const Ptr<Atlas> atlas = Atlas::Find(entry.atlas);
    const List<std::string> colours = m_Kind == Enemies ? ColoursOf(atlas, entry.sprite) : List<std::string>();
    // Either the single picture or the group of colours is visible, never both.
    Thing->Host().SetActive(colours.empty());
    Colours->SetActive(!colours.empty());
    // ColoursOf() gives four names or none, so Colours needs at least four children, each with a
    // Sprite.
    for (int i = 0; i < colours.Count(); ++i) {
        const Ref<Sprite> one = Colours->Child(i)->Get<Sprite>();
        one->Set(atlas, colours[i]);
        one->color = Thing->color;
    }
    Label_Thing->text = entry.name;
    Label_About->text = entry.about;
    Button_Voice->SetActive(stands && entry.is_known);
}
Routine AlbumWindow::OnClickVoice() {
    const int agent = m_Entries[m_Chosen].id;
    co_await Open<VoicesWindow>(agent);
}

// ---- Voices ---------------------------------------------------------------------------------------------------------

void VoicesWindow::OnOpen(int agent) {
    Label_Title->text = AgentDef::GetName(AGENT_ID{agent});
    for (int i = 0; i < static_cast<int>(AGENT_VOICE::MAX_NUM); ++i) {
        const AGENT_VOICE occasion{i};
        const std::string voice = AgentDef::GetVoice(AGENT_ID{agent}, occasion);
        // Occasions without a recording are left out, so a row's number is a place in m_Voices and
        // not an AGENT_VOICE.
        if (Sys::Sound()->HasVoiceName(voice)) m_Voices.push_back({voice, AgentDef::GetVoiceLabel(occasion)});
    }
    List_Voices->Show(static_cast<int>(m_Voices.size()), [this](SceneObject& row, int i) {
        row.FindBelow("Words")->Get<Label>()->text = m_Voices[static_cast<std::size_t>(i)].label;
    });
}
void VoicesWindow::OnClickVoice(int row) {
    // The last voice is cut off first, so two never speak over each other. m_Playing is empty
    // until something was played.
    if (m_Playing) Sys::Sound()->StopVoice(m_Playing);
    m_Playing = Sys::Sound()->PlayVoice(m_Voices[static_cast<std::size_t>(row)].name, true);
}
void VoicesWindow::OnDestroy() {
    // Without this a voice would go on after its window is gone. The sound service is checked too,
    // for a window that is destroyed when there is none.
    if (m_Playing && Sys::Sound()) Sys::Sound()->StopVoice(m_Playing);
}

// ---- What the pages show --------------------------------------------------------------------------------------------

void AlbumWindow::addAgents() {
    for (const Ptr<AgentUnlockParam>& agent : CurrentPlayer().m_AgentUnlockData._agents) {
        const AGENT_ID id = agent->_agent_id;
        const int number = static_cast<int>(id);
        // Agents numbered below 1 or without a name are left out. Secret ones appear once they are
        // unlocked, while other locked ones are listed as shadows.
        if (number < 1 || AgentDef::GetName(id).empty() || (agent->IsLock() && AgentDef::IsEmpSecret(id))) continue;
        // Part 0 is everybody. Part 1 is AGENT_TYPE 0, part 2 is AGENT_TYPE 1, and so on.
        if (m_Part > 0 && AgentDef::GetType(id) != AGENT_TYPE{m_Part - 1}) continue;
        std::string camps = AgentDef::GetCampName(AgentDef::GetCamp(id));
        constexpr std::string_view kBetween = " / ";
        if (const std::size_t gap = camps.find(kBetween); gap != camps.npos) camps.replace(gap, kBetween.size(), "\n");
        const bool known = !agent->IsLock();
        std::string about =
            known ? (camps.empty() ? "無し" : camps) + "\n" + AgentDef::GetCommentData(id)._desc : "？？？？";
        // The artist and the speaker are added for locked agents as well; only the camp and the
        // description are held back.
        const agent_master_tblRow& row = AgentDef::GetAgent(id);
        if (!row._artist.empty()) about += "\nイラスト：" + row._artist;
        if (row._voice && !row._cv.empty()) about += "\nCV：" + row._cv;
        // In order: atlas, sprite, name, about, is_known, id and note. The number is kept as the
        // id because OnClickThing() and OnClickVoice() turn it back into an AGENT_ID.
        m_Entries.push_back({"Faces", BustSprite(id),
                             fmt::format("NO.{}  {}", number, known ? AgentDef::GetName(id) : kUnknown), about, known,
                             number, fmt::format("No.{}", number)});
    }
}

void AlbumWindow::addArms() {
    const List<int>& books = CurrentPlayer().m_Inventory._arms->_books;
    const auto& atlases = Params::UICmn()->ItemAtlases;
    std::vector<const item_master_tblRow*> listed;
    for (const auto& [id, item] : Sys::DataStore()->m_ItemMaster) {
        const ARMS_KIND kind = ArmsDef::GetArmsTypeNameKind(item._type);
        const bool has = books.Contains(id), is_cameo = kind == ARMS_KIND::CAMEO;
        // Cameos have no tab of their own and stand among the rings. Secret items stay out until
        // they are in the player's books.
        if (static_cast<int>(is_cameo ? ARMS_KIND::RING : kind) != m_Part || (item._secret && !has)) continue;
        // Of a cameo with several forms one is shown, rather one that the player has.
        const auto same = std::ranges::find_if(listed, [&](const auto* other) {
            return is_cameo && other->_serial == item._serial && !item._serial.empty();
        });
        // The first form found takes the place, and a later one replaces it only if the player has
        // it. Of three forms with just the second owned, the second is shown; with none owned, the
        // first. An empty serial matches nothing, so such cameos are listed singly.
        if (same == listed.end())
            listed.push_back(&item);
        else if (has)
            *same = &item;
    }
    // The item's id breaks ties of _sort, so the order does not depend on how the table is walked.
    std::ranges::stable_sort(listed, {}, [](const auto* item) { return std::pair(item->_sort, item->_item_id); });
    for (const item_master_tblRow* item : listed) {
        const int id = item->_item_id;
        // An atlas number outside the list is brought to its nearest end instead of reading past
        // it.
        const auto atlas = static_cast<std::size_t>(std::clamp(item->_atlas, 0, atlases.Count() - 1));
        const bool has = books.Contains(id);
        // The number shown is the place on this page, counted from 1, and not the item's id.
        m_Entries.push_back({atlases[atlas], std::to_string(id), has ? item->_name : kUnknown,
                             has ? ItemExplanation(id) : "", has, id, fmt::format("No.{}", m_Entries.Count() + 1)});
    }
}

// Guests of a feast look different at each; others bear a shield, only bring gold or experience, or were somebody else.
static bool HasPage(ENEMY_ID id) {
    return !EnemyDef::IsEventEnemy(id) && !EnemyDef::IsShield(id) && id != ENEMY_ID::RICHER && id != ENEMY_ID::EXPERT &&
           id != ENEMY_ID::JACK_AFTER;
}

// By the numbers that they have for good. Whoever has no page yet appears once it was met.
void AlbumWindow::addEnemies() {
    const List<EnemyBookData>& book = CurrentPlayer().m_HistoryData.m_EnemyBookData;
    const auto add = [this](const std::string& atlas, const std::string& sprite, const std::string& name,
                            const std::string& about, bool known, int number) {
        // An enemy not met yet keeps its name and loses only its description. The number also
        // becomes the id, by which the page is sorted at the end.
        m_Entries.push_back({atlas, sprite, fmt::format("NO.{}  {}", number, name), known ? about : "", known, number,
                             fmt::format("No.{}", number)});
    };
    // A negative type or rank matches any, so has(id, -1, -1) asks whether the enemy was met in
    // whatever form.
    const auto has = [&](ENEMY_ID id, int type, int rank) {
        return std::ranges::any_of(book, [&](const EnemyBookData& met) {
            return met._enemy_id == id && (type < 0 || met._enemy_type == type) &&
                   (rank < 0 || met._enemy_rank == rank);
        });
    };
    if (m_Part == 0) {
        static constexpr const char* kSizes[] = {"blavo_a_low", "blavo_a_middle", "blavo_a_high"};
        // The plain type has a page for each of its three ranks, numbered 1 to 3 from the one that
        // GetNo() gives. The other types below have one page each, known after a meeting at any
        // rank.
        for (int i = 0; i < 3; ++i) {
            const ENEMY_NML_RANK rank{i + 1};
            add(EnemyDef::GetTypeEnemyIconAtlas(ENEMY_TYPE::NORMAL, rank, ENEMY_SKIN::NORMAL), kSizes[i],
                EnemyDef::GetName(ENEMY_TYPE::NORMAL, rank, ENEMY_SKIN::NORMAL),
                EnemyDef::GetDesc(ENEMY_TYPE::NORMAL, rank), has(ENEMY_ID::NORMAL, 0, i + 1),
                EnemyDef::GetNo(ENEMY_ID::NORMAL) + i + 1);
        }
        // Of each ENEMY_TYPE.
        static constexpr int kNumbers[] = {0, 7, 6, 5, 41, 40, 39, 52, 54, 75, 77, 94, 95, 96, 109, 112};
        const List<UIEnemyParam>& families = Params::UICmn()->EmHighTypeParamTbl;
        // Starts at 1, since type 0 was added above, and ends before STOLEN. kNumbers is read by
        // the type's number and has places for 0 to 15, so a type added before STOLEN needs its
        // number there.
        for (int type = 1; type < std::min(families.Count(), static_cast<int>(ENEMY_TYPE::STOLEN)); ++type) {
            const UIEnemyParam& family = families[type];
            const bool known = has(ENEMY_ID::NORMAL, type, -1);
            if (known || !family._secret)
                add(EnemyDef::GetTypeEnemyIconAtlas(ENEMY_TYPE{type}, ENEMY_NML_RANK::LOW, ENEMY_SKIN::NORMAL),
                    family._icon_name, family._name, family._desc, known, kNumbers[type]);
        }
    }
    // Enemies that bear the same name as NONE have no name to show, so they stay out until they
    // were met.
    const std::string& nobody = EnemyDef::GetEnemyParam(ENEMY_ID::NONE)._name;
    for (int i = 2; i < static_cast<int>(ENEMY_ID::MAX_NUM); ++i) {
        const ENEMY_ID id{i};
        if (!HasPage(id)) continue;
        const UIEnemyParam& enemy = EnemyDef::GetEnemyParam(id);
        const bool known = has(id, -1, -1);
        // A page number of 0 keeps an enemy out even if it was met. Secret ones wait for the first
        // meeting.
        if (enemy._no == 0 || (!known && (enemy._secret || enemy._name == nobody))) continue;
        if (EnemyDef::IsBoss(id) != (m_Part == 1)) continue;
        // Where there is a big picture it is taken from the "Bosses" atlas; otherwise the icon and
        // its own atlas are used. Sprite and atlas have to be chosen by the same test.
        const std::string great = EnemyDef::GetBigBossPicture(id, 1);
        add(great.empty() ? EnemyDef::GetEnemyIconAtlas(id, ENEMY_SKIN{}) : AssetName("Bosses"),
            great.empty() ? EnemyDef::GetIconSpriteName(id) : great, enemy._name, enemy._desc, known, enemy._no);
    }
    // Types and single enemies were added in separate loops, and this merges them by page number.
    std::ranges::stable_sort(m_Entries, {}, &Entry::id);
}

// Where a story stands among those of its part: by chapter, as one plays it; agents as in their other lists.
static std::tuple<int, int, int> PlaceOf(const Novel_TblRow& story) {
    if (PartOf(story) == People) {
        const List<AGENT_ID>& order = Sys::DataStore()->m_AgentSortedIdList;
        // An agent missing from the sorted list gets the list's size as its place and so comes
        // last.
        return {static_cast<int>(std::ranges::find(order, AGENT_ID{story._target_id}) - order.begin()), 0, 0};
    }
    constexpr std::size_t kName = std::string_view("Chapter").size();
    // "Chapter3" gives 3. "story" is shorter than the prefix, so the cut is limited to its length,
    // nothing is left to parse and it counts as chapter 1.
    const int chapter =
        ParseNumber(std::string_view(story._group).substr(std::min(kName, story._group.size()))).value_or(1);
    const NOVEL_KIND kind{story._kind};
    const bool first = story._novel_id == 10000 || story._novel_id == 10001;
    // Within a chapter the two opening stories come first, then those of an area's unlocking, then
    // the rest, and those of its clearing last. The target's id settles what is left.
    const int place = first ? 0 : kind == NOVEL_KIND::AREA_UNLOCK ? 1 : kind == NOVEL_KIND::AREA_CLEAR ? 3 : 2;
    return {chapter, place, story._target_id};
}

// What was read. Where keys open stories, also those that lie ahead.
std::vector<const Novel_TblRow*> AlbumWindow::storiesOf(int part) const {
    const UserHistoryData& history = CurrentPlayer().m_HistoryData;
    const auto may_open = [](const Novel_TblRow& story) {
        const AGENT_ID agent{story._target_id};
        // The story of a secret agent would give the agent away, so it is offered only once that
        // agent is unlocked. Main stories may always be opened, those of events once their event
        // has begun.
        if (PartOf(story) == People)
            return !AgentDef::IsEmpSecret(agent) || !CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock();
        return PartOf(story) == Main || EventOf(story) != nullptr;
    };
    std::vector<const Novel_TblRow*> listed;
    std::map<std::string, int> groups;  // an event's stories stand together, where its first one does
    for (const auto& [id, story] : Sys::DataStore()->m_NovelMaster) {
        if (story._group.empty() || story._group == "-" || PartOf(story) != part) continue;
        // emplace() leaves a group alone that is already there, so its first story sets the place.
        // This comes before the test for read stories, so an event's place does not change with
        // what was read.
        groups.emplace(story._group, static_cast<int>(groups.size()));
        if (history.IsNovelUnlock(id) || (m_HasKeys && may_open(story))) listed.push_back(&story);
    }
    std::ranges::stable_sort(listed, {}, [&](const auto* story) {
        return part == Events ? std::tuple(groups[story->_group], 0, 0) : PlaceOf(*story);
    });
    return listed;
}
void AlbumWindow::addStories() {
    const UserHistoryData& history = CurrentPlayer().m_HistoryData;
    for (const Novel_TblRow* story : storiesOf(m_Part)) {
        // The id is the novel's, which OnClickStory() plays and unlock() looks up.
        Entry entry{"", "", story->_title, "", history.IsNovelUnlock(story->_novel_id), story->_novel_id};
        if (m_Part == Main) entry.note = fmt::format("第{}章", std::get<0>(PlaceOf(*story)));
        if (m_Part == People) {
            entry.atlas = "Faces";
            entry.sprite = FaceSprite(AGENT_ID{story->_target_id});
            entry.note = AgentDef::GetName(AGENT_ID{story->_target_id});
        }
        if (m_Part == Events) {
            const Ptr<EntityEventQuest> event = EventOf(*story);
            // The title comes from the event's settings, then from the event itself, and then from
            // a general word. A story that was read stays listed even when EventOf() finds no
            // event, hence the checks for null.
            entry.note = EventDef::GetSetting(EventIdOf(story->_group)).story_title;
            if (entry.note.empty()) entry.note = event ? event->title : "イベント";
            if (event)
                entry.banner =
                    EventPath(event->event_id, event->novel_banner_flg ? event->novel_banner_file : event->banner_file);
        }
        m_Entries.push_back(entry);
    }
}

void AlbumWindow::addFilms() {
    for (const Pv_Master_TblRow& film : NimbrelDef::GetPvList()) {
        // Films count as known from the start, so they never reach unlock(). The about field
        // carries the movie to be played and is not shown as text.
        Entry entry{"", "", film._title, film._movie, true, film._pv_id, "動画"};
        entry.banner = WithResourceVersion(fmt::format("special_pv/{}/{}", film._pv_id, film._banner));
        m_Entries.push_back(entry);
    }
}

// ---- Reading again --------------------------------------------------------------------------------------------------

Routine AlbumWindow::OnClickStory(int row) {
    // A copy, because unlock() refills m_Entries during the waits below and a reference into it
    // would no longer hold.
    const Entry entry = m_Entries[row];
    if (m_Kind == Films) {
        // Shared by the player's callback and the wait here, so the flag lives as long as either
        // of them needs it.
        const auto over = std::make_shared<bool>(false);
        Sys::CmnUI()->MoviePlay(entry.about, [over] { *over = true; });
        const auto is_over = [over] { return *over; };
        co_await Until(is_over);
        co_return;
    }
    // Once a story is unlocked it is played straight away. A refusal or a lack of keys ends the
    // click here, before the music is stopped.
    if (!entry.is_known && !co_await unlock(entry)) co_return;
    Sys::Sound()->StopBGMFadeOut(0.4f);
    Sys::CmnUI()->NovelPlay(entry.id, "album");
    const auto read = [] { return Sys::CmnUI()->IsNovelEnd; };
    co_await Until(read);
    // The music was faded out for the story and comes back only if the player has music switched
    // on.
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGMFadeIn(Params::UICmn()->LaboBgm, 1, true);
}

Reply<bool> AlbumWindow::unlock(const Entry& story) {
    const int id = story.id;
    const Ptr<EntityEventQuest> event = EventOf(*NovelDef::GetNovel(id));
    // A story of an event that is still running cannot be bought with a key, unless the event has
    // an ex_tower_tab other than the default. The test comes before the question, so no key is at
    // stake.
    if (event && event->IsValidDate() && event->ex_tower_tab == EX_TOWER_TAB{}) {
        co_await Tell("このストーリーはイベント開催期間の為\nまだ開放できません");
        co_return false;
    }
    if (!co_await Confirm("開放確認", "このストーリーはまだ開放されていません\nストーリーキーを使用して開放しますか？",
                          "使用する", "キャンセル"))
        co_return false;
    if (CurrentPlayer().m_Inventory._material->GetAmount(kStoryKey) < 1) {
        co_await Tell("ストーリーキーを所持していません");
        co_return false;
    }
    // The key is taken and the story marked before the one save, so both are stored together.
    CurrentPlayer().m_Inventory._material->RemoveItem(kStoryKey, 1);
    CurrentPlayer().m_HistoryData.SetNovelUnlock(id);
    Sys::DataStore()->SaveUserGameData(false);
    fill();
    // With keys the closed story was already listed, so number and order of rows stay the same and
    // only their look changes.
    List_Stories->Refresh(m_Entries.Count());  // in its place
    co_await Tell("ストーリーを開放しました");
    co_return true;
}

}  // namespace zel
