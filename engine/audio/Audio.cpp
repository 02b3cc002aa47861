/*
 * Starts, changes and stops sounds on the mixer's channels, and keeps a voice for each under a
 * number. When a voice ends is worked out from the real clock and the clip's length, not asked of
 * the device, so timing is the same with or without one. A voice owns the chunk that the mixer
 * plays, so it may go only when the mixer is done with it; Stop and ForgetEnded see to that.
 */
#include "engine/audio/Audio.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/task/Background.h"
#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <cmath>
#include <limits>

namespace velmora {

struct Audio::Voice {
    std::shared_ptr<const AudioClip> clip;
    AudioGroup group;
    float volume;
    double end;
    std::unique_ptr<Mix_Chunk> chunk;   // the clip as the device sees it
    int channel = -1;

    // A channel is given to another sound once it is free, so the chunk has to be compared too, or
    // an old voice would change a stranger's loudness.
    bool IsHeard() const { return channel >= 0 && Mix_GetChunk(channel) == chunk.get() && Mix_Playing(channel); }
};

struct Audio::Device {
    ~Device() {
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
};

Audio::Audio() = default;
Audio::~Audio() { device.reset(); }   // before the voices, whose sounds it still plays

bool Audio::Open() {
    if (device) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return Log::Info("No sound: {0}", SDL_GetError()), false;
    if (Mix_OpenAudioDevice(AudioClip::rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) {
        Log::Info("No sound: {0}", Mix_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    device = std::make_unique<Device>();
    Mix_AllocateChannels(48);
    loaded.clear(), kept.clear();   // they were silent
    return true;
}

Task<std::shared_ptr<const AudioClip>> Audio::Load(std::string key) {
    if (auto known = loaded[key].lock()) co_return known;
    AssetRef text = co_await assets->Load(key);
    if (!text) co_return nullptr;
    std::shared_ptr<const AudioClip> clip =
        co_await InBackground([key, text, isHeard = device != nullptr]() -> std::shared_ptr<const AudioClip> {
            try {
                return Synthesize(key, text->bytes, text->unknownFields, isHeard);
            } catch (const std::exception& e) { return Log::Error("{0}: {1}", key, e.what()), nullptr; }
        });
    if (!clip) co_return nullptr;
    // Another Load of the same key may have finished during the waits above; its clip wins, so
    // that both share one.
    if (auto sooner = loaded[key].lock()) co_return sooner;
    loaded[key] = clip;
    if (clip->Seconds() < 5) kept.push_back(clip);
    co_return clip;
}

void Audio::SetDecibels(AudioGroup group, float level) {
    decibels[int(group)] = level;
    for (const auto& [number, voice] : voices)
        if (voice.IsHeard()) SetLoudness(voice);
}

int Audio::Start(std::shared_ptr<const AudioClip> clip, bool loop, AudioGroup group, float volume) {
    ForgetEnded();
    double end = loop ? std::numeric_limits<double>::infinity() : Clock::RealNow() + clip->Seconds();
    // Starting a clip twice in the same moment at 0.5 makes the second silent, but one at 0.8 is
    // still heard. The silent one keeps its number and its length.
    const auto isSame = [&](const auto& each) {
        const Voice& other = each.second;
        return other.clip == clip && other.end == end && other.volume >= volume;
    };
    if (!loop && std::ranges::any_of(voices, isSame)) volume = 0;   // ten bells at the same moment are one bell, ten times as loud
    Voice& voice = voices[++lastVoice] = {std::move(clip), group, volume, end};
    if (!device) return lastVoice;
    auto* bytes = const_cast<std::int16_t*>(voice.clip->samples.data());
    voice.chunk = std::make_unique<Mix_Chunk>(
        Mix_Chunk{0, reinterpret_cast<Uint8*>(bytes), Uint32(voice.clip->samples.size() * sizeof *bytes), MIX_MAX_VOLUME});
    // This is -1 when the channels are all taken; the voice then runs its time unheard. The
    // loudness is set before playing, so the first samples have it already.
    voice.channel = Mix_GroupAvailable(-1);
    SetLoudness(voice);
    if (voice.channel >= 0) Mix_PlayChannel(voice.channel, voice.chunk.get(), loop ? -1 : 0);
    return lastVoice;
}

void Audio::Stop(int number) {
    auto found = voices.find(number);
    if (found == voices.end()) return;
    Voice& voice = found->second;
    if (voice.IsHeard() && Mix_FadeOutChannel(voice.channel, 80) > 0) {   // who cuts it off hears a click
        // Counts as ended from now on, but stays in the map because the mixer still reads its
        // chunk during the 80 ms; ForgetEnded removes it later.
        voice.end = Clock::RealNow();
        return;
    }
    if (voice.IsHeard()) Mix_HaltChannel(voice.channel);   // at volume 0 nothing fades
    voices.erase(found);
}

bool Audio::IsPlaying(int number) const {
    auto found = voices.find(number);
    return found != voices.end() && Clock::RealNow() < found->second.end;
}

void Audio::SetVolume(int number, float volume) {
    auto found = voices.find(number);
    if (found == voices.end()) return;
    found->second.volume = volume;
    if (found->second.IsHeard()) SetLoudness(found->second);
}

void Audio::SetLoudness(const Voice& voice) const {
    if (voice.channel < 0) return;
    float level = decibels[int(voice.group)];
    // Ten to the power of level / 20: music at 0 dB gets -6 dB, a share of 0.5, and so a mixer
    // volume of 64 out of 128.
    float share = level <= silence ? 0 : std::pow(10.f, (level + (voice.group == AudioGroup::Music ? musicLevel : 0)) / 20);
    Mix_Volume(voice.channel, int(std::lround(std::min(1.f, voice.volume * share) * MIX_MAX_VOLUME)));
}

void Audio::ForgetEnded() {
    std::erase_if(voices, [](const auto& each) { return Clock::RealNow() >= each.second.end && !each.second.IsHeard(); });
}

}
