#pragma once
#include "core/Of.h"
#include "tournaments/skyvoyage/SkyVoyageActiveTournamentModel.h"
#include "tournaments/stake/StakeWindows.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

struct SkyVoyageStartCutsceneWindow : StakeCutsceneWindow {};

/// Who has risen sees his balloon fly on; for the others it waits on the meadow.
class SkyVoyageEndCutsceneWindow : public StakeCutsceneWindow {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    bool HasRisen() const;

    Ref<Node> balloon;
    SkyVoyageActiveTournamentModel& voyage = Inject();
};

/// Also tells who had fuel already that it comes along.
class SkyVoyageQualificationWindow : public Of<SkyVoyageActiveTournamentModel, StakeQualificationWindow> {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Ref<Text> headStart;
    SkyVoyageActiveTournamentModel& voyage = Inject();
};

struct SkyVoyageQualificationRulesWindow : TournamentInfoWindow {
    void Setup() { TournamentInfoWindow::Setup("SkyVoyageQualification"); }
};
struct SkyVoyageLeaderboardRulesWindow : TournamentInfoWindow {
    void Setup() { TournamentInfoWindow::Setup("SkyVoyageLeaderboard"); }
};
struct SkyVoyageLeaguesWindow : StakeLeaguesWindow {};
struct SkyVoyageChangeLeagueWindow : ChangeLeagueWindow {};

/// Each player's balloon hangs as high as his score. Who knows his place sees first how high the best are.
class SkyVoyageLeaderboardWindow : public Of<SkyVoyageActiveTournamentModel, StakeLeaderboardWindow> {
    void OnEnable() override;
    Task<> ShowLeagues() override { return windows.ShowWindowCoroutine<SkyVoyageLeaguesWindow>("sky_voyage", Id()); }
    Task<> ShowChangeLeague(League from, League to) override {
        return windows.ShowWindowCoroutine<SkyVoyageChangeLeagueWindow>("sky_voyage", from, to);
    }
    std::vector<LessonStep> HintsAfter() const override;
};

}
