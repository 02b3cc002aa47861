/*
 * Turns a score in JSON into stereo samples. The lines are read into notes first, because their
 * steps and instruments decide how long the sound is. Then Play adds up the notes in one mix,
 * AddEcho makes two ears out of it, and Synthesize scales both to 16 bits. Wrong notes and lengths
 * are thrown before the mix is made.
 */
#include "engine/audio/AudioClip.h"
#include "engine/record/Fields.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace velmora {

ENUM(Instrument, Keys, Marimba, Bell, Pad, Bass, Brush);

namespace {

constexpr int rate = AudioClip::rate;

/// One tone of those that a note is made of. It rings out by itself.
struct Partial {
    double ratio = 0, strength = 0, fade = 0;   // fade: to a third in 1 / fade seconds
};
struct Timbre {
    double attack, release;   // seconds
    std::array<Partial, 4> partials;
};

constexpr Timbre timbres[] = {
    {0.004, 0.25, {{{1, 1, 2.2}, {2, 0.35, 3.5}, {3, 0.12, 5}, {4, 0.05, 8}}}},                // Keys
    {0.002, 0.30, {{{1, 1, 5}, {3.93, 0.18, 16}, {9.2, 0.05, 40}}}},                           // Marimba
    {0.002, 1.20, {{{1, 0.7, 2}, {2.01, 0.4, 2.8}, {2.78, 0.2, 4.5}, {5.42, 0.1, 9}}}},        // Bell
    {0.350, 0.90, {{{1, 0.6, 0.1}, {1.004, 0.5, 0.1}, {2.002, 0.15, 0.2}, {3, 0.04, 0.4}}}},   // Pad
    {0.008, 0.12, {{{1, 1, 2}, {2, 0.3, 4}, {3, 0.08, 8}}}},                                   // Bass
    {0.001, 0.04, {{{1, 0.4, 60}, {1.34, 0.4, 70}, {1.71, 0.4, 80}, {2.13, 0.3, 90}}}},        // Brush
};

/// What one instrument plays: "C4+E4+G4:4 - F#5 | Bb3:2". A length counts steps, "-" is silence, "|" is for the reader.
struct Line {
    Instrument instrument = Instrument::Keys;
    double volume = 1;
    std::string notes;
    void Describe(Fields& f) { f(FIELDS(instrument, volume, notes)); }
};

struct Score {
    double step = 0.25;    // seconds
    double volume = 0.5;   // of the loudest moment
    double echo = 0.2;
    bool loop = false;   // what rings on after the end is heard at the beginning
    std::vector<Line> lines;
    void Describe(Fields& f) { f(FIELDS(step, volume, echo, loop, lines)); }
};

struct Note {
    double frequency;
    int step, length;
};

double FrequencyOf(std::string_view note) {
    constexpr int fromC[] = {9, 11, 0, 2, 4, 5, 7};   // A to G
    int octave = -1;
    if (note.size() >= 2 && note[0] >= 'A' && note[0] <= 'G') {
        int halfTones = fromC[note[0] - 'A'] + (note[1] == '#') - (note[1] == 'b');
        std::string_view digits = note.substr(note[1] == '#' || note[1] == 'b' ? 2 : 1);
        std::from_chars(digits.data(), digits.data() + digits.size(), octave);
        // A is 9 half tones above C, and A4 has 440 Hz, hence the 9 and the 4. Bb3 has 10 half
        // tones, so 440 * 2^(1/12 - 1), about 233 Hz. Without digits the octave stays -1 and the
        // note is refused.
        if (octave >= 0 && octave <= 8) return 440 * std::exp2((halfTones - 9) / 12.0 + octave - 4);
    }
    throw std::runtime_error("no note: " + std::string(note));
}

std::string_view TakeUntil(std::string_view& text, char end) {
    std::string_view taken = text.substr(0, text.find(end));
    // Takes the separator away too; without one the whole text was taken, and the limit leaves it
    // empty.
    text.remove_prefix(std::min(text.size(), taken.size() + 1));
    return taken;
}

/// Gives the number of steps that the line lasts.
int ReadNotes(std::string_view text, std::vector<Note>& notes) {
    // "C4+E4:4 - F#5" puts two notes at step 0 with length 4, a rest at step 4 and F#5 at step 5,
    // and gives 6. A word without a number keeps the length 1.
    int step = 0;
    while (!text.empty()) {
        std::string_view word = TakeUntil(text, ' '), tones = TakeUntil(word, ':');
        if (tones.empty() || tones == "|") continue;
        int length = 1;
        std::from_chars(word.data(), word.data() + word.size(), length);
        if (length < 1 || length > 1000) throw std::runtime_error("no length: " + std::string(word));
        while (!tones.empty() && tones != "-") notes.push_back({FrequencyOf(TakeUntil(tones, '+')), step, length});
        step += length;
    }
    return step;
}

/// A damped wave needs its last two values only: next = a * last - b * the one before.
struct Tones {
    std::array<double, 4> last{}, before{}, a{}, b{};

