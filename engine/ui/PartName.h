#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace velmora {

/// What a word in the name of a part tells about its place and look.
enum class Says : std::uint32_t {
    State = 1,    // parts that differ only in these exclude each other
    Holder = 2,   // holds those whose names begin alike
    Kind = 4,     // names the thing, not what it is for
    Detail = 8,   // stands in the part that its name begins with
    Header = 16,
    Closing = 32,
    Agreeing = 64,
    Refusing = 128,
    Advertising = 256,
    Sample = 512,   // copied by code
    Developer = 1024,
    Scenery = 2048,   // a large picture
    Unseen = 4096,
    Window = 8192,
    Balance = 16384,   // a plate with what the player owns
    Difficulty = 32768,
    Helping = 65536,
    Browsing = 131072,   // leads somewhere else: no answer to what the window asks
    Tab = 262144,
    Ranked = 524288,   // of one among many: they stand below each other
};

/// "superHardPlayButton": the words, those of its state first.
class PartName {
public:
    explicit PartName(std::string_view name);

    std::vector<std::string> words;
    std::vector<std::string> core;   // without the state
    std::string state;               // "superhard"

    bool Has(Says meaning) const;   // any word but those of the state
    bool EndsWith(Says meaning) const;
    /// What a player would read: "Super hard". `texts` may have a better one for it.
    std::string Caption() const;
    /// A picture for what it is about, or "".
    std::string Glyph() const;

    static bool Is(std::string_view word, Says meaning);
    static std::string Sentence(const std::vector<std::string>& words);
};

}
