#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Image;
class MergeBoard;
class Text;

/// One thing on the merge board.
class ChipView : public Component {
public:
    void Describe(Fields& f) override;
    /// As it is now in its cell.
    void Show(const MergeBoard& board, int cell);
    void SetReadyForTask(bool isReady);

    std::string chipId;
    Ref<Node> body;   // leans and pulses, while the node is where its cell is
    Ref<Node> glow;   // it is held above its equal

private:
    Ref<Image> picture, dial;   // how long it still rests
    Ref<Node> cobweb, bubble, adBadge, crystalBadge, ready, cost;
    Ref<Text> amount;
};

/// Little lights that fly apart once.
class MergeSparks : public Component {
protected:
    void OnCreate() override;

private:
    void OnDraw(Canvas& canvas) override;
    double start = 0;
};

}
