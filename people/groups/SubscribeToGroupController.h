#pragma once
#include "content/bundles/IBundledFeatureModel.h"
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "shop/OfferTiles.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

class AnalyticsController;
class IStateProvider;
class ProgressControllerFacade;
class SubscribeToGroupController;
class TimeController;
class WalletController;
template <class T> class ApplicationConfig;
namespace state::subscribe_to_group {
struct SocialNetworkData;
}

/// A place outside the game where players meet.
struct SocialNetworkConfigData {
    bool Active = false;   // false while there is no such page
    std::string Id, Url;
    std::string Reward;   // the CashId of what joining brings
    int Cooldown = 0;     // for how long it is offered, in seconds
    void Describe(Fields& f) { f(FIELDS(Active, Id, Url, Reward, Cooldown)); }
};
struct SubscribeToGroupConfig {
    std::string UnlockLevel;
    std::vector<CashData> Rewards;
    OrderedMap<std::string, SocialNetworkConfigData> SocialNetwork;
    void Describe(Fields& f) { f(FIELDS(UnlockLevel, Rewards, SocialNetwork)); }
};
struct SubscribeToGroupDataSet : ConfigDataSet {
    velmora::SubscribeToGroupConfig subscribeToGroupConfig;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(subscribeToGroupConfig));
    }
    void Check() const;   // each network has a page and a reward
};

/// Offers the groups of players, each for a while, and thanks whoever has joined one, once.
class SubscribeToGroupController : public StateControllerBase, public IBundledFeatureModel, public IOfferTiles {
public:
    /// The game ships without a group as long as none has a page of its own.
    static const TesterSetting<bool> OffersInactive;

    bool IsUIEnabled();
    /// Those that are still offered, or owe their present.
    std::vector<std::string> GetActiveSocialNetwork();
    CashData RewardOf(const std::string& id) const;
    bool IsRewardAvailable(const std::string& id) const;
    /// The first of them, or empty.
    std::string FindAvailableReward();

    /// Shows its page.
    void Subscribe(const std::string& id);
    /// Pays what is owed for it.
    void ReceivedReward(const std::string& id);

    void PostLoad() override;

    bool IsInitialized() const override { return true; }
    std::string RequiredBundleGroupKey() const override { return "subscribe_to_group"; }
    void Start() override { isContentReady = true; }
    void Pause() override { isContentReady = false; }
    void AddTiles(std::vector<OfferTile>& tiles) override;

private:
    Task<> Begin();
    state::subscribe_to_group::SocialNetworkData* Find(const std::string& id) const;
    bool IsTimeOver(const std::string& id);
    const SubscribeToGroupConfig& Config() const;

    RemoteSwitch remote{"SubscribeToGroup"};
    bool isUIWanted = false, isContentReady = false;
    ApplicationConfig<SubscribeToGroupDataSet>& config = Inject();
    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
};

}
