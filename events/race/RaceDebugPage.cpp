/*
 * Gives testers a page on which they can read the running sprint and change it. It asks the event
 * for the sprint whenever it is listed, and the buttons ask again when pressed, because a Race is
 * only a view of the saved data. Where a button moves a racer or wins a level, CheckSprintState
 * follows, so that the change can decide the sprint.
 */
#include "events/race/RaceDebugPage.h"
#include "events/race/RaceEvent.h"

namespace velmora {

namespace {

struct Minutes {
    int minutes = 60;
    void Describe(Fields& f) { f(FIELDS(minutes)); }
    void Check() const {
        if (minutes < 1) throw std::runtime_error("At least one minute");
    }
};

struct NewSprint {
    int sprint = 1, wonSprints = 0;
    void Describe(Fields& f) { f(FIELDS(sprint, wonSprints)); }
    // Sprint 1 is the lowest because DebugRestart saves the number less one, and the start adds it
    // again.
    void Check() const {
        if (sprint < 1 || wonSprints < 0) throw std::runtime_error("Sprints are counted from 1, won ones from 0");
    }
};

}

void RaceDebugPage::Put(int racerId, int level) {
    std::optional<Race> race = event.Sprint();
    race->Put(racerId, level);
    event.CheckSprintState();
}

void RaceDebugPage::List(DebugRows& rows) {
    if (!event.IsActive()) return void(rows.Text("Not just now"));
    // Stands before the test for a sprint, so that one can also be begun when none is there.
    rows.Ask<NewSprint>("Begin anew", [this](const NewSprint& wanted) { event.DebugRestart(wanted.sprint, wanted.wonSprints); });
    std::optional<Race> race = event.Sprint();
    if (!race) return void(rows.Text("No Sprint"));
    rows.Text("Sprint {0}, {1} points, {2}", race->Number(), race->Finish(), race->State());
    // The buttons hold copies of the id and the level, since the racers belong to this listing.
    // With a racer listed at 7, "+1" puts him at 8, wherever he has got to since.
    for (const Racer* racer : race->Ranking())
        rows.Text("{0}. {1}: point {2}", race->Place(*racer), racer->IsPlayer() ? "the player" : Format("opponent {0}", racer->id),
                  racer->level)
            .Button("+1", [this, id = racer->id, level = racer->level] { Put(id, level + 1); })
            .Button("-1", [this, id = racer->id, level = racer->level] { Put(id, level - 1); })
            .Button("To the finish", [this, id = racer->id, finish = race->Finish()] { Put(id, finish); });
    for (const auto* presents : {&race->PresentsOnTheWay(), &race->Prizes()})
        for (const RacePresent& present : *presents)
            rows.Text("{0} {1}: {2}", presents == &race->Prizes() ? "Prize" : "Present at", present.at,
                      !present.isReached    ? std::string("free")
                      : !present.isReceived ? Format("waits for {0}", present.racerId)
                                            : Format("taken by {0}", present.racerId));
    rows.Text("Won levels without opponents: {0}, and {1} more from the next win on", race->skips, race->earnedSkips)
        .Button("One more", [this] { ++event.Sprint()->skips; });
    // Goes past OnLevelEnd, so neither the hotel is asked nor OnPlayerProgressChanged called.
    rows.Button("Win a level", [this] {
        event.Sprint()->EndLevel(true);
        event.CheckSprintState();
    });
    rows.Ask<Minutes>("The game was closed", [this](const Minutes& away) { event.Away(TimeSpan::FromMinutes(away.minutes)); });
}

}
