/*
 * Ties the cake's settings and saved records to the common streak event, which asks through the
 * overrides for the track, the marks and the rewards. Settings are found by the setting id of the
 * current event, and saved progress by the event id. Positions in the track match positions in the
 * configured milestones, and the bonus lookup relies on that. While an ad reward is paid out,
 * markByAd names the tier in hand, and RewardOf and RewardSource answer differently for it.
 */
#include "events/cake/WinStreakCakeFacade.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "messages/PlayerState.h"
#include "messages/WinStreakCakeData.h"
#include "messages/WinStreakCakeEventData.h"
#include "meta/track/EventRecords.h"
#include "shop/ads/AdsController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<WinStreakCakeDataSet> cakes("WinStreakCakeSettings");
static const SettingsEntry<WinStreakCakeScheduleSet> schedule("WinStreakCakeScheduleSettings");
static const OwedRewards owed("WinStreakCake", &OwedBy<WinStreakCakeFacade>);

WinStreakCakeFacade::WinStreakCakeFacade(ApplicationConfig<WinStreakCakeDataSet>& cakes)
    : StreakEvent("WinStreakCake", LiveopsConfig<WinStreakCakeScheduleSet>()), cakes(cakes.DataSet()) {}

// What is saved

WinStreakCakeData& WinStreakCakeFacade::Saved() const { return stateProvider.State().winStreakCakeData.OrNew(); }
// Null when the event has no record yet. Record, below, gives a reference in every case, so
// whoever must not create one has to look here first.
WinStreakCakeEventData* WinStreakCakeFacade::SavedEvent() const { return FindEventRecord(Saved().eventsData, EventId()); }

static WinStreakCakeEventData& Record(const WinStreakCakeFacade& cake, const std::string& eventId) {
    return EventRecord(cake.Saved().eventsData, eventId, 2);
}

EventSchedulerProfile WinStreakCakeFacade::SavedScheduler(state::PlayerState&) const {
    return {Saved().eventId, Saved().timeOverNotified, Saved().eventCanBeFinished};
}

EventMarks WinStreakCakeFacade::SavedMarks(const std::string& eventId) const {
    return {Record(*this, eventId).startNotified, LiveEvent::SavedMarks(eventId).timeOverNotified};
}

std::optional<TrackRecord> WinStreakCakeFacade::SavedTrack(const std::string& eventId, bool orNew) const {
    if (!orNew && !FindEventRecord(Saved().eventsData, eventId)) return {};
    WinStreakCakeEventData& record = Record(*this, eventId);
    // The last field points into the saved record, so the result must not be kept longer than that
    // record.
    return TrackRecord{record.totalScore, record.receivedMilestoneRewards, &record.finalRewardReceived};
}

bool WinStreakCakeFacade::IsAnnounced(const std::string& eventId) const {
    const WinStreakCakeEventData* record = FindEventRecord(Saved().eventsData, eventId);
    return record && record->announceShown;
}

void WinStreakCakeFacade::SetAnnounced(const std::string& eventId) { Record(*this, eventId).announceShown = true; }

// Clears the records of events and leaves the flags beside them alone here, such as the one for
// the first lesson.
void WinStreakCakeFacade::ForgetEvents() {
    Saved().eventsData.clear();
    StreakEvent::ForgetEvents();
}

// The tiers

static const WinStreakCakeEventConfigData* Find(const WinStreakCakeDataSet& cakes, const LiveopsConfigData* event) {
    return FindBy(cakes.eventDataList, event ? event->settingId : "", &WinStreakCakeEventConfigData::settingId);
}

// Null when there is no current event or its setting is not listed; callers here test for it.
const WinStreakCakeEventConfigData* WinStreakCakeFacade::Settings() const { return Find(cakes, CurrentEventConfig()); }

std::vector<TrackMark> WinStreakCakeFacade::ChooseTrack(const LiveopsConfigData& event) {
    std::vector<TrackMark> marks;
    if (const WinStreakCakeEventConfigData* cake = Find(cakes, &event))
        for (const WinStreakCakeMilestoneConfigData& tier : cake->milestones) marks.push_back({tier.targetPoints, tier.reward, tier.index});
    return marks;
}

// Each tier adds at most 1, however many points it spans. With targets 10 and 30, 15 points give 1
// for the first and (15 - 10) / 20 = 0.25 for the second, so 1.25. The clamp stops full tiers at 1
// and later ones at 0. Targets must rise strictly, or the divisor would be 0.
float WinStreakCakeFacade::Height(float points) const {
    float height = 0, from = 0;
    for (const TrackMark& tier : Marks()) {
        height += std::clamp((points - from) / (float(tier.target) - from), 0.f, 1.f);
        from = float(tier.target);
    }
    return height;
}

