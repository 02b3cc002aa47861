/*
 * Adds a page named Calendar to the debug pages. It reads the calendar's state when its rows are
 * listed, and its buttons and switch change that state through the facade.
 */
#include "core/debug/DebugPage.h"
#include "events/calendar/DailyRewardFacade.h"

namespace velmora {

namespace {

class DebugDailyRewardPanel : public DebugPage {
    void List(DebugRows& rows) override {
        const DailyRewardMilestoneInfo day = calendar.MilestoneInfo();
        rows.Text("Current milestone: {0}", day.Current)
            .Button("The next day opens in 10 s", [this] { calendar.DebugSetTimer(); })
            .Button("Forget all", [this] { calendar.Reset(); });
        rows.Switch("Golden line", calendar.IsPremium(), [this](bool isOpen) { calendar.DebugSetPremium(isOpen); });
        // The number is captured by value, since the buttons are pressed after the loop has ended.
        for (int number = day.First; number <= day.Last; ++number)
            rows.Text("Day {0}", number).Button("Go there", [this, number] { calendar.DebugSetMilestone(number); });
    }
    DailyRewardFacade& calendar = Inject();
};
const DebugPageEntry calendarPage("Calendar", TypeOf<DebugDailyRewardPanel>());
}

}
