#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// What may stand in a name. Letters and digits are those of any script.
class NameHandlerHelper {
public:
    /// Letters that an input field refuses.
    static constexpr std::string_view UnionNameForbidden =
        "@#$&/\\*\"%|√△£€¢{}©®™✓✔☑[]÷×°:;¥￦¿¡»«◙₽☆♣♦♥♠■○,¶№";
    static constexpr std::string_view UserNameForbidden =
        "@#$&/\\*\"%|√△£€¢{}©®™✓✔☑[]÷×°:;¥￦¿¡»«◙₽☆♣♦♥♠■○,¶№+()!^=?";

    /// Who writes dots between the letters of a bad word has written it: they and their like don't count.
    static std::string GetNameWithoutSpecialSymbols(std::string_view name);
    /// Letters and digits, beside the signs that don't count.
    static bool HasOnlyAllowedSymbols(std::string_view text);
    static bool HasOnlyAllowedSymbolsAndSpaces(std::string_view text);
    /// Nobody would see it: spaces, and letters without width.
    static bool IsBlank(std::string_view text);
    static constexpr int LongestUserName = 16;
};

}
