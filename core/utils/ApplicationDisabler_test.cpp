/*
 * Quits twice in a row and then looks at what is left: no recorded event, a clock that stands
 * still, and preferences that have reached their file.
 */
#include "core/utils/ApplicationDisabler.h"
#include "core/events/StateEvents.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(ApplicationDisabler, SavesAndAnnouncesNothingMore) {
    TemporaryFolder folder;
    Preferences preferences(folder / "preferences");
    preferences.SetInt("Music", 0);
    Scenes scenes;
    Container container;
    container.Single(preferences);
    container.Single(scenes);
    container.Single<ApplicationDisabler>();
    auto& application = container.Get<ApplicationDisabler>();
    EventRecorder events;

    application.Quit();
    application.Quit();
    StateChangedEvent::Fire();
    EXPECT_EQ(events.Take(), "");
    EXPECT_EQ(Clock::Scale(), 0);
    // A second Preferences reads the file anew, and the default of 1 tells a missing key from the
    // saved 0.
    EXPECT_EQ(Preferences(folder / "preferences").GetInt("Music", 1), 0);
    // EndScenes waits for the next frame, so hasQuit turns true only with the update below.
    EXPECT_FALSE(application.HasQuit());
    Tasks::Update();
    EXPECT_TRUE(application.HasQuit());
}

}
