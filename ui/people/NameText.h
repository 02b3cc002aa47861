#pragma once
#include "engine/ui/Text.h"

namespace velmora {

/// A name that somebody has typed, without markup. Where it is too long for its `maxWidth` it has smaller letters; where those would be too
/// small, a line for each word.
class NameText : public Text {
public:
    void Describe(Fields& f) override;
    void ShowName(const std::string& typed);
    /// Of something longer as many words as fit, with dots where there are more.
    void ShowBeginning(const std::string& typed);

private:
    float fullSize = 0;
    bool isLeft = false;   // its lines begin below each other
};

}
