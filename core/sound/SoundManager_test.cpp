/*
 * Drives the sound code through the static Sound calls and through fired events, then looks at the
 * AudioSource components among the kept nodes to see which clip can be heard. The fixture puts a
 * saved state, the audio and the manager into one container, and its Pass moves the clock on in
 * small frames so that loads, fades and destruction can take effect. Sources are looked up by node
 * name, such as "music", "ambience" or "pooled", and an empty name of a clip stands for silence.
 * The last two tests do without the fixture.
 */
#include "core/sound/SoundManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Owned.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/ComponentTypes.h"
#include "messages/PlayerState.h"
#include "messages/SettingsState.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// A state in memory that a test can change before it fires State_Loaded.
struct Saved : IStateProvider {
    PlayerState& State() override { return state; }
    PlayerState state;
};

struct SoundTest : testing::Test {
    SoundTest() {
        container.Single(saved).As<IStateProvider>();
        container.Single<Assets>();
        container.Single<Audio>();
        container.Single<Scenes>();
        container.Single<AudioSettingsApplier>();
        container.Single<SoundManager>();
        // Asks for the manager at once, so that it exists before a test makes its first Sound
        // call.
        container.Get<SoundManager>();
    }
    void Pass(double seconds) {
        // The small bound absorbs rounding: 0.3 makes six frames of 0.05, even if the repeated
        // subtraction leaves a tiny rest above zero.
        for (double left = seconds; left > 1e-6; left -= 0.05) {
            // Background work is finished and its posted results are run before the clock moves,
            // so the outcome of a frame doesn't hang on the speed of other threads.
            Background::WaitForAll();
            MainThread::RunPosted();
            Clock::Advance(0.05);
            Tasks::Update();
            NodeHooks::Destroy();
        }
    }
    // Gives an empty reference when there is no such node, which Heard then reports as silence.
    Ref<AudioSource> Source(std::string_view name) {
        Ref<Node> node = container.Get<Scenes>().Kept().FindNode(name);
        return node ? node->Get<AudioSource>() : Ref<AudioSource>();
    }
    // A source that plays at volume 0 counts as silent, just like one that has stopped or is gone.
    static std::string HeardFrom(const Ref<AudioSource>& source) {
        return source && source->IsPlaying() && source->Volume() > 0 ? source->clip->name : "";
    }
    std::string Heard(std::string_view name) { return HeardFrom(Source(name)); }
    int CountHeard(std::string_view clip) {
        return int(std::ranges::count(container.Get<Scenes>().Kept().FindAll<AudioSource>(), clip, &HeardFrom));
    }

    LogRecorder log;
    // Declared before the container and so destroyed after it, since the container hands out this
    // very object.
    Saved saved;
    Container container;
};

}

TEST_F(SoundTest, MusicChangesSoftlyAndTheNewestWishCounts) {
    Sound::PlayMusic(AudioEvent::Music_Menu);
    Pass(1.2);
    EXPECT_EQ(Heard("music"), "sounds/menu");
    EXPECT_FLOAT_EQ(Source("music")->Volume(), 1);

    // Two wishes in the same frame: the second replaces the first. After 0.3 s the menu music
    // still plays, but more quietly, and after 0.6 s the fanfare has taken over at full volume.
    Sound::PlayMusic(AudioEvent::Music_Regrata);
    Sound::PlayMusic(AudioEvent::LoseFanfare, 0.5f, 0, false);
    Pass(0.3);
    EXPECT_EQ(Heard("music"), "sounds/menu");
    EXPECT_LT(Source("music")->Volume(), 0.6f);
    Pass(0.3);
    EXPECT_EQ(Heard("music"), "sounds/lose");
    EXPECT_FLOAT_EQ(Source("music")->Volume(), 1);
}

