#pragma once
#include "core/time/WrittenTimeSpan.h"
#include "engine/record/Enum.h"
#include "engine/time/DateTime.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

/// What it wants from the player. What is not said is held for an offer, which is the rarest guest.
ENUM(ActivityKind,
     Offer,     // something to buy, also when it can be closed
     News,      // an event begins, there is something to look at
     Present,   // opens by itself and gives
     Advice,    // what he could do for his house now; any day will do
     Comfort,   // made for who has just lost a level
     Result,    // how a contest has ended, with a ceremony
     Lesson,    // teaches what the next level needs
     Owed);     // paid, finished, or called for by the player himself

struct ActivityConfig {
    std::string ActivityId;
    std::string GroupTag;        // the feature that it belongs to; empty: one of its own
    std::string Door;            // of the tile behind which this news waits; empty: it opens by itself
    bool EnterToGame = true;     // may show when the game has just started
    bool ReturnToLobby = true;   // may show after a level
    bool OnlyOnEntry = false;    // asked once when the player enters, not all the time
    bool Passes = false;         // with the next level: it can't wait until tomorrow
    bool Moves = false;          // only moves something: it takes no turn, and Play doesn't wait for it
    WrittenTimeSpan Cooldown;
    bool UnlimitedByCount = true;   // false: it takes turns with others over several visits
    ActivityKind Kind = ActivityKind::Offer;

    const std::string& FeatureName() const { return GroupTag.empty() ? ActivityId : GroupTag; }
    void Describe(Fields& f);
};

/// What one lobby may show, in the order of showing.
struct PlaceActivitiesConfig {
    std::string PlaceId;   // "Main", or another kind of lobby
    std::vector<ActivityConfig> ActivityConfigs;

    /// None when the place does not name it.
    const ActivityConfig* Find(std::string_view activityId) const;
    /// -1 when the place does not name it.
    int OrderOf(std::string_view activityId) const;
    void Describe(Fields& f) { f(FIELDS(PlaceId, ActivityConfigs)); }
};

/// How many features may show in one visit of the lobby.
struct BlockConfig {
    int WithoutActivityOnEnterToGameCount = 0;
    int ReturnToLobbyCount = 0;
    void Describe(Fields& f) { f(FIELDS(WithoutActivityOnEnterToGameCount, ReturnToLobbyCount)); }
};

/// What a visit of the lobby may ask of a player.
struct VisitConfig {
    std::string FirstOfferLevel = "0-0-012";   // before it nothing to buy opens by itself
    int WinsBetweenNews = 2;                   // after anything that the player was asked; also before an offer
    int WinsUntilNews = 4;                     // then they come, however many windows the visits have had
    int WinsUntilDoorOpens = 0;                // then the first of what waits behind doors opens by itself
    int WinsBetweenOffers = 3;                 // only those that lead to the lobby
    int PresentsOnFirstVisit = 2;              // of a day; later one at a time
    int WindowsInARow = 3;                     // after so many only what is owed still comes
    int WindowsADay = 100;                     // the same, until tomorrow
    void Describe(Fields& f) {
        f(FIELDS(FirstOfferLevel, WinsBetweenNews, WinsUntilNews, WinsUntilDoorOpens, WinsBetweenOffers, PresentsOnFirstVisit,
                 WindowsInARow, WindowsADay));
    }
};

struct ReturnToLobbyConfig {
    std::vector<std::string> ExitFromPlace;   // who comes from there returns, as after a level
    void Describe(Fields& f) { f(FIELDS(ExitFromPlace)); }
};

/// What pops up in the lobbies, in which order and how often.
class ActivitiesDataSet : public ConfigDataSet {
public:
    /// Without any settings the player can still start a level.
    std::vector<PlaceActivitiesConfig> placeActivitiesConfigs{{"Main", {{.ActivityId = "LevelStarter", .Kind = ActivityKind::Owed}}}};
    BlockConfig blockConfig;
    VisitConfig visitConfig;
    ReturnToLobbyConfig returnToLobbyConfig;

    const PlaceActivitiesConfig* Find(std::string_view placeId) const;
    void Describe(Fields& f);
    void Check();   // of two with one id the first stays
};

}
