#include "ui/common/films.h"

#include "app/frame/timer.h"
#include "app/services/fade.h"
#include "app/services/sound.h"
#include "data/defs/log_parameter.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "engine/base/text.h"
#include "net/connection/sys_net.h"
#include "ui/common/banners.h"
#include "ui/common/root.h"

namespace zel {

constexpr float kPatience = 30;

// `tardy`: the words for what doesn't come in time; without any it counts as seen.
// Belongs to the common UI: a film that has begun ends in order, whatever becomes of who asked for it.
static Reply<FilmEnd> Show(SysCmnUI& ui, std::string url, std::string trouble, std::string tardy, float patience) {
    constexpr float kFade = 0.7f, kMusicFade = 1.75f;
    const HeldNotices held;
    const Ref<MovieManager> movie =
        Instantiate(FindTemplate("Prefab/UI/OpeningVideoPlayer"), ui.UIRoot())->Get<MovieManager>();
    movie->Host().SetActive(true);
    const Ref<Panel> picture = movie->Get<Panel>();
    picture->alpha = 0;            // the screen before it darkens first
    movie->SetDispAllSkip(false);  // it takes no tap yet
    movie->m_Volume = Sys::DataStore()->BgmVolume();
    movie->SetMovieUrl(url);
    movie->Prepare();
    std::optional<NoTouches> hold(std::in_place);
    {
        const Indicator indicator;
        float left = patience;
        while (!movie->IsPrepared() && !movie->IsError() && !UniUtil::CheckSubTime(left)) co_await NextFrame();
    }
    const bool late = !movie->IsPrepared() && !movie->IsError();
    const bool forgiven = late && tardy.empty();
    bool error = !movie->IsPrepared() && !forgiven, skipped = false;
    if (movie->IsPrepared()) {
        const BGM_NAME tune = Sys::Sound()->IsPlayingBGM() ? Sys::Sound()->CurrentBGM() : BGM_NAME::MAX_NUM;
        Sys::Sound()->StopBGMFadeOut(kMusicFade);
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::OUT, FADE_COLOR::BLACK, kFade);
        hold.reset();  // for the skip button; the film covers the rest
        movie->SetDispAllSkip(true);
        picture->alpha = 1;
        movie->Play();
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::IN, FADE_COLOR::BLACK, kFade);
        co_await Until([&] { return movie->IsEnd(); });
        error = movie->IsError();
        skipped = movie->IsSkipped();
        movie->SetDispAllSkip(false);
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::OUT, FADE_COLOR::BLACK, kFade);
        movie->Hide();
        co_await Sys::Fade()->SetFadeAsync(FADE_TYPE::IN, FADE_COLOR::BLACK, kFade);
        if (tune != BGM_NAME::MAX_NUM && SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(tune, true);
    }
    movie->Release();
    movie->Host().Destroy();
    if (error && !trouble.empty()) ui.CmnDialog()->OpenMessage(late ? tardy : trouble, true, true);
    if (forgiven && !trouble.empty())
        Sys::Net()->SendActivityLog("reward_timeout", {{"platform", NimbrelDef::GetPlatform()}});
    co_return error ? FilmEnd::FAILED : skipped ? FilmEnd::SKIPPED : FilmEnd::SEEN;
}

Reply<bool> PlayFilm(Component&, std::string name, std::string trouble) {
    co_return co_await Show(*Sys::CmnUI(), name, trouble, trouble, kPatience) != FilmEnd::FAILED;
}

static Reply<FilmEnd> ShowAdvert(SysCmnUI& ui, std::string tardy) {
    constexpr int kUsual = 15;
    const int patience = ParseNumber(RemoteParam("RewardTimeout")).value_or(kUsual);
    const std::string trouble =
                          "動画再生が失敗しました。\n動画を視聴したのに報酬が貰えない場合は、\nしばらく時間をおいてから"
                          "再度お試しください",
                      film = "Film/Advert";
    co_return co_await Show(ui, film, trouble, tardy, static_cast<float>(patience));
}
Reply<bool> PlayAdvert(Component&) {
    const std::string forgiven;
    co_return co_await ShowAdvert(*Sys::CmnUI(), forgiven) != FilmEnd::FAILED;
}
Reply<FilmEnd> PlayWholeAdvert(Component&) {
    const std::string tardy = "動画再生がタイムアウトしました";
    co_return co_await ShowAdvert(*Sys::CmnUI(), tardy);
}

}  // namespace zel
