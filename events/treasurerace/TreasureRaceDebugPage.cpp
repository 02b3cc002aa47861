#include "events/race/RaceDebugPage.h"
#include "events/treasurerace/TreasureRaceWindows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

class TreasureRaceDebugPage : public RaceDebugPage {
public:
    explicit TreasureRaceDebugPage(TreasureRaceController& race = Inject()) : RaceDebugPage(race) {}

private:
    template <class Window> void Show() {
        CloseScreen();
        windows.ShowWindow<Window>("debug");
    }
    void List(DebugRows& rows) override {
        rows.Button("Open the start", [this] { Show<TreasureRaceStartWindow>(); })
            .Button("Open the chart", [this] { Show<TreasureRaceMapWindow>(); })
            .Button("On to the newest hotel", [this] { Show<TreasureRaceNextSprintWindow>(); });
        RaceDebugPage::List(rows);
    }
    WindowManager& windows = Inject();
};

const DebugPageEntry page("Treasure race", TypeOf<TreasureRaceDebugPage>());

}

}
