#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/time/DateTime.h"
#include "messages/BuffName.h"

namespace velmora {

class AvailabilityDataSet;
template <class T> class ApplicationConfig;
class IProgressControllerFacade;
class IStateProvider;
class LocksController;
class Ticker;
class TimeController;
namespace state::buffs {
struct BuffState;
}

/// Advantages for a time, such as deliveries that come at once. Who is meant by one asks whether it is effective.
class BuffController : public StateControllerBase {
public:
    BuffController();

    static constexpr int InfiniteBuffValue = INT32_MAX;   // seconds that never end
    /// Begins it, or makes it longer.
    void AddBuff(BuffName buff, int seconds);
    void RemoveBuff(BuffName buff);

    bool IsBuffActive(BuffName buff) const;
    bool IsBuffAvailable(BuffName buff) const;   // where the player is
    bool IsBuffEffective(BuffName buff) const { return IsBuffActive(buff) && IsBuffAvailable(buff); }
    TimeSpan BuffTimer(BuffName buff) const;   // left; Max for one without end
    float BuffFillRatio(BuffName buff) const;

    void PostLoad() override;

private:
    state::buffs::BuffState& GetBuffState(BuffName buff) const;
    void OnOneSecondTick();
    void AnnounceTimer(BuffName buff) const;

    IStateProvider& stateProvider = Inject();
    IProgressControllerFacade& progress = Inject();
    Lazy<ApplicationConfig<AvailabilityDataSet>> availability = Inject();
    Lazy<LocksController> locks = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
};

}
