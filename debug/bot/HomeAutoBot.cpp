/*
 * Finds what can be bought for the hotel, the house or a holiday and buys it by tapping the
 * buttons a player would use. GoThere makes one errand of it, Furnish then takes one step per call
 * inside the place, and Answer deals with the windows those steps open. The seen flags and
 * boughtLast carry the progress from call to call, so the methods have to be called repeatedly.
 * Decor is apart from this and is bought from the journal window.
 */
#include "debug/bot/HomeAutoBot.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "events/holidays/HolidaysManager.h"
#include "headquarters/Headquarters.h"
#include "headquarters/shop/HeadquartersShopWindow.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "hotels/decor/HotelDesign.h"
#include "state/wallet/WalletController.h"
#include "ui/place/FurnishedPlaceView.h"
#include "ui/scenes/Waypoint.h"
#include "ui/widgets/ScrollHelper.h"
#include <algorithm>

namespace velmora {

class HQDailyQuestWindow;

static constexpr double untilHeLeaves = 5;   // real seconds

bool HomeAutoBot::Tap(std::string_view button) { return TapByName(scenes->Stage(), button); }

bool TapWaypoint(Scenes& scenes, std::string_view tag) {
    for (const Ref<Node>& place : Waypoint::GetAll(tag))
        if (TapNode(scenes.Stage(), *place)) return true;
    return false;
}

// The way there

const HQShopItem* HomeAutoBot::WantedThing() const {
    for (const HQShopItem* lot : house->OnOffer())
        if (!house->IsPurchased(*lot) && house->IsUnlocked(*lot) && wallet->CanAfford(lot->Price)) return lot;
    return nullptr;
}

bool HomeAutoBot::HasWork() const {
    return house->IsActive() && (WantedThing() || house->IsActiveGeneratorNotification() || house->IsActiveFloorNotification() ||
                                 attic.IsWorthAVisit() || (wishes->IsEnabled() && wishes->HasUnclaimedReward()));
}

bool HomeAutoBot::WantsToGo(int levels) const {
    return visit.IsDue(levels) && (design->CanAffordAny() || HasWork() || holidays->HasAffordableUpgrade());
}

bool HomeAutoBot::GoThere(int levels) {
    if (!WantsToGo(levels)) return false;
    hasSeenWishes = hasSeenCatalogue = hasSeenAttic = false;
    // Tries the holiday first, then the rooms, then the house, and stops at the first tap that
    // works. Failed taps still return true until the tenth, which puts the errand off: given up at
    // level 20, it is due again at 23.
    return visit.Try(levels, (holidays->HasAffordableUpgrade() && Tap("holidayButton")) ||
                                 (design->CanAffordAny() && Tap("hotelDesignButton")) ||
                                 (HasWork() && TapWaypoint(*scenes, "EnterHeadquartersWidget")));
}

// What he does there

/// He goes when nothing was left to do for some time, nor explained.
void HomeAutoBot::Furnish(FurnishedPlaceView& place) {
    const double now = Clock::RealNow();
    // A gap of more than 2 seconds between looks counts as a fresh arrival. Last look at 100 and
    // now 103: leavesAt becomes 108, even if nothing could be tapped.
    const bool wasElsewhere = now > std::exchange(lookedAt, now) + 2;
    if (FurnishOne(place) || wasElsewhere) leavesAt = now + untilHeLeaves;
    else if (now > leavesAt && !Tap("exitButton")) Tap("ExitButton");   // of a holiday's hall
}

/// Green is what is ready, and what he can pay.
bool HomeAutoBot::FurnishOne(FurnishedPlaceView& place) {
    if (Tap("cutButton") || (place.choice && place.choice->IsActive() && Tap("Accept"))) return true;
    for (const Ref<PlaceBubble>& bubble : scenes->Stage().FindAll<PlaceBubble>(false))
        if (bubble->button->node->box.skin == "green" && TapButton(scenes->Stage(), *bubble->button)) return true;
    if (!house->IsInside()) return false;
    const bool areWishesGranted = wishes->IsEnabled() && wishes->HasUnclaimedReward();
    // The flags take the result of the tap, so a failed one is tried again, while a window once
    // opened stays shut until GoThere or, for the catalogue, a purchase clears its flag.
    return (areWishesGranted && !hasSeenWishes && (hasSeenWishes = TapWaypoint(*scenes, "DailyQuestHQLobbyWidget"))) ||
           (WantedThing() && !hasSeenCatalogue && (hasSeenCatalogue = Tap("shopButton"))) ||
           (attic.IsWorthAVisit() && !hasSeenAttic && (hasSeenAttic = Tap("atticButton")));
}

bool HomeAutoBot::Answer(WindowController& window) {
    if (window.Is<HeadquartersShopWindow>()) return BuyThing(window);
    return window.Is<HQDailyQuestWindow>() && Tap("claimRewardButton");
}

/// Chooses it, and pays in the next step.
bool HomeAutoBot::BuyThing(WindowController& catalogue) {
    const HQShopItem* wanted = WantedThing();
    if (!wanted) return false;
    const auto lots = catalogue.node->FindAll<HeadquartersShopDecorLotView>(false);
    const auto lot = std::ranges::find_if(lots, [wanted](const auto& each) { return &each->Model() == wanted; });
    if (lot == lots.end()) return false;
    // The first call remembers the id and clicks the lot; the next finds the same id, forgets it
    // and pays. When no purchase button can be tapped the id is already gone, so the call after
    // that chooses the lot anew.
    if (boughtLast != wanted->ShopItemId) {
        boughtLast = wanted->ShopItemId;
        (*lot)->Clicked(*lot);
        return true;
    }
    boughtLast.clear();
    if (!Tap("purchaseButton") && !Tap("freePurchaseButton")) return false;
    hasSeenCatalogue = false;   // there may be more
    journal.Send("HouseThing", wanted->ShopItemId);
    return true;
}

// What flies over the roof

bool HomeAutoBot::WantsDecor() const {
    // Without decor for this place, or once it is owned, price stays null and the answer is no.
    const DecorModel* decor = decors->IsActive() && decors->HasPictures() ? decors->Here() : nullptr;
    const CashData* price = decor && !decors->Has(*decor) ? decors->PriceOf(*decor) : nullptr;
    return price && wallet->CanAfford(*price);
}

bool HomeAutoBot::BuyDecor(WindowController& journalWindow) {
    if (!WantsDecor()) return false;
    const std::string decor = decors->Here()->Id;
    // While the purchase button can't be tapped he taps the decor's own button, and the purchase
    // is left to a later call.
    if (!Tap("purchaseButton")) return Tap("decorButton");
    journal.Send("HotelDecor", decor);
    return true;
}

}
