#pragma once
#include "engine/time/DateTime.h"

namespace velmora {

/// When a data set was made. Its stored form has 17 digits, with the hour of a 12-hour clock.
class ConfigVersion {
public:
    static constexpr std::string_view StringFormat = "yyyyMMddhhmmssfff", PrettyStringFormat = "yyyy-MM-dd hh:mm:ss:fff";

    ConfigVersion() = default;
    explicit ConfigVersion(DateTime date) : creationDate(date) {}
    /// False, and no date, for a text that is none.
    bool LoadFromString(std::string_view text);

    std::string ToString() const { return creationDate.ToText(StringFormat); }
    std::string ToPrettyString() const { return creationDate.ToText(PrettyStringFormat); }
    std::int64_t ToNumber() const;
    bool IsDefaultCreationDate() const { return creationDate == DateTime::Min; }
    bool operator==(const ConfigVersion&) const = default;

private:
    DateTime creationDate;
};

}
