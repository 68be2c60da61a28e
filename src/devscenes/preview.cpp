/*
 * Sets up enough of the game to show a window or template by itself, and takes pictures of them.
 * ShowPreview() builds the system, the sample player and a background, then the thing asked for;
 * WatchPreview() repeats that in a cleared world, and MakeGallery() does it for each name and
 * screen shape before it gathers the pictures into sheets. Log lines other than Info collect in
 * g_Troubles, which ShowTroubles() writes over the picture. g_Window keeps the present preview's
 * window and is emptied before World::Clear().
 */
#include "devscenes/preview.h"

#include <filesystem>
#include <thread>

#include "app/frame/service.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/reward.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/connection/sys_net.h"
#include "net/connection/www_client.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"

namespace zel {

namespace {

std::shared_ptr<void> g_Window;
std::string g_Troubles;

// Runs at the start of each ShowPreview(), so a picture doesn't carry the troubles of the one
// before.
void Listen() {
    g_Troubles.clear();
    SetLogSink([](LogLevel level, std::string_view line) {
        fmt::print(stderr, "{}\n", line);
        if (level != LogLevel::Info) g_Troubles += std::string(line) + "\n";
    });
}

// Each frame advances the clock by three nominal ones, so that motions pass in fewer drawn frames:
// 16 frames cover 48.
void Frames(int count) {
    while (count--) {
        World::Frame(3 * Clock::Nominal());
        Screen::Present();
    }
}

std::filesystem::file_time_type Newest() {
    std::filesystem::file_time_type newest{};
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(AssetsRoot(), error))
        if (entry.is_regular_file(error)) newest = std::max(newest, entry.last_write_time(error));
    return newest;
}

// Each point is the mean of what it stands for.
Pixels Shrunk(const Pixels& from, int width, int height) {
    Pixels to(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Bounds of the block that becomes one point: from 1200 to 300 wide, x = 1 takes
            // pixels 4 to 7. The max() keeps at least one pixel in it, so count can't be 0 even
            // when enlarging.
            const int left = x * from.width / width, right = std::max((x + 1) * from.width / width, left + 1);
            const int top = y * from.height / height, bottom = std::max((y + 1) * from.height / height, top + 1);
            std::uint32_t sum[4] = {}, count = 0;
            for (int v = top; v < bottom; ++v)
                for (int u = left; u < right; ++u, ++count)
                    for (int part = 0; part < 4; ++part) sum[part] += from.Row(v)[u] >> (8 * part) & 255;
            for (int part = 0; part < 4; ++part) to.Row(y)[x] |= sum[part] / count << (8 * part);
        }
    return to;
}

// Makes the sample player known to the game server, if one listens, so that windows that ask it have something to show.
void SignUp() {
    // Any of the three callbacks ends the wait, but only OnDone marks the store as online and
    // gives it a customer.
    bool waits = true;
    const SysNet::Client client = Sys::Net()->AsyncCreateGameRequest(Texts(), "Games", "regist");
    client->OnDone = [&](WWWClient&) {
        SysDataStore& store = *Sys::DataStore();
        store.m_IsOnline = true;
        store.m_Customer = Make<EntityCustomer>();
        store.m_Customer->nickname = "ソラ";
        waits = false;
    };
    client->OnFail = [&](WWWClient&) { waits = false; };
    client->OnDisposed = [&](WWWClient&) { waits = false; };
    client->Request();
    // Gives up after 60 rounds, each with a pause of 10 ms, so that a silent server doesn't hold
    // up the preview for long.
    for (int i = 0; i < 60 && waits; ++i) {
        World::Frame(Clock::Nominal());
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    // The callbacks hold a reference to waits, which ends with this function, so a late answer
    // must not reach them.
    client->OnDone = client->OnFail = client->OnDisposed = nullptr;
    client->Dispose();  // without a server it would ask again
}

constexpr int kShapes[][2] = {{1200, 900}, {1600, 900}, {2000, 900}};
// A small picture is 225 high, so with 36 above it for the name it fits into a line of 270. The
// widths 300, 400 and 500 with two gaps of 12 make 1224, within a page of 1250.
constexpr int kSmall = 4, kLine = 270, kLines = 7;

struct Shown {
    std::string name;
    Ptr<Texture> pictures[std::size(kShapes)];
};

// A page of the sheet, drawn like any other screen.
bool WriteSheet(const std::string& path, const std::vector<Shown>& all, std::size_t first) {
    World::Clear();
    Screen::Resize(1250, kLine * kLines);
    const Ref<SceneObject> root = SceneObject::New("Sheet");
    root->SetScale(View::kWorldPerUnit);
    root->Add<Panel>();
    // Taken after Resize(), as the measures below are in pixels of the page and are turned into
    // the widgets' units by this.
    const float unit = View::UnitsPerPixel();
    for (std::size_t i = first; i < std::min(first + kLines, all.size()); ++i) {
        // Top edge of the line, with y 0 in the middle of the page: 945 pixels up for the first,
        // 675 for the second.
        const float y = (static_cast<float>(kLine * kLines) / 2 - static_cast<float>(i - first) * kLine) * unit;
        const Ref<Label> name = SceneObject::New("Name", root)->Add<Label>();
        name->text = all[i].name;
        name->width = static_cast<int>(1220 * unit);
        name->height = static_cast<int>(26 * unit);
        name->fontSize = static_cast<int>(20 * unit);
        name->align = TextAlign::Left;
        name->Host().SetPosition({0, y - 18 * unit, 0});
        float x = -610;
        for (const Ptr<Texture>& texture : all[i].pictures) {
            if (!texture) continue;
            const Ref<Picture> picture = SceneObject::New("Picture", root)->Add<Picture>();
            picture->texture = texture;
            picture->width = static_cast<int>(static_cast<float>(texture->Width()) * unit);
            picture->height = static_cast<int>(static_cast<float>(texture->Height()) * unit);
            picture->pivot = {0, 1};
            picture->Host().SetPosition({x * unit, y - 36 * unit, 0});
            x += static_cast<float>(texture->Width()) + 12;
        }
    }
    Frames(2);
    return WritePng(path, Screen::Shot());
}

}  // namespace

// Master data and player are made only where they are missing, whereas gold, gems, agents and
// items are given on each call.
void MakeSamplePlayer() {
    SysDataStore& store = *Sys::DataStore();
    if (!QuestDef::ExistStageId(1)) store.LoadAssetBundleMasterData();
    if (!store.m_UserGameData) store.InitUserGameDataSetting();
    UserGameData& player = *store.m_UserGameData;
    player.m_TutorialData.SetStatus(TUTORIAL_STATUS::END);
    player.AddGold(123456, false);
    player.AddGem(1500, false);
    for (int agent = 1; agent <= 12; ++agent) player.ObtainAgent(AGENT_ID{agent}, 1 + agent * 5, agent % 4);
    for (int item = 1001; item <= 1040; ++item) {
        const QuestIncentiveData given(INCENTIVE_KIND::ITEM, item, item % 17 + 1, "", 1, 0);
        player.ApplyIncentive(given, "preview");
    }
}

bool ShowPreview(const std::string& name) {
    Listen();
    SceneObject::New("SystemInstance")->Add<SystemInstance>()->LoadSubSystem();
    Sys::CmnUI()->LoadCmnPerts();
    MakeSamplePlayer();
    SignUp();
    // Something to stand on, so that one sees where a window ends.
    const Ref<Panel> ground = SceneObject::New("Ground", Sys::CmnUI()->UIRoot())->Add<Panel>();
    ground->depth = Depth(Level::background);
    const Ref<Picture> place = SceneObject::New("Place", &ground->Host())->Add<Picture>();
    place->texture = Texture::Find("Home/background");
    place->width = 2200;
    place->height = 1000;
    g_Troubles.clear();  // of the preview alone

    // A registered preview goes before a template of the same name. The result is true whatever
    // Guard answers, because it only tells that the name was found.
    if (const auto own = Previews().find(name); own != Previews().end())
        return World::Guard(name.c_str(), [&] { g_Window = own->second(); }) || true;
    const Ref<SceneObject> original = FindTemplate(name);
    if (!original) return false;
    const Ref<SceneObject> shown = Instantiate(original, Sys::CmnUI()->UIRoot());
    shown->SetActive(true);
    if (!shown->GetBelow<Panel>()) shown->Add<Panel>();
    return true;
}

void WatchPreview(const std::string& name) {
    static double next = 0;
    static auto known = Newest();
    ShowTroubles();
    if (Clock::Real() < next) return;
    next = Clock::Real() + 0.3;
    // exchange() stores the new time before == reads known, which it gets by reference, so the old
    // time is compared with the new one.
    if (std::exchange(known, Newest()) == known) return;
    g_Window = nullptr;
    World::Clear();
    if (!ShowPreview(name)) LogError("there is no template {}", name);
}

void ShowTroubles() {
    // Empty again once World::Clear() has taken the label away, so the next trouble builds it
    // anew.
    static Ref<Label> shown;
    if (!shown && g_Troubles.empty()) return;
    if (!shown) {
        const Ref<SceneObject> root = SceneObject::New("Troubles");
        root->SetScale(View::kWorldPerUnit);
        root->Add<Panel>()->depth = Depth(Level::tools, 500);
        const Ref<Shade> back = SceneObject::New("Back", root)->Add<Shade>();
        back->width = 1200;
        back->height = 240;
        back->color = {0.35f, 0, 0.03f, 0.9f};
        back->Host().SetPosition({0, -330, 0});
        shown = SceneObject::New("Text", &back->Host())->Add<Label>();
        shown->width = 1170;
        shown->height = 226;
        shown->fontSize = 20;
        shown->depth = 1;
        // Log lines can hold brackets, which have to appear as they stand.
        shown->markup = false;
        shown->align = TextAlign::Left;
    }
    // The parent is the red shade, so it disappears together with its text when there is nothing
    // to tell.
    shown->Host().Parent()->SetActive(!g_Troubles.empty());
    shown->text = g_Troubles;
}

bool MakeGallery(const std::string& folder, const std::string& part) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    std::vector<std::string> names;
    for (const auto& [name, preview] : Previews()) names.push_back(name);
    for (const std::string& file : ListAssets("Prefab/UI")) {
        // Without a slash rfind() gives npos, and npos + 1 is 0, so the whole path is then the
        // name.
        const std::string path = file.substr(0, file.rfind('.')), name = path.substr(path.rfind('/') + 1);
        if (path.find("/Parts/") == path.npos && !Previews().contains(name) && name != "CmnUIRoot")
            names.push_back(path);
    }
    // Previews are matched by their class name but templates by their path, so part can also pick
    // a folder.
    std::erase_if(names, [&](const std::string& name) { return name.find(part) == name.npos; });
    std::vector<Shown> all;
    bool written = true;
    for (const std::string& name : names) {
        // This reference holds only as long as nothing more is added to all, so the pictures must
        // be in before the next round.
        Shown& shown = all.emplace_back();
        shown.name = name.substr(name.rfind('/') + 1);
        for (std::size_t shape = 0; shape < std::size(kShapes); ++shape) {
            World::Clear();
            // Sized before ShowPreview(), so that what it builds meets the right shape from the
            // start.
            Screen::Resize(kShapes[shape][0], kShapes[shape][1]);
            ShowPreview(name);
            Frames(1);
            while (Sys::CmnUI()->UIRoot()->FindBelow("Coming")) Frames(1);  // what it shows is being painted
            Frames(16);
            // Called after the 16 frames so that what was logged meanwhile is included; one more
            // frame draws it.
            ShowTroubles();
            Frames(1);
            const Pixels picture = Screen::Shot();
            written &= WritePng(fmt::format("{}/{}-{}.png", folder, shown.name, shape), picture);
            shown.pictures[shape] =
                Texture::Make(shown.name, Shrunk(picture, picture.width / kSmall, picture.height / kSmall));
            g_Window = nullptr;
        }
    }
    // With 15 names the pages begin at 0, 7 and 14 and are called sheet01 to sheet03.
    for (std::size_t first = 0; first < all.size(); first += kLines)
        written &= WriteSheet(fmt::format("{}/sheet{:02}.png", folder, first / kLines + 1), all, first);
    World::Clear();
    SetLogSink(nullptr);
    return written;
}

}  // namespace zel
