#pragma once
#include "meta/ranking/LeagueWindows.h"
#include "meta/track/RedirectToPlayWindow.h"
#include "tournaments/contest/UnionContests.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class WindowManager;

/// A new tournament of unions. From then on levels count: members go on to the next one, others look for a union.
class UnionsTournamentAnnounceWindow : public RedirectToPlayWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    void HandleWindowShown() override { cup.SetAnnounceShown(); }
    void OnAgreeButtonClick() override;

    Ref<Text> agreeButtonText, goalText;
    Ref<Image> goal;
    Ref<Node> noUnionPanel, hasUnionPanel;
    UnionsTournamentController& cup = Inject();
    UnionController& unions = Inject();
    WindowManager& windows = Inject();
};

/// All leagues, and in which one the player's union is.
class UnionsTournamentLeaguesWindow : public LeaguesWindow {
public:
    void Setup();

private:
    UnionsTournamentController& cup = Inject();
};

struct UnionsTournamentChangeLeagueWindow : ChangeLeagueWindow {};

/// How it is won, in three pictures.
struct UnionsTournamentInfoWindow : TournamentInfoWindow {
    void Setup() { TournamentInfoWindow::Setup("UnionsTournament"); }
};

}
