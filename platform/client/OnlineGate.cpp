#include "platform/client/OnlineGate.h"
#include "content/bundles/BundlesController.h"
#include "core/settings/IAgreement.h"
#include "core/time/Ticker.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"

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
    const bool worked = std::exchange(works, MayWork());
    const bool showed = std::exchange(shows, works && MayShow());
    const bool wasOff = std::exchange(isOff, remote.State() == SwitchState::Off);
    if (works != worked || shows != showed || isOff != wasOff) OnChanged();
}

bool OnlineGate::MayWork() const {
    if (row.standsOn && !row.standsOn->Works()) return false;
    return server.State() == SwitchState::On && remote.State() == SwitchState::On && agreement.IsAccepted() && progress.IsReady() &&
           progress.IsLevelReached(row.unlockLevel(), HotelsId::CoreHotelId);
}

bool OnlineGate::MayShow() { return (!row.standsOn || row.standsOn->Shows()) && isUIEnabled && IsContentHere(); }

bool OnlineGate::IsContentHere() {
    if (isContentHere || row.group.empty()) return true;
    if (fetching.IsDone()) fetching = bundles->StubbornLoadBundleAsync(row.group);
    return isContentHere = bundles->IsBundlesAlreadyDownloaded(row.group);
}

}
