#pragma once
#include "engine/asset/DataFile.h"
#include "level/streak/WinStreakController.h"
#include "ui/external/ExternalWidgets.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

class NewPoints;
class PrettyTimer;
class SimpleRewardWidget;
class Text;
class WindowManager;

/// How a kind of streak looks: assets/streaks/Sports.json.
struct WinStreakContent {
    static constexpr std::string_view folder = "streaks";
    std::string windowBgSprite, rewardSpriteSmall;
    std::string chestWindowWinChest, chestWindowLoseChest;   // what the player opens at its end
    void Describe(Fields& f) { f(FIELDS(windowBgSprite, rewardSpriteSmall, chestWindowWinChest, chestWindowLoseChest)); }
};

/// The tray with a cup for each level that was won. It is what a player wants to bring home.
class WinStreakTray : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void SetCups(int count);
    /// The last of them is put on it.
    Task<> AddCup(int count);

protected:
    void OnEnable() override { node->scale = {scale, scale}; }

private:
    std::vector<Ref<Node>> cups;   // from the lowest
    float scale = 1;
};

/// Stands in the lobby while a streak runs.
class WinStreakWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;
    Task<> AddCup();

private:
    Task<> Answer() override;
    bool HasPresent() override;

    Ref<Text> wonLevels;
    Ref<PrettyTimer> timer;
    Ref<NewPoints> points;
    WinStreakController& streak = Inject();
    WindowManager& windows = Inject();
};

class WinStreakWidgetPlace : public WidgetPreloaderBase {
    bool IsFeatureActive() const override { return streak.WidgetsAvailable(); }
    std::string CurrentSkinId() const override { return "win_streak_ui"; }
    Node& CreateInstance() override;
    void OnEnable() override;

    WinStreakController& streak = Inject();
};

/// The streak in the windows around a level: what is golden before it, what would fall during it, what it has brought after it.
class WinStreakExternalWidget : public Object, public IExternalWidget {
public:
    std::string_view WidgetType() const override { return "WinStreak"; }
    bool CheckCanBeShowed(WidgetPlace place) override;
    std::string GetTemplate(WidgetPlace place) override;

private:
    WinStreakController& streak = Inject();
};

/// Before a level, or while it may still be lost.
class WinStreakCard : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Ref<WinStreakTray> tray;
    Ref<Text> ordersLabel;
    WinStreakController& streak = Inject();
};

/// After a won one: the tray gets its next cup, and the player sees what that has paid and how far the next milestone is.
class WinStreakLevelRewardView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;
    Task<> PlayShowAnim() override;

protected:
    void OnEnable() override;

private:
    Ref<WinStreakTray> tray;
    Ref<SimpleRewardWidget> reward;
    Ref<Text> nextMilestoneLabel;
    WinStreakController& streak = Inject();
};

}
