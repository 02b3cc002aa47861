#pragma once
#include "engine/ui/Button.h"

namespace velmora {

class IAgreement;

/// Takes back what the player agreed to. It rests until he has agreed again.
class RejectPolicyButton : public Button {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override { Refresh(); }

private:
    void Reject();
    void Refresh();

    Ref<Node> policies, rejected;   // the line to which it belongs; in its place: what happens now
    IAgreement& agreement = Inject();
};

}
