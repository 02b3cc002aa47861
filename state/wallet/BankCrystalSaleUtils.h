#pragma once
#include <optional>
#include <string>

namespace velmora {

/// An item that brings a sale of crystals: "BankCrystalSale_200_60_3" is twice as many for 60 minutes or 3 purchases.
struct BankCrystalSaleItemData {
    int MultiplierPercent = 0, DurationMinutes = 0, PurchaseCount = 0;
    std::string ConvertToItemName() const;
    bool operator==(const BankCrystalSaleItemData&) const = default;
};

namespace BankCrystalSaleUtils {

inline constexpr std::string_view ItemNamePrefix = "BankCrystalSale_";
inline constexpr int ValidMultiplierPercents[] = {150, 200, 300, 500};

bool IsBankCrystalSaleItem(std::string_view itemId);   // by its beginning
/// Nothing for other items, nor for one that is written wrongly: the log names that.
std::optional<BankCrystalSaleItemData> TryExtractSaleItemData(std::string_view itemId);
std::string ConvertMultiplierToUiFormat(int percent);         // "+50%", "x2"
std::string ConvertMultiplierToAnalyticFormat(int percent);   // "sale_x1.5"

}

}
