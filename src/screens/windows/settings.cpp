/*
 * Runs the settings menu and the windows behind it: options, purse, serial codes and the item box.
 * The menu's handlers open such a window and wait for it, or hand over to a shared dialog. In the
 * options, handlers write straight into the record from CurrentSettings(), and show() copies that
 * record back onto the widgets. OnDestroy() then saves it and, if notices were changed, tells the
 * server and the push services. The item box keeps the ids of the page on show, and a tapped row
 * is an index into them.
 */
#include "screens/windows/settings.h"

#include "app/outside/external.h"
#include "app/outside/social.h"
#include "app/services/notifications.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/notes.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "data/defs/settings.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/device/device.h"
#include "engine/draw/screen.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/account.h"
#include "net/messages/daily.h"
#include "net/messages/events.h"
#include "net/records/account.h"
#include "net/records/notification.h"
#include "screens/windows/album.h"
#include "screens/windows/contact.h"
#include "screens/windows/help_book.h"
#include "ui/common/about.h"
#include "ui/common/ask.h"
#include "ui/common/help_dialog.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(SettingsWindow, Label_UserId, Button_Stream, OnClickAlbum, OnClickStream, OnClickOptions, OnClickItems,
       OnClickPurse, OnClickSerial, OnClickWish, OnClickBook, OnClickHelp, OnClickReport, OnClickContact, OnClickEula,
       OnClickPrivacy, OnClickPlatform)
FIELDS(OptionsWindow, Root_Voice, Pages, Sounds, Notices, Others, Volumes, Tab_Speed, Check_Boss, Slider_Auto,
       Label_User, Label_Password, Root_Ask, Root_Password, OnChangeKind, OnClickSound, OnChangeBgm, OnChangeSe,
       OnChangeVoice, OnClickNotice, OnChangeSpeed, OnClickBoss, OnChangeAuto, OnClickOther, OnClickPassword,
       OnClickCopy, OnClickForm)
FIELDS(PurseWindow, Coin, Label_Paid, Label_Free, Label_All, OnChangeKind)
FIELDS(SerialWindow, Input_Code, OnClickSend)
FIELDS(ItemBoxWindow, List_Items, Label_Name, Label_About, OnChangeKind, OnClickItem)
PREVIEW(SettingsWindow)
PREVIEW(OptionsWindow)
PREVIEW(PurseWindow)
PREVIEW(SerialWindow)
PREVIEW(ItemBoxWindow)

namespace {

// The key of the note that holds the password: OnClickPassword() writes it and show() reads it, so
// both have to use the same one.
constexpr const char* kDeletePassword = "delete_password";

Ref<CmnUIWebViewDialog> Web() { return Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>(); }
void Click() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

}  // namespace

// ---- The menu -------------------------------------------------------------------------------------------------------

void SettingsWindow::OnOpen() {
    // Without a customer record the label keeps the text it had.
    if (const auto& customer = Sys::DataStore()->m_Customer)
        Label_UserId->text = fmt::format("UserID:{}", customer->user_id);
    Button_Stream->SetActive(!Settings::Get().STR_MIRATIVE_VIEW_LINK.empty());
}
Routine SettingsWindow::OnClickOptions() { co_await Open<OptionsWindow>(); }
Routine SettingsWindow::OnClickBook() { co_await Open<HelpBookWindow>(); }
Routine SettingsWindow::OnClickItems() { co_await Open<ItemBoxWindow>(); }
Routine SettingsWindow::OnClickAlbum() { co_await Open<AlbumWindow>(AlbumWindow::Record); }
Routine SettingsWindow::OnClickReport() { co_await Open<ContactWindow>(); }
Routine SettingsWindow::OnClickSerial() { co_await Open<SerialWindow>(); }
Routine SettingsWindow::OnClickPurse() { co_await Open<PurseWindow>(); }
void SettingsWindow::OnClickHelp() { Click(), Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->OpenWebView(); }
void SettingsWindow::OnClickContact() { Click(), Web()->OpenContact(0); }
void SettingsWindow::OnClickEula() { Click(), Web()->OpenEula(); }
void SettingsWindow::OnClickPrivacy() { Click(), Web()->OpenPrivacy(); }
void SettingsWindow::OnClickStream() { Sys::CmnUI()->CmnDialog()->Shared<CmnUIMirativDialog>()->Open(); }
void SettingsWindow::OnClickPlatform() { Click(), Sys::Social()->ShowAchivement(); }

