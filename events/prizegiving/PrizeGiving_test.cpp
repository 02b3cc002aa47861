/*
 * Shows the prize window with made-up outcomes, once with four of them and once with one.
 */
#include "events/prizegiving/PrizeGivingWindow.h"
#include "state/wallet/ItemIds.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// The four rows have two, one, three and no rewards, and pairs of leagues that differ or are
// equal.
std::vector<ContestOutcome> Monday() {
    return {{"tournament", 0, {{ItemIds::Crystals, 25}, {ItemIds::Coins, 400}}, League::Silver, League::Gold},
            {"race", 2, {{ItemIds::Crystals, 6}}, League::Bronze, League::Bronze},
            {"clubs", 3, {{ItemIds::Crystals, 5}, {ItemIds::Coins, 200}, {"Overtime", 2}}, League::Gold, League::Gold},
            {"regatta", 8, {}, League::Silver, League::Bronze}};
}
const WindowSample<PrizeGivingWindow> monday("monday", Monday()), one("one", std::vector{Monday()[1]});

}

}
