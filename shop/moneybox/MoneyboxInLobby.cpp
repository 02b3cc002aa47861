/*
 * Brings the money box into the lobby. A tile opens its window on a tap, one lobby step opens the
 * same window while the controller says it is due, and another step plays what the last level
 * brought. Both steps hold back until the store is ready. The tile's animation is started by an
 * event, so the step works without knowing whether a tile is there.
 */
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/WalletEvents.h"
#include "engine/object/Container.h"
#include "shop/OfferTiles.h"
#include "shop/moneybox/MoneyboxController.h"
#include "shop/moneybox/MoneyboxWindow.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

struct MoneyboxTile : RunningOfferTiles {
    MoneyboxTile() : RunningOfferTiles({OfferType::Moneybox}) {}
    void AddTiles(std::vector<OfferTile>& tiles) override {
        RunningOfferTiles::AddTiles(tiles);
        // The loop runs over the whole list, hence the test of the type; |= keeps a mark that is
        // already set.
        for (OfferTile& tile : tiles) tile.grows |= tile.type == OfferType::Moneybox;
    }
    void Open(const OfferPtr&) override { windows.ShowWindow<MoneyboxWindow>("offer_widget", std::string("offer_widget")); }
};

/// Opens the box when it is new, and when it has reached a mark.
class ShowMoneyBoxActivity : public LobbyStep {
    bool IsWanted() const override { return IBankUIProvider::IsStoreReady() && moneybox->IsWindowDue(); }
    Task<> Show() override { return windows.ShowWindowCoroutine<MoneyboxWindow>("lobby", std::string("offer_widget")); }

    Lazy<MoneyboxController> moneybox = Inject();
};

/// Lets the tile show what the last level brought.
class ShowMoneyboxCurrencyAnimation : public LobbyStep {
    bool IsWanted() const override { return IBankUIProvider::IsStoreReady() && moneybox->EarnedCrystals > 0; }
    Task<> Show() override {
        // The event has to go out before the reset, since the tile's handler reads EarnedCrystals
        // and does nothing at zero.
        EventManager::Fire(MoneyboxCurrencyIncome{});
        moneybox->EarnedCrystals = 0;   // also when there is no tile
        // The tile takes about 1.65 seconds: 0.6 of waiting, 0.55 of flight and 0.5 of punch.
        co_await Seconds(2);
    }

    Lazy<MoneyboxController> moneybox = Inject();
};

const Installer showMoneyBoxActivityInstaller("ShowMoneyBoxActivity", [](Container& c) { c.Single<MoneyboxTile>().As<IOfferTiles>(); });
const LobbySteps<ShowMoneyBoxActivity> window;
const LobbySteps<ShowMoneyboxCurrencyAnimation> income;

}
}
