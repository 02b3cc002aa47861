#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/time/WrittenTimeSpan.h"
#include "meta/schedule/LiveEvent.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

/// What the lobby does for a live event. The event is made when the game is ready for it, which may be after the lobby.
class LiveEventActivity : public LobbyStep {
public:
    bool IsWanted() const final { return optionalFeatures.AreReady() && IsDue(); }
    DateTime Ends() const override { return Event().EndDateTimeUtc(); }

protected:
    virtual LiveEvent& Event() const = 0;
    virtual bool IsDue() const = 0;

private:
    DependenciesOfOptionalFeatures& optionalFeatures = Inject();
};

/// Tells the player that a new occurrence runs, once.
class AnnounceWindowActivity : public LiveEventActivity {
protected:
    bool IsDue() const override { return Event().NeedShowAnnounceWindow(); }
    Task<> Show() override;
    virtual Task<> ShowWindow() = 0;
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
    bool IsDue() const override;
    Task<> Show() override;
    virtual Task<> ShowWindow() = 0;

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
