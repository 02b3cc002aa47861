#pragma once
#include "core/files/PersistentDataProvider.h"
#include "engine/object/Callbacks.h"
#include "engine/record/Enum.h"
#include "engine/record/OrderedMap.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"
#include "ui/activities/ActivitiesDataSet.h"

namespace velmora {

class IRemoteSettingsProvider;
class ProgressControllerFacade;
class TimeController;
struct Level_End;
template <class T> class ApplicationConfig;

/// How the player has come into the lobby. `Again`: from a map or another hotel.
ENUM(LobbyEntry, EventLobby, Again, GameStart, AfterLevel);

/// What the lobby has shown, from one visit to the next.
struct ActivitiesPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "Activities";
    static constexpr int LocalVersion = 1;
    OrderedMap<std::string, std::int64_t> lastShowDates;   // ticks
    std::vector<std::string> showingActivityIds;           // have had their turn
    std::int64_t lastVisitDay = 0;                         // ticks
    int winsSinceOffer = 0, winsSinceAsked = 0;            // the first: those that led to the lobby
    int winsSinceDoor = 0;                                 // has opened by itself, or was opened
    int windowsToday = 0;                                  // that have opened by themselves
    void Describe(Fields& f) {
        f(FIELDS(lastShowDates, showingActivityIds, lastVisitDay, winsSinceOffer, winsSinceAsked, winsSinceDoor, windowsToday));
    }
};

/// What this visit of the lobby has asked of the player, and what it may still ask. He came for his hotel.
///
/// A step may show when it does not rest, is meant for who comes like this, is welcome after what has shown already, and has its turn.
class LobbyVisit : public Object {
public:
    LobbyVisit();
    /// Ends when it is known whether there are limits: nothing may show before. Without them everything may.
    Task<> Prepare();
    void Begin(const PlaceActivitiesConfig& place);
    CallbackList<> OnBegin;

    bool MayShow(const ActivityConfig& step) const;
    void OnShow(const ActivityConfig& step);                              // it begins
    void OnShown(const ActivityConfig& step, bool isCalledFor = false);   // it has come to its end
    void OnMoved(const ActivityConfig& step);                             // it has asked nothing of him
    bool HasShownWindow() const { return windows > windowsBefore; }       // the last one that has begun
    bool IsResting(const ActivityConfig& step) const;
    /// Until the next visit.
    void Rest(const ActivityConfig& step) const { inVain[step.ActivityId] = mostInVain; }

    /// All that may show has. True when some of these may now, which were refused until then.
    bool InviteOthers(const std::vector<const ActivityConfig*>& refused);
    CallbackList<> OnAllShown;

    /// He has just come back, for the first time on this day.
    bool BeginsTheDay() const { return isFirstToday && came == Came::FromElsewhere; }

    // For testers
    bool IsLimited() const { return isLimited; }
    LobbyEntry Entry() const { return entry; }
    void EndRotation();
    void EndCooldowns();
    mutable PersistentDataProvider<ActivitiesPersistentData> saved;

private:
    enum class Came { FromElsewhere, AfterWin, AfterLoss };
    static constexpr int mostInVain = 5;

    Task<> AskForLimits();
    LobbyEntry FindEntry(const std::string& place);
    void OnLevelEnd(const Level_End& event);
    void OnWindow() { ++windows; }

    // The rules
    bool IsMeantForNow(const ActivityConfig& step) const;
    bool IsAmongFirst(const ActivityConfig& step, int most) const;
    bool IsWelcome(const ActivityConfig& step) const;
    bool HasHadItsTurn(const ActivityConfig& step) const;

    bool HasJustMovedIn() const;
    bool AreNewsOverdue() const;
    bool MayOffer() const;

    IRemoteSettingsProvider& remoteSettings = Inject();
    ApplicationConfig<ActivitiesDataSet>& config = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();

    std::optional<Task<>> preparing;
    bool isLimited = false;
    LobbyEntry entry = LobbyEntry::EventLobby;
    std::string placeBefore;   // none: the game has just started
    bool isFromLevel = false;
    Came came = Came::FromElsewhere, next = Came::FromElsewhere;
    int newWins = 0;   // since the last visit: one level may follow the other
    bool isFirstToday = false;

    bool hasTaught = false, hasGreeted = false;
    bool isOpenToAll = false;   // nothing that is meant for the start of the game had anything to show
    int presents = 0, windows = 0, windowsBefore = 0;
    std::string asked;                             // the one feature that has wanted something
    std::string celebrated;                        // the one contest whose end was shown
    std::vector<std::string> features;             // that have shown something which is counted
    mutable OrderedMap<std::string, int> inVain;   // how often each has ended without any window having shown
};

/// For what a player may close without taking it: he is reminded once in each visit.
class OnceAVisit : public Object {
public:
    OnceAVisit() {
        LobbyVisit& visit = Inject();
        Listen<&OnceAVisit::Begin>(visit.OnBegin);
    }
    bool isOver = false;

private:
    void Begin() { isOver = false; }
};

}
