/*
 * Tests how the missing parts of a player's state are filled in, and how its progress is checked.
 * The filling runs on an empty state, on one that is already complete, and on an older one that
 * has only some parts. The check runs on a single state that is mended step by step, so that each
 * fault shows in turn.
 */
#include "messages/PlayerState.h"
#include "engine/time/Clock.h"
#include "messages/CompositeOfferState.h"
#include "messages/CurrencyState.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/GrandPrixData.h"
#include "messages/HeadquartersData.h"
#include "messages/LevelIdData.h"
#include "messages/LivesState.h"
#include "messages/LocationState.h"
#include "messages/MosaicOfferState.h"
#include "messages/OffTimerData.h"
#include "messages/OfferState.h"
#include "messages/OfferWithProgressionState.h"
#include "messages/OffersState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/StarterPackOfferState.h"
#include "messages/StringsList.h"
#include "messages/TimeData.h"
#include "messages/WalletState.h"
#include "messages/WardrobeState.h"
#include "state/PlayerStateInitializer.h"
#include "state/PlayerStateUtils.h"
#include "state/configs/GeneralConfigs.h"
#include <gtest/gtest.h>

namespace velmora {

// Takes the state by value, so the caller's own stays as it was and can be compared with the
// result.
static PlayerState Completed(PlayerState state = {}) {
    PlayerStateInitializer::InitializeEmptyFields(state);
    return state;
}

TEST(PlayerState, OfANewPlayerHasEveryPartWithItsBeginning) {
    PlayerState state = Completed();
    EXPECT_EQ(state.stateVersion, GeneralConfigs::StateVersion);
    // Holds only if the clock gives the same millisecond here as during the filling.
    EXPECT_EQ(state.installDate->epochTimestamp, Clock::UtcNow().UnixMilliseconds());
    EXPECT_EQ(state.lives->lives, 5);
    EXPECT_EQ(state.lives->liveTimer->startTime->epochTimestamp, -62'135'596'800'000);
    EXPECT_EQ(state.wallet->currencies.At(0).value, 50);
    EXPECT_TRUE(state.offers->starterPackOffer->isNewUser && state.offers->mosaicOffer->isNewUser);
    EXPECT_EQ(state.offers->offerWithProgression->lastDisplayBonusNumber, -1);
    EXPECT_TRUE(state.offers->offerWithProgression->offerState->currentComposite->factualStartTimeData);
    EXPECT_EQ(state.grandPrixData->progress->levelId->region, 1000);
    EXPECT_EQ(state.fashionFever->eventsModelData->progress->levelId->region, 2000);
    EXPECT_TRUE(state.socialGooglePlay && state.hotelDesignData);
    EXPECT_FALSE(state.bonusHotelData || state.balance || state.temporaryExpedition);

    // The two lists must not share their default: if they did, "hat" would turn up under key 2 as
    // well.
    state.wardrobe->activeParts.At(1).values.Add("hat");
    EXPECT_EQ(state.wardrobe->activeParts.At(2).values, (Values<std::string>{"riruzo_standart"}));
    EXPECT_TRUE(Completed(state) == state) << "a complete state stays as it is";
}

TEST(PlayerState, OfAnOlderGameGetsOnlyWhatItLacks) {
    PlayerState old;
    old.stateVersion = 58;
    old.progress.OrNew();
    old.wallet.OrNew();
    old.headquartersData.OrNew();
    // The offers exist but lack most of what belongs in them, so the filling has to reach inside:
    // step 3 must stay while `winOfferState` beside it is made.
    old.offers.OrNew().winOffer.OrNew().step = 3;
    // Differs from the 1000 that a new player gets, so an overwritten value would show.
    old.grandPrixData.OrNew().progress.OrNew().levelId.OrNew().region = 1002;
    PlayerState state = Completed(old);
    EXPECT_EQ(state.stateVersion, 58) << "that is for the migration";
    // This offer is made by the filling too, yet with false where a new player gets true.
    EXPECT_FALSE(state.offers->starterPackOffer->isNewUser);
    // A wallet that is there but empty stays empty; the 50 of a new player are not handed out
    // again.
    EXPECT_TRUE(state.wallet->currencies.empty());
    EXPECT_FALSE(state.headquartersData->coinData);
    EXPECT_EQ(state.offers->winOffer->step, 3);
    EXPECT_TRUE(state.offers->winOfferState);
    EXPECT_EQ(state.grandPrixData->progress->levelId->region, 1002);
}

TEST(PlayerState, IsSavedOnlyWithSoundProgress) {
    PlayerState state;
    // Uses a fresh text for each call, and also expects the returned verdict to agree with whether
    // a text was given.
    auto fault = [&] {
        std::string text;
        EXPECT_EQ(PlayerStateUtils::CheckIsLevelsProgressValid(state, text), text.empty());
        return text;
    };
    EXPECT_EQ(fault(), "Progress == null!");
    state.progress.OrNew();
    EXPECT_EQ(fault(), "Count == 0!");
    // Region 0 is sound and region 1 has no locations, so the fault must name 1 and not just the
    // first region.
    state.progress->regionsMap.OrNew(0).locations.Add();
    state.progress->regionsMap.OrNew(1);
    EXPECT_EQ(fault(), "Locations count == 0 in the region 1");
    state.progress->regionsMap.At(1).locations.Add();
    EXPECT_EQ(fault(), "");
}

}
