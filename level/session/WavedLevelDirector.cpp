/*
 * Runs a level in waves of guests, together with a behavior tree. The data of the current wave
 * goes to the level and into the tree's variables; the tree reports when guests and orders are
 * done, and only both reports together bring on the next wave.
 */
#include "level/session/WavedLevelDirector.h"
#include "engine/record/Json.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include <stdexcept>

namespace velmora {

static const bool wavedLevelDirectorIsKnown =
    (ComponentTypes::Add<WavedLevelDirector>(),
     Operations::Add<&WavedLevelDirector::OnGuestsSpawned, &WavedLevelDirector::OnOrdersCreated>(), true);

void GuestsWaveData::Describe(Fields& f) {
    f(FIELDS(WaitTime, GuestsCount, GuestsMinWaitTime, GuestsMaxWaitTime, OrderDeck, DoubleOrdersDeck, orders, doubleOrders,
             LuggageOrdersCount, UniqueGuestsCount, UniqueOrders, UniqueGuestInitialWait, UniqueGuestsMinWaitTime, UniqueGuestsMaxWaitTime,
             UniqueOrderDeck));
}

void GuestsWaveData::Check() const {
    // At most one piece of luggage for each guest, so 3 guests may bring 3 but not 4.
    if (GuestsCount < 1 || LuggageOrdersCount > GuestsCount) throw std::runtime_error("a wave has no guests, or more luggage than guests");
}

void WavedLevelDirector::Describe(Fields& f) {
    LevelDirector::Describe(f);
    f(FIELDS(wavesData));
}

void WavedLevelDirector::Prepare() {
    // Without this check, PrepareWave would read the first wave of an empty list.
    if (wavesData.empty()) throw std::runtime_error("the level has no waves of guests");
    currentWave = 0;
    guestsSpawned = ordersCreated = false;
    PrepareWave();
    // Started last, so the tree finds the first wave's values in its variables.
    Behavior()->Start();
}

void WavedLevelDirector::PrepareWave() {
    const GuestsWaveData& wave = wavesData[currentWave];
    initialGuestCount = 0;
    level.fixedOrderCounts.clear();
    level.directedGuestCount = wave.GuestsCount;
    level.luggageOrders = wave.LuggageOrdersCount;
    level.orders = wave.orders;
    level.doubleOrders = wave.doubleOrders;
    SendDataToLevelTree();
    PrepareGuests();
}

void WavedLevelDirector::SendDataToLevelTree() {
    const JsonDocument wave(ToJson(wavesData[currentWave]));
    for (Json field : wave.Root())
        if (const auto variable = Behavior()->Share(std::string(field.GetKey())))
            variable->ReadText(field.IsText() ? std::string(field.GetText()) : field.ToText());
}

void WavedLevelDirector::OnGuestsSpawned() {
    guestsSpawned = true;
    TryNextWave();
}

void WavedLevelDirector::OnOrdersCreated() {
    ordersCreated = true;
    TryNextWave();
}

void WavedLevelDirector::TryNextWave() {
    if (!guestsSpawned || !ordersCreated) return;
    // Cleared before the next wave is prepared, so that each wave needs two reports of its own.
    guestsSpawned = ordersCreated = false;
    // Stops at the last wave, which is then prepared again: three waves run as 0, 1, 2, 2 and so
    // on.
    if (currentWave + 1 < wavesData.size()) ++currentWave;
    PrepareWave();
    // Sent after the new values are in place, since the tree may go on at once.
    Behavior()->Send("wave-finished");
}

}
