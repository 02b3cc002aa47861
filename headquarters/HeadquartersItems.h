#pragma once
#include "engine/object/Owned.h"
#include <vector>

namespace velmora {

class Headquarters;
class IExternalWalletController;

/// All that begins with "HQ_": four currencies, and what acts instead of being kept.
std::vector<Owned<IExternalWalletController>> MakeHeadquartersItems(Headquarters& house);

}
