/*
 * Adds a debug page on which testers mark the house's lessons as done or not done. Inside the
 * house it also plays some lessons on demand and holds the light. List reads the state from the
 * house whenever it runs, and the buttons write it back under the same id.
 */
#include "core/SceneSingleton.h"
#include "core/debug/DebugPage.h"
#include "headquarters/Headquarters.h"
#include "headquarters/house/HouseLessons.h"
#include "headquarters/house/HouseMood.h"

namespace velmora {

namespace {

// Matched by text with the ids under which the lessons are stored. A changed id has to be changed
// here too, or its row shows a state that no lesson uses.
constexpr const char* houseLessons[] = {"WelcomeBanner",
                                        "HQ_StartTutor_HotelPart",
                                        "HQ_StartTutor_HQPart",
                                        "HQ_DailyQuestTutor",
                                        "HQ_DecorTutor",
                                        "HQ_FloorTutor",
                                        "HQ_StaffTutor",
                                        "HQ_MergeTutor",
                                        "HQ_MergeProgressTutor",
                                        "HQ_MergeGeneratorCooldownTutor",
                                        "HQ_MergeShopTutor",
                                        "HQ_MergeBoardFullTutor",
                                        "HQ_MergeDisappearingGeneratorTutor"};

/// What the player has been taught in the house, and its light.
class HeadquartersScenarioPage : public DebugPage {
    void List(DebugRows& rows) override {
        for (const char* id : houseLessons) {
            const bool isDone = house.IsScenarioCompleted(id);
            // The button keeps isDone as it was when the row was made and stores the opposite: a
            // row with "Apply" stores true, one with "Reset" false.
            rows.Text("{0} {1}", isDone ? "✅" : "▫️", id).Button(isDone ? "Reset" : "Apply", [this, id, isDone] {
                house.SetScenarioCompleted(id, !isDone);
            });
        }
        // The rows below need the house's scene around them, for the places the lessons point at
        // and for the light.
        if (!house.IsInside()) return;
        rows.Text("Lily explains").Button("Compliments", [this] { Start(&PlayFloorLesson); }).Button("The catalogue", [this] {
            Start(&PlayStaffLesson);
        });
        rows.Text("The bellboy explains").Button("The calendar", [this] { Start(&PlayCalendarLesson); });
        rows.Text("Light")
            .Button("Day", [this] { mood->Hold(false); })
            .Button("Evening", [this] { mood->Hold(true); })
            .Button("By the clock", [this] { mood->Hold({}); });
    }
    void Start(Task<> (*lesson)()) {
        // Closed first, so that the page does not cover the lesson.
        CloseScreen();
        lesson();
    }
    Headquarters& house = Inject();
    SceneSingleton<HouseMood> mood;
};

const DebugPageEntry scenarioPage("The house's lessons", TypeOf<HeadquartersScenarioPage>());

}

}
