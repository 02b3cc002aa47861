/*
 * Brings pets into the display of rewards. The provider gives a portrait and a name for an item id
 * that has an asset under pets/, and the customizer moves such items out of their groups onto
 * pages of their own. The placeholder widget passes the item's name to a PetView, which shows the
 * figure instead of a picture. The installer offers the first two under their interfaces.
 */
#include "core/Installer.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "people/pets/PetView.h"
#include "people/pets/Pets.h"
#include "ui/items/ItemWidget.h"

namespace velmora {

namespace {

/// Items are asked for it before the data have come.
bool IsContainPet(const std::string& id) { return static_cast<Assets&>(Inject()).Has("pets/" + id); }

/// A pet in a reward has its portrait, and its name in place of a count.
struct PetsVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int, std::string_view) override {
        if (!IsContainPet(std::string(itemId))) return {};
        const std::string picture = Pets::GetIcon(itemId), name = Pets::GetNameTerm(itemId);
        return ItemVisualData{.SpriteBig = picture,
                              .SpriteSmall = picture,
                              .ItemType = ItemIds::ItemType::Pets,
                              .TooltipKey = name,
                              .CounterText = texts.Get(name)};
    }
    Texts& texts = Inject();
};

/// Each pet comes last, and on a page of its own.
struct PetsRewardDisplayCustomizer : IRewardDisplayCustomizer {
    void CustomizeRewards(std::vector<RewardDisplayingModel>& currentRewardGroups) override {
        std::vector<RewardDisplayingModel> pages;
        for (RewardDisplayingModel& group : currentRewardGroups) {
            // Taken out first, because SetItemAmount below changes the group while the loop is
            // running.
            const OrderedMap<std::string, int> items = group.CashData.Items();
            for (const auto& [pet, amount] : items) {
                if (amount <= 0 || !IsContainPet(pet)) continue;
                // The page starts as a copy of its group and so keeps the group's other settings.
                // A group of 10 crystals and PetCat becomes the group with 10 crystals and a page
                // with PetCat alone; an amount of 3 would show as 1 as well.
                RewardDisplayingModel& page = pages.emplace_back(group);
                page.CashData = {{pet, 1}};
                page.SubTitleKey = "Pets/WindowReward/SubTitle";
                group.CashData.SetItemAmount(pet, 0);
            }
        }
        // A group that held nothing but pets has nothing left to show. The pages are added after
        // the loop, since growing the list inside it would invalidate its iterators.
        std::erase_if(currentRewardGroups, [](const RewardDisplayingModel& group) { return group.CashData.IsEmpty(); });
        currentRewardGroups.insert(currentRewardGroups.end(), pages.begin(), pages.end());
    }
};

/// Shows the pet itself, which is happy to come.
class PetRewardPlaceHolder : public ItemWidgetSimple {
    void Describe(Fields& f) override {
        ItemWidgetSimple::Describe(f);
        f(FIELDS(pet));
    }
    void SetItemVisualData(const ItemVisualData& item) override {
        ItemWidgetSimple::SetItemVisualData(item);
        pet->Show(item.ItemName);
    }
    void OnEnable() override { pet->PlayTapAnim(); }
    Ref<PetView> pet;
};

// The comma expression registers the component type during static initialisation; the bool is
// there to carry that call.
const bool petRewardsIsKnown = (ComponentTypes::Add<PetRewardPlaceHolder>(), true);
const Installer petRewardsInstaller("PetRewards", [](Container& c) {
    c.Single<PetsVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<PetsRewardDisplayCustomizer>().As<IRewardDisplayCustomizer>();
});
}

}
