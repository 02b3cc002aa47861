#pragma once
#include "engine/record/Fields.h"
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace velmora {

/// A sound, ready to be heard.
struct AudioClip {
    static constexpr int rate = 44100;

    std::string name;
    std::vector<std::int16_t> samples;   // left and right in turn

    double Seconds() const { return double(samples.size()) / 2 / rate; }
};

/// Plays the notes that a file in assets/sounds describes. Any thread may do it. Throws when the text is wrong. What nobody hears is as
/// long, but silent: music takes a second of work.
std::shared_ptr<const AudioClip> Synthesize(std::string name, std::string_view json, UnknownFields unknown = UnknownFields::Refused,
                                            bool isHeard = true);

}
