#pragma once
#include "people/pets/Pets.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Button;
class PetView;
class ScrollList;
class Text;

/// One pet before its kennel, and what it wants: a home, to come along, or to stay in.
class PetKennel : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const PetData& shown);

protected:
    void OnCreate() override;

private:
    void OnPetsChanged();
    void ShowButton();
    void Press();

    std::string id;
    double changedAt = -1;   // its button; in real time
    Ref<PetView> pet;
    Ref<Node> background, goesAlong;
    Ref<Text> nameText, aboutText, buttonText;
    Ref<Button> button;
    Pets& pets = Inject();
};

/// All pets in their garden. Who has none yet takes his first one for nothing.
class PetsWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    std::vector<const PetData*> shown;
    Ref<ScrollList> kennels;
    Ref<PetKennel> kennel;
    Pets& pets = Inject();
};

}
