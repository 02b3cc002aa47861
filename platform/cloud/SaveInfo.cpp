/*
 * Boils a whole player state down to the few values the player sees when he compares two saves,
 * and finds the highest level reached in it. Both functions read the state without changing it,
 * and a part that is absent leaves the defaults standing.
 */
#include "platform/cloud/SaveInfo.h"
#include "messages/DownloadState.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/TimeState.h"
#include "state/progress/LevelIdUtils.h"
#include "state/wallet/WalletCommon.h"
#include <algorithm>

namespace velmora {

SaveInfo SaveInfo::Of(const PlayerState& state) {
    SaveInfo info;
    info.CrystalsCount = WalletCommon::GetCurrentCrystals(state);
    if (state.download) info.Time = state.download->lastPlayed;
    // The timestamp steps in when there is no download part, or when its lastPlayed is zero.
    if (state.time && info.Time == 0) info.Time = state.time->timestamp;
    if (!state.progress) return info;
    int lastRegion = -1;
    for (auto [index, region] : state.progress->regionsMap) {
        info.OpenHotelsCount += int(region.locations.size());
        // The hotels are counted before this skip, so regions 0 and 1 with 3 and 2 hotels and an
        // empty region 2 give 5 hotels and last region 1.
        if (index <= lastRegion || region.locations.empty()) continue;
        lastRegion = index;
        const auto& hotel = region.locations[region.locations.size() - 1];
        const LevelId level = LevelIdUtils::ConvertToLevelId(hotel.levelId);
        info.LastLocationName = hotel.name;
        info.LastHotelLevelCompletedCount = level.level;
        info.LastRegion = index;
        info.LastRegionCoinsCount = WalletCommon::GetActualCoins(state, index, hotel.name);
    }
    return info;
}

LevelId GetMaxLevel(const PlayerState& state) {
    LevelId most = LevelId::Unknown;
    if (!state.progress) return most;
    for (auto [index, region] : state.progress->regionsMap)
        for (const auto& hotel : region.locations) most = std::max(most, LevelIdUtils::ConvertToLevelId(hotel.levelId));
    return most;
}

}
