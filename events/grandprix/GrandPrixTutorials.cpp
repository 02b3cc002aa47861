// What the player is taught at the race. Each lesson comes once.
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "messages/GrandPrixData.h"
#include "messages/tournament-grpc-model/model.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tournaments/state/TournamentData.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/lobby/PlayButtonWidget.h"

namespace velmora {

// Serves only as the argument of windowType below, for which the bare declaration is enough.
class PlayWindow;

namespace {

/// Those that were given, in the save.
class GrandPrixTutors : public Object {
public:
    // The id names the lesson and is also its key in the save. With another id, players who have
    // had the lesson would get it again.
    explicit GrandPrixTutors(std::string id) : id(std::move(id)) {}
    bool IsOpen() const {
        // Find gives a pointer that is null when the save has no entry. A missing entry and a
        // false one both mean that the lesson is still to come.
        const bool* done = race.Saved().tutors.Find(id);
        return hotel.IsInside() && hotel.IsOpen() && !(done && *done);
    }
    // Taken by value, so that the steps belong to the coroutine and outlive the caller's temporary
    // list.
    Task<> Teach(std::vector<LessonStep> steps) {
        Lesson lesson(id);
        // A lesson that did not play to its end leaves no mark in the save, so IsOpen stays true
        // and it can come again.
        if (!co_await lesson.Play(std::move(steps))) co_return;
        // The mark is set before the event is fired, so whoever reacts to the changed state
        // already finds the lesson done.
        race.Saved().tutors[id] = true;
        StateChangedEvent::Fire();
        lesson.End();
    }
    // Reads the progress of this hotel's own branch, whichever branch is being played. Above 0
    // means that the player has got past the first level here.
    int Level() const { return progress[hotel.branch.id]->CurrentLevelId().level; }

    const std::string id;
    GrandPrixServerDataModel& race = Inject();

private:
    GrandPrixHotel& hotel = Inject();
    ProgressControllerFacade& progress = Inject();
};

/// What a level costs, and where one drives off.
class GrandPrixTutorial2 : public LobbyStep {
    // Show dereferences both the lobby and its play button, so neither may be missing when the
    // step is wanted.
    bool IsWanted() const override { return lobby && lobby->PlayButtonWidget() && tutors.IsOpen(); }
    Task<> Show() override {
        // The first step goes on with a tap anywhere. The second has no words and wants the tap on
        // the play button itself, so the lesson ends with the press that leads to a level.
        return tutors.Teach({{.says = "TournamentGrandPriz/GrandPrizTutor/Conditions/Hostess/2",
                              .at = {"EventHotelLives"},
                              .who = TalkerPortrait::Elizabeth,
                              .tap = LessonTap::Anywhere},
                             {.at = {lobby->PlayButtonWidget()->node->FindNode("playButton")}, .tap = LessonTap::OnIt, .isLast = true}});
    }
    GrandPrixTutors tutors{"grand_prix_2"};
    SceneSingleton<MainMenuController> lobby;
};

/// What the first won evening has brought.
class GrandPrixTutorial3 : public LobbyStep {
    bool IsWanted() const override {
        // There may be no active tournament, so the board is tested before its status is read and
        // before it is dereferenced for the qualification. A race that is over no longer gets this
        // lesson, because its status has to be Progress.
        const auto board = tutors.race.ActiveTournament();
        return tutors.IsOpen() && tutors.Level() > 0 && board && board->status == TournamentStatus::Progress &&
               TournamentDataUtils::GetIsQualified(*board);
    }
    Task<> Show() override {
        return tutors.Teach({{.says = "TournamentGrandPriz/GrandPriz2Tutor/Points/Hostess/1",
                              .at = {"GrandPrixPresents"},
                              .who = TalkerPortrait::Elizabeth,
                              .tap = LessonTap::Anywhere},
                             {.says = "TournamentGrandPriz/GrandPriz2Tutor/Points/Hostess/2",
                              .at = {"GrandPrixTable"},
                              .who = TalkerPortrait::Elizabeth,
                              .tap = LessonTap::Anywhere}});
    }
    GrandPrixTutors tutors{"grand_prix_first_level_exit_tutorial"};
};

/// In the window before a level: its goal are points.
class GrandPrixTutorial4 : public PlayWindowExternalTutorialBase {
public:
    // Nothing of this component is set from a layout: its only member is built with a fixed id.
    void Describe(Fields&) override {}

private:
    // The window before the very first level stays without this lesson, as Level() is still 0
    // there. The window may be built anew each time, but the mark in the save is shared, so a new
    // instance knows that the lesson was given.
    bool CheckCanBeShowed() override { return tutors.IsOpen() && tutors.Level() > 0; }
    Task<> Play() override {
        return tutors.Teach({{.says = "TournamentGrandPriz/GrandPrizTutor/Conditions/Hostess/4",
                              .at = {"objectivesWidget"},
                              .who = TalkerPortrait::Elizabeth,
                              .tap = LessonTap::Anywhere,
                              .window = windowType<PlayWindow>}});
    }
    GrandPrixTutors tutors{"grand_prix_4"};
};

// The two lobby steps are bound in the container, while the lesson of the play window is a
// component and is registered by its type. A new lesson has to be entered in the list that fits
// its kind, or it will not be found.
const Installer grandPrixTutorials("GrandPrixTutorials", [](Container& c) {
    LobbySteps<GrandPrixTutorial2, GrandPrixTutorial3>::Bind(c);
    ComponentTypes::Add<GrandPrixTutorial4>();
});

}
}
