/*
 * Adds a debug page that lists the shop's upgrades for the current level and sets their tiers
 * directly. Its buttons go through UpgradesController, either for one item, for all items or for
 * pending deliveries.
 */
#include "core/debug/DebugPage.h"
#include "level/upgrades/UpgradesController.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {
namespace {

/// All that can be made better in this hotel, for nothing.
class DebugUpgradesPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("{0}", progress.CurrentProgress().CurrentLevelId().ToString())
            .Button("Deliver all", [this] { upgrades.DebugDeliver(); })
            .Button("All to maximum", [this] { RaiseAll(); });
        for (const UpgradeShop::Item& item : shop.Items()) {
            DebugRow& row = rows.Text("{0}: {1} of {2}", item.Id(), item.Tier(), item.LastTier());
            // Both ends are included: a last tier of 3 gives four buttons, 0 to 3. Each button
            // keeps its own copy of id and tier, because it is pressed after this loop has ended.
            for (int tier = 0; tier <= item.LastTier(); ++tier)
                row.Button(Format("{0}", tier), [this, id = item.Id(), tier] { upgrades.ForceUpgrade(id, tier); });
        }
    }
    void RaiseAll() {
        for (const UpgradeShop::Item& item : shop.Items()) upgrades.ForceUpgrade(item.Id(), item.LastTier());
    }

    UpgradesController& upgrades = Inject();
    UpgradeShop& shop = Inject();
    ProgressControllerFacade& progress = Inject();
};

}

static const DebugPageEntry upgradesPage("Upgrades", TypeOf<DebugUpgradesPage>());
}
