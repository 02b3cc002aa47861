/*
 * Finds the balance record of the hotel that is played and the time reduction of the level, for
 * all kinds of order assets.
 */
#include "level/orders/OrderAsset.h"
#include "engine/Log.h"
#include "level/session/LevelController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

const LocationBalanceInfo& OrderAsset::Balance() const {
    LocationInfoRef location = progress->CurrentProgress().CurrentLocation();
    if (!location) throw std::runtime_error("no hotel is played that has an order " + Name);
    return location->Balance();   // lives as long as the configuration
}

OrderTimeConfig OrderAsset::LevelTimeReduce(OrderTimeConfig LevelInfo::*reduce) const {
    if (!isTimeReduced) return {};
    const SceneSingleton<LevelController> session;
    // The running session knows its actual level. Outside of one, the level is looked up by the id
    // in the player's progress, and without any level nothing is taken off.
    const LevelInfo* level = session && session->IsPlaying() ? session->FindActualLevelInfo() : nullptr;
    if (!level) level = hotels->LocationInfosProvider().FindAppropriateLevelInfo(progress->CurrentProgress().CurrentLevelId());
    return level ? level->*reduce : OrderTimeConfig();
}

void OrderAsset::LogMissingData() const { Log::Error("Can't find order asset {0}", Name); }

}
