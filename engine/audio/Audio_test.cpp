/*
 * Tests playback and synthesis. AudioTest runs each case with and without a device and moves the
 * clock by hand, so the results have to agree. The Sounds tests load clips through a worker, or
 * measure the samples of the game's own sounds for jumps, offset and loudness.
 */
#include "engine/asset/Assets.h"
#include "engine/audio/AudioSource.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include <cmath>
#include <cstdlib>
#include <gtest/gtest.h>

namespace velmora {

namespace {

std::shared_ptr<const AudioClip> Tone(double seconds) {
    auto clip = std::make_shared<AudioClip>();
    // Two values for each moment, left and right: Tone(1) has 88200 values and lasts 1 second.
    clip->samples.resize(std::size_t(seconds * AudioClip::rate) * 2, 9000);
    return clip;
}

/// With and without a device: the same sounds last the same time.
class AudioTest : public testing::TestWithParam<bool> {
protected:
    AudioTest() {
        container.Single<Audio>();
        container.Single<Scenes>();
        Audio& audio = container.Get<Audio>();
        // SDL's dummy driver opens without a loudspeaker, so this half also runs on machines that
        // have none.
        if (GetParam()) {
            ::setenv("SDL_AUDIODRIVER", "dummy", 1);
            EXPECT_TRUE(audio.Open());
        }
        node = &container.Get<Scenes>().Kept().AddChild("sound");
        source = &node->Add<AudioSource>();
    }
    static void Pass(double seconds) {
        // Tenths do not add up exactly in a double; the small limit keeps a remainder from adding
        // one more frame.
        for (double left = seconds; left > 1e-6; left -= 0.1) {
            Clock::Advance(0.1);
            Tasks::Update();
        }
    }

    Container container;
    Node* node;
    Ref<AudioSource> source;
};

}

INSTANTIATE_TEST_SUITE_P(Device, AudioTest, testing::Bool());

TEST_P(AudioTest, PlaysAClipToItsEndAndALoopForEver) {
    source->Play();
    EXPECT_FALSE(source->IsPlaying()) << "nothing to play";
    source->clip = Tone(1);
    source->Play();
    Pass(0.9);
    EXPECT_TRUE(source->IsPlaying());
    source->PlayOnce(Tone(3));
    Pass(0.2);
    // 1.1 seconds have passed. The three-second tone still sounds, but IsPlaying asks about the
    // main voice alone.
    EXPECT_FALSE(source->IsPlaying());

    source->loop = true;
    source->Play();
    Pass(5);
    EXPECT_TRUE(source->IsPlaying());
    source->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    source->SetActive(true);
    EXPECT_TRUE(source->IsPlaying()) << "a loop goes on";
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_P(AudioTest, FadesInRealTimeWhileTheGameStands) {
    source->clip = Tone(1);
    source->Play();
    Clock::SetScale(0);
    // Gives the frame an unscaled delta of 0.1, which FadeTo uses at once: 1 - 0.1 / 1 is 0.9.
    Clock::Advance(0.1);
    Task<> fade = source->FadeTo(0, 1);
    EXPECT_FLOAT_EQ(source->Volume(), 0.9f) << "its first step is at once";
    Pass(0.4);
    EXPECT_NEAR(source->Volume(), 0.5, 0.01);
    fade.Stop();
    Pass(0.4);
    EXPECT_NEAR(source->Volume(), 0.5, 0.01);
    source->FadeTo(1, 0);
    EXPECT_FLOAT_EQ(source->Volume(), 1);
    // The scale does not belong to the fixture, so it has to be put back for the tests that
    // follow.
    Clock::SetScale(1);
}

class Listener : public Object {
public:
    using Clip = std::shared_ptr<const AudioClip>;
    Clip Load(std::string key) {
        Task<> loading = BeginLoad(std::move(key));
        // The clip is made on a worker and the task goes on in Tasks::Update, so both are needed
        // until it is done.
        while (!loading.IsDone()) {
            Background::WaitForAll();
            Tasks::Update();
        }
        return std::move(clip);
    }

private:
    Task<> BeginLoad(std::string key) { clip = co_await audio.Load(std::move(key)); }
    Audio& audio = Inject();
    Clip clip;
};

TEST(Sounds, AreMadeOnceForAllWhoHearThem) {
    TemporaryFolder folder;
    WriteWhole(folder / "beep.json", R"({"lines": [{"notes": "A4"}]})");
    WriteWhole(folder / "noise.json", R"({"lines": [{"notes": "rattle"}]})");
    Assets assets(folder / "", folder / "cache");
    Container container;
    container.Single(assets);
    container.Single<Audio>();
    Listener listener;
    Listener::Clip beep = listener.Load("beep");
    ASSERT_TRUE(beep);
    EXPECT_EQ(beep->name, "beep");
    const Listener::Clip heard = Synthesize("beep", R"({"lines": [{"notes": "A4"}]})");
    EXPECT_EQ(beep->samples.size(), heard->samples.size());
    EXPECT_NE(beep->samples, heard->samples) << "without a device nobody hears it";
    EXPECT_EQ(listener.Load("beep"), beep);
    EXPECT_FALSE(listener.Load("noise"));
    EXPECT_FALSE(listener.Load("none"));
}

static double Decibels(const AudioClip& clip) {
    double sum = 0;
    for (double sample : clip.samples) sum += sample * sample;
    // The mean square on a logarithmic scale, with no fixed reference, so it serves to compare two
    // clips: twice the amplitude is about 6 dB more.
    return 10 * std::log10(sum / double(clip.samples.size()));
}

TEST(Sounds, AreAllWellFormedAndMusicIsSofterThanAFinger) {
    Assets assets;
    std::vector<std::string> sounds = assets.Find("sounds/");
    EXPECT_FALSE(sounds.empty());
    const double tap = Decibels(*Synthesize("tap", assets.LoadNow("sounds/tap")->bytes));
    for (const std::string& sound : sounds) {
        auto clip = Synthesize(sound, assets.LoadNow(sound)->bytes);
        EXPECT_GT(clip->Seconds(), 0.1) << sound;
        if (clip->Seconds() > 10) EXPECT_LT(Decibels(*clip) + Audio::musicLevel, tap) << sound;
        long sum = 0;
        int jump = 0;
        // Two back is the value before on the same side, because left and right alternate.
        for (std::size_t i = 2; i < clip->samples.size(); ++i) {
            sum += clip->samples[i];
            jump = std::max(jump, std::abs(clip->samples[i] - clip->samples[i - 2]));
        }
        EXPECT_LT(jump, 6000) << sound << " crackles";
        // The cast keeps the division signed; a negative sum would otherwise turn into a huge
        // number.
        EXPECT_LT(std::abs(sum / long(clip->samples.size())), 100) << sound;
    }
    // Not JSON, no such note, a length below 1, and 999 steps of 9 seconds, which is 8991 seconds
    // where 180 are allowed.
    for (const char* bad :
         {"", R"({"lines": [{"notes": "H4"}]})", R"({"lines": [{"notes": "C4:0"}]})", R"({"step": 9, "lines": [{"notes": "C4:999"}]})"})
        EXPECT_ANY_THROW(Synthesize("bad", bad)) << bad;
}

}
