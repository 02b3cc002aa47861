/*
 * Runs the lobby lessons about special hotels, one lesson per row of a table of texts and ids.
 * IsWanted decides whether a row is due, and Show then follows one of two routes: a single hint at
 * the lobby button, or a guided walk through button, tab and house. Completion is stored outside
 * the lesson, under the scenario name for renovation and in two flags per branch for the others,
 * so rows of the same branch affect each other. Two skips at the end set one of these flags
 * without showing anything.
 */
#include "hotels/lessons/SpecialHotelLesson.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "hotels/special/RenovationHotelScenarioProvider.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/progress/HotelsId.h"
#include "ui/activities/LobbyStep.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class AlternativeHotelSaleOfferWindow;

/// What is said on the way. Without words a thing is only pointed at.
struct SpecialHotelWords {
    // For renovation rows tutorId is also the key under which completion is stored, so renaming
    // one makes its lesson count as not yet done.
    std::string_view activityId, tutorId, branch, source;
    bool isForOpening;   // he can open a hotel; else the first has appeared
    const char* lobby;
    const char* tab = "";
    const char* hotel = "";
    bool isOnMap = true;   // else for those who have only the older chooser
};

// Rows are addressed by position through LessonAt and scanned as a whole by WasLedToAnother. A
// lesson keeps a reference to its row, so the table has to live as long as the lessons do.
static const SpecialHotelWords all[] = {
    {.activityId = "FirstOpeningBonusHotelInHotelMapsActivity",
     .tutorId = "HotelMapsFirstOpeningBonusHotel",
     .branch = HotelsId::BonusHotelId,
     .source = "bonus_hotel_tutor",
     .isForOpening = false,
     .lobby = "RewardHotels/tutorial/lobby_zuv_1"},
    {.activityId = "FirstOpeningAlternativeHotelInHotelMapsActivity",
     .tutorId = "HotelMapsFirstOpeningAlternativeHotel",
     .branch = HotelsId::AlternativeHotelId,
     .source = "alternative_hotel_tutor",
     .isForOpening = false,
     .lobby = "AlternativeHotel/AlternativeHotel/Tutorial/Hostes_3"},
    {.activityId = "FirstUnlockBonusHotelInHotelMapActivity",
     .tutorId = "FirstOpeningBonusHotelInHotelMaps",
     .branch = HotelsId::BonusHotelId,
     .source = "bonus_hotel_tutor",
     .isForOpening = true,
     .lobby = "",
     .tab = "RewardHotels/tutorial/lobby_zuv_1",
     .hotel = "RewardHotels/tutorial/lobby_zuv_2"},
    {.activityId = "FirstUnlockAlternativeHotelInHotelMapActivity",
     .tutorId = "FirstOpeningAlternativeHotelInHotelMaps",
     .branch = HotelsId::AlternativeHotelId,
     .source = "alternative_hotel_tutor",
     .isForOpening = true,
     .lobby = "",
     .tab = "AlternativeHotel/AlternativeHotel/Tutorial2/Hostes_1",
     .hotel = "AlternativeHotel/AlternativeHotel/Tutorial2/Hostes_2"},
    {.activityId = "PresentationRenovationHotelsActivity",
     .tutorId = "PresentationRenovationHotelsTutor",
     .branch = HotelsId::RenovationHotelId,
     .source = "renovation_hotel_tutor",
     .isForOpening = false,
     .lobby = "RenovationHotel/RenovationHotel1/Tutorial/Bellboy_1"},
    {.activityId = "UnlockFirstRenovationHotelActivity",
     .tutorId = "UnlockFirstRenovationHotelsTutor",
     .branch = HotelsId::RenovationHotelId,
     .source = "renovation_hotel_tutor",
     .isForOpening = true,
     .lobby = "RenovationHotel/RenovationHotel2/Tutorial2/Bellboy_1",
     .tab = "RenovationHotel/RenovationHotel2/Tutorial2/Bellboy_2",
     .hotel = "RenovationHotel/RenovationHotel2/Tutorial2/Bellboy_3"},
    {.activityId = "FirstOpeningBonusHotelActivity",
     .tutorId = "FirstOpeningBonusHotel",
     .branch = HotelsId::BonusHotelId,
     .source = "bonus_hotel_tutor",
     .isForOpening = true,
     .lobby = "RewardHotels/tutorial/lobby_zuv_1",
     .tab = "",
     .hotel = "RewardHotels/tutorial/lobby_zuv_2",
     .isOnMap = false},
};

