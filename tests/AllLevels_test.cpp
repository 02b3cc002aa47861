#include "core/events/LevelEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/Random.h"
#include "state/progress/IProgressControllerFacade.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include <set>

namespace velmora {

namespace {

struct Wins : Object {
    Wins() {
        Listen<&Wins::OnEnd>();
        Listen<&Wins::OnLesson>();
    }
    void OnEnd(const Level_End& e) { e.Win ? void(levels.insert(e.LevelInfo->LevelId)) : void(++losses); }
    void OnLesson(const TutorialStep& e) { lessons += e.Id == "alpenglow"; }
    std::set<std::string> levels;
    int losses = 0, lessons = 0;
};

}

using AllLevels = PlayedLevel;

TEST_F(AllLevels, CanBeWonByWhoIsQuickAndHasBoughtNothing) {
    Random::Shared() = Random(7);
    IProgressStrategy& progress = game.Get<IProgressControllerFacade>().CurrentProgress();
    Player player;
    Wins wins;
    for (const char* hotelName : {"OldNewYork", "Regrata", "Alpenglow"}) {
        if (progress.CurrentLocation()->Name != hotelName) {
            windows.HideAllWindows();
            Frames(1);
            LoadScene(hotelName);
        }
        const std::size_t all = wins.levels.size() + 15;
        Task<> playing = player.Play(19);
        for (int minute = 0; minute < 60 && wins.levels.size() < all; ++minute) Frames(60);
        playing.Stop();
        EXPECT_EQ(wins.levels.size(), all) << "the last one: " << *wins.levels.rbegin();
    }
    EXPECT_LE(wins.losses, 3);
    EXPECT_EQ(wins.lessons, 7) << "one for each thing that only the third hotel has";
}

}
