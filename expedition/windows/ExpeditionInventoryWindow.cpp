/*
 * Lists the resources of the current island that the player holds, one plate for each, and leads
 * from a selected plate to a place on the island. Setup finds the island, drops the old selection
 * and fills the list; later changes of the island run Refresh, which builds the list anew. The
 * plates keep no selection of their own: they report taps with their resource id, and the window
 * remembers one id and tells each plate whether it is the one.
 */
#include "expedition/windows/ExpeditionInventoryWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/windows/IslandPictures.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<ExpeditionInventoryWindow> inventoryWindow;
template struct Components<ResourcePlateView>;

/// Parts of the story: nobody goes to look for more of them.
static constexpr std::string_view ignoreFocusLocationResource[] = {
    "airplane_broken_screw", "airplane_hood", "airplane_screw", "airplane_wing", "rings", "weddingrings", "key_golden",
    "firefishmeat",          "dragon_part_1", "dragon_part_2",  "dragon_part_3"};
/// These are eaten at once, or stand elsewhere on the screen.
static constexpr std::string_view invisibleLocationResource[] = {"none", "fruitdrink", "friedseabass", "energy", "crystal", "event_points"};

void ResourcePlateView::Describe(Fields& f) { f(FIELDS(plate, lookUpButton, icon, resourceName, amountText, selectionFrame)); }

void ResourcePlateView::OnCreate() {
    Listen<&ResourcePlateView::Select>(plate->OnClick);
    Listen<&ResourcePlateView::LookUp>(lookUpButton->OnClick);
}

void ResourcePlateView::Show(const std::string& shown, int amount, bool mayLookUp) {
    resource = shown;
    canLookUp = mayLookUp;
    icon->SetSprite(IslandPictures::OfResource(shown));
    resourceName->SetTerm(IslandPictures::NameOfResource(shown));
    amountText->SetText(Format("{0}", amount));
}

// The look-up button needs two things: the plate is selected, and Show was told that looking up is
// possible. Show itself leaves button and frame as they were, so SetSelected has to follow it, as
// it does in Refresh.
void ResourcePlateView::SetSelected(bool isSelected) {
    selectionFrame->SetActive(isSelected);
    lookUpButton->SetActive(isSelected && canLookUp);
}

void ExpeditionInventoryWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(sample, emptyText));
}

void ExpeditionInventoryWindow::Setup() {
    FindIsland();
    selected.clear();
    Refresh();
}

void ExpeditionInventoryWindow::OnEnable() {
    IslandWindow::OnEnable();
    Listen<&ExpeditionInventoryWindow::Refresh>(island->OnChanged);
}

bool ExpeditionInventoryWindow::CanFocusOnResource(const std::string& resource) const {
    return !std::ranges::count(ignoreFocusLocationResource, resource) && island->WhereIs(resource);
}

void ExpeditionInventoryWindow::Refresh() {
    if (!island) return;
    std::vector<std::string> held;
    for (const LocationResource& resource : island->data.locationResourceDates)
        if (!std::ranges::count(invisibleLocationResource, resource.id) && wallet.IsKept(resource.id) &&
            wallet.GetItemCount(resource.id) > 0)
            held.push_back(resource.id);
    // The ids are gathered first because the pool has to know how many plates to hand out. From
    // here on views[i] belongs to held[i].
    const auto views = plates.SetActiveObjectsCount(*sample, int(held.size()));
    for (std::size_t i = 0; i < held.size(); ++i) {
        views[i]->Show(held[i], wallet.GetItemCount(held[i]), CanFocusOnResource(held[i]));
        // A pooled plate may have shown another resource before, so its selection is set again by
        // id. When the selected resource has run out, no plate matches and none is marked.
        views[i]->SetSelected(held[i] == selected);
        Listen<&ExpeditionInventoryWindow::Select>(views[i]->OnSelect);
        Listen<&ExpeditionInventoryWindow::LookUp>(views[i]->OnLookUp);
    }
    emptyText->SetActive(held.empty());
}

void ExpeditionInventoryWindow::Select(const std::string& resource) {
    selected = resource;
    for (const Ref<ResourcePlateView>& plate : plates.Active()) plate->SetSelected(plate->Resource() == selected);
}

void ExpeditionInventoryWindow::LookUp(const std::string& resource) {
    // LeadTo returns false for a null thing or when there is no scene; the window then stays open.
    // Otherwise it makes room for the island.
    if (LeadTo(island->WhereIs(resource))) Hide();
}

}
