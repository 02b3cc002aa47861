#pragma once
#include "engine/tween/Tween.h"
#include "ui/lobby/LivesWidgetBase.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class Button;
class LivesController;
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

/// The lobby's plate of lives.
class LivesWidget : public LivesWidgetBase, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;
    /// The player wants to play and has none.
    void Remind();

    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    void Release(int amount) override;

protected:
    ILivesWidgetInfoProvider& InfoProvider() override { return lives; }
    void OnEnable() override;

private:
    void OnClick();

    LivesControllerAdapter lives;
    Ref<Button> button;
    Tween pulse;
};

}
