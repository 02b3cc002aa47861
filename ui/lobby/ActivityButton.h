#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ActivitiesProvider;
class Button;
class LocksController;

/// A button beside the lobby that calls for one of its activities: the journal, the map of hotels.
/// It stays locked until the player has come far enough and the lobby has the activity.
class ActivityButton : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void OnClick();
    bool IsLocked() const;

    ActivitiesProvider& activities = Inject();
    LocksController& locks = Inject();
    Ref<Button> button;
    Ref<Node> lock;
    std::string activity;   // the id of a generator that runs on request
    std::string feature;    // as the levels open it; empty: open from the start
};

}
