#pragma once
#include "core/debug/DebugPage.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class RaceEvent;

/// A race of an event: who is where, what he has, and how it goes on. The event's dates are on the page "Live events".
class RaceDebugPage : public DebugPage {
public:
    explicit RaceDebugPage(RaceEvent& event) : event(event) {}

protected:
    void List(DebugRows& rows) override;
    template <class Window> void Show() {
        CloseScreen();
        windows.ShowWindow<Window>("debug");
    }

private:
    /// After a change the race is judged again, and its windows show the way to it.
    void Put(int racerId, int level);

    RaceEvent& event;
    WindowManager& windows = Inject();
};

}
