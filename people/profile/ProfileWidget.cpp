/*
 * Runs the lobby button that leads to the profile window. RefreshLock decides from two conditions,
 * the feature's lock and the readiness of the avatars, whether it can be tapped, and HasDot
 * follows that answer.
 */
#include "people/profile/ProfileWidget.h"
#include "core/EventManager.h"
#include "core/events/AccountEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "people/profile/ProfileController.h"
#include "people/profile/ProfileRedactorWindow.h"
#include "state/configs/LocksController.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<ProfileWidget>;
static constexpr std::string_view feature = "Profile";

void ProfileWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(tooltip));
}

void ProfileWidget::OnEnable() {
    Listen<&ProfileWidget::RefreshLock>(avatarIconProvider.OnFeatureReady);
    // The listener only hears of readiness that comes later, so the present state is read once
    // here.
    RefreshLock();
    LobbyButton::OnEnable();
}

void ProfileWidget::RefreshLock() {
    const bool isLocked = locksController.IsLocked(feature), isReady = avatarIconProvider.FeatureReady();
    SetInteractable(!isLocked && isReady);
    // The tooltip is for the lock alone: while the avatars are not ready, the button is off
    // without an explanation.
    tooltip->SetActive(isLocked && isReady);
    // Counted from zero, shown from one: lock level 9 reads as 10.
    tooltip->Init("Tooltips/ProfileLocked", {{"LEVEL", locksController.GetLockLevel(feature).level + 1}});
}

bool ProfileWidget::HasDot() { return IsInteractable() && profile.IsNewAvatar(); }

Task<> ProfileWidget::Answer() {
    EventManager::Fire(Profile_Opened{});
    return windows.ShowWindowCoroutine<ProfileRedactorWindow>("lobby");
}

bool ProfileWidget::Takes(std::string_view itemId) const { return avatarIconProvider.CheckAvatarIdExists(itemId); }
Vec2 ProfileWidget::Position() const { return Layout::OnScreen(*node).Centre(); }

}
