#pragma once
#include "events/cruise/WorldCruiseBlock.h"
#include "events/cruise/WorldCruisePort.h"
#include "meta/schedule/LiveEvent.h"
#include "state/configs/ApplicationConfig.h"
#include <map>

namespace velmora {

class AdsController;
class TimeController;
namespace state::world_cruise {
struct WorldCruiseData;
struct WorldCruiseEventData;
}

struct WorldCruiseScheduleSet : ScheduleDataSet {};

/// A ship around the world. It sails for some days through one sea after another, each with presents and a ticket of its own; quick orders
/// of levels drive it on. Who has all tickets gets a present for the whole cruise.
///
/// What a sea has brought stays the player's after its end, also when its ticket is paid late: the lobby hands it out.
class WorldCruiseFacade : public LiveEvent {
public:
    explicit WorldCruiseFacade(ApplicationConfig<WorldCruiseDataSet>& data = Inject());

    // The seas
    int BlocksCount() const;
    WorldCruiseBlock& Block(int number) { return BlockOf(EventId(), number); }
    WorldCruiseBlock& ActiveBlock() { return Block(ActiveBlockNumber()); }
    WorldCruiseBlock& BlockOf(const std::string& eventId, int number);
    /// The one in which the ship is now. The last one stays active when its time is over.
    int ActiveBlockNumber() const;
    TimeSpan GetStartBlockTime(int number) const;   // until then; from its beginning on not above 0
    TimeSpan GetEndBlockTime(int number) const;
    /// Its time is over, or it has nothing more to give.
    bool IsBlockOver(int number);

    /// How a sea of this cruise looks.
    WorldCruisePort Port(int number) const;
    /// An ad for a present: true when it was seen, and the present is the player's.
    Task<bool> ShowRewardedAd(std::string eventId, int number, int mark);

    /// There is something to buy or to take.
    bool IsWidgetActive();
    CallbackList<> OnTicketChanged;
    CallbackList<int> OnReceivedReward;   // the milestone

    // Tickets are items: "Cruise[cruise-Cruise-04.02.27]_WorldCruiseTicket-1" is that of the second sea in that cruise.
    bool IsWorldCruiseTicket(std::string_view item) const;
    /// For the cruise that runs, or comes next.
    std::string StampedTicket(const std::string& ticketId) const;
    bool HasTicket(std::string_view item);
    void ReceiveTicket(std::string_view item);
    int TicketsCount();
    bool HasAllTickets(const std::string& eventId);

    // The present for all of them
    CashData MainReward(const std::string& eventId) const;
    bool IsReceivedEventReward(const std::string& eventId) const;
    void ReceiveEventReward(const std::string& eventId);

    // What cruises still owe the player, also those before this one
    WorldCruiseBlock* FindOwedBlock();   // its time is over, and some of its presents wait; or none
    std::string FindOwedEventReward();   // the cruise that owes it, or none

    /// What windows and lessons have shown, in all cruises.
    static constexpr const char *StartingTutorial = "world_cruise_starting_tutor",
                                *FirstProgressTutorial = "world_cruise_first_progress_tutor", *IsShownLobbyWidget = "IsShownLobbyWidget";
    bool GetGlobalScenarioState(const std::string& name) const;
    void SetGlobalScenario(const std::string& name, bool state);

    int FeatureScore() const override;

    // For its seas
    const WorldCruiseModelConfig& Data() const { return data.modelConfig; }
    const WorldCruiseEventBlockData* FindBlockData(const std::string& eventId, int number) const;
    state::world_cruise::WorldCruiseEventData* FindSaved(const std::string& eventId) const;
    state::world_cruise::WorldCruiseEventData& Saved(const std::string& eventId) const;
    CashData GetBlockReward(const std::string& eventId, const WorldCruiseBlockRewardData& present) const;

private:
    state::world_cruise::WorldCruiseData& Profile() const;
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    EventMarks SavedMarks(const std::string& eventId) const override;
    bool MayStart(const LiveopsConfigData& event) const override;
    bool IsFinished(const std::string& eventId) const override;
    void ForgetEvents() override;
    CashData Prizes(const LiveopsConfigData& event) const override;
    void OnStarted();
    std::vector<std::string> SavedEvents() const;

    const WorldCruiseEventInfo* FindInfo(const std::string& eventId) const;
    WorldCruiseBlock* FindTicketsBlock(std::string_view item);

    const WorldCruiseDataSet& data;
    RandomRewardProvider& randomRewards = Inject();
    ConditionProvider& conditions = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    Lazy<AdsController> ads = Inject();
    std::map<std::pair<std::string, int>, std::unique_ptr<WorldCruiseBlock>> blocks;   // views keep them
};

}
