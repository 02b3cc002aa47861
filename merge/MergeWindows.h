#pragma once
#include "merge/MergeIngredients.h"
#include "merge/MergeMarket.h"
#include "merge/MergeWindow.h"
#include "ui/widgets/BalancePlates.h"

namespace velmora {

class Button;
class GivingOutAwardsController;
class Image;
class MergeBoard;
class Pointer;
class PrettyTimer;
class ResourceFlyingController;
class SimpleRewardWidget;
class Text;
class Texts;
class WindowManager;

/// A chip as the windows of the merge board show it.
class MergeInfoChipViewWidget : public Component {
public:
    void Describe(Fields& f) override;
    /// One that the player hasn't met yet is a question mark.
    void Init(const ChipConfig& chip, bool isSelected, bool isKnown, std::string label);
    CallbackList<std::string> OnClicked;

protected:
    void OnCreate() override;

private:
    void Click() { OnClicked(chipId); }
    Ref<Button> button;
    Ref<Image> picture;
    Ref<Node> selected, unknown;
    Ref<Text> text;
    std::string chipId;
};

/// A thing's whole chain, where it comes from, and what comes out of it.
class DizerUzuzaChipInfoWindow : public MergeWindow {
public:
    void Setup(const std::string& chipId);
    void Describe(Fields& f) override;

private:
    void Refresh(const std::string& chipId);
    void Fill(Ref<Node> container, const std::vector<std::string>& chips, bool isChain);
    std::vector<std::string> SourcesOf(std::string_view chipId) const;

    Ref<Text> textChipName, textChipInfo, textChipSources, textChipDrops, otherSources;
    Ref<Node> chainContainer, sourcesContainer, dropsContainer;
    Ref<MergeInfoChipViewWidget> sample;
    MergeBoard& board = Inject();
    IStateProvider& state = Inject();
    Texts& texts = Inject();
    std::string currentChipId;
};

/// Out of ingredients: a film, crystals, or a level.
class DizerUzuzaIngredientsIncomeWindow : public MergeWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void HandleWindowShown() override { BeginReading(1.4); }   // it comes while he taps a cupboard on and on
    bool IsUnread() const override;

private:
    void OnDown(Vec2 at);
    void Buy();
    Task<> Watch();
    void Play();
    void OnUpdate() override;
    Ref<Button> crystalButton, adButton, playButton;
    Ref<Text> crystalIngredients, crystalPrice, adIngredients, noFilm;
    double tappedOnAt = 0;
    Pointer& pointer = Inject();
    MergeIngredients& ingredients = Inject();
    MergeModel& model = Inject();
    ResourceFlyingController& flying = Inject();
};

class MergeStoreWindowLot : public Component {
public:
    void Describe(Fields& f) override;
    void Init(int lot);

protected:
    void OnCreate() override;

private:
    void Buy();
    void ShowInfo();
    int lot = 0;
    Ref<Button> buyButton, infoButton;
    Ref<Image> picture;
    Ref<Text> nameText, priceLabel, amountText;
    MergeBoard& board = Inject();
    MergeMarket& store = Inject();
    WindowManager& manager = Inject();
    ResourceFlyingController& flying = Inject();
};

/// The flea market on the landing.
class DizerUzuzaStoreWindow : public MergeWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void ShowLots();
    void Reroll() { store.TryUpdateWithNewRandomLayout(); }
    Ref<Node> lots;
    Ref<MergeStoreWindowLot> lot;
    Ref<PrettyTimer> timer;
    Ref<Button> updateButton;
    Ref<Text> updatePrice;
    MergeMarket& store = Inject();
};

ENUM(DizerUzuzaProgressWindowLotState, Locked, Available, Gained);

/// One present on the stairs.
class MergeProgressWindowLot : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const TrackMark& mark, DizerUzuzaProgressWindowLotState state);
    void ChangeState(DizerUzuzaProgressWindowLotState next);
    DizerUzuzaProgressWindowLotState State() const { return state; }
    Ref<Text> scoreLabel;
    Ref<Node> present;

private:
    Ref<SimpleRewardWidget> goods;
    Ref<Node> lock, check;
    DizerUzuzaProgressWindowLotState state{};
};

/// The stairs of presents. Who opens it sees how far the last banknotes have brought him, and takes what waits.
class DizerUzuzaProgressWindow : public MergeWindow {
public:
    void Setup();
    void Describe(Fields& f) override;
    /// First the steps, then the chest as often as it is full. False: nothing waited.
    Task<bool> GiveWhatWaits();
    /// While something is given nobody closes it.
    void SetCloseLocked(bool isLocked);
    void BackgroundClicked() override;
    std::function<void()> CreateCommand() override;

protected:
    void OnStartShowWindow() override;

private:
    Task<> AnimateScoreChange();
    float BarRatio(float score) const;
    Node& NextStep(float score) const;
    void ShowScore(float score);

    Ref<Node> road, bar, fillTip, steps;
    Ref<Text> banknotesText, newStairs;
    Ref<MergeProgressWindowLot> lot;
    std::vector<Ref<MergeProgressWindowLot>> lots;
    MergeModel& model = Inject();
    ResourceFlyingController& flying = Inject();
    WalletController& wallet = Inject();
    GivingOutAwardsController& awards = Inject();
    bool isCloseLocked = false;
};

/// What the old banknotes are for.
class HeadquartersBanknotesInfoWindow : public WindowController {};

/// Banknotes on a plate. A press explains them.
class DizerUzuzaBanknotesBalanceWidget : public BalanceItemWidget {
protected:
    void OnEnable() override;

private:
    void Explain();
    WindowManager& windows = Inject();
};

/// Ingredients on a plate. A press sells more of them.
class DizerUzuzaIngredientsBalanceWidget : public BalanceItemWidget {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OpenIncome();
    void ShowWhetherEmpty();
    Ref<Node> noIngredientsNotification;
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};
}
