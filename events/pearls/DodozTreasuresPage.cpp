/*
 * Lists debug rows for the running tournament: earning pearls, switching the mania, going to a
 * castle level and setting the scores of opponents. The rows show the models as they are at
 * listing time, and their callbacks act on the models later. The two small records are the forms
 * that Ask takes; they count from 1, and the callbacks turn that into the models' count from 0.
 */
#include "core/debug/DebugPage.h"
#include "engine/record/Fields.h"
#include "events/pearls/DodozTreasures.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {
namespace {

struct OpponentsScore {
    int place = 1, score = 0;
    void Describe(Fields& f) { f(FIELDS(place, score)); }
};

struct CastleLevel {
    int number = 1;
    // Lets 1 to 10 through, which the row below turns into 0 to 9.
    void Check() const {
        if (number < 1 || number > 10) throw std::runtime_error("the castle has ten evenings");
    }
    void Describe(Fields& f) { f(FIELDS(number)); }
};

/// Points, opponents and the mania of a tournament. Its dates are on the page "Live events".
class DodozTreasuresPage : public DebugPage {
    void List(DebugRows& rows) override {
        LocalFakeLeaderBoard* board = event.LeaderBoard();
        // Leaves early, so the rows below can use the board without asking again.
        if (!board || !event.IsActive()) return void(rows.Text("Castle Ebb is under water"));
        const auto find = [this](int pearls) { return [this, pearls] { event.HandleScoreEarned(pearls, {"debug", "debug"}); }; };
        rows.Text("{0} pearls", event.Score()).Button("+5", find(5)).Button("+50", find(50));
        rows.Text("Second presents: {0}", presents.Mania().IsActive() ? "yes" : "no").Button("Switch", [this] {
            presents.Mania().DebugSwitchState();
        });
        rows.Ask<CastleLevel>("Go to an evening", [this](const CastleLevel& to) {
            // Evening 1 is level {4000, 0, 0}.
            progress[event.Line]->DebugSetLevel({4000, 0, to.number - 1});
        });
        // The callback fetches the board anew and does not keep the pointer taken for this
        // listing.
        rows.Switch("Write down what opponents do", board->IsLogged(), [this](bool is) { event.LeaderBoard()->SetLogged(is); });
        if (board->IsLogged()) rows.Text("It stands in {0}", board->LogFile());
        rows.Ask<OpponentsScore>("Score of an opponent", [this](const OpponentsScore& asked) {
            event.LeaderBoard()->DebugSetBotScore(asked.place - 1, asked.score);
        });
    }

    DodozTreasuresTournamentsModel& event = Inject();
    DodozTreasuresPersonalRewardsModel& presents = Inject();
    ProgressControllerFacade& progress = Inject();
};

const DebugPageEntry castleEbbPage("Castle Ebb", TypeOf<DodozTreasuresPage>());
}

}
