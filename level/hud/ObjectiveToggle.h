#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class ObjectivesAssetProvider;
class Text;

/// Beside the ObjectiveIcon of a goal: whether it is met, and how far it got.
class ObjectiveToggle : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    bool Completed() const { return completed; }
    void SetCompleted(bool isMet);
    void SetScore(int earned, int goal);
    /// Nothing is decided yet.
    void Clear();

private:
    Ref<Text> score;
    Ref<Node> check;
    bool completed = false;
    ObjectivesAssetProvider& assets = Inject();
};

}
