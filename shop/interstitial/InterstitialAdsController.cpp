/*
 * Decides when an ad that nobody asked for may follow a won level, and shows it. The settings hold
 * rows for different players; the first that fits gives the limit, the cooldown and the days to
 * wait after the install. The views left are saved with the day they were filled up, while the
 * time of the last ad lives only in this run. Require notes a win, the next lobby uses up that
 * note, and an ad seen to its end lowers the count and may ask for the window that offers to be
 * rid of ads.
 */
#include "shop/interstitial/InterstitialAdsController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/ads/IAdsAdapter.h"
#include "shop/ads/PlayerAttributionInfo.h"
#include "shop/purchases/PurchasesController.h"
#include "state/PlayerStateUtils.h"

namespace velmora {

static const Installer interstitialInstaller("InterstitialInstaller",
                                             [](Container& c) { c.Single<InterstitialAdsController>().As<IStateControllerInterface>(); });

// Holds the day alone, so comparing two such texts tells whether a new day (UTC) has come.
static constexpr const char* DateFormat = "dd/MM/yyyy";

InterstitialAdsController::InterstitialAdsController() {
    Listen<Game_MainMenuControllerEnabled, &InterstitialAdsController::OnLobby>();
    Listen<Level_End, &InterstitialAdsController::UpdateSettings>();
}

Task<> InterstitialAdsController::Start() {
    // The tag must be there first, as rows are chosen by it.
    co_await campaign.WaitForCampaignTagAsync();
    if (co_await remote.Ask() != SwitchState::On) co_return;
    UpdateSettings();
    const InterstitialAdInfo* info = CurInterstitialAdInfo();
    const std::string today = time.DateTimeNowUtc().ToText(DateFormat);
    // UpdateSettings stands before this check: if it has just taken up a new row, it has filled
    // the views and written today, and there is nothing more to do.
    if (!info || Saved().lastInterstitialAdViewLimitUpdateTime == today) co_return;
    Saved().lastInterstitialAdViewLimitUpdateTime = today;
    Saved().interstitialAdViewLimit = info->limit;
    saved.SaveData();
}

const InterstitialAdInfo* InterstitialAdsController::CurInterstitialAdInfo() const {
    if (remote.State() != SwitchState::On) return nullptr;
    // Rows are tried in order and the first match wins, so a general row must stand below the
    // special ones.
    for (const InterstitialAdInfo& info : config.DataSet().interstitialAdInfos)
        if (info.campaignTag == campaign.CurrentCampaignTag() && filters.Check(info.Filter)) return &info;
    return nullptr;
}

/// Another row counts from its own beginning.
void InterstitialAdsController::UpdateSettings() {
    const InterstitialAdInfo* info = CurInterstitialAdInfo();
    // A row that is still locked isn't taken up yet. No row while the switch isn't on says nothing
    // about the rows, so what is saved stays; no row with the switch on means that none fits, and
    // the saved id is cleared.
    if (info ? !IsUnlocked() : remote.State() != SwitchState::On) return;
    if (Saved().lastInterstitialAdInfoId == (info ? info->id : "")) return;
    if (!info) return saved.Set(&AdvertisingPersistentDataBase::lastInterstitialAdInfoId, std::string());
    Saved().lastInterstitialAdInfoId = info->id;
    Saved().interstitialAdViewLimit = info->limit;
    Saved().lastInterstitialAdViewLimitUpdateTime = time.DateTimeNowUtc().ToText(DateFormat);
    // The window's lifetime starts anew only if the row before didn't show it; otherwise the end
    // already set goes on.
    if (info->showNoAdsWindow && !Saved().interstitialNoAdsWindowActivate) {
        Saved().noAdsWindowLifeTimeDay = info->noAdsWindowLifeTimeDay;
        Saved().endInterstitialNoAdsWindowLifetime.clear();
    }
    Saved().interstitialNoAdsWindowActivate = info->showNoAdsWindow;
    saved.SaveData();
}

bool InterstitialAdsController::IsUnlocked() const {
    const InterstitialAdInfo* info = CurInterstitialAdInfo();
    return info && (Saved().interstitialSkipCheckDaysPassedAfterInstall ||
                    PlayerStateUtils::ElapsedSinceInstall(state.State(), time.DateTimeNowUtc()).Days() >= info->daysAfterInstall);
}

bool InterstitialAdsController::IsAutoShowInterstitialEnabled() const { return IsInterstitialAdsEnabled() && !purchases.IsPayerPlayer(); }

bool InterstitialAdsController::Available() const {
    // The order guards the last line: IsAutoShowInterstitialEnabled has already made sure of a
    // row, so it can't be null there. A negative shownAt means no ad yet in this run and no
    // cooldown. Ten minutes are 600 seconds, and at exactly 600 the next may come.
    return Activate && IsAutoShowInterstitialEnabled() && Saved().interstitialAdViewLimit > 0 && adapter.IsReady(AdFormat::Interstitial) &&
           (shownAt < 0 || Clock::RealNow() - shownAt >= CurInterstitialAdInfo()->cooldownMinutes * 60);
}

void InterstitialAdsController::OnLobby() {
    // The wish is used up even when no ad can be shown, so it doesn't carry over to a later lobby.
    if (std::exchange(isRequired, false)) ShowInterstitial();
}

Task<> InterstitialAdsController::ShowInterstitial() {
    if (!Available()) co_return;
    // A copy, because after the wait another row may fit, or none.
    const InterstitialAdInfo info = *CurInterstitialAdInfo();
    auto tell = [this](std::string_view event, EventParameters more = {}) {
        more["type"] = "interstitial";
        more["ad_source"] = adapter.SourceName();
        analytics.SendEvent(event, std::move(more));
    };
    // The amount is the number of this view: with a limit of 2 and 2 left it is 1, with 1 left it
    // is 2.
    tell("ad_try_show", {{"amount", info.limit - Saved().interstitialAdViewLimit + 1}});
    const std::function<void()> onOpened = [tell] { tell("ad_opened"); };
    const AdEnd end = co_await adapter.Show(AdFormat::Interstitial, info.placement, onOpened);
    if (end == AdEnd::Failed) co_return tell("ad_failed");
    // Only an ad seen to its end costs a view and starts the cooldown. One that ends otherwise
    // without failing is still reported as closed.
    if (end == AdEnd::Seen) {
        --Saved().interstitialAdViewLimit;
        Saved().interstitialShownFirstTime = true;
        shownAt = Clock::RealNow();
        // Must come before SaveData, which also stores what it changes, and before
        // InterstitialAdClosed, so listeners can already ask IsNoAdsWindowWanted.
        InviteToNoAds(info);
        saved.SaveData();
    }
    tell("ad_closed");
    InterstitialAdClosed();
}

/// After the first of each run, until some days have passed since the very first.
void InterstitialAdsController::InviteToNoAds(const InterstitialAdInfo& info) {
    if (!Saved().interstitialNoAdsWindowActivate || std::exchange(wasInvited, true)) return;
    std::optional<DateTime> end = DateTime::Parse(Saved().endInterstitialNoAdsWindowLifetime, DateFormat);
    if (!end) {
        // Cut to midnight. With 3 days and a first ad on day 5 at 18:00, the end is day 8 at 0:00.
        // On day 6 at 18:00 one whole day is left and the window is wanted; on day 7 at 18:00 none
        // is, and it is switched off for later runs, too.
        end = (time.DateTimeNowUtc() + TimeSpan::FromDays(Saved().noAdsWindowLifeTimeDay)).Date();
        Saved().endInterstitialNoAdsWindowLifetime = end->ToText(DateFormat);
    }
    isNoAdsWindowWanted = (*end - time.DateTimeNowUtc()).Days() >= 1;
    Saved().interstitialNoAdsWindowActivate = isNoAdsWindowWanted;
}

std::string InterstitialAdsController::GetDebugInfo() {
    const InterstitialAdInfo* info = CurInterstitialAdInfo();
    return Format(
        "IsFeatureEnabled = {0}\nInterstitialAdInfoId = {1}\nInterstitialAdViewLimit = {2}\ndaysAfterInstall = {3}\nisInterstitialReady = "
        "{4}",
        remote.State() == SwitchState::On, info ? info->id : "", Saved().interstitialAdViewLimit, info ? info->daysAfterInstall : 0,
        Available());
}

}
