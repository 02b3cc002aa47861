/*
 * Turns the tour JSON in a hotel's balance into a road of stops and answers the pass's questions
 * about it. Marks are indexes: those below MarksCount() come from the road, later ones are
 * computed from the repeated chapter by Find, on which nearly everything here rests. Which
 * presents were taken is kept in the player's save by reward id, while what was already shown to
 * him lies in the device's persistent data. Score comes from the progress of the branch, so won
 * levels are not stored here.
 */
#include "hotels/tour/HotelTour.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "hotels/tour/HotelTourFacade.h"
#include "messages/HotelTourData.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

static constexpr int MostLevels = 10'000;   // a damaged save has no endless road

// The branch is kept as a view, so its text has to outlive the tour.
HotelTour::HotelTour(HotelTourFacade& tours, std::string_view branch, LocationInfoRef hotel)
    : tours(tours), branch(branch), hotel(std::move(hotel)) {
    Reload();
}

void HotelTour::Reload() {
    // The stops in road and repeated point into the reward lists of info. Whenever info is
    // replaced, both have to be built again before anybody uses them.
    info = {};
    try {
        const std::string& text = hotel->Balance().HotelTourInfo.text;
        if (text != "null") FromJson(text, info);
    } catch (const std::exception& error) {
        Log::Error("The tour of {0} makes no sense: {1}", Hotel(), error.what());
        // A parse that fails midway can leave some fields filled, so everything is dropped and the
        // hotel counts as having no tour.
        info = {};
    }
    road = StopsOf(info.hotelTourRewards);
    repeated = StopsOf(info.cycleHotelTourRewards);
    OnPassChanged();
}

std::optional<CashData> HotelTour::UpgradePrice(std::string_view priceId) const {
    const auto* found = FindBy(info.prices, priceId, &CashData::CashId);
    return found ? std::optional(*found) : std::nullopt;
}

CashData HotelTour::InPlaceOf(const CashData& reward) const {
    const auto* other = FindBy(info.additionalRewards, reward.CashId, &CashData::CashId);
    return other ? *other : reward;
}

/// A second present of a row at the same level stands behind the first.
std::vector<HotelTour::Stop> HotelTour::StopsOf(const std::vector<HotelTourReward>& rewards) {
    std::vector<Stop> stops;
    for (const HotelTourReward& each : rewards) {
        const HotelTourReward* Stop::*row = each.rewardType == FreeOrPaidRewardType::Free ? &Stop::free : &Stop::paid;
        // A new stop begins when the level changes or this row is already filled. Free 5, paid 5,
        // free 5 gives two stops at level 5: the first with both presents, the second with a free
        // one.
        if (stops.empty() || stops.back().level != each.level || stops.back().*row)
            stops.push_back({.chapter = each.chapter, .chapterLevel = each.chapterLevel, .level = each.level});
        stops.back().*row = &each;
    }
    return stops;
}

HotelTour::Stop HotelTour::Find(int mark) const {
    if (mark >= 0 && mark < MarksCount()) return road[std::size_t(mark)];
    if (mark < 0 || repeated.empty()) return {};
    // With 10 road marks and 3 repeated stops, mark 17 has index 7, so round 2 and stop 1. If the
    // last repeated stop has chapterLevel 30, two rounds add 60 to the level and 2 to the chapter.
    const int index = mark - MarksCount(), count = int(repeated.size()), round = index / count;
    Stop stop = repeated[std::size_t(index % count)];
    stop.chapter += round;
    stop.level += round * repeated.back().chapterLevel;
    stop.isRepeated = true;
    return stop;
}

int HotelTour::FirstLevelOfChapter(int mark) const {
    const Stop stop = Find(mark);
    // A stop at level 25 with chapterLevel 5 belongs to a chapter that starts from level 20.
    return stop.level - stop.chapterLevel;
}

int HotelTour::LastFreeMark() const {
    int last = MarksCount() - 1;
    while (last >= 0 && !road[std::size_t(last)].free) --last;
    return last;
}

