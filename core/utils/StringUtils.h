#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// "CurrencyName" becomes "currency_name".
std::string ToSnakeCase(std::string_view text);

/// Whether a typed word finds this name: one word of the name has one of the typed words in it, whatever the case.
bool IsNameSimilar(std::string_view typed, std::string_view name);

}
