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
    if (answer.IsDone()) answer = AnswerPress();
}

std::string LobbyButton::Door() const {
    const Ref<RestrictedDisplayItemBase> place = node->FindAbove<RestrictedDisplayItemBase>();
    return place ? place->Door() : "";
}

void LobbyButton::RefreshDot() {
    const bool hasPresent = HasNews();
    dot->SetActive(hasPresent);
    const std::string door = hasPresent ? "" : Door();
    const bool hasNews = !door.empty() && activities->HasNewsBehind(door);
    if (hasNews && !newsMark) newsMark = &Templates::Make("widgets/NewsMark", *node);
    if (newsMark) newsMark->SetActive(hasNews);
}

Task<> LobbyButton::AnswerPress() {
    const std::string door = HasNews() ? "" : Door();   // a present comes first
    if (!door.empty() && activities->HasNewsBehind(door)) co_await activities->ShowNewsBehind(door);
    else co_await Answer();
    if (IsRunning()) RefreshDot();
}

Task<> LobbyButton::WatchDot() {
    for (;; co_await RealSeconds(1)) RefreshDot();
}

}
