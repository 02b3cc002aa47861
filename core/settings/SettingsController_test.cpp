/*
 * Follows a click on the music button to the saved state, the events and the analytics, then a
 * changed setting back to the button. The container joins the real controller to a state held in
 * memory, and each Take is compared with what was recorded since the one before.
 */
#include "core/settings/SettingsController.h"
#include "core/IStateProvider.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "core/settings/SoundSwitches.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/object/Scenes.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "messages/PlayerState.h"
#include "messages/SettingsState.h"
#include "tests/AnalyticsRecorder.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Saved : IStateProvider {
    PlayerState& State() override { return state; }
    PlayerState state;
};

}

TEST(MusicButton, SavesAndTellsEachChangeAndShowsWhatIsSaved) {
    Saved saved;
    Container container;
    AnalyticsRecorder told(container, AnalyticsAdapterType::SocialNetwork);
    container.Single(saved).As<IStateProvider>();
    container.Single<Assets>();
    container.Single<Texts>();
    container.Single<Scenes>();
    container.Single<SettingsController>();
    EventRecorder events;
    events.Show<&Settings_MusicChange::Enabled>();

    Ref<MusicButton> button = &Templates::MakeView<MusicButton>(container.Get<Scenes>().Kept());
    EXPECT_FALSE(button->IsOn());
    button->Click();
    EXPECT_TRUE(saved.state.settings->musicOn);
    EXPECT_EQ(events.Take(), "StateChangedEvent, Settings_MusicChange(True)");
    EXPECT_EQ(told.Take(), R"(MusicVolumeChange {"on":true})");

    // The setting changes while the button is inactive, so only reading it again on activation can
    // bring the button up to date.
    button->SetActive(false);
    container.Get<SettingsController>().SetMusicOn(false);
    // The same value again must add nothing: one pair of events is expected, not two.
    container.Get<SettingsController>().SetMusicOn(false);
    EXPECT_EQ(events.Take(), "StateChangedEvent, Settings_MusicChange(False)");
    button->SetActive(true);
    EXPECT_FALSE(button->IsOn());
    // Showing a saved value is no change, so no event may come of it.
    EXPECT_EQ(events.Take(), "");
}

}