// Kind 0 is gems, any other value gold. The texts are formatted apart because the units differ: 5
// paid ones read 有償ジェム5個 or 有償ゴールド5G.
void PurseWindow::OnChangeKind(int kind) {
    const UserGameData& player = *Sys::DataStore()->m_UserGameData;
    const bool gems = kind == 0;
    const UserCurrencyPeriodData& purse = gems ? player.m_GemData : player.m_GoldData;
    Coin->Set(gems ? "gem" : "gold");
    const int paid = purse.GetPayAmount(), free = purse.m_Free, all = purse.GetAmount();
    Label_Paid->text = gems ? fmt::format("有償ジェム{}個", paid) : fmt::format("有償ゴールド{}G", paid);
    Label_Free->text = gems ? fmt::format("無償ジェム{}個", free) : fmt::format("無償ゴールド{}G", free);
    Label_All->text = gems ? fmt::format("合計ジェム{}個", all) : fmt::format("合計ゴールド{}G", all);
}

// ---- Options --------------------------------------------------------------------------------------------------------

namespace {

// Gives a reference, so that show() can read the flag and OnClickSound() can flip it through the
// same function. The order has to match the checkboxes in Sounds: 0 music, 1 effects, anything
// else voice.
bool& SoundOf(int which) {
    UserSettingData& setting = CurrentSettings();
    return which == 0 ? setting._isBGM : which == 1 ? setting._isSE : setting._isVoice;
}
// The place in this array is the place of the checkbox in Notices, so both have to be reordered
// together. The index is not checked and must lie in 0 to 5. Place 0 is the main switch, on which
// the others depend.
bool& NoticeOf(int which) {
    NotificationParam& notice = CurrentSettings().GetNotification();
    bool* const all[] = {&notice.noticeFlg,           &notice.noticeNight,         &notice.noticeFriendAp,
                         &notice.noticeRescueRequest, &notice.noticeFriendRequest, &notice.noticeHeal};
    return *all[which];
}
bool& OtherOf(int which) {
    EtcSettingParam& etc = CurrentSettings().GetEtcSetting();
    return which == 0 ? etc.allRemoveInMatch : etc.strengthenItemRecommendHighPriority;
}

}  // namespace

void OptionsWindow::OnOpen() {
    // Tells OnDestroy() that the window was really opened; one that is destroyed without that
    // saves nothing.
    m_IsOpen = true;
    Root_Voice->SetActive(IsRemoteOn("VoiceEnable"));
    OnChangeKind(0);
}
void OptionsWindow::OnChangeKind(int page) {
    for (int i = 0; i < Pages.Count(); ++i) Pages[i]->SetActive(i == page);
    show();
}

// Brings the widgets in line with the settings record. Handlers of checkboxes change the record
// first and then call this, so a checkbox never holds a state of its own.
void OptionsWindow::show() {
    const UserSettingData& setting = CurrentSettings();
    const auto mark = [](const auto& checks, auto& of) {
        for (int i = 0; i < checks.Count(); ++i) checks[i]->SetCheck(of(i));
    };
    mark(Sounds, SoundOf);
    mark(Notices, NoticeOf);
    mark(Others, OtherOf);
    // Starts at 1: the main switch has to stay visible, or notices could not be turned on again
    // once they are off.
    for (int i = 1; i < Notices.Count(); ++i) Notices[i]->Host().SetActive(setting.m_Notification->noticeFlg);
    // In the order of the sliders in Volumes, of which there may be at most three.
    const float volumes[] = {setting._BgmVolume, setting._SeVolume, setting._VoiceVolume};
    for (std::size_t i = 0; i < Volumes.size(); ++i) Volumes[i]->value = volumes[i];
    // The stored speed is one less than the tab: tab 0 stands for -1, tab 2 for 1. OnChangeSpeed()
    // does the reverse. A tab that is already selected is left alone.
    if (Tab_Speed->SelectedIdx != setting._BattleSpeed + 1) Tab_Speed->SetSelect(setting._BattleSpeed + 1);
    // The setting says that the animation is stopped, the checkbox that it plays, hence the
    // negation.
    Check_Boss->SetCheck(!setting._StopBossAnimation);
    // The slider runs against the stored value: 0.25 in the record puts it at 0.75, and
    // OnChangeAuto() turns 0.75 back into 0.25.
    Slider_Auto->value = 1 - setting._AutoBattleSpeed;
    if (const auto& customer = Sys::DataStore()->m_Customer) {
        Label_User->text = fmt::format("{}\nUserID:{}", customer->nickname, customer->user_id);
        // A password kept in the note goes before the one in the customer record, so one that was
        // just issued shows without loading that record again.
        Label_Password->text = FindNoteText(kDeletePassword).value_or(customer->delete_password);
    }
    // The label decides which half is seen: the button that asks for a password, or the password
    // itself.
    Root_Ask->SetActive(Label_Password->text.empty());
    Root_Password->SetActive(!Label_Password->text.empty());
}

