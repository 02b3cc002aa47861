/*
 * Takes markup out of a text by searching for known tags, not by parsing. RemoveRichText runs
 * through both tables and starts again as long as a round has removed something; RemoveTextValue
 * makes a single pass for its own brackets.
 */
#include "engine/ui/RichTextHelper.h"
#include "engine/Format.h"

namespace velmora {

// Matched whole and in this case only: "<b>" goes, "<B>" stays.
static constexpr std::string_view tags[] = {"br", "b", "i", "u", "s", "sup", "sub", "allcaps", "smallcaps", "uppercase"};
// Matched by their beginning, so "<margin" also takes "<margin-left=5>". The longer names are
// still needed for their closing tags, which are matched whole.
static constexpr std::string_view tagsWithValue[] = {
    "color",  "align",        "size",         "cspace", "font",   "indent",  "line-height", "line-indent", "link",
    "margin", "margin-left",  "margin-right", "mark",   "mspace", "noparse", "nobr",        "page",        "pos",
    "space",  "sprite index", "sprite name",  "sprite", "style",  "voffset", "width"};

/// All that begins and ends so, whatever the case of the beginning. What does not end stays.
static void RemoveBetween(std::string& text, const std::string& begin, std::string_view end) {
    // Only the text is lowered, so `begin` has to be in lower case. The search goes on at the same
    // place, where the rest has moved up.
    for (std::size_t at = 0; (at = ToLower(text).find(begin, at)) != text.npos;) {
        const std::size_t last = text.find(end, at + begin.size());
        // No later beginning could find an end either.
        if (last == text.npos) return;
        text.erase(at, last + end.size() - at);
    }
}

static void RemoveAll(std::string& text, const std::string& word) {
    for (std::size_t at = 0; (at = text.find(word, at)) != text.npos;) text.erase(at, word.size());
}

std::string RemoveRichText(std::string text) {
    if (text.find('<') == text.npos) return text;
    const std::size_t length = text.size();
    for (std::string_view tag : tagsWithValue) {
        RemoveBetween(text, Format("<{0}", tag), ">");
        RemoveAll(text, Format("</{0}>", tag));
    }
    for (std::string_view tag : tags) {
        RemoveAll(text, Format("<{0}>", tag));
        RemoveAll(text, Format("</{0}>", tag));
    }
    // "<si<b>ze=900>large" loses "<b>" in the first round and "<size=900>" in the second. It ends
    // because each further round needs a shorter text.
    return text.size() < length ? RemoveRichText(std::move(text)) : text;   // what stood around it may be markup now
}

std::string RemoveTextValue(std::string text) {
    RemoveBetween(text, "{[", "]}");
    return text;
}

}
