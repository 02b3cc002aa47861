#pragma once
#include "core/StateController.h"
#include "engine/record/Json.h"
#include "engine/record/OrderedMap.h"
#include "engine/task/Task.h"
#include "messages/BonusesState.h"
#include "platform/bonuses/BonusProviders.h"

namespace velmora {

class AnalyticsController;
class BoostersController;
class DownloadController;
class GameState;
class IGameServiceController;
class IStateProvider;
class ProgressControllerFacade;
class WalletController;

/// Gifts from outside the game wait here until the player takes them. Only the lobby of the core game gives them.
///
/// A gift that was taken is kept, without its code, for as long as the giver goes on naming it: it must not be paid twice.
class BonusesController : public StateControllerBase {
public:
    /// What the platform has for the player: {"Bonuses": {ID: {"code": "blogger", "cnt": "5", "object_id": "0"}}}
    void ParsePelkJson(const std::string& serverData);
    /// What the link brought along with which the game was installed.
    void ParseAttributionBonus(const OrderedMap<std::string, std::string>& conversionInfo);

    /// By the window in which they show: those that can be taken now, or those that are still locked and not yet announced.
    OrderedMap<std::string, std::vector<RewardingBonus>> GetBonuses(bool deferred) const;
    /// Pays them. True: they have brought the player to another level.
    bool GainBonus(const std::vector<RewardingBonus>& bonuses);
    /// They have been announced.
    void DeferredShow(const std::vector<RewardingBonus>& bonuses);

private:
    List<BonusState>& Saved() const;
    Shared<BonusState> Find(const std::string& id) const;
    void Take(const std::string& id, Json gift);
    bool Accept(const Shared<BonusState>& bonus);
    bool MoveTo(LevelId level);
    Task<> Confirm(std::vector<std::string> ids);
    void SendReceived(const std::vector<RewardingBonus>& bonuses, bool hasMoved);

    IStateProvider& stateProvider = Inject();
    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
    BonusProviderAggregator& providers = Inject();
    IGameServiceController& platform = Inject();
    Lazy<GameState> game = Inject();
    Lazy<DownloadController> cloud = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<BoostersController> boosters = Inject();
};

}
