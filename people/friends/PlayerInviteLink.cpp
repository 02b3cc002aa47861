/*
 * Packs the 16 bytes of a GUID into 22 letters that fit into a URL, unpacks them again, and builds
 * and reads the links that carry them. Both directions refuse malformed input with an empty
 * optional.
 */
#include "people/friends/PlayerInviteLink.h"
#include "core/device/DeviceInfo.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/file/Base64.h"
#include "engine/file/Digest.h"
#include "engine/object/Inject.h"
#include <algorithm>
#include <charconv>

namespace velmora {

static constexpr std::size_t guidLength = 36, shortLength = 22;
static constexpr std::size_t hyphens[] = {8, 13, 18, 23};
// The order is its own inverse, so Reordered serves both directions: 0b 7c 5a 52 becomes 52 5a 7c
// 0b, and the same step turns it back. It needs 16 bytes.
static constexpr std::size_t byteOrder[] = {3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15};   // of the three first numbers
static constexpr std::string_view idKey = "u=";

static std::string Reordered(const std::string& bytes) {
    std::string reordered;
    for (const std::size_t place : byteOrder) reordered += bytes[place];
    return reordered;
}

std::optional<std::string> UrlFriendlyGuidShortener::TryShorten(std::string_view guid) {
    if (guid.size() != guidLength) return {};
    std::string digits(guid), bytes;
    for (const std::size_t hyphen : hyphens)
        if (digits[hyphen] != '-') return {};
    std::erase(digits, '-');
    // A fifth hyphen elsewhere would have been erased too and leaves fewer than 32 digits.
    if (digits.size() != 32) return {};
    for (const char* digit = digits.data(); digit < digits.data() + digits.size(); digit += 2) {
        unsigned char byte = 0;
        if (std::from_chars(digit, digit + 2, byte, 16).ptr != digit + 2) return {};
        bytes += char(byte);
    }
    // Base64 makes 24 letters of 16 bytes, the last two of them padding, which is cut off here and
    // put back in TryUnShorten.
    std::string id = ToBase64(Reordered(bytes)).substr(0, shortLength);
    std::ranges::replace(id, '/', '_');
    std::ranges::replace(id, '+', '-');
    return id;
}

std::optional<std::string> UrlFriendlyGuidShortener::TryUnShorten(std::string_view shortId) {
    if (shortId.size() != shortLength) return {};
    std::string base64(shortId);
    std::ranges::replace(base64, '_', '/');
    std::ranges::replace(base64, '-', '+');
    const std::optional<std::string> bytes = FromBase64(base64 + "==");
    if (!bytes || bytes->size() != 16) return {};
    std::string guid = ToHex(Reordered(*bytes));
    for (const std::size_t hyphen : hyphens) guid.insert(hyphen, "-");
    // 22 letters hold 132 bits for 128 bits of id, so 16 different last letters decode to the same
    // bytes. Shortening again lets one spelling through.
    if (TryShorten(guid) != shortId) return {};   // other letters would mean the same id
    return guid;
}

std::string PlayerInviteShortLinkGenerator::GetInviteLink(std::string_view shortId) {
    Texts& texts = Inject();
    return Format("{0}/invitefriends?{1}{2}&hl={3}", texts.Get("Links/Home"), idKey, shortId, LanguageCode(texts.Language()));
}

std::optional<std::string> PlayerInviteShortLinkGenerator::FindInvitation(std::string_view text) {
    // At most 22 letters after the key are taken, which drops "&hl=" and whatever follows. Without
    // the key the whole text has to be the id.
    if (const std::size_t key = text.find(idKey); key != text.npos) text = text.substr(key + idKey.size(), shortLength);
    return UrlFriendlyGuidShortener::TryUnShorten(text);
}

}
