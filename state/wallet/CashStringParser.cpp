/*
 * Turns a one-line reward text into a CashData and writes such a text for a single item.
 * ParseCashData cuts the text into pieces, makes an Entry of each key and value, and lets the key
 * decide whether SetAttribute, the coin fields or SetItem takes it. A value or id that can't be
 * read ends in std::invalid_argument, so the caller gets a complete record or none.
 * ComposeCashDataFromItemString goes the same way: it writes the text first and then parses it.
 */
#include "state/wallet/CashStringParser.h"
#include "engine/Log.h"
#include "state/wallet/BankCrystalSaleUtils.h"
#include "state/wallet/BranchedItems.h"
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace velmora::CashStringParser {

// The separators are a set of characters, not one sequence, and empty pieces are dropped: "a,, b"
// cut at ", " gives "a" and "b".
static std::vector<std::string> Split(std::string_view text, std::string_view separators) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        // Without a separator the search gives npos; taking the size instead keeps end + 1 below
        // from wrapping to 0, which would loop forever.
        std::size_t end = std::min(text.find_first_of(separators), text.size());
        if (end > 0) pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

/// Lists come from tables, where a line may end or a tab stand anywhere.
static std::string Trim(std::string_view text) {
    // The space is left out because ParseCashData has already cut the text at spaces.
    constexpr const char* blanks = "\t\r\n\f\v";
    const std::size_t start = std::min(text.find_first_not_of(blanks), text.size());
    // In a text of blanks only, start is the size and npos + 1 is 0. The count then wraps to a
    // large number, but substr at the very end still gives an empty string.
    return std::string(text.substr(start, text.find_last_not_of(blanks) + 1 - start));
}

template <class Number> static std::optional<Number> ParseNumber(std::string_view text) {
    // from_chars takes a minus but no plus, so "+5" loses its sign here. "+-5" keeps its plus and
    // is refused.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text: "5x" gives nothing, and neither does a number out of
    // range.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

/// One entry: a key, and what stands after its colon.
struct Entry {
    std::string key, value;

    template <class Number> Number Parse(std::string_view what) const {
        if (auto number = ParseNumber<Number>(value)) return *number;
        Refuse(what);
    }
    [[noreturn]] void Refuse(std::string_view what) const {
        throw std::invalid_argument(Format("Failed to parse {0}! Key: {1}, Value: {2}", what, key, value));
    }

    /// One that was calculated is rounded.
    int ParseItemCount() const {
        // Whole numbers in range return here and never pass through floating point.
        if (auto count = ParseNumber<int>(value)) return *count;
        double number = Parse<double>("item count");
        float rounded = std::nearbyint(float(number));
        // The test is negated so that NaN, which from_chars can read, is refused too. 3000000000
        // doesn't fit an int, parses as a double and is refused here, before the cast to int would
        // be undefined.
        if (!(std::abs(rounded) < 0x1p31f)) Refuse("item count");
        Log::Warning("Floating point counter '{0}' rounded to {1}. ItemName: {2}", number, int(rounded), key);
        return int(rounded);
    }

    int ParseRegion() const {
        // The names are compared without regard to case, so "current" and "Current" mean the same.
        // Other values must be region numbers.
        for (auto constant : {ItemIds::CoinsRegionsConstants::Actual, ItemIds::CoinsRegionsConstants::Current})
            if (ToLower(value) == ToLower(ToText(constant))) return int(constant);
        return Parse<int>("region num");
    }
};

/// What the record is called and how it is shown and sold.
static bool SetAttribute(CashData& record, const Entry& entry) {
    // False means that the key is no attribute and the entry is still to be handled; a bad number
    // throws instead.
    const auto& [key, value] = entry;
    if (key == "CashId" || key == "RewardId") record.CashId = value;
    else if (key == "Valuation") record.SetValuation(value);
    else if (key == "Avatar") record.avatar = value;
    else if (key == "WardrobeReward") record.SetWardrobeReward(value);
    else if (key == "PetsReward") record.SetPetsReward(value);
    else if (key == "ApplePriceTier") record.ApplePriceTier = entry.Parse<int>("number");
    else if (key == "DollarPrice") record.DollarPrice = entry.Parse<int>("number");
    else if (key == "PricingTemplate") record.PricingTemplate = entry.Parse<std::uint64_t>("number");
    else return false;
    return true;
}

static void SetItem(CashData& record, const Entry& entry) {
    // These points take whole numbers only: "2.5" throws here, while ParseItemCount would round
    // it.
    if (entry.key == ItemIds::HotelQuestPoints || entry.key.ends_with("_HotelQuestPoints"))
        return record.SetItemAmount(entry.key, entry.Parse<int>("HotelQuestPoints count"));
    int count = entry.ParseItemCount();
    BoosterName booster;
    BuffName buff;
    CurrencyName currency;
    if (FromText(entry.key, booster)) record.SetBooster(booster, count);
    else if (FromText(entry.key, buff)) record.SetBuff(buff, count);
    else if (FromText(entry.key, currency)) record.SetCurrency(currency, count);
    else record.SetItemAmount(entry.key, count);
}

/// Some ids say more than a name, and must be written well.
static bool IsValidItemName(std::string_view id) {
    // An id of this kind is judged by its sale data alone; the branch pattern isn't looked at.
    if (BankCrystalSaleUtils::IsBankCrystalSaleItem(id)) return BankCrystalSaleUtils::TryExtractSaleItemData(id).has_value();
    return !ContainsDeBranchedPattern(id) || IsValidBranchPattern(id);
}

CashData ParseCashData(std::string_view text) {
    CashData record;
    // Amount and region come in separate entries and in either order, so they are gathered here
    // and set after the loop. Without a CoinRegion the coins go to the Actual region.
    RegionCoin coins{int(ItemIds::CoinsRegionsConstants::Actual), 0};
    for (std::string& piece : Split(text, ", ")) {
        std::erase(piece, '"');
        std::vector<std::string> parts = Split(piece, ":");
        // A piece without a value, such as "Crystal" or "Crystal:", is skipped without an error.
        // Of "a:1:2" only the first two parts count.
        if (parts.size() < 2) continue;
        Entry entry{Trim(parts[0]), Trim(parts[1])};
        if (!IsValidItemName(entry.key)) throw std::invalid_argument("Invalid custom itemName. ItemName: " + entry.key);
        if (SetAttribute(record, entry)) continue;
        if (entry.key == ItemIds::Coins) coins.amount = entry.Parse<int>("coins count");
        else if (entry.key == "CoinRegion") coins.regionNum = entry.ParseRegion();
        else SetItem(record, entry);
    }
    // A region without coins leaves no trace in the record.
    if (coins.amount != 0) record.SetRegionCoins(coins.regionNum, coins.amount);
    return record;
}

// The quotes are harmless to ParseCashData, which erases them from each piece.
std::string ComposeSimpleParsableCashString(std::string_view itemString, int count) { return Format("\"{0}\":\"{1}\"", itemString, count); }

CashData ComposeCashDataFromItemString(std::string_view itemString, int count) {
    return ParseCashData(ComposeSimpleParsableCashString(itemString, count));
}

}
