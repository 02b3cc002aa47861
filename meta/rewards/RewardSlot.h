#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Image;
class Text;
class Texts;

/// One item of a reward: its picture, and how many or for how long.
class RewardSlot : public Component {
public:
    void Describe(Fields& f) override;
    void Show(std::string_view itemId, int amount, bool isLocked);
    const std::string& ItemId() const { return itemId; }
    int Amount() const { return amount; }
    Ref<Node> Icon() const;

private:
    Texts& texts = Inject();
    Ref<Image> icon;
    Ref<Text> counter;
    Ref<Node> lock;
    std::string itemId;
    int amount = 0;
};

}
