/*
 * Builds the debug page "Map", which opens the windows for choosing a hotel, hands out keys for
 * the special branches and reports the progress of the stars. List asks the facades anew whenever
 * it runs, and the buttons act on the same objects later. The part about stars comes last because
 * it may end List early.
 */
#include "core/debug/DebugPage.h"
#include "hotels/access/HotelAccessFacade.h"
#include "hotels/map/HotelChooserWindow.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsWindow.h"
#include "hotels/map/LocSwitchWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/progress/LocationDataProvider.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

/// The way between the hotels, and how far their stars have come.
class HotelMapDebugPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("IsEnabled: {0}, IsUnlocked: {1}", map.IsEnabled(), map.IsUnlocked());
        // The comma makes one expression of two steps: first the window is shown, then the debug
        // screen closes so as not to cover it.
        rows.Button("Open the map", [this] { windows.ShowWindow<HotelMapsWindow>("Debug"), CloseScreen(); });
        rows.Button("Open the old map", [this] { windows.ShowWindow<HotelChooserWindow>("Debug"), CloseScreen(); });
        rows.Button("A hotel is finished", [this] { windows.ShowWindow<LocSwitchWindow>("Debug", HotelUnlockType::Linear), CloseScreen(); });
        // The callbacks below capture the branch by reference, which refers to the injected facade
        // and not to the loop variable, so it still holds after the loop.
        for (ExternalBranchHotelFacadeBase& branch : special) {
            rows.Text("{0}: IsRemoteDataEnabled: {1}, IsEventActive: {2}, keys: {3}", branch.BranchId(), branch.IsRemoteDataEnabled(),
                      branch.IsEventActive(), branch.GetKeyAmount());
            // Which item counts as a key is read from the branch when the button is pressed, so
            // one callback serves all branches.
            rows.Button(Format("{0}: 5 keys", branch.BranchId()), [this, &branch] { wallet.Payroll({{branch.branch.keyItem, 5}}, {"Debug"}); });
            rows.Button(Format("{0}: forget all hotels", branch.BranchId()), [&branch] { branch.Reset(); });
        }
        const std::string hotel = locations.GetCurrentLocationName();
        const std::vector<std::string> active = access.ActiveHotels();
        // The cast to void lets List add this row and leave in one statement. Rows written below
        // this point would be missing when the feature is off or no hotel is active.
        if (!access.IsFeatureEnabled()) return void(rows.Text("Stars: Feature is remote disabled"));
        if (active.empty()) return void(rows.Text("Stars: There are no active hotels"));
        for (const std::string& each : active) rows.Text("Stars can be earned in {0}", each);
        // Progress is asked for just when the current hotel is active; the rows above name the
        // active hotels, whether the player is there or not.
        if (!access.IsActive(hotel)) rows.Text("Stars: Feature is disabled for this hotel");
        else rows.Text("Stars of {0}: {1} of {2}", hotel, access.GetCurrentProgress(hotel), access.GetMaxProgress(hotel));
    }

    HotelAccessFacade& access = Inject();
    HotelMapsFeatureController& map = Inject();
    LocationDataProvider& locations = Inject();
    All<ExternalBranchHotelFacadeBase> special = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

}

static const DebugPageEntry mapPage("Map", TypeOf<HotelMapDebugPanel>());
}
