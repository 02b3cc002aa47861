#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "events/track/TrackEvent.h"
#include "ui/activities/LegacyActivity.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class GivingOutAwardsController;

/// What the lobby does for a TrackEvent. The event is made when the game is ready for it, which may be after the lobby.
class TrackEventActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() final;

protected:
    virtual TrackEvent& Event() const = 0;
    virtual bool IsWanted() = 0;
    virtual Task<> Show() = 0;

private:
    DependenciesOfOptionalFeatures& optionalFeatures = Inject();
};

/// Tells the player that a new occurrence runs, once.
class AnnounceWindowActivity : public TrackEventActivity {
protected:
    bool IsWanted() override { return windows.IsFree() && Event().NeedShowAnnounceWindow(); }
    Task<> Show() override;
    virtual Task<> ShowWindow() = 0;
    WindowManager& windows = Inject();
};

/// Reminds of the event: not in the run that announced it, not too early, and not too often.
class SoonEndWindowActivity : public TrackEventActivity {
protected:
    bool IsWanted() override;
    Task<> Show() override;
    virtual Task<> ShowWindow() = 0;
    WindowManager& windows = Inject();

private:
    TimeController& time = Inject();
    bool windowShowed = false;   // in this run
};

/// Hands out what the player has not taken yet, all in one.
class GiveTrackRewardsActivity : public TrackEventActivity {
protected:
    bool IsWanted() override { return !Event().DisabledEventRewards().IsEmpty() || !WaitingMarks().empty(); }
    Task<> Show() override;

private:
    std::vector<int> WaitingMarks() const;
    Lazy<GivingOutAwardsController> awards = Inject();
};

/// One of them for an event: `struct FloretAnnounceWindowActivity : ActivityOf<FloretModel, AnnounceWindowActivity, FloretAnnounceWindow>
/// {};`
template <class E, class Activity, class Window = void> class ActivityOf : public Activity {
    TrackEvent& Event() const override { return *event; }
    Lazy<E> event = Inject();
};
template <class E, class Activity, class Window>
requires(!std::is_void_v<Window>) class ActivityOf<E, Activity, Window> : public Activity {
    TrackEvent& Event() const override { return *event; }
    Task<> ShowWindow() override { return this->windows.template ShowWindowCoroutine<Window>("lobby"); }
    Lazy<E> event = Inject();
};

}
