#pragma once
#include "engine/object/Inject.h"
#include "shop/ads/IAdsAdapter.h"

namespace velmora {

class TcfConsentController;
class WindowManager;

/// The advertisements of this machine: the game's own hotels and events. They need no network and bring in no money.
class LocalAds : public Object, public IAdsAdapter {
public:
    std::string_view SourceName() const override { return "dummy"; }
    Task<bool> Initialize() override;
    bool IsReady(AdFormat) const override;
    bool NeedsNetwork() const override { return false; }
    Task<AdEnd> Show(AdFormat format, std::function<void()> onOpened) override;

private:
    Task<> Load();
    void OnConsentChanged() { OnReadyChanged(); }

    TcfConsentController& consent = Inject();
    Lazy<WindowManager> windows = Inject();
    bool isReady = false;
    int next = 0;
};

}
