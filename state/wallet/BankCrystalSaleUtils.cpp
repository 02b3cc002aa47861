/*
 * Turns the id of a sale item into its three numbers and back, and writes its multiplier for the
 * screen and for analytics. Reading goes by stages: prefix, split at the underscores, numbers,
 * then ranges, and the first stage that fails ends it.
 */
#include "state/wallet/BankCrystalSaleUtils.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include <algorithm>
#include <charconv>

namespace velmora {

// The prefix brings its own underscore, so 150, 60 and 3 give "BankCrystalSale_150_60_3".
std::string BankCrystalSaleItemData::ConvertToItemName() const {
    return Format("{0}{1}_{2}_{3}", BankCrystalSaleUtils::ItemNamePrefix, MultiplierPercent, DurationMinutes, PurchaseCount);
}

namespace BankCrystalSaleUtils {

bool IsBankCrystalSaleItem(std::string_view itemId) { return itemId.starts_with(ItemNamePrefix); }

/// With blanks around it, as people write it.
static bool Read(std::string_view text, int& number) {
    constexpr const char* blanks = " \t\r\n";
    // A blank text finds npos here, and remove_prefix must not go past the end, hence the min.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    // For a text left empty npos + 1 wraps round to 0, which is a valid length.
    text = text.substr(0, text.find_last_not_of(blanks) + 1);
    // from_chars takes a minus but no plus. "+-5" keeps its plus and is refused.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Text left after the number makes it invalid, as in "60x".
    return error == std::errc() && end == text.data() + text.size();
}

static bool Split(std::string_view text, BankCrystalSaleItemData& item) {
    // A third underscore stays in the last piece, so "200_60_3_1" fails on reading "3_1".
    const std::size_t first = text.find('_'), second = first == text.npos ? first : text.find('_', first + 1);
    return second != text.npos && Read(text.substr(0, first), item.MultiplierPercent) &&
           Read(text.substr(first + 1, second - first - 1), item.DurationMinutes) && Read(text.substr(second + 1), item.PurchaseCount);
}

std::optional<BankCrystalSaleItemData> TryExtractSaleItemData(std::string_view itemId) {
    if (!IsBankCrystalSaleItem(itemId)) return {};
    BankCrystalSaleItemData item;
    if (!Split(itemId.substr(ItemNamePrefix.size()), item)) Log::Error("Invalid itemName format: {0}", itemId);
    else if (std::ranges::find(ValidMultiplierPercents, item.MultiplierPercent) == std::end(ValidMultiplierPercents))
        Log::Error("Invalid MultiplierPercent value: {0}", item.MultiplierPercent);
    else if (item.DurationMinutes < 1) Log::Error("Invalid DurationMinutes value: {0}", item.DurationMinutes);
    else if (item.PurchaseCount < 1) Log::Error("Invalid PurchaseCount value: {0}", item.PurchaseCount);
    else return item;
    return {};
}

std::string ConvertMultiplierToUiFormat(int percent) {
    // Whole division would turn 150 into "x1".
    if (percent == 150) return "+50%";
    return std::ranges::find(ValidMultiplierPercents, percent) == std::end(ValidMultiplierPercents) ? "" : Format("x{0}", percent / 100);
}

std::string ConvertMultiplierToAnalyticFormat(int percent) { return Format("sale_x{0:0.##}", percent / 100.0); }

}

}
