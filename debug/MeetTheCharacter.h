#pragma once
#include "core/debug/DebugPage.h"
#include "level/people/GuestAsset.h"

namespace velmora {

class Animator;

/// Shows any guest of the game in each of his looks and animations. He may walk to and fro.
class MeetTheCharacter : public DebugPage {
public:
    static constexpr float edge = 6, speed = 0.5f;   // in units and units a second

protected:
    void OnCreate() override;

private:
    void List(DebugRows& rows) override;
    void OnUpdate() override;
    void SetCharacter(int index);
    void SetSkin(int index);
    void SetAnimation(int index);
    void Walk(float seconds);

    GuestsAssetsList guests;
    std::vector<Ref<GuestAsset>> options;
    Ref<Node> currentGuest;
    Ref<Animator> animator;
    std::vector<std::string> animations;
    int character = 0, skin = 0, animation = 0;
    bool isPlaying = false, isWalking = false;   // isPlaying: the animation was asked for and goes on for ever
};

}
