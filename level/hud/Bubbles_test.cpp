/*
 * Plays small stages and checks how guest bubbles and guests' faces follow their orders. The
 * fixture opens a stage, guests get orders, Update spends their patience at once, and Run lets the
 * frames pass in which bubbles fly, vanish or animate. The tests cover patience and locking,
 * clearing the level, an order completed at once, and when a guest may look happy.
 */
#include "engine/animator/Animator.h"
#include "engine/ui/Image.h"
#include "level/hud/GameUICleaner.h"
#include "level/hud/GuestBubble.h"
#include "level/hud/ScoreObjWidget.h"
#include "level/hud/TestStage.h"
#include "level/stations/Interactable.h"

using namespace velmora;
using enum Order_State;

struct Bubbles : TestStage {};

TEST_F(Bubbles, FollowTheirOrders) {
    Begin({.Gold = 30, .TimeLimit = 90, .Guests = 9, .NoExpire = true});
    const char* icons[] = {"juice", "coffee", "towel", "newspaper", "suitcase", "ice-cream"};
    const float used[] = {1, 5, 14, 23, 29, 0};   // seconds
    std::vector<Ref<Order>> orders;
    for (int i = 0; i < 6; ++i) {
        Guest& guest = AddGuest({-700 + 270.f * float(i), 200});
        Frame();
        const ServantRole role = i % 2 ? ServantRole::Hostess : ServantRole::Bellboy;
        orders.push_back(&AddOrder(guest, std::string("pictures/items/") + icons[i], {10, 10, 10}, role));
        // This spends the patience in one step, so the six bubbles stand at different stages
        // without waiting up to 29 seconds.
        orders.back()->Update(used[i]);
    }
    orders[5]->SetLocked(true);
    Run(1);
    SavePicture("bubbles");

    auto bubbleOf = [&](int i) { return dynamic_cast<GuestBubble&>(*orders[i]->Bubble()).node; };
    EXPECT_EQ(bubbleOf(5)->Index(), 0) << "who is not served yet lies below the others";
    EXPECT_EQ(bubbleOf(1)->FindNode("icon")->box.sprite, "pictures/items/coffee");
    // After 5 of the first 10 seconds, half of the rim is left.
    EXPECT_FLOAT_EQ(bubbleOf(1)->FindNode("Fill")->box.fill, 0.5f);
    // 1 second lies in the first ten and 14 in the second, so the colours differ.
    EXPECT_NE(bubbleOf(0)->FindNode("Fill")->box.ink, bubbleOf(2)->FindNode("Fill")->box.ink);
    // Gray comes late in the last ten seconds: not yet at 23, but at 29.
    EXPECT_FALSE(bubbleOf(3)->FindNode("contentBig/BaseGray")->IsActive());
    EXPECT_TRUE(bubbleOf(4)->FindNode("contentBig/BaseGray")->IsActive());

    // The node is kept beforehand, because the checks below look at the bubble after it has let go
    // of its order.
    Ref<Node> served = bubbleOf(0);
    orders[0]->SetState(COMPLETE);
    Run(0.7);
    SavePicture("flying");
    EXPECT_FALSE(served->IsActive());
    EXPECT_FALSE(served->Get<GuestBubble>()->Order());
    Run(1);
    SavePicture("counted");
    // The score is read 1.7 seconds after completion, a second later than the check that the
    // bubble is gone.
    EXPECT_EQ(SceneSingleton<ScoreObjWidget>()->CurrentScore(), 3);
}

TEST_F(Bubbles, VanishWithTheLevelButForThoseThatStillPay) {
    Begin({.Gold = 30, .Guests = 2});
    std::vector<Ref<Order>> orders;
    for (float x : {-200.f, 200.f}) orders.push_back(&AddOrder(AddGuest({x, 200}), "pictures/items/juice", {10, 10, 10}));
    Run(0.5);
    orders[1]->SetState(COMPLETE);
    Ref<Node> waiting = dynamic_cast<GuestBubble&>(*orders[0]->Bubble()).node,
              paying = dynamic_cast<GuestBubble&>(*orders[1]->Bubble()).node;
    // No frame passes between COMPLETE and this call, so the second order's reward is still on its
    // way and its bubble must stay.
    GameUICleaner::HideAll();
    EXPECT_FALSE(waiting->IsActive());
    EXPECT_TRUE(paying->IsActive());
}

TEST_F(Bubbles, VanishAlsoWhenAWishIsFulfilledAtOnce) {
    Begin({.Gold = 30, .Guests = 1});
    Order& order = AddOrder(AddGuest({}), "pictures/items/juice", {10, 10, 10});
    const Ref<Node> bubble = dynamic_cast<GuestBubble&>(*order.Bubble()).node;
    // The order is completed before a single frame has run with its bubble.
    order.SetState(COMPLETE);
    Run(1);
    EXPECT_FALSE(bubble->IsActive());
}

TEST_F(Bubbles, WhoHadToWaitIsNotPleasedUntilHeIsServedAtOnce) {
    Begin({.Gold = 30, .Guests = 1});
    Guest& guest = AddGuest({});
    Animator& face = *guest.Animator();
    // Serves one order after the given wait and tells whether the guest's face is then happy.
    auto serve = [&](float waited) {
        Order& order = AddOrder(guest, "pictures/items/juice", {10, 10, 10});
        Run(0.1);
        order.Update(waited);
        order.SetState(COMPLETE);
        guest.PlayEmote(Emote::Happy);
        Run(0.1);
        return face.IsIn("Happy");
    };
    // 12 seconds go past the first ten, so the happy face is refused; the 2 seconds at the end do
    // not.
    EXPECT_FALSE(serve(12));
    // Another emote still gets through, so only the happy one is held back.
    guest.PlayEmote(Emote::Angry);
    Run(0.1);
    EXPECT_TRUE(face.IsIn("Angry"));
    Run(2);
    // No emote is asked for with this order, so a happy face here could only be left over from the
    // earlier request.
    AddOrder(guest, "pictures/items/juice", {10, 10, 10});
    Run(0.1);
    EXPECT_FALSE(face.IsIn("Happy")) << "that was for the last one";
    EXPECT_TRUE(serve(2));
}
