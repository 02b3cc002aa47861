/*
 * Loads a list of item ids and then joins the wallet as the controller that answers for them.
 * Prices are approved, predictions include the items, and their count is 0. Until the load is done
 * the list is empty and the wallet hasn't been given this controller.
 */
#include "state/wallet/FakeWalletController.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "core/utils/StubbornAsync.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "state/wallet/WalletController.h"

namespace velmora {

struct FakeWalletItemConfig {
    std::vector<std::string> items;
    void Describe(Fields& f) { f(FIELDS(items)); }
};

FakeWalletController::FakeWalletController() { Load(); }

Task<> FakeWalletController::Load() {
    AssetRef asset;
    // Repeats until there is an asset, with a pause after each failed attempt, so the lines below
    // can rely on it.
    for (StubbornAsync attempts; !(asset = co_await attempts.Try(assets.Load("Configs/FakeWalletItemConfigRemote")));)
        co_await attempts.Pause();
    FakeWalletItemConfig config;
    TryParse(*asset, config);
    items = std::move(config.items);
    // Subscribing comes last, so that the wallet doesn't ask this controller before the list is
    // filled.
    wallet.SubscribeExternalController(*this);
}

bool FakeWalletController::IsFakeItem(std::string_view itemId) const { return Contains(items, itemId); }

/// They block no price.
bool FakeWalletController::Agree(std::string_view operation, const CashData& price) const {
    // A fake item in a price is only logged. Other items pass silently, as they aren't this
    // controller's concern.
    for (const auto& [id, amount] : price.Items())
        if (IsFakeItem(id)) Log::Error("HotelOpenOfferWallet. {0} is not supported. I:{1}", operation, id);
    return true;
}
bool FakeWalletController::Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget&) { return Agree("Debit", price); }
bool FakeWalletController::CanAfford(const CashData& price, const WalletTarget&) { return Agree("CanAfford", price); }

void FakeWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    // Without this the items would be missing from what a reward is predicted to give, since no
    // count of them ever changes here.
    for (const auto& [id, amount] : reward.Items())
        if (IsFakeItem(id)) predicted.Add(id, amount);
}

std::optional<int> FakeWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    // Zero claims the id as known though none is kept; nothing leaves it to others.
    return IsFakeItem(itemId) ? std::optional(0) : std::nullopt;
}

}
