/*
 * Plays a dialog line by line and tells the story when it has ended. Setup keeps a copy, queues
 * the lines and shows the first; from then on Next shows the front of the queue or, when it is
 * empty, ends the dialog and hides the window. Skipping empties the queue and calls Next, so it
 * ends the same way.
 */
#include "expedition/windows/ExpeditionDialogsWindow.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "ui/people/Person.h"
#include "ui/widgets/SceneViews.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ExpeditionDialogsWindow> dialogsWindow;
template struct Components<CharacterItemInfo>;

void CharacterItemInfo::Describe(Fields& f) { f(FIELDS(disableColor, disableSize, person, shade, label, stateObjects)); }

void CharacterItemInfo::Setup(const IslandDialog::Person& character) {
    // A dialog may leave a side empty: without a picture the character is hidden and keeps its old
    // look and name unseen.
    SetActive(!character.ImageKey.empty());
    if (character.ImageKey.empty()) return;
    person->SetLook(DataFile<PersonLook>(character.ImageKey));
    label->SetTerm(character.Name);
}

void CharacterItemInfo::SetState(bool isSpeaking, const std::string& emotion) {
    for (const Ref<Node>& object : stateObjects) object->SetActive(isSpeaking);
    Tween::To(&*shade, shade->color, isSpeaking ? Color{255, 255, 255, 255} : disableColor, 0.2f).Play();
    Tween::Scale(person->node, isSpeaking ? 1 : disableSize, 0.2f).Play();
    person->ShowFace(isSpeaking ? emotion : "");
}

void ExpeditionDialogsWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(characterLeft, characterRight, bubble, messageLabel, buttonSkip, buttonNext));
}

void ExpeditionDialogsWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&ExpeditionDialogsWindow::OnTap>(buttonNext->OnClick);
    Listen<&ExpeditionDialogsWindow::SkipDialog>(buttonSkip->OnClick);
}

void ExpeditionDialogsWindow::Setup(const IslandDialog& dialog) {
    FindIsland();
    currentDialog = dialog;
    messages.assign(dialog.Message.begin(), dialog.Message.end());
    characterLeft->Setup(dialog.CharacterLeft);
    characterRight->Setup(dialog.CharacterRight);
    if (messages.empty()) return;
    ShowLine(messages.front());
    messages.pop_front();
}

/// One without a line is over at once.
void ExpeditionDialogsWindow::OnStartShowWindow() {
    // Asks the dialog, not the queue: with a single line the queue is already empty here, yet that
    // line still has to be read.
    if (currentDialog.Message.empty()) Next();
}

void ExpeditionDialogsWindow::ShowLine(const IslandDialog::Line& line) {
    constexpr int left = 1, right = 2;
    messageLabel->SetTerm(line.Text);
    // Talker 1 aligns the bubble at 0, 2 at 1, and any other value at 0.5, in which case both
    // characters are shown as silent.
    bubble->box.align.x = line.Talker == left ? 0 : line.Talker == right ? 1 : 0.5f;   // words stand with who says them
    characterLeft->SetState(line.Talker == left, line.Emotion);
    characterRight->SetState(line.Talker == right, line.Emotion);
    // Starts a little smaller for every line, so that the growing is seen each time.
    bubble->scale = {0.94f, 0.94f};
    Tween::Scale(bubble, 1, 0.25f).Ease(Ease::OutBack).Play();
    Sound::Play(AudioEvent::ExpDialogMessage);
}

/// He may have tapped a thing of the island, and taps on.
void ExpeditionDialogsWindow::OnTap() {
    if (!IsUnread()) Next();
}

void ExpeditionDialogsWindow::Next() {
    // Returns before a line is taken from the queue, so none is lost by a call that comes too
    // early.
    if (!IsInteractable()) return;
    if (messages.empty()) {
        if (island) island->story.EndDialog(currentDialog.Id);
        return Hide();
    }
    ShowLine(messages.front());
    messages.pop_front();
}

void ExpeditionDialogsWindow::SkipDialog() {
    messages.clear();
    Next();
}

std::function<void()> ExpeditionDialogsWindow::CreateCommand() {
    // Calls Next directly, so unlike a tap it isn't held back by IsUnread.
    return [this] { Next(); };
}

}
