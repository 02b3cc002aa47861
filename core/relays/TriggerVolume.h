#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Carried by what moves through a scene and is to be noticed there.
class TriggerBody : public Component {
protected:
    void OnEnable() override { running.push_back(this); }
    void OnDisable() override { std::erase(running, this); }

private:
    friend class TriggerVolume;
    Rect OnScreen();   // looked up once in each frame, for all volumes

    static inline std::vector<TriggerBody*> running;
    Rect place;
    std::int64_t placeFrame = -1;
};

/// Notices bodies that come onto its node's box and that leave it.
class TriggerVolume : public Component {
protected:
    void OnDisable() override { inside.clear(); }

private:
    void OnLateUpdate() override;
    virtual void Enter(Node& body) {}
    virtual void Exit(Node& body) {}

    std::vector<Ref<TriggerBody>> inside;
};

}
