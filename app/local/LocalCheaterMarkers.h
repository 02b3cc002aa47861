#pragma once
#include "core/debug/CheaterInfoProvider.h"
#include "engine/asset/Assets.h"

namespace velmora {

/// Without a server, the list of testers is a folder of the game's own content.
class LocalCheaterMarkers : public Object, public ICheaterMarkers {
public:
    Task<bool> Exists(std::string file) override { co_return assets.Has(file); }

private:
    Assets& assets = Inject();
};

}