// Repeated presents do not count here. A road without free presents is over from the start.
bool HotelTour::IsOver() const { return LastFreeMark() < 0 || IsTaken(LastFreeMark(), PassLine::Free); }

int HotelTour::Score() const {
    return std::clamp(tours.progress[branch]->GetLocationLevel(hotel->Main.RegionIndex, hotel->Main.LocationIndex), 0, MostLevels);
}

bool HotelTour::HasTicket() const { return tours.HasTicketByLocationName(Hotel()); }

PassMark HotelTour::Mark(int index) const {
    const Stop stop = Find(index);
    // Level 0 is what Find returns for a mark that does not exist.
    if (stop.level == 0) return {};
    // For the first mark Find(-1) is empty, so its stretch starts from 0.
    PassMark mark{.from = Find(index - 1).level, .target = stop.level};
    const bool endsChapter = Find(index + 1).chapter != stop.chapter;
    for (auto [reward, shown] : {std::pair(stop.free, &mark.free), {stop.paid, &mark.paid}})
        if (reward) *shown = {reward->reward, endsChapter ? PassRewardType::Big : PassRewardType::Common};
    // The first mark, the last free one and all repeated ones never cost a film. Once the tour is
    // over the rest lose that price too, which is why claiming the last free present can make
    // others ready.
    mark.free.byAd = index > 0 && index < LastFreeMark() && tours.AreAdsOffered(*this) && !IsOver();
    return mark;
}

bool HotelTour::IsTaken(int index, PassLine line) const {
    const Stop stop = Find(index);
    const auto* taken = tours.Saved().receivedRewards.Find(Hotel());
    // A mark without a present in this line is never taken, and neither is one with no entry in
    // the save.
    const bool* state = taken && stop[line] ? taken->ReceivedRewardStates.Find(IdOf(stop, line)) : nullptr;
    return state && *state;
}

void HotelTour::SetTaken(int index, PassLine line) {
    // IdOf dereferences the present, so the mark must have one in this line.
    tours.Saved().receivedRewards.OrNew(Hotel()).ReceivedRewardStates.Set(IdOf(Find(index), line), true);
}

/// Those that come again are told apart by their chapters.
std::string HotelTour::IdOf(const Stop& stop, PassLine line) {
    HotelTourReward reward = *stop[line];
    if (!stop.isRepeated) return reward.IdReward();
    reward.chapter = stop.chapter, reward.level = stop.level;
    // The copied idReward is the same in every round, so it is cleared to have the id follow from
    // the new chapter and level.
    reward.idReward.clear();
    return reward.IdReward();
}

void HotelTour::Skip(int level, PassLine line, int fromMark) {
    for (int index = fromMark; Mark(index).target <= level; ++index)
        if (Find(index)[line]) SetTaken(index, line);
}

WalletFlowMessage HotelTour::RewardSource(int index, PassLine line) const {
    const PassReward reward = Mark(index)[line];
    return {line == PassLine::Paid ? "tour_paid" : reward.byAd && !HasTicket() ? "tour_ads" : "tour_free", reward.reward.CashId};
}

/// Its coins are for the hotel where the player is now.
WalletTarget HotelTour::RewardTarget() const { return {tours.progress.CurrentProgress().Id(), true}; }

PassSeen HotelTour::Shown() const {
    const HotelTourPersistentData& data = tours.seen.Data();
    // hasTicketChanged means that the ticket is held but has not been shown yet. A hotel without
    // entries reads as level 0 with nothing to show about the ticket.
    return {data.lastLevel.Get(Hotel(), 0), HasTicket() && !data.hasTicketChanged.Get(Hotel(), false)};
}

void HotelTour::SetShown(PassSeen now) {
    // Data is written to the device only when something differs.
    if (now == Shown()) return;
    HotelTourPersistentData& data = tours.seen.Data();
    data.lastLevel[Hotel()] = now.score;
    data.hasTicketChanged[Hotel()] = HasTicket() && !now.hasTicket;
    tours.seen.SaveData();
}

}
