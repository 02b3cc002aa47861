/*
 * Gives the player the wardrobe pieces of the running holiday when the main menu comes up. One
 * listener, subscribed in the constructor, goes through the configured presents and pays each
 * missing piece through the wallet, then reports it to analytics. No separate record of what was
 * given is kept: the wardrobe itself answers that.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "events/holidays/HolidaysManager.h"
#include "people/wardrobe/Wardrobe.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// Whoever comes into the lobby at Christmas finds something new in the wardrobe, each piece once.
class HolidayClothes : public Object {
public:
    HolidayClothes() { Listen<Game_MainMenuControllerEnabled, &HolidayClothes::Give>(); }

private:
    void Give() {
        // Stays null while the wardrobe is locked or the holiday's time is over, and the loop
        // below then skips every piece.
        const LiveopsConfigData* holiday = wardrobe.IsUnlocked() && !holidays->IsTimeOver() ? holidays->CurrentEventConfig() : nullptr;
        for (const WardrobeDataSet::Present& present : clothes.DataSet().WardrobeRewardItemsList)
            for (const std::string& piece : present.Items) {
                // The null test has to stand first, since the comparison after it reads the
                // holiday.
                if (!holiday || present.RewardId != holiday->settingId || wardrobe.Has(piece)) continue;
                wallet.Payroll({{piece, 1}}, {"holiday", holiday->settingId});
                analytics.SendEvent("skin_earned", {{"skin_id", piece}});
            }
    }

    AnalyticsController& analytics = Inject();
    ApplicationConfig<WardrobeDataSet>& clothes = Inject();
    Lazy<HolidaysManager> holidays = Inject();
    WalletController& wallet = Inject();
    Wardrobe& wardrobe = Inject();
};

const Installer holidayClothes("HolidayClothes", [](Container& c) {
    c.Single<HolidayClothes>();
    AtStart<HolidayClothes>(c);
});

}

}
