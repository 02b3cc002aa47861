#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/objectives/LevelInfo.h"
#include "state/objectives/OrderReward.h"

namespace velmora {

class EarlyLevelCompletionFacade;
class HotelFeatureUnlockDataProvider;
class IOrder;
class IStateProvider;
class LocksController;
class ObjectivesRewardController;
struct Objective_OrderExpired;

/// What a level wants, or forbids. A level is won when all that count are complete, and none wants it to go on.
class ILevelObjective : public Object {
public:
    virtual ObjectiveType Type() const = 0;
    virtual bool IsActive() const = 0;   // it counts in this level
    virtual bool IsComplete() const = 0;
    virtual bool ForceLevelEnd() const { return false; }
    virtual bool AllowToContinue() const { return false; }

    virtual void Start() {}
    /// Takes its goal from the level.
    virtual void Reload(const LevelInfo& info, bool force) = 0;
    virtual void Reset() = 0;
    virtual void ManualActivation(bool isActive) {}
};

/// What must not happen. Once it has, the level is lost.
class ILevelConstraint : public ILevelObjective {
public:
    bool IsActive() const override { return isActive || manualActivated; }
    bool IsComplete() const override { return !isFailed; }
    bool ForceLevelEnd() const override { return isFailed; }

    void Reload(const LevelInfo& info, bool force) override;
    void Reset() override { isFailed = false; }
    /// The player may want it though the level does not.
    void ManualActivation(bool isActive) override { manualActivated = isActive; }

protected:
    virtual bool IsWantedBy(const LevelInfo& info) const = 0;
    void Fail();

private:
    bool isActive = false, manualActivated = false, isFailed = false;
};

/// Nothing is thrown away.
class INoTrashObjective : public ILevelConstraint {
public:
    ObjectiveType Type() const override { return ObjectiveType::NoTrash; }
    void Failed() { Fail(); }

private:
    bool IsWantedBy(const LevelInfo& info) const override { return info.NoTrash; }
};

/// Nobody leaves because he waited too long for his room.
class INoBanished : public ILevelConstraint {
public:
    INoBanished();
    ObjectiveType Type() const override { return ObjectiveType::NoBanished; }

private:
    bool IsWantedBy(const LevelInfo& info) const override { return info.NoBanished; }
    void OnOrderExpired(const Objective_OrderExpired& e);
};

/// No order expires.
class INoExpiredObjective : public ILevelConstraint {
public:
    INoExpiredObjective();
    ObjectiveType Type() const override { return ObjectiveType::NoExpire; }

private:
    bool IsWantedBy(const LevelInfo& info) const override { return info.NoExpire; }
};

/// So much of something is to be earned. Without a goal the level is for earning as much as one can.
class IScoreObjective : public ILevelObjective {
public:
    ObjectiveType Type() const override;
    bool IsActive() const override { return Type() != ObjectiveType::Grind; }
    bool IsComplete() const override { return !IsActive() || CurrentScore() >= CurrentGoal(); }
    void Reload(const LevelInfo& info, bool force) override { goal = info.Scores(); }
    void Reset() override {}

    const OrderReward& Score() const;
    int CurrentScore() const { return Score()[Type()]; }
    int CurrentGoal() const;

    /// What each kind of score is worth in coins.
    void FillEarnedCoins(OrderedMap<ObjectiveType, int>& coins) const;
    int ConvertAmountToCoins(ObjectiveType type, int amount) const;

private:
    OrderedMap<ObjectiveType, int> goal;
    Lazy<ObjectivesRewardController> rewards = Inject();
    LocksController& locks = Inject();
};

/// So many guests come. When the last one has gone the level is over.
class IGuestObjective : public ILevelObjective {
public:
    explicit IGuestObjective(const IScoreObjective& score) : score(score) {}
    ObjectiveType Type() const override { return ObjectiveType::Guests; }
    bool IsActive() const override { return totalGuests > 0; }
    bool IsComplete() const override { return true; }
    /// Not when the level may end early.
    bool AllowToContinue() const override;
    bool ForceLevelEnd() const override;
    void Start() override;
    void Reload(const LevelInfo& info, bool force) override;
    void Reset() override { guestsServed = guestsSpawned = 0; }

    int TotalGuests() const { return totalGuests; }
    int GuestsServed() const { return guestsServed; }
    int GuestsSpawned() const { return guestsSpawned; }
    void AddTotalGuestCount(int count);
    /// Whether more guests may come than the level has.
    bool IsAddGuestAvailable() const;
    void AddGuests(int count);

private:
    void OnGuestServed();
    void OnGuestArrived();
    void Tell() const;

    const IScoreObjective& score;
    Lazy<EarlyLevelCompletionFacade> early = Inject();
    int totalGuests = 0, guestsServed = 0, guestsSpawned = 0;
};

/// The level's clock. Some levels are won by lasting until it has run out.
class ITimeObjective : public ILevelObjective {
public:
    explicit ITimeObjective(const IScoreObjective& score) : score(score) {}
    ObjectiveType Type() const override { return ObjectiveType::Time; }
    bool IsActive() const override { return true; }
    bool IsComplete() const override { return !MustRunOut() || IsOver(); }
    bool ForceLevelEnd() const override { return IsOver(); }
    void Start() override { TimerStarted = true; }
    void Reload(const LevelInfo& info, bool force) override;
    void Reset() override;

    float Time() const { return time; }   // seconds that have passed
    float MaxTime() const { return maxTime; }
    float TimeLeft() const { return std::max(0.f, maxTime - time); }
    bool TimerStarted = false;
    void Update(float seconds);
    void Stop() { TimerStarted = false; }
    void AddTime(float seconds) { time -= seconds; }   // to what is left
    void EndNow();

private:
    bool IsOver() const { return time >= maxTime; }
    bool MustRunOut() const { return survivalMode || !score.IsActive(); }

    const IScoreObjective& score;
    float time = 0, maxTime = 0;
    bool survivalMode = false;
};

}
