// The mail box: presents that wait, and those that were taken. Handing over goes through data/actions/mail.h.
//
//   co_await Open<MailWindow>();
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/paginator.h"
#include "ui/widgets/tabs.h"

namespace zel {

enum class MAILBOX_TAB_KIND : int;

class UICommonButton;
struct EntityIncentive;
struct EntityManageMessage;

class MailWindow : public Window<> {
    COMPONENT(MailWindow, Window<>)
    Ref<RowList> List_Mails;
    Ref<CmnUIPaginator> Pages;
    Ref<UITab> Tab_Kind;
    Ref<Label> Label_Count, Label_Switch;
    Ref<UICommonButton> Button_All;

    void OnOpen();
    void OnChangeKind(int kind);
    Routine OnClickTake(int row);
    Routine OnClickAll();
    void OnClickSwitch();  // between those that wait and those that were taken
    Routine OnClickMessages();

  private:
    Routine load();
    Routine take(List<Ptr<EntityIncentive>> wanted, bool leaves_some = false);
    void setUp(List<Ptr<EntityIncentive>> mails);
    void show(bool fromTop);

    Ptr<List<Ptr<EntityIncentive>>> m_All = Make<List<Ptr<EntityIncentive>>>();
    List<Ptr<EntityIncentive>> m_Page;
    MAILBOX_TAB_KIND m_Kind{};
    bool m_IsHistory = false, m_IsBusy = false;
};

// What the operators wrote.
class MessagesWindow : public Window<> {
    COMPONENT(MessagesWindow, Window<>)
    Ref<RowList> List_Messages;

    void OnOpen() { load(); }
    void OnClickMessage(int row);
    void OnClickContact();

  private:
    Routine load();
    List<Ptr<EntityManageMessage>> m_Messages;
};

}  // namespace zel
