#include "core/events/LevelEvents.h"
#include "engine/Random.h"
#include "state/progress/IProgressControllerFacade.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"

namespace velmora {

using AllLevels = PlayedLevel;

/// By who is quick and has bought nothing.
TEST_F(AllLevels, CanBeWon) {
    Random::Shared() = Random(7);
    IProgressStrategy& progress = game.Get<IProgressControllerFacade>().CurrentProgress();
    Player player;
    EventRecorder events;
    events.Only<Level_End>();
    events.Show<Level_End>([](const Level_End& e) { return e.LevelInfo->LevelId + (e.Win ? "" : " lost"); });
    std::string expected;
    for (int hotel : {0, 1})
        for (int level = 0; level < 15; ++level)
            expected += (expected.empty() ? "Level_End(" : ", Level_End(") + LevelId(0, hotel, level).ToString() + ")";
    for (const char* hotelName : {"OldNewYork", "Regrata"}) {
        if (progress.CurrentLocation()->Name != hotelName) {
            windows.HideAllWindows();
            Frames(1);
            for (Task<> loading = game.Get<ISceneLoader>().LoadScene(hotelName); !loading.IsDone();) Frames(0.01);
        }
        Task<> playing = player.Play(15);
        Frames(2600);
        playing.Stop();
    }
    EXPECT_EQ(events.Take(), expected);
}

}
