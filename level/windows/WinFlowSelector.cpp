#include "level/windows/WinFlowSelector.h"
#include "core/Installer.h"
#include "core/settings/FtueService.h"
#include "engine/object/Container.h"
#include "level/windows/PlayWindow.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"

namespace velmora {

static const Installer installer("WinFlowSelector", [](Container& c) { c.Single<WinFlowSelector>(); });

WinDestination WinFlowSelector::GetDestinationAfterWin() const {
    return IsFastLevelActive() && !IsStoryOver() && !IsLessonDue() ? WinDestination::NextLevel : WinDestination::MainMenu;
}

bool WinFlowSelector::IsFastLevelActive() const { return ftue.IsEnabled() && !playWindow.IsLocked() && !locks.IsLocked("FastLevel"); }

/// The next hotel waits on the map.
bool WinFlowSelector::IsStoryOver() const {
    IProgressStrategy& now = progress.CurrentProgress();
    const LocationInfoRef hotel = now.CurrentLocation();
    return now.Id() == HotelsId::CoreHotelId && hotel && now.CurrentLevelId().level == hotel->lastProgressLevel.level + 1;
}

bool WinFlowSelector::IsLessonDue() const {
    const LevelInfo* next = locations.LocationInfosProvider().FindAppropriateLevelInfo(progress.CurrentProgress().CurrentLevelId());
    return !next || !next->MenuTutor.empty() || !next->MenuTutorOnce.empty();
}

}
