#pragma once
#include "engine/object/Component.h"
#include <string>

namespace velmora {

struct Animation_Glint;

/// Now and then a shine runs over the node's panel and picture: `"GlintAnimation": {}`.
///
/// Several may shine one after another: the first, a `starter`, has a `sendingEvent`, which the next one names as its `listeningEvent`.
/// Both have `manualActivation`.
class GlintAnimation : public Component {
public:
    void Describe(Fields& f) override;
    /// Now.
    void RunOnce();

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDraw(Canvas& canvas) override;

private:
    void OnGlint(const Animation_Glint& event);
    bool IsRunning() const { return way <= 1; }

    float cdMin = 10, cdMax = 20, cooldown = 3;   // seconds between two
    float glintTime = 0.9f;                       // of one
    float glintWidth = 0.1f;                      // as a share of the node
    bool manualActivation = false, starter = false;
    std::string listeningEvent, sendingEvent;
    float wait = 0, way = 2;   // from 0 to 1
};

}
