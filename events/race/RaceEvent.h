#pragma once
#include "engine/object/Owned.h"
#include "events/race/Race.h"
#include "meta/schedule/LiveEvent.h"
#include "people/profile/InventedPlayers.h"
#include <functional>

namespace velmora {

class ConditionProvider;
class EventTrigger;
class LevelInPlay;
class PlayerReturnController;
class TimeController;
class WalletController;
struct WalletFlowMessage;

/// Where an event of races is saved: in a PetShowData or a TreasureRaceData.
struct RaceRecord {
    template <class Data> explicit RaceRecord(Data& data);

    EventSchedulerProfile scheduler;
    std::string& sprintEventId;   // the occurrence that all the rest belongs to
    int &sprintWinCount, &winCountFromLastSprint, &serialSprintNumber;
    bool& isStartEvent;                                            // he takes part
    std::function<std::optional<Race>(const RaceRules&)> sprint;   // none: no sprint runs
    std::function<bool(const RaceRules&)> begin;                   // false: the data has none for him
    std::function<void()> end, forget;
};

/// A live event in which the player runs against invented opponents, one sprint after another. Won levels of the newest hotel count.
///
/// A sprint begins when the event says so, and goes on until somebody closes it: what the player has reached is paid then at the latest.
/// `events/treasurerace/` has one.
class RaceEvent : public LiveEvent {
public:
    RaceEvent(std::string name, EventSchedule schedule, const RaceDataSet& data);
    ~RaceEvent() override;

    CallbackList<> OnSprintStarted;
    CallbackList<bool> OnSprintFinished;   // it is decided, and whether the player has won it
    CallbackList<> OnSprintEnd;            // it is closed
    CallbackList<> OnPlayerProgressChanged;
    CallbackList<CashData> OnReceiveIntermediateReward, OnReceiveResultReward;

    /// The sprint that runs, or is decided and not yet closed. It keeps nothing: ask anew after each wait.
    std::optional<Race> Sprint() const;
    velmora::SprintState SprintState() const;
    int SprintWinCount() const { return Saved().sprintWinCount; }
    int SerialSprintNumber() const { return Saved().serialSprintNumber; }   // since the last lost one
    bool HasEntered() const { return IsActive() && Saved().isStartEvent; }
    /// A level that is won where the player is now leads him on.
    bool IsAtStake() const;
    const RaceDataSet& Data() const { return data; }

    /// The event is new to him, or he has won a level since the last one.
    bool CanStartNextSprint() const;
    /// The first one also enters the player into the event. False: none can begin now.
    bool StartNextSprint();
    /// Credits all that the player has reached, and tells what that was. To be shown afterwards.
    CashData GiveOutRewards();
    /// Closes a decided sprint. The next one begins with a won level.
    void CompleteSprint();
    /// The player has seen how the event ended.
    void CompleteEvent();
    bool IsEndWindowDue() const;   // it is not too long ago

    /// For testers: the sprint of that number, for who has won so many.
    void DebugRestart(int serialNumber, int wonSprints);
    /// The same, and at the start: the game was closed for so long.
    void Away(TimeSpan time);
    /// Who has reached what. After every change that the rules did not make.
    void CheckSprintState();

protected:
    virtual RaceRecord Saved() const = 0;
    virtual WalletFlowMessage RewardSource(bool isOnTheWay, const CashData& reward) const = 0;
    /// Whether a level that was won in an older hotel begins the next sprint, too.
    virtual bool AnyWinBeginsSprint() const { return false; }
    /// The last sprint is closed, and a level was won since.
    virtual void NextSprintDue() { StartNextSprint(); }
    /// Its message stands, and nobody has heard of it yet.
    virtual void PrepareSprint() {}

    EventSchedulerProfile SavedScheduler(state::PlayerState&) const override { return Saved().scheduler; }
    bool IsAnnounced(const std::string&) const override { return Saved().isStartEvent; }
    bool HasTakenPart() const override { return Saved().isStartEvent; }
    bool MayStart(const LiveopsConfigData& event) const override;
    void Refreshed() override;
    void TimeOver() override;
    void SwitchedOff() override;
    void ForgetEvents() override { Saved().forget(); }
    CashData Prizes(const LiveopsConfigData& event) const override;
    RaceRules Rules() const;

private:
    void OnActivity();
    void OnLevelStarted();
    void OnLevelEnd(bool isWon);
    void OnSecondChance(int) { Help(SkipperType::SecondChanceSkipper); }
    void OnBooster(int) { Help(SkipperType::BoostersSkipper); }
    void Help(SkipperType kind);

    const RaceDataSet& data;
    ConditionProvider& conditions = Inject();
    LevelInPlay& level = Inject();
    PlayerReturnController& returned = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    Owned<EventTrigger> secondChances, boosters;
    bool hasCaughtUp = false;
};

template <class Data>
RaceRecord::RaceRecord(Data& data)
    : scheduler{data.eventId, data.timeOverNotified, data.eventCanBeFinished},
      sprintEventId(data.sprintEventId),
      sprintWinCount(data.sprintWinCount),
      winCountFromLastSprint(data.winCountFromLastSprint),
      serialSprintNumber(data.serialSprintNumber),
      isStartEvent(data.isStartEvent) {
    constexpr bool staysWhenClosed = requires { data.sprint->isEnded; };
    sprint = [&data](const RaceRules& rules) -> std::optional<Race> {
        if (!data.sprint) return {};
        if constexpr (staysWhenClosed)
            if (data.sprint->isEnded) return {};
        return Race(*data.sprint, rules);
    };
    begin = [&data](const RaceRules& rules) {
        using Sprint = std::remove_reference_t<decltype(*data.sprint)>;
        const Shared<Sprint> begun = Race::Begin<Sprint>(rules, data.serialSprintNumber + 1, data.sprintWinCount);
        if (!begun) return false;
        const std::vector<InventedPlayer> others = InventPlayers(int(begun->bots.size()));
        for (std::size_t i = 0; i < others.size(); ++i) {
            begun->bots[i].avatar = others[i].avatarId;
            if constexpr (requires { begun->players[i].playerName; }) begun->players[i + 1].playerName = others[i].name;
        }
        data.sprint = begun;
        return true;
    };
    end = [&data] {
        if constexpr (staysWhenClosed) data.sprint->isEnded = true;
        else data.sprint = nullptr;
    };
    forget = [&data] {
        Data fresh;
        fresh.eventId = data.eventId;
        fresh.timeOverNotified = data.timeOverNotified;
        fresh.eventCanBeFinished = data.eventCanBeFinished;
        data = fresh;
    };
}

}
