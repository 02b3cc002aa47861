#pragma once
#include <string_view>

/// The hotel branches that code names (HotelBranches() has them all), and the balance that each has at first.
namespace velmora::HotelsId {

inline constexpr std::string_view CoreHotelId = "Core";
inline constexpr std::string_view BonusHotelId = "Bonus";
inline constexpr std::string_view AlternativeHotelId = "Alternative";
inline constexpr std::string_view RenovationHotelId = "Renovation";

inline constexpr std::string_view DefaultBalanceId = "Default";

bool IsHotelId(std::string_view id);   // logs one that is none

}
