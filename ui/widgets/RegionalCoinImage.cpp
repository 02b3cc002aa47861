/*
 * Keeps an image on the coin sprite of a region, and picks it again when enabled, when the
 * location or progress strategy changes and when coins have loaded.
 */
#include "ui/widgets/RegionalCoinImage.h"
#include "core/events/ProgressEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/items/ActualCoinIconProvider.h"

namespace velmora {

template struct Components<RegionalCoinImage>;

void RegionalCoinImage::Describe(Fields& f) { f(FIELDS(type)); }

void RegionalCoinImage::OnEnable() {
    Listen<ProgressLocationUpdated, &RegionalCoinImage::UpdateResource>();
    Listen<&RegionalCoinImage::UpdateResource>(progress.OnSwitchProgressStrategy);
    Listen<&RegionalCoinImage::UpdateResource>(coins.OnCoinsLoaded);
    UpdateResource();
}

void RegionalCoinImage::UpdateResource() { SetSprite(region ? coins.GetCoinSprite(type, *region) : coins.GetCoinSprite(type)); }

void RegionalCoinImage::SetRegion(int newRegion) {
    // Nothing clears this again. Region 0 counts as set too, since the optional is tested and not
    // its number.
    region = newRegion;
    UpdateResource();
}

}
