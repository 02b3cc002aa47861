/*
 * Builds the debug page that shows how the advertising features stand and lets a tester push them
 * on. List reads the current values from the injected controllers and sets buttons and switches
 * beside them, whose callbacks act on the same controllers. The page keeps no ad state of its own.
 * The two television features share one way of being drawn, Show.
 */
#include "core/SceneSingleton.h"
#include "core/debug/DebugPage.h"
#include "core/time/TimeSpanExtensions.h"
#include "shop/adorder/AdsOrderController.h"
#include "shop/ads/AdsController.h"
#include "shop/ads/PlayerAttributionInfo.h"
#include "shop/flyingad/FlyingAdController.h"
#include "shop/flyingad/FlyingAdWidget.h"
#include "shop/interstitial/InterstitialAdsController.h"
#include "shop/noads/NoAdsOfferController.h"
#include "shop/television/TelevisorController.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// The declaration is enough, since the page only names this type when it asks the WindowManager
// for the window.
class OldTelevisorWindow;
namespace {

/// Every place that has ads: whether there is one now, how many were watched, how long the next one takes.
class AdsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        // Walks the enum by number up to this value, so a type placed after
        // DizerUzuzaGeneratorReload would be missing from the page until the bound is moved.
        for (int number = 0; number <= int(AdTypes::DizerUzuzaGeneratorReload); ++number) {
            const AdTypes type{number};
            // A type with an amount of zero gets no row and no buttons.
            if (ads.GetAdAmount(type) == 0) continue;
            const std::string name(ToText(type)), left = ToPrettyString(ads.GetAdTimeLeft(type));
            rows.Text("{0}: {1}, {2} of {3}, Cooldown: {4}", name, ads.GetAdStatus(type), ads.GetAdCount(type), ads.GetAdAmount(type), left)
                .Button("End " + name, [this, type] { ads.StopAdTimer(type); })
                .Button("Count " + name, [this, type] { ads.DebugStartAdCooldown(type); });
        }
        // Each id brings its own leading blank, which is why the two formats below have none after
        // the colon; an empty list leaves just the title.
        std::string left, received;
        for (const std::string& id : order.DebugGetAvailableRewardIds()) left += " " + id;
        for (const std::string& id : order.DebugGetReceivedRewardIds()) received += " " + id;
        rows.Text("Ad order: {0}", order.IsAvailable())
            .Button("As after a level", [this] { order.DebugEndLevel(); })
            .Button("Its reward", [this] { order.DebugReward(), CloseScreen(); });
        rows.Text("Its deck:{0}", left);
        rows.Text("Drawn:{0}", received);
        // The layer belongs to a scene and may be absent. A null balloon then reads as not flying
        // and hides the Fly button, while the other rows still appear.
        const Ref<FlyingAdWidget> balloon = layer ? layer->Widget() : nullptr;
        rows.Text("Flying ad: {0}, after an ad {1}, in any case {2}", flyingAd.CanShowAdWidget(),
                  ToPrettyString(flyingAd.LastRewardedAdTimeLeft()), ToPrettyString(flyingAd.LastShowWidgetTimeLeft()))
            .Button("After an ad", [this] { flyingAd.DebugResetRewardedAdTimer(); })
            .Button("In any case", [this] { flyingAd.DebugResetLastShowWidgetTimer(); });
        rows.Text("Flying: {0}, status {1}", balloon && balloon->IsFlying(), ads.GetAdStatus(AdTypes::FlyingAd));
        // Needs a balloon, one that is not under way already, and a reward for it to carry. The
        // callback holds its own Ref, because the button is pressed after List has returned.
        if (balloon && !balloon->IsFlying() && flyingAd.FlyingAdReward()) rows.Button("Fly", [this, balloon] { Fly(balloon); });
        if (flyingAd.FlyingAdReward()) rows.Button("Its present", [this] { flyingAd.DebugReceiveReward(); });
        rows.Text("{0}", interstitials.GetDebugInfo()).Button("Show one", [this] { return interstitials.ShowInterstitial(); });
        // The switch shows the saved flag but writes through Set, where the member pointer says
        // which flag to change. The next switch works the same way.
        rows.Switch("Also in the first days", saved.Data().interstitialSkipCheckDaysPassedAfterInstall,
                    [this](bool isOn) { saved.Set(&AdvertisingPersistentDataBase::interstitialSkipCheckDaysPassedAfterInstall, isOn); });
        rows.Switch("In place of those that pay", saved.Data().useInterstitialInsteadOfRewarded,
                    [this](bool isOn) { saved.Set(&AdvertisingPersistentDataBase::useInterstitialInsteadOfRewarded, isOn); });
        rows.Button("Offer to be rid of them", [this] { noAds.ActivateDebugMode(); });
        Show(rows, "Televisor", televisor);
        Show(rows, "UniqueHotelTV", uniqueHotelTV);
        rows.Button("The old television", [this] { windows.ShowWindow(windowType<OldTelevisorWindow>, "debug"); });
        rows.Text("{0}", campaign.GetDebugInfo());
        rows.Switch("A campaign for trying", campaign.AutoTagEnabled(), [this](bool isOn) { campaign.SetAutoTagEnabled(isOn); });
    }
    /// As if it had not.
    void Fly(Ref<FlyingAdWidget> balloon) {
        // The Ref was taken when the rows were built, so it is tested again at the press.
        if (balloon) balloon->StartMove();
        // Follows StartMove, so that it also clears whatever that start may set in the timers.
        flyingAd.DebugResetTimers();
        CloseScreen();
    }
    void Show(DebugRows& rows, const std::string& name, TelevisorControllerBase& shown) {
        // A feature that is off or not ready gets this one line, and its score and marks are not
        // asked for. The cast drops the row that Text returns, so that the call can stand in the
        // return.
        if (!shown.IsFeatureEnabledAndReady()) return void(rows.Text("{0}: Not Available", name));
        std::vector<std::string> places;
        for (int i = 0; i < shown.MilestonesCount(); ++i) {
            // The score counts milestones from the first: with a score of 2, marks 0 and 1 are
            // open and mark 2 has no note. A received mark says so whatever the score is.
            const std::string_view state = shown.IsReceived(i) ? ", received" : i < shown.Score() ? ", open" : "";
            places.push_back(Format("{0}: {1}{2}", shown.Marks()[i].target, shown.Marks()[i].reward.CashId, state));
        }
        // A score equal to the number of marks would point past the last one, so it is capped:
        // with 5 marks, a score of 5 selects index 4.
        rows.Choice(name, std::min(shown.Score(), shown.MilestonesCount() - 1), places,
                    [&shown](int mark) { shown.DebugSetMilestone(mark); });
        // Capturing by reference holds after Show has returned, because List passes injected
        // controllers and not locals.
        rows.Button("Next present of " + name, [&shown] { shown.DebugCompleteMilestone(); });
    }
    SceneSingleton<FlyingAdLayer> layer;
    AdsController& ads = Inject();
    WindowManager& windows = Inject();
    AdsOrderController& order = Inject();
    FlyingAdController& flyingAd = Inject();
    InterstitialAdsController& interstitials = Inject();
    NoAdsOfferController& noAds = Inject();
    AdvertisingPersistentDataProvider& saved = Inject();
    TelevisorController& televisor = Inject();
    UniqueHotelTVController& uniqueHotelTV = Inject();
    PlayerAttributionInfo& campaign = Inject();
};

}

// The page is reached through this entry; AdsPanel sits in an unnamed namespace, so no other
// source file can name it.
static const DebugPageEntry adsPage("Ads", TypeOf<AdsPanel>());
}
