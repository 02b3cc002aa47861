#pragma once
#include "engine/object/Component.h"
#include "engine/ui/Unread.h"

namespace velmora {

class Button;
class MergeBoard;
class Text;
struct MergeCloud;

/// What lifts the dust from a part of the board: so many guests more, or crystals.
class CloudItemWidget : public Component, public Unread {
public:
    void Describe(Fields& f) override;
    void Show(int group);
    void Refresh(bool tellsPrice);

protected:
    void OnCreate() override;

private:
    void Buy();
    Ref<Text> guestAmount, crystalAmount;
    Ref<Button> crystalButton;
    MergeBoard& board = Inject();
    int group = 0;
};

/// The dust over the merge board. Only the part that is next tells its price, and one that was tapped.
class MergeDust : public Component {
public:
    void Describe(Fields& f) override;
    void Spread();
    void Lift(int group);
    void Refresh();
    /// False where it has none, or tells it already.
    bool TellPrice(int group);

private:
    struct Part {
        int group;
        Ref<Node> node;   // a sheet, or what is written on it
    };
    void Cover(const MergeCloud& cloud, const std::vector<int>& cells);

    Ref<CloudItemWidget> cloudItem;
    std::vector<Part> parts;
    int asked = 0;   // the group that was tapped
    MergeBoard& board = Inject();
};

}
