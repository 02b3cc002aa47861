#pragma once
#include "engine/object/Component.h"

namespace velmora {

class BuffController;
class Button;
class PrettyTimer;
class Ticker;
class WindowManager;

/// The lobby's way into the journal. Tells how long everything still comes at once.
class JournalSummoner : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Summon();
    void UpdateWidgetTimer();

    WindowManager& windows = Inject();
    BuffController& buffs = Inject();
    Ticker& ticker = Inject();
    std::string id;   // the upgrade at which it opens; empty: what is advised
    Ref<Button> button;
    Ref<PrettyTimer> widgetTimer;
};

}
