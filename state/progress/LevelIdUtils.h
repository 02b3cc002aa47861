#pragma once
#include "messages/LevelIdData.h"
#include "state/progress/LevelId.h"

namespace velmora {

using state::common::LevelIdData;

}

/// A level as it is saved, and as the one number that the server takes.
namespace velmora::LevelIdUtils {

LevelId ConvertToLevelId(const Shared<LevelIdData>& data);   // Unknown when there is none
Shared<LevelIdData> ConvertToLevelIdData(LevelId id);
void CopyValue(LevelIdData& data, LevelId id);

/// Where a level is, without its number: for comparing.
constexpr LevelId HotelOf(LevelId id) { return {id.region, id.location, 0}; }

std::int64_t ToInt64(LevelId id);   // throws when a part is too large for its bits
LevelId FromInt64(std::int64_t value);

}
