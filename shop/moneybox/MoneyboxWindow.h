#pragma once
#include "shop/TimedOfferWindow.h"
#include "shop/moneybox/MoneyBoxesDataSet.h"

namespace velmora {

class AnimatedProgressBar;
class MoneyboxController;
class PurchaseButton;
class Text;

/// A mark on the bar: so many crystals, or a tick once they are there.
class BarChecks : public Component {
public:
    void Describe(Fields& f) override;
    void Set(int threshold, bool isReached);
    void PlayReached();

private:
    Ref<Node> check;
    Ref<Text> text;
};

/// The money box, as full as it is. What came in since the player last looked drops into it before his eyes.
class MoneyboxWindow : public TimedOfferWindow {
public:
    /// `source` is for the statistics. Only while there is a box.
    void Setup(std::string source);
    void Describe(Fields& f) override;

    /// How much of the bar shows: the milestone is in its middle, the limit at its end.
    static float CalculateFillAmount(const MoneyBoxGroup& group, int crystals);

protected:
    void OnEnable() override;

private:
    void ShowCrystals(int crystals);
    Task<> PlayIncome();
    Task<> FillTo(MoneyBoxGroup group, int crystals);
    void OnInfoButton();
    void OnPurchased() { WindowController::Hide(true); }   // what was in it shows in a window of its own

    Ref<PrettyTimer> timer;
    Ref<Node> box;       // its picture
    Ref<Node> falling;   // a crystal on its way into it
    Ref<Text> amount, windowText;
    Ref<PurchaseButton> purchaseButton, purchaseButtonGrey;   // grey: not enough in it
    Ref<Button> infoButton;
    Ref<AnimatedProgressBar> bar;
    std::vector<Ref<BarChecks>> barChecks;   // of the milestone, and of the limit
    int shown = 0;

    MoneyboxController& moneybox = Inject();
    WindowManager& windows = Inject();
};

}
