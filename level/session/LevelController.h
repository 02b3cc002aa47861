#pragma once
#include "core/SceneSingleton.h"
#include "state/progress/LocationInfo.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

struct Game_SecondChanceRejected;
struct Game_SecondChanceUsed;
struct Objective_Update;
struct Window_Hide;
class BaseLevelDirector;
class Guest;
class OrderAsset;
class Suite;

/// Plays one level of the hotel: chooses who directs it, begins it, judges it at each objective's news, pays it and shows its end.
class LevelController : public Component, public ILevelSession {
public:
    enum class Stage { Idle, Playing, FailurePending, Ended, Left };

    void Describe(Fields& f) override;
    static bool IsPlayingToGame();   // false without a hotel

    CallbackList<Ref<Suite>> OnSuitesChanged;
    CallbackList<Ref<Guest>> OnGuestSpawned, OnGuestDestroyed;
    CallbackList<> OnLevelBegin;

    void Prepare(bool isRetryLevel) override;
    void BeginLevel();
    void Reset() override;
    void GameEnd(bool win);
    void ForceEndGame();   // the player leaves

    bool IsPlaying() const override { return stage == Stage::Playing || stage == Stage::FailurePending; }
    const LevelInfo* FindActualLevelInfo();
    void InvalidateActualLevelInfoCache();
    Ref<BaseLevelDirector> ActiveDirector() const { return activeDirector; }
    Ref<OrderAsset> GetOrderAsset(const std::string& name);
    virtual int CoinsForLoose();

private:
    Stage stage = Stage::Idle;
    Ref<BaseLevelDirector> activeDirector;
};

}
