/*
 * Offers a debug row for each of the two expeditions, with a button that loads its scene or a note
 * that it rests, and switches for the light of the evening.
 */
#include "core/ISceneLoader.h"
#include "core/SceneSingleton.h"
#include "core/debug/DebugPage.h"
#include "expedition/Expedition.h"
#include "expedition/scene/IslandEvening.h"

namespace velmora {

namespace {

/// Leads to the islands, by day and in the evening.
class IslandSceneDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        for (const Expedition* each : {static_cast<Expedition*>(&expeditions.main), static_cast<Expedition*>(&expeditions.temporary)})
            if (const std::string scene = each->SkinId(); !scene.empty())
                rows.Text("{0}", scene).Button("Go there", [this, scene] {
                    CloseScreen();
                    scenes.LoadScene(scene);
                });
            else rows.Text("{0} rests", each->FeatureName());
        // Light can only be switched where an evening is present in the scene.
        if (!evening) return;
        rows.Text("Light").Button("Day", [this] { Show(false); }).Button("Evening", [this] { Show(true); }).Button("By the clock", [this] {
            Show({});
        });
    }

    // No value means that neither day nor evening is forced.
    void Show(std::optional<bool> isEvening) {
        evening->Hold(isEvening);
        CloseScreen();
    }

    Expeditions& expeditions = Inject();
    ISceneLoader& scenes = Inject();
    SceneSingleton<IslandEvening> evening;
};

const DebugPageEntry islandScenePage("The island", TypeOf<IslandSceneDebugPage>());

}

}
