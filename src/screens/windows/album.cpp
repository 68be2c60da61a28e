#include "screens/windows/album.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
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
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(AlbumWindow, Tab_Kind, Tab_Part, List_Things, List_Stories, Label_Count, Label_Name, Label_About, Label_Key,
       Thing, Root_Things, Root_Stories, Button_Voice, OnChangeKind, OnChangePart, OnClickThing, OnClickStory,
       OnClickVoice)
FIELDS(VoicesWindow, Label_Title, List_Voices, OnClickVoice)
PREVIEW(AlbumWindow)
PREVIEW(VoicesWindow, 1)

namespace {

constexpr int kStoryKey = 7212;

enum StoryPart { Main, People, Events };
StoryPart PartOf(const Novel_TblRow& story) {
    if (NOVEL_KIND{story._kind} == NOVEL_KIND::CHARA_EPISODE) return People;
    return story._group.starts_with("Chapter") || story._group == "story" ? Main : Events;
}
bool HasEventStories() {
    return std::ranges::any_of(Sys::DataStore()->m_NovelMaster,
                               [](const auto& entry) { return entry.second._group.starts_with("event"); });
}

List<std::string> PartsOf(int kind) {
    static const std::vector<List<std::string>> parts{
        {"本編", "エージェント", "イベント"},
        {"すべて", "アタック", "ディフェンス", "テクニカル", "スペシャル"},
        {"銃", "防具", "タンク", "アクセサリ"},
        {"盤の影", "親分"},
        {"すべて"}};
    List<std::string> names = parts[static_cast<std::size_t>(kind)];
    if (kind == 0 && !HasEventStories()) names.pop_back();
    return names;
}

}  // namespace

void AlbumWindow::OnOpen() {
    List<std::string> kinds{"ストーリー", "エージェント", "武具", "影"};
    if (IsRemoteOn("AlbumPvEnable")) kinds.push_back("動画");
    Tab_Kind->SetTabs(kinds);
    OnChangeKind(Stories);
}

void AlbumWindow::OnChangeKind(int kind) {
    m_Kind = static_cast<Kind>(kind);
    Tab_Part->SetTabs(PartsOf(kind));
    OnChangePart(0);
}
void AlbumWindow::OnChangePart(int part) {
    m_Part = part;
    m_Entries.clear();
    static constexpr void (AlbumWindow::*kPages[])() = {&AlbumWindow::addStories, &AlbumWindow::addAgents,
                                                        &AlbumWindow::addArms, &AlbumWindow::addEnemies,
                                                        &AlbumWindow::addFilms};
    (this->*kPages[m_Kind])();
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
    Thing->Set(Atlas::Find(entry.atlas), stands ? StandSprite(AGENT_ID{entry.id}) : entry.sprite);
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
        if (m_Part > 0 && AgentDef::GetType(id) != AGENT_TYPE{m_Part - 1}) continue;
        const std::string camps = AgentDef::GetCampName(AgentDef::GetCamp(id));
        std::string about = (camps.empty() ? "無し" : camps) + "\n" + AgentDef::GetCommentData(id)._desc;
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
    std::vector<const item_master_tblRow*> listed;
    for (const auto& [id, item] : Sys::DataStore()->m_ItemMaster) {
        if (!ItemDef::IsArms(id) || (item._secret && !books.Contains(id))) continue;
        const int part = std::min(static_cast<int>(ArmsDef::GetArmsTypeNameKind(item._type)), 3);
        if (part == m_Part) listed.push_back(&item);
    }
    std::ranges::stable_sort(listed, {}, [](const auto* item) { return std::pair(item->_sort, item->_item_id); });
    for (const item_master_tblRow* item : listed) {
        const int id = item->_item_id;
        const auto atlas = static_cast<std::size_t>(std::clamp(item->_atlas, 0, atlases.Count() - 1));
        m_Entries.push_back({atlases[atlas], std::to_string(id), item->_name, ItemExplanation(id), books.Contains(id),
                             id, fmt::format("No.{}", m_Entries.Count() + 1)});
    }
}

