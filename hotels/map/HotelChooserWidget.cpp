/*
 * Drives the lobby button that opens the map and the one tooltip it speaks through. Two messages
 * compete for this tooltip: a reminder that the newest hotel still has to be downloaded, repeated
 * on a timer, and news of a special branch, told once each time the button is enabled. The missing
 * hotel goes first, so TellNews is silent while there is one.
 */
#include "hotels/map/HotelChooserWidget.h"
#include "content/bundles/BundlesController.h"
#include "core/IStateProvider.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/tooltips/TooltipBase.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<HotelChooserWidget>;

void HotelChooserWidget::OnCreate() {
    LobbyButton::OnCreate();
    Listen<StateChangedEvent, &HotelChooserWidget::ShowWhenKnown>();
    ShowWhenKnown();
}

void HotelChooserWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(bonusHotelTooltip, tooltipText));
}

void HotelChooserWidget::OnEnable() {
    LobbyButton::OnEnable();
    Listen<Window_Hide, &HotelChooserWidget::TellNews>();
    Listen<&HotelChooserWidget::OnTutorial>();
    // Has to be cleared before TellNews, or a branch told during the last visit would stay silent
    // in this one.
    toldOf = nullptr;
    TellNews();
    Run(TellOfMissingHotel());
}

void HotelChooserWidget::OnTutorial(const Tutor_LockState_Changed& event) {
    isTutorialRunning = event.IsLocked;
    TellNews();
}

/// The player may enter it, but it is not on his device.
bool HotelChooserWidget::IsNewestHotelMissing() {
    if (!progress.IsReady()) return false;
    ProgressStrategy& core = *progress[HotelsId::CoreHotelId];
    HotelLocationInfosProvider& known = *hotels[HotelsId::CoreHotelId];
    const LevelId last = core.LastLocationLevelId();
    // If the next hotel is open to the player, that one is checked, otherwise the last one
    // reached. So a player who has just finished a hotel is already warned about the following
    // one.
    const Opt<LevelId> next = core.IsNextLocationReady(last) ? known.TryGetNextLocationNum(last) : Opt<LevelId>();
    const LocationInfoRef newest = known.GetLocationInfo(next ? *next : last, true);
    return newest && bundles.GetDownloadSize(newest->Name) > 0;
}

/// Again and again: without it he can't go on.
Task<> HotelChooserWidget::TellOfMissingHotel() {
    for (;; co_await Seconds(10)) {
        // The first check comes after 15 seconds, the next ones 25 apart: at 15, 40, 65. The 10
        // seconds in the loop head match the time the tooltip stays up.
        co_await Seconds(15);
        if (IsNewestHotelMissing()) ShowHotelTooltip("Bundles/NewHotelWaits", 10);
    }
}

void HotelChooserWidget::TellNews() {
    if (IsNewestHotelMissing()) return;
    const ExternalBranchHotelFacadeBase* branch = ExternalBranchHotelFacadeBase::Find(notifications.ActiveBranch());
    // News that is no longer active also takes its tooltip away.
    if (!branch) return bonusHotelTooltip->FastHide();
    if (const SceneSingleton<TooltipBase> other; other && other->IsActive()) return;
    // The exchange stands last on purpose: while a window or tutorial blocks the message it is not
    // reached, so the branch is not marked as told and a later window close or unlock tries again.
    if (!windows.IsFree() || isTutorialRunning || std::exchange(toldOf, branch) == branch) return;
    ShowHotelTooltip(std::string(branch->branch.newsTerm), 4);
}

void HotelChooserWidget::ShowHotelTooltip(std::string term, float seconds) {
    tooltipText->SetTerm(std::move(term));
    bonusHotelTooltip->Show(seconds);
}

/// A lesson that was cut off does not come again, but the way to the other hotels has to be there.
void HotelChooserWidget::ShowWhenKnown() {
    // Either tutorial record is enough. Without both, the button still appears when the map
    // feature is off but unlocked, which is the case for the older chooser.
    SetActive(state.State().progress.OrNew().hotelChooserTutorShown || saved.HasFeatureTutorShown() ||
              (!feature.IsEnabled() && feature.IsUnlocked()));
}

Task<> HotelChooserWidget::Answer() {
    All<ExternalBranchHotelFacadeBase> branches = Inject();
    // Unlocks are checked before the map is asked for, so that it opens on the current state of
    // the branches.
    for (ExternalBranchHotelFacadeBase& branch : branches) branch.ExternalTryCheckUnlock();
    map.Require(true);
    return {};
}

}
