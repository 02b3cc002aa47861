/*
 * Offers one reward of a pass in exchange for an ad: a click goes on to the subclass's Watch, and
 * each pass change rechecks whether that mark and line still report NeedsAd, hiding the window
 * otherwise.
 */
#include "shop/RewardByAdWindow.h"
#include "shop/ads/AdButtons.h"
#include "ui/items/SimpleRewardWidget.h"

namespace velmora {

void RewardByAdWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(goods, showAdsButton));
}

// Has to run before OnEnable, which dereferences road and gives ad to the button.
void RewardByAdWindow::Offer(Pass& itsRoad, int itsMark, PassLine itsLine, AdTypes itsAd) {
    road = &itsRoad;
    mark = itsMark;
    line = itsLine;
    ad = itsAd;
    goods->SetReward(road->Mark(mark)[line].reward);
}

void RewardByAdWindow::OnEnable() {
    showAdsButton->Set(ad);
    Listen<&RewardByAdWindow::OnWatch>(showAdsButton->OnClick);
    Listen<&RewardByAdWindow::OnPassChanged>(road->OnPassChanged);
}

void RewardByAdWindow::OnPassChanged() {
    if (road->State(mark, line) != PassState::NeedsAd) Hide();
}

}
