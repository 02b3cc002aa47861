/*
 * Keeps the ad buttons in step with the state of their ad. The base class listens to the ad and
 * network events, and each of them ends in the virtual Refresh. The plain button hides there when
 * no ad is loaded, whereas AdButton stays visible and swaps its caption for a timer or a text.
 */
#include "shop/ads/AdButtons.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/SettingsEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "shop/ads/AdsController.h"
#include "shop/ads/AdsGiveRewardController.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

template struct Components<AdButton, AdvertisingButton, RestoreLiveButton>;

void AdvertisingButton::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(adType));
}

void AdvertisingButton::OnCreate() {   // a hidden one listens, too
    Listen<Ads_AvailabilityChanged, &AdvertisingButton::Refresh>();
    Listen<Ads_TimerStatusChanged, &AdvertisingButton::Refresh>();
    Listen<Network_ConnectionStatusChanged, &AdvertisingButton::Refresh>();
    Refresh();
}

void AdvertisingButton::Set(AdTypes type) {
    adType = type;
    Refresh();
}

void AdvertisingButton::SetActiveExternal(bool isWanted) {
    isActiveExternal = isWanted;
    Refresh();
}

void AdvertisingButton::Refresh() { SetActive(isActiveExternal && ads.IsAdAvailableAndLoaded(adType)); }

void AdButton::Describe(Fields& f) {
    AdvertisingButton::Describe(f);
    f(FIELDS(caption, timer));
}

void AdButton::OnCreate() {
    AdvertisingButton::OnCreate();
    // The base does not listen to this one, but the time left has to move on.
    Listen<Ads_TimerChange, &AdButton::Refresh>();
}

void AdButton::Refresh() {
    using enum FeatureAdStatus;
    const FeatureAdStatus status = ads.GetAdStatus(adType);
    SetInteractable(status == Available);
    caption->SetActive(status == Available);
    timer->SetActive(status != Available);
    // Only NotAvailable has a time to count down; the other states show a text in the same place.
    if (status == NotAvailable) timer->Set(ads.GetAdTimeLeft(adType));
    else timer->Set(status == NoConnection ? "Televisor/Connection_Tooltip" : "Advertising/AdsOrder/Loading");
}

void RestoreLiveButton::OnCreate() {
    AdvertisingButton::OnCreate();
    // The base has already refreshed with the type it had, so Set puts in the right one and
    // refreshes again.
    Set(AdTypes::RestoreLive);
    Listen<&RestoreLiveButton::Restore>(OnClick);
}

void RestoreLiveButton::Restore() { rewards.RestoreLive(); }

}
