/*
 * Two display components for the combo meter, one for progress and one for the next reward. Both
 * get the meter by injection and keep no copy of its points, so a refresh can be called at any
 * time and in any order.
 */
#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"

namespace velmora {

class ComboHotelController;
class ComboLevelController;
class ComboMeter;
class Image;
class Text;
struct ComboMeter_PointsChanged;

/// The combo meter's bar: the points on the way to the next milestone, and its number.
class ComboPointsProgressBarController : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void Animate(const ComboMeter_PointsChanged& e);
    // The points count from the current milestone, not from the meter's start.
    void Show(float points);

    Ref<Node> view;
    Ref<Image> fillImage;
    Ref<Text> pointsTextUi, milestoneTextUi;
    // Refresh and Animate kill it before they draw, so only one count moves the bar.
    Tween animation;
    ComboMeter& comboMeter = Inject();
    ComboHotelController& comboHotelController = Inject();
};

/// What the next milestone earns.
class ComboComboRewardViewController : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    Task<> OnRewardEarned();

    // After a Refresh exactly one of the two is active.
    Ref<Node> earned, unearned;
    Ref<Image> picture;
    Ref<Text> amountTextMesh;
    ComboMeter& comboMeter = Inject();
    ComboLevelController& comboLevelController = Inject();
};

}
