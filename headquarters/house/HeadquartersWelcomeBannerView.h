#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class Button;

/// A ribbon across the house, on its owner's first visit. He cuts it.
class HeadquartersWelcomeBannerView : public Component {
public:
    void Describe(Fields& f) override;
    /// Until it has fallen.
    Task<> BeCut();

protected:
    void OnEnable() override;

private:
    void Cut();

    Ref<Node> left, right, bow, sign;
    Ref<Button> cutButton;
    bool isCut = false;
};

}
