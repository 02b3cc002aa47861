#pragma once
#include "core/settings/RemoteSwitch.h"
#include "shop/OfferKind.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

class GameState;
class IStateProvider;
class OffersFiltersController;
class ProgressControllerFacade;
class PurchasesController;
class TimeController;

/// Offers that come at their dates and go again. Once a second in the lobby it ends what is over and begins what may begin.
///
/// All of it is in the save: a purchase that is paid much later finds its offer there. Each occurrence comes once.
class DatedOffers : public Object, public OfferKind {
public:
    OfferType Type() const { return type; }
    std::string_view KindName() const override { return ToText(type); }
    const EventSchedule& Dates() const { return schedule; }
    /// The lobby asks it by itself.
    void Step();

protected:
    /// An explicit "off" in the remote setting `remoteKey` ends them, once nothing is owed; `otherwise` holds without one.
    DatedOffers(OfferType type, std::string remoteKey, EventSchedule schedule, SwitchState otherwise = SwitchState::On,
                std::string featureKey = "");

    /// One that has begun, as the save has it.
    struct Begun {
        std::string id;   // of its occurrence
        DateTime end;
        bool isOver;     // before its time: all is bought
        bool mustStay;   // a payment may still come, or a gift waits
    };
    enum class Ending { SwitchedOff, Over, TimeOver };

    virtual std::vector<Begun> AllBegun() const = 0;
    virtual bool TryBegin(const LiveopsConfigData& next) = 0;   // false: not for this player, or he has had it
    virtual void Finish(const std::string& id, Ending ending) = 0;
    virtual void MendSaved() {}   // before each step: a clock that was set back keeps nobody waiting

    bool IsEnabled() const { return remote.State() == SwitchState::On; }
    const LiveopsConfigData* FindSchedule(std::string_view id) const;
    /// Those that take place now and are for this player.
    std::vector<const LiveopsConfigData*> OpenSchedules() const;
    /// Whether one that ends then runs. A wrong clock may have begun it before its dates.
    bool IsItsTime(std::string_view id, DateTime end) const;
    void TellChange();

    const OfferType type;
    EventSchedule schedule;
    IStateProvider& state = Inject();
    OffersFiltersController& filters = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    Lazy<PurchasesController> purchases = Inject();

private:
    Lazy<GameState> game = Inject();
    RemoteSwitch remote;
};

}
