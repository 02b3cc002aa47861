#pragma once
#include "expedition/lobby/ExpeditionWindows.h"
#include "expedition/map/ExpeditionMapFacade.h"

namespace velmora {

class ExpeditionBundlesController;
class ExpeditionEnergy;
class HorizontalRewardScroller;
class INetworkInfoProvider;
class TournamentPresentBubbleSummoner;

/// An island on the map. Every second one lies a little lower.
class ExpeditionMapItemView : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void Show(const ExpeditionMapItem& shown, bool isLower);
    void SetState(ExpeditionMapItemViewState state);
    void Celebrate() { particle->SetActive(true); }
    /// How much of its content is here.
    void UpdateBundleProgressBar();
    const ExpeditionMapItem& Item() const { return item; }
    CallbackList<Ref<ExpeditionMapItemView>> OnPress;

protected:
    void OnCreate() override;

private:
    void Press() { OnPress(this); }
    void ShowChest();

    Ref<Button> button;

    Ref<Image> icon;
    Ref<Text> descriptionText;
    Ref<Node> viewRoot, clouds, activeMark, completedMark, unlockMark, loadingMark, openedMark, downloadBundleProgressBarImage;
    Ref<Node> particle;   // as it opens
    Ref<Text> downloadBundleProgressBarText;
    Ref<TournamentPresentBubbleSummoner> chest;
    ExpeditionMapItem item;
    ExpeditionBundlesController& bundles = Inject();
    INetworkInfoProvider& network = Inject();
};

/// All islands beside each other. One that has opened since he last looked opens before his eyes.
class ExpeditionMapWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    static std::string TitleOf(const std::string& eventId) { return "ExpeditionMap/ExpeditionMap/Title/" + eventId; }

    // For lessons
    Ref<ExpeditionMapItemView> GetItemView(std::string_view eventId) const;
    void PlayTransitionAnim() { Run(transition = OpenNew()); }
    bool AnimationInProgress() const { return !transition.IsDone(); }

protected:
    void OnEnable() override;

private:
    Task<> OpenNew();
    Task<> WatchDownload();
    void Press(Ref<ExpeditionMapItemView> view);
    void Download(const std::string& eventId);
    void ShowKeys();
    void ExplainKeys();
    Task<> ScrollTo(std::size_t index, float seconds);

    Ref<HorizontalRewardScroller> scroll;
    Ref<ExpeditionMapItemView> itemTemplate;
    Ref<Node> plane, energy, energyBar;
    Ref<Text> energyText, bonusKeysText;
    Ref<Button> bonusKeys;
    std::vector<Ref<ExpeditionMapItemView>> views;
    Task<> transition;
    ExpeditionMapFacade& map = Inject();
    MainExpedition& main = Inject();
    ExpeditionEnergy& energyModel = Inject();
    ExpeditionEntrance& entrance = Inject();
    WindowManager& windows = Inject();
};

/// An island that is still closed: how one gets there, and what there is to win.
class ExpeditionMapAnnounceWindow : public ExpeditionWindow {
public:
    void Setup(std::string eventId);
    void Describe(Fields& f) override;

private:
    Ref<Text> infoText;
    Ref<Node> rewardRoot;
    Ref<SimpleRewardWidget> rewards;
};

/// Shall we go on to the next island?
class ExpeditionMapChangeEventWindow : public AgreeWindowBase {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnAgreeButtonClick() override;

private:
    Ref<Text> text;
};

}
