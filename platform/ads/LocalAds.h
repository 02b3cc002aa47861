#pragma once
#include "core/settings/RemoteSwitch.h"
#include "shop/ads/IAdsAdapter.h"

namespace velmora {

class TcfConsentController;
class WindowManager;

/// The advertisements of this machine: the game's own hotels and events. They need no network, and bring in as little as a real one does.
class LocalAds : public Object, public IAdsAdapter {
public:
    std::string_view SourceName() const override { return "dummy"; }
    Task<bool> Initialize() override;
    bool IsReady(AdFormat) const override;
    bool NeedsNetwork() const override { return false; }
    bool IsRefused() const override;
    Task<AdEnd> Show(AdFormat format, std::string place, std::function<void()> onOpened) override;
    std::optional<double> LastAdRevenue(AdFormat) const override { return revenue; }

private:
    static constexpr double revenue = 0.0013;   // dollars, of each
    Task<> Load();
    void OnConsentChanged() { OnReadyChanged(); }

    TcfConsentController& consent = Inject();
    Lazy<WindowManager> windows = Inject();
    RemoteSwitch remote{"X3MRemoteData"};
    bool isReady = false;
    int next = 0;
};

}
