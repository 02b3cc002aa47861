/*
 * Shows how far the player has come in buying the lots, and gives the bonuses he has earned on the
 * way. Show turns the controller's marks into milestones and draws the bar as he last saw it;
 * ReceiveRewards then lets it grow to what is bought now and saves that. The rest registers the
 * offer, its tile and its lobby step. A bonus left unpaid by the window is offered to the lobby
 * through OwedRewards.
 */
#include "shop/progression/OfferWithProgressionWindow.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/rewards/ConfiguredChestItems.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "shop/sets/SetInLobby.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<OfferWithProgressionWindow> window;
template struct Components<OfferWithProgressionView>;

void OfferWithProgressionView::Describe(Fields& f) {
    SetView::Describe(f);
    f(FIELDS(progressBar));
}

void OfferWithProgressionView::Show(CompositeOffersController& shownSets, const std::string& source) {
    SetView::Show(shownSets, source);
    hasComeByItself = source == "auto_show";
    std::vector<RewardMilestone> bonuses;
    // Marks without a reward get no milestone. IsReceived needs the index of the mark, which
    // differs from that in bonuses once a mark was skipped.
    for (int mark = 0; mark < int(offer.Marks().size()); ++mark)
        if (const TrackMark& bonus = offer.Marks()[mark]; !bonus.reward.IsEmpty())
            bonuses.push_back({float(bonus.target),
                               offer.IsReceived(mark),
                               Format("Monetization/ProgressionOffer/Reward/{0}_Slots_Reward", bonus.target),
                               {},
                               bonus.reward});
    progressBar->RefreshView(std::move(bonuses), float(lots.size()), float(SeenLots()));
}

Task<> OfferWithProgressionView::ReceiveRewards() {
    // The exchange clears the flag, so a second call after the same Show goes straight to the bar.
    if (std::exchange(hasComeByItself, false)) co_await progressBar->ShowFinalPrize();
    const int bought = PurchasedLots();
    if (SeenLots() < bought) co_await progressBar->ShowProgressChange(float(bought), [this](int) { return GiveReward(); });
    // A count is saved as an index: after two lots 1 is stored, and SeenLots makes 2 of it again.
    // With none bought it stays -1.
    offer.SetLastDisplayBonusNumber(bought - 1);
    co_await GiveReward();   // one that an earlier window has passed over
}

namespace {

class OfferWithProgressionShowActivity : public ShowSetActivity<OfferWithProgressionController, OfferWithProgressionWindow> {};

const Installer offerWithProgressionInstaller("OfferWithProgressionInstaller", [](Container& c) {
    c.Single<OfferWithProgressionController>().As<OfferKind>();
    c.Single<SetTile<OfferWithProgressionController, OfferWithProgressionWindow>>().As<IOfferTiles>();
    c.Single<ConfiguredChestItems<OfferWithProgressionDataSet, &OfferWithProgressionDataSet::chestItemsConfig>>().As<IChestItems>();
});
const LobbySteps<OfferWithProgressionShowActivity> show;

const OwedRewards bonuses("OfferWithProgression", []() -> std::optional<OwedReward> {
    OfferWithProgressionController& offer = Inject();
    if (!offer.IsRewardWaiting()) return {};
    // The lambda refers to the controller itself, not to the local name, so it may be called after
    // this function has returned.
    return OwedReward{offer.WaitingReward(), [&offer] { offer.RewardReceived(); }};
});

}
}
