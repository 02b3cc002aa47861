#pragma once
#include "core/Of.h"
#include "core/files/PersistentDataProvider.h"
#include "events/cake/WinStreakCakeFacade.h"
#include "meta/track/RedirectToPlayWindow.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class AdButton;
class CakeView;
class Confetti;
class GivingOutAwardsController;
class SimpleRewardWidget;
class Text;
class WindowManager;

/// Where the player last saw the cake.
struct WinStreakCakePersistentData : PersistentDataBase {
    static constexpr std::string_view File = "WinStreakCake";
    static constexpr int LocalVersion = 1;
    std::string eventId;
    int lastShownPointCount = 0;
    void Describe(Fields& f) { f(FIELDS(eventId, lastShownPointCount)); }
};
class WinStreakCakePersistentDataProvider : public PersistentDataProvider<WinStreakCakePersistentData> {};

enum class WinStreakCakeMilestoneState { Locked, InProgress, Unlocked };

/// What a tier brings, and how far it is.
class WinStreakCakeMilestoneView : public Component {
public:
    void Describe(Fields& f) override;
    void Init(int mark);
    void SetState(WinStreakCakeMilestoneState state);
    Node& Rewards() const;
    Node& BonusRewards() const;

private:
    Ref<Text> target;
    Ref<SimpleRewardWidget> rewards, bonusRewards;
    Ref<Node> locked, inProgress, unlocked, taken, film;
    int mark = 0;
    WinStreakCakeFacade& cake = Inject();
};

/// The cake itself, with a present beside each tier. It grows or shrinks from how the player last saw it; then he opens what he has
/// reached.
class WinStreakCakeMainWindow : public RedirectToPlayWindow {
public:
    void Describe(Fields& f) override;
    void Setup();
    /// Nothing moves by itself just now.
    bool IsAtRest() const { return isAtRest; }
    /// From the lowest.
    const std::vector<Ref<WinStreakCakeMilestoneView>>& Tiers() const { return tiers; }

protected:
    void OnEnable() override;
    bool CanPlayHere() const override { return cake.IsAvailableCurrentRegion(); }

private:
    Task<> Follow();
    Task<> MoveTo(int score);
    Task<> GiveRewards();
    void ShowPoints(float points);
    void ShowTiers();
    void OnEnded() { ForceHide(); }

    Ref<CakeView> view;
    Ref<Node> bar;
    Ref<WinStreakCakeMilestoneView> sample;
    Ref<Text> progressText;
    Ref<PrettyTimer> timer;
    Ref<Confetti> confetti;
    PooledObjectsCollection<WinStreakCakeMilestoneView> copies;
    std::vector<Ref<WinStreakCakeMilestoneView>> tiers;
    std::vector<TrackMark> marks;   // also while the window closes and the cake is over
    int shown = 0;                  // points
    bool isAtRest = false;
    WinStreakCakeFacade& cake = Inject();
    WinStreakCakePersistentDataProvider& seen = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

/// The presents of all tiers that are whole: as they are, or with more in them for an ad.
class WinStreakCakeApplyRewardWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();

protected:
    void OnEnable() override;

private:
    void OnTake();
    void OnWatch() { Watch(); }
    Task<> Watch();
    void ShowWhatCame(CashData reward);

    Ref<SimpleRewardWidget> rewards, rewardsWithBonus;
    Ref<Button> applyRewardButton;
    Ref<AdButton> watchButton;
    WinStreakCakeFacade& cake = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// Tells that there is a new cake, and what it brings.
class WinStreakCakeAnnounceWindow : public Of<WinStreakCakeFacade, TrackEventWindow> {
public:
    void Describe(Fields& f) override;
    /// Where no lesson follows, its button leads to the cake.
    void Setup(bool isAlone = true) { leadsOn = isAlone; }

protected:
    void OnEnable() override;
    void OnAgreeButtonClick() override;

private:
    std::vector<Ref<SimpleRewardWidget>> rewardPanels;   // from the lowest tier
    bool leadsOn = true;
    WinStreakCakeFacade& cake = Inject();
    WindowManager& windows = Inject();
};

/// How a cake is baked, on a few pages.
class WinStreakCakeEventInfoWindow : public WindowController {};

class WinStreakCakePointInfoItemView : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const WinStreakCakePointConfigData& row);

private:
    Ref<Text> counterText, descriptionText;
};

/// What levels are worth.
class WinStreakCakePointInfoWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Fill(const std::vector<Ref<WinStreakCakePointInfoItemView>>& views, std::string_view branch);

    std::vector<Ref<WinStreakCakePointInfoItemView>> coreItemViews, bonusItemViews;
    WinStreakCakeFacade& cake = Inject();
};

}
