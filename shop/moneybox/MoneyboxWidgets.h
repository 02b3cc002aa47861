#pragma once
#include "ui/external/ExternalWidgets.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

class Animator;
class MoneyboxController;
class Text;

/// How many crystals are in the money box.
class CurrentFakeCrystalsWidget : public Component {
public:
    void Describe(Fields& f) override;
    void SetCrysts(int crysts);

protected:
    void OnEnable() override;

private:
    Ref<Text> amount;
    bool showFull = false;         // at its limit it says so instead
    bool onEnableUpdate = false;   // shows by itself what is in it
    MoneyboxController& moneybox = Inject();
};

/// The money box on its tile in the lobby. What the last level brought flies into it.
class MoneyboxOfferWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDestroy() override;

private:
    void SetWaving();
    void OnIncome();
    Task<> PlayIncome(int earned);

    Ref<Animator> animator;
    Ref<Node> flying;   // crystals on their way
    Ref<Text> earnedCrysts;
    Ref<CurrentFakeCrystalsWidget> currentFakeCrystalsWidget;
    MoneyboxController& moneybox = Inject();
};

/// In the windows around a level: what it brings into the box, or costs.
class MoneyboxLevelWidget : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    virtual std::string Said() const = 0;
    MoneyboxController& moneybox = Inject();

private:
    Ref<Text> counter;
};

class MoneyboxPlayWidget : public MoneyboxLevelWidget {
    std::string Said() const override;
};
class MoneyboxWinWidget : public MoneyboxLevelWidget {
    std::string Said() const override;
};
class MoneyboxLoseWidget : public MoneyboxLevelWidget {
    std::string Said() const override;
};

/// A small money box, wherever a scene or window shows that it runs.
class MoneyboxWidgetPreloaderBase : public WidgetPreloaderBase {
    bool IsFeatureActive() const override;
    Node& CreateInstance() override;
    MoneyboxController& moneybox = Inject();
};

/// Beside what a super-hard level pays twice.
class MoneyboxPreloaderX2SuperHardRewardTooltip : public MoneyboxWidgetPreloaderBase {};

class MoneyboxExternalWidget : public IExternalWidget {
public:
    std::string_view WidgetType() const override { return "MoneyBox"; }
    bool CheckCanBeShowed(WidgetPlace place) override;
    std::string GetTemplate(WidgetPlace place) override;

private:
    MoneyboxController& moneybox = Inject();
};

}