TEST_F(SoundTest, ATrackThatIsMissingChangesNothing) {
    SmoothAudioSource track(&container.Get<Scenes>().Kept().AddChild("track").Add<AudioSource>());
    track.Play("sounds/menu", true, 1, 0);
    Pass(0.3);
    // No such clip exists, so the track keeps the one it has.
    track.Play("sounds/none", true, 1, 0);
    Pass(0.3);
    EXPECT_EQ(track.Clip(), "sounds/menu");
    // The other clip is wished for and taken back before a frame has passed, so the volume ends
    // where it was.
    track.Play("sounds/cruise", true, 1, 0);
    track.Play("sounds/menu", true, 1, 0);
    Pass(0.3);
    EXPECT_EQ(Source("track")->Volume(), 1) << "it plays on";
    // This time the change has run for half a second when the old clip is wanted again, and 0.1 s
    // is enough to have it back at full volume.
    track.Play("sounds/cruise", true, 1, 0);
    Pass(0.5);
    track.Play("sounds/menu", true, 1, 0);
    Pass(0.1);
    EXPECT_EQ(Heard("track"), "sounds/menu");
    EXPECT_EQ(Source("track")->Volume(), 1) << "it comes back";
    track.Stop();
    Pass(1.2);
    EXPECT_EQ(Heard("track"), "");
}

TEST_F(SoundTest, ALoopBelongsToItsOwnerAndRestsWithTheGame) {
    auto servant = Make<Object>();
    Sound::StartLoop(AudioEvent::ServantWork, servant.get());
    // Starting again for the same owner adds no second loop: otherwise the count after the pause
    // would be 3 instead of 2.
    Sound::StartLoop(AudioEvent::ServantWork, servant.get());
    Pass(5);
    EXPECT_EQ(Heard("ServantWork"), "sounds/work");
    EventManager::Fire(Game_Paused{true});
    Pass(0.4);
    EXPECT_EQ(Heard("ServantWork"), "");
    // Only what was playing when the pause began is faded out, so a loop with a new owner sounds
    // at once.
    auto later = Make<Object>();
    Sound::StartLoop(AudioEvent::ServantWork, later.get());
    Pass(0.1);
    EXPECT_EQ(CountHeard("sounds/work"), 1) << "what begins in the pause is heard";
    EventManager::Fire(Game_Paused{false});
    Pass(0.4);
    EXPECT_EQ(CountHeard("sounds/work"), 2);
    later.reset();
    servant.reset();
    Pass(0.1);
    // With its owner destroyed the source itself is gone, not merely silent.
    EXPECT_FALSE(Source("ServantWork"));
}

TEST_F(SoundTest, AKeyHasOneSoundAndItsSourceIsUsedAgain) {
    auto window = Make<Object>(), widget = Make<Object>();
    // Counting all sources shows whether one was used again or another was added, which a look at
    // the name can't tell.
    auto sources = [this] { return container.Get<Scenes>().Kept().FindAll<AudioSource>().size(); };
    const std::size_t before = sources();
    Sound::PlayInPool(AudioEvent::ServantWork, window.get(), true);
    Pass(0.1);
    // The same key again: the new sound takes the place of the loop that was playing.
    Sound::PlayInPool(AudioEvent::ManGlad, window.get());
    Pass(0.1);
    EXPECT_EQ(Heard("pooled"), "sounds/man-glad");
    Sound::StopInPool(window.get());
    // No frame passes before this check, so stopping has to work at once.
    EXPECT_EQ(Heard("pooled"), "");
    Sound::PlayInPool(AudioEvent::ServantWork, widget.get(), true);
    Pass(0.1);
    EXPECT_EQ(Heard("pooled"), "sounds/work");
    // Two keys and three sounds have needed one source, because the second key took the one that
    // the first had given back.
    EXPECT_EQ(sources(), before + 1);
    widget.reset();
    Pass(0.1);
    EXPECT_EQ(Heard("pooled"), "") << "nobody is left to stop it";
}

TEST_F(SoundTest, OnlyTheMusicOutlivesItsScene) {
    Scenes& scenes = container.Get<Scenes>();
    auto servant = Make<Object>(), gone = Make<Object>();
    // The owner of this loop dies before the scene does, so unloading meets the remains of a
    // finished loop and must log no error.
    Sound::StartLoop(AudioEvent::ServantWork, gone.get());
    Pass(0.1);
    gone.reset();
    Pass(0.1);
    Sound::PlayMusic(AudioEvent::Music_Menu);
    Sound::PlayAmbience(AudioEvent::Music_Cruize);
    Sound::PlayInPool(AudioEvent::ServantWork, servant.get(), true);
    Sound::StartLoop(AudioEvent::ServantWork, servant.get());
    Pass(1.5);
    EXPECT_EQ(Heard("ambience"), "sounds/cruise");
    scenes.OnUnloaded("Regrata");
    Pass(1.5);
    for (const char* name : {"ambience", "pooled", "ServantWork"}) EXPECT_EQ(Heard(name), "") << name;
    EXPECT_EQ(Heard("music"), "sounds/menu");
    EXPECT_EQ(log.errors, 0);
}

