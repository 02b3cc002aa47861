#pragma once
#include "state/wallet/CashData.h"

namespace velmora {

/// A face is given once; many events come back each year.
bool IsKnownFace(std::string_view item);
CashData WithoutKnownFaces(const CashData& reward);

}
