/*
 * Shows performance figures and offers scene buttons to developers, and loads their switches.
 * ProfileStats rewrites its label every frame but renews the slower figures on a timer. ResetMan
 * and ReturnMan inherit their visibility from SceneButton and ask the current scene to jump.
 * SysDebug reads its parameters once, at initialization.
 */
#include "app/outside/debug.h"

#include "app/frame/memory_checker.h"
#include "app/frame/timer.h"
#include "app/services/local_storage.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/record/json.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(ProfileStats, m_Label)
FIELDS(SceneButton, m_Button)
FIELDS(ResetMan, (m_Stats, Optional), RequestReset, OnClickStats)
FIELDS(ReturnMan, RequestReturn)
FIELDS(DebugParam, m_IsSystemLoadUserGameData, m_IsRandomGetIcon, m_IsAutoGetDialog, m_DebugSetSingleAgent,
       m_DebugSetHelperAgent, m_DebugSetBuddyAgents, m_DebugSetTagAgents, m_SetEventQuestIds,
       m_SetEventQuestExpTowerIds)
FIELDS(SysDebug)

void ProfileStats::OnFrame() {
    constexpr float kSlice = 0.5f;
    // The lower bound avoids a division by zero when no time passes and caps the rate at 1000; a
    // delta of 0.02 gives "50.000".
    const std::string rate = fmt::format("{:.3f}", 1 / std::max(Clock::Delta(), 0.001f));
    // The timer starts at zero, so the first frame in which game time passes already fills in the
    // texts.
    if (UniUtil::CheckSubTime(m_SlicedTimer)) {
        m_SlicedTimer = kSlice;
        m_StrSlicedFPS = rate;
        MemoryChecker memory;
        memory.Update();
        m_MaxUsedMemSize = std::max(m_MaxUsedMemSize, memory.Used);
        m_StrMemory = fmt::format("Used {}\nMost used {:.1f} MB\nUnused {}\nTotal {}", memory.UsedText,
                                  m_MaxUsedMemSize, memory.UnusedText, memory.TotalText);
    }
    m_Label->text = fmt::format("{} FPS ( {} )\n{}", rate, m_StrSlicedFPS, m_StrMemory);
}

void SceneButton::OnFrame() {
    const bool loading = Sys::Scene() && Sys::Scene()->IsLoading();
    // A scene or common UI that does not exist yet counts as not loading, so the button shows.
    m_Button->SetActive(!loading && !(Sys::CmnUI() && Sys::CmnUI()->CmnLoadDialog()->IsOpen()));
}

void ResetMan::RequestReset() {
    Sys::LS()->DeleteFile("btl_save.dat");  // a battle that was left would go on
    Sys::Scene()->ReqJumpAsync(World::ActiveScene(), false);
}
void ReturnMan::RequestReturn() { Sys::Scene()->ReqJumpAsync("SceneQuest", false); }

void SysDebug::Initialize() {
    constexpr const char* kFile = "Debug/BuildDebugParam.json";
    std::string failure;
    const std::optional<std::string> text = ReadAsset(kFile);
    // Without the file the defaults in DebugParam stay; text that cannot be read is logged and
    // does not stop the start.
    if (text && !ReadJson(*text, m_Param, Reading::Lenient, &failure)) LogError("{}: {}", kFile, failure);
}

}  // namespace zel
