/*
 * Turns the three numbers of a level into text, a sortable number, a saved record or a packed
 * 64-bit value, and all but the sortable number back again. Split feeds the three text readers,
 * which differ in strictness: one gives the whole level or Unknown, one keeps what it can and
 * logs, one looks only for digits. Pack and Unpack share the bit widths, so ToInt64 and FromInt64
 * have to change together.
 */
#include "state/progress/LevelId.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "state/progress/LevelIdUtils.h"
#include <algorithm>
#include <cctype>
#include <stdexcept>

namespace velmora {

// Gives at least one part even for empty text, so parts[0] exists for the readers. The parts point
// into the caller's text.
static std::vector<std::string_view> Split(std::string_view text) {
    std::vector<std::string_view> parts;
    for (std::size_t dash; (dash = text.find('-')) != text.npos; text.remove_prefix(dash + 1)) parts.push_back(text.substr(0, dash));
    parts.push_back(text);
    return parts;
}

std::string LevelId::ToString() const { return Format("{0}-{1}-{2:D3}", region, location, level); }

LevelId LevelId::TryLoadFromString(std::string_view text) {
    auto parts = Split(text);
    LevelId id;
    bool isRead = parts.size() == 3 && TryParseWhole(parts[0], id.region) && TryParseWhole(parts[1], id.location) && TryParseWhole(parts[2], id.level);
    return isRead ? id : Unknown;
}

LevelId& LevelId::LoadFromString(std::string_view text) {
    auto parts = Split(text);
    if (parts.size() != 3) Log::Error("Load from string failed! Incorrect string format");
    if (!TryParseWhole(parts[0], region)) Log::Error("Failed to parse region string!");
    if (parts.size() > 1 && !TryParseWhole(parts[1], location)) Log::Error("Failed to parse location string!");
    if (parts.size() > 2 && !TryParseWhole(parts[2], level)) Log::Error("Failed to parse level string");
    return *this;
}

// Range is not checked: "99999999999-0-1" passes, though TryLoadFromString gives Unknown for it.
bool LevelId::ValidateString(std::string_view text) {
    auto isNumber = [](std::string_view part) {
        return !part.empty() && std::all_of(part.begin(), part.end(), [](unsigned char c) { return std::isdigit(c); });
    };
    auto parts = Split(text);
    return parts.size() == 3 && std::all_of(parts.begin(), parts.end(), isNumber);
}

// Levels from 1000 on get the larger base: 0-5-001 gives 1'000'050'001 and 0-0-1000 gives
// 2'000'001'000, so the latter sorts after it. Unsigned sums wrap where signed ones would
// overflow.
int LevelId::GlobalLevel() const {
    constexpr int most = 1000;   // of a location, before those beyond
    return int(std::uint32_t(region) * 1'000'000 + std::uint32_t(location) * 10'000 + std::uint32_t(level) +
               (level < most ? 1'000'000'000u : 2'000'000'000u));
}

void LevelId::Describe(Fields& f) { f(FIELDS(region, location, level)); }

LevelId LevelIdUtils::ConvertToLevelId(const Shared<LevelIdData>& data) {
    return data ? LevelId(data->region, data->location, data->level) : LevelId::Unknown;
}

Shared<LevelIdData> LevelIdUtils::ConvertToLevelIdData(LevelId id) {
    auto data = New<LevelIdData>();
    CopyValue(*data, id);
    return data;
}

void LevelIdUtils::CopyValue(LevelIdData& data, LevelId id) {
    data.region = id.region;
    data.location = id.location;
    data.level = id.level;
}

static constexpr int LevelBits = 21, LocationBits = 21, RegionBits = 22;

// With 21 bits the range is -1048576 to 1048575. The mask drops the sign bits above the field,
// which would otherwise spill into the part next to it.
static std::uint64_t Pack(std::string_view name, int value, int bits) {
    int most = (1 << (bits - 1)) - 1;
    if (value > most || value < -most - 1)
        throw std::overflow_error(Format("The maximum allowed value for the {0} is {1}. Current value: {2}", name, most, value));
    return std::uint64_t(value) & ((1ull << bits) - 1);
}

/// The lowest bits as a signed number.
static int Unpack(std::int64_t value, int bits) { return int(std::int64_t(std::uint64_t(value) << (64 - bits)) >> (64 - bits)); }

std::int64_t LevelIdUtils::ToInt64(LevelId id) {
    return std::int64_t(Pack("region", id.region, RegionBits) << (LevelBits + LocationBits) |
                        Pack("location", id.location, LocationBits) << LevelBits | Pack("level", id.level, LevelBits));
}

// The region sits on top, so the signed shift alone restores its sign; the other two need Unpack
// to drop the bits above them.
LevelId LevelIdUtils::FromInt64(std::int64_t value) {
    return {int(value >> (LevelBits + LocationBits)), Unpack(value >> LevelBits, LocationBits), Unpack(value, LevelBits)};
}

}