    Tones(const Timbre& timbre, double frequency) {
        for (int i = 0; i < 4; ++i) {
            const Partial& partial = timbre.partials[i];
            double turn = 2 * M_PI * frequency * partial.ratio / rate, fade = std::exp(-partial.fade / rate);
            // 2 radians a sample is about 14 kHz. The values left at zero keep this partial
            // silent.
            if (turn > 2) continue;   // too high to be pleasant
            a[i] = 2 * fade * std::cos(turn);
            b[i] = fade * fade;
            // The wave's value one sample before its start, where it is sin(-turn) / fade; with
            // last at 0 it sets the sine going from zero.
            before[i] = -std::sin(turn) / fade * partial.strength;
        }
    }
    double Next() {
        double sum = 0;
        for (int i = 0; i < 4; ++i) {
            double next = a[i] * last[i] - b[i] * before[i];
            before[i] = last[i];
            sum += last[i] = next;
        }
        return sum;
    }
};

void Play(const Note& note, const Line& line, double step, std::vector<float>& mix, bool loop) {
    const Timbre& timbre = timbres[int(line.instrument)];
    Tones tones(timbre, note.frequency);
    std::size_t at = std::size_t(note.step * step * rate);
    int held = int(note.length * step * rate), attack = int(timbre.attack * rate), release = int(timbre.release * rate);
    for (int i = 0; i < held + release; ++i, ++at) {
        if (at >= mix.size()) {
            if (!loop) return;
            at = 0;
        }
        // Rises during the attack, stays at 1 and falls during the release, which follows the held
        // time. Keys have 176 samples of attack and 11025 of release; without these slopes a note
        // could begin or end with a click.
        double loudness = std::min({1.0, double(i) / attack, double(held + release - i) / release});
        mix[at] += float(tones.Next() * loudness * line.volume);
    }
}

/// A small room: each ear hears the sound again a little later, softer each time.
void AddEcho(const std::vector<float>& mix, double strength, bool loop, std::array<std::vector<float>, 2>& ears) {
    constexpr double delays[2][3] = {{0.031, 0.113, 0.197}, {0.043, 0.139, 0.233}};
    for (int ear = 0; ear < 2; ++ear) {
        ears[ear] = mix;
        float loudness = float(strength);
        for (double delay : delays[ear]) {
            // A loop may be shorter than a delay: 8687 samples in a mix of 4410 become a shift of
            // 4277, the same place in the round.
            std::size_t shift = std::size_t(delay * rate) % mix.size(), kept = mix.size() - shift;
            for (std::size_t i = 0; i < kept; ++i) ears[ear][i + shift] += loudness * mix[i];
            // In a loop, what is pushed past the end comes in again at the beginning; otherwise it
            // is dropped.
            for (std::size_t i = 0; loop && i < shift; ++i) ears[ear][i] += loudness * mix[i + kept];
            loudness *= 0.6f;
        }
    }
}

}

std::shared_ptr<const AudioClip> Synthesize(std::string name, std::string_view json, UnknownFields unknown, bool isHeard) {
    Score score;
    FromJson(json, score, unknown);

    std::vector<std::vector<Note>> notes(score.lines.size());
    int steps = 1;
    double tail = score.loop ? 0 : 0.25;
    for (std::size_t i = 0; i < notes.size(); ++i) {
        steps = std::max(steps, ReadNotes(score.lines[i].notes, notes[i]));
        // The longest release fits in whole, and 0.25 seconds more leave room for the latest echo,
        // at 0.233.
        if (!score.loop) tail = std::max(tail, timbres[int(score.lines[i].instrument)].release + 0.25);
    }
    double seconds = steps * score.step + tail;
    // Written so that a step that is not a number fails as well, and checked before memory is
    // asked for by length.
    if (!(score.step > 0 && seconds <= 180))
        throw std::runtime_error("a sound lasts up to three minutes, not " + std::to_string(seconds) + " s");

    auto clip = std::make_shared<AudioClip>();
    clip->name = std::move(name);
    clip->samples.resize(std::size_t(seconds * rate) * 2);
    // The notes have been checked by now, and the samples are zeros of the full length.
    if (!isHeard) return clip;

    std::vector<float> mix(clip->samples.size() / 2);
    for (std::size_t i = 0; i < notes.size(); ++i)
        for (const Note& note : notes[i]) Play(note, score.lines[i], score.step, mix, score.loop);
    std::array<std::vector<float>, 2> ears;
    AddEcho(mix, score.echo, score.loop, ears);

    // Starts above zero, so that a silent mix does not lead to a division by zero.
    float loudest = 1e-6f;
    for (const auto& ear : ears)
        for (float sample : ear) loudest = std::max(loudest, std::abs(sample));
    // The loudest sample lands on volume * 32767, about 16383 for 0.5, so the lines' volumes count
    // only against each other, and the samples stay within 16 bits.
    float scale = 32767 * float(std::clamp(score.volume, 0.0, 1.0)) / loudest;
    for (std::size_t i = 0; i < mix.size(); ++i)
        for (int ear = 0; ear < 2; ++ear) clip->samples[i * 2 + ear] = std::int16_t(ears[ear][i] * scale);
    return clip;
}

}
