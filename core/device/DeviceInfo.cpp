/*
 * Asks the operating system and its files for facts about the device; nothing is cached, so each
 * call reads anew. What can't be read becomes 0 or an empty string in most functions, and callers
 * must expect that. The language table serves both directions, from locale code to English name
 * and back.
 */
#include "core/device/DeviceInfo.h"
#include "engine/file/Digest.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include <cstdlib>
#include <filesystem>
#include <pwd.h>
#include <unistd.h>

namespace velmora {

// The product needs 64 bits before the shift: 4194304 pages of 4096 bytes are 16384 MB.
int SystemMemoryMegabytes() { return int(std::int64_t(::sysconf(_SC_PHYS_PAGES)) * ::sysconf(_SC_PAGESIZE) >> 20); }

int FreeDiskMegabytes() {
    std::error_code error;
    std::uintmax_t free = std::filesystem::space(Folders::Persistent(), error).available;
    return error ? 0 : int(free >> 20);
}

std::string DeviceModel() {
    std::string model = ReadWhole("/sys/devices/virtual/dmi/id/product_name").value_or("");
    // The file ends its text with a newline; without one, npos keeps the whole text.
    return model.substr(0, model.find('\n'));
}

static constexpr std::pair<std::string_view, std::string_view> languages[] = {
    {"en", "English"},    {"de", "German"},  {"fr", "French"},    {"es", "Spanish"}, {"it", "Italian"},
    {"pt", "Portuguese"}, {"ru", "Russian"}, {"uk", "Ukrainian"}, {"pl", "Polish"},  {"tr", "Turkish"},
    {"nl", "Dutch"},      {"cs", "Czech"},   {"ja", "Japanese"},  {"ko", "Korean"},  {"zh", "Chinese"},
};

std::string DeviceLanguage() {
    // A variable whose value starts with no code in the table, such as "C", leaves the question to
    // the next one.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* set = std::getenv(variable); set && *set)
            for (const auto& [code, name] : languages)
                if (std::string_view(set).starts_with(code)) return std::string(name);
    return "";
}

/// "de_DE.UTF-8"
std::string DeviceCountry() {
    for (const char* variable : {"LC_ALL", "LC_MONETARY", "LANG"})
        if (const char* set = std::getenv(variable); set && *set) {
            const std::string_view locale = set;
            // "fr_CA.UTF-8" gives "CA". Here the first variable that is set decides, even when it
            // names no country.
            return locale.size() >= 5 && locale[2] == '_' ? std::string(locale.substr(3, 2)) : "";
        }
    return "";
}

std::string_view LanguageCode(std::string_view language) {
    for (const auto& [code, name] : languages)
        if (name == language) return code;
    return "";
}

/// The machine's own number stays on the machine.
std::string DeviceUser() {
    const passwd* user = ::getpwuid(::getuid());
    // A user without an entry, or with an empty name, is called by his number.
    return user && *user->pw_name ? user->pw_name : std::to_string(::getuid());
}

std::string DeviceId() {
    std::string machine = ReadWhole("/etc/machine-id").value_or("");
    // The hash covers the file's text as read, newline included, so trimming it or changing the
    // prefix would give every device a new id. 32 hex digits are 128 bits.
    return machine.empty() ? "" : ToHex(Sha256("velmora " + machine)).substr(0, 32);
}

}
