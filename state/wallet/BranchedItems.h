#pragma once
#include "state/wallet/CashData.h"

namespace velmora {

/// An item whose id says where it belongs: "Branch[Bonus]_Coin-2", "Branch[Core]_Hotel[Regrata]_Coin-2".
struct BranchedItemInfo {
    std::string originalName;         // as it stands in the record
    std::string deBranchedItemName;   // what follows the last "_"
    std::string branch;
    std::string hotelName;   // empty: no particular hotel
    int itemAmount = 0;

    /// Coins that only one hotel takes.
    bool IsUniqueHotelCoin() const { return !hotelName.empty() && deBranchedItemName.starts_with(ItemIds::Coins); }
};

bool ContainsDeBranchedPattern(std::string_view itemId);
std::optional<BranchedItemInfo> TryExtractItemInfo(std::string_view itemId);
/// For an id that names no branch: itself, with these.
BranchedItemInfo GetDeCodedOrDefaultItemInfo(std::string_view itemId, std::string_view branch, std::string_view hotelName = "");
/// Whether it names a branch that exists.
bool IsValidBranchPattern(std::string_view itemId);

std::optional<BranchedItemInfo> GetBranchedItem(const CashData& record, std::string_view pureItemName);
std::vector<BranchedItemInfo> GetBranchedItems(const CashData& record);

/// "ExpeditionType[Jungle]_ExpeditionBattlePassToken" is a token of the expedition "Jungle".
struct ExpeditionTypeItem {
    std::string_view expeditionType, itemId;
};
std::optional<ExpeditionTypeItem> TryExtractExpeditionTypeItem(std::string_view itemId);

}
