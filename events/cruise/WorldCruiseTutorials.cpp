/*
 * Plays two lessons over the cruise's lobby window: a first walk that ends in a level, and a later
 * one about tickets. For each, IsDue answers from a saved flag and the cruise's state, and Play
 * runs the steps one after another as a coroutine. The flag is set near the end of Play, so a
 * lesson that is broken off can come again and starts from its first step.
 */
#include "events/cruise/WorldCruiseTutorials.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "events/cruise/WorldCruiseLobbyWindow.h"
#include "events/cruise/WorldCruiseWindows.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/PassRoadView.h"
#include "state/tutorials/TutorialLimiterController.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer worldCruiseTutorialsInstaller("WorldCruiseTutorialsInstaller", [](Container& c) {
    c.Single<WorldCruiseStartingTutorial>();
    c.Single<WorldCruiseFirstProgressTutorial>();
});

static LessonStep Bellboy(std::string says, std::vector<LessonPlace> at, LessonTap tap = LessonTap::Anywhere) {
    return {.says = std::move(says), .at = std::move(at), .who = TalkerPortrait::Rez, .stands = TalkerAnchor::BottomRight, .tap = tap};
}

bool WorldCruiseStartingTutorial::IsDue() const {
    return !cruise.IsTimeOver() && !cruise.GetGlobalScenarioState(WorldCruiseFacade::StartingTutorial);
}

Task<> WorldCruiseStartingTutorial::Play(Ref<WorldCruiseLobbyWindow> deck) {
    Lesson lesson(WorldCruiseFacade::StartingTutorial);
    windows.ShowWindow<WorldCruiseMainWindow>("world_cruise_tutor");
    LessonStep welcome = Bellboy("Tutorials/WorldCruise/Tutor/Bellboy/Step_1", {});
    welcome.window = windowType<WorldCruiseMainWindow>;
    // A step that answers false ends the lesson here with the flag still unset.
    if (!co_await lesson.Step(welcome)) co_return;
    if (!co_await lesson.Step(Bellboy("Tutorials/WorldCruise/Tutor/Bellboy/Step_2", {"CloseButton"}, LessonTap::PressesIt))) co_return;
    windows.HideAllWindows();
    // The next step points at things in the lobby, so the windows have to be gone first; the deck
    // may have closed during the wait and is asked again.
    co_await Until([this] { return windows.IsFree(); });
    if (!deck || !deck->IsActive()) co_return;
    std::vector<LessonPlace> buoyAndPlay = {deck->Road().MarkAt(cruise.ActiveBlock().ReachedMarks()).node};
    if (lobby) buoyAndPlay.push_back(lobby->PlayButtonWidget()->node->FindNode("playButton"));
    LessonStep play = Bellboy("Tutorials/WorldCruise/Tutor/Bellboy/Step_3", std::move(buoyAndPlay));
    play.stands = TalkerAnchor::Right;
    if (!co_await lesson.Step(std::move(play))) co_return;
    // Saved before the level starts, because leaving the lobby must not bring the lesson back.
    cruise.SetGlobalScenario(WorldCruiseFacade::StartingTutorial, true);
    lesson.End();
    if (starter) starter->StartFromMenu();
}

bool WorldCruiseFirstProgressTutorial::IsDue() const {
    // The count is of free rewards received in the active sea, so it takes one there to make this
    // due.
    return !cruise.GetGlobalScenarioState(WorldCruiseFacade::FirstProgressTutorial) && cruise.ActiveBlock().ReceivedFreeCount() > 0;
}

Task<> WorldCruiseFirstProgressTutorial::Play(Ref<WorldCruiseLobbyWindow> deck) {
    const bool isShort = co_await limiter.GetTutorialState(TutorialId::WorldCruiseFirstProgressTutorial) == TutorialState::ShortTutorial;
    const PassRewardView* golden = deck ? deck->Road().RewardAt(0, PassLine::Paid) : nullptr;
    // With the short form, or without a golden reward at the first mark to point at, the steps are
    // passed over and the lesson still counts as done below.
    if (!isShort && golden) {
        Lesson lesson(WorldCruiseFacade::FirstProgressTutorial);
        if (!co_await lesson.Step(Bellboy("Tutorials/WorldCruise/SuperPrizeTutor/Bellboy/Step_1", {golden->node}))) co_return;
        windows.ShowWindow<WorldCruiseMainWindow>("world_cruise_tutor");
        LessonStep ticket{.says = "Tutorials/WorldCruise/SuperPrizeTutor/Hostess/Step_2",
                          .at = {"purchaseTicketButton"},
                          .tap = LessonTap::Anywhere,
                          .window = windowType<WorldCruiseMainWindow>};
        // Whoever has the ticket already goes straight to the last step, since the first test
        // keeps this one from being played.
        if (!cruise.ActiveBlock().HasTicket() && !co_await lesson.Step(ticket)) co_return;
        if (!co_await lesson.Step({.says = "Tutorials/WorldCruise/SuperPrizeTutor/Hostess/Step_3",
                                   .at = {"premium"},
                                   .tap = LessonTap::Anywhere,
                                   .window = windowType<WorldCruiseMainWindow>}))
            co_return;
        lesson.End();
    }
    cruise.SetGlobalScenario(WorldCruiseFacade::FirstProgressTutorial, true);
    limiter.SetTutorialCompleted(TutorialId::WorldCruiseFirstProgressTutorial);
}

}
