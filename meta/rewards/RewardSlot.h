#pragma once
#include "ui/items/ItemWidget.h"

namespace velmora {

/// One item of a reward, which may still be locked.
class RewardSlot : public ItemWidgetOverridable {
public:
    void Describe(Fields& f) override;
    void SetLocked(bool isLocked) { lock->SetActive(isLocked); }

private:
    Ref<Node> lock;
};

}
