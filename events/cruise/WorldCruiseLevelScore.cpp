#include "events/cruise/WorldCruiseLevelScore.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "level/orders/IOrder.h"
#include "level/people/Guest.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

WorldCruiseLevelScore::WorldCruiseLevelScore() {
    Listen<Level_Prepare, &WorldCruiseLevelScore::OnLevelPrepare>();
    Listen<&WorldCruiseLevelScore::OnLevelStarted>();
    Listen<&WorldCruiseLevelScore::OnOrderFinished>();
    Listen<&WorldCruiseLevelScore::OnLevelEnd>();
}

/// The ship may have come to the next sea since the level began.
bool WorldCruiseLevelScore::IsSailing() const { return cruise.EventId() == eventId && cruise.ActiveBlockNumber() == block; }

bool WorldCruiseLevelScore::IsActive() const {
    if (isPlaying) return !eventId.empty() && !cruise.BlockOf(eventId, block).IsFull();
    return cruise.IsActive() && !cruise.IsTimeOver() && progress.CurrentProgress().IsOnLastLocation() && !cruise.ActiveBlock().IsFull();
}

int WorldCruiseLevelScore::Points() const { return points * factor; }

int WorldCruiseLevelScore::MostPoints() const {
    const LevelInfo* next = superHard.FindCurrentLevelInfo();
    return next ? next->ApproximateMaxLikes() * (superHard.IsSuperHardLevelInfo(next) ? 2 : 1) : 0;
}

void WorldCruiseLevelScore::OnLevelPrepare() {
    eventId.clear();
    points = 0;
    factor = 1;
}

void WorldCruiseLevelScore::OnLevelStarted(const Level_Started& level) {
    isPlaying = false;
    if (IsActive()) eventId = cruise.EventId(), block = cruise.ActiveBlockNumber();
    isPlaying = true;
    if (level.LevelInfo && superHard.IsSuperHardLevelInfo(&*level.LevelInfo)) factor = int(SuperHardLevelController::LevelRewardsMultiplier);
}

void WorldCruiseLevelScore::OnOrderFinished(const Order_Finished& event) {
    if (!isPlaying || !event.Order || event.Order->Speed() != Order_Speed::FAST || !IsActive() || !IsSailing()) return;
    ++points;
    if (event.Order->Guest()) OnPoint(event.Order->Guest()->bubblePin);
}

void WorldCruiseLevelScore::OnLevelEnd(const Level_End& level) {
    if (!std::exchange(isPlaying, false) || eventId.empty()) return;
    if (!level.Win) points /= 2;
    if (points == 0) return;
    WorldCruiseBlock& sea = cruise.BlockOf(eventId, block);
    sea.AddScore(Points());
    analytics.SendEvent("currency_flow", {{"amount", Points()},
                                          {"type", "world_cruise_points"},
                                          {"source", level.Win ? "win" : "lose"},
                                          {"sub_source", std::to_string(cruise.ActiveBlockNumber())},
                                          {"balance", sea.Score() - sea.Shown().score}});
}

}
