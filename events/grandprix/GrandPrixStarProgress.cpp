/*
 * Keeps the star points of the race's house in step with the level reached and furnishes the house
 * to match the star. The saved points are written in SetPoints, which FollowProgress calls when a
 * hotel is ready and when a level is left. During a level, finished orders add to ofLevel, a
 * running count that is not saved and starts anew from the saved points at the next level. The
 * wallet controller at the end shows the saved points as an item that cannot be spent.
 */
#include "events/grandprix/GrandPrixStarProgress.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "level/orders/IOrder.h"
#include "level/people/Guest.h"
#include "level/upgrades/UpgradesController.h"
#include "messages/GrandPrixData.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

void GrandPrixProgressConfig::Describe(Fields& f) { f(FIELDS(starThresholds, upgrades, starPointsReward)); }

// Later code leans on these rules: PointsAt takes the first and last threshold unasked, and
// Furnish looks up upgrades by the star's index. Equal neighbours pass the check, falling ones do
// not.
void GrandPrixProgressConfig::Check() const {
    if (starThresholds.empty() || starThresholds[0] != 0 || !std::ranges::is_sorted(starThresholds) ||
        upgrades.size() != starThresholds.size())
        throw std::runtime_error("stars begin at 0 points, rise, and each has its upgrades");
}

const GrandPrixProgressConfig& GrandPrixProgressConfig::Get() {
    static const DataFile<GrandPrixProgressConfig> config("GrandPrixProgressConfig");
    return *config;
}

GrandPrixStarProgress::GrandPrixStarProgress() {
    Listen<HotelInitialized, &GrandPrixStarProgress::FollowProgress>();
    Listen<Level_Out, &GrandPrixStarProgress::FollowProgress>();
    Listen<Level_Prepare, &GrandPrixStarProgress::OnLevelPrepare>();
    Listen<&GrandPrixStarProgress::OnLevelEnd>();
    Listen<&GrandPrixStarProgress::OnOrderFinished>();
}

Milestones GrandPrixStarProgress::Milestones() const {
    // The type needs its namespace here, since inside the class the plain name means this method.
    return velmora::Milestones(GrandPrixProgressConfig::Get().starThresholds, race.Saved().corvelStarPoints);
}

void GrandPrixStarProgress::SetPoints(int points) {
    const velmora::Milestones before = Milestones();
    if (points == before.CurrentPoints) return;
    // Saving comes before the events and before Furnish, because both Furnish and the second look
    // at Milestones read the saved points.
    race.Saved().corvelStarPoints = points;
    StateChangedEvent::Fire();
    Log::Info("Changing Progress Points {0} -> {1}", before.CurrentPoints, points);
    EventManager::Fire(GrandPrixStarProgressPointsChanged{float(before.CurrentPoints), float(points), {"grandprix", "grandprix_points"}});
    const int star = Milestones().CurrentMilestone();
    if (star == before.CurrentMilestone()) return;
    // The house is furnished before the change of star is announced, so listeners find it in its
    // new state. This also runs when the star falls.
    Furnish();
    EventManager::Fire(GrandPrixStarProgressMilestoneChanged{before.CurrentMilestone(), star});
}

/// A chapter's levels share the way to the next star evenly.
int GrandPrixStarProgress::PointsAt(int level) const {
    const LocationInfoRef house = progress[hotel.branch.id]->CurrentLocation();
    const std::vector<int>& stars = GrandPrixProgressConfig::Get().starThresholds;
    if (!house) return 0;
    const LocationBalanceInfo& levels = house->Balance();
    const auto [chapter, number] = levels.FindChapter(level);
    // From the last star on there is no next one to share a way to, so the points stay at the last
    // threshold.
    if (chapter + 1 >= int(stars.size())) return stars.back();
    // With thresholds 0, 100 and 250, number 2 in a chapter 1 of five levels gives 100 + 150 * 2 /
    // 5 = 160. Multiplying before dividing matters, as 2 / 5 alone would be 0 in whole numbers.
    // The max guards against dividing by an empty chapter.
    return stars[chapter] + (stars[chapter + 1] - stars[chapter]) * number / std::max(1, levels.Chapters[chapter].LevelsCount());
}

