/*
 * Turns what happens in the house into analytics events and one user property. It asks nothing of
 * the house by itself: scene loads, purchases, launches and OnChanged call it, and it reads the
 * details from the house at that moment. Because nobody has to call it, it is created at the start
 * and just listens.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "headquarters/Headquarters.h"

namespace velmora {

/// Tells the outside services what happens in the house.
class HeadquartersAnalyticsController : public Object {
public:
    HeadquartersAnalyticsController() {
        Listen<&HeadquartersAnalyticsController::OnSceneLoaded>(scenes.OnLoaded);
        Listen<&HeadquartersAnalyticsController::OnPurchased>(house.PurchaseCompleted);
        Listen<&HeadquartersAnalyticsController::OnLaunched>(house.OnLaunched);
        Listen<&HeadquartersAnalyticsController::SetPrestige>(house.OnChanged);
    }

private:
    void OnSceneLoaded(const std::string& scene) {
        if (scene == Headquarters::GameSceneName) analytics.SendCustomEvent("location_entry", {{"id", "headquarters"}});
    }
    void OnPurchased(const ShopPurchaseArgs& purchase) {
        // A free lot has no first item to read, so it is sent as 0 and "free". Otherwise price and
        // currency come from the first item of the price alone. The balances are those from before
        // the purchase.
        const bool isFree = purchase.Price.IsEmpty();
        analytics.SendCustomEvent("headquarters_shop_purchase", {{"id", purchase.ItemId},
                                                                 {"amount", 1},
                                                                 {"balance_headquarters_coins", purchase.HqCoinBefore},
                                                                 {"balance_hard", purchase.CrystalBefore},
                                                                 {"localized_price", isFree ? 0 : purchase.Price.Items().begin()->value},
                                                                 {"currency", isFree ? "free" : purchase.Price.Items().begin()->key}});
    }
    void OnLaunched(const DecorData* decor) {
        // The thing must have a generator look when OnLaunched is called, as the result is used
        // unchecked. A reward of two items sends two events with the same duration.
        const int duration = house.data.FindGenerator(house.Now(*decor).id)->duration;
        const CashData reward = house.CurrentReward(*decor);
        for (const auto& [item, amount] : reward.Items())
            analytics.SendCustomEvent("headquarters_generator_start", {{"type", item}, {"amount", amount}, {"timeleft", duration}});
    }
    void SetPrestige() {
        // OnChanged comes for many reasons, so the property is sent only when the score differs
        // from the last one sent. While the house is not active told stays untouched, and the
        // score goes out once it opens. The start value of -1 lets even a score of 0 be sent.
        if (house.IsActive() && std::exchange(told, house.prestige.Score()) != house.prestige.Score())
            analytics.SetUserProperty("headquarters_prestige", house.prestige.Score());
    }

    int told = -1;
    Headquarters& house = Inject();
    AnalyticsController& analytics = Inject();
    Scenes& scenes = Inject();
};

static const Installer headquartersReports("HeadquartersAnalyticsInstaller", [](Container& c) {
    c.Single<HeadquartersAnalyticsController>();
    AtStart<HeadquartersAnalyticsController>(c);
});

}
