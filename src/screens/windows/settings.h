// The menu behind the gear: options, what the player owns, help, and the ways to the operators. Some of its entries
// lead out of the window; whoever opened it follows them.
//
//   const auto window = Open<SettingsWindow>();
//   while (const auto wish = co_await window) …
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/values.h"
#include "ui/common/window.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tabs.h"

namespace zel {

enum class SettingsWish { Migration, LoginBonus, Title };

class SettingsWindow : public Window<SettingsWish> {
    COMPONENT(SettingsWindow, Window<SettingsWish>)
    Ref<Label> Label_UserId;
    Ref<SceneObject> Button_Stream;

    void OnOpen();
    Routine OnClickOptions();
    Routine OnClickBook();
    Routine OnClickItems();
    Routine OnClickPurse();
    Routine OnClickSerial();
    Routine OnClickReport();
    Routine OnClickAlbum();
    void OnClickStream();
    void OnClickWish(int wish) { Answer(SettingsWish{wish}); }
    void OnClickHelp();
    void OnClickContact();
    void OnClickEula();
    void OnClickPrivacy();
    void OnClickPlatform();  // achievements of the machine's game services
};

// Gems and gold, paid for and given.
class PurseWindow : public Window<> {
    COMPONENT(PurseWindow, Window<>)
    Ref<Sprite> Coin;
    Ref<Label> Label_Paid, Label_Free, Label_All;

    void OnOpen() { OnChangeKind(0); }
    void OnChangeKind(int kind);
};

// Sound, notices, battles and more. What changes counts at once, and is saved at the end.
class OptionsWindow : public Window<> {
    COMPONENT(OptionsWindow, Window<>)
    List<Ref<SceneObject>> Pages;
    List<Ref<CmnUICheckbox>> Sounds, Notices, Others;
    List<Ref<Slider>> Volumes;
    Ref<SceneObject> Root_Voice;
    Ref<UITab> Tab_Speed;
    Ref<CmnUICheckbox> Check_Boss;
    Ref<Slider> Slider_Auto;
    Ref<Label> Label_User, Label_Password;
    Ref<SceneObject> Root_Ask, Root_Password;

    void OnOpen();
    void OnChangeKind(int page);
    void OnClickSound(int which);
    void OnChangeBgm(float volume);
    void OnChangeSe(float volume);
    void OnChangeVoice(float volume);
    void OnClickNotice(int which);
    void OnChangeSpeed(int speed);
    void OnClickBoss();
    void OnChangeAuto(float value);
    void OnClickOther(int which);
    Routine OnClickPassword();  // which the form for deleting the account asks for
    void OnClickCopy();
    void OnClickForm();

  protected:
    void OnDestroy() override;

  private:
    void show();
    bool m_HaveNoticesChanged = false, m_IsOpen = false;
};

// A code from elsewhere that brings something.
class SerialWindow : public Window<> {
    COMPONENT(SerialWindow, Window<>)
    Ref<InputField> Input_Code;
    Routine OnClickSend();
};

// Materials, tickets and what else lies in the bag.
class ItemBoxWindow : public Window<> {
    COMPONENT(ItemBoxWindow, Window<>)
    Ref<RowList> List_Items;
    Ref<Label> Label_Name, Label_About;

    void OnOpen() { OnChangeKind(0); }
    void OnChangeKind(int kind);
    void OnClickItem(int row);

  private:
    List<int> m_Items;
};

}  // namespace zel
