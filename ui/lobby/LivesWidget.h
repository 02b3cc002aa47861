#pragma once
#include "core/SceneSingleton.h"
#include "ui/lobby/IDonatedLives.h"
#include "ui/lobby/LivesWidgetBase.h"

namespace velmora {

class IOwnLives;
class LivesController;
class WindowManager;
struct Buff_TimerChange;

/// The lives for the hotel levels, and the buff that makes them endless.
class LivesControllerAdapter : public Object, public ILivesWidgetInfoProvider {
public:
    LivesControllerAdapter();
    int LivesCount() const override;
    bool IsMaxLives() const override;
    TimeSpan LiveRestoreTimer() const override;
    TimeSpan InfiniteLivesTimer() const override { return immortality; }

private:
    void OnLivesChange() { OnDataUpdated(); }
    void OnBuffTimerChange(const Buff_TimerChange& event);

    LivesController& lives = Inject();
    TimeSpan immortality;   // left of the buff, as it tells each second
};

/// The lobby's plate of lives: hearts, or what levels cost in an event's hotel.
class LivesWidget : public LivesWidgetBase {
public:
    /// The player wants to play and has none.
    void Remind();

    // What flies here is time without end, and no life.
    bool Takes(std::string_view itemId) const override;
    void Retain(int amount) override {}
    void Release(int amount) override;

protected:
    const ILivesWidgetInfoProvider& InfoProvider() const override;
    void OnEnable() override;

private:
    void OnClick();

    LivesControllerAdapter lives;
    IOwnLives* own = nullptr;   // those of the event whose hotel this is
    SceneSingleton<IDonatedLives> donated;
    WindowManager& windows = Inject();
    Tween pulse;
};

}