// The plain ones first, by size and family. Who has no page yet appears once it was met.
void AlbumWindow::addEnemies() {
    const List<EnemyBookData>& book = CurrentPlayer().m_HistoryData.m_EnemyBookData;
    const auto add = [this](const std::string& atlas, const std::string& sprite, const std::string& name,
                            const std::string& about, bool known, int id) {
        m_Entries.push_back({atlas, sprite, name, about, known, id, fmt::format("No.{}", m_Entries.Count() + 1)});
    };
    const auto has = [&](ENEMY_ID id, int type, int rank) {
        return std::ranges::any_of(book, [&](const EnemyBookData& met) {
            return met._enemy_id == id && (type < 0 || met._enemy_type == type) &&
                   (rank < 0 || met._enemy_rank == rank);
        });
    };
    if (m_Part == 0) {
        static constexpr const char* kSizes[] = {"blavo_a_low", "blavo_a_middle", "blavo_a_high"};
        for (int i = 0; i < 3; ++i) {
            const ENEMY_NML_RANK rank{i + 1};
            add(EnemyDef::GetTypeEnemyIconAtlas(ENEMY_TYPE::NORMAL, rank, ENEMY_SKIN::NORMAL), kSizes[i],
                EnemyDef::GetName(ENEMY_TYPE::NORMAL, rank, ENEMY_SKIN::NORMAL),
                EnemyDef::GetDesc(ENEMY_TYPE::NORMAL, rank), has(ENEMY_ID::NORMAL, 0, i + 1), 1);
        }
        const List<UIEnemyParam>& families = Params::UICmn()->EmHighTypeParamTbl;
        for (int type = 1; type < std::min(families.Count(), static_cast<int>(ENEMY_TYPE::STOLEN)); ++type) {
            const UIEnemyParam& family = families[static_cast<std::size_t>(type)];
            const bool known = has(ENEMY_ID::NORMAL, type, -1);
            if (known || !family._secret)
                add(EnemyDef::GetTypeEnemyIconAtlas(ENEMY_TYPE{type}, ENEMY_NML_RANK::LOW, ENEMY_SKIN::NORMAL),
                    family._icon_name, family._name, family._desc, known, 1);
        }
    }
    const std::string& nobody = EnemyDef::GetEnemyParam(ENEMY_ID::NONE)._name;
    for (int i = 2; i < static_cast<int>(ENEMY_ID::MAX_NUM); ++i) {
        const ENEMY_ID id{i};
        const UIEnemyParam& enemy = EnemyDef::GetEnemyParam(id);
        const bool known = has(id, -1, -1);
        if (enemy._no == 0 || (!known && (enemy._secret || enemy._name == nobody))) continue;
        if (EnemyDef::IsBoss(id) != (m_Part == 1)) continue;
        add(EnemyDef::GetEnemyIconAtlas(id, ENEMY_SKIN{}), EnemyDef::GetIconSpriteName(id), enemy._name, enemy._desc,
            known, i);
    }
}

// The story in its order, then what people tell of themselves. Chapters that lie ahead stay closed, but a key opens
// them.
void AlbumWindow::addStories() {
    const UserHistoryData& history = CurrentPlayer().m_HistoryData;
    const int last = std::max(CurrentPlayer().m_QuestUnlockData.GetCurrentArea(), 1);
    std::vector<std::pair<int, const Novel_TblRow*>> listed;  // by chapter
    for (const auto& [id, story] : Sys::DataStore()->m_NovelMaster) {
        if (story._group.empty() || story._group == "-" || PartOf(story) != m_Part) continue;
        const bool known = history.IsNovelUnlock(id);
        int chapter = 0;
        if (m_Part == Main)
            chapter = ParseNumber(std::string_view(story._group).substr(std::min<std::size_t>(7, story._group.size())))
                          .value_or(1);
        const AGENT_ID agent{m_Part == People ? story._target_id : 0};
        const bool hidden = m_Part == Main     ? chapter > last
                            : m_Part == People ? AgentDef::IsEmpSecret(agent) &&
                                                     CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock()
                                               : true;
        if (known || !hidden) listed.emplace_back(chapter, &story);
    }
    std::ranges::stable_sort(listed, {}, &std::pair<int, const Novel_TblRow*>::first);
    for (const auto& [chapter, story] : listed)
        m_Entries.push_back({"", "", story->_title, "", history.IsNovelUnlock(story->_novel_id), story->_novel_id,
                             m_Part == Main     ? fmt::format("第{}章", chapter)
                             : m_Part == People ? AgentDef::GetName(AGENT_ID{story->_target_id})
                                                : "イベント"});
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
    OnChangePart(m_Part);
    co_await Tell("ストーリーを開放しました");
    co_return true;
}

}  // namespace zel
