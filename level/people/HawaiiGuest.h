#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Somebody's wreath of flowers. It lies on his shoulders and moves with him, below the chin.
class WreathController : public Component {
public:
    void Describe(Fields& f) override;
    void SetActiveWreath(bool isWorn) { Wreath->SetActive(isWorn); }

protected:
    void OnStart() override;

private:
    Ref<Node> Wreath;
};

/// A guest of an island hotel, who gets a wreath when he comes.
class HawaiiGuest : public Component {
public:
    void SetActiveWreath(bool isWorn);

protected:
    void OnDisable() override { SetActiveWreath(false); }   // the next one gets his own
};

}
