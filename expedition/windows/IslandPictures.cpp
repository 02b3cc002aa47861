/*
 * Turns ids, keys and looks into picture paths and text keys, and leads the player to a thing on
 * the island. Windows call the static lookups directly, while the provider at the end offers the
 * same pictures and names through the common interface for items. LeadTo picks what to show and
 * starts a task that moves the view there and then points the thing out.
 */
#include "expedition/windows/IslandPictures.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionShop.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"
#include "ui/items/ItemVisualData.h"
#include "ui/widgets/ToastNotifications.h"
#include <algorithm>

namespace velmora {

// Two ids stand for crystals and share one icon. Anything but these and coins lies in the bag
// folder under its own id, so "rings" gives "pictures/island/bag/rings"; energy is filed as
// "energy".
std::string IslandPictures::OfResource(std::string_view id) {
    if (id == ItemIds::Crystals || id == "crystal") return "pictures/icons/crystal";
    if (id == ItemIds::Coins) return "pictures/icons/coin";
    return Format("pictures/island/bag/{0}", id == ItemIds::ExpeditionEnergy ? "energy" : id);
}

// Things that can be crafted count as resources too, even if the island does not list them among
// its own.
static bool IsResource(const Island& island, std::string_view id) {
    return std::ranges::count(island.data.locationResourceDates, id, &LocationResource::id) > 0 ||
           std::ranges::count(island.data.craftData, id, &CraftData::CraftId) > 0;
}

std::string IslandPictures::OfKey(const Island& island, const std::string& key) {
    return IsResource(island, key) ? OfResource(key) : "pictures/island/" + key;
}

std::string IslandPictures::OfThing(const Thing& thing, const std::string& look) {
    IslandStage& stage = Inject();
    const Ref<IslandScene> scene = stage.Scene();
    // The scene knows best how a thing looks; without one, the path is made from the look alone.
    return scene ? scene->PictureOf(thing, look) : "pictures/island/" + look;
}

std::string IslandPictures::NameOfResource(std::string_view id) {
    return Format("Expedition/Resource/{0}", id == ItemIds::ExpeditionEnergy ? "energy" : id == ItemIds::Crystals ? "crystal" : id);
}

std::string IslandPictures::NameOfThing(const Island& island, const Thing& thing) {
    const auto& names = island.data.mapObjectLocalizationData;
    const auto* named = FindBy(names, thing.key, &MapObjectLocalizationItem::assetKey);
    // A thing without an entry goes by its own key.
    return named ? named->localizationNameKey : thing.key;
}

// The way there

static Task<> ShowOnIsland(Ref<IslandScene> scene, std::uint64_t id) {
    // The thing is handed over as an id and looked up again after the move, since the map may have
    // changed by then. The scene may also be gone, which is why it is checked before pointing.
    co_await scene->LookAt(*scene->TheIsland().map.Find(id));
    if (scene && !scene->IsLost()) scene->PointOut(*scene->TheIsland().map.Find(id));
}

bool LeadTo(const Thing* thing) {
    IslandStage& stage = Inject();
    ToastNotificationsModel& toasts = Inject();
    if (!thing) toasts.Invoke("Expedition/Craft/Later");
    if (!thing || !stage.Scene()) return false;
    // When the thing cannot be reached, the player is told so and shown what stands in the way. If
    // nothing is found there, the thing itself is shown. Both count as success for the caller.
    if (const Island& island = stage.Scene()->TheIsland(); island.DeedFor(*thing) == Deed::NoWay) {
        toasts.Invoke("Expedition/Island/NoWay");
        if (const Thing* first = island.InTheWay(*thing)) thing = first;
    }
    ShowOnIsland(stage.Scene(), thing->id);
    return true;
}

// Resources in rewards, prices and on their way to the bag

namespace {

class IslandItemVisualDataProvider : public IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        // Gives no data for items the stock does not keep, nor for energy, though energy has a
        // picture here.
        if (!stock->Keeps(itemId) || itemId == ItemIds::ExpeditionEnergy) return {};
        const std::string picture = IslandPictures::OfResource(itemId);
        return ItemVisualData{.SpriteBig = picture,
                              .SpriteSmall = picture,
                              .TooltipKey = IslandPictures::NameOfResource(itemId),
                              .CounterText = Format("x{0}", count)};
    }
    Lazy<ExpeditionStock> stock = Inject();
};

const Installer islandPictures("ExpeditionUIInstaller", [](Container& c) {
    c.Single<ExpeditionShop>();
    // Registered under the interface, so it is found by those who ask for item visuals and need
    // not know this class.
    c.Single<IslandItemVisualDataProvider>().As<IItemVisualDataProvider>();
});

}

}
