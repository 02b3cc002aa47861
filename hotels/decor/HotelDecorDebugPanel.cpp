/*
 * Shows testers the state of the decors and lets them give or take each one. The switches go
 * through the wallet and not through Buy, so they cost nothing and work even while decors aren't
 * on sale.
 */
#include "core/debug/DebugPage.h"
#include "hotels/decor/HotelDecors.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// Whether planes fly, and which of them the player has.
class HotelDecorDebugPanel : public DebugPage {
    void List(DebugRows& rows) override {
        const DecorModel* here = decors.FlyingHere();
        // IsEnabled is true for both on and paused, so enabled but not active means paused.
        rows.Text("Active: {0} | Paused: {1} | Here: {2}", decors.IsActive(), decors.IsEnabled() && !decors.IsActive(),
                  here ? here->Id : "none");
        rows.Button("Forget all of them", [this] { decors.ResetAll(); });
        // Lists the whole catalogue, whatever hotel the player is in. The callback copies the id,
        // because it runs long after the loop.
        for (const DecorModel& decor : config.DataSet().decors)
            rows.Switch(Format("{0}, {1}: x{2} {3}", decor.Id, decor.HotelId, decor.BonusModel.Multiply, decor.BonusModel.DecorBonusType),
                        decors.Has(decor), [this, id = decor.Id](bool has) {
                            const CashData one{{id, 1}};
                            if (has) wallet.Payroll(one, {"debug"});
                            else wallet.Debit(one, {"debug"});
                        });
    }
    ApplicationConfig<HotelDecorsDataSet>& config = Inject();
    HotelDecors& decors = Inject();
    WalletController& wallet = Inject();
};

const DebugPageEntry hotelDecorsPage("Hotel decors", TypeOf<HotelDecorDebugPanel>());
}

}
