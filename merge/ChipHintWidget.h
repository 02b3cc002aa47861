#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "messages/AdTypes.h"

namespace velmora {

class AdsController;
class BoardViewController;
class Button;
class MergeModel;
class Image;
class IStateProvider;
class MergeBoard;
class MergeOrders;
class Text;
class Texts;

/// "a stack of pancakes, a cherry": what a chip gives when it is used.
std::string DescribeDrops(const MergeBoard& board, std::string_view chipId, const Texts& texts);

/// Tells of the selected chip, and what may be done with it: threw away, set free, or made ready at once.
class MergeChipHintWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Init(BoardViewController& view);
    void Refresh();
    CallbackList<std::string> OnInfo;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    int Price() const;
    void Pay();
    Task<> Watch();
    void ThrowAway();
    void ShowInfo();
    AdTypes Ad() const;

    Ref<Node> frameHint, bottomGroup;
    Ref<Text> textChipName, textChipInfo, textChipCharges, textBottom, timerText;
    Ref<Image> chipImage;
    Ref<Button> crystalButton, adButton, buttonTrash, infoButton;
    Ref<Text> crystalButtonText, reallyText;
    Ref<BoardViewController> view;
    MergeBoard& board = Inject();
    MergeOrders& orders = Inject();
    MergeModel& model = Inject();
    AdsController& ads = Inject();
    Texts& texts = Inject();
    double refreshedAt = 0;
    int askedToThrow = -1;   // what is fine or wanted is asked about once
    double askedAt = 0;
};

}
