#include "meta/lessons/TutorialSkip.h"
#include "core/events/SceneEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>
#include <set>

namespace velmora {

static constexpr double longestWait = 10;   // seconds, from when a hotel has appeared

static const Installer tutorialSkipInstaller("TutorialSkipInstaller", [](Container& c) { c.Single<TutorialSkipController>(); });

TutorialSkipController::TutorialSkipController() { Listen<LoadingHotelComplete, &TutorialSkipController::OnHotelLoaded>(); }

void TutorialSkipController::Skip(LevelId level) {
    std::erase_if(waiting, [](const SkippedTutorial* each) { return !each->isPatient; });
    for (const auto& [name, tutorial] : TutorialSkip::All())
        if (IsPassed(tutorial, level)) Try(tutorial);
}

bool TutorialSkipController::IsPassed(const SkippedTutorial& tutorial, LevelId level) const {
    if (!tutorial.opens.empty()) return locks.GetLockLevel(tutorial.opens) < level;
    return tutorial.level && tutorial.level() < level;
}

void TutorialSkipController::Jump(LevelId level, bool ignoreLevelReached) {
    std::set<std::string, std::less<>> taught;
    for (const auto& [name, hotel] : hotels.LocationInfosProvider().GetAllInfos()) {
        if (hotel->Main.RegionIndex > level.region) continue;
        for (const LevelInfo& each : hotel->Balance().Levels)
            if (ignoreLevelReached || progress.CurrentProgress().IsLevelReached(LevelId::TryLoadFromString(each.LevelId)))
                taught.insert({each.MenuTutor, each.MenuTutorOnce, each.DirectorName});
    }
    for (const auto& [name, tutorial] : TutorialSkip::All())
        if (std::ranges::any_of(tutorial.tutors, [&](std::string_view tutor) { return taught.contains(tutor); })) Try(tutorial);
}

/// One that fails keeps none of the others back.
static bool IsSkipped(const SkippedTutorial* tutorial) {
    try {
        return tutorial->skip();
    } catch (const std::exception& error) {
        Log::Error("A lesson could not be skipped: {0}", error.what());
        return true;
    }
}

void TutorialSkipController::Try(const SkippedTutorial& tutorial) {
    if (IsSkipped(&tutorial) || std::ranges::count(waiting, &tutorial) > 0) return;
    waiting.push_back(&tutorial);
    waitingEnds.reset();
    trying = KeepTrying();
}

void TutorialSkipController::OnHotelLoaded() {
    if (!waitingEnds) waitingEnds = Clock::RealNow() + longestWait;
}

Task<> TutorialSkipController::KeepTrying() {
    while (!waiting.empty()) {
        co_await NextFrame();
        const bool isOver = waitingEnds && Clock::RealNow() > *waitingEnds;
        std::erase_if(waiting, [isOver](const SkippedTutorial* each) { return IsSkipped(each) || (isOver && !each->isPatient); });
    }
}

}
