/*
 * Runs the attic's place in the house: a lit window and a button, both there while the merge event
 * is active. HouseAttic follows the event's signals, makes the button when it is first needed, and
 * passes a wish to play on to the house's scene. The button polls its lock and the number of
 * complete orders, and opens the merge window at a tap.
 */
#include "headquarters/house/HouseAttic.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "headquarters/attic/AtticLessons.h"
#include "headquarters/house/HouseScene.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "merge/MergeModel.h"
#include "merge/MergeOrders.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<HouseAtticButton, HouseAttic>;

void HouseAtticButton::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(lock, readyOrders));
}

void HouseAtticButton::OnCreate() {
    LobbyButton::OnCreate();
    Listen<&HouseAtticButton::Rattle>(lock->Shown);
}

// Either is enough to open the door: the lobby widget can be shown, or the start lesson is
// learned.
bool HouseAtticButton::IsLocked() const { return !attic.CanShowLobbyWidget() && !lessons.IsLearned(AtticLessons::startLesson); }
void HouseAtticButton::OnEnable() {
    LobbyButton::OnEnable();
    Run(WatchLock());
}

Task<> HouseAtticButton::WatchLock() {
    // The wait stands in the loop's step, so the first pass runs at once and the next ones every
    // quarter of a second.
    for (;; co_await RealSeconds(0.25)) {
        lock->SetActive(IsLocked());
        // A locked door counts as no orders, and zero is written as no text at all instead of "0".
        const int ready = IsLocked() ? 0 : orders.CompleteOrdersCount();
        readyOrders->SetText(ready ? Format("{0}", ready) : "");
    }
}

void HouseAtticButton::Rattle() { Tween::Punch(node, 0.08f, 0.28f, 4).Play(); }
Task<> HouseAtticButton::Answer() { return windows.ShowWindowCoroutine<DizerUzuzaMainWindow>("headquarters"); }
bool HouseAtticButton::HasPresent() { return !IsLocked() && (!attic.GetAllPendingRewards().empty() || orders.CompleteOrdersCount() > 0); }

void HouseAttic::Describe(Fields& f) { f(FIELDS(litWindow)); }

void HouseAttic::OnEnable() {
    Listen<&HouseAttic::Refresh>(attic.OnActiveChanged);
    Listen<&HouseAttic::Play>(attic.OnPlayWanted);
    Refresh();
}

void HouseAttic::Play() {
    windows.HideAllWindows();
    // The scene is searched for among the nodes above. If there is none, the windows are closed
    // and nothing more happens.
    if (const Ref<HouseScene> house = node->FindAbove<HouseScene>()) house->Play();
}

void HouseAttic::Refresh() {
    const bool isOpen = attic.IsEventActive();
    litWindow->SetActive(isOpen);
    if (isOpen && !button) button = Templates::MakeView<HouseAtticButton>(*node).node;
    if (button) button->SetActive(isOpen);
}

}
