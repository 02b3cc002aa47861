/*
 * Shows one DebugRow on the screen and sends what the tester does back to its page. Show fills the
 * view again at each refresh and remembers the page and row index; written text goes to the page
 * under the field's name, a press under the index and the button's name. DebugButton stores no
 * content of its own but asks the row for it by node name each time, so it works with what the
 * page lists at that moment. While a button is dragged, only its current target is kept.
 */
#include "debug/DebugRowView.h"
#include "debug/DebugScreen.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<DebugRowView, DebugButton>;

void DebugRowView::Describe(Fields& f) { f(FIELDS(picture, text, field, buttons)); }

void DebugRowView::OnCreate() { Listen<&DebugRowView::OnWritten>(field->OnEnd); }

void DebugRowView::Show(DebugPage& ofPage, std::size_t row, const DebugRow& content) {
    // Goes first: leaving a focused field may still deliver its text to OnWritten, which needs the
    // old page.
    ShowField(content);
    page = &ofPage;
    index = row;
    picture->SetActive(!content.sprite.empty());
    picture->SetSprite(content.sprite);
    text->SetActive(!content.text.empty());
    text->SetText(content.text);
    // The view has a fixed set of buttons. Spare ones are hidden, and presses beyond the last
    // button aren't shown.
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        Button& button = *buttons[i];
        button.SetActive(i < content.buttons.size());
        if (i >= content.buttons.size()) continue;
        const DebugRow::Press& press = content.buttons[i];
        // The node's name is the key by which Find and Press look up the button, so it must be set
        // along with the caption.
        button.node->name = press.name;
        button.node->box.text = press.caption;
        button.SetSkin(press.isOn ? "green" : "blue");
        button.SetInteractable(!page->IsBusy());
    }
}

/// What the tester is writing stays, as long as the row is the same.
void DebugRowView::ShowField(const DebugRow& content) {
    const bool isSame = fieldName == content.field;
    // Three cases: a focused field of the same name is left untouched, a focused field of another
    // name is left first, and one without focus is just updated.
    if (InputField::Focused() == field) {
        if (isSame) return;
        InputField::Leave({});
    }
    field->SetActive(content.value.has_value());
    // The text is set only when the field or the page's value has changed, not at each refresh.
    if (content.value && (!isSame || value != *content.value)) field->SetText(value = *content.value);
    fieldName = content.field;
}

void DebugRowView::OnWritten(const std::string& written) {
    // Ending without a change writes nothing. Afterwards value holds the written text, so if the
    // page keeps "5" although "7x" was written, the next refresh sees a difference and puts "5"
    // back.
    if (written != value) page->Write(fieldName, written);
    value = written;
}

void DebugRowView::Press(const std::string& button) {
    // There is no page before the first Show.
    if (page) page->Press(index, button);
}

const DebugRow::Press* DebugButton::Content() const { return node->FindAbove<DebugRowView>()->Find(node->name); }

void DebugButton::Click() {
    if (!IsInteractable()) return;
    Button::Click();
    node->FindAbove<DebugRowView>()->Press(node->name);
}

// Only a press with an action on a target can be dragged. Drag and Drop call targets without a
// check, so whoever sets act has to set targets as well.
bool DebugButton::TakesDrag() const {
    const DebugRow::Press* content = Content();
    return content && content->act;
}

void DebugButton::Drag(Vec2 at, Vec2) {
    const DebugRow::Press* content = Content();
    Ref<Node> nearest;
    float least = 0;
    auto distanceTo = [at](const Node& thing) {
        const Vec2 away = Layout::OnScreen(thing).Centre() - at;
        return std::hypot(away.x, away.y);
    };
    // Nothing is marked while the pointer is still on the button. Outside it the target whose
    // centre is nearest wins: of two at 120 and 80 the second is taken, and on a tie the earlier
    // one stays.
    if (content && !Layout::OnScreen(*node).Contains(at))
        for (const Ref<Node>& each : content->targets())
            if (const float distance = distanceTo(*each); !nearest || distance < least) nearest = each, least = distance;
    Mark(nearest);
}

void DebugButton::Drop(Vec2 at) {
    const DebugRow::Press* content = Content();
    if (Layout::OnScreen(*node).Contains(at)) Log::Info("Cancelled");
    else if (content && target && std::ranges::count(content->targets(), target)) content->act(*target);   // it may have gone meanwhile
    // Clears the label however the drag ended.
    Mark({});
}

/// It says on the thing itself what would happen to it.
void DebugButton::Mark(const Ref<Node>& newTarget) {
    // An empty target is passed on as well, since that is what hides the marker.
    target = newTarget;
    if (Ref<DebugScreen> screen = node->FindAbove<DebugScreen>()) screen->Mark(target, node->box.text);
}

}
