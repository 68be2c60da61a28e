#include "screens/windows/album.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/enemy_book.h"
#include "data/player/novel_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"
#include "net/records/events.h"
#include "ui/common/about.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(AlbumWindow, Tab_Kind, List_Things, List_Stories, Label_Count, Label_Name, Label_About, Label_Key, Thing,
       Root_Things, Root_Stories, Button_Voice, OnChangeKind, OnClickThing, OnClickStory, OnClickVoice)
FIELDS(VoicesWindow, Label_Title, List_Voices, OnClickVoice)
PREVIEW(AlbumWindow)
PREVIEW(VoicesWindow, 1)

namespace {

constexpr int kStoryKey = 7212;

}  // namespace

void AlbumWindow::OnOpen() {
    List<std::string> kinds{"ストーリー", "エージェント", "武具", "影"};
    if (IsRemoteOn("AlbumPvEnable")) kinds.push_back("動画");
    Tab_Kind->SetTabs(kinds);
    OnChangeKind(Stories);
}

void AlbumWindow::OnChangeKind(int kind) {
    m_Kind = static_cast<Kind>(kind);
    m_Entries.clear();
    static constexpr void (AlbumWindow::*kPages[])() = {&AlbumWindow::addStories, &AlbumWindow::addAgents,
                                                        &AlbumWindow::addArms, &AlbumWindow::addEnemies,
                                                        &AlbumWindow::addFilms};
    (this->*kPages[kind])();
    const auto known = std::ranges::count_if(m_Entries, &Entry::is_known);
    Label_Count->text = fmt::format("{} / {}", known, m_Entries.Count());
    Label_Key->text = fmt::format("ストーリーキー ×{}", CurrentPlayer().m_Inventory._material->GetAmount(kStoryKey));
    const bool read = m_Kind == Stories || m_Kind == Films;
    Root_Stories->SetActive(read);
    Root_Things->SetActive(!read);
    if (read) {
        List_Stories->Show(m_Entries.Count(), [this](SceneObject& row, int i) {
            const Entry& entry = m_Entries[static_cast<std::size_t>(i)];
            row.FindBelow("Title")->Get<Label>()->text = entry.is_known ? entry.name : "？？？";
            row.FindBelow("Note")->Get<Label>()->text = entry.note;
            row.FindBelow("Closed")->SetActive(!entry.is_known);
            row.FindBelow("Play")->SetActive(entry.is_known);
        });
        return;
    }
    List_Things->Show(m_Entries.Count(), [this](SceneObject& row, int i) {
        const Entry& entry = m_Entries[static_cast<std::size_t>(i)];
        const Ref<Sprite> picture = row.FindBelow("Picture")->Get<Sprite>();
        picture->Set(Atlas::Find(entry.atlas), entry.sprite);
        const float light = entry.is_known ? 1 : 0.12f;
        picture->color = {light, light, light, 1};
        row.FindBelow("Number")->Get<Label>()->text = entry.note;
    });
    if (!m_Entries.empty()) OnClickThing(0);
}

void AlbumWindow::OnClickThing(int row) {
    m_Chosen = row;
    const Entry& entry = m_Entries[static_cast<std::size_t>(row)];
    const bool stands = m_Kind == Agents;
    Thing->width = stands ? 360 : 260;
    Thing->height = stands ? 540 : 260;
    Thing->Set(Atlas::Find(entry.atlas), stands ? fmt::format("agent_stand_{:02}", entry.id) : entry.sprite);
    const float light = entry.is_known ? 1 : 0.12f;
    Thing->color = {light, light, light, 1};
    Label_Name->text = entry.note + "  " + (entry.is_known ? entry.name : "？？？？？");
    Label_About->text = entry.is_known ? entry.about : "";
    Button_Voice->SetActive(stands && entry.is_known);
}
Routine AlbumWindow::OnClickVoice() {
    const int agent = m_Entries[static_cast<std::size_t>(m_Chosen)].id;
    co_await Open<VoicesWindow>(agent);
}