// LobbySteps takes types, not objects, so this turns a row number into a type that can be built
// without arguments.
template <int index> struct LessonAt : SpecialHotelLesson {
    LessonAt() : SpecialHotelLesson(all[index]) {}
};
// A new row in the table needs its index here too, or it is read by WasLedToAnother without having
// a step of its own.
static const LobbySteps<LessonAt<0>, LessonAt<1>, LessonAt<2>, LessonAt<3>, LessonAt<4>, LessonAt<5>, LessonAt<6>> steps;

static constexpr const char* hotelChooserButton = "HotelChooserButton";

// The branch has to be known to Find already when a lesson is built, because the result is
// dereferenced at once and kept as a reference.
SpecialHotelLesson::SpecialHotelLesson(const SpecialHotelWords& words)
    : words(words), branch(*ExternalBranchHotelFacadeBase::Find(words.branch)) {}

std::string SpecialHotelLesson::ActivityId() const { return std::string(words.activityId); }

// Renovation has a record for each tutorId. Other branches share two flags, and the opening flag
// also ends the announcement: after the opening lesson nobody needs to hear that hotels have
// appeared. The reverse does not hold, so wasFirstHotelShown alone leaves the opening lesson due.
// Both opening rows of the bonus branch, map and older chooser, read the same flag, so finishing
// one finishes the other.
bool SpecialHotelLesson::IsDone() const {
    if (branch.branch.isRenovation) return scenarios.IsScenarioCompleted(std::string(words.tutorId));
    const BonusHotelPersistentData& shown = branch.shown.Data();
    return shown.wasFirstOpeningShown || (!words.isForOpening && shown.wasFirstHotelShown);
}

void SpecialHotelLesson::SetDone() {
    if (branch.branch.isRenovation) return scenarios.SetScenarioCompleted(std::string(words.tutorId), true);
    branch.shown.Set(words.isForOpening ? &BonusHotelPersistentData::wasFirstOpeningShown : &BonusHotelPersistentData::wasFirstHotelShown,
                     true);
}

// Builds a short-lived lesson for each matching row just to ask IsDone, which works because
// completion is stored outside the lesson. The row for the older chooser does not count, as it did
// not teach the map.
bool SpecialHotelLesson::WasLedToAnother() const {
    return std::ranges::any_of(all, [this](const SpecialHotelWords& other) {
        return other.isForOpening && other.isOnMap && other.branch != words.branch && SpecialHotelLesson(other).IsDone();
    });
}

std::string SpecialHotelLesson::FindHotel() const {
    // A hotel already won by expedition goes before the search, but only for opening lessons.
    if (const std::string& won = branch.shown.Data().expeditionUnlockedHotelName; words.isForOpening && !won.empty()) return won;
    // An announcement takes the first hotel that can be shown. An opening lesson on the map passes
    // over hotels with a ticket and takes the first affordable one; in the older chooser a ticket
    // is itself enough, and without one the price decides.
    for (const LocationInfoRef& hotel : provider.GetAvailableToShownLocationInfos(words.branch))
        if (!words.isForOpening || (branch.HasTicket(hotel->Name) ? !words.isOnMap : branch.CanAffordHotel(hotel->Name)))
            return hotel->Name;
    return "";
}

