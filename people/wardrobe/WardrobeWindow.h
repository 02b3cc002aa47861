#pragma once
#include "people/wardrobe/WardrobePages.h"
#include "ui/windows/ConfirmationWindow.h"

namespace velmora {

class Assets;
class Button;
class LocksController;
class Person;
class PetView;
class ScrollList;
class Tabs;
class Text;
class Texts;

/// One thing on its hook, which swings when the rail moves: what it costs, or that it is worn.
class WardrobeHanger : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const WardrobeItem& item, bool isChosen, std::function<void()> newOnPress);

protected:
    void OnCreate() override;
    void OnLateUpdate() override;

private:
    void Press() {
        const std::function<void()> press = onPress;   // it is given another one meanwhile
        press();
    }

    std::function<void()> onPress;
    Ref<Node> hook, picture, worn, price, locked;
    Ref<Text> priceText, saleText;
    Ref<Button> button;
    Ref<ScrollList> rail;
    float railWasAt = 0, speed = 0;
};

/// Bits of thread fly off whoever changes clothes.
class ThreadsInTheAir : public Component {
public:
    void Fly();

private:
    void OnDraw(Canvas& canvas) override;
    double start = -1;
};

/// Whether this pet shall be his first one.
class PetTutorialDialogWindow : public ConfirmationWindow {};

/// Bellboy, hostess and pet before the mirror. They try on whatever hangs here, and keep on what is the player's.
class WardrobeWindow : public WindowController {
public:
    /// On the first page that there is, or on that of somebody.
    void Setup();
    void Setup(CharacterType who, WardrobePartType shelf);
    void Setup(std::string pet);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    enum Page { Bellboy, Hostess, Pet };
    WardrobePage& Opened();
    void Begin(Page page, WardrobePartType shelf);
    void BeginAnew();
    void ShowFaces();
    void OpenShelf();
    void TryOn(std::string id);
    void Rustle(const std::string& id);
    void Press() {
        if (taking.IsDone()) Run(taking = Take());
    }
    Task<> Take();
    Task<> taking;
    void Play();
    void TurnAround();
    void Refresh();
    /// One goes, and the next comes to the mirror.
    void ShowModel();
    void DressModel();
    void ShowChosen();
    const WardrobeItem* Chosen() const;

    CharacterPage bellboy{CharacterType::Rez}, hostess{CharacterType::Riruzo};
    PetsPage petsPage;
    std::vector<WardrobeItem> items;   // of the open shelf
    std::string chosen;                // what the button is about
    bool isTurned = false;
    int standing = -1;   // whose page was shown last
    Tween turning, changing;

    Ref<Person> person;
    Ref<PetView> pet;
    Ref<Button> model;   // whoever stands there
    Ref<Tabs> people, shelves;
    Ref<ScrollList> hangers;
    Ref<WardrobeHanger> hanger;
    Ref<Text> titleText, nameText, saidText, aboutText, buttonText, howToGetText, lockedText;
    Ref<Node> bubble, about, inside, locked, garden;
    Ref<Button> button, playButton;
    Ref<ThreadsInTheAir> threads;
    Assets& assets = Inject();
    LocksController& locks = Inject();
    Texts& texts = Inject();
    Wardrobe& wardrobe = Inject();
    Pets& pets = Inject();
    WindowManager& windows = Inject();
};

}
