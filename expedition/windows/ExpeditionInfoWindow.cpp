/*
 * Introduces an island with pictures that pop up one after another beside their texts. Setup fills
 * in the content and shrinks the pictures to nothing, and the sequence built when showing starts
 * makes them grow. A tap on the background completes that sequence at first, and later is left to
 * the base class.
 */
#include "expedition/windows/ExpeditionInfoWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/windows/IslandPictures.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<ExpeditionInfoWindow> infoWindow;

void ExpeditionInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(pictures, texts, title, building, ending));
}

void ExpeditionInfoWindow::Setup() {
    FindIsland();
    title->SetTerm("ExpeditionMap/ExpeditionMap/Title/" + island->data.id);
    const auto& things = island->map.Things();
    const auto station = std::ranges::find_if(things, [](const Thing& thing) { return thing.Does(ThingType::station); });
    // Takes the last look of the first station found; without a station the sprite stays as it is.
    if (station != things.end()) building->SetSprite(IslandPictures::OfThing(*station, station->looks.back()));
    const Thing& last = *island->map.Named(island->map.End()).at(0);
    ending->SetSprite(IslandPictures::OfThing(last, last.looks.front()));
    // Texts and pictures go in pairs by index, so there must be a picture for each text. The terms
    // count from 1.
    for (std::size_t i = 0; i < texts.size(); ++i) {
        texts[i]->SetTerm(Format("Expedition/{0}/Info/{1}", island->data.skinId, i + 1));
        pictures[i]->scale = {};
    }
}

void ExpeditionInfoWindow::OnStartShowWindow() {
    constexpr float growing = 0.4f, pause = 0.45f;
    Sequence one;
    for (const Ref<Node>& picture : pictures) one.Append(Tween::Scale(picture, 1, growing).Ease(Ease::OutBack)).Interval(pause);
    hasSeenMost = false;
    // With four pictures the sequence lasts 4 * 0.85 = 3.4, and the mark is set at 0.7 of it,
    // 2.38.
    one.Insert(0.7f * float(pictures.size()) * (growing + pause), [this] { hasSeenMost = true; });
    coming.Replace(one);
}

void ExpeditionInfoWindow::BackgroundClicked() {
    if (coming.IsActive() && !hasSeenMost) coming.Complete();
    else WindowController::BackgroundClicked();
}

}
