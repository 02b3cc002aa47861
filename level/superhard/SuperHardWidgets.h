#pragma once
#include "engine/ui/OptionalParts.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

class Button;
class ShowableTooltipWidget;
class SuperHardLevelController;

/// Shows things of the scene only for a super-hard level: while it is played, and in the lobby before it.
class SuperHardLevelObjectSwitcher : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();

    std::vector<Ref<Node>> targets;
    SuperHardLevelController& superHardLevelController = Inject();
};

/// The same for a template, which is made only then.
class SuperHardLevelCommonUiPreloader : public WidgetPreloaderBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    bool IsFeatureActive() const override;
    Node& CreateInstance() override;

    std::string sample;
    SuperHardLevelController& superHardLevelController = Inject();
};

/// Says what boosters are for, a moment after they have appeared.
class SuperHardLevelBoosterTooltip : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Task<> ShowLater();

    Ref<ShowableTooltipWidget> showableTooltip;
    float startingDelay = 0.75f;
};

/// Tells what a super-hard level pays twice.
class SuperHardLevelX2LiveOpsRewardsButtonWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Toggle();

    Ref<Button> button;
    Ref<ShowableTooltipWidget> showableWidget;
};

}
