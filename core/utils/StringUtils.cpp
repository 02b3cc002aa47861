/*
 * Turns names into snake case and matches typed words against names. For the match both texts are
 * lowered and split into words, and one typed part inside one word is enough.
 */
#include "core/utils/StringUtils.h"
#include "engine/Format.h"
#include <algorithm>
#include <vector>

namespace velmora {

std::string ToSnakeCase(std::string_view text) {
    std::string snake;
    for (char letter : text) {
        bool isLarge = letter >= 'A' && letter <= 'Z';
        // Each capital starts a word, so "ID" becomes "i_d".
        if (isLarge && !snake.empty()) snake += '_';
        snake += isLarge ? char(letter - 'A' + 'a') : letter;
    }
    return snake;
}

/// Two separators in a row have an empty word between them.
static std::vector<std::string> Words(std::string_view text, std::string_view separators) {
    std::vector<std::string> words{""};
    for (char letter : ToLower(text))
        if (separators.find(letter) != separators.npos) words.emplace_back();
        else words.back() += letter;
    return words;
}

bool IsNameSimilar(std::string_view typed, std::string_view name) {
    std::vector<std::string> wanted = Words(typed, " "), has = Words(name, " _");
    return std::ranges::any_of(has, [&](const std::string& word) {
        // An empty part is found in every word, so an empty text or "gold " with its trailing
        // space matches all names.
        return std::ranges::any_of(wanted, [&](const std::string& part) { return word.find(part) != word.npos; });
    });
}

}
