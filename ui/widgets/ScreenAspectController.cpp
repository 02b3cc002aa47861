/*
 * Compares the screen with that of the frame before and tells the rest of the game when its size,
 * posture or safe area has changed. Watch drives it: it chooses the picture, runs both checks
 * against the remembered screen, and only then remembers the new one. Loading events decide
 * whether the picture fills the whole window or leaves room for letterboxing.
 */
#include "ui/widgets/ScreenAspectController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "ui/widgets/SafeArea.h"
#include <algorithm>

namespace velmora {

static const Installer foldableDevicePostureControllerInstaller("FoldableDevicePostureController",
                                                                [](Container& c) { c.Single<ScreenAspectController>(); });

static constexpr float unfoldedBelow = 1.7166667f;   // long side to short side

ScreenAspectController::ScreenAspectController() {
    Listen<&ScreenAspectController::OnLoadingScreenAction>();
    Listen<StartMenuLoaded, &ScreenAspectController::EnableLetterboxingAfterLoading>();
}

void ScreenAspectController::OnLoadingScreenAction(const LoadingScreenAction& action) {
    // Initialized leaves the flag as it was. Shown sets it, and the other subjects clear it.
    if (action.Subj != LoadingScreenAction::Subject::Initialized) suppressLetterboxing = action.Subj == LoadingScreenAction::Subject::Shown;
}

FoldableScreenPosture ScreenAspectController::PostureOf(const ScreenSnapshot& screen) {
    const auto [shorter, longer] = std::minmax(screen.Width, screen.Height);
    // 2200 x 1800 gives 1.22 and counts as unfolded, 1920 x 1080 gives 1.78 and counts as folded.
    // A side below 1 is folded, too, which also keeps zero out of the division.
    return shorter >= 1 && float(longer) / float(shorter) < unfoldedBelow ? FoldableScreenPosture::Unfolded : FoldableScreenPosture::Folded;
}

Rect ScreenAspectController::Watch(Vec2 size) {
    const Rect picture = suppressLetterboxing ? Rect{0, 0, size.x, size.y} : SafeAreaController::PictureOn(size);
    const ScreenSnapshot screen{int(size.x), int(size.y), safeArea.Orientation};
    CheckPosture(screen);
    CheckSafeArea(screen, picture);
    // Must come after both checks, or each would compare the screen with itself.
    lastScreen = screen;
    return picture;
}

void ScreenAspectController::CheckPosture(const ScreenSnapshot& screen) {
    // The first frame has nothing to compare with and stays silent. Later changes are fired even
    // if both postures are equal.
    if (!IsFoldable || lastScreen == ScreenSnapshot() || screen == lastScreen) return;
    EventManager::Fire(FoldableDevicePostureChanged{lastScreen, screen, PostureOf(lastScreen), PostureOf(screen)});
}

void ScreenAspectController::CheckSafeArea(const ScreenSnapshot& screen, Rect picture) {
    const Rect now = SafeAreaController::ResolveSafeArea(LastSafeArea, safeArea.GetSafeArea(picture), screen == lastScreen, picture);
    if (now == LastSafeArea) return;
    // Stored before the event goes out, so that LastSafeArea is already the new one while
    // listeners run.
    const Rect before = std::exchange(LastSafeArea, now);
    Log::Info("Safe Area changed. New : {0} x {1}. Old : {2} x {3}. Screen : {4}, {5}", now.w, now.h, before.w, before.h, screen.Width,
              screen.Height);
    EventManager::Fire(SafeAreaChanged{before, now});
}

}
