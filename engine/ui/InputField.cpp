#include "engine/ui/InputField.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/RichTextHelper.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr Color hintInk{0xA0, 0x82, 0x6A, 0xFF};

static bool BeginsLetter(char byte) { return (byte & 0xC0) != 0x80; }   // UTF-8

void InputField::Describe(Fields& f) { f(FIELDS(text, hint, most, isNumber)); }

int InputField::Count() const { return int(std::count_if(text.begin(), text.end(), BeginsLetter)); }

void InputField::SetText(std::string newText) {
    text = std::move(newText);
    Show();
}

void InputField::Type(std::string_view typed) {
    for (std::size_t begin = 0, end; begin < typed.size(); begin = end) {
        for (end = begin + 1; end < typed.size() && !BeginsLetter(typed[end]);) ++end;
        if (Count() >= most) break;
        if (!isNumber || (typed[begin] >= '0' && typed[begin] <= '9')) text += typed.substr(begin, end - begin);
    }
    text = RemoveRichText(std::move(text));
    Show();
    OnChange(text);
}

void InputField::Erase() {
    if (text.empty()) return;
    while (!BeginsLetter(text.back())) text.pop_back();
    text.pop_back();
    Show();
    OnChange(text);
}

void InputField::Click() { focused = this; }

void InputField::Leave(const Ref<PointerTarget>& pressed) {
    if (!focused || pressed == Ref<PointerTarget>(&*focused)) return;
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
    const bool isHint = text.empty() && !hasCaret;
    node->box.ink = isHint ? hintInk : Color{0, 0, 0, 0};
    node->box.text = text + (hasCaret ? "|" : "");
    if (!isHint) return;
    node->box.text = hint;
    for (Texts& all : texts)
        if (all.Has(hint)) node->box.text = all.Get(hint);
}

}
