#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class WindowManager;

/// The lobby's way into the journal.
class JournalSummoner : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Summon();

    WindowManager& windows = Inject();
    std::string id;   // the upgrade at which it opens; empty: what is advised
    Ref<Button> button;
};

}
