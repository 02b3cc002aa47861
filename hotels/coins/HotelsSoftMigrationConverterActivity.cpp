/*
 * Offers a reward window in the lobby when the player's current core hotel is on the compensation
 * list. Signing the receipt completes the hotel and pays. After that the tutorial for switching
 * regions runs if it exists and the next location is ready; otherwise the current hotel is loaded.
 */
#include "engine/AtEnd.h"
#include "hotels/coins/HotelsSoftMigrationFacade.h"
#include "meta/rewards/BonusesWindowController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyTutor.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// Pays for a hotel that the house completes in the player's place, and shows him where to go on.
class HotelsSoftMigrationConverterActivity : public LobbyStep {
    bool IsWanted() const override {
        if (!migration->IsActive() || !progress.IsReady() || !progress.TargetBranchIsCore()) return false;
        const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
        return hotel && migration->IsHotelHasCompensation(hotel->Name);
    }
    Task<> Show() override {
        BonusesWindowModel reward{
            .Items = migration->GetReward(), .Title = "HotelsSoftMigration/Title", .Body = "HotelsSoftMigration/Text"};
        // The receipt holds a reference that it checks first, since it may be signed when the
        // facade is gone.
        reward.Receipt = std::make_shared<RewardReceipt>([facade = Ref<HotelsSoftMigrationFacade>(&*migration)] {
            if (facade) facade->MigrateCurrentHotelToUniqueSoftCurrency();
        });
        {
            // The block around the window matters: the receipt is signed at its end, so the hotel
            // is complete before IsNextLocationReady is asked below.
            AtEnd taken([receipt = reward.Receipt] { receipt->Sign(); });   // however the window was left
            co_await windows.ShowWindowCoroutine<BonusesWindowController>("hotels_soft_migration", reward);
        }
        const auto* next = LobbyTutor::Find("SwitchRegionTutor");
        if (next && progress.CurrentProgress().IsNextLocationReady()) co_await (*next)();
        else co_await hotels.LoadCurrentHotel();   // it is much finer now
    }

    Lazy<HotelsSoftMigrationFacade> migration = Inject();
    ProgressControllerFacade& progress = Inject();
    BundleSceneManager& hotels = Inject();
};

const LobbySteps<HotelsSoftMigrationConverterActivity> generator;

}

}
