#pragma once
#include "engine/object/Inject.h"
#include <string_view>

namespace velmora {

class Texts;

/// Finds rude words, and addresses of the web, in what players write for others to see. Its lists are files in assets/words;
/// which of them count says the language that the player reads.
class AntimatFilter {
public:
    bool Contains(std::string_view text) const;
    /// Also when there are dots and dashes between its letters.
    bool IsRude(std::string_view text) const;

private:
    Texts& texts = Inject();
};

}
