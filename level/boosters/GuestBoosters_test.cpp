/*
 * Plays a level and follows guest boosters from the tap to the finished room. The fixture gives
 * boosters through the wallet, counts what is left there and finds a guest's order by the name of
 * his node. The cases cover one visitor of each kind at a time, a booster that is not lost when
 * nobody can come, and the lesson that is marked as shown at its end.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "level/boosters/GuestBoosterController.h"
#include "level/goals/ObjectivesController.h"
#include "level/people/Guest.h"
#include "messages/BoostersState.h"
#include "messages/GuestBoosterState.h"
#include "meta/lessons/ScreenLock.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"
#include "tests/PlayedLevel.h"

namespace velmora {

namespace {

struct CalledGuests : PlayedLevel {
    void Give(BoosterName booster) { wallet.Payroll({{std::string(ToText(booster)) + "Booster", 1}}, {"test"}); }
    int Left(BoosterName booster) { return wallet.GetItemCount(std::string(ToText(booster)) + "Booster"); }
    // Looks up to 60 times with Frames(0.2) between, 12 in sum, since a guest needs time to arrive
    // and order. An empty result means he never did.
    Ref<IOrder> OrderOf(const char* who) {
        for (int i = 0; i < 60; ++i, Frames(0.2))
            for (const Guest* guest : Guest::EnabledGuests())
                if (guest->node->name.starts_with(who) && guest->Order()) return guest->Order();
        return {};
    }

    WalletController& wallet = game.Get<WalletController>();
    GuestBoosterController& called = game.Get<GuestBoosterController>();
    IGuestObjective& guests = game.Get<ObjectivesController>().GuestsObjective;
};

}

TEST_F(CalledGuests, ComeAtATapOneOfEachKindUntilHeHasHisRoom) {
    Frames(7);
    const struct {
        BoosterName booster;
        const char* who;
        const char* icon;
    } cases[] = {{BoosterName::GuestGoldenOrder, "GoldenLady", "pictures/items/key"},
                 {BoosterName::GuestDoubleIncome, "Baron", "pictures/items/key"},
                 {BoosterName::GuestJokerSuite, "Joker", "pictures/items/any-key"}};
    for (const auto& [booster, who, icon] : cases) {
        // Read anew for each kind, because the visitors called before have already raised the
        // total.
        const int expected = guests.TotalGuests() + 1;
        // Two are given so that the second tap could pay: the count goes from 2 to 1 and stays
        // there, which shows a refusal and not an empty stock.
        Give(booster), Give(booster);
        Tap(ToText(booster));
        EXPECT_EQ(guests.TotalGuests(), expected) << "the level waits for him too";
        EXPECT_FALSE(called.CanUse(booster));
        TapByName(scenes.Stage(), ToText(booster));
        EXPECT_EQ(Left(booster), 1) << "a second one of his kind does not come";
        const Ref<IOrder> order = OrderOf(who);
        ASSERT_TRUE(order) << who;
        EXPECT_EQ(order->UsedBooster(), booster);
        EXPECT_EQ(order->IsGolden(), booster == BoosterName::GuestGoldenOrder);
        EXPECT_EQ(order->Icon(), icon);
        order->SetState(Order_State::SERVABLE);
        // Completing the move-in order takes the kind out of activeGuests, so CanUse is true at
        // once, with no frames in between.
        order->SetState(Order_State::COMPLETE);
        EXPECT_TRUE(called.CanUse(booster)) << "he has his room: the next one may come";
    }
}

TEST_F(CalledGuests, CostNothingWhenTheyCanNotComeAnyMore) {
    Frames(7);
    Give(BoosterName::GuestDoubleIncome);
    OrderReward reward;
    reward.Set(ObjectiveType::Gold, 10000);
    ObjectivesRewardController& rewards = game.Get<ObjectivesRewardController>();
    rewards.TotalReward = reward;   // the goal is reached, and nobody has noticed yet
    const int expected = guests.TotalGuests();
    EXPECT_FALSE(called.CanUse(BoosterName::GuestDoubleIncome));
    // The checks below hold both when the booster is refused and when it is spent and given back.
    game.Get<BoostersController>().TrySpendBooster(BoosterName::GuestDoubleIncome);
    EXPECT_EQ(Left(BoosterName::GuestDoubleIncome), 1);
    EXPECT_EQ(guests.TotalGuests(), expected);
}

TEST_F(CalledGuests, AreIntroducedOnce) {
    // Without this record every flag reads as false, so the lesson counts as not shown and the
    // gifts below can raise the notification.
    game.Get<IStateProvider>().State().boosters->guestBoosterState = nullptr;
    for (BoosterName each : {BoosterName::GuestGoldenOrder, BoosterName::GuestDoubleIncome, BoosterName::GuestJokerSuite}) Give(each);
    EXPECT_TRUE(called.IsActiveNotification()) << "the journal has news";
    Frames(7);
    int lines = 0;
    // Each tap moves the lesson on by one line. The limit of 10 ends the loop if the screen stays
    // locked, and the count of 4 matches the steps in GuestBoosterLevelTutorial.
    for (; ScreenLock::IsAny() && lines < 10; ++lines) TapByName(scenes.Stage(), "tutor"), Frames(1);
    EXPECT_EQ(lines, 4);
    EXPECT_TRUE(called.IsTutorShown(GuestBoosterController::LevelTutorId));
}

}
