/*
 * Shows what a thing turns into and its price, and pays when the price view asks for it. Setup
 * must come first, as it finds the island and stores the id by which the later calls look the
 * thing up again.
 */
#include "expedition/windows/ExpeditionUpgradeWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/windows/IslandPictures.h"
#include "expedition/windows/PriceView.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ExpeditionUpgradeWindow> upgradeWindow;

void ExpeditionUpgradeWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(objectName, objectImage, price));
}

void ExpeditionUpgradeWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&ExpeditionUpgradeWindow::Build>(price->OnPay);
}

void ExpeditionUpgradeWindow::Setup(std::uint64_t opened) {
    thing = opened;
    FindIsland();
    const Thing& shown = *island->map.Find(thing);
    objectName->SetTerm(IslandPictures::NameOfThing(*island, shown));
    objectImage->SetSprite(IslandPictures::OfThing(shown, island->NextLook(shown)));
    // No transition from the present look counts as building. A gift is known by the "Bow"
    // animation of the character.
    const ObjectsTransitionData* next = island->data.FindTransition(island->Look(shown));
    const bool isGift = next && next->characterAnimation == "Bow";
    price->SetWords(isGift ? "Expedition/Upgrade/Give" : "Expedition/Upgrade/Build");
    price->Show(island->PriceOf(shown));
}

const Thing* ExpeditionUpgradeWindow::ShownThing() const { return island ? island->map.Find(thing) : nullptr; }

void ExpeditionUpgradeWindow::Build() {
    // The window closes only when Pay succeeds; otherwise it stays open with the same thing.
    if (island && island->Pay(*island->map.Find(thing))) Hide();
}

}