// Comparing IsEnabled with isOnMap lets either the map rows or the older chooser's row through,
// not both. The last two checks make sure that Show has a hotel to lead to and a button to point
// at.
bool SpecialHotelLesson::IsWanted() const {
    return map.IsEnabled() == words.isOnMap && !ScreenLock::IsAny() && !IsDone() &&
           provider.IsProgressBranchAvailableToShown(words.branch) && !FindHotel().empty() && !Waypoint::GetAll(hotelChooserButton).empty();
}

/// Whoever is interrupted is led there again another time.
Task<> SpecialHotelLesson::Show() {
    Ref<HotelMapsWindow> window;
    // Chosen once and kept as a copy, so the whole walk leads to the same house even if the search
    // would give another one later.
    const std::string hotel = FindHotel();
    {
        Lesson lesson{std::string(words.tutorId)};
        co_await RealSeconds(1);
        if (!words.isForOpening || WasLedToAnother()) {   // he knows the map, and finds the house when he likes
            // Rows whose lobby text is empty use their tab text here, since on this short route
            // the tab is not visited.
            if (!co_await lesson.Step({.says = *words.lobby ? words.lobby : words.tab,
                                       .at = {hotelChooserButton},
                                       .who = TalkerPortrait::Rez,
                                       .tap = LessonTap::MayPressIt}))
                co_return;
            SetDone();
            lesson.End();
            co_return;
        }
        if (!co_await lesson.Step({.says = words.lobby, .at = {hotelChooserButton}, .who = TalkerPortrait::Rez})) co_return;

        co_await chooser.Open(std::string(words.source));
        window = windows.CurrentWindow<HotelMapsWindow>();
        // The window may be absent after opening, and the branch may have no tab in it. Either way
        // the lesson ends without SetDone and stays due.
        const Ref<HotelMapsTab> tab = window ? window->FindTab(words.branch) : nullptr;
        if (!tab) co_return;
        // The window is tested again after the step, because it may have closed while the player
        // was reading.
        if (!co_await lesson.Step({.says = words.tab, .at = {tab->node}, .who = TalkerPortrait::Rez}) || !window) co_return;
        window->Switch(words.branch);
        co_await NextFrame();
        window->GetActiveScreen()->MoveToLot(hotel);
        co_await RealSeconds(0.2f);
        // Looked up only after the scroll and the short wait, and again with a test for a window
        // that has gone in the meantime.
        const Ref<Node> house = window ? window->FindHotel(hotel) : Ref<Node>();
        if (!house) co_return;
        if (!co_await lesson.Step({.says = words.hotel, .at = {{house, {2.5f, 2.5f}}}, .who = TalkerPortrait::Rez})) co_return;
        // Recorded before the house is opened, so whatever happens in the window that follows
        // can't bring the lesson back.
        SetDone();
        if (!branch.branch.isRenovation) lesson.End();
    }
    // Stands outside the block so that the lesson object is destroyed before the lot reacts as if
    // it had been tapped.
    if (const Ref<HotelsMapHotelLotBase> lot = window ? window->GetActiveScreen()->TryGetLotView(hotel) : nullptr) lot->Interact();
}

// The branch is a template argument so that each skip is a plain function without parameters.
// Setting the opening flag settles the announcement as well, see IsDone. An unknown branch changes
// nothing and still counts as skipped.
template <const std::string_view& branch> static bool SkipBranch() {
    if (ExternalBranchHotelFacadeBase* hotels = ExternalBranchHotelFacadeBase::Find(branch))
        hotels->shown.Set(&BonusHotelPersistentData::wasFirstOpeningShown, true);
    return true;
}
static const TutorialSkip skipBonus("BonusHotelMap", {.level = &LevelAt<0, 1, 35>, .skip = &SkipBranch<HotelsId::BonusHotelId>}),
    skipAlternative("AlternativeHotelMap", {.level = &LevelAt<0, 1, 38>, .skip = &SkipBranch<HotelsId::AlternativeHotelId>});

}
