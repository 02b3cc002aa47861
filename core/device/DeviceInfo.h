#pragma once
#include <string>
#include <string_view>

namespace velmora {

int SystemMemoryMegabytes();
int FreeDiskMegabytes();   // where the game keeps its files
std::string DeviceModel();
std::string DeviceLanguage();                               // as "German"; empty for a rare one
std::string_view LanguageCode(std::string_view language);   // "de" of "German"; empty for a rare one
std::string DeviceCountry();                                // as "DE"; empty when it does not say
std::string DeviceUser();                                   // as he is called when he signs in to it
/// Tells this device from all others; empty when it has nothing to be known by.
std::string DeviceId();

}
