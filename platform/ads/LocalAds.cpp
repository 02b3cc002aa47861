/*
 * Shows the game's own pictures as ads, one at a time. Initialize goes on only if the remote
 * switch is on, then settles consent and starts the first Load. Show uses up the ready ad and
 * starts the next Load, so isReady is false from the opening of one ad until the loading time
 * after it.
 */
#include "platform/ads/LocalAds.h"
#include "platform/consent/TcfConsentController.h"
#include "shop/ads/DummyAd.h"
#include "ui/windows/WindowManager.h"
#include <iterator>
#include <memory>

namespace velmora {

static constexpr double loadingTime = 3;   // seconds, until there is another one
static constexpr LocalAd localAds[] = {
    {"pictures/coral-palace", "Ads/CoralPalace"},
    {"pictures/alpenglow", "Ads/Alpenglow"},
    {"pictures/hotels/LanternLagoon", "Ads/LanternLagoon"},
    {"pictures/old-new-york", "Ads/OldNewYork"},
    {"pictures/maple-manor", "Ads/MapleManor"},
};

Task<bool> LocalAds::Initialize() {
    if (co_await remote.Ask() != SwitchState::On) co_return false;
    // Listens before the consent is initialized, so that a change during that wait is heard too.
    Listen<&LocalAds::OnConsentChanged>(consent.Updated);
    co_await consent.Initialize();
    Load();
    co_return true;
}

// Before the consent is ready its answer is still open, which is not yet a refusal.
bool LocalAds::IsRefused() const { return consent.IsReady() && !consent.MayShowAds(); }
bool LocalAds::IsReady(AdFormat) const { return isReady && consent.MayShowAds(); }

Task<> LocalAds::Load() {
    co_await RealSeconds(loadingTime);
    isReady = true;
    OnReadyChanged();
}

Task<AdEnd> LocalAds::Show(AdFormat format, std::string place, std::function<void()> onOpened) {
    isReady = false;
    OnReadyChanged();
    // Shared with both callbacks, which the window gets as copies. It stays Failed if the ad never
    // opens.
    auto end = std::make_shared<AdEnd>(AdEnd::Failed);
    const std::function<void()> tellOpened = [this, end, onOpened, format, place] {
        *end = format == AdFormat::Interstitial ? AdEnd::Seen : AdEnd::BrokenOff;
        onOpened();
        OnImpression(AdImpression{format, place, revenue});
    };
    const std::function<void()> tellSeen = [end] { *end = AdEnd::Seen; };
    co_await windows->ShowWindowCoroutine<DummyAd>("ads", localAds[next++ % std::size(localAds)], tellOpened, tellSeen);
    Load();
    co_return *end;
}

}
