/*
 * Shows the player's name and means, carries out two buttons and starts the music of the home
 * scene. OnFrame copies the values from the data store each time it runs, so no other code has to
 * announce a change to these labels.
 */
#include "scenes/doors.h"

#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/defs/params.h"
#include "data/defs/params/interface.h"
#include "data/player/data_store.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(DoorUIController, m_Name, m_UserId, m_AP, m_BP, m_Gold, m_Gem, OnClickTitle, OnClickHome)
FIELDS(SceneLabo)
FIELDS(SceneBattle)

bool SceneLabo::Load() {
    if (Sys::DataStore()->IsEnableSettingBGM()) Sys::Sound()->PlayBGMFadeIn(Params::UICmn()->LaboBgm, 1, true);
    return true;
}

void DoorUIController::OnFrame() {
    const SysDataStore& store = *Sys::DataStore();
    const UserGameData& player = *store.m_UserGameData;
    // Without a customer, name and id keep the text they had.
    if (store.m_Customer) {
        m_Name->text = store.m_Customer->nickname;
        m_UserId->text = fmt::format("UserID:{}", store.m_Customer->user_id);
    }
    m_AP->text = fmt::format("{}/{}", player.GetAp(), player.m_Status.GetMaxAp());
    m_BP->text = fmt::format("{}/{}", player.GetBp(), player.m_Status.GetMaxBp());
    m_Gold->text = UniUtil::Get3ketaFormatStr(player.m_Status.m_Gold);
    m_Gem->text = UniUtil::Get3ketaFormatStr(player.m_Status.m_Gem);
}

void DoorUIController::OnClickTitle() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
    // Set before the jump is requested, so that it stands by the time the title scene comes up.
    Sys::DataStore()->m_IsReqBackTitleFromLabo = true;
    Sys::Scene()->ReqJumpAsync("SceneTitle", true);
}
void DoorUIController::OnClickHome() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
}

}  // namespace zel
