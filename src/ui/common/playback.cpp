// Stories in place of the screen.
#include "app/frame/app.h"
#include "app/util/objects.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "data/player/novel_def.h"
#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "ui/common/ask.h"
#include "ui/common/films.h"
#include "ui/common/root.h"
#include "ui/common/screen.h"
#include "ui/common/story.h"

namespace zel {

void SysCmnUI::MoviePlay(const std::string& url, std::function<void()> end_callback) {
    playMovie(url, std::move(end_callback));
}

// The url is a copy, since the caller's string may be gone before the film ends.
Routine SysCmnUI::playMovie(std::string url, std::function<void()> end_callback) {
    co_await PlayFilm(*this, url);
    if (end_callback) end_callback();
}

// ---------------------------------------------------------------------------------------------------------------------

void SysCmnUI::NovelPlay(int novel_id, const std::string& position, std::function<void()> end_callback) {
    if (const Novel_TblRow* novel = NovelDef::GetNovel(novel_id))
        return NovelPlay(*novel, position, std::move(end_callback));
    // An unknown story counts as one that has ended, so a caller who waits for the callback goes
    // on.
    LogError("there is no story {}", novel_id);
    IsNovelEnd = true;
    if (end_callback) end_callback();
}

void SysCmnUI::NovelPlay(const Novel_TblRow& novel, const std::string& position, std::function<void()> end_callback) {
    NovelPlay(novel._chapter, "*" + novel._scenario, position, std::move(end_callback));
}

void SysCmnUI::NovelPlay(const std::string& chapter_name, const std::string& scenario_label,
                         const std::string& position, std::function<void()> end_callback) {
    // One story at a time: while one is on, the call returns without taking the callback.
    if (IsNovelStart) return;
    const Ref<NovelUIController> player =
        Instantiate(FindTemplate("Prefab/UI/NovelPlayer"), UIRoot())->Get<NovelUIController>();
    // Stays hidden until announceNovel has the server's answer and the first place is painted.
    player->Host().SetActive(false);
    NovelReadId.clear();
    IsNovelEnd = false;
    IsNovelStart = true;
    m_NovelEnd = std::move(end_callback);
    // endNovel puts this rate back; the story's own rate is set by OnStart_.
    m_FrameRate = Clock::Rate();
    player->OnStart_ = [] { Sys::App()->SetFps(NimbrelDef::GetSceneFrameRate(GAME_SCENE_TYPE::NOVEL)); };
    player->OnEnd_ = Bound(this, [this, player] { endNovel(player); });
    announceNovel(player, chapter_name, scenario_label, position);
}

Routine SysCmnUI::announceNovel(Ref<NovelUIController> player, std::string chapter, std::string scenario,
                                std::string position) {
    const Ptr<Texture> place = NovelUIController::FirstPlaceOf(chapter, scenario);  // painted meanwhile
    if (Sys::DataStore()->m_IsOnline) {
        const auto asked = std::make_shared<Asked>();
        asked->mayCancel = true;
        asked->trouble = "通信エラーが発生しました";
        // The answer counts only with a status of OK, which also means novelStart is there when
        // read_id is taken from it below.
        asked->sound = [] {
            const auto answer = Sys::Net()->ParseJSON<JsonResNovelStart>();
            return answer && answer->novelStart && answer->novelStart->status == "OK";
        };
        const auto request = [&] {
            // starts_with gives 0 or 1, the number of characters to drop: "*intro" is sent as
            // "intro", and "intro" stays as it is.
            return Sys::Net()->CreateGameRequest(
                JsonReqBaseNovelStart(scenario.substr(scenario.starts_with('*')), position));
        };
        co_await Ask(*this, request, asked);
        // NovelReadId is still empty here, so endNovel reports nothing but still runs the
        // callback.
        if (!asked->answered) co_return endNovel(player);
        NovelReadId = Sys::Net()->ParseJSON<JsonResNovelStart>()->novelStart->read_id;
    }
    const auto is_painted = [&] { return !place || place->IsReady(); };
    co_await Until(is_painted);
    player->Host().SetActive(true);
    if (!player->StartNovel(chapter, scenario)) co_return endNovel(player);
    const auto is_there = [&] { return !player || !player->IsEntering(); };
    co_await Until(is_there);
    // endNovel has run by then; a screen hidden after it would have nobody to show it again.
    if (!player) co_return;  // skipped already
    const Ref<UIController> screen = NimbrelUtil::GetUIController<UIController>();
    m_HiddenScreen = screen ? Ref<SceneObject>(&screen->Host()) : Ref<SceneObject>();
    if (m_HiddenScreen) m_HiddenScreen->SetActive(false);
}

void SysCmnUI::endNovel(Ref<NovelUIController> player) {
    // Comes before Destroy, as the report reads the player. Offline no id was given, so nothing is
    // sent.
    if (!NovelReadId.empty())
        Sys::Net()
            ->AsyncCreateGameRequest(JsonReqBaseNovelEnd(NovelReadId, player->IsSkipped(), 0, player->ReadTime()))
            ->Request();
    player->Host().Destroy();
    Sys::App()->SetFps(m_FrameRate);
    IsNovelEnd = true;
    IsNovelStart = false;
    if (const Ref<SceneObject> screen = std::exchange(m_HiddenScreen, {})) screen->SetActive(true);
    // Last, with IsNovelStart already false, so that the callback can start the next story.
    // m_NovelEnd is emptied before the call, or the end of this one would wipe what the next has
    // stored.
    if (const auto call = std::exchange(m_NovelEnd, nullptr)) call();
}

}  // namespace zel