TEST_F(SoundTest, ALoopOfAPlaceIsHeardWhileThatIsInSight) {
    Scenes& scenes = container.Get<Scenes>();
    scenes.Stage().rect = {0, 0, 1920, 1080};
    Node& fountain = scenes.Kept().AddChild("fountain");
    // The stage ends at x = 1920, so a fountain at 2000 lies wholly outside it, while at 1000 it
    // is inside.
    fountain.rect = {2000, 100, 50, 50};
    Sound::StartLoop(AudioEvent::ServantWork, &fountain, &fountain);
    Pass(0.2);
    EXPECT_EQ(Heard("ServantWork"), "");
    fountain.rect.x = 1000;
    Pass(0.1);
    EXPECT_EQ(Heard("ServantWork"), "sounds/work");
}

TEST_F(SoundTest, ASceneBringsSoundsOfItsOwn) {
    Node& bell = container.Get<Scenes>().Kept().AddChild("bell");
    // The node stays inactive while its fields are read, so the source first becomes active with
    // its clip and loop already set.
    bell.SetActive(false);
    FromJson(R"({"clip": "sounds/bell", "loop": true, "group": "None"})", bell.Add<AudioSource>());
    bell.SetActive(true);
    NodeHooks::Start();
    Pass(0.2);
    EXPECT_EQ(Heard("bell"), "sounds/bell");
}

TEST_F(SoundTest, IsHeardAsThePlayerWants) {
    Audio& audio = container.Get<Audio>();
    EXPECT_EQ(audio.Decibels(AudioGroup::Music), Audio::silence) << "nobody knows yet";
    // Only the music is switched on in the saved state, so loading it leaves the sounds silent.
    saved.state.settings.OrNew().musicOn = true;
    EventManager::Fire(State_Loaded{});
    EXPECT_EQ(audio.Decibels(AudioGroup::Music), 0);
    EXPECT_EQ(audio.Decibels(AudioGroup::Sounds), Audio::silence);
    EventManager::Fire(Settings_SoundChange{true});
    EventManager::Fire(Settings_MusicChange{false});
    EXPECT_EQ(audio.Decibels(AudioGroup::Music), Audio::silence);
    EXPECT_EQ(audio.Decibels(AudioGroup::Sounds), 0);
    // Minimising silences both groups. Coming back restores what each had before: the sounds
    // return to 0 decibels, and the music stays off because the player has switched it off.
    for (bool isMinimised : {true, false}) {
        EventManager::Fire(State_AppPause{isMinimised});
        EXPECT_EQ(audio.Decibels(AudioGroup::Music), Audio::silence);
        EXPECT_EQ(audio.Decibels(AudioGroup::Sounds), isMinimised ? Audio::silence : 0);
    }
}

TEST_F(SoundTest, WhatCannotBeHeardIsNoFailure) {
    // Unknown is passed over without a word, while the event below it costs one warning but no
    // error.
    Sound::Play(AudioEvent::Unknown);
    EXPECT_EQ(log.warnings, 0);
    Sound::Play(AudioEvent::AmbientJoeMap);
    EXPECT_EQ(log.warnings, 1);
    Sound::StopLoop(Ref<Object>());
    EXPECT_EQ(log.errors, 0);
}

// Without the fixture there is no manager, and the call just has to return.
TEST(Sound, IsSilentWithoutAManager) { Sound::Play(AudioEvent::CommonButtonTap); }

TEST(AudioClipsSet, HasAClipForEachOfItsEvents) {
    Assets assets;
    AudioClipsSet set;
    // Reads the real configuration, so an event without clips or with the name of a clip that
    // doesn't exist fails here, and the message names it.
    FromJson(assets.LoadNow("Configs/AudioClipsSet")->bytes, set);
    for (const auto& [event, clips] : set.clips) {
        EXPECT_FALSE(clips.empty()) << ToText(event);
        for (const std::string& clip : clips) EXPECT_TRUE(assets.Has(clip)) << clip;
    }
    // Pins the number of this event, so that a renumbering of the enum shows.
    EXPECT_EQ(int(AudioEvent::SwmBoardCoinsFly), 173);
}

}
