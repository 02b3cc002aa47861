#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Text;
class Texts;

/// A line that tells something useful while the player waits, and something else every few seconds.
class LoadingBundlesHints : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(ShowHints()); }

private:
    Task<> ShowHints();

    Ref<Text> HintsText;
    int hintIndex = 0;   // of the next one
    Texts& texts = Inject();
};

}
