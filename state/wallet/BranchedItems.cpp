/*
 * Takes apart item ids that carry a branch, a hotel or an expedition type in brackets, and finds
 * branched items in a cash record. TryExtractItemInfo does the parsing for branches, and the
 * functions for records and for defaults build on it. A malformed id is neither logged nor thrown
 * on: it gives nothing, or the default where there is one.
 */
#include "state/wallet/BranchedItems.h"
#include "state/progress/HotelsId.h"

namespace velmora {

// Each pattern includes its opening bracket, which is why the search for the closing one starts at
// depth 1.
static constexpr std::string_view BranchPattern = "Branch[", HotelPattern = "Hotel[", ExpeditionTypePattern = "ExpeditionType[";

/// The bracket that closes one opened just before the start.
static std::size_t FindClosingBracket(std::string_view text, std::size_t start) {
    int depth = 1;
    for (std::size_t i = start; i < text.size(); ++i) {
        if (text[i] == '[') ++depth;
        // Inner pairs are skipped: in "a[b]c]" the bracket after b only returns the depth to 1,
        // and the last one, at 5, is the answer.
        if (text[i] == ']' && --depth == 0) return i;
    }
    return text.npos;
}

/// What stands in the first brackets of this kind; empty when there are none.
static std::string_view ExtractItem(std::string_view text, std::string_view pattern) {
    std::size_t found = text.find(pattern);
    if (found == text.npos) return {};
    std::size_t start = found + pattern.size(), end = FindClosingBracket(text, start);
    // A bracket that is never closed counts as none at all.
    return end == text.npos ? std::string_view() : text.substr(start, end - start);
}

bool ContainsDeBranchedPattern(std::string_view itemId) { return itemId.starts_with(BranchPattern); }

std::optional<BranchedItemInfo> TryExtractItemInfo(std::string_view itemId) {
    if (!ContainsDeBranchedPattern(itemId)) return {};
    std::string_view branch = ExtractItem(itemId, BranchPattern);
    if (branch.empty()) return {};
    // "Branch[Core]_Hotel[Regrata]_Coin-2" gives the name "Coin-2". Without an underscore the name
    // stays empty, but the id still counts as branched.
    std::size_t last = itemId.rfind('_');
    BranchedItemInfo info;
    info.originalName = itemId;
    info.deBranchedItemName = last == itemId.npos ? "" : itemId.substr(last + 1);
    info.branch = branch;
    info.hotelName = ExtractItem(itemId, HotelPattern);
    return info;
}

BranchedItemInfo GetDeCodedOrDefaultItemInfo(std::string_view itemId, std::string_view branch, std::string_view hotelName) {
    // Drops the expedition part, so originalName does not contain it either. The new view points
    // into the caller's text and stays valid when item is gone.
    if (auto item = TryExtractExpeditionTypeItem(itemId)) itemId = item->itemId;
    if (auto info = TryExtractItemInfo(itemId)) return *info;
    return {.originalName = std::string(itemId),
            .deBranchedItemName = std::string(itemId),
            .branch = std::string(branch),
            .hotelName = std::string(hotelName)};
}

bool IsValidBranchPattern(std::string_view itemId) {
    auto info = TryExtractItemInfo(itemId);
    // Only the branch is compared with the known hotel ids; the hotel's name is not checked.
    return info && HotelsId::IsHotelId(info->branch);
}

std::vector<BranchedItemInfo> GetBranchedItems(const CashData& record) {
    std::vector<BranchedItemInfo> items;
    for (const auto& [id, amount] : record.Items())
        if (auto info = TryExtractItemInfo(id)) {
            // Amounts are known only here, from the record; parsing an id alone leaves 0.
            info->itemAmount = amount;
            items.push_back(std::move(*info));
        }
    return items;
}

std::optional<BranchedItemInfo> GetBranchedItem(const CashData& record, std::string_view pureItemName) {
    // The first match in the record's order wins when several branches hold an item of this name.
    // The list is a temporary, so its entry can be moved out.
    for (BranchedItemInfo& info : GetBranchedItems(record))
        if (info.deBranchedItemName == pureItemName) return std::move(info);
    return {};
}

std::optional<ExpeditionTypeItem> TryExtractExpeditionTypeItem(std::string_view itemId) {
    if (!itemId.starts_with(ExpeditionTypePattern)) return {};
    std::string_view type = ExtractItem(itemId, ExpeditionTypePattern);
    if (type.empty()) return {};
    // The 1 is the closing bracket: for "Jungle" 15 + 6 + 1 skips 22 characters, and the rest
    // begins with the underscore.
    std::string_view rest = itemId.substr(ExpeditionTypePattern.size() + type.size() + 1);
    if (!rest.starts_with('_')) return {};
    rest.remove_prefix(1);
    if (rest != ItemIds::ExpeditionBattlePassToken && rest != ItemIds::ExpeditionBattlePassTicket) return {};
    // Both parts are views into itemId and must not outlive its text.
    return ExpeditionTypeItem{type, rest};
}

}
