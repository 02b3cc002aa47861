/*
 * Offers groups on social networks for a limited time and pays a present for joining.
 * GetActiveSocialNetwork is the centre: it starts and checks a group's time, and the tile, the
 * search for owed presents and the tester's page build on its list. A group goes from offered to
 * rewardAvailable in Subscribe and to rewardReceived in ReceivedReward, all in the saved state.
 * Its time may run out in between without costing him the present.
 */
#include "people/groups/SubscribeToGroupController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/DebugPage.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/net/Browser.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/SubscribeToGroupState.h"
#include "meta/rewards/OwedRewards.h"
#include "people/groups/SubscribeToGroupWindow.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include <stdexcept>

namespace velmora {

static const SettingsEntry<SubscribeToGroupDataSet> settings("SubscribeToGroupSettings");
static const Installer subscribeToGroupInstaller("SubscribeToGroupInstaller", [](Container& c) {
    // One object serves under all these interfaces, so they share isUIWanted and the saved state.
    c.Single<SubscribeToGroupController>().As<IStateControllerInterface>().As<IBundledFeatureModel>().As<IOfferTiles>();
});

const TesterSetting<bool> SubscribeToGroupController::OffersInactive("SubscribeToGroup_Inactive", false,
                                                                     "Offer groups that have no page yet");

// Null when no reward carries the id the group names. Check refuses such a config, and RewardOf
// relies on that when it dereferences.
static const CashData* FindReward(const SubscribeToGroupConfig& config, const SocialNetworkConfigData& network) {
    return FindBy(config.Rewards, network.Reward, &CashData::CashId);
}

void SubscribeToGroupDataSet::Check() const {
    // Config and saved state are both looked up by the map's key, so the Id inside has to agree
    // with it.
    for (const auto& [id, network] : subscribeToGroupConfig.SocialNetwork)
        if (network.Id != id || network.Url.empty() || !FindReward(subscribeToGroupConfig, network))
            throw std::invalid_argument(Format("the group {0} needs its own id, a page and a reward", id));
}

const SubscribeToGroupConfig& SubscribeToGroupController::Config() const { return config.DataSet().subscribeToGroupConfig; }

// Null for a group that has no saved entry yet; IsTimeOver is what creates one.
state::subscribe_to_group::SocialNetworkData* SubscribeToGroupController::Find(const std::string& id) const {
    return state.State().subscribeToGroup.OrNew().socialNetworks.Find(id);
}

void SubscribeToGroupController::PostLoad() { Begin(); }

Task<> SubscribeToGroupController::Begin() {
    struct {
        bool UIEnabled = false;
        void Describe(Fields& f) { f(FIELDS(UIEnabled)); }
    } said;
    // The order matters: Read fills said before UIEnabled is looked at. A switch that is off or an
    // unreadable answer leaves the feature hidden.
    isUIWanted = co_await remote.Ask() == SwitchState::On && remote.Read(said) && said.UIEnabled;
}

bool SubscribeToGroupController::IsTimeOver(const std::string& id) {
    auto& saved = state.State().subscribeToGroup.OrNew().socialNetworks.OrNew(id);
    const std::int64_t now = time.UnixTimeNowSeconds();
    // A start later than now comes from a clock that was ahead. Without a new start the difference
    // would be negative, and the offer would last longer than its Cooldown.
    if (saved.showStartTime == 0 || saved.showStartTime > now) {   // its time begins when it is first offered, by a clock that is right
        saved.showStartTime = now;
        StateChangedEvent::Fire();
    }
    // With a start at 1000 and a Cooldown of 3600 it is over from 4600 on. The |= keeps it over,
    // even if the clock is set back afterwards.
    saved.timeOver |= now - saved.showStartTime >= Config().SocialNetwork.Get(id).Cooldown;
    return saved.timeOver;
}

std::vector<std::string> SubscribeToGroupController::GetActiveSocialNetwork() {
    std::vector<std::string> active;
    for (const auto& [id, network] : Config().SocialNetwork) {
        if (!network.Active && !OffersInactive.Get()) continue;
        // Asked before Find below, because it creates the entry that Find then returns. It also
        // means that listing a group starts its time.
        const bool isOver = IsTimeOver(id);
        // An expired group stays while its present waits; a paid one is gone for good.
        if (!Find(id)->rewardReceived && (!isOver || IsRewardAvailable(id))) active.push_back(id);
    }
    return active;
}

bool SubscribeToGroupController::IsUIEnabled() {
    // The list comes last because asking for it can start a group's time. As long as the feature
    // is unwanted or his level too low, this method doesn't get that far.
    return isUIWanted && progress.IsLevelReached(LevelId::TryLoadFromString(Config().UnlockLevel), HotelsId::CoreHotelId) &&
           !GetActiveSocialNetwork().empty();
}

CashData SubscribeToGroupController::RewardOf(const std::string& id) const { return *FindReward(Config(), Config().SocialNetwork.Get(id)); }

bool SubscribeToGroupController::IsRewardAvailable(const std::string& id) const {
    const auto* saved = Find(id);
    return saved && saved->rewardAvailable;
}

std::string SubscribeToGroupController::FindAvailableReward() {
    for (const std::string& id : GetActiveSocialNetwork())
        if (IsRewardAvailable(id)) return id;
    return "";
}

void SubscribeToGroupController::Subscribe(const std::string& id) {
    // The group needs a saved entry, so it must have been listed by GetActiveSocialNetwork before.
    // The present is noted before the browser opens, and opening the page is all that is asked of
    // him.
    Find(id)->rewardAvailable = true;
    StateChangedEvent::Fire();
    analytics.SendEvent("subscribe_social", {{"type", id}});
    OpenInBrowser(Config().SocialNetwork.Get(id).Url);
}

void SubscribeToGroupController::ReceivedReward(const std::string& id) {
    // The flags change after the wallet has paid; if it refuses, the present stays owed. A second
    // call finds rewardAvailable false and ends here.
    if (!IsRewardAvailable(id) || !wallet.Payroll(RewardOf(id), {})) return;
    Find(id)->rewardAvailable = false;
    Find(id)->rewardReceived = true;
    StateChangedEvent::Fire();
}

void SubscribeToGroupController::AddTiles(std::vector<OfferTile>& tiles) {
    if (isContentReady && IsUIEnabled())
        tiles.push_back({.type = OfferType::Common, .id = "groups", .widget = "Club", .open = [] {
                             WindowManager& windows = Inject();
                             windows.ShowWindow<SubscribeToGroupWindow>("lobby");
                         }});
}

/// Also of a game that ended before he took it.
static const OwedRewards owed("SubscribeToGroup", []() -> std::optional<OwedReward> {
    SubscribeToGroupController& groups = Inject();
    const std::string id = groups.FindAvailableReward();
    if (id.empty()) return {};
    // The id is copied into the callback, which runs after this function has returned. Paying
    // twice is harmless, as ReceivedReward checks again.
    return OwedReward{RewardDisplayingModel{.CashData = groups.RewardOf(id)}, [&groups, id] { groups.ReceivedReward(id); }};
});

namespace {

class SubscribeToGroupPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Switch("Offer groups that have no page yet", SubscribeToGroupController::OffersInactive.Get(),
                    [](bool on) { SubscribeToGroupController::OffersInactive.Set(on); });
        // This row and the list below can start a group's time just as the lobby does.
        rows.Text("It shows in the lobby: {0}", groups.IsUIEnabled());
        for (const std::string& id : groups.GetActiveSocialNetwork())
            rows.Text("{0}: {1}", id, groups.IsRewardAvailable(id) ? "owes its present" : "is offered");
        rows.Text("")
            .Button("Notice board", [this] { windows.ShowWindow<SubscribeToGroupWindow>("Debug"), CloseScreen(); })
            .Button("Forget all", [this] { state.State().subscribeToGroup = {}, StateChangedEvent::Fire(); });
    }
    SubscribeToGroupController& groups = Inject();
    WindowManager& windows = Inject();
    IStateProvider& state = Inject();
};
const DebugPageEntry groupsToJoinPage("Groups to join", TypeOf<SubscribeToGroupPage>());
}

}
