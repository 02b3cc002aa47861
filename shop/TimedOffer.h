#pragma once
#include "core/settings/RemoteSwitch.h"
#include "shop/OfferKind.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

class ConditionProvider;
class IProgressControllerFacade;
class IStateProvider;
class OffersFiltersController;
class PurchasesController;
class TimeController;

/// An offer that comes at its dates and goes again. Once a second in the lobby it ends what is over and begins what may begin.
///
/// All of it is in the save: a purchase that is paid much later finds its offer there. Each occurrence comes once.
class TimedOffer : public Object, public OfferKind {
public:
    OfferType Type() const { return type; }
    std::string_view KindName() const override { return ToText(type); }

    /// The occurrence that runs; none between two.
    const LiveopsConfigData* Schedule() const;
    bool IsRunning() const { return Schedule() && !IsTimeOver(); }
    virtual DateTime EndDate() const;   // DateTime::Max: it has none
    /// When the next one begins; DateTime::Max when none is planned.
    DateTime NextScheduledOfferStartTimeUtc() const;
    /// What runs now, or begins now. The lobby asks it by itself.
    void Step();

    /// For testers: this occurrence runs from now on, until the next start, and no other. No level is too early for it.
    void DebugRun(const std::string& scheduleId, TimeSpan length);
    void DebugForget();   // also which ones have been there
    const EventSchedule& Dates() const { return schedule; }

protected:
    /// An explicit "off" in the remote setting `remoteKey` ends it, once nothing is owed; `otherwise` holds without one.
    TimedOffer(OfferType type, std::string remoteKey, EventSchedule schedule, SwitchState otherwise = SwitchState::On,
               std::string featureKey = "");

    // What a kind is
    virtual std::string& ScheduleId() const = 0;             // as saved; empty: nothing runs
    virtual Values<std::string>& Showed() const = 0;         // those that never come again
    virtual bool Begin(const LiveopsConfigData& next) = 0;   // notes in the save what the player gets; false: it is not for him
    virtual void End() = 0;                                  // clears that. What he is owed has been paid before
    virtual bool IsOver() const { return false; }            // before its time: all is bought
    virtual void KeepWithinClock() {}                        // a clock that was set back keeps nobody waiting for the next one
    virtual bool MustStay() const = 0;                       // a payment may still come, or a gift waits

    bool IsEnabled() const { return remote.State() == SwitchState::On; }
    void NoteShowed(const std::string& scheduleId);
    /// Those that take place now and are for this player.
    std::vector<const LiveopsConfigData*> OpenSchedules() const;

    const OfferType type;
    bool isForTester = false;   // it runs for him whoever it is meant for
    EventSchedule schedule;
    IStateProvider& state = Inject();
    OffersFiltersController& filters = Inject();
    IProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    Lazy<PurchasesController> purchases = Inject();

private:
    const LiveopsConfigData* FindSchedule(std::string_view id) const;
    bool IsTimeOver() const;
    bool TryBegin();
    std::vector<const LiveopsConfigData*> UnlockedSchedules() const;

    RemoteSwitch remote;
};

}
