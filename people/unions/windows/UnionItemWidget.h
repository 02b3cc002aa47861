#pragma once
#include "engine/object/Component.h"
#include "people/unions/UnionRecords.h"

namespace velmora {

class Button;
class HotelLocationInfosFacade;
class Image;
class NameText;
class Text;
class UnionController;

/// A union, in a list or on a page of its own: whatever the template has room for. A tap on it tells more, its button leads in.
class UnionItemWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Union& shown);
    const Union& Shown() const { return shown; }

    CallbackList<Union> OnTap, OnJoin;

protected:
    void OnCreate() override;

private:
    void Tap() { OnTap(shown); }
    void Join() { OnJoin(shown); }

    Union shown;
    Ref<Image> avatar;
    Ref<NameText> unionName, summary;
    Ref<Text> unionTag, description, playersAmount, help, scoreText, hotelName, unionType, joinButtonText;
    Ref<Node> closedMark;
    Ref<Button> joinButton;
    HotelLocationInfosFacade& hotels = Inject();
    UnionController& unions = Inject();
};

}
