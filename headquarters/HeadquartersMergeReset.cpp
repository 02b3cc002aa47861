/*
 * Tells the merge board in the attic when its line of rewards may start again, and clears the
 * banknotes when it does. IsReady only compares the state of the board with the last open floor;
 * OnReset does the spending.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "headquarters/Headquarters.h"
#include "merge/MergeModel.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// Each new floor of the house begins the attic's stairs of presents anew.
class HeadquartersDizerUzuzaProgressResetTrigger : public Object, public IDizerUzuzaProgressResetTrigger {
    std::string_view Id() const override { return "Headquarters"; }
    bool IsReady() const override {
        const FloorData* last = house.LastAvailableFloor();
        return attic->IsEventActive() && attic->Score() >= attic->TargetProgressScore() && last &&
               attic->RewardLineIndex() < last->index - 1;
    }
    void OnReset() override {
        // Whatever is left over goes, so that the new line starts from zero; with none left the
        // wallet isn't troubled.
        if (const int left = wallet.GetItemCount(ItemIds::HeadquartersMergeBanknote))
            wallet.Debit({{ItemIds::HeadquartersMergeBanknote, left}}, {"merge", "reward_line_reset"});
    }

    Headquarters& house = Inject();
    WalletController& wallet = Inject();
    Lazy<MergeModel> attic = Inject();
};

const Installer mergeResetInstaller("HeadquartersMergeReset", [](Container& c) {
    c.Single<HeadquartersDizerUzuzaProgressResetTrigger>().As<IDizerUzuzaProgressResetTrigger>();
});
}

}
