#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/object/Inject.h"
#include "engine/record/Enum.h"
#include "engine/task/Task.h"
#include <map>
#include <memory>

namespace velmora {

class Assets;

/// Sounds that are turned up and down together.
ENUM(AudioGroup, None, Music, Sounds);

/// What is heard right now. Without a device it is silent, and everything begins and ends at the same times.
class Audio : public Object {
public:
    static constexpr float silence = -80;     // decibels
    static constexpr float musicLevel = -6;   // below what the player does himself

    Audio();
    ~Audio() override;

    /// Looks for a loudspeaker. False: it stays silent.
    bool Open();

    /// Plays a description of assets/sounds on a worker's thread; nothing and a line in the log when it can't.
    Task<std::shared_ptr<const AudioClip>> Load(std::string key);

    float Decibels(AudioGroup group) const { return decibels[int(group)]; }
    void SetDecibels(AudioGroup group, float level);

private:
    friend class AudioSource;
    struct Voice;
    struct Device;

    /// Gives the number under which it can be changed and stopped.
    int Start(std::shared_ptr<const AudioClip> clip, bool loop, AudioGroup group, float volume);
    void Stop(int voice);
    bool IsPlaying(int voice) const;
    void SetVolume(int voice, float volume);

    void SetLoudness(const Voice& voice) const;
    void ForgetEnded();

    Lazy<Assets> assets = Inject();
    std::map<int, Voice> voices;
    int lastVoice = 0;
    float decibels[3] = {};
    std::unique_ptr<Device> device;
    std::map<std::string, std::weak_ptr<const AudioClip>> loaded;
    std::vector<std::shared_ptr<const AudioClip>> kept;   // short ones come again and again
};

}
