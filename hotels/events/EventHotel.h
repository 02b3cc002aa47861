#pragma once
#include "core/kinds/MainMenuType.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "hotels/events/GameEventDates.h"
#include "meta/lives/LivesModel.h"

namespace velmora {

class EventLobby;
class LevelInPlay;
class LiveEvent;
class HotelActualCoinProvider;
class IStateProvider;
class ProgressControllerFacade;
class TimeController;
class WalletController;
struct HotelBranch;
struct LiveopsConfigData;

/// A hotel that stands as long as its event, with levels, coins and upgrades that begin anew each time. Its line is a
/// row of HotelBranches(), its content the group that the occurrence's `skinId` names.
///
///     struct July4Hotel : EventHotel {
///         explicit July4Hotel(July4Fireworks& event = Inject()) : EventHotel("July4", event) {}
///     };
///     BindEventHotel<July4Hotel>(container);
class EventHotel : public Object {
public:
    EventHotel(std::string_view line, LiveEvent& event);
    /// Null when nobody has built one in that line yet.
    static EventHotel* Find(std::string_view line);
    /// Null in an ordinary hotel.
    static EventHotel* Here();

    const HotelBranch& branch;
    LiveEvent& event;

    /// Of the occurrence that is or was the last, or of the next one as soon as one hears of it.
    GameEventDates Dates() const;
    GameEventPhase Phase() const;
    DateTime Now() const;   // testers move the event's clock
    /// The player may come in and begin a level.
    virtual bool IsOpen() const;
    /// He was in this occurrence's hotel.
    bool WasVisited() const;
    bool IsInside() const;
    /// The level that runs, or ran last, was one of its own.
    bool IsPlayed() const;

    /// Something waits there to be taken.
    virtual bool HasPresents() const { return false; }
    /// For who taps its tile before it opens. False: there are none.
    virtual bool ShowRules() { return false; }

    /// An event may have several houses; the player may also go from one to another. -1: where he was last.
    void Enter(int house = -1);
    void Leave();

protected:
    /// The player comes for the first time in this occurrence.
    virtual void BeginAnew();

private:
    const LiveopsConfigData* FindOccurrence() const;
    std::string LevelsOf() const;

    IStateProvider& stateProvider = Inject();
    TimeController& time = Inject();
    ProgressControllerFacade& progress = Inject();
    LevelInPlay& played = Inject();
    HotelActualCoinProvider& coins = Inject();
    WalletController& wallet = Inject();
    Lazy<EventLobby> way = Inject();
};

template <class Hotel> void BindEventHotel(auto& container) { container.template Single<Hotel>().template As<EventHotel>(); }

/// The lives that levels of such a hotel cost. Where they are saved says who derives from it, and binds it
/// `.As<LivesModel, IOwnLives>()`.
class EventHotelLives : public EventLivesModel {
public:
    EventHotelLives(EventHotel& hotel, LivesWalletController& wallet, LivesModelConfig config);
    bool AreHere() const override { return hotel.IsInside(); }
    /// A closed house sells none for a level that it would refuse.
    bool CanStartLevel() const override { return !hotel.IsOpen() || EventLivesModel::CanStartLevel(); }
    bool Buy() override { return hotel.IsOpen() && EventLivesModel::Buy(); }

protected:
    void Start() override;
    bool CheckLevelMatch(const LevelInfo&) const override { return hotel.IsInside(); }
    std::string CurrentEventId() const override;

    EventHotel& hotel;
};

}
