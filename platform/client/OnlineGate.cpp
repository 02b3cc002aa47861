/*
 * Works out once a second whether an online feature runs and whether the player may see it. The
 * constructor starts Ask, which fetches both switches and the UI flag, while Check turns the
 * findings of WhyIdle and MayShow into three stored flags. OnChanged goes out when one of them
 * flips, and a gate that stands on this one then checks again at once.
 */
#include "platform/client/OnlineGate.h"
#include "content/bundles/BundlesController.h"
#include "core/settings/IAgreement.h"
#include "core/time/Ticker.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

namespace {

struct OnlineRemoteData {
    bool UIEnabled = true;
    void Describe(Fields& f) { f(FIELDS(UIEnabled)); }
};

}

OnlineGate::OnlineGate(OnlineGateRow feature) : row(std::move(feature)), remote(row.key) {
    Ticker& ticker = Inject();
    Listen<&OnlineGate::Check>(ticker.OnOneSecondTickUnscaled);
    if (row.standsOn) Listen<&OnlineGate::Check>(row.standsOn->OnChanged);
    Ask();
}

Task<> OnlineGate::Ask() {
    co_await server.Ask();
    co_await remote.Ask();
    OnlineRemoteData said;
    remote.Read(said);
    isUIEnabled = said.UIEnabled;
}

void OnlineGate::Check() {
    const bool worked = std::exchange(works, WhyIdle().empty());
    // Reads the works stored just above, so a gate that stops working hides in the same check.
    // MayShow runs only when works is true, and thus no content is fetched for a feature that is
    // idle.
    const bool showed = std::exchange(shows, works && MayShow());
    const bool wasOff = std::exchange(isOff, remote.State() == SwitchState::Off);
    if (works != worked || shows != showed || isOff != wasOff) OnChanged();
}

// The first reason found wins, and an empty one means that it works. The unlock level is not asked
// for before the progress is ready.
std::string_view OnlineGate::WhyIdle() const {
    if (row.standsOn && !row.standsOn->Works()) return "what it stands on does not work";
    if (server.State() != SwitchState::On) return "the server is switched off";
    if (remote.State() != SwitchState::On) return remote.IsRefused() ? "the switchboard or this device refuses it" : "its setting is off";
    if (!agreement.IsAccepted()) return "the player has not agreed to the rules";
    if (!progress.IsReady() || !progress.IsLevelReached(row.unlockLevel(), HotelsId::CoreHotelId)) return "its level is not reached";
    return "";
}

std::string_view OnlineGate::WhyClosed() const {
    if (const std::string_view reason = WhyIdle(); !reason.empty()) return reason;
    return shows ? "" : "its content is not here, or its setting hides it";
}

bool OnlineGate::MayShow() { return (!row.standsOn || row.standsOn->Shows()) && isUIEnabled && IsContentHere(); }

bool OnlineGate::IsContentHere() {
    if (isContentHere || row.group.empty()) return true;
    // A new download starts only when the last one is done, or the check would add another each
    // second.
    if (fetching.IsDone()) fetching = bundles->StubbornLoadBundleAsync(row.group);
    return isContentHere = bundles->IsBundlesAlreadyDownloaded(row.group);
}

}
