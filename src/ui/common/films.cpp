/*
 * Plays a film over the common UI and answers how it ended. Show does the work for all of them: it
 * prepares the film while touches are held, darkens the screen, plays, brings the screen back,
 * cleans up and tells of a failure. The public calls differ in the words, the patience and the
 * fade times that they put into Showing.
 */
#include "ui/common/films.h"

#include "app/frame/timer.h"
#include "app/services/fade.h"
#include "app/services/sound.h"
#include "data/defs/log_parameter.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "engine/base/text.h"
#include "net/connection/sys_net.h"
#include "ui/common/banners.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

namespace {

struct Showing {
    std::string film, trouble;  // and the words when it fails
    std::string tardy;          // those for one that doesn't come in time; without any it counts as seen
    float patience = 30, fade = 0.7f, music_fade = 1.75f;
};

}  // namespace

// Belongs to the common UI: a film that has begun ends in order, whatever becomes of whoever asked for it.
static Reply<FilmEnd> Show(SysCmnUI& ui, Showing showing) {
    const HeldNotices held;
    const Ref<MovieManager> movie =
        Instantiate(FindTemplate("Prefab/UI/OpeningVideoPlayer"), ui.UIRoot())->Get<MovieManager>();
    movie->Host().SetActive(true);
    const Ref<Panel> picture = movie->Get<Panel>();
    picture->alpha = 0;            // the screen before it darkens first
    movie->SetDispAllSkip(false);  // it takes no tap yet
    movie->m_Volume = Sys::DataStore()->BgmVolume();
    movie->SetMovieUrl(showing.film);
    movie->Prepare();
    // Optional, so that the hold can be let go while the film plays and be taken again after it,
    // within one routine.
    std::optional<NoTouches> hold(std::in_place);
    {
        const Indicator indicator;
        // Whatever comes first ends the wait: the film is ready, it fails, or the patience is used
        // up.
        float left = showing.patience;
        while (!movie->IsPrepared() && !movie->IsError() && !UniUtil::CheckSubTime(left)) co_await NextFrame();
    }
    // A film that failed isn't late, and gets the other words below.
    const bool late = !movie->IsPrepared() && !movie->IsError();
    const bool forgiven = late && showing.tardy.empty();
    // Late with words for it is an error. Late without them is none, so the film is passed over
    // below and comes out as SEEN.
    bool error = !movie->IsPrepared() && !forgiven, skipped = false;
    if (movie->IsPrepared()) {
        const HushedMusic hushed(showing.music_fade);
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::OUT, FADE_COLOR::BLACK, showing.fade);
        hold.reset();  // for the skip button; the film covers the rest
        movie->SetDispAllSkip(true);
        picture->alpha = 1;
        movie->Play();
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::IN, FADE_COLOR::BLACK, showing.fade);
        co_await Until([&] { return movie->IsEnd(); });
        // Asked here, while the movie still exists; it is destroyed before the answer is given.
        error = movie->IsError();
        skipped = movie->IsSkipped();
        hold.emplace();  // until the screen below is back, with its tune
        movie->SetDispAllSkip(false);
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::OUT, FADE_COLOR::BLACK, showing.fade);
        // Under full black, so the change back to the screen isn't seen.
        movie->Hide();
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::IN, FADE_COLOR::BLACK, showing.fade);
    }
    movie->Release();
    movie->Host().Destroy();
    if (error && !showing.trouble.empty())
        ui.CmnDialog()->OpenMessage(late ? showing.tardy : showing.trouble, true, true);
    // Not reached from PlayFilm: it gives the same words for both cases, so either the lateness
    // isn't forgiven or there is no trouble text.
    if (forgiven && !showing.trouble.empty())
        Sys::Net()->SendActivityLog("reward_timeout", {{"platform", NimbrelDef::GetPlatform()}});
    // A failure outweighs a skip.
    co_return error ? FilmEnd::FAILED : skipped ? FilmEnd::SKIPPED : FilmEnd::SEEN;
}

Reply<bool> PlayFilm(Component&, std::string name, std::string trouble) {
    const Showing film{.film = name, .trouble = trouble, .tardy = trouble};
    // A skipped film answers true as well; only a failure is false.
    co_return co_await Show(*Sys::CmnUI(), film) != FilmEnd::FAILED;
}

static Reply<FilmEnd> ShowAdvert(SysCmnUI& ui, std::string tardy) {
    constexpr int kUsual = 15;
    // A setting that can't be read as a number leaves the usual 15.
    const int patience = ParseNumber(RemoteParam("RewardTimeout")).value_or(kUsual);
    const Showing advert{.film = "Film/Advert",
                         .trouble =
                             "動画再生が失敗しました。\n動画を視聴したのに報酬が貰えない場合は、\n"
                             "しばらく時間をおいてから再度お試しください",
                         .tardy = tardy,
                         .patience = static_cast<float>(patience),
                         .fade = 0.5f,
                         .music_fade = 0};
    const FilmEnd end = co_await Show(ui, advert);
    // Only the skip is told here, since Show has already told of a failure.
    if (end == FilmEnd::SKIPPED) co_await Tell("動画が途中で終わったため、\n報酬は受け取れませんでした");
    co_return end;
}
Reply<FilmEnd> PlayAdvert(Component&) {
    const std::string forgiven;
    co_return co_await ShowAdvert(*Sys::CmnUI(), forgiven);
}
Reply<FilmEnd> PlayWholeAdvert(Component&) {
    const std::string tardy = "動画再生がタイムアウトしました";
    co_return co_await ShowAdvert(*Sys::CmnUI(), tardy);
}

}  // namespace zel
