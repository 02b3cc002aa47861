#pragma once
#include "engine/object/Inject.h"
#include "level/people/BaseCharacter.h"

namespace velmora {

class Pets;
class WindowBackgroundController;

ENUM(PetEmote, Wait, Happy);
ENUM(PetVisibleState, Hide, Show);

/// The player's pet in the hotel. It strolls behind the furniture, so that it never lies in the way of a finger.
class Pet : public BaseCharacter {
public:
    std::string PetId;
    void SetPauseAnimation(bool isPaused);   // stands still, as all do behind a window

protected:
    void OnCreate() override;

private:
    WindowBackgroundController& windowBackground = Inject();
};

/// Where the pet lives in a hotel, in the lobby and in levels: shows the one that is with the player. The children of its node are the
/// places where there is room between the furniture.
class PetHome : public Component {
public:
    /// Another one than the last.
    Ref<Node> NextPlace();

protected:
    void OnCreate() override;

private:
    void Show();

    Pets& pets = Inject();
    std::vector<Ref<Node>> places;
    Ref<Node> lastPlace;
    Ref<Pet> pet;
};

}
