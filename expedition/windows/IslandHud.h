#pragma once
#include "core/events/WindowEvents.h"
#include "messages/AdTypes.h"
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

struct ActivityBlockers;
class Expeditions;
class ExpeditionEnergy;
class ExpeditionExternalAdController;
class ExpeditionReturnHotelCommand;
class ExpeditionStock;
class ExpeditionTutorialsRegistrar;
class Island;
class IslandStage;
class PrettyTimer;
class ResourceFlyingController;
class ToastNotificationsModel;
class WindowManager;

/// How much energy there is, and when the next comes. A press leads to where there is more.
class EnergyBarView : public BalanceWidget {
public:
    void Describe(Fields& f) override;
    bool Takes(std::string_view itemId) const override;
    void Release(int amount) override;

protected:
    void OnEnable() override;

private:
    int ActualBalance() const override;
    std::string Written(int number) const override;
    void Refresh();
    void OpenShop();

    Ref<Node> fillImage, energyTimerView;
    Ref<PrettyTimer> energyTimer;
    ExpeditionEnergy& energy = Inject();
    WindowManager& windows = Inject();
};

/// The bag. All that is found flies here.
class ExpedtionInventoryButton : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;
    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    void Release(int amount) override;

protected:
    void OnEnable() override;

private:
    void Open();
    void OnAppear(const Window_Appear& window);
    void OnDisappear(const Window_Disappear& window);
    void SetOpen(bool isOpen);

    Ref<Button> button;
    Ref<Node> picture;
    ExpeditionStock& stock = Inject();
    WindowManager& windows = Inject();
};

/// How many times a bush is cleared at one tap.
class ResourcesMultiplierView : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void Next();

    Ref<Button> multiplierButton;
    Ref<Text> multiplierText;
    Expeditions& expeditions = Inject();
    ToastNotificationsModel& toasts = Inject();
};

/// An alarm clock that rings for a while: energy for a film.
class ExpeditionAlarmAdWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnUpdate() override;
    void OnChanged(AdTypes type);
    void Refresh();
    Task<> Watch();

    Ref<Node> view, fillImage, rewardPosition;
    Ref<Button> buyButton;
    Ref<Text> reward;
    ExpeditionExternalAdController& adController = Inject();
    ResourceFlyingController& flying = Inject();
    WindowManager& windows = Inject();
};

/// Home to the hotel. What has no counter on the island flies there, too.
class ExitButton : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;
    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    void Release(int amount) override;

protected:
    void OnEnable() override;

private:
    void Leave();
    Ref<Button> button;
    ExpeditionReturnHotelCommand& way = Inject();
};

/// To the tasks of the expedition. It nods while points wait there.
class EventProgressbarButton : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void Open();

    Ref<Button> button;
    Ref<Node> content, active;
    Expeditions& expeditions = Inject();
    WindowManager& windows = Inject();
};

/// All that stands around the island. The story brings it out piece by piece, and people who talk push it aside.
class IslandHud : public Component {
public:
    void Describe(Fields& f) override;
    /// For scenes that shall be watched.
    void SetShown(bool isShown);

protected:
    void OnEnable() override;
    void OnStart() override;

private:
    void Bring(const std::string& flag, bool isFast);
    void OnFlagChanged(const std::string& flag, const bool& value);
    void Begin();
    void OnWindowAppear(const Window_Appear& window);
    void OnWindowHide(const Window_Hide& window);
    void Refresh();
    Task<> Tell();
    bool MayTalk() const;

    float fadeDuration = 0.5f;
    bool isShown = true, doPeopleTalk = false;
    Ref<Node> frame;
    Ref<PrettyTimer> timeLeft;
    ActivityBlockers& blockers = Inject();
    Expeditions& expeditions = Inject();
    ExpeditionTutorialsRegistrar& scripts = Inject();
    IslandStage& stage = Inject();
    WindowManager& windows = Inject();
};

}
