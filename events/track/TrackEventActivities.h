#pragma once
#include "events/track/TrackEvent.h"
#include "ui/activities/LegacyActivity.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class GivingOutAwardsController;

/// Tells the player in the lobby that a new occurrence runs, once.
template <class Event, class Window> class AnnounceWindowActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override {
        if (!event.NeedShowAnnounceWindow() || windows.IsBusy()) return {};
        return [this] { return Show(); };
    }

private:
    Task<> Show() {
        event.HandleAnnounceShown();
        co_await windows.ShowWindowCoroutine<Window>("lobby");
    }
    Event& event = Inject();
    WindowManager& windows = Inject();
};

/// When an event may remind of itself: not in the run that announced it, not too early, and not too often.
class SoonEndReminder {
public:
    explicit SoonEndReminder(TrackEvent& event) : event(event) {}
    bool NeedShowWindow() const;
    void HandleWindowShown();

private:
    TrackEvent& event;
    TimeController& time = Inject();
    bool wasShown = false;   // in this run
};

template <class Event, class Window> class SoonEndWindowActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override {
        if (!reminder.NeedShowWindow() || windows.IsBusy()) return {};
        return [this] { return Show(); };
    }

private:
    Task<> Show() {
        reminder.HandleWindowShown();
        co_await windows.ShowWindowCoroutine<Window>("lobby");
    }
    Event& event = Inject();
    SoonEndReminder reminder{event};
    WindowManager& windows = Inject();
};

/// Hands out in the lobby what the player has not taken yet, all in one.
class GiveTrackRewardsActivity : public Object, public LegacyActivityBase {
public:
    explicit GiveTrackRewardsActivity(TrackEvent& event) : event(event) {}
    FocusActivity TryGetActivity() override;

private:
    std::vector<int> Waiting() const;   // marks
    Task<> Show();

    TrackEvent& event;
    GivingOutAwardsController& awards = Inject();
};

}
