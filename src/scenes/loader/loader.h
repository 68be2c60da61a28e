// Brings the asset packs: those in the cache are loaded, the others downloaded, and what they hold is handed out.
#pragma once

#include "engine/net/pack_cache.h"
#include "engine/record/dictionary.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "scenes/loader/download_clock.h"
#include "scenes/loader/tips.h"

namespace zel {

struct Done;

// Shows the scene of the loader over the present one until everything is there.
Routine DownloadPacks(Component& owner, bool is_newgame);

class SceneLoader : public Component {
    COMPONENT(SceneLoader, Component)
    bool isCleanCache = false;
    Ref<Label> notice, count, per, diff_time;
    Ref<Sprite> progressImg;
    Ref<SceneObject> retryBtn, RootInfo, Obj_DownloadConfDialog;
    Ref<Label> Label_DownloadSize;
    Ref<Picture> Tex_Main_Bg;
    Ref<LoaderUITips> TipsUI;

    void StartLoad(bool is_newgame);
    bool IsComplete() const { return m_IsComplete && !isMoviePlaying; }

    void Retry() { m_IsClickRetry = true; }
    void OnClickButtonDownload();
    void OnClickButtonCancel();

  protected:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

  private:
    Routine load();
    Routine fetchList(std::string name);
    void readPackList(std::string_view text);
    void readSoundList(std::string_view text);
    Routine loadCached();
    Routine confirmDownload();
    void playOpeningMovie();
    void goDark();
    Routine download();
    void startDownload();
    void OnDownloading(const std::string& pack, bool isComplete, const std::string& error, std::uint64_t bytes);
    void showDownload();
    void showProgress(bool shown);
    void logFirstDownload(int percent) const;
    Routine ResourceLoad();

    bool isNewgame = false, m_IsComplete = false, isMoviePlaying = false;
    bool m_IsClickRetry = false, m_IsClickDownload = false, m_IsClickCancel = false;
    std::vector<std::string> loadAssets, downloadAssets;
    Dictionary<std::string, std::uint64_t> sizeAssets;  // of all that this player needs
    std::vector<PackId> bundleNames;                    // of the download
    std::uint64_t downloadSize = 0;
    enum { Idle, Running, Done, Failed } m_Download = Idle;
    int m_LoggedTenth = 0;
    std::optional<DownloadClock> m_Clock;
};

}  // namespace zel
