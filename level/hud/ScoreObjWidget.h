#pragma once
#include "core/utils/ObjectPool.h"
#include "engine/draw/Geometry.h"
#include "level/hud/ObjWidget.h"
#include "level/orders/GiveReward.h"

namespace velmora {

class Animator;
class HotelFeatureUnlockDataProvider;
class Image;
class ScoreScript;
class Text;
struct Order_Finished;

/// How much of what the level wants has been earned. What orders earn pops up at their guests and flies here.
class ScoreObjWidget : public ObjWidget, public IScoreWidget {
public:
    void Describe(Fields& f) override;

    void AnimateScores(Ref<Node> origin, IOrder& order, Ref<IGuestBubble> bubble) override;
    void ShowIcon() override;

    /// Something for the eye, still hidden; none for what has no sample.
    Ref<ScoreScript> TakeObject(ObjectiveType type);

    // For what flies here.
    ObjectiveType GoalType() const;   // what counts
    int Goal() const;
    int CurrentScore() const { return curscore; }
    Vec2 EndOfBar() const;   // on the screen
    /// So much will land after that time: the bar begins to fill.
    void Expect(int amount, float seconds);
    void Land(int amount);
    bool IsGoalMetShown() const;

protected:
    void OnCreate() override;

private:
    /// Which skin the bar has, by what the level wants.
    using BarSet = OrderedMap<ObjectiveType, std::string>;

    void MakePools();
    void Reset();
    void OnOrderFinished(const Order_Finished& e);
    bool IsShown(ObjectiveType type) const;
    void SetCurrentScore(int score);
    void ShowGoalMet(bool isMet);

    Ref<Image> bar, prebar, goldenBar;
    Ref<Text> curScoreLabel, targetScore;
    Ref<ObjectiveIcon> barIcon;
    Ref<Animator> targetCheck;
    std::vector<Ref<ScoreScript>> samplePool;
    Ref<Node> objectsLayer;
    BarSet barSet;

    OrderedMap<ObjectiveType, Ref<ObjectPool>> objectsPools;
    int curscore = 0;
    float barFillAmount = 0;   // to which it is on its way
    ObjectivesController& objectives = Inject();
    HotelFeatureUnlockDataProvider& unlocks = Inject();
};

}
