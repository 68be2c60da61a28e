/*
 * Checks a typed name frame by frame: an empty field clears the error, other text is judged once
 * per change, and the button stays disabled while the field is empty or its text fails.
 */
#include "ui/widgets/name_checker.h"

#include "app/util/words.h"
#include "engine/record/fields.h"
#include "ui/widgets/buttons.h"

namespace zel {

FIELDS(UIInputNameChecker, (Input_Text, Optional), Label_Error, (Button_Send, Optional))

void UIInputNameChecker::OnCreate() {
    if (!Input_Text) Input_Text = Get<InputField>();
}
void UIInputNameChecker::OnFrame() {
    if (Input_Text->value.empty())
        Label_Error->text.clear(), tmpText.clear();
    else
        CheckValid();
    if (Button_Send) Button_Send->SetDisable(!CheckEmpty() || !isValid);
}

bool UIInputNameChecker::CheckValid() {
    // Unchanged text returns the last verdict, without another IsWord() call or label update.
    if (Input_Text->value == tmpText) return isValid;
    std::string text = Input_Text->value;
    if (std::erase(text, '\n')) Input_Text->SetValue(text);
    isValid = text.empty() || IsWord(text);
    Label_Error->text = isValid ? "" : "使用出来るのは記号を除く英数字または全角文字です";
    tmpText = text;
    return isValid;
}
std::string UIInputNameChecker::CheckText(const std::string& text) { return OnlyWords(text); }

}  // namespace zel
