#include "events/track/TrackEventActivities.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "messages/FloretData.h"
#include "meta/rewards/GivingOutAwardsController.h"

namespace velmora {

bool SoonEndReminder::NeedShowWindow() const {
    if (wasShown || !event.WindowShowed() || event.WindowShowedThisSession() || event.IsTimeOver()) return false;
    const SoonEndActivityConfig& rules = event.Tracks().soonEndActivityConfig;
    const DateTime now = time.DateTimeNowUtc();
    if (now - event.StartDateTimeUtc() < rules.FirstShowDelay()) return false;
    const auto& saved = event.Saved().windows.OrNew();
    return saved.soonEndLastEventId != event.EventId() || now - DateTime(saved.soonEndLastShowTicks) >= rules.ShowCooldown();
}

void SoonEndReminder::HandleWindowShown() {
    auto& saved = event.Saved().windows.OrNew();
    saved.soonEndLastEventId = event.EventId();
    saved.soonEndLastShowTicks = time.DateTimeNowUtc().Ticks();
    wasShown = true;
    StateChangedEvent::Fire();
}

/// Up to the first mark that is not reached.
std::vector<int> GiveTrackRewardsActivity::Waiting() const {
    std::vector<int> marks;
    for (int mark = 0; event.IsActive() && mark < int(event.Marks().size()) && event.IsReached(mark); ++mark)
        if (event.IsAvailableToReceive(mark)) marks.push_back(mark);
    return marks;
}

FocusActivity GiveTrackRewardsActivity::TryGetActivity() {
    if (event.DisabledEventRewards().IsEmpty() && Waiting().empty()) return {};
    return [this] { return Show(); };
}

Task<> GiveTrackRewardsActivity::Show() {
    const std::string name(event.FeatureName());
    const std::vector<int> marks = Waiting();
    CashData sum = event.DisabledEventRewards();
    for (int mark : marks) sum.Add(event.Marks()[mark].reward);
    if (sum.IsEmpty()) co_return;
    sum.CashId = ToLower(name) + "_not_received";
    TrackEvent& giver = event;
    co_await awards.GivingOutAwardAsync({.CashData = sum,
                                         .TitleLocalizeKey = name + "/Reward/Title",
                                         .OkButtonLocalizeKey = name + "/Reward/ClaimButton",
                                         .AnalyticsSource = ToLower(name) + "_disabled_rewards"},
                                        [&giver, marks, id = event.EventId()] {
                                            if (!giver.DisabledEventRewards().IsEmpty()) giver.ApplyDisabledEventRewards();
                                            for (int mark : marks)
                                                if (giver.EventId() == id) giver.Receive(mark);
                                        });
}

}