void GrandPrixStarProgress::FollowProgress() {
    // The points are worked out anew from the level, not added up, so points set by hand last
    // until this runs again.
    if (hotel.IsInside()) SetPoints(PointsAt(progress[hotel.branch.id]->CurrentLevelId().level));
}

void GrandPrixStarProgress::OnLevelPrepare() {
    ofLevel = Milestones();
    if (hotel.IsInside()) Furnish();
}

void GrandPrixStarProgress::OnLevelEnd(const Level_End& level) {
    // What the orders of a lost level brought is taken back by returning to the saved points.
    // After a won one the count stays.
    if (!level.Win) ofLevel = Milestones();
}

/// Never beyond what the level will have brought when it is won.
void GrandPrixStarProgress::OnOrderFinished(const Order_Finished& event) {
    if (!hotel.IsInside() || ofLevel.MaximalMilestoneReached() || !event.Order || !event.Order->Guest()) return;
    const Ref<BehaviorTree> guest = event.Order->Guest()->LogicBehavior;
    // A guest brings points when his behavior tree holds this value and it is true; Has is asked
    // first, as not each tree need have it.
    if (!guest || !guest->Has("giveGrandPrixProgressPoints") || !guest->Value<bool>("giveGrandPrixProgressPoints")) return;
    int points = GrandPrixProgressConfig::Get().starPointsReward.GetReward(event.Order->Speed());
    if (boosters.IsBoosterActive(BoosterName::Corvel)) points *= 2;
    const int most = PointsAt(progress[hotel.branch.id]->CurrentLevelId().level + 1);
    // Doubling comes before the limit, so the booster fills the way faster but not further. With
    // 150 points, a limit of 160 and a reward of 8 doubled to 16, this order gives 10 and the next
    // one nothing.
    points = std::min(points, most - ofLevel.CurrentPoints);
    if (points < 1) return;
    // Listeners are told before the points are added, so they still find the old count in ofLevel.
    EventManager::Fire(GrandPrix_GuestGivesScorePoints{event.Order, float(points)});
    ofLevel.AddPoints(points);
}

/// A station stands there from the level on that it comes with, whatever the star says.
void GrandPrixStarProgress::Furnish() {
    if (!hotel.IsInside()) return;
    const int star = Milestones().CurrentMilestone(), level = progress[hotel.branch.id]->CurrentLevelId().level;
    for (const auto& [station, wanted] : GrandPrixProgressConfig::Get().upgrades.at(std::size_t(star))) {
        const std::optional<UpgradeShop::Item> item = shop.GetItem(station);
        // Steps down from the wanted tier to one open at this level: if 2 is locked and 1 is not,
        // it takes 1. With all of them locked it ends at -1. A station the shop has no item for
        // keeps the wanted tier.
        int tier = wanted;
        while (item && tier >= 0 && item->Data().Tiers.at(tier).IsLockedAt(level)) --tier;
        // Stations already at the right tier are left alone; others are set to it, downwards too.
        if (const UpgradeState* known = shop.GetUpgradeData(station); !known || known->tier != tier) upgrades.ForceUpgrade(station, tier);
    }
}

// In the wallet

StarPointsWalletController::StarPointsWalletController() {
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
}

bool StarPointsWalletController::CanAfford(const CashData& price, const WalletTarget&) {
    // A price that asks for star points can never be paid, however many there are. Prices without
    // them are no matter of this controller and pass.
    return price.GetItemAmount(ItemIds::CorvelStarPoints) == 0;
}

std::optional<int> StarPointsWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    if (itemId != ItemIds::CorvelStarPoints) return {};
    return stars.Milestones().CurrentPoints;
}

}
