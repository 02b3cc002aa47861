/*
 * Checks which form of a lesson the limiter gives, using a clock set by hand, a saved exit date
 * and a small config. One game lives through five starts, and each start gets its own container,
 * session provider and limiter, so an answer can only build on what the game has saved. The second
 * test holds the real config against the ids that have names.
 */
#include "core/IStateProvider.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Loop.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "messages/PlayerReturnState.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/TestProgress.h"
#include "state/stats/PlayerSessionsInfoProvider.h"
#include "state/tutorials/TutorialLimiterController.h"
#include <gtest/gtest.h>

namespace velmora {

struct LessonOfAnEvent : Object {
    // Suspends until the limiter can answer, then appends, so answers to questions asked in a row
    // stand joined in one string.
    Task<> Ask(TutorialId id) { answer += ToText(co_await limiter.GetTutorialState(id)); }
    TutorialLimiterController limiter;
    std::string answer;
};

TEST(TutorialLimiter, TeachesInFullOnceAndAgainAfterALongAbsence) {
    TestProgress game;
    game.container.Get<TimeController>().Init();
    TutorialLimiterDataSet data;
    data.tutorialLimitationDataCollection["WinStreakCake"] = {.TimeOutOffGameLong = TimeSpan::FromDays(7).Ticks(),
                                                              .Tutorials = {TutorialId::WinStreakCakeStartTutorial}};
    ApplicationConfig<TutorialLimiterDataSet> config(data);
    // The limit of seven days counts from the run before, not from the last full lesson. May 7 is
    // six days after May 1 and stays short, while May 14 is exactly seven after May 7 and is full
    // again. May 28 is eight days after May 20, but only six after the saved exit of May 22, so it
    // is short.
    struct {
        DateTime start;
        const char* known;
        DateTime lastExit = DateTime::Min;
    } runs[] = {{{2030, 5, 1}, "FullTutorial"},
                {{2030, 5, 7}, "ShortTutorial"},
                {{2030, 5, 14}, "FullTutorial"},
                {{2030, 5, 20}, "ShortTutorial"},
                {{2030, 5, 28}, "ShortTutorial", {2030, 5, 22}}};   // the game had run for two days
    for (const auto& [start, known, lastExit] : runs) {
        Clock::SetUtcNow(start);
        SetTime(game.container.Get<IStateProvider>().State().playerReturn.OrNew().lastExitDate, lastExit);
        PlayerSessionsInfoProvider session;
        Container run;
        run.Single(config);
        run.Single(session);
        LessonOfAnEvent lesson;
        lesson.Ask(TutorialId::WinStreakCakeStartTutorial);
        EXPECT_EQ(lesson.answer, "") << "it waits for what was saved";
        lesson.limiter.Init();
        // The waiting question is answered in a frame of the loop, not inside Init.
        Loop::Frame(0);
        EXPECT_EQ(lesson.answer, known) << Format("{0}", start);
        lesson.answer = "";
        lesson.Ask(TutorialId::SkyVoyageFuel);
        EXPECT_EQ(lesson.answer, "FullTutorial") << "no event lists it";
        lesson.answer = "";
        for (TutorialId id : {TutorialId::WinStreakCakeStartTutorial, TutorialId::SkyVoyageFuel}) {
            lesson.limiter.SetTutorialCompleted(id);
            lesson.Ask(id);
        }
        EXPECT_EQ(lesson.answer, "ShortTutorialShortTutorial");
    }
}

TEST(TutorialLimiter, RemembersTheLessonsOfAllEvents) {
    TutorialLimiterDataSet data;
    FromJson(ReadWhole(Folders::Assets() + "/Configs/TutorialLimiterDataSet.json").value(), data);
    std::set<TutorialId> listed;
    for (const auto& [event, limits] : data.tutorialLimitationDataCollection)
        listed.insert(limits.Tutorials.begin(), limits.Tutorials.end());
    // An id without a name prints as its number, so the two sides agree only if the config lists
    // exactly the named ids below 100.
    for (int id = 0; id < 100; ++id)
        EXPECT_EQ(listed.contains(TutorialId(id)), ToText(TutorialId(id)) != std::to_string(id)) << ToText(TutorialId(id));
}

}
