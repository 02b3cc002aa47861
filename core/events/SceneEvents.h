/*
 * Describes the loading and leaving of hotels, the loading screen and changes of the device's
 * screen as plain values for listeners.
 */
#pragma once
#include "engine/draw/Geometry.h"
#include "engine/record/Enum.h"
#include <string>

namespace velmora {

struct StartMenuLoaded {};
struct LoadingHotelStart {};
struct LoadingHotelComplete {};
struct UnloadingHotelBegin {};
struct UnloadingHotelComplete {};
struct MainMenuController_ActiveChanged { bool IsActive = false; };
struct LoadingScreenAction {
    enum class Subject { Shown, Hidden, Initialized };
    // Shown, the first enumerator, when nothing else is given.
    Subject Subj{};
};

/// A moment that the scenes and behaviour trees name themselves, such as "lift_called".
struct CustomEvent { std::string id; };

struct SafeAreaChanged { Rect OldSafeArea, NewSafeArea; };   // in pixels

ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation);
ENUM(FoldableScreenPosture, Folded, Unfolded);

struct ScreenSnapshot {
    int Width = 0, Height = 0;
    ScreenOrientation Orientation{};
    // Size alone does not decide: 1080 by 1920 in Portrait differs from the same size in
    // PortraitUpsideDown.
    bool operator==(const ScreenSnapshot&) const = default;
};
struct FoldableDevicePostureChanged {
    ScreenSnapshot PreviousScreen, CurrentScreen;
    FoldableScreenPosture PreviousPosture{}, CurrentPosture{};
    // Looks at the new posture only, so it is also true when the device was unfolded before;
    // compare PreviousPosture to catch the moment of unfolding.
    bool IsUnfolded() const { return CurrentPosture == FoldableScreenPosture::Unfolded; }
};

}
