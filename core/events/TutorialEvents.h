#pragma once
#include <string>

namespace velmora {

struct TutorialStart { std::string Id; };
struct TutorialStep {
    std::string Id;
    int Step = 0;   // the one about to be shown, from 1
};
struct TutorialEnd { std::string Id; };
struct Tutor_LockState_Changed { bool IsLocked = false; };
struct Tutor_Tapped {};   // beside what the lesson points at

struct Animation_Glint { std::string Name; };
struct Game_HintShown {
    std::string hintName;
    std::string characterName;   // "none" when nobody says it
};
struct Game_PresentReceived {};
struct CameraSizeChanged {};
struct HotelCameraLayoutRefreshed {};

}
