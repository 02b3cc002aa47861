/*
 * Declares the parts of the pearl event around one tournament model, which holds the score and the
 * save. The wallet, the presents, the house and the lives refer to that model and keep no score of
 * their own. Pearls enter through the wallet, and the presents follow the model's score event.
 */
#pragma once
#include "events/pearls/DodozTreasuresDataSet.h"
#include "hotels/events/EventHotel.h"
#include "meta/lives/LivesWalletController.h"
#include "meta/rewards/KnownFaces.h"
#include "meta/rewards/OwedRewards.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/OneItemWallet.h"
#include "tournaments/local/LocalTournamentsModel.h"

namespace velmora {

class DodozTreasuresLives;
struct DodozTreasuresHotel;
class TournamentsRemoteSettingsProvider;
namespace state::dodoz_treasures {
struct DodozTreasuresData;
}

/// Pearls from won evenings at Castle Ebb: they lead up a board of castles that don't exist, and along a road of presents.
class DodozTreasuresTournamentsModel : public LocalTournamentsModel {
public:
    explicit DodozTreasuresTournamentsModel(ApplicationConfig<DodozTreasuresDataSet>& config = Inject());
    static constexpr std::string_view Line = "DodozTreasures";

    /// Its part of the player's state. Ask for it anew each time.
    state::dodoz_treasures::DodozTreasuresData& Saved() const;

private:
    state::tournaments::TournamentsModelData& SavedTournaments() const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    // Being in the event isn't enough: somebody without a single pearl has not taken part.
    bool HasTakenPart() const override { return Score() > 0; }
    bool IsResting() const override { return !isOn; }
    bool IsLevelPlayed() const override;
    bool HasLives() const override;
    WalletFlowMessage LeaderBoardRewardsFlowMessage() const override { return {"dodoz_treasure", "leaderboard_reward"}; }
    void OnStarted();
    void OnLevelEnd(bool isWon);
    Task<> AskSettings();

    LevelInPlay& played = Inject();
    // House and lives take this model in their constructors or members, so it may only reach for
    // them later; direct references would go round in a circle.
    Lazy<DodozTreasuresHotel> hotel = Inject();
    Lazy<DodozTreasuresLives> lives = Inject();
    TournamentsRemoteSettingsProvider& remoteSettings = Inject();
    // Stays false until the remote settings have answered, so the event starts out resting.
    bool isOn = false;
};

/// The same pearls as an item, which rewards may hold. Nothing costs pearls.
class DodozTreasuresWalletController : public OneItemWallet {
public:
    DodozTreasuresWalletController();
    // There is no separate balance: the number of pearls is the score of the event.
    int Count() const override { return event->Score(); }
    // A price passes only if it asks for no pearls. One pearl is refused even to a player who has
    // 50.
    bool CanAfford(const CashData& price, const WalletTarget&) override { return price.GetItemAmount(itemId) <= 0; }

private:
    void Save(int count) override;
    Lazy<DodozTreasuresTournamentsModel> event = Inject();
};

// Moves along the presents as the tournament's score grows, and offers what was left when it is
// over.
class DodozTreasuresPersonalRewardsModel : public PersonalRewardsModel {
public:
    explicit DodozTreasuresPersonalRewardsModel(ApplicationConfig<DodozTreasuresDataSet>& config = Inject());
    bool IsMainRewardReceived() const;
    /// The last present that comes only once.
    CashData MainReward() const { return packs.GetMainReward() ? WithoutKnownFaces(*packs.GetMainReward()) : CashData(); }
    /// Its tournament is over, and this was not taken.
    std::optional<OwedReward> Owed();

private:
    PersonalTournament Tournament() const override;
    // A reference into the save, so what the base class changes in the record is changed there.
    Record& Saved() const override;
    RewardManiaProfile SavedMania() const override;
    std::string MainRewardSource() const override { return "dodoz_treasure"; }
    std::string RewardManiaRewardSource() const override { return "dodoz_treasure_add"; }
    // Passes on what was added, not the total: a step from 30 to 42 moves the road by 12.
    void OnScore(const ItemCountDiff& change) { HandleScoreEarned(change.diff); }

    const OrderedRewardPackProvider packs;
    DodozTreasuresTournamentsModel& event = Inject();
};

struct DodozTreasuresHotel : EventHotel {
    explicit DodozTreasuresHotel(DodozTreasuresTournamentsModel& event = Inject()) : EventHotel(event.Line, event) {}
    bool HasPresents() const override;
};

// An item of its own, so that lives in this house are counted apart from those under other item
// names.
struct DodozTreasuresLivesWallet : LivesWalletController {
    DodozTreasuresLivesWallet() : LivesWalletController("DodozTreasuresLive") {}
};

// The rules come from the base class and the config. This class only says where the lives are
// saved: with the tournament's data.
class DodozTreasuresLives : public EventHotelLives {
public:
    explicit DodozTreasuresLives(DodozTreasuresHotel& hotel = Inject(), DodozTreasuresLivesWallet& wallet = Inject(),
                                 ApplicationConfig<DodozTreasuresDataSet>& config = Inject());

private:
    LivesProfile Saved() const override;
    DodozTreasuresTournamentsModel& event = Inject();
};

}
