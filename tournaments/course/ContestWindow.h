#pragma once
#include "tournaments/contest/Contest.h"
#include "ui/widgets/BanknotesBalanceWidgetBase.h"
#include "ui/windows/HeldWindow.h"

namespace velmora {

class LeagueEmblem;
class PrettyTimer;
class Tabs;
class ToastNotificationsModel;
class TournamentQuestController;

/// What stands beside its pages.
ENUM(ContestWidget, Score, League, IntermediateReward, Timer);

/// The window of a contest: its tasks, the course with everybody on it, and who is best. Race and regatta share it; each has a template of
/// its own, which begins with `{"template": "widgets/contest/Window", "components": {"TheirClass": {}}}`.
class ContestWindow : public HeldWindow {
public:
    void Describe(Fields& f) override;
    /// On the first tab that may be opened when this one may not.
    void Setup(ContestTab tab = ContestTab::Task);
    /// One that is over: everybody crosses the line, then the player sees what he has won.
    void Setup(Contest::End end);

    /// The one that it shows; nothing when none takes place.
    const ContestState* Shown() const { return over ? &over->state : contest.Current(); }
    const Contest::End* Over() const { return over ? &*over : nullptr; }
    bool CanOpen(ContestTab tab) const;
    void Open(ContestTab tab);
    bool IsOpen(ContestTab tab) const;
    Tabs& Pages() { return *pageTabs; }

    Contest& contest;
    TournamentQuestController& tasks;

protected:
    explicit ContestWindow(TournamentQuestController& tasks);
    void OnEnable() override;
    /// While it takes place.
    virtual bool IsCourseOpen() const;

private:
    void Refresh() override;
    bool IsRaceOn() const;   // points still count
    bool CanShow(ContestWidget widget) const;
    void ShowHeader(const ContestState* shown);
    void TellWhyClosed();

    std::string startInfo;   // why the race is still closed
    std::optional<Contest::End> over;
    Ref<Tabs> pageTabs;
    std::vector<Ref<Node>> widgets;   // by ContestWidget
    Ref<LeagueEmblem> league;
    Ref<Text> leagueName, milestonesText;
    Ref<PrettyTimer> timer;
    Ref<Node> countingNote;
    Ref<Button> closedRace;   // over the race's tab, for whoever has no points yet
    ToastNotificationsModel& toasts = Inject();
};

/// A page of it. It begins when its tab is opened (OnEnable), and is drawn again with each change of the contest.
class ContestPageView : public Component {
protected:
    void OnEnable() override;
    virtual void Refresh() = 0;
    ContestWindow& Window() const { return *node->FindAbove<ContestWindow>(); }
};

/// The points with which the player, or his union, stands on the board. What flies in from his tasks is counted as it lands.
class ContestScoreWidget : public BanknotesBalanceWidgetBase {
public:
    bool Takes(std::string_view itemId) const override { return itemId == Shown().row.points; }

protected:
    int GetTargetAmount() const override;
    void OnEnable() override;

private:
    void OnTabOpened() { BanknotesBalanceWidgetBase::OnEnable(); }
    Contest& Shown() const { return node->FindAbove<ContestWindow>()->contest; }
};

}
