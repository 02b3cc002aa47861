#pragma once
#include "shop/TimedOfferWindow.h"
#include "state/wallet/CashData.h"

namespace velmora {

class AnimatedProgressBar;
class EndlessOffersController;
class OffersController;
class PurchaseButton;
class SimpleRewardWidget;
class SlidingColumns;
class Text;
class TournamentPresentBubbleSummoner;
struct EndlessOffer;

/// What stands below a lot of the chain: the way to get it. There is one for the lot that is next, and one for those that are locked.
class EndlessWindowSlotView : public Component {
public:
    void Describe(Fields& f) override;
    /// `isNext`: it may be bought now.
    void Set(const EndlessOffer& lot, const std::string& source, std::function<bool(const Offer&)> isNext);
    Ref<Button> freeButton;

private:
    Ref<PurchaseButton> purchaseButton;
    OffersController& offers = Inject();
};

/// One lot of the chain.
class EndlessWindowSlot : public Component {
public:
    void Describe(Fields& f) override;
    /// `position` is that in the chain.
    void Set(const EndlessOffer& newLot, int newPosition, const std::string& source);
    /// Whether it is its turn.
    void SetView();
    int Position() const { return position; }
    /// The player has got it: its items pop up.
    void VisualizeRewarding();

protected:
    void OnEnable() override;

private:
    void OnFreeButtonClicked();

    Ref<Node> picture, badgesRoot;
    Ref<Text> badgesText;
    Ref<SimpleRewardWidget> goods;
    Ref<EndlessWindowSlotView> unlocked, locked;
    std::string freePicture, paidPicture;
    const EndlessOffer* lot = nullptr;   // of the data set
    int position = 0;
    EndlessOffersController& chain = Inject();
};

/// Some lots beside each other. Each time that one is taken the row moves on, and the badges fill a bar.
class EndlessOfferWindowView : public TimedOfferView {
public:
    void Describe(Fields& f) override;
    void Show(std::string shownSource);
    const EndlessOffer* LastPaidLot() const;

protected:
    void OnEnable() override;

private:
    void SetLots();
    void SetLot(int position);
    void SetBar(int earned, const CashData& reward, int total);
    void OnBadgesReward(const CashData& reward) { rewards.push_back(reward); }
    void OnGained();
    Task<> OfferGained();
    Task<> MoveScroll();
    Task<> FillBar();
    Task<> GiveBadgesReward(CashData reward);

    Ref<SlidingColumns> content;
    Ref<EndlessWindowSlot> sample;
    Ref<Node> barRoot, chest;
    Ref<AnimatedProgressBar> bar;
    Ref<Text> barText;
    Ref<TournamentPresentBubbleSummoner> boxToFly;   // what the badges lead to

    std::string source;
    std::vector<Ref<EndlessWindowSlot>> spawnedSlots;
    std::vector<CashData> rewards;   // of badges, that the player has and has not seen
    int slotsInWindow = 0;
    int step = 0;                    // of the lot at the left
    int barTotal = 0;
    bool isMoving = false;
    EndlessOffersController& chain = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// Presents and bargains in a row, one after another.
class EndlessOfferWindow : public TimedOfferWindow {
public:
    /// `source` is for the statistics. Only while such an offer runs.
    void Setup(std::string source);
};

}
