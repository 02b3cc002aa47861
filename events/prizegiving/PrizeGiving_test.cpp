#include "events/prizegiving/PrizeGivingWindow.h"
#include "state/wallet/ItemIds.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

std::vector<ContestOutcome> Monday() {
    return {{"Doors/tournament", "pictures/doors/tournament", 0, {{ItemIds::Crystals, 25}, {ItemIds::Coins, 400}}, League::Silver, League::Gold},
            {"Doors/race", "pictures/doors/race", 2, {{ItemIds::Crystals, 6}}, League::Bronze, League::Bronze},
            {"PrizeGiving/Cup", "pictures/unions/crown", 3, {{ItemIds::Crystals, 5}, {ItemIds::Coins, 200}, {"Overtime", 2}}, League::Gold, League::Gold},
            {"Doors/regatta", "pictures/doors/regatta", 8, {}, League::Silver, League::Bronze}};
}
const WindowSample<PrizeGivingWindow> monday("monday", Monday()), one("one", std::vector{Monday()[1]});

}

}
