/*
 * Offers the lobby's windows for a track event: the announcement, a later reminder and the handing
 * out of untaken rewards. TryGetActivity returns an empty activity until the optional features are
 * ready and IsWanted agrees; otherwise it returns a function that runs Show. The announcement and
 * the reminder save that they were shown before their window opens, so IsWanted turns false at
 * once.
 */
#include "events/track/TrackEventActivities.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "messages/FloretData.h"
#include "meta/rewards/GivingOutAwardsController.h"

namespace velmora {

FocusActivity TrackEventActivity::TryGetActivity() {
    if (!optionalFeatures.AreReady() || !IsWanted()) return {};
    // The function holds this, so the activity must outlive it.
    return [this] { return Show(); };
}

Task<> AnnounceWindowActivity::Show() {
    Event().HandleAnnounceShown();
    co_await ShowWindow();
}

bool SoonEndWindowActivity::IsWanted() {
    TrackEvent& event = Event();
    if (windowShowed || windows.IsBusy() || !event.WindowShowed() || event.WindowShowedThisSession() || event.IsTimeOver()) return false;
    const SoonEndActivityConfig& rules = event.Tracks().soonEndActivityConfig;
    const DateTime now = time.DateTimeNowUtc();
    if (now - event.StartDateTimeUtc() < rules.FirstShowDelay()) return false;
    const auto& saved = event.Saved().windows.OrNew();
    // A new occurrence needs no cooldown; for the same one it must have passed since the last
    // saved showing.
    return saved.soonEndLastEventId != event.EventId() || now - DateTime(saved.soonEndLastShowTicks) >= rules.ShowCooldown();
}

Task<> SoonEndWindowActivity::Show() {
    auto& saved = Event().Saved().windows.OrNew();
    saved.soonEndLastEventId = Event().EventId();
    saved.soonEndLastShowTicks = time.DateTimeNowUtc().Ticks();
    windowShowed = true;
    StateChangedEvent::Fire();
    co_await ShowWindow();
}

/// Up to the first mark that is not reached.
std::vector<int> GiveTrackRewardsActivity::WaitingMarks() const {
    const TrackEvent& event = Event();
    std::vector<int> marks;
    for (int mark = 0; event.IsActive() && mark < int(event.Marks().size()) && event.IsReached(mark); ++mark)
        if (event.IsAvailableToReceive(mark)) marks.push_back(mark);
    return marks;
}

Task<> GiveTrackRewardsActivity::Show() {
    TrackEvent& event = Event();
    const std::string name(event.FeatureName());
    const std::vector<int> marks = WaitingMarks();
    CashData sum = event.DisabledEventRewards();
    for (int mark : marks) sum.Add(event.Marks()[mark].reward);
    if (sum.IsEmpty()) co_return;
    sum.CashId = ToLower(name) + "_not_received";
    co_await awards->GivingOutAwardAsync({.CashData = sum,
                                         .TitleLocalizeKey = name + "/Reward/Title",
                                         .OkButtonLocalizeKey = name + "/Reward/ClaimButton",
                                         .AnalyticsSource = ToLower(name) + "_disabled_rewards"},
                                        [&event, marks, id = event.EventId()] {
                                            // The debt and the marks are paid separately and
                                            // checked again, since either may have changed by the
                                            // time this callback runs. The debt is paid whichever
                                            // occurrence is current; marks are indices into one
                                            // occurrence's track, so they are taken only if that
                                            // occurrence is still the current one.
                                            if (!event.DisabledEventRewards().IsEmpty()) event.ApplyDisabledEventRewards();
                                            for (int mark : marks)
                                                if (event.EventId() == id && event.IsAvailableToReceive(mark)) event.Receive(mark);
                                        });
}

}
