#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Texts;

/// Puts texts of the player's language into another one, such as a style: "{P1}" is the first of them.
class TextStyleMixer : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Mix();

    std::string Term;
    std::vector<std::string> FontsStyles;
    Texts& texts = Inject();
};

}
