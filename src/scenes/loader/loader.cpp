/*
 * Brings the packs of the game up to date and then loads the master data, in a scene of its own
 * that DownloadPacks adds and removes. load() is the whole path: the lists from the server are
 * sorted into packs to load and packs to fetch, the first are loaded, and what is still missing is
 * confirmed and downloaded. bundleNames, downloadSize and sizeAssets, filled on the way, are what
 * the download and its display reckon with. Callbacks only leave their outcome in fields and
 * flags, and the waiting routines look at these.
 */
#include "scenes/loader/loader.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/cipher.h"
#include "app/util/random.h"
#include "data/defs/enums/sound.h"
#include "data/defs/log_parameter.h"
#include "data/defs/names/se_name.h"
#include "data/defs/tables/agents.h"
#include "data/player/data_store.h"
#include "data/player/master_data.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/preferences.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/pack_tables.h"
#include "net/connection/sys_net.h"
#include "scenes/first_view.h"
#include "ui/common/ask.h"
#include "ui/common/root.h"

namespace zel {

NUMBER_ID(AGENT_ID);

FIELDS(SceneLoader, isCleanCache, notice, count, per, diff_time, progressImg, retryBtn, RootInfo,
       Obj_DownloadConfDialog, Label_DownloadSize, Tex_Main_Bg, TipsUI, Retry, OnClickButtonDownload,
       OnClickButtonCancel)

namespace {

constexpr int kTips = 5;
constexpr int kSleepSeconds = 420;
constexpr int kLocalNetwork = 2;  // what a phone would call this machine's connection

// These come when they are first needed.
constexpr std::string_view kLater[] = {"need/",           "texture/background",   "texture/bg_building",
                                       "texture/big_map", "animation_spine/boss", "enemy_/",
                                       "movie/"};
// Passed over in addition to kLater in a new game; "texture/" takes in the narrower texture
// entries above.
constexpr std::string_view kLaterForNewPlayers[] = {"texture/", "bufftext"};

bool StartsWithAny(std::string_view name, std::span<const std::string_view> starts) {
    return std::any_of(starts.begin(), starts.end(),
                       [name](std::string_view start) { return name.starts_with(start); });
}

}  // namespace

static List<AGENT_ID> TipsAgents() {
    const SysDataStore& store = *Sys::DataStore();
    if (!store.m_TipsAgentList.empty()) return store.m_TipsAgentList;
    std::vector<AGENT_ID> agents;
    for (const AGENT_ID id : store.m_AgentSortedIdList)
        if (!store.m_AgentMaster.At(static_cast<int>(id))._secret) agents.push_back(id);
    return List<AGENT_ID>(UniUtil::GetRandomList(agents, kTips));
}

// The added scene needn't be there at once, so the loader is looked for until it is found, and
// only then started. This returns when load() has run to its end; after a cancelled download it
// never does, and the restart takes over.
Routine DownloadPacks(Component& owner, bool is_newgame) {
    World::AddScene("SceneLoader");
    const auto loader = std::make_shared<Ref<SceneLoader>>();
    co_await Until([&] {
        if (const Ref<SceneObject> root = World::Find("/SceneLoader")) *loader = root->Get<SceneLoader>();
        return *loader != nullptr;
    });
    (*loader)->StartLoad(is_newgame);
    co_await Until([&] { return (*loader)->IsComplete(); });
    Sys::DataStore()->m_IsAssetBundleLoaded = true;
    World::RemoveScene("SceneLoader");
}

void SceneLoader::OnCreate() {
    RootInfo->SetActive(false);
    retryBtn->SetActive(false);
    notice->text = "";
    Tex_Main_Bg->texture = FirstViewBackground();
}
void SceneLoader::OnStart() {
    if (isCleanCache) NimbrelUtil::BundleCacheClean();
    AssetBundleManager::Initialize(NimbrelDef::GetResourceUrl(true));
    Sys::App()->SetSleepTime(0);
}
void SceneLoader::OnFrame() {
    // Only the download of one pack after another has a clock, so diff_time isn't written in the
    // other way. After a failure the countdown stops, too.
    if (!m_Clock || m_Download != Running) return;
    if (const std::optional<int> seconds = m_Clock->Move(Clock::Delta())) diff_time->text = DownloadTimeText(*seconds);
}

void SceneLoader::StartLoad(bool is_newgame) {
    isNewgame = is_newgame;
    showProgress(false);
    RootInfo->SetActive(true);
    load();
}

Routine SceneLoader::load() {
    notice->text = "更新チェック中";
    co_await fetchList("group_list.csv");
    readPackList(Sys::Net()->WWWClientResult()->WWWText);
    co_await fetchList("sound_list.csv");
    readSoundList(Sys::Net()->WWWClientResult()->WWWText);
    TipsUI->SetData(TipsAgents());
    TipsUI->Preload();
    co_await Until([this] { return TipsUI->IsLoaded(); });
    TipsUI->Open();
    // Must come before the question: a pack that proves broken here joins downloadAssets and has
    // to be counted in the size that the player confirms.
    co_await loadCached();
    co_await confirmDownload();
    if (isNewgame && !bundleNames.empty()) playOpeningMovie();
    co_await download();
    co_await ResourceLoad();
    // Whoever still sees the film goes on from there.
    if (isMoviePlaying) goDark();
    m_IsComplete = true;
}

// A network that wants to be signed in to answers everything with a page of its own.
static bool IsSoundList(std::string_view text) {
    // One fitting line is enough, such as "SE,name,file,0". Lines with fewer than four fields
    // don't count, and readSoundList passes over them as well.
    return std::ranges::any_of(Split(text, '\n'), [](std::string_view line) {
        const std::vector<std::string_view> fields = Split(line, ',');
        return fields.size() >= 4 && (fields[0] == "BGM" || fields[0] == "SE" || fields[0] == "VOICE");
    });
}

// No cache on the way may answer with an old list.
Routine SceneLoader::fetchList(std::string name) {
    const auto asked = std::make_shared<Asked>();
    asked->quiet = true;
    asked->sound = [name] {
        const std::string& text = Sys::Net()->WWWClientResult()->WWWText;
        return name == "sound_list.csv" ? IsSoundList(text) : !ReadPackOffers(text).empty();
    };
    const auto request = [name] {
        const std::string url = AssetBundleManager::AssetBundleDirectoryURL() + name;
        return Sys::Net()->CreateRequest(fmt::format("{}{}t={}", url, url.find('?') == url.npos ? "?" : "&",
                                                     DateTime::LocalNow().Text("yyyyMMddHHmmss")));
    };
    co_await Ask(*this, request, asked);
}

void SceneLoader::readPackList(std::string_view text) {
    PackTables& tables = *Sys::DataStore();
    for (const PackOffer& offer : ReadPackOffers(text)) {
        const std::string& name = offer.id.name;
        // Entered for each offer, even those passed over below, so that a pack left for later has
        // its id and checksum in the tables already.
        tables.m_AssetBundleNames[name] = offer.id;
        tables.m_AssetBundleCrcs[name] = offer.crc;
        if (!offer.size || StartsWithAny(name, kLater) || (isNewgame && StartsWithAny(name, kLaterForNewPlayers)))
            continue;
        // The stored text begins with the checksum and may go on after a bar: "123|x" is compared
        // as 123, and without a bar the whole text counts. If no number comes out of it, it equals
        // no checksum, and the pack is downloaded.
        const std::string cached = GamePreferences().GetText(AssetBundleManager::VersionKey(name));
        const bool current = ParseNumber<std::uint32_t>(cached.substr(0, cached.find('|'))) == offer.crc;
        (current ? loadAssets : downloadAssets).push_back(name);
        // Holds just the packs wanted now, there already or not. Its count is therefore the whole
        // that the progress log measures against, and its sizes are what downloaded files are
        // checked by.
        sizeAssets[name] = offer.size;
    }
}

void SceneLoader::readSoundList(std::string_view text) {
    const Ref<SysSound> sound = Sys::Sound();
    for (const std::string_view line : Split(text, '\n')) {
        const std::vector<std::string_view> fields = Split(line, ',');
        if (fields.size() < 4) continue;
        const std::string name(fields[1]), file(fields[2]), group(fields.size() > 4 ? fields[4] : "");
        // With four fields the fourth is the type, or 0 if it is no number. From five on the fifth
        // is the group and the type is 0, whatever the fourth says: "SE,a,b,1" gives type 1,
        // "SE,a,b,1,g" gives type 0 and group g.
        const auto type = static_cast<SOUND_LOAD>(fields.size() > 4 ? 0 : ParseNumber(fields[3]).value_or(0));
        if (fields[0] == "BGM") sound->SetBGMName(name, file, group, type);
        if (fields[0] == "SE") sound->SetSEName(name, file, group, type);
        if (fields[0] == "VOICE") sound->SetVoiceName(name, file, group, type);
    }
}

Routine SceneLoader::loadCached() {
    notice->text = "データ読み込み中";
    std::vector<PackId> packs;
    for (const std::string& name : loadAssets)
        if (!AssetBundleManager::Contains(name)) packs.push_back(Sys::DataStore()->m_AssetBundleNames.At(name));
    // Also keeps all from being 0, by which show() divides.
    if (packs.empty()) co_return;
    const int all = static_cast<int>(packs.size());
    const auto show = [this, all](int done) {
        progressImg->fill = static_cast<float>(done) / static_cast<float>(all);
        per->text = fmt::format("{}%", 100 * done / all);
        count->text = fmt::format("{}/{}", done, all);
    };
    show(0);
    showProgress(true);
    const auto loaded = std::make_shared<bool>(false);
    const auto update = [this, loaded, show, all](float, int file, bool isComplete, const std::string& broken,
                                                  std::uint64_t) {
        // A pack that can't be loaded isn't the end: confirmDownload finds it among the downloads
        // and fetches it again. file counts from 0, hence the 1 added below.
        if (!broken.empty()) downloadAssets.push_back(broken);
        show(isComplete ? all : std::min(file + 1, all));
        *loaded = isComplete;
    };
    Sys::App()->CheckTimeStart();
    AssetBundleManager::LoadAssetBundle(packs, Bound(this, update));
    co_await Until([&] { return *loaded; });
    Sys::App()->CheckTimeEnd("AssetBundleLoad");
}

Routine SceneLoader::confirmDownload() {
    for (const std::string& name : UniUtil::Shuffle(downloadAssets)) {
        if (AssetBundleManager::Contains(name)) continue;
        bundleNames.push_back(Sys::DataStore()->m_AssetBundleNames.At(name));
        downloadSize += sizeAssets.Get(name);
    }
    if (bundleNames.empty()) co_return;
    Label_DownloadSize->text = SizeText(downloadSize);
    Obj_DownloadConfDialog->SetActive(true);
    co_await Until([this] { return m_IsClickDownload || m_IsClickCancel; });
    Obj_DownloadConfDialog->SetActive(false);
    if (m_IsClickDownload) co_return;
    // After a cancel the wait below never ends, so load() doesn't go on to the download, and
    // m_IsComplete stays unset while the restart is under way.
    Sys::Scene()->ReqJumpAsync("SceneRestart", true);
    co_await Until([] { return false; });
}
// New players have something to see meanwhile.
void SceneLoader::playOpeningMovie() {
    // Set before the film starts, so that its end, however early, has the last word. load() looks
    // at it to see whether the film still runs.
    isMoviePlaying = true;
    Sys::CmnUI()->MoviePlay("Film/Opening", Bound(this, [this] { isMoviePlaying = false; }));
}
void SceneLoader::goDark() {
    RootInfo->SetActive(false);
    TipsUI->Host().SetActive(false);
    Tex_Main_Bg->color = {0, 0, 0, 1};
}
void SceneLoader::OnClickButtonDownload() {
    m_IsClickDownload = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
void SceneLoader::OnClickButtonCancel() {
    m_IsClickCancel = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
}

Routine SceneLoader::download() {
    if (bundleNames.empty()) co_return;
    Sys::App()->CheckTimeStart();
    // As many to fetch as are wanted at all: not one of them is here yet, so this is a first
    // download, and its beginning is logged.
    if (bundleNames.size() == static_cast<std::size_t>(sizeAssets.Count())) logFirstDownload(0);
    for (;;) {
        startDownload();
        co_await Until([this] { return m_Download != Running; });
        if (m_Download == Done) break;
        notice->text = "ダウンロードに失敗しました";
        showProgress(false);
        // Cleared before the button shows, or the tap of an earlier round would start the next try
        // at once.
        m_IsClickRetry = false;
        retryBtn->SetActive(true);
        co_await Until([this] { return m_IsClickRetry; });
        retryBtn->SetActive(false);
    }
    Sys::App()->CheckTimeEnd("AssetBundleDownload");
    notice->text = "ダウンロード完了";
    per->text = "100%";
    progressImg->fill = 1;
    diff_time->text = "";
}

// Packs that are there already are passed over, so a retry goes on where the last try failed.
void SceneLoader::startDownload() {
    notice->text = "ダウンロード中";
    showProgress(true);
    // Set before the download is started, so that an outcome reported during the call isn't
    // overwritten.
    m_Download = Running;
    // A new try measures anew: showDownload builds the next clock from what is still missing.
    m_Clock.reset();
    const AssetBundleManager::CheckAsset check = [sizes = sizeAssets](const std::string& name, std::uint64_t size) {
        const std::uint64_t listed = sizes.Get(name);
        if (size != listed) LogError("Invalid File : {}({} = {})", name, size, listed);
        return size == listed;
    };
    // The first way names the pack in its callback and can be cancelled, so one error calls off
    // the rest. The second gives an index into bundleNames, which isn't looked up on completion;
    // bundleNames must not change while it runs.
    if (Sys::DataStore()->m_IsNewAssetBundleDownload) {
        AssetBundleManager::DownloadAssetBundleTask(
            bundleNames,
            Bound(this,
                  [this](float, const PackId& pack, bool isComplete, const std::string& error, std::uint64_t bytes,
                         const AssetBundleManager::Cancel& cancel) {
                      if (!error.empty()) *cancel = true;
                      OnDownloading(pack.name, isComplete, error, bytes);
                  }),
            check);
    } else {
        AssetBundleManager::DownloadAssetBundle(
            bundleNames, 0,
            Bound(this,
                  [this](float, int fileIndex, bool isComplete, const std::string& error, std::uint64_t bytes) {
                      OnDownloading(isComplete ? "" : bundleNames.at(static_cast<std::size_t>(fileIndex)).name,
                                    isComplete, error, bytes);
                  }),
            check);
    }
    showDownload();
}

void SceneLoader::OnDownloading(const std::string& pack, bool isComplete, const std::string& error,
                                std::uint64_t bytes) {
    if (!error.empty()) {
        m_Download = Failed;
        if (isNewgame)
            Sys::Net()->SendActivityLog("first_download_error",
                                        {{"nw_type", kLocalNetwork}, {"file", pack}, {"error", error}});
        return;
    }
    // There is no clock in the other way of downloading, nor before showDownload has built it.
    if (m_Clock) m_Clock->Add(bytes);
    showDownload();
    if (isComplete) m_Download = Done;
}

// Counts anew at each call what AssetBundleManager has, instead of keeping a sum. So packs from an
// earlier try are included, and nothing has to be set back on a retry.
void SceneLoader::showDownload() {
    int files = 0;
    std::uint64_t size = 0;
    for (const PackId& pack : bundleNames) {
        if (!AssetBundleManager::Contains(pack.name)) continue;
        ++files;
        size += sizeAssets.Get(pack.name);
    }
    const int all = static_cast<int>(bundleNames.size());
    const bool several = Sys::DataStore()->m_IsNewAssetBundleDownload;
    if (!several && !m_Clock) m_Clock.emplace(downloadSize - size, all - files);
    // Several at once are measured in bytes. One after another they are measured in files, with
    // the one under way counted: 1 of 4 there gives "2/4" and 50%, and min keeps the last from
    // becoming "5/4". all is at least 1, since download() turns back on an empty list.
    const float share = several
                            ? static_cast<float>(size) / static_cast<float>(std::max<std::uint64_t>(downloadSize, 1))
                            : static_cast<float>(std::min(files + 1, all)) / static_cast<float>(all);
    progressImg->fill = share;
    if (several) {
        constexpr double kMega = 1 << 20;
        per->text = fmt::format("{:.2f}%", share * 100);
        count->text = fmt::format("{:.2f}MB / {:.2f}MB", static_cast<double>(size) / kMega,
                                  static_cast<double>(downloadSize) / kMega);
    } else {
        per->text = fmt::format("{}%", static_cast<int>(share * 100));
        count->text = fmt::format("{}/{}", std::min(files + 1, all), all);
    }
    // Packs that were there before the download count as done. With 200 wanted, 150 to fetch and
    // 30 of these here, it is 80 * 10 / 200 = 4, logged as 40. Each tenth is logged once at most,
    // and a leap from 4 to 6 logs only 60.
    const int tenth = (sizeAssets.Count() - all + files) * 10 / sizeAssets.Count();
    if (isNewgame && tenth > m_LoggedTenth) logFirstDownload(10 * (m_LoggedTenth = tenth));
}

void SceneLoader::showProgress(bool shown) {
    for (const Ref<Label>& label : {per, count, diff_time}) label->Host().SetActive(shown);
    progressImg->Host().SetActive(shown);
}

void SceneLoader::logFirstDownload(int percent) const {
    // start_index is how many wanted packs were here before: 200 wanted and 150 to fetch give 50,
    // the same in each report of a run. At 0 percent the elapsed time is put down as 0 without
    // reading the clock.
    Sys::Net()->SendActivityLog("first_download_progress",
                                {{"progress", percent},
                                 {"nw_type", kLocalNetwork},
                                 {"elapsed", percent ? std::strtod(Sys::App()->GetCheckTime().c_str(), nullptr) : 0.0},
                                 {"start_index", sizeAssets.Count() - static_cast<int>(bundleNames.size())}});
}

Routine SceneLoader::ResourceLoad() {
    notice->text = "データを読み込み中";
    GamePreferences().Flush();
    // Leaves a frame for the new notice before the tables are begun.
    co_await NextFrame();
    BackgroundLoad tables = LoadMasterData(*Sys::DataStore());
    while (!tables.IsDone()) co_await NextFrame();
    notice->text = "データ読み込み完了";
    co_await Seconds(1);
    // Ends the 0 that OnStart set for the time of loading.
    Sys::App()->SetSleepTime(kSleepSeconds);
}

}  // namespace zel
