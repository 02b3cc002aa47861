/*
 * Turns typed names and region numbers into item ids and back. Ids of currencies, boosters, tokens
 * and buffs come from tables made of their enumerations, built at first use and then searched from
 * the front. Coin ids carry a number instead and are parsed. GetItemType combines both ways to
 * sort an id into a family.
 */
#include "state/wallet/ItemIds.h"
#include "engine/Format.h"
#include "engine/message/Descriptor.h"
#include <charconv>

namespace velmora::ItemIds {

std::string GetRegionCoinId(int region) { return Format("{0}{1}", Coins, region); }

// The rest after "Coin" must be one whole number: "Coin12" gives 12 and "Coin-2" gives -2. Plain
// "Coin", "Coin3x" and a number too large for an int give nothing.
std::optional<int> GetRegionOfRegionalCoin(std::string_view itemId) {
    if (!itemId.starts_with(Coins)) return {};
    int region = 0;
    const char *begin = itemId.data() + Coins.size(), *end = itemId.data() + itemId.size();
    auto [stop, error] = std::from_chars(begin, end, region);
    return error == std::errc() && stop == end ? std::optional(region) : std::nullopt;
}

std::optional<int> TryGetCoinsRegion(std::string_view itemId) {
    return itemId == Coins ? int(CoinsRegionsConstants::Actual) : GetRegionOfRegionalCoin(itemId);
}

// Keyed by the enumeration's value, with the ending put after the member's name.
template <class Name> static IdTable<Name> MakeTable(std::string_view ending) {
    IdTable<Name> ids;
    for (const auto& member : DescriptorOf(Name()).values) ids[Name(member.number)] = Format("{0}{1}", Name(member.number), ending);
    return ids;
}

const IdTable<CurrencyName>& CurrencyItemIds() {
    static const auto ids = MakeTable<CurrencyName>("Currency");
    return ids;
}
const IdTable<BoosterName>& BoosterItemIds() {
    static const auto ids = MakeTable<BoosterName>("Booster");
    return ids;
}
const IdTable<BoosterName>& TokenItemIds() {
    static const auto ids = MakeTable<BoosterName>("Tokens");
    return ids;
}
const IdTable<BuffName>& BuffItemIds() {
    static const auto ids = MakeTable<BuffName>("Buff");
    return ids;
}

// Nothing for an unknown id, so callers can try one family after another.
template <class Name> static std::optional<Name> FindName(const IdTable<Name>& ids, std::string_view itemId) {
    for (const auto& [name, id] : ids)
        if (id == itemId) return name;
    return {};
}

std::optional<CurrencyName> TryGetCurrencyName(std::string_view itemId) { return FindName(CurrencyItemIds(), itemId); }
std::optional<BoosterName> TryGetBoosterName(std::string_view itemId) { return FindName(BoosterItemIds(), itemId); }
std::optional<BoosterName> TryGetTokenName(std::string_view itemId) { return FindName(TokenItemIds(), itemId); }
std::optional<BuffName> TryGetBuffName(std::string_view itemId) { return FindName(BuffItemIds(), itemId); }

// An id fits one family at most, because the table endings differ and a coin id ends in its number
// or is just "Coin".
ItemType GetItemType(std::string_view itemId) {
    if (TryGetCoinsRegion(itemId)) return ItemType::Coins;
    if (TryGetCurrencyName(itemId)) return ItemType::Currencies;
    if (TryGetBoosterName(itemId)) return ItemType::Boosters;
    if (TryGetTokenName(itemId)) return ItemType::Tokens;
    if (TryGetBuffName(itemId)) return ItemType::Buffs;
    return ItemType::Common;
}

}
