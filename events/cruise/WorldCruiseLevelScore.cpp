/*
 * Counts the quick orders of a level and pays them as score to the sea in which that level began.
 * Preparing a level clears the count, its start notes the cruise and the sea if it is eligible,
 * fast orders add raw points, and its end pays them. An empty eventId means that the level doesn't
 * count.
 */
#include "events/cruise/WorldCruiseLevelScore.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "level/orders/IOrder.h"
#include "level/people/Guest.h"
#include "meta/levels/LevelInPlay.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

WorldCruiseLevelScore::WorldCruiseLevelScore() {
    Listen<Level_Prepare, &WorldCruiseLevelScore::OnLevelPrepare>();
    Listen<Level_Started, &WorldCruiseLevelScore::OnLevelStarted>();
    Listen<&WorldCruiseLevelScore::OnOrderFinished>();
    Listen<&WorldCruiseLevelScore::OnLevelEnd>(level.OnEnd);
}

/// The ship may have come to the next sea since the level began.
bool WorldCruiseLevelScore::IsSailing() const { return cruise.EventId() == eventId && cruise.ActiveBlockNumber() == block; }

// The cruise must be active before its sea is asked for, so the order of these conditions matters.
bool WorldCruiseLevelScore::CountsNext() const {
    return cruise.IsActive() && !cruise.IsTimeOver() && level.IsNextIn(Hotels::NewestOfItsLine) && !cruise.ActiveBlock().IsFull();
}

// During a level the sea noted at its start decides, so one that began uncounted stays so until
// the next start.
bool WorldCruiseLevelScore::IsActive() const {
    if (level.IsPlaying()) return !eventId.empty() && !cruise.BlockOf(eventId, block).IsFull();
    return CountsNext();
}

int WorldCruiseLevelScore::Points() const { return level.IsSuperHard() ? SuperHardLevelController::MultiplyLevelReward(points) : points; }

int WorldCruiseLevelScore::MostPoints() const {
    const LevelInfo* next = superHard.FindCurrentLevelInfo();
    return next ? next->ApproximateMaxLikes() * (superHard.IsSuperHardLevelInfo(next) ? 2 : 1) : 0;
}

// Points outlive the end of their level until here, which lets the windows after it still show
// them.
void WorldCruiseLevelScore::OnLevelPrepare() {
    eventId.clear();
    points = 0;
}

void WorldCruiseLevelScore::OnLevelStarted() {
    if (CountsNext()) eventId = cruise.EventId(), block = cruise.ActiveBlockNumber();
}

// Once the ship has moved on or the sea is full, no more points come, but those already counted
// are still paid to the noted sea.
void WorldCruiseLevelScore::OnOrderFinished(const Order_Finished& event) {
    if (!level.IsPlaying() || !event.Order || event.Order->Speed() != Order_Speed::FAST || !IsActive() || !IsSailing()) return;
    ++points;
    if (event.Order->Guest()) OnPoint(event.Order->Guest()->bubblePin);
}

// The raw count is halved, rounding down, before Points() applies the super-hard factor: 7 quick
// orders in a lost level leave 3, and a single one leaves 0, which pays and reports nothing.
void WorldCruiseLevelScore::OnLevelEnd(bool isWon) {
    if (eventId.empty()) return;
    if (!isWon) points /= 2;
    if (points == 0) return;
    WorldCruiseBlock& sea = cruise.BlockOf(eventId, block);
    sea.AddScore(Points());
    analytics.SendEvent("currency_flow", {{"amount", Points()},
                                          {"type", "world_cruise_points"},
                                          {"source", isWon ? "win" : "lose"},
                                          {"sub_source", std::to_string(cruise.ActiveBlockNumber())},
                                          {"balance", sea.Score() - sea.Shown().score}});
}

}
