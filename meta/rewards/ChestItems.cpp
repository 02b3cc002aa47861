/*
 * Handles items that are chests: it finds what is in them, pays out their contents and describes
 * them for display. ChestItemsController knows the chests through the features' configs and keeps
 * random contents as saved draws. The wallet controller uses it to draw, unpack and forget in that
 * order, then pays the contents through the wallet. The visuals read the same draws, so while one
 * is saved they show what would be paid.
 */
#include "meta/rewards/ChestItems.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "state/wallet/WalletController.h"
#include "ui/items/UICashDataProvider.h"
#include <algorithm>

namespace velmora {

static const Installer chestItemsInstaller("ChestItemsInstaller", [](Container& c) {
    c.Single<ChestItemsController>();
    c.Single<ChestItemWalletController>();
    c.Single<ChestItemVisuals>().As<IItemVisualDataProvider, ICashDataCountDecorator>();
});

// All saved draws are kept under this holder, with the chest's id as the second key, so one chest
// id has one draw at a time.
static const std::string holderId = "ChestItems";

void ChestItemConfig::Describe(Fields& f) {
    f(FIELDS(visualKey, nameTerm, titleTerm, descriptionTerm, postfixTerm, innerConstantReward, innerRandomRewardConfig));
}

// Also the test of whether an item is a chest at all: null means it is not. If two features know
// the id, the first one wins.
const ChestItemConfig* ChestItemsController::TryGetChestItemConfig(std::string_view itemId) const {
    for (const IChestItems& feature : features)
        if (const ChestItemConfig* chest = feature.ChestItemDatas().Find(itemId)) return chest;
    return nullptr;
}

CashData ChestItemsController::GetChests(const CashData& record) const {
    CashData found;
    for (const auto& [id, amount] : record.Items())
        if (TryGetChestItemConfig(id)) found.SetItemAmount(id, amount);
    return found;
}

// A saved draw goes before the constant reward. The result is empty both for an item that is no
// chest and for a chest with nothing in it, so callers who must tell them apart ask for the config
// as well.
std::optional<CashData> ChestItemsController::TryGetInnerReward(std::string_view itemId) const {
    const ChestItemConfig* chest = TryGetChestItemConfig(itemId);
    if (!chest) return {};
    if (std::optional<CashData> drawn = randomRewards.LoadReward(holderId, std::string(itemId)); drawn && !drawn->IsEmpty()) return drawn;
    return chest->innerConstantReward.IsEmpty() ? std::nullopt : std::optional(chest->innerConstantReward);
}

/// Those in other chests too, each once.
std::vector<std::string> ChestItemsController::FindAllChests(const CashData& reward, bool draw) {
    std::vector<std::string> found;
    auto look = [&](const CashData& in) {
        for (const auto& [id, amount] : in.Items())
            if (TryGetChestItemConfig(id) && !Contains(found, id)) found.push_back(id);
    };
    look(reward);
    // The list grows while it is walked. A chest A with a chest B inside begins as A, and looking
    // into A appends B, whose turn comes next. Since no id is added twice, chests that contain
    // each other still come to an end.
    for (std::size_t i = 0; i < found.size(); ++i) {
        // A copy, as look() may reallocate `found`.
        const std::string id = found[i];
        const RandomRewardConfig& drawn = TryGetChestItemConfig(id)->innerRandomRewardConfig;
        // Must come before TryGetInnerReward, or chests inside the drawn reward would not be
        // found.
        if (draw && !drawn.IsEmpty()) randomRewards.LoadOrAddSavedReward(holderId, id, drawn);
        if (const std::optional<CashData> inner = TryGetInnerReward(id)) look(*inner);
    }
    return found;
}

// Only the draws matter here, the list is dropped.
void ChestItemsController::RegisterRandomInnerItemRewards(const CashData& reward) { FindAllChests(reward, true); }

void ChestItemsController::UnRegisterRandomInnerItemsRewards(const CashData& reward) {
    // The whole list is made before the first reset. Resetting on the way would hide the chests
    // that are known only through an outer draw.
    for (const std::string& id : FindAllChests(reward, false)) randomRewards.ResetSavedReward(holderId, id);
}

// Begins with a copy of the reward and removes its items, then puts in the contents.
CashData ChestItemsController::GetPayrollCashData(const CashData& reward) const {
    CashData unpacked = reward;
    unpacked.ClearItems();
    std::vector<std::string_view> around;
    Unpack(reward, around, unpacked);
    return unpacked;
}

// `around` holds the chests that enclose the current one, not all that were seen: the same chest
// may lie twice side by side, but one inside itself is logged and skipped. Its views stay valid
// because each caller's `inner` outlives the recursion.
void ChestItemsController::Unpack(const CashData& reward, std::vector<std::string_view>& around, CashData& out) const {
    for (const auto& [id, amount] : reward.Items()) {
        const std::optional<CashData> inner = TryGetInnerReward(id);
        if (!inner) {
            // Plain items land here, and so do chests without contents; Payroll sorts the latter
            // out.
            out.Add(id, amount);
            continue;
        }
        if (std::ranges::find(around, id) != around.end()) {
            Log::Error("The chest {0} is in itself", id);
            continue;
        }
        around.push_back(id);
        Unpack(*inner, around, out);
        around.pop_back();
    }
}

ChestItemWalletController::ChestItemWalletController() { wallet.SubscribeExternalController(*this); }

// Judges only the chests in a price. True means that there are none, not that the rest can be
// paid.
bool ChestItemWalletController::CanAfford(const CashData& price, const WalletTarget&) {
    if (chests.GetChests(price).IsEmpty()) return true;
    Log::Error("ChestItemsWallet. ChestItem should not be treated as price. For now.");
    return false;
}

void ChestItemWalletController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) {
    const CashData packed = chests.GetChests(reward);
    if (packed.IsEmpty()) return;
    // Draws first, because unpacking only reads saved draws. They are forgotten before the
    // payment, so the next chest of this kind draws anew, while `unpacked` already has its
    // contents.
    chests.RegisterRandomInnerItemRewards(packed);
    CashData unpacked = chests.GetPayrollCashData(packed);
    chests.UnRegisterRandomInnerItemsRewards(packed);
    const CashData empty = chests.GetChests(unpacked);
    // Chests still here had nothing to give. They are taken out, since the payment below goes to
    // the wallet that this controller is subscribed to and they would be unpacked again. The loop
    // runs over a separate record, so `unpacked` may change.
    for (const auto& [id, amount] : empty.Items()) {
        Log::Error("ChestItemsWallet. Nothing is in the chest {0} of {1}", id, message.source);
        unpacked.SetItemAmount(id, 0);
    }
    if (!unpacked.IsEmpty()) wallet.Payroll(unpacked, message, target);
}

