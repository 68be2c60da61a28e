/*
 * Shows values from 0 to 1 as bars, lets a finger move them, and edits a text from the keyboard.
 * Bars follow `value` late in each frame, so writing the field changes the picture, while SetValue
 * also tells the handlers. In the text field, typing, pasting and erasing build a new text, set
 * the caret and hand both to InputField::SetValue, which cuts, compares and reports. Places in the
 * text count characters, the limit counts 16-bit units and the strings hold bytes; the helpers in
 * between convert.
 */
#include "engine/widget/values.h"

#include <hb.h>

#include "engine/base/text.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(ProgressBar, bar, value)
FIELDS(Slider, (thumb, Optional), steps, onChange)
FIELDS(InputField, label, value, placeholder, characterLimit, cutsEnd, multiLine, password, textColor, placeholderColor,
       onChange, onSubmit)

void ProgressBar::OnCreate() {
    // A stretched bar has its width overwritten in OnLateFrame, so the one at creation is kept.
    // Without a bar it stays 0, and Slider::Follow does nothing.
    if (bar) m_FullWidth = bar->width;
}

void ProgressBar::OnLateFrame() {
    if (!bar) return;
    const float shown = std::clamp(value, 0.f, 1.f);
    if (bar->style == Sprite::Style::Filled) {
        bar->fill = shown;
    } else {
        // Reckoned from the full width, or the bar would shrink further with each frame. The
        // fraction is dropped: 0.5 of 101 gives 50.
        bar->width = static_cast<int>(static_cast<float>(m_FullWidth) * shown);
        // Anything above 0 sets the alpha to 1, so a translucent tint doesn't last on a stretched
        // bar.
        bar->color.a = shown > 0 ? 1 : 0;
    }
}

void Slider::SetValue(float newValue) {
    newValue = std::clamp(newValue, 0.f, 1.f);
    // With 5 steps, `last` is 4, and 0.3 becomes round(1.2) / 4 = 0.25. A single step would divide
    // by zero, so it counts as none.
    if (steps > 1) {
        const float last = static_cast<float>(steps - 1);
        newValue = std::round(newValue * last) / last;
    }
    // Compared after rounding, so a drag within one step doesn't call the handlers again.
    if (newValue == value) return;
    value = newValue;
    onChange.Run(Host(), value);
}

// Takes the finger's place itself, not the way it went, so no error adds up during a drag. With a
// full width of 200 and a pivot of 0.5, `left` is -100, and a finger at 50 gives 150 / 200 = 0.75.
void Slider::Follow() {
    if (!bar || m_FullWidth <= 0) return;
    const Vec3 at = bar->Host().ToLocal(View::ToWorld(TouchCamera::Place()));
    const float left =
        bar->style == Sprite::Style::Filled ? bar->Bounds().x : -static_cast<float>(m_FullWidth) * bar->pivot.x;
    SetValue((at.x - left) / static_cast<float>(m_FullWidth));
}

void Slider::OnPress(bool pressed) {
    if (pressed) Follow();
}
void Slider::OnDrag(Vec2) { Follow(); }

void Slider::OnLateFrame() {
    ProgressBar::OnLateFrame();
    if (!thumb || !bar) return;
    // The thumb's place is reckoned from the bar's, so both need the same parent. Bar at 10, full
    // width 200, pivot 0.5: `left` is -90, and a value of 0.75 puts the thumb at 60.
    const float left = bar->Host().Position().x - static_cast<float>(m_FullWidth) * bar->pivot.x;
    const Vec3 at = thumb->Host().Position();
    thumb->Host().SetPosition({left + value * static_cast<float>(m_FullWidth), at.y, at.z});
}

// ---------------------------------------------------------------------------------------------------------------------

int Utf16Length(std::string_view text) {
    int length = 0;
    while (!text.empty()) length += TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return length;
}

// Where the n-th character begins.
static std::size_t ByteOf(const std::string& text, int character) {
    // A place past the end gives the size of the text, a negative one 0. In "éa", character 1
    // begins at byte 2.
    std::string_view rest = text;
    while (character-- > 0 && !rest.empty()) TakeCharacter(rest);
    return text.size() - rest.size();
}
static int CountCharacters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) TakeCharacter(text);
    return count;
}

// As much of it as that length has room for.
static void Cut(std::string& text, int length) {
    std::string_view rest = text;
    // Each character is taken from a copy first, so one that doesn't fit stays in `rest` whole.
    // With room for 2 units, "a😀" keeps only "a", as the second sign needs two.
    while (!rest.empty()) {
        std::string_view next = rest;
        length -= TakeCharacter(next) > 0xFFFF ? 2 : 1;
        if (length < 0) break;
        rest = next;
    }
    text.resize(text.size() - rest.size());
}

