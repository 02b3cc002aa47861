#include "events/hotelquests/HotelQuestActivities.h"
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/AtEnd.h"
#include "events/hotelquests/HotelQuestEventWindow.h"
#include "messages/HotelQuestData.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

void HotelQuestActivityBase::OnEnabledActivity() {
    Listen<&HotelQuestActivityBase::UpdateShowStateActivity>(quests.OnRefresh);
    Listen<&HotelQuestActivityBase::UpdateShowStateActivity>(quests.OnActivateSecondChangeAwait);
    Listen<&HotelQuestActivityBase::UpdateShowStateActivity>(quests.OnAddCurrentHotelQuestPoint);
    ActivityBase::OnEnabledActivity();
}

void HotelQuestActivityBase::OnDisabledActivity() {
    Ignore<&HotelQuestActivityBase::UpdateShowStateActivity>(quests.OnRefresh);
    Ignore<&HotelQuestActivityBase::UpdateShowStateActivity>(quests.OnActivateSecondChangeAwait);
    Ignore<&HotelQuestActivityBase::UpdateShowStateActivity>(quests.OnAddCurrentHotelQuestPoint);
    ActivityBase::OnDisabledActivity();
}

// The board

bool HotelQuestLobbyActivity::IsWanted() {
    return quests.IsEnabled() && (quests.HasUnclaimedLastReward() || quests.CanOfferSecondChance() || !quests.Saved().wasFirstWindowShow);
}

Task<> HotelQuestLobbyActivity::RunActivity() {
    quests.Saved().wasFirstWindowShow = true;
    StateChangedEvent::Fire();
    windows.ShowWindow<HotelQuestEventWindow>("lobby");
    co_await NextFrame();
}

// The tutorial

void HotelQuestMainWindowTutor::OnEnabledActivity() {
    Listen<Window_Show, &HotelQuestMainWindowTutor::OnWindowShow>();
    HotelQuestActivityBase::OnEnabledActivity();
}

void HotelQuestMainWindowTutor::OnDisabledActivity() {
    Ignore<Window_Show, &HotelQuestMainWindowTutor::OnWindowShow>();
    HotelQuestActivityBase::OnDisabledActivity();
}

bool HotelQuestMainWindowTutor::IsFirst() const { return quests.Saved().openedHotelIds.empty() || quests.HasPassedDaysSinceLastVisit(); }

bool HotelQuestMainWindowTutor::IsWanted() {
    return windows.CurrentWindow<HotelQuestEventWindow>() && quests.IsEnabled() && quests.IsCurrentQuestActiveByTime() &&
           (IsFirst() || !quests.Saved().openedHotelIds.Contains(quests.CurrentHotel()));
}

Task<> HotelQuestMainWindowTutor::RunActivity() {
    SceneSingleton<TutorScreen> tutor;
    Ref<HotelQuestEventWindow> board = windows.CurrentWindow<HotelQuestEventWindow>();
    if (!tutor || !board) co_return;
    co_await Until([&] { return !board || !board->IsActive() || (board->IsShown() && !board->IsLocked()); });
    if (!IsWanted()) co_return;
    if (IsFirst()) co_await Play(&*tutor, board, "hotel_quest_main_window", {1, 2, 3, 4, 5, 6});
    else co_await Play(&*tutor, board, "hotel_quest_main_window_return", {3, 5, 6});
}

/// The first two steps only speak, the others point at something.
Task<> HotelQuestMainWindowTutor::Play(Ref<TutorScreen> tutor, Ref<HotelQuestEventWindow> board, std::string id, std::vector<int> steps) {
    EventManager::Fire(TutorialStart{id});
    tutor->Lock(true);
    AtEnd unlocked([tutor] {
        if (tutor) tutor->Lock(false);
    });
    int number = 0;
    for (int step : steps) {
        Ref<Node> target;
        if (board && (step == 3 || step == 6)) target = board->MilestoneProgressBar();
        if (board && (step == 4 || step == 5)) target = board->FirstTaskSlot(step == 4 ? QuestPoolType::Free : QuestPoolType::Paid);
        if (step > 2 && !target) continue;
        EventManager::Fire(TutorialStep{id, ++number});
        // He stands where he covers nothing that he talks about.
        const TalkerAnchor place = !target ? TalkerAnchor::Center : step == 5 ? TalkerAnchor::BottomLeft : TalkerAnchor::BottomRight;
        TutorScreenArgs args{
            .TalkerDates = {{.Term = Format("HotelQuests/HotelQuest/Tutorial/Step{0}", step),
                             .Portrait = TalkerPortrait::Riruzo,
                             .Anchor = place,
                             .Direction = place == TalkerAnchor::BottomRight ? TalkerDirection::Left : TalkerDirection::Right,
                             .ShowTapToContinue = !target}},
            .Fade = true,
            .NoFingers = !target};
        if (target) args.Targets = {{target, step == 3 || step == 6 ? Size{} : Size{1.3f, 1.3f}}};
        tutor->Play(std::move(args));
        co_await Until([&] { return !tutor || !tutor->IsShown() || !board || !board->IsActive(); });
        if (!tutor) co_return;
        if (!board || !board->IsActive()) co_return tutor->HideTutor();
    }
    quests.UpdateLastVisitTime();
    auto& opened = quests.Saved().openedHotelIds;
    if (!opened.Contains(quests.CurrentHotel())) opened.Add(quests.CurrentHotel());
    StateChangedEvent::Fire();
    EventManager::Fire(TutorialEnd{id});
}

}