// Predicts the chests themselves, not their contents, which may not be drawn yet.
void ChestItemWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    predicted.Add(chests.GetChests(reward));
}

// A chest is opened when it is paid out and never held, hence 0; for other items no answer is
// given.
std::optional<int> ChestItemWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    return chests.TryGetChestItemConfig(itemId) ? std::optional(0) : std::nullopt;
}

std::optional<ItemVisualData> ChestItemVisuals::TryGetData(std::string_view itemId, int, std::string_view) {
    const ChestItemConfig* chest = chests.TryGetChestItemConfig(itemId);
    if (!chest) return {};
    ItemVisualData item{.SpriteBig = chest->visualKey, .SpriteSmall = chest->visualKey, .ItemType = ItemIds::ItemType::Chest};
    item.CounterText = chest->nameTerm.empty() ? "x1" : texts.Get(chest->nameTerm);
    item.InnerItems = GetInnerItemsVisualData(std::string(itemId));
    // Without contents to show, the tooltip says that the chest was gained.
    item.TooltipKey = item.InnerItems ? chest->descriptionTerm : "Tooltips/Chest/Gained";
    return item;
}

// `open` lists the chests being described at the moment. Describing the contents can lead back
// here for a chest among them, and one that is already open gets null instead of endless
// recursion.
std::shared_ptr<const ItemsVisualData> ChestItemVisuals::GetInnerItemsVisualData(const std::string& itemId) {
    if (std::ranges::find(open, itemId) != open.end()) {
        Log::Error("ChestVisualDataProvider. Current item:'{0}' is cycled. Chests in chests are not supported.", itemId);
        return nullptr;
    }
    const std::optional<CashData> inner = chests.TryGetInnerReward(itemId);
    if (!inner) return nullptr;
    open.push_back(itemId);
    AtEnd closed([this] { open.pop_back(); });
    // Can't be null, since TryGetInnerReward gives a value only for a known chest.
    const ChestItemConfig& chest = *chests.TryGetChestItemConfig(itemId);
    auto items = std::make_shared<ItemsVisualData>();
    items->TitleTerm = chest.titleTerm;
    items->DescriptionTerm = chest.descriptionTerm;
    items->PostfixTerm = chest.postfixTerm;
    items->Visuals = visuals->GetItemsInShowingOrder(*inner);
    return items;
}

// A chest counts as 1 whatever the reward's amount; GetItems below reports the real amounts.
std::optional<int> ChestItemVisuals::TryGetItemCount(const CashData&, std::string_view itemId) const {
    return chests.TryGetChestItemConfig(itemId) ? std::optional(1) : std::nullopt;
}

OrderedMap<std::string, int> ChestItemVisuals::GetItems(const CashData& reward) const {
    OrderedMap<std::string, int> items;
    for (const auto& [id, amount] : reward.Items())
        if (chests.TryGetChestItemConfig(id)) items[id] = amount;
    return items;
}

}