// Accents and voice marks that come as signs of their own join the letter before them.
static std::string Composed(std::string_view text) {
    std::u32string signs;
    while (!text.empty()) {
        // The joined sign replaces the last one, so a further mark can join it as well: か and a
        // separate voice mark become が.
        const char32_t next = TakeCharacter(text);
        hb_codepoint_t both = 0;
        if (!signs.empty() && hb_unicode_compose(hb_unicode_funcs_get_default(), signs.back(), next, &both))
            signs.back() = both;
        else
            signs += next;
    }
    std::string composed;
    for (const char32_t sign : signs) AppendCharacter(composed, sign);
    return composed;
}

void InputField::SetValue(std::string text) {
    if (characterLimit > 0) Cut(text, characterLimit);
    caret = std::min(caret, CountCharacters(text));  // also after a character that found no room
    if (text == value) return;
    value = std::move(text);
    // A changed text drops the selection. Callers that want the caret elsewhere set it before they
    // call.
    selectionStart = selectionEnd = caret;
    // A handler may write the text once more; that is no new change.
    if (m_Changing) return;
    m_Changing = true;
    onChange.Run(Host(), value);
    m_Changing = false;
}

bool InputField::IsSelected() const { return TouchCamera::Focus() == &Host(); }

void InputField::Select(bool selected) {
    if (selected) {
        TouchCamera::SetFocus(&Host());
        caret = selectionStart = selectionEnd = CountCharacters(value);
        m_Blink = Clock::Real();
    } else {
        // The focus is shared by all fields: one that is merely disabled must not take it from
        // another.
        if (IsSelected()) TouchCamera::SetFocus(nullptr);
        EndTyping();
    }
}

void InputField::EndTyping() {
    // The flag falls first, so a change handler that deselects the field again doesn't get the
    // held text typed twice.
    if (!std::exchange(m_Typing, false)) return;
    // What an input method still holds stands there already, for whoever reads it.
    if (const std::string held = Input::Composing(); !held.empty()) Type(held);
    Screen::SetTextArea({});
}

void InputField::Erase(int from, int to) {
    std::string text = value;
    const std::size_t start = ByteOf(text, from);
    text.erase(start, ByteOf(text, to) - start);
    caret = std::max(from, 0);
    SetValue(std::move(text));
}

// Replaces the selection, or inserts at the caret when there is none; an empty text thus just
// deletes the selection. Its two ends may come in either order.
void InputField::Type(const std::string& typed) {
    const int first = std::min(selectionStart, selectionEnd), last = std::max(selectionStart, selectionEnd);
    std::string text = value;
    const std::size_t at = ByteOf(text, first == last ? caret : first);
    // Composed together with what stands before it, so that a typed accent can join a letter
    // already there.
    std::string before = Composed(text.substr(0, at) + typed);
    const std::string after = text.substr(first == last ? at : ByteOf(text, last));
    if (characterLimit > 0 && Utf16Length(before + after) > characterLimit) {
        m_Blink = Clock::Real() + 0.5;  // the text is red for a moment; the caret blinks from then on
        // The part behind the caret is kept and the typed end gives way. Limit 5, "abcd", caret at
        // 2, "xyz" typed: "abxyz" is cut to 3, which gives "abxcd". With cutsEnd, SetValue makes
        // it "abxyz".
        if (!cutsEnd) Cut(before, characterLimit - Utf16Length(after));
    }
    caret = CountCharacters(before);
    SetValue(before + after);
}

void InputField::Paste(std::string text) {
    // What is copied from a page or a letter often brings the blanks around it.
    if (!multiLine) std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    text = std::string(Trim(text));
    // Typing an empty text would delete the selection, so a paste of mere blanks is dropped.
    if (!text.empty()) Type(text);
}

