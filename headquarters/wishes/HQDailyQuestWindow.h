#pragma once
#include "meta/quests/QuestData.h"
#include "state/wallet/CashData.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AnimatedProgressBar;
class DailyQuestController;
class Headquarters;
class Image;
class PrestigeBarWidgetView;
class QuestRuntime;
class QuestTaskDescriptionText;
class ResourceFlyingController;
class SimpleRewardWidget;
class Text;
class TooltipSummoner;
class WindowManager;

/// How wishes of a difficulty look, and what is said about them.
struct DailyQuestDifficultyStyle {
    QuestDifficulty difficulty{};
    std::string background, progressBar, info;
    void Describe(Fields& f);
};

/// A wish of the house: what it is, how far it has come, and what it brings.
class DailyQuestTaskItem : public Component {
public:
    void Describe(Fields& f) override;
    void Initialize(const QuestRuntime& quest);
    /// It is ticked off.
    Task<> PlayClaimed();
    const std::string& QuestId() const { return questId; }
    Ref<Node> RewardPicture() const;
    CallbackList<Ref<DailyQuestTaskItem>> OnClaimRewardClicked, OnGoToQuestTargetClicked;

protected:
    void OnEnable() override;

private:
    void TellClaim() { OnClaimRewardClicked(this); }
    void TellGo() { OnGoToQuestTargetClicked(this); }
    void Wear(QuestDifficulty difficulty);

    std::vector<DailyQuestDifficultyStyle> difficultyStyles;   // the first one for those that have none
    Ref<Image> icon;
    Ref<TooltipSummoner> infoBtn;
    Ref<Node> infoMark, checkMark;
    Ref<QuestTaskDescriptionText> questTaskDescriptionText;
    Ref<Node> progress;
    Ref<AnimatedProgressBar> progressBarView;
    Ref<Button> claimRewardButton, goToQuestTargetButton;
    Ref<SimpleRewardWidget> reward;
    std::string questId;
    DailyQuestController& wishes = Inject();
};

/// Who watches a film gets more for a wish.
class DailyQuestClaimRewardPanel : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const CashData& free, const CashData& withFilm);
    void Refresh();

    Ref<Button> claimFreeButton, claimAdsButton, closeButton;

protected:
    void OnEnable() override;

private:
    Ref<SimpleRewardWidget> freeReward, adsReward;
    DailyQuestController& wishes = Inject();
};

/// What the house wishes for.
class HQDailyQuestWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    /// He chooses whether he wants a film for a wish, or sees what it brings.
    bool IsClaiming() const { return !claimed.empty() || shownRewards > 0; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void UpdateView();
    void Explain();
    void UpdatePrestige();
    void Claim(const Ref<DailyQuestTaskItem>& item);
    void ClaimFree();
    void ClaimWithAds();
    Task<> WatchFilm(std::string questId);
    void Go(const Ref<DailyQuestTaskItem>& item);
    void ClosePanel();
    Task<> ShowReward(std::string questId, CashData reward);

    Ref<Node> questListRoot, noQuestsPanel;
    Ref<DailyQuestTaskItem> questItem;
    Ref<DailyQuestClaimRewardPanel> claimRewardPanel;
    Ref<Button> infoBtn;
    Ref<PrestigeBarWidgetView> prestigeBarWidget;
    std::vector<Ref<DailyQuestTaskItem>> items;
    std::string claimed;    // the wish for which the panel asks
    int shownRewards = 0;   // until they have been seen, all wishes keep their places

    DailyQuestController& wishes = Inject();
    Headquarters& house = Inject();
    ResourceFlyingController& flying = Inject();
    WindowManager& windows = Inject();
};

/// The button of the wishes. Its dot says that one is granted.
class DailyQuestHQLobbyWidget : public LobbyButton {
    Task<> Answer() override;
    bool HasPresent() override { return HasDot(); }
    bool HasDot() override;
    DailyQuestController& wishes = Inject();
    WindowManager& windows = Inject();
};

/// The same in a hotel's lobby, where only who opens the drawer sees its dot.
class LobbyDailyQuestWidget : public DailyQuestHQLobbyWidget {
    bool HasPresent() override { return false; }
};

/// Its place, where nothing shows without wishes.
class DailyQuestHQWidgetPreloader : public Component {
protected:
    void OnEnable() override;
    void Refresh();
    virtual bool IsWanted() const;
    virtual Node& MakeWidget();

private:
    Ref<Node> widget;
    DailyQuestController& wishes = Inject();
};

/// Its place in a hotel's lobby, for whoever has been shown around the house.
class LobbyDailyQuestWidgetPreloader : public DailyQuestHQWidgetPreloader {
    void OnEnable() override;
    bool IsWanted() const override;
    Node& MakeWidget() override;
    Headquarters& house = Inject();
};

}
