#pragma once
#include "engine/object/Component.h"
#include "headquarters/Headquarters.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class AnimatedProgressBar;
class Button;
class GivingOutAwardsController;
class Image;
class ResourceFlyingController;
class Text;
class TournamentPresentBubbleSummoner;
class WindowManager;

/// A present on the way to the next floor, with the score that brings it.
class PrestigeMilestoneView : public Component {
public:
    void Describe(Fields& f) override;
    void SetData(int mark);
    void SetReceived(bool isReceived);

    Ref<Image> icon;

private:
    Ref<Node> checkImage;
    Ref<Text> points;
    Ref<TournamentPresentBubbleSummoner> tooltip;
    Headquarters& house = Inject();
};

/// The compliments that the house has had, and the next two presents that they bring. It shows what it was told last: what has come since
/// then waits for PlayProgress.
class PrestigeBarWidgetView : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;

    bool IsDirty() const;
    /// Grows to what the house has now, and gives each present on the way.
    Task<> PlayProgress();
    /// The same without presents: they wait until he is back in the house.
    void UpdateProgress();

    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    void Release(int amount) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Rebuild();
    float FillOf(int points) const;
    Task<> Grow(int points);
    Task<> Receive(int mark);
    void Explain();
    int FirstToShow() const;
    Ref<PrestigeMilestoneView> ViewOf(int mark) const;

    Ref<AnimatedProgressBar> progressBar;
    Ref<Text> prestigeCounterText;
    Ref<Node> milestoneParent;
    Ref<PrestigeMilestoneView> prototypeMilestone;
    Ref<Button> prestigeInfoButton;

    std::string floorId;   // as all below, of what is shown
    int firstMark = -1, startPoints = 0, shownPoints = 0;
    std::vector<Ref<PrestigeMilestoneView>> milestoneViews;

    Headquarters& house = Inject();
    ResourceFlyingController& flying = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

}
