/*
 * A fixture that sets the level's interface above a hotel node and gives tests short ways to begin
 * a level, add guests with orders and save pictures. The constructor loads the game state and then
 * makes the StageUI. AddGuest returns the guest that AddOrder needs, and the order that comes back
 * is already servable.
 */
#pragma once
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "engine/draw/Screen.h"
#include "level/goals/ObjectivesController.h"
#include "level/hud/StageUI.h"
#include "level/orders/Order.h"
#include "level/orders/OrderAsset.h"
#include "level/people/Guest.h"
#include "tests/LoadGameState.h"
#include "ui/people/Person.h"
#include "ui/widgets/WidgetsFixture.h"
#include <cstdlib>

namespace velmora {

/// In a test: the level's interface above a hotel with guests. With SHOTS=FOLDER it leaves pictures there.
struct TestStage : WidgetsFixture {
    TestStage() {
        // Set before LoadGameState, so that the state is loaded with the test's own folder in
        // place.
        Folders::SetPersistent(folder / "player");
        LoadGameState(container);
        hotel.box.flow = Flow::Free;
        hotel.box.grow = 1;
        hotel.box.sprite = "pictures/hotel-day";
        // The hotel was added by its member initializer, before this body runs, so it stands ahead
        // of the interface among the children.
        Templates::Make("hud/StageUI", scenes.Stage());
        scenes.Stage().box.flow = Flow::Stack;
    }

    ObjectivesController& Objectives() { return container.Get<ObjectivesController>(); }
    /// A level that wants these begins.
    void Begin(const LevelInfo& info) {
        // The objectives come before the events, because StageTimer reads the maximum time when
        // Level_Prepare is fired.
        for (ILevelObjective* objective : Objectives().Objectives) objective->Reload(info, true);
        stage->Show(true);
        Frame();
        EventManager::Fire(Level_Prepare());
        EventManager::Fire(Level_Started());
    }

    /// Stands at that place from the middle of the hotel.
    Guest& AddGuest(Vec2 place) {
        Node& node = Templates::Make("hotels/guest", hotel);
        node.position = place;
        node.Find<Person>()->SetLook({"lady"});
        return *node.Get<Guest>();
    }
    /// Waits for it from now on.
    Order& AddOrder(Guest& guest, std::string icon, OrderTimeConfig times, ServantRole servant = ServantRole::Bellboy) {
        auto order = velmora::Make<Order>();
        order->Initialize(
            guest, asset,
            {.icon = std::move(icon), .config = times, .rewardConfig = {3, 2, 1}, .likesRewardConfig = {1, 0, 0}, .servant = servant});
        // The reference is taken before the move: afterwards the guest has the order and the local
        // pointer is empty.
        Order& made = *order;
        guest.SetOrder(std::move(order));
        made.SetState(Order_State::SERVABLE);
        return made;
    }

    // Without SHOTS in the environment nothing is written. The local folder is the value of that
    // variable and hides the fixture's own folder.
    void SavePicture(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, 1920, 1080).SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }

    // Order::Initialize wants an asset, but the orders here are made by AddOrder, so this one
    // creates none.
    struct NoOrderAsset : OrderAsset {
        Owned<IOrder> CreateOrder(Guest&) override { return nullptr; }
    };

    SceneSingleton<StageUI> stage;
    Node& hotel = scenes.Stage().AddChild("hotel");
    NoOrderAsset asset;
};

}
