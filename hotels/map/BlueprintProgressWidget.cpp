/*
 * Shows keys owned against the price of one hotel, as text and as a bar, and redraws whenever the
 * branch reports a change of keys. SetData has to come first, since UpdateView uses the branch
 * without a test.
 */
#include "hotels/map/BlueprintProgressWidget.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "ui/items/OffersVisual.h"
#include <algorithm>

namespace velmora {

template struct Components<BlueprintProgressWidget>;

void BlueprintProgressWidget::Describe(Fields& f) { f(FIELDS(progressText, progressImage, keyIcon)); }

void BlueprintProgressWidget::SetData(ExternalBranchHotelFacadeBase& newBranch, std::string hotel) {
    // Without this a widget given a second hotel would still listen to the former branch.
    if (branch) Ignore<&BlueprintProgressWidget::UpdateView>(branch->OnKeysChanged);
    branch = &newBranch;
    hotelName = std::move(hotel);
    Listen<&BlueprintProgressWidget::UpdateView>(branch->OnKeysChanged);
    if (const PayoutIconsStruct* key = OffersVisual::Get().Find(branch->branch.keyItem)) keyIcon->SetSprite(key->BigRef);
    UpdateView();
}

void BlueprintProgressWidget::UpdateView() {
    const int keys = branch->GetKeyAmount(), price = branch->GetHotelPrice(hotelName);
    progressText->SetText(Format("{0}/{1}", keys, price));
    // A price below 1 gives an empty bar and avoids dividing by zero. 3 keys of 4 fill 0.75; 6 of
    // 4 stay at 1.
    progressImage->SetFill(price < 1 ? 0 : std::clamp(float(keys) / float(price), 0.f, 1.f));
}

}
