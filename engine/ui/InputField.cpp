/*
 * Edits one line of UTF-8 text and shows it, its caret or its hint in the node's box. Type and
 * Erase change the text by whole letters, redraw and then tell OnChange, while SetText redraws
 * silently. One static reference holds the focused field; Finish, Leave and OnDisable clear it,
 * and OnUpdate blinks the caret of the field it names.
 */
#include "engine/ui/InputField.h"
#include "engine/draw/Emoji.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/RichTextHelper.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr Color hintInk{0xA0, 0x82, 0x6A, 0xFF};

// Bytes of the form 10xxxxxx continue a letter; any other byte starts one.
static bool BeginsLetter(char byte) { return (byte & 0xC0) != 0x80; }   // UTF-8

void InputField::Describe(Fields& f) { f(FIELDS(text, hint, refused, most, isNumber, refusesPictures)); }

int InputField::Count() const { return int(std::count_if(text.begin(), text.end(), BeginsLetter)); }

void InputField::SetText(std::string newText) {
    text = std::move(newText);
    Show();
}

static std::vector<std::string_view> LettersOf(std::string_view text) {
    std::vector<std::string_view> letters;
    for (std::size_t begin = 0, end; begin < text.size(); begin = end) {
        for (end = begin + 1; end < text.size() && !BeginsLetter(text[end]);) ++end;
        letters.push_back(text.substr(begin, end - begin));
    }
    return letters;
}

void InputField::Type(std::string_view typed) {
    const std::vector<std::string_view> letters = LettersOf(typed.substr(0, typed.find_first_of("\r\n")));
    const auto isRefused = [this](std::string_view letter) {
        return refused.find(letter) != std::string::npos || (refusesPictures && IsEmoji(letter));
    };
    // Checked before anything is added, so a refused paste leaves the text untouched.
    if (std::ranges::any_of(letters, isRefused)) return;
    for (std::string_view letter : letters) {
        if (Count() >= most) break;
        // Letters that aren't digits are just dropped here: "1a2" typed into a number field adds
        // "12".
        if (!isNumber || (letter[0] >= '0' && letter[0] <= '9')) text += letter;
    }
    // The whole text is gone through, since a tag can be completed by a letter typed later.
    text = RemoveRichText(std::move(text));
    Show();
    OnChange(text);
}

void InputField::Erase() {
    if (text.empty()) return;
    while (!BeginsLetter(text.back())) text.pop_back();
    // The continuation bytes are gone by now, and this takes the letter's first byte.
    text.pop_back();
    Show();
    OnChange(text);
}

void InputField::Finish() {
    focused = {};
    Show();
    OnDone(text);
}

void InputField::Leave(const Ref<PointerTarget>& pressed) {
    if (!focused || pressed == Ref<PointerTarget>(&*focused)) return;
    // The focus is cleared before OnEnd, so a listener may focus another field.
    Ref<InputField> left = std::exchange(focused, {});
    left->OnEnd(left->text);
}

void InputField::OnDisable() {
    if (focused == Ref<InputField>(this)) focused = {};
}

void InputField::OnUpdate() {
    const bool isFocused = focused == Ref<InputField>(this), shown = isFocused && std::fmod(Clock::RealNow(), 1.0) < 0.5;
    if (std::exchange(hasCaret, shown) != shown) Show();
}

void InputField::Show() {
    // In an empty focused field the hint and the caret take turns as it blinks.
    const bool isHint = text.empty() && !hasCaret;
    node->box.ink = isHint ? hintInk : Color{0, 0, 0, 0};
    const bool hasLines = node->box.maxWidth > 0;   // as in a letter
    node->box.text = (hasLines ? "<align=left>" : "") + text + (hasCaret ? "|" : "");
    if (!isHint) return;
    node->box.text = hint;
    // When several tables have the term, the last one wins.
    for (Texts& all : texts)
        if (all.Has(hint)) node->box.text = all.Get(hint);
}

}
