/*
 * Turns text into XML trees, and the text of attributes into values. A save goes from file to text
 * to tree: the text is decoded if it is base64, then parsed and walked once to turn away what
 * isn't wanted. Failure is a null document or an empty optional, so callers must test for it. The
 * number parsers build on each other: int and DateTime both go through the 64-bit one.
 */
#include "state/migration/XmlUtils.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/file/Base64.h"
#include "engine/file/File.h"
#include "engine/time/Clock.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace velmora::XmlUtils {

// 33,554,432 bytes, measured before base64 is decoded.
static constexpr std::uint64_t mostBytes = 32 << 20;
static constexpr int mostDepth = 32;

static XmlDocument TextToXmlDocument(std::string_view text) {
    struct Look : pugi::xml_tree_walker {
        // Top nodes have depth 0, so depths 0 to 31 pass. Text counts as a node too: inside an
        // element at depth 31 it is already too deep. Returning false ends the walk and makes
        // traverse fail.
        bool for_each(pugi::xml_node& node) override { return depth() < mostDepth && node.type() != pugi::node_doctype; }
    } look;
    auto document = std::make_shared<pugi::xml_document>();
    // Without parse_doctype the parser would skip a doctype silently and the walker would never
    // see it. load_buffer copies the text, so the caller's buffer may go afterwards.
    const bool isRead = document->load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_doctype);
    return isRead && document->traverse(look) ? document : nullptr;
}

XmlDocument LoadXmlDocumentFromText(std::string_view text) {
    if (text.size() > mostBytes) return nullptr;
    // Text that doesn't decode is parsed as it stands. The decoded string needs a name because the
    // next line only takes a view of it.
    const std::optional<std::string> decoded = FromBase64(text);
    return TextToXmlDocument(decoded ? *decoded : text);
}

XmlDocument LoadXmlDocumentFromSave(const std::string& path) {
    for (const std::string& file : {path, path + ".bac"}) {
        if (!HasFile(file)) continue;
        const std::optional<std::string> text = ReadWhole(file, mostBytes);
        if (XmlDocument document = text ? LoadXmlDocumentFromText(*text) : nullptr) return document;
        // Reached only by a file that exists but can't be used; a missing one is passed over
        // silently.
        Log::Warning("{0} can't be read.", file);
    }
    return nullptr;
}

static std::string_view Trim(std::string_view text) {
    constexpr std::string_view space = " \t\r\n";
    // In blank text nothing is found, so min cuts off the whole view; below, npos + 1 wraps to 0
    // and the result is empty.
    text.remove_prefix(std::min(text.find_first_not_of(space), text.size()));
    return text.substr(0, text.find_last_not_of(space) + 1);
}

template <> std::optional<bool> TryParse(std::string_view text) {
    const std::string word = ToLower(Trim(text));
    return word == "true" ? std::optional(true) : word == "false" ? std::optional(false) : std::nullopt;
}

template <> std::optional<std::int64_t> TryParse(std::string_view text) {
    std::string digits(Trim(text));
    if (digits.starts_with('(') && digits.ends_with(')')) digits = "-" + digits.substr(1, digits.size() - 2);
    // A sign at the end moves to the front: "3-" becomes "-3".
    if (digits.ends_with('-') || digits.ends_with('+')) digits = digits.back() + digits.substr(0, digits.size() - 1);
    // from_chars takes a minus but no plus.
    if (digits.starts_with('+')) digits.erase(0, 1);
    std::erase(digits, ',');
    const char* end = digits.data() + digits.size();
    std::int64_t whole = 0;
    // The number must reach the end of the text. "2.0" stops at the point and goes on to the
    // reading as a double.
    if (auto [stop, error] = std::from_chars(digits.data(), end, whole); error == std::errc() && stop == end) return whole;
    double real = 0;
    auto [stop, error] = std::from_chars(digits.data(), end, real);
    // Below 2^53 a double holds every whole number exactly. "2.0" gives 2, while "2.5", infinity
    // and NaN give nothing.
    const bool isWhole = error == std::errc() && stop == end && std::abs(real) < 0x1p53 && real == std::trunc(real);
    return isWhole ? std::optional(std::int64_t(real)) : std::nullopt;
}

template <> std::optional<int> TryParse(std::string_view text) {
    const auto whole = TryParse<std::int64_t>(text);
    // A number that doesn't fit changes in the cast, so 2147483648 gives nothing instead of a
    // negative number.
    return whole && *whole == int(*whole) ? std::optional(int(*whole)) : std::nullopt;
}

template <> std::optional<DateTime> TryParse(std::string_view text) {
    if (const auto seconds = TryParse<std::int64_t>(text)) return DateTime::FromUnixSeconds(*seconds);
    for (const char* pattern : {"yyyy-MM-dd HH-mm", "yyyy-MM-dd"})
        if (const auto date = DateTime::Parse(text, pattern)) return date;
    // This last form has no year, so the current local one is put in front: "05/03 14:30" is read
    // as 5 March of this year.
    return DateTime::Parse(Format("{0} {1}", Clock::LocalNow().Year(), text), "yyyy dd/MM HH:mm");
}

void AddToAttrValue(pugi::xml_node node, const char* name, double amount) {
    // The sum is made and clamped as a double, because casting one beyond the range of int is
    // undefined. The cast drops the fraction: 5 + 2.7 is stored as 7. A missing attribute counts
    // as 0 and is created.
    SetAttrValue(node, name, int(std::clamp(GetInt(node, name) + amount, double(INT32_MIN), double(INT32_MAX))));
}

// A part that is missing or unreadable becomes 0, which can't be told from a real 0.
LevelId GetLevelId(pugi::xml_node node) { return {GetInt(node, "region"), GetInt(node, "location"), GetInt(node, "level")}; }

}
