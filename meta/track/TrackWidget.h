#pragma once
#include "engine/tween/Tween.h"
#include "meta/track/GrowthView.h"
#include "ui/external/ExternalWidgets.h"

namespace velmora {

class AnimatedProgressBar;
class GivingOutAwardsController;
class PrettyTimer;
class Text;
class TooltipSummoner;
class TournamentPresentBubbleSummoner;
class TrackEvent;
struct EventMilestone;

/// Shows how far the player is in a TrackEvent: what grows, the way to the next chest, and what is in it.
/// `struct FloretWidget : Of<FloretModel, TrackWidget> {};`
class TrackWidget : public ExternalWidgetView {
public:
    explicit TrackWidget(TrackEvent& event) : event(event) {}
    void Describe(Fields& f) override;
    /// The milestone as it was when so much of it was earned.
    void Init(int milestone, int score);
    Task<> PlayShowAnim() override;

protected:
    void OnEnable() override;
    Task<> PlayProgressChanged(EventMilestone milestone, int from, int to);
    Task<> PlayMilestoneChanged(int next);
    Task<> PlayChestAnim();

    TrackEvent& event;

private:
    void ShowChest(const EventMilestone& milestone);
    int GetGrowthStage(const EventMilestone& milestone, int score) const;

    Ref<AnimatedProgressBar> progressBar;
    Ref<Text> targetScoreLabel;
    Ref<GrowthView> growth;
    Ref<Node> chest, openChest;
    Ref<TournamentPresentBubbleSummoner> chestTooltip;
    Ref<TooltipSummoner> infoTooltip;
    Ref<PrettyTimer> timer;
    std::string chestSprite = "pictures/icons/present", lastChestSprite = "pictures/icons/crown";
};

/// Where an event saves what of its track the player saw last.
struct LastShownTrack {
    std::string& eventId;
    int& milestone;
    int& score;
};

/// The same after a won level: it goes on from where the player last looked, and opens each chest on the way.
class TrackWinWidget : public TrackWidget {
public:
    using TrackWidget::TrackWidget;
    Task<> PlayShowAnim() override;

protected:
    void OnEnable() override;
    virtual LastShownTrack LastShown() const = 0;

private:
    void FindStart();
    void SaveLastShownInfo(int milestone, int score);
    Task<> GiveReward(int mark);

    GivingOutAwardsController& awards = Inject();
    int startMilestone = 0, startScore = 0;
};

}