// ---- Voices ---------------------------------------------------------------------------------------------------------

void VoicesWindow::OnOpen(int agent) {
    Label_Title->text = AgentDef::GetName(AGENT_ID{agent});
    for (int i = 0; i < static_cast<int>(AGENT_VOICE::MAX_NUM); ++i) {
        const AGENT_VOICE occasion{i};
        const std::string voice = AgentDef::GetVoice(AGENT_ID{agent}, occasion);
        if (Sys::Sound()->HasVoiceName(voice)) m_Voices.push_back({voice, AgentDef::GetVoiceLabel(occasion)});
    }
    List_Voices->Show(static_cast<int>(m_Voices.size()), [this](SceneObject& row, int i) {
        row.FindBelow("Words")->Get<Label>()->text = m_Voices[static_cast<std::size_t>(i)].label;
    });
}
void VoicesWindow::OnClickVoice(int row) {
    if (m_Playing) Sys::Sound()->StopVoice(m_Playing);
    m_Playing = Sys::Sound()->PlayVoice(m_Voices[static_cast<std::size_t>(row)].name, true);
}
void VoicesWindow::OnDestroy() {
    if (m_Playing && Sys::Sound()) Sys::Sound()->StopVoice(m_Playing);
}

// ---- What the pages show --------------------------------------------------------------------------------------------

void AlbumWindow::addAgents() {
    for (const Ptr<AgentUnlockParam>& agent : CurrentPlayer().m_AgentUnlockData._agents) {
        const AGENT_ID id = agent->_agent_id;
        const int number = static_cast<int>(id);
        if (number < 1 || AgentDef::GetName(id).empty() || (agent->IsLock() && AgentDef::IsEmpSecret(id))) continue;
        std::string about = AgentDef::GetCampName(AgentDef::GetCamp(id)) + "\n" + AgentDef::GetCommentData(id)._desc;
        const agent_master_tblRow& row = AgentDef::GetAgent(id);
        if (!row._artist.empty()) about += "\nイラスト：" + row._artist;
        if (row._voice && !row._cv.empty()) about += "\nCV：" + row._cv;
        m_Entries.push_back({"Faces", fmt::format("agent_img_{:02}", number), AgentDef::GetName(id), about,
                             !agent->IsLock(), number, fmt::format("No.{}", number)});
    }
}

void AlbumWindow::addArms() {
    const List<int>& books = CurrentPlayer().m_Inventory._arms->_books;
    const auto& atlases = Params::UICmn()->ItemAtlases;
    for (const auto& [id, item] : Sys::DataStore()->m_ItemMaster) {
        if (!ItemDef::IsArms(id)) continue;
        const bool known = books.Contains(id);
        if (item._secret && !known) continue;
        const std::string about = ItemExplanation(id);
        const auto atlas = static_cast<std::size_t>(std::clamp(item._atlas, 0, atlases.Count() - 1));
        m_Entries.push_back({atlases[atlas], std::to_string(id), item._name, about, known, id,
                             fmt::format("No.{}", m_Entries.Count() + 1)});
    }
}

void AlbumWindow::addEnemies() {
    const List<EnemyBookData>& book = CurrentPlayer().m_HistoryData.m_EnemyBookData;
    for (int i = 1; i < static_cast<int>(ENEMY_ID::MAX_NUM); ++i) {
        const ENEMY_ID id{i};
        const UIEnemyParam& enemy = EnemyDef::GetEnemyParam(id);
        const bool known = std::ranges::find(book, id, &EnemyBookData::_enemy_id) != book.end();
        if (enemy._no == 0 || enemy._name.empty() || (enemy._secret && !known)) continue;
        m_Entries.push_back({EnemyDef::GetEnemyIconAtlas(id, ENEMY_SKIN{}), EnemyDef::GetIconSpriteName(id),
                             enemy._name, enemy._desc, known, i, fmt::format("No.{}", enemy._no)});
    }
    std::ranges::stable_sort(m_Entries, {},
                             [](const Entry& entry) { return EnemyDef::GetEnemyParam(ENEMY_ID{entry.id})._no; });
}

