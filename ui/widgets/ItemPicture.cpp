/*
 * Looks up an item's small icon by its decoded name, and falls back to the present icon when there
 * is none.
 */
#include "ui/widgets/ItemPicture.h"
#include "state/wallet/BranchedItems.h"
#include "ui/items/OffersVisual.h"

namespace velmora {

std::string ItemPicture(std::string_view itemId) {
    const PayoutIconsStruct* icons = OffersVisual::Get().Find(GetDeCodedOrDefaultItemInfo(itemId, "Core").deBranchedItemName);
    return icons ? icons->LittleRef : "pictures/icons/present";
}

}
