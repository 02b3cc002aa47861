/*
 * Two steps of the lobby lead the player to the hotel quests. The first opens the board and notes
 * at once that it was shown; the second waits until the board can be used and explains it, at
 * length or in short. Both take their conditions from the controller and keep what was seen in its
 * saved data, so a step that has done its work is no longer wanted for the same reason.
 */
#include "events/hotelquests/HotelQuestActivities.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "events/hotelquests/HotelQuestEventWindow.h"
#include "messages/HotelQuestData.h"
#include "meta/lessons/Lesson.h"

namespace velmora {

// The board

bool HotelQuestLobbyActivity::IsWanted() const {
    return quests.IsEnabled() && (quests.HasUnclaimedLastReward() || quests.CanOfferSecondChance() || !quests.Saved().wasFirstWindowShow);
}

Task<> HotelQuestLobbyActivity::Show() {
    // Saved before the window opens, so that closing the game on the board doesn't bring the first
    // showing back.
    quests.Saved().wasFirstWindowShow = true;
    StateChangedEvent::Fire();
    windows.ShowWindow<HotelQuestEventWindow>("lobby");
    co_await NextFrame();
}

// The tutorial

bool HotelQuestMainWindowTutor::IsFirst() const { return quests.Saved().openedHotelIds.empty() || quests.HasPassedDaysSinceLastVisit(); }

bool HotelQuestMainWindowTutor::IsWanted() const {
    return windows.CurrentWindow<HotelQuestEventWindow>() && quests.IsEnabled() && quests.IsCurrentQuestActiveByTime() &&
           (IsFirst() || !quests.Saved().openedHotelIds.Contains(quests.CurrentHotel()));
}

Task<> HotelQuestMainWindowTutor::Show() {
    const Ref<HotelQuestEventWindow> board = windows.CurrentWindow<HotelQuestEventWindow>();
    // The board may still be opening or locked. The wait also ends when it is gone, or it would
    // last for good.
    co_await Until([&] { return !board || !board->IsActive() || (board->IsShown() && !board->IsLocked()); });
    // Asked again, as time or the window may have changed during the wait.
    if (!board || !IsWanted()) co_return;
    // He stands where he covers nothing that he talks about.
    const auto step = [](int number, Ref<Node> at, TalkerAnchor stands) {
        return LessonStep{.says = Format("HotelQuests/HotelQuest/Tutorial/Step{0}", number),
                          .at = {at},
                          .stands = stands,
                          .tap = LessonTap::Anywhere,
                          .mayBeMissing = number == 4 || number == 5};   // there may be no task just now
    };
    const LessonStep track = step(3, board->MilestoneTrack(), TalkerAnchor::BottomRight),
                     task = step(4, board->FirstTaskSlot(QuestPoolType::Free), TalkerAnchor::BottomRight),
                     paidTask = step(5, board->FirstTaskSlot(QuestPoolType::Paid), TalkerAnchor::BottomLeft),
                     presents = step(6, board->MilestoneTrack(), TalkerAnchor::BottomRight);
    // Read once, so that the choice of lesson, greeting and steps agrees although the lesson waits
    // in between.
    const bool isFirst = IsFirst();
    Lesson lesson(isFirst ? "hotel_quest_main_window" : "hotel_quest_main_window_return");
    if (isFirst)
        for (const char* hello : {"HotelQuests/HotelQuest/Tutorial/Step1", "HotelQuests/HotelQuest/Tutorial/Step2"})
            co_await lesson.Step({.says = hello, .stands = TalkerAnchor::Center});
    const std::vector<LessonStep> all{track, task, paidTask, presents}, fewer{track, paidTask, presents};
    // A lesson that is broken off, or whose board was closed, saves nothing, so it is wanted
    // again.
    if (!co_await lesson.Play(isFirst ? all : fewer) || !board || !board->IsActive()) co_return;
    quests.UpdateLastVisitTime();
    auto& opened = quests.Saved().openedHotelIds;
    // After a long absence the hotel may be listed already; it is kept there once.
    if (!opened.Contains(quests.CurrentHotel())) opened.Add(quests.CurrentHotel());
    StateChangedEvent::Fire();
    lesson.End();
}

}
