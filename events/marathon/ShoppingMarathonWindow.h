#pragma once
#include "events/marathon/ShoppingMarathonModel.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Animator;
class GivingOutAwardsController;
class PrettyTimer;
class Text;
class TournamentPresentBubbleSummoner;

/// A stone beside the road. It says how many purchases lead to it, and has a present on it.
class ShoppingMarathonWindowMilestone : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const TrackMark& mark, bool isReceived);
    void SetReceived(bool isReceived);
    void ShowReward();   // a bubble tells what waits there

private:
    Ref<Text> numberLabel;
    Ref<Node> present, completedPoint;
    Ref<TournamentPresentBubbleSummoner> rewardTooltip;
};

/// The road of the marathon. The courier runs on from where the player last saw him, and brings what he has reached.
class ShoppingMarathonWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override { Run(running = PlayShow()); }
    void OnDisable() override { running.Stop(); }

private:
    float PlaceOf(int score) const;
    float RunnerAt(int score) const;
    float WalkedAt(float x) const;
    void SayNext();
    Task<> PlayShow();
    Task<> RunTo(int score);
    void OnPlayButtonClick();

    Ref<Text> nextLabel, speechLabel;
    Ref<PrettyTimer> windowTimer;
    Ref<Button> playButton;
    Ref<Node> road, runner, progressBar;
    Ref<Animator> courier, ribbon;
    Ref<ShoppingMarathonWindowMilestone> milestone;
    float startX = 0, lastStoneX = 0, finishX = 0;   // on the road
    float beforeStone = 75, roadRibbonOffset = 55;
    float secondsForTheRoad = 4, walkDistance = 200;   // further than that he runs

    std::vector<Ref<ShoppingMarathonWindowMilestone>> milestones;
    std::vector<TrackMark> marks;   // the last present ends the event, and its road with it
    std::vector<int> reached;       // credited as the window opens, and shown when the courier is there
    int shownScore = 0, score = 0;
    bool isFirst = false;   // in this marathon
    Task<> running;
    ShoppingMarathonModel& marathon = Inject();
    GivingOutAwardsController& awards = Inject();
};

}
