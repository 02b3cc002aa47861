/*
 * Lets faces be paid out like other wallet items although the profile keeps them. The constructor
 * registers with WalletController; payout and prediction pass the reward through the same filter,
 * which keeps the ids that IconAvatarDataProvider knows, and payout hands these on to
 * ProfileController. A separate provider gives such items their picture and tooltip.
 */
#include "people/profile/AvatarWallet.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "people/profile/ProfileController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

AvatarWallet::AvatarWallet() { wallet.SubscribeExternalController(*this); }

CashData AvatarWallet::GetCashDataOnlyWithAvatars(const CashData& reward) const {
    CashData faces;
    // The amount is dropped: three of a known face and 50 of something else leave that face with
    // an amount of 1.
    for (const auto& [id, amount] : reward.Items())
        if (avatarIconProvider.CheckAvatarIdExists(id)) faces.Add(id, 1);
    return faces;
}

void AvatarWallet::Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget&) {
    const CashData faces = GetCashDataOnlyWithAvatars(reward);
    for (const auto& [id, amount] : faces.Items()) profileController.ApplyAvatarReward(id);
}

void AvatarWallet::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    predicted.Add(GetCashDataOnlyWithAvatars(reward));
}

std::optional<int> AvatarWallet::GetItemCount(std::string_view itemId, const WalletTarget&) {
    // No value means that the item is no face at all, which differs from 0, a face the player has
    // not got.
    if (!avatarIconProvider.CheckAvatarIdExists(itemId)) return {};
    return profileController.IsAvatarBought(itemId);
}

namespace {

struct AvatarsVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int, std::string_view) override {
        // Checked first, because for an unknown id GetData would answer with the default face, or
        // with null before there is one.
        if (!avatars.CheckAvatarIdExists(itemId)) return {};
        const std::string& picture = avatars.GetData(itemId)->iconSpriteRef;
        return ItemVisualData{
            .SpriteBig = picture, .SpriteSmall = picture, .ItemType = ItemIds::ItemType::Avatar, .TooltipKey = "Tooltips/Avatar"};
    }
    IconAvatarDataProvider& avatars = Inject();
};

}

static const Installer visuals("ProfileAvatarsInstaller",
                               [](Container& c) { c.Single<AvatarsVisualDataProvider>().As<IItemVisualDataProvider>(); });

}