void InputField::OnFrame() {
    if (IsSelected()) {
        const bool copies = Input::Pressed(Key::Copy), cuts = Input::Pressed(Key::Cut);
        const int first = std::min(selectionStart, selectionEnd), last = std::max(selectionStart, selectionEnd);
        if ((copies || cuts) && !password && first != last) {
            const std::size_t from = ByteOf(value, first);
            Screen::SetClipboard(value.substr(from, ByteOf(value, last) - from));
            if (cuts) Type("");
        }
        if (Input::Pressed(Key::Paste)) Paste(Screen::Clipboard());
        if (Input::Pressed(Key::SelectAll)) selectionStart = 0, selectionEnd = caret = CountCharacters(value);
        if (!Input::Typed().empty()) Type(Input::Typed());
        // While an input method holds text, these keys serve that text: an Enter that confirms it
        // must not submit the field.
        if (Input::Composing().empty()) {
            const int length = CountCharacters(value);
            if (Input::Pressed(Key::Backspace)) {
                if (selectionStart != selectionEnd)
                    Type("");
                else if (caret > 0)
                    Erase(caret - 1, caret);
            }
            if (Input::Pressed(Key::Delete)) {
                if (selectionStart != selectionEnd)
                    Type("");
                else if (caret < length)
                    Erase(caret, caret + 1);
            }
            if (Input::Pressed(Key::Left)) caret = std::max(caret - 1, 0);
            if (Input::Pressed(Key::Right)) caret = std::min(caret + 1, length);
            if (Input::Pressed(Key::Home)) caret = 0;
            if (Input::Pressed(Key::End)) caret = length;
            if (Input::Pressed(Key::Left) || Input::Pressed(Key::Right) || Input::Pressed(Key::Home) ||
                Input::Pressed(Key::End))
                selectionStart = selectionEnd = caret;
            if (Input::Pressed(Key::Enter)) {
                if (multiLine) {
                    Type("\n");
                } else {
                    // Handlers run while the field is still selected. If one gives the focus to
                    // another field, Select(false) leaves it there.
                    onSubmit.Run(Host(), value);
                    Select(false);
                }
            }
            if (Input::Pressed(Key::Escape)) Select(false);
        }
    } else {
        EndTyping();  // the player has touched something else
    }
    Show();
}

void InputField::Show() {
    if (!label) return;
    const bool selected = IsSelected();
    const std::string composing = selected ? Input::Composing() : "";
    std::string shown = value;
    if (password) shown = std::string();
    // One dot per character keeps the caret's place valid; the byte offset differs, so it is
    // looked up in `shown` below.
    if (password)
        for (int i = CountCharacters(value); i > 0; --i) shown += "●";
    shown.insert(ByteOf(shown, caret), composing);
    label->markup = false;
    const bool empty = shown.empty() && !selected;
    label->text = empty ? placeholder : shown;
    const bool chosen = selected && selectionStart != selectionEnd;
    label->color = empty                     ? placeholderColor
                   : Clock::Real() < m_Blink ? Color::Hex(0xFF6A55)
                   : chosen                  ? Color::Hex(0x59A8FF)
                                             : textColor;
    if (!m_Caret && selected) {
        const Ref<SceneObject> object = SceneObject::New("Caret", &label->Host());
        m_Caret = object->Add<Shade>();
        m_Caret->width = 2;
        m_Caret->depth = label->depth + 1;
    }
    if (!m_Caret) return;
    // Visible for 0.6 of each second. While m_Blink lies ahead, the remainder is negative and the
    // caret stays on.
    m_Caret->Host().SetActive(selected && std::fmod(Clock::Real() - m_Blink, 1.0) < 0.6);
    if (!selected) return;
    const TextLayout& layout = label->Layout();
    const int behind = caret + CountCharacters(composing);
    Vec2 at{layout.glyphs.empty() ? 0 : layout.glyphs.front().at.x, layout.size};
    if (label->align == TextAlign::Center && layout.glyphs.empty()) at.x = static_cast<float>(label->width) / 2;
    const int end = static_cast<int>(ByteOf(label->text, behind));
    // Glyph sources are compared with a byte offset into the label's text; the last glyph before
    // it decides, and the caret goes behind its advance.
    for (const TextLayout::Glyph& before : layout.glyphs)
        if (before.source < end) at = {before.at.x + before.advance, before.at.y};
    const Vec2 origin = label->TextOrigin();
    m_Caret->height = static_cast<int>(layout.size);
    m_Caret->color = textColor;
    m_Caret->Host().SetPosition({origin.x + at.x, origin.y - at.y + layout.size * 0.4f, 0});
    const Vec2 pixel = View::ToPixel(m_Caret->Host().WorldPosition());
    m_Typing = true;
    // ToPixel counts from the bottom, this area from the top: 200 in a window 900 high becomes
    // 700. The text size goes from UI units to pixels.
    Screen::SetTextArea(
        {pixel.x, static_cast<float>(Screen::Height()) - pixel.y, 2, layout.size / View::UnitsPerPixel()});
}

}  // namespace zel
