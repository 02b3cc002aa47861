#pragma once
#include "engine/object/Component.h"
#include "ui/place/FurnishedPlace.h"

namespace velmora {

class Button;
class Image;
class Text;
class UICashDataProvider;

/// Hangs over a thing: what it costs, or what waits there.
class PlaceBubble : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const PlacedThing& thing, bool canPay);
    const std::string& Thing() const { return thing; }
    Ref<Button> button;   // called like its thing, with "Bubble"
    CallbackList<std::string> OnTapped;

protected:
    void OnEnable() override;

private:
    void Add(const std::string& text, const std::string& sprite);
    void Tell() { OnTapped(thing); }

    Ref<Image> icon;
    Ref<Node> price;
    Ref<Text> amount;   // of what waits, or of one item of the price; copied for each
    std::vector<Ref<Text>> amounts;
    std::string thing;
    UICashDataProvider& visuals = Inject();
};

}
