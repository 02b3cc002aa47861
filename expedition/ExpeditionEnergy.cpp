/*
 * Works out returned energy from a saved start time instead of counting ticks, so time with the
 * game closed counts too. Refill runs each second and whenever the energy or its maximum changes;
 * settings and start time come from the same expedition.
 */
#include "expedition/ExpeditionEnergy.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeLeft.h"
#include "expedition/Expedition.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

ExpeditionEnergy::ExpeditionEnergy() {
    Ticker& ticker = Inject();
    Listen<&ExpeditionEnergy::Refill>(ticker.OnOneSecondTickUnscaled);
    Listen<&ExpeditionEnergy::OnItemChanged>(wallet.OnInventoryItemChanged);
}

/// Both share it. The main one says how much, as long as it runs.
static const Expedition& WithEnergy(const Expeditions& expeditions) {
    if (expeditions.main.Data()) return expeditions.main;
    return expeditions.temporary;
}

const ExpEnergyParams* ExpeditionEnergy::Params() const {
    const ExpeditionEventData* data = WithEnergy(expeditions).Data();
    return data ? &data->energyParams : nullptr;
}
std::int64_t* ExpeditionEnergy::Since() const {
    // Null exactly when Params is null, as both test the same data. Callers that have checked
    // Params may therefore dereference it.
    const Expedition& expedition = WithEnergy(expeditions);
    return expedition.Data() ? &expedition.Current().EnergyLastRefreshTime : nullptr;
}

int ExpeditionEnergy::Count() const { return wallet.GetItemCount(ItemIds::ExpeditionEnergy); }

int ExpeditionEnergy::Max() const {
    constexpr int unknown = 100;
    const ExpEnergyParams* params = Params();
    return (params ? params->EnergyMax : unknown) + wallet.GetItemCount(ItemIds::AdditionalExpeditionMaxEnergy);
}

TimeSpan ExpeditionEnergy::UntilNext() const {
    const ExpEnergyParams* params = Params();
    if (!params || params->EnergyRegenTime <= 0 || Count() >= Max()) return {};
    const TimeSpan period = TimeSpan::FromSeconds(params->EnergyRegenTime);
    const std::int64_t since = *Since();
    return since ? LeftOf(DateTime(since), period, time) : period;
}

void ExpeditionEnergy::Refill() {
    const ExpEnergyParams* params = Params();
    if (!params || params->EnergyRegenTime <= 0) return;
    std::int64_t& since = *Since();
    const int room = Max() - Count();
    const std::int64_t now = time.DateTimeNowUtc().Ticks(), period = params->EnergyRegenTime * TimeSpan::PerSecond;
    // Only whole periods count. With a period of 300 s and 750 s gone, 2 are credited and the
    // start moves by 600 s, keeping the other 150.
    const std::int64_t periods = since && since <= now ? (now - since) / period : 0;
    // Full energy stops the clock with 0. An unset start, or one in the future after the clock was
    // set back, begins now.
    const std::int64_t begun = room <= 0 ? 0 : !since || since > now ? now : since + periods * period;
    if (begun == since) return;
    // Moved before the payout, whose wallet event can call Refill again: that call must not find
    // the same periods.
    since = begun;
    StateChangedEvent::Fire();
    const std::int64_t back = std::min<std::int64_t>(room, periods * params->EnergyRegenAmount);
    if (back > 0) wallet.Payroll({{ItemIds::ExpeditionEnergy, int(back)}}, {"timer", "timer"});
}

void ExpeditionEnergy::OnItemChanged(const ItemCountDiff& change) {
    if (change.itemName == ItemIds::ExpeditionEnergy || change.itemName == ItemIds::AdditionalExpeditionMaxEnergy) Refill();
}

}
