/*
 * Runs two lobby steps about hotel access: a lesson that starts in the journal and goes on to the
 * hotel map, and a step that opens the journal when a completed hotel has a reward pending or can
 * unlock the next. Each asks the facade about the current location before it is wanted. The lesson
 * remembers that it was given by a saved mark, the other step by a flag that OnEnter clears.
 */
#include "level/upgrades/HotelAccessActivities.h"
#include "core/Installer.h"
#include "core/events/ProgressEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/object/Container.h"
#include "hotels/access/HotelAccessFacade.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "level/upgrades/JournalWindow.h"
#include "meta/lessons/Lesson.h"
#include "state/progress/LocationDataProvider.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer hotelAccessActivitiesInstaller("HotelAccessActivities", [](Container& c) {
    c.Single<HotelAccessFirstOpeningJournalWindow>().As<LobbyStep>();
    c.Single<HotelAccessOpenJournalWindowAfterAllUpgradesActivity>().As<LobbyStep>();
});

bool HotelAccessFirstOpeningJournalWindow::IsWanted() const {
    const Ref<JournalWindow> journal = windows.CurrentWindow<JournalWindow>();
    // The lesson needs the journal as the current window with its upgrades page open, and is not
    // given again once the mark is saved.
    if (saved.IsShownFirstOpenJournalWindowTutor() || !journal || journal->ActivePageType() != JournalWindowPageType::Upgrades)
        return false;
    const std::string hotel = locations.GetCurrentLocationName();
    return access.IsActive(hotel) && !access.IsCompleted(hotel);
}

Task<> HotelAccessFirstOpeningJournalWindow::Show() {
    Lesson lesson("first_opening_journal_window_tutorial");
    // Breaking off here or at the chooser returns before the mark is saved, so the lesson can be
    // wanted again.
    if (!co_await lesson.Step({.says = "HotelsMap/SeveralHotels/Tutorial_1",
                               .at = {"HotelAccessJournalWidget"},
                               .who = TalkerPortrait::Rez,
                               .stands = TalkerAnchor::Right,
                               .tap = LessonTap::Anywhere,
                               .window = windowType<JournalWindow>}))
        co_return;
    ShowHotelChooserWindow& chooser = Inject();
    if (!co_await chooser.Open("hotel_access_tutor")) co_return;
    co_await lesson.Step({.says = "HotelsMap/SeveralHotels/Tutorial_2", .who = TalkerPortrait::Rez, .stands = TalkerAnchor::TopLeft});
    // The answer of the step before is not looked at; the lesson goes on if the map is still the
    // current window.
    const auto window = windows.CurrentWindow<HotelMapsWindow>();
    if (!window) co_return;
    const bool isSeen = co_await lesson.Step({.says = "HotelsMap/SeveralHotels/Tutorial_3",
                                              .at = {{window->FindHotel(locations.GetCurrentLocationName()), {2.7f, 2.7f}}},
                                              .who = TalkerPortrait::Rez,
                                              .stands = TalkerAnchor::BottomRight,
                                              .tap = LessonTap::Anywhere});
    // Tested again because the window may go during the step. It is hidden even when the step was
    // not seen to its end.
    if (window) window->Hide();
    if (!isSeen) co_return;
    saved.SetShownFirstOpenJournalWindowTutor();
    lesson.End();
}

bool HotelAccessOpenJournalWindowAfterAllUpgradesActivity::IsWanted() const {
    const std::string hotel = locations.GetCurrentLocationName();
    return !hasOpened && access.IsActive(hotel) && access.IsCompleted(hotel) &&
           (access.PendingReward(hotel) || access.CanUnlockNextHotel(hotel));
}

Task<> HotelAccessOpenJournalWindowAfterAllUpgradesActivity::Show() {
    // Set before the window opens, so that IsWanted is false from here until the next OnEnter.
    hasOpened = true;
    return windows.ShowWindowCoroutine<JournalWindow>("lobby", std::string());
}

}
