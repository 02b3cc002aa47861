/*
 * Shows the state of the race and lets it be changed by hand, through the same models the game
 * uses. Points given go through ApplyScore, so presents, board and wallet hear of them as after a
 * level. "Points of presents" instead calls the presents' model alone, and star points and level
 * have their own entries.
 */
#include "core/debug/DebugPage.h"
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "events/grandprix/GrandPrixScoreObserver.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "events/grandprix/GrandPrixWindows.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/WalletController.h"
#include "tournaments/state/TournamentData.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

struct GrandPrixNumber {
    int number = 0;
    void Describe(Fields& f) { f(FIELDS(number)); }
};

/// The race's house, presents and advantages. Its board stands on "Tournaments", its tickets on "Event lives".
class DebugGrandPrixProgress : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Known: {0}, in progress: {1}, phase {2}", race.IsKnown(), race.IsInProgress(), hotel.Phase())
            .Button("Go there", [this] { hotel.Enter(); })
            .Button("The board", [this] {
                // The page closes before the board is looked up, so without a board the press does
                // nothing but close it.
                CloseScreen();
                if (const auto board = race.ActiveTournament())
                    windows.ShowWindow<GrandPrixTournamentWindow>("debug", TournamentDataUtils::IdOf(board));
            });
        rows.Ask<GrandPrixNumber>("Give points",
                                  [this](const GrandPrixNumber& asked) {
                                      // ApplyScore ignores anything below 1, so points can be
                                      // added here but not taken away.
                                      score.ApplyScore(asked.number, {"sending_points", "debug"});
                                  },
                                  {50});
        rows.Text("Presents: {0} points, pack {1}", presents.GetScore(), presents.IterationNum() + 1)
            .Button(presents.Mania().IsActive() ? "Stop reward mania" : "Start reward mania",
                    [this] { presents.Mania().DebugSwitchState(); })
            .Button("Take them", [this] { presents.ReceiveAll(); });
        rows.Ask<GrandPrixNumber>("Points of presents", [this](const GrandPrixNumber& asked) { presents.DebugSetScore(asked.number); });
        const Milestones now = stars.Milestones();
        rows.Text("Star {0}, {1} points", now.CurrentMilestone() + 1, now.CurrentPoints);
        // SetPoints checks no bounds itself, and the star it leads to picks the entry of the
        // upgrades. Hence the clamp: with a maximum of 250, an asked 900 becomes 250 and -5
        // becomes 0. The maximum is the one from when the rows were listed.
        rows.Ask<GrandPrixNumber>("Points of stars", [this, most = now.MaxPoints()](const GrandPrixNumber& asked) {
            stars.SetPoints(std::clamp(asked.number, 0, most));
        });
        rows.Ask<GrandPrixNumber>("Next level",
                                  [this](const GrandPrixNumber& asked) {
                                      // The question counts levels from 1, the progress from 0: an
                                      // asked 1 sets level 0.
                                      progress[hotel.branch.id]->DebugSetLevel({hotel.branch.region, 0, asked.number - 1});
                                  },
                                  {1});
        // The callback holds its own copy of the buff, since the switch is pressed long after the
        // loop's variable is gone.
        for (const BuffName buff :
             {BuffName::GrandprixTicketsIncrease, BuffName::GrandprixTicketsSecondIncrease, BuffName::OvertimeInfinite})
            rows.Switch(Format("{0}", buff), buffs.IsBuffActive(buff), [this, buff](bool on) {
                if (on) buffs.AddBuff(buff, BuffController::InfiniteBuffValue);
                else buffs.RemoveBuff(buff);
            });
    }

    GrandPrixServerDataModel& race = Inject();
    GrandPrixHotel& hotel = Inject();
    GrandPrixPersonalRewardsModel& presents = Inject();
    GrandPrixScoreObserver& score = Inject();
    GrandPrixStarProgress& stars = Inject();
    BuffController& buffs = Inject();
    ProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
};

// The class sits in an unnamed namespace, so this entry is how the rest of the program gets at the
// page.
const DebugPageEntry grandPrixPage("Grand Prix", TypeOf<DebugGrandPrixProgress>());

}
}