// Levels

bool WinStreakCakeFacade::IsAvailableCurrentRegion() const { return played.IsNextIn(CountedHotels()); }

int WinStreakCakeFacade::Worth(const LevelInfo& level, std::string_view branch) const {
    const WinStreakCakeEventConfigData* cake = Settings();
    const int number = level.GetLevelId().level;
    if (!cake) return 0;
    // The first fitting row wins, with both bounds included. A level that is hard and super-hard
    // at once is multiplied once: 5 points with a multiplier of 2 give 10.
    for (const WinStreakCakePointConfigData& row : cake->pointSettings)
        if (row.branchId == branch && row.minLevel <= number && number <= row.maxLevel)
            return row.points * (level.IsHard || superHard.IsSuperHardLevelInfo(&level) ? row.hardLevelBonusPointMultiplier : 1);
    return 0;
}

int WinStreakCakeFacade::Floor() const {
    int floor = 0;
    // Since targets rise, the last one that fits is the highest reached. With targets 10 and 30, a
    // score of 25 gives 10, a score of 30 gives 30, and a score of 9 leaves 0.
    for (const TrackMark& tier : Marks())
        if (tier.target <= Score()) floor = tier.target;
    return floor;
}

// Presents

const CashData& WinStreakCakeFacade::BonusOf(int mark) const {
    // Static, because a reference to it is returned when there is no cake or the position is out
    // of range.
    static const CashData none;
    const WinStreakCakeEventConfigData* cake = Settings();
    return cake && mark >= 0 && mark < int(cake->milestones.size()) ? cake->milestones[mark].bonusAdsReward : none;
}

CashData WinStreakCakeFacade::RewardOf(int mark) const {
    return mark == markByAd ? StreakEvent::RewardOf(mark) + BonusOf(mark) : StreakEvent::RewardOf(mark);
}

WalletFlowMessage WinStreakCakeFacade::RewardSource(int mark) const {
    // For milestone 3 the source reads "3", or "3_ads" when it is paid for an ad.
    return {"winstreak_cake", Format(mark == markByAd ? "{0}_ads" : "{0}", Marks()[mark].milestone)};
}

CashData WinStreakCakeFacade::AvailableBonus() const {
    CashData sum;
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (IsAvailableToReceive(mark)) sum.Add(BonusOf(mark));
    return sum;
}

/// Meanwhile the cake may have been eaten up.
Task<bool> WinStreakCakeFacade::TryReceiveAdsRewardAsync() {
    const std::string id = EventId();
    if (!HasAvailableRewards() || !co_await ads.Watch(AdTypes::WinStreakCakeRewardsByAds)) co_return false;
    // The wait for the ad may outlast the event, so the id saved before it is compared and the
    // presents are looked for again.
    if (EventId() != id || !HasAvailableRewards()) co_return false;
    // Resets the mark on leaving the scope, or later rewards for that tier would still include the
    // bonus. No position equals -1.
    AtEnd isPaid([this] { markByAd = -1; });
    // The mark is set before Receive, so that RewardOf and RewardSource already see it while
    // paying.
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (IsAvailableToReceive(markByAd = mark)) Receive(mark);
    co_return true;
}

void WinStreakCakeFacade::DebugGoTo(int mark) {
    WinStreakCakeEventData* saved = SavedEvent();
    if (!saved) return;
    // Compares tier numbers, not positions. Going to tier 2 with 1, 2 and 3 taken leaves 1 taken,
    // and tier 2 can wait as a present again.
    std::erase_if(saved->receivedMilestoneRewards, [&](int taken) { return taken >= Marks()[mark].milestone; });
    saved->totalScore = Marks()[mark].target;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

std::vector<ItemVisualData> WinStreakCakeFacade::SortRewardByPriority(std::vector<ItemVisualData> items) const {
    const WinStreakCakeEventConfigData* cake = Settings();
    if (!cake) return items;
    const std::vector<std::string>& first = cake->rewardPrioritySettings;
    // The sort key is the item's place in the priority list. An unlisted item gets the list's
    // length and so comes after the listed ones, and the stable sort keeps equals in their old
    // order: with priorities A, B the items X, B, Y, A become A, B, X, Y.
    std::ranges::stable_sort(items, {},
                             [&](const ItemVisualData& item) { return std::ranges::find(first, item.ItemName) - first.begin(); });
    return items;
}

}
