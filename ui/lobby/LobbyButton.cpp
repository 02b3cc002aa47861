/*
 * Runs a lobby button's press and its marks. A press first tells news waiting behind the button's
 * door, and only when none was told does it go on to the feature's own Answer. The marks are
 * renewed each second and once more after a press.
 */
#include "ui/lobby/LobbyButton.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Templates.h"
#include "ui/activities/ActivitiesController.h"

namespace velmora {

void LobbyButton::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(dot));
}

void LobbyButton::OnCreate() { Listen<&LobbyButton::OnPressed>(OnClick); }

void LobbyButton::OnPressed() {
    // Presses during an answer are dropped, not queued.
    if (answer.IsDone()) answer = AnswerPress();
}

std::string LobbyButton::Door() const {
    const Ref<RestrictedDisplayItemBase> place = node->FindAbove<RestrictedDisplayItemBase>();
    return place ? place->Door() : "";
}

void LobbyButton::RefreshDot() {
    const bool hasDot = HasDot(), hasNews = HasNews();
    // News hides the dot, so the two marks never show together.
    dot->SetActive(hasDot && !hasNews);
    if (hasNews && !newsMark) newsMark = &Templates::Make("widgets/NewsMark", *node);
    if (newsMark) newsMark->SetActive(hasNews);
}

bool LobbyButton::HasNews() {
    const std::string door = Door();
    return !door.empty() && activities->HasNewsBehind(door);
}

Task<> LobbyButton::AnswerPress() {
    const std::string door = Door();
    const bool hasTold = !door.empty() && co_await activities->ShowNewsBehind(door);
    // The button may have stopped running while the news was shown.
    if (IsRunning() && !hasTold) co_await Answer();
    if (IsRunning()) RefreshDot();
}

Task<> LobbyButton::WatchDot() {
    for (;; co_await RealSeconds(1)) RefreshDot();
}

}
