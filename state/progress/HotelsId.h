#pragma once
#include <string_view>

/// The hotel branches that code names (HotelBranches() has them all), and words that stand in settings for a hotel or its balance.
namespace velmora::HotelsId {

inline constexpr std::string_view CoreHotelId = "Core";
inline constexpr std::string_view BonusHotelId = "Bonus";
inline constexpr std::string_view AlternativeHotelId = "Alternative";
inline constexpr std::string_view RenovationHotelId = "Renovation";

inline constexpr std::string_view DefaultBalanceId = "Default";
inline constexpr std::string_view AnyHotelStatus = "Any";
inline constexpr std::string_view CurrentHotelStatus = "Current";

bool IsHotelId(std::string_view id);   // logs one that is none
bool IsDefaultBalance(std::string_view id);
bool IsValidHotelStatus(std::string_view status);

}
