#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/time/WrittenTimeSpan.h"
#include "events/schedule/LiveEvent.h"
#include "ui/activities/LegacyActivity.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// What the lobby does for a live event. The event is made when the game is ready for it, which may be after the lobby.
class LiveEventActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() final;

protected:
    virtual LiveEvent& Event() const = 0;
    virtual bool IsWanted() = 0;
    virtual Task<> Show() = 0;
    virtual Task<> ShowWindow() = 0;

    WindowManager& windows = Inject();

private:
    DependenciesOfOptionalFeatures& optionalFeatures = Inject();
};

/// Tells the player that a new occurrence runs, once.
class AnnounceWindowActivity : public LiveEventActivity {
protected:
    bool IsWanted() override { return windows.IsFree() && Event().NeedShowAnnounceWindow(); }
    Task<> Show() override;
};

struct SoonEndActivityConfig {
    WrittenTimeSpan showCooldown, firstShowDelay;
    void Describe(Fields& f) { f("showCooldownTicks, firstShowDelayTicks", showCooldown, firstShowDelay); }
};

/// How an event reminds of itself, and where it saves that it did.
struct SoonEndReminder {
    const SoonEndActivityConfig& rules;
    std::string& lastEventId;
    std::int64_t& lastShowTicks;
};

/// Reminds of the event: not in the run that announced it, not too early, and not too often.
class SoonEndWindowActivity : public LiveEventActivity {
protected:
    virtual SoonEndReminder Reminder() const = 0;
    bool IsWanted() override;
    Task<> Show() override;

private:
    TimeController& time = Inject();
    bool windowShowed = false;   // in this run
};

/// One of them for an event: `struct FloretAnnounceWindowActivity : ActivityOf<FloretModel, AnnounceWindowActivity, FloretAnnounceWindow>
/// {};`
template <class E, class Activity, class Window> class ActivityOf : public Activity {
protected:
    E& Event() const override { return *event; }
    Task<> ShowWindow() override { return this->windows.template ShowWindowCoroutine<Window>("lobby"); }

private:
    Lazy<E> event = Inject();
};

}
