/*
 * Moves a camera near and far over four layers and checks which of them stand at full alpha. It
 * covers an inverted layer, decorators that overrule the camera, and their order when two share a
 * node.
 */
#include "ui/camera/ZoomLayers.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/TutorialEvents.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

/// The facade is seen from far, its details only from near.
TEST_F(WidgetsFixture, ZoomLayersShowWhatTheCameraShowsUnlessSomebodyKnowsBetter) {
    Node& hotel = Make(R"({"size": [1920, 1080], "components": {"BoundedCamera": {"config": {"value": {"layersZoomConfigs":
        {"layerMinSizeMultipliers": [{"x": 0.9, "y": 0.9}, {"x": 0.7, "y": 0.7}, {"x": 0.5, "y": 0.5}, {"x": 0, "y": 0}]}}}}}, "children": [
        {"name": "facade", "components": {"SpriteRendererZoomLayer": {"layer": "Facade", "isVisible": true}}},
        {"name": "details", "components": {"CustomGroupZoomLayer": {"layer": "Facade", "inverted": true}}},
        {"name": "sign", "components": {"CustomGroupZoomLayer": {"layer": "Details", "isVisible": true, "initVisibleWithAnimation": false}, "LevelVisibilityLayerDecorator": {}}},
        {"name": "plan", "components": {"CustomGroupZoomLayer": {"layer": "Facade", "isVisible": true}, "LevelVisibilityLayerDecorator": {"isVisibleOnLevel": true},
            "HotelDesignVisibilityLayerDecorator": {}}}]})");
    BoundedCamera& camera = *hotel.Get<BoundedCamera>();
    auto shown = [&] {
        // Longer than the default fade of 0.5, so a node that appears has reached exactly 1.
        Run(0.7);
        std::string all;
        for (const Node* each : hotel.Children())
            if (each->alpha == 1) all += (all.empty() ? "" : " ") + each->name;
        return all;
    };
    camera.SetBounds({0, 0, 1920, 1080});
    EXPECT_EQ(shown(), "facade sign plan");
    // 1000 of 1920 is about 0.52, below the 0.9 of the first multiplier: what hangs on Facade
    // goes, and the inverted details come.
    camera.SetBounds({480, 270, 1000, 560});
    EXPECT_EQ(shown(), "details sign");

    EventManager::Fire(Level_Prepare{});
    // The event only sets a flag in the decorators; no layer looks again yet.
    EXPECT_EQ(shown(), "details sign") << "until the camera moves";
    EventManager::Fire(CameraSizeChanged{});
    // By default a layer is hidden in a level, so sign goes; plan asks to be visible there.
    EXPECT_EQ(shown(), "details plan");
    EventManager::Fire(HotelDesign_EditModeChanged{true});
    EventManager::Fire(CameraSizeChanged{});
    // On plan the edit mode decorator comes after the level one and turns its yes into no.
    EXPECT_EQ(shown(), "details") << "the last one has the final word";
    EventManager::Fire(HotelDesign_EditModeChanged{false});
    EventManager::Fire(Game_MainMenuControllerEnabled{});
    camera.SetBounds({0, 0, 1920, 1080});
    EXPECT_EQ(shown(), "facade sign plan");
}

}
