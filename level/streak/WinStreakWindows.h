#pragma once
#include "level/streak/WinStreakWidgets.h"
#include "meta/lessons/Talk.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Animator;
class Image;
class Person;
class SimpleRewardWidget;

/// Offers a streak. Whatever closes it begins it.
class WinStreakStartWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    void BackgroundClicked() override { Begin(); }
    std::function<void()> CreateCommand() override {
        return [this] { Begin(); };
    }

protected:
    void OnEnable() override;

private:
    void Begin();

    Ref<Text> messageLabel, constMessageLabel;
    Ref<Image> backgroundImage;
    Ref<Person> bellboy;
    Ref<WinStreakTray> tray;
    Ref<SimpleRewardWidget> reward;
    Ref<PrettyTimer> timer;
    Ref<Button> okButton;
    WinStreakController& streak = Inject();
};

/// A level on the way of a streak: its start and its milestones say how many orders are golden from there on.
class MilestoneItem : public Component {
public:
    void Describe(Fields& f) override;
    void Set(int level, int ordersCount, bool checkEnabled);
    void ShowCheckboxAnim();

private:
    Ref<Text> levelLabel, ordersLabel;
    Ref<Node> checkRoot;
};

/// The way of the running streak: the bellboy runs on from where the player last saw him.
class WinStreakWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    void BackgroundClicked() override { Leave(); }
    std::function<void()> CreateCommand() override {
        return [this] { Leave(); };
    }

protected:
    void OnEnable() override;
    void HandleWindowShown() override { Run(showing = PlayShow()); }
    void OnDisable() override { showing.Stop(), talk.Stop(); }

private:
    void LayTrack(const WinStreakConfig& shown);
    float PlaceOf(int level) const;
    Task<> PlayShow();
    void Leave();

    Ref<Text> messageLabel, constMessageLabel;
    Ref<Image> bgImage;
    Ref<Node> scrollRect, track;   // which the finger pushes along
    Ref<MilestoneItem> milestoneItem;
    Ref<Node> levelPoint, reachedPoint;
    Ref<Node> rewardItem;
    Ref<Node> runner;
    Ref<Person> bellboy;
    Ref<WinStreakTray> tray;
    Ref<PrettyTimer> timer;
    Ref<Button> okButton;

    std::vector<Ref<Node>> stops;   // one for each level
    Task<> showing, talk;
    WinStreakController& streak = Inject();
};

/// The clock of a streak has run out. The player may buy it some more time, once.
class WinStreakProlongWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override {
        return [this] { CancelProlongation(); };
    }

protected:
    void OnEnable() override;

private:
    void Prolong();
    void CancelProlongation();

    Ref<Button> OkButton, GiveUpButton;
    Ref<Text> PriceText, TimeText;
    Ref<Image> Back, rewardImage;
    Ref<SimpleRewardWidget> reward;   // what is in the cup
    Ref<WinStreakTray> tray;
    WinStreakController& streak = Inject();
};

/// How a streak has ended. Its present comes after it.
class WinStreakEndWindow : public WindowController {
public:
    void Setup() { Fill(streak.CurrentState(), streak.ActiveStreakConfig()); }
    void Setup(StreakState state, Shared<WinStreakConfig> ended) { Fill(state, &*ended); }
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override {
        return [this] { Hide(); };
    }

protected:
    void OnEnable() override;
    void HandleWindowShown() override { talk = Talk(dialogue, -75); }   // between the cup and what the window says
    void OnDisable() override { talk.Stop(); }

private:
    void Fill(StreakState state, const WinStreakConfig* ended);
    void Close() { Hide(); }

    Ref<Text> endTypeTitleLabel, messageLabel;
    Ref<Image> bgImage;
    Ref<Node> winIcon, loseIcon, rewardLightParent;
    Ref<Button> okButton;
    std::string dialogue;
    Task<> talk;
    WinStreakController& streak = Inject();
};

}