// The story in its order, then what people tell of themselves. Chapters that lie ahead stay closed, but a key opens
// them.
void AlbumWindow::addStories() {
    const UserHistoryData& history = CurrentPlayer().m_HistoryData;
    int last = std::max(CurrentPlayer().m_QuestUnlockData.GetCurrentArea(), 1);
    for (const auto& [id, story] : Sys::DataStore()->m_NovelMaster) {
        const bool known = history.IsNovelUnlock(id);
        const bool is_story = story._group.starts_with("Chapter") || story._group == "story";
        const int chapter =
            is_story ? ParseNumber(std::string_view(story._group).substr(std::min<std::size_t>(7, story._group.size())))
                           .value_or(1)
                     : 0;
        if (story._group.empty() || story._group == "-") continue;
        if (is_story ? !known && chapter > last : !known && story._group.starts_with("event")) continue;
        if (story._group == "agent" && !known && AgentDef::IsEmpSecret(AGENT_ID{story._target_id}) &&
            CurrentPlayer().m_AgentUnlockData.GetParam(AGENT_ID{story._target_id})->IsLock())
            continue;
        m_Entries.push_back({"", "", story._title, "", known, id,
                             is_story                  ? fmt::format("第{}章", chapter)
                             : story._group == "agent" ? AgentDef::GetName(AGENT_ID{story._target_id})
                                                       : "イベント"});
    }
    std::ranges::stable_sort(m_Entries, {}, [&](const Entry& entry) {
        const Novel_TblRow& story = *NovelDef::GetNovel(entry.id);
        return story._group.starts_with("Chapter") ? ParseNumber(std::string_view(story._group).substr(7)).value_or(0)
                                                   : 1000;
    });
}

void AlbumWindow::addFilms() {
    for (const Pv_Master_TblRow& film : NimbrelDef::GetPvList())
        m_Entries.push_back({"", film._movie, film._title, "", true, film._pv_id, "動画"});
}

// ---- Reading again --------------------------------------------------------------------------------------------------

Routine AlbumWindow::OnClickStory(int row) {
    const Entry entry = m_Entries[static_cast<std::size_t>(row)];
    if (m_Kind == Films) {
        const auto over = std::make_shared<bool>(false);
        Sys::CmnUI()->MoviePlay(entry.sprite, [over] { *over = true; });
        const auto is_over = [over] { return *over; };
        co_await Until(is_over);
        co_return;
    }
    if (!entry.is_known && !co_await unlock(entry)) co_return;
    Sys::Sound()->StopBGMFadeOut(0.4f);
    Sys::CmnUI()->NovelPlay(entry.id, "album");
    const auto read = [] { return Sys::CmnUI()->IsNovelEnd; };
    co_await Until(read);
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGMFadeIn(Params::UICmn()->LaboBgm, 1, true);
}

Reply<bool> AlbumWindow::unlock(const Entry& story) {
    const int id = story.id;
    const std::string group = NovelDef::GetNovel(id)->_group;
    if (group.starts_with("event"))
        if (const auto event =
                Sys::DataStore()->m_EventQuest.Get(ParseNumber(std::string_view(group).substr(5)).value_or(0));
            event && event->IsValidDate() && event->ex_tower_tab == EX_TOWER_TAB{}) {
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
    CurrentPlayer().m_Inventory._material->RemoveItem(kStoryKey, 1);
    CurrentPlayer().m_HistoryData.SetNovelUnlock(id);
    Sys::DataStore()->SaveUserGameData(false);
    OnChangeKind(Stories);
    co_await Tell("ストーリーを開放しました");
    co_return true;
}

}  // namespace zel
