/*
 * Keeps a toy on an order's bubble from the time the order can be served until it is completed,
 * slows down or goes away. Completion with the toy still there sends it flying and counts it in
 * HolidaysManager. After either, isLost bars a second toy or award.
 */
#include "events/holidays/HolidayToy.h"
#include "engine/ui/Templates.h"
#include "events/holidays/HolidaysManager.h"
#include "level/people/Guest.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PoppingResourceController.h"

namespace velmora {

HolidayToy::HolidayToy(IOrder& order, std::string currency) : order(&order), currency(std::move(currency)) {
    Listen<&HolidayToy::OnOrderUpdate>(order.Guest()->OnOrderUpdate);
    Listen<&HolidayToy::OnOrderDecay>(order.Guest()->OnOrderDecay);
    // The order may already be servable, so its state is looked at once without waiting for an
    // update.
    OnOrderUpdate(&order);
}

void HolidayToy::OnOrderUpdate(const Ref<IOrder>& updated) {
    if (updated != order || isLost) return;
    if (order->State() == Order_State::COMPLETE && toy) {
        HolidaysManager& holidays = Inject();
        PoppingResourceController& popping = Inject();
        // Comes before Vanish, which destroys the node handed over here.
        popping.LaunchAsync({{toy, currency, 1, {}}});
        Vanish();
        return holidays.AddCurrentLevelReward(currency);
    }
    const Ref<Node> bubble = order->State() == Order_State::SERVABLE ? order->Guest()->OrderBubble() : Ref<Node>();
    if (!bubble || toy) return;
    toy = &Templates::Make("hud/HolidayToy", *bubble);
    toy->name = "holidayToy";
    toy->box.sprite = ItemPicture(currency);
}

void HolidayToy::OnOrderDecay(const Ref<IOrder>& decayed) {
    if (decayed == order && order->Speed() != Order_Speed::FAST) Vanish();
}

void HolidayToy::Vanish() {
    isLost = true;
    if (toy) toy->Destroy();
    toy = {};
}

}
