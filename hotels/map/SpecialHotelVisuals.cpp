/*
 * Supplies pictures and texts for items that are special hotels, so that a reward can be drawn
 * like the hotel on the map. An item id is matched against the tickets of each registered branch,
 * and the picture comes from the map's content config.
 */
#include "core/Installer.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {
namespace {

/// A special hotel as a reward looks as it does on the map.
class ExternalBranchHotelVisualDataProvider : public IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int, std::string_view) override {
        All<ExternalBranchHotelFacadeBase> branches = Inject();
        const HotelsMapHotelContentInfo* look = content->TryGetContentConfig(itemId);
        // Both are needed, a config and a branch that knows the id; otherwise the result is empty.
        // For CoralPalace the tooltip key becomes "Hotels/CoralPalace/Name".
        for (ExternalBranchHotelFacadeBase& branch : branches)
            if (look && branch.IsTicketId(itemId))
                return ItemVisualData{.SpriteBig = look->hotel,
                                      .SpriteSmall = look->hotel,
                                      .TooltipKey = Format("Hotels/{0}/Name", itemId),
                                      .CounterText = texts.Get("Expedition/Object/hotel")};
        return {};
    }

    Texts& texts = Inject();
    Lazy<HotelMapsContentController> content = Inject();
};

const Installer externalBranchHotelVisualsInstaller("ExternalBranchHotelVisuals", [](Container& c) {
    c.Single<ExternalBranchHotelVisualDataProvider>().As<IItemVisualDataProvider>();
});
}
}
