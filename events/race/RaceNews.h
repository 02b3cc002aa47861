#pragma once
#include "engine/record/Fields.h"
#include "events/race/Race.h"

namespace velmora {

/// What is worth a sentence. Of several the last one is told.
ENUM(RaceNews, None, WeReachedIntermediateReward, TwoLevelsToFinish, OneLevelToFinish, WeWereCaughtUp, WeWereOvertaken,
     OurIntermediateRewardHasBeenTaken, OurSilverResultRewardHasBeenTaken, OurGoldResultRewardHasBeenTaken);

/// How a sprint stood when the player was last told. A new one begins with none.
struct RaceSeen {
    int place = 0;
    std::vector<int> levels;   // of all racers, in their order
    static RaceSeen Of(const Race& race);
    bool operator==(const RaceSeen&) const = default;
    void Describe(Fields& f) { f(FIELDS(place, levels)); }
};

/// What has happened since, as long as the race goes on.
RaceNews FindRaceNews(const Race& race, const RaceSeen& seen);

}
