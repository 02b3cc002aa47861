#pragma once
#include "engine/object/Object.h"
#include "shop/ads/IAdsAdapter.h"

namespace velmora {

/// Always has an ad, but shows nothing, so nobody is paid: testers see what features make of that.
class AdsAdapterStub : public Object, public IAdsAdapter {
public:
    std::string_view SourceName() const override { return "stub"; }
    Task<bool> Initialize() override { co_return true; }
    bool IsReady(AdFormat) const override { return true; }
    bool NeedsNetwork() const override { return false; }
    Task<AdEnd> Show(AdFormat, std::string, std::function<void()>) override { co_return AdEnd::BrokenOff; }
};

}
