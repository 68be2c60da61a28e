/*
 * Takes a mail address, a category and a text from the player and posts them as one request.
 * OnChangeCategory notes the chosen tab in m_Category; OnClickSend runs Check, asks for a
 * confirmation, gathers the fields and waits for the answer. The window goes back once the request
 * was answered, and until then it stays open with its inputs untouched.
 */
#include "screens/windows/contact.h"

#include "app/outside/email.h"
#include "app/util/objects.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/widgets/tabs.h"

namespace zel {

FIELDS(ContactWindow, Input_Address, Input_Body, Tab_Category, Label_Address, Label_Category, Label_Body,
       (Marks, zel::Count{3}), OnChangeCategory, OnClickSend)
PREVIEW(ContactWindow)

// As the operators sort them; the tabs say it shorter.
constexpr std::array kCategories{"バグ報告", "お支払い関連の問題", "ゲーム内容に関する質問", "要望", "その他"};

// Counts how often TakeCharacter can take from the front until the view is empty, so the measure
// is characters and not bytes.
static int Letters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) TakeCharacter(text);
    return count;
}

void ContactWindow::OnOpen() {
    Tab_Category->SetSelect(-1);
    for (const Ref<Label>& trouble : {Label_Address, Label_Body}) trouble->text = "";
    Label_Category->text = "[a0a0a0]お問い合わせ内容のカテゴリーを選択してください[-]";
    for (const Ref<Sprite>& mark : Marks) mark->Host().SetActive(false);
}
void ContactWindow::OnChangeCategory(int category) {
    m_Category = category;
    Label_Category->text = "";
}

// The three tests run before anything returns, so one press shows what is wrong in all three
// places. A body of 9 characters fails, one of 10 passes.
bool ContactWindow::Check() {
    constexpr int kLeast = 10;
    const bool address = RegexUtilities::IsValidEmail(Input_Address->value), category = m_Category >= 0,
               body = Letters(Input_Body->value) >= kLeast;
    Label_Address->text = address ? "" : "有効なメールアドレスを入力してください";
    Label_Category->text = category ? "" : "[ff9a8a]お問い合わせのカテゴリーを選択してください[-]";
    Label_Body->text = body ? "" : "問題を詳しく記載してください";
    // The order must be that of Marks: address, category, body.
    const bool valid[] = {address, category, body};
    for (int i = 0; i < 3; ++i) {
        Marks[i]->Host().SetActive(true);
        Marks[i]->Set(valid[i] ? "check" : "cross");
    }
    return address && category && body;
}

Routine ContactWindow::OnClickSend() {
    if (!Check()) co_return;
    if (!co_await Confirm("お問い合わせ", "この内容で送信しますか？", "送信する", "もどる")
             .Sounding(SE_NAME::LAB_008_DECISION))
        co_return;
    const SysDataStore& store = *Sys::DataStore();
    // Check has passed, so m_Category is no longer its starting -1, for which at() would throw.
    Texts post{{"address", Input_Address->value},
               {"category", kCategories.at(static_cast<std::size_t>(m_Category))},
               {"body", Input_Body->value}};
    // A player who isn't online, or has no account record yet, can still write; the message then
    // goes without these two.
    if (store.m_IsOnline && store.m_Customer) {
        post["customer_id"] = std::to_string(store.m_Customer->user_id);
        post["viewer_id"] = Sys::Net()->GetDeviceUDID();
    }
    for (const auto& [name, value] : UniUtil::GetSysInfo()) post[name] = value;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = Reads<std::string>;
    const auto request = [&post] { return Sys::Net()->CreateGameRequest(post, "Contacts", "post"); };
    co_await Ask(*this, request, asked);
    if (!asked->answered) co_return;  // everything stays as it was written
    co_await Tell("お問い合わせ", "送信しました。\nお返事をお待ちください。");
    Back();
}

}  // namespace zel