void OptionsWindow::OnClickSound(int which) {
    Click();
    SoundOf(which) = !SoundOf(which);
    if (which == 0) {
        // Music is stopped in either case, and started afresh if the flag is now on. The other two
        // kinds need no more than the flipped flag.
        Sys::Sound()->StopBGM();
        if (CurrentSettings()._isBGM) Sys::Sound()->PlayBGM(Params::UICmn()->LaboBgm, true);
    }
    show();
}
void OptionsWindow::OnChangeBgm(float volume) {
    // The assignment yields the new volume, so one line both stores it and makes it heard. Saving
    // waits for OnDestroy().
    Sys::Sound()->SetMasterVolumeBGM(CurrentSettings()._BgmVolume = volume);
}
void OptionsWindow::OnChangeSe(float volume) { Sys::Sound()->SetMasterVolumeSE(CurrentSettings()._SeVolume = volume); }
void OptionsWindow::OnChangeVoice(float volume) {
    Sys::Sound()->SetMasterVolumeVoice(CurrentSettings()._VoiceVolume = volume);
}
void OptionsWindow::OnClickNotice(int which) {
    Click();
    NoticeOf(which) = !NoticeOf(which);
    // Makes OnDestroy() send the notices once at the end, however many boxes were clicked.
    m_HaveNoticesChanged = true;
    show();
}
void OptionsWindow::OnChangeSpeed(int speed) { CurrentSettings()._BattleSpeed = speed - 1; }
void OptionsWindow::OnClickBoss() {
    Click();
    CurrentSettings().ToggleStopBossAnimationFlag();
    show();
}
void OptionsWindow::OnChangeAuto(float value) { CurrentSettings()._AutoBattleSpeed = 1 - value; }
void OptionsWindow::OnClickOther(int which) {
    Click();
    OtherOf(which) = !OtherOf(which);
    show();
}

void OptionsWindow::OnDestroy() {
    // The data store may already be gone when the whole game shuts down; without it there is
    // nothing to save to.
    if (!m_IsOpen || !Sys::DataStore()) return;
    SysDataStore& store = *Sys::DataStore();
    SaveCurrentSettings();
    if (!m_HaveNoticesChanged) return;
    const NotificationParam& notice = CurrentSettings().GetNotification();
    Sys::Net()->AsyncCreateGameRequest(JsonReqNotificationSetting(notice))->Request();
    // The event topic needs the main switch as well: with noticeFlg off and noticeEvent on, this
    // is false and a registered device is taken off the topic. The comparison spares a call when
    // nothing differs.
    const bool events = notice.noticeFlg && notice.noticeEvent;
    if (events != Sys::External()->IsRegisterTopic("event")) Sys::External()->RegisterTopic("event", events);
    // Has to come before the two calls below, or it would also cancel what they schedule.
    if (!notice.noticeFlg) PushNotificationCenter::Instance().CancelAll();
    store.m_UserGameData->SetHealApNotification();
    store.m_UserGameData->SetHealBpNotification();
}

