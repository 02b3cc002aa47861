#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/time/DateTime.h"
#include "messages/BuffName.h"

namespace velmora {

class AvailabilityDataSet;
class BoostersDataSet;
class CashData;
class HotelLocationInfosFacade;
template <class T> class ApplicationConfig;
class IStateProvider;
class LocksController;
class ProgressControllerFacade;
class Ticker;
class TimeController;
namespace state::buffs {
struct BuffState;
}

/// Advantages for a time, such as deliveries that come at once. Who is meant by one asks whether it is effective.
/// Most are the player's. Some run in each hotel for itself: then the one of the hotel where he is counts.
class BuffController : public StateControllerBase {
public:
    BuffController();

    static constexpr int InfiniteBuffValue = INT32_MAX;   // seconds that never end
    /// Begins it, or makes it longer.
    void AddBuff(BuffName buff, int seconds);
    void RemoveBuff(BuffName buff);
    /// In one hotel, wherever the player is. False, and an error in the log, when this can't be.
    bool AddBuff(BuffName buff, std::string_view branch, std::string_view hotel, int seconds);
    /// How many seconds the record gives.
    int GetBuffCount(const CashData& record, BuffName buff) const;

    bool IsBuffActive(BuffName buff) const;
    bool IsBuffAvailable(BuffName buff) const;   // where the player is
    bool IsBuffEffective(BuffName buff) const { return IsBuffActive(buff) && IsBuffAvailable(buff); }
    TimeSpan BuffTimer(BuffName buff) const;   // left; Max for one without end
    TimeSpan BuffTimer(BuffName buff, std::string_view branch, std::string_view hotel) const;
    int GetActiveBuffsCount() const;   // in all hotels

    // Whether the player has had the lesson about one of them
    static constexpr const char* InstantDeliveryTutorId = "instant_delivery";
    bool IsTutorPassed(const std::string& tutorId) const;
    void SetTutorPassed(const std::string& tutorId);

    void PostLoad() override;

private:
    using BuffState = state::buffs::BuffState;
    bool IsHotelBuff(BuffName buff) const;
    BuffState* GetBuffState(BuffName buff) const;
    BuffState* GetBuffStateFromHotel(BuffName buff, std::string_view branch, std::string_view hotel) const;
    bool IsActive(const BuffState* buff) const;
    TimeSpan TimeLeft(const BuffState* buff) const;
    void Add(BuffState& buff, int seconds);
    void OnOneSecondTick();
    void AnnounceTimer(BuffName buff, const BuffState* state) const;

    IStateProvider& stateProvider = Inject();
    ProgressControllerFacade& progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<ApplicationConfig<AvailabilityDataSet>> availability = Inject();
    Lazy<ApplicationConfig<BoostersDataSet>> settings = Inject();
    Lazy<LocksController> locks = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
};

}
