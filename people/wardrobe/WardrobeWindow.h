#pragma once
#include "people/wardrobe/Wardrobe.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Button;
class Person;
class ScrollList;
class Tabs;
class Text;
class Texts;

/// One thing on its hanger: what it costs, or that somebody wears it.
class WardrobeHanger : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const WardrobePart& part, bool isTriedOn, std::function<void()> newOnPress);

protected:
    void OnCreate() override;

private:
    void Press() { onPress(); }

    std::function<void()> onPress;
    Ref<Node> picture, worn, price;
    Ref<Text> priceText;
    Ref<Button> button;
    Wardrobe& wardrobe = Inject();
};

/// Bellboy and hostess try on whatever hangs here, and keep on what is the player's.
class WardrobeWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    /// What one of them has on before the mirror, and what of it he would go to work in.
    struct Fitting {
        Clothes shown, own;
    };
    CharacterType Who() const;
    WardrobePartType Kind() const;
    Fitting& Now() { return fittings[std::size_t(Who())]; }
    void Open();
    void TryOn(const std::string& piece);
    void Press();
    void Refresh();
    void ShowChosen();

    Fitting fittings[3];   // by CharacterType
    std::string chosen;    // what the button is about
    std::vector<const WardrobePart*> hanging;
    Ref<Person> person;
    Ref<Tabs> people, kinds;
    Ref<ScrollList> hangers;
    Ref<WardrobeHanger> hanger;
    Ref<Text> nameText, saidText, buffText, buttonText;
    Ref<Node> bubble, buff;
    Ref<Button> button;
    Texts& texts = Inject();
    Wardrobe& wardrobe = Inject();
};

}
