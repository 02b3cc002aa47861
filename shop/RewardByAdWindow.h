#pragma once
#include "messages/AdTypes.h"
#include "meta/rewards/Pass.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AdButton;
class SimpleRewardWidget;

/// Offers a present of a Pass for an ad, or at once with the ticket. It closes when the present costs no ad any more: it was taken, or the
/// ticket is there.
class RewardByAdWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void Offer(Pass& itsRoad, int itsMark, PassLine itsLine, AdTypes itsAd);
    virtual void Watch(int mark, PassLine line) = 0;   // pays when it was seen
    void OnEnable() override;

private:
    void OnWatch() { Watch(mark, line); }
    void OnPassChanged();

    Ref<SimpleRewardWidget> goods;
    Ref<AdButton> showAdsButton;
    Pass* road = nullptr;
    int mark = 0;
    PassLine line{};
    AdTypes ad{};
};

}
