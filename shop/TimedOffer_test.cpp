#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "messages/OffersState.h"
#include "shop/TestShop.h"
#include "shop/chain/EndlessOffersController.h"
#include "shop/moneybox/MoneyboxController.h"
#include "shop/sets/CompositeOffersController.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

/// All that the player has in the offers that run.
static std::string InThem(TestShop& shop) {
    auto& saved = shop.Get<IStateProvider>().State().offers.OrNew();
    return saved.compositeOffer.OrNew().currentComposite.OrNew().ToJson() + saved.endlessOffer.OrNew().currentEndless.OrNew().ToJson() +
           saved.moneybox.OrNew().currentMoneybox.OrNew().ToJson();
}

/// One start with a battery that was empty, or with a clock that is ahead.
TEST(TimedOffers, AreAllThereAfterAStartWithAWrongClock) {
    AtEnd restored([now = Clock::UtcNow()] { Clock::SetUtcNow(now); });
    DateTime now(2027, 1, 8, 12);   // a belt, and a week later a set, each beside a piggy bank
    for (DateTime wrong : {DateTime(1970, 1, 1), DateTime(2028, 1, 20), DateTime(2026, 1, 20), DateTime(9000, 1, 1)})
        for (int week = 0; week < 2; ++week) {
            std::string before;
            const auto start = [&](DateTime clock, auto play) {
                Clock::SetUtcNow(clock);
                TestShop shop;
                ProgressStrategy& progress = *shop.Get<ProgressControllerFacade>()["Core"];
                while (progress.CurrentLevelId().level < 12) progress.CompleteLevel(true);
                shop.Run(2.5);
                play(shop);
                StateChangedEvent::Fire();
                shop.Run(2.5);
            };
            start(now, [&](TestShop& shop) {
                auto& saved = *shop.Get<IStateProvider>().State().offers;
                if (week == 0) saved.endlessOffer->currentEndless->step = 3;
                else saved.compositeOffer->currentComposite->purchasedOffers.Add(saved.compositeOffer->currentComposite->activeOffers[0]);
                saved.moneybox->currentMoneybox->collectedCrystals = 32;
                EXPECT_EQ(shop.Get<EndlessOffersController>().IsRunning(), week == 0) << now.ToText();
                EXPECT_EQ(shop.Get<CompositeOffersController>().IsRunning(), week == 1) << now.ToText();
                EXPECT_TRUE(shop.Get<MoneyboxController>().IsRunning()) << now.ToText();
                before = InThem(shop);
            });
            start(wrong, [&](TestShop& shop) {   // a device that has forgotten the date ends nothing, any other date does
                EXPECT_EQ(InThem(shop) == before, wrong == DateTime(1970, 1, 1)) << wrong.ToText();
            });
            start(now + TimeSpan::FromHours(1), [&](TestShop& shop) { EXPECT_EQ(InThem(shop), before) << wrong.ToText(); });
            now += TimeSpan::FromDays(week == 0 ? 8 : 48);
        }
}

}
