/*
 * Declares the regatta's windows, most of them shared contest windows bound to its controllers.
 * The main window also follows the player's union, and the announcement serves both as preview and
 * as start. RegataParts hands the types to the shared lobby steps.
 */
#pragma once
#include "core/Of.h"
#include "tournaments/contest/UnionContests.h"
#include "tournaments/course/ContestLeaguesWindow.h"
#include "tournaments/course/ContestWindow.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "ui/widgets/ServerPress.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

/// The yachts of unions on the sea.
class RegataMainWindow : public Of<RegataTournamentQuestController, ContestWindow> {
    void OnEnable() override;
    bool IsCourseOpen() const override { return contest.IsQualified(); }   // also while its result is calculated
    void OnUnionTap(const Ranking::Row& tapped);
    void OnLeaveUnion();
    ServerPress press;
    UnionController& unions = Inject();
    WindowManager& windows = Inject();
};

/// What a regatta is. While one takes place it leads on: members to their tasks, others to the unions.
class RegataAnnounceWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();
    void BackgroundClicked() override {
        // A tap beside the window does the same as its visible button, as long as it may be
        // hidden.
        if (CanHide()) GoOn();
    }
    std::function<void()> CreateCommand() override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    // The one way out for all three buttons, the background and the command; it hides the window
    // before it opens another.
    void GoOn();

    // Both are settled in Setup and read again when the window is shown and left, so Setup has to
    // run before either.
    bool isRunning = false, isMember = false;
    Ref<Node> timerHolder;
    Ref<Text> text;
    Ref<PrettyTimer> timerText;
    Ref<Button> startButton, joinUnionButton, closeButton;
    RegataTournamentController& regatta = Inject();
    WindowManager& windows = Inject();
};

struct RegataLeagueWindow : Of<RegataTournamentQuestController, ContestLeaguesWindow> {};

struct RegataChangeLeagueWindow : ChangeLeagueWindow {};

struct RegataInfoWindow : TournamentInfoWindow {
    void Setup() { TournamentInfoWindow::Setup("Regata"); }
};

// Names must match those in RaceParts, since the same step templates read them from either.
struct RegataParts {
    static constexpr std::string_view door = "regatta";
    using Contest = RegataTournamentController;
    using Tasks = RegataTournamentQuestController;
    using MainWindow = RegataMainWindow;
    using AnnounceWindow = RegataAnnounceWindow;
    using ChangeLeagueWindow = RegataChangeLeagueWindow;
};

}
