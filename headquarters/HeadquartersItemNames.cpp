/*
 * Gives ids that begin with "HQ_" their text keys, pictures and counters, for wherever rewards are
 * shown. The localization provider strips the unlock suffix and asks the house's config what the
 * id stands for, and the visual data provider packs those answers together. A third type puts a
 * subtitle on reward pages while the house is still unknown to the player. The installer at the
 * end registers all three.
 */
#include "headquarters/HeadquartersItemNames.h"
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "headquarters/Headquarters.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

static bool IsOfHouse(std::string_view id) { return id.starts_with("HQ_"); }
static bool IsFloor(std::string_view id) { return id.starts_with("HQ_Floor"); }
static bool IsGenerator(std::string_view id) { return id.starts_with("HQ_DecorGen"); }
// Cuts the seven characters of "_Unlock", so an unlock shares the name and picture of what it
// unlocks. The result is a view into the argument, which must outlive it.
static std::string_view WithoutUnlock(std::string_view id) {
    constexpr std::string_view unlock = "_Unlock";
    return id.ends_with(unlock) ? id.substr(0, id.size() - unlock.size()) : id;
}

std::string HeadquartersItemLocalizationProvider::GetItemDescriptionKey(std::string_view itemId) const {
    const std::string_view id = WithoutUnlock(itemId);
    if (!IsOfHouse(id)) return "";
    // Floors share one text, so this stands before the lookups that would name them singly.
    if (IsFloor(id)) return "HQ/Item/NewFloor/Title";
    const DecorData* decor = house->data.FindDecor(id);
    // A generator that the config describes keeps its own text; only an unknown one falls back to
    // the shared one.
    if (IsGenerator(id) && !decor) return "HQ/Item/HQ_DecorGen_All/Title";
    // A look takes the text of its thing: "HQ_Decor_Sofa_2" gives "HQ/Item/HQ_Decor_Sofa/Disc".
    // The ending is part of the key and must match the texts letter for letter.
    return Format("HQ/Item/{0}/{1}", decor ? decor->id : id, id == ItemIds::HeadquartersMergeEnergy ? "Desc" : "Disc");
}

/// A look is its own picture.
std::string HeadquartersItemLocalizationProvider::GetPicture(std::string_view itemId) const {
    const std::string_view id = WithoutUnlock(itemId);
    if (id == ItemIds::HeadquartersCoin) return "pictures/house/house-coin";
    if (id == ItemIds::HeadquartersPrestigePoint) return "pictures/house/compliment";
    if (id == ItemIds::HeadquartersMergeEnergy) return "pictures/merge/ingredient-jar";
    if (id == ItemIds::HeadquartersMergeBanknote) return "pictures/merge/banknote";
    // FindFloor knows rooms as well, so they get this picture too.
    if (house->data.FindFloor(id)) return "pictures/house/shutter-ajar";
    const DecorData* decor = house->data.FindDecor(id);
    // A thing's own id shows the look it has now; the id of a look shows that look, even if the
    // thing is further on.
    return Format("pictures/house/{0}", decor && decor->id == id ? house->Now(*decor).id : id);
}

namespace {

/// Whatever belongs to the house, wherever rewards and prices show.
class HeadquartersItemVisualDataProvider : public IItemVisualDataProvider {
public:
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        if (!IsOfHouse(itemId)) return {};
        const std::string picture = names.GetPicture(itemId);
        return ItemVisualData{.SpriteBig = picture,
                              .SpriteSmall = picture,
                              .ItemType = ItemIds::ItemType::Headquarters,
                              .TooltipKey = names.GetItemDescriptionKey(itemId),
                              .CounterText = Format("x{0}", count)};
    }

private:
    HeadquartersItemLocalizationProvider& names = Inject();
};

/// Who has no house yet is told that such presents wait for it.
struct ForTheHouse : IRewardDisplayCustomizer {
    void CustomizeRewards(std::vector<RewardDisplayingModel>& pages) override {
        if (house->IsActive() || house->IsScenarioCompleted(Headquarters::VisitedKey)) return;
        // A page that already has a subtitle keeps it, and the first house item on a page settles
        // the matter for the rest.
        for (RewardDisplayingModel& page : pages)
            for (const auto& [item, count] : page.CashData.Items())
                if (page.SubTitleKey.empty() && IsOfHouse(item)) page.SubTitleKey = "EventHotel/ForTheHouse";
    }
    Lazy<Headquarters> house = Inject();
};

const Installer itemNames("HeadquartersItemNames", [](Container& c) {
    c.Single<HeadquartersItemLocalizationProvider>();
    c.Single<HeadquartersItemVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<ForTheHouse>().As<IRewardDisplayCustomizer>();
});

}

}
