#pragma once
#include "engine/ui/Button.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class Image;
class MergeBoard;
class Text;

/// The things that wait beside the board: the last one, which a tap puts there, and how many there are. New ones fly here.
class MergeChipStorageWidget : public Button, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;
    void Refresh();

    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    void Retain(int amount) override;
    using Button::Release;
    void Release(int amount) override;

private:
    Ref<Image> storagePicture;
    Ref<Text> storageCount, chipAmount;
    MergeBoard& board = Inject();
    int retained = 0;   // on their way
};

}