Routine OptionsWindow::OnClickPassword() {
    Click();
    const auto answer = co_await Hear<JsonResRegistDeletePassword>(*this, JsonReqRegistDeletePassword());
    // Without an answer the note and the window stay as they were, and the player can ask again.
    if (!answer) co_return;
    KeepNoteText(kDeletePassword, answer->registDeletePassword);  // the server can't tell it again
    show();
}
void OptionsWindow::OnClickCopy() {
    Screen::SetClipboard(Label_Password->text);
    Sys::CmnUI()->CmnDialog()->OpenMessage("クリップボードにコピーしました", true, true);
}
void OptionsWindow::OnClickForm() {
    Device::Out().open(Sys::Net()->createGamePubURL("WebViews", "accountDeleteRequest"));
}

// ---- Codes and things -----------------------------------------------------------------------------------------------

Routine SerialWindow::OnClickSend() {
    // Copied before the first wait, so that later typing can't change the code that is sent.
    const std::string code = Input_Code->value;
    Click();
    const auto answer = co_await Hear<JsonResChunkSerialCodeFin>(*this, JsonReqSerialCodeFin(code));
    // No answer means that the request failed, which says nothing about the code; so neither
    // message below would be right.
    if (!answer) co_return;
    const bool accepted = answer->SerialCodeFin == 1;
    // Counts the new present in the mailbox at once, without asking the server for its contents.
    if (accepted) Sys::DataStore()->m_UserGameData->m_MailBoxData.AddDistributeCount(1);
    co_await Tell(accepted ? "シリアルコードを受け付けました。\n受信箱をご確認ください。"
                           : "このシリアルコードは使用できません\n使ったことのあるコードは、受信箱をご確認ください。");
    // After a refused code the window stays open for another try.
    if (accepted) Back();
}

// On which page of the box an item lies; -1: on none.
static int PageOf(const ItemInventoryBase& item) {
    const int id = item._item_id;
    const item_master_tblRow* info = ItemDef::GetItem(id);
    const std::string type = info ? info->_type : "";
    const auto between = [id](int from, int to) { return id >= from && id <= to; };
    // The order of these tests matters. 9010 to 9012 have to be caught here, since the range 9000
    // to 9998 below would hide them.
    if (between(9010, 9012)) return 0;
    // 7302 is shown only while the player has some: with 0 it is on no page, with 1 it goes to
    // page 3.
    if (id == 7301 || (id == 7302 && item._amount < 1)) return -1;
    if (id == 7302) return 3;
    if (between(7500, 7599) || between(9000, 9998)) return -1;
    // Comes before the range below, so an item of this type with id 7150 lands on page 1 and not
    // on 2.
    if (type == "aptitude_agent") return 1;
    if (between(7100, 7299)) return 2;
    // What no rule names falls to page 0, as does an id without a row in the item table, whose
    // type is empty.
    return type == "gacha_ticket" ? 3 : type == "exchange" ? 4 : 0;
}

void ItemBoxWindow::OnChangeKind(int kind) {
    const auto& materials = *Sys::DataStore()->m_UserGameData->m_Inventory._material;
    m_Items.clear();
    for (const auto& item : materials.GetItems())
        if (PageOf(*item) == kind) m_Items.push_back(item->_item_id);
    List_Items->Show(m_Items.Count(), [this](SceneObject& row, int i) {
        const int id = m_Items[i];
        // Read while the row is drawn, as m_Items keeps ids alone.
        const int amount = Sys::DataStore()->m_UserGameData->m_Inventory._material->GetAmount(id);
        const Ref<ItemIcon> icon = row.GetBelow<ItemIcon>(true);
        ShowReward(*icon, {INCENTIVE_KIND::ITEM, id, amount, "", 0, 0});
        icon->Number->text = fmt::format("×{}", amount);  // what was used up stays on its page
    });
    // The list's sign for being empty stays hidden as long as the bag holds anything, even if this
    // page has nothing.
    if (!materials.GetItems().empty()) List_Items->empty->SetActive(false);
    // Cleared first, so that an empty page doesn't keep the words of the item chosen before.
    Label_Name->text = Label_About->text = "";
    if (!m_Items.empty()) OnClickItem(0);
}
void ItemBoxWindow::OnClickItem(int row) {
    const int id = m_Items[row];
    const item_master_tblRow* info = ItemDef::GetItem(id);
    Label_Name->text = info ? info->_name : "";
    Label_About->text = ItemExplanation(id);
}

}  // namespace zel
