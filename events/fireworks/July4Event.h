#pragma once
#include "events/fireworks/July4DataSet.h"
#include "hotels/events/EventHotel.h"
#include "meta/lives/LivesWalletController.h"
#include "meta/track/TrackEvent.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/OneItemWallet.h"

namespace velmora {

namespace state::july_4 {
struct July4Data;
struct July4GameEventState;
}

/// The fireworks: levels won on Sparkler Hill bring some, and they lead along a road of presents.
class July4Event : public TrackEvent {
public:
    explicit July4Event(ApplicationConfig<July4DataSet>& config = Inject());
    static constexpr std::string_view Line = "July4";

    /// Its part of the player's state. Ask for it anew each time.
    state::july_4::July4Data& Saved() const;
    state::july_4::July4GameEventState& SavedMoments(const std::string& eventId) const;
    const July4DataSet& Config() const { return config; }

    int MainReward() const;   // its mark
    bool IsMainRewardReceived() const { return !Marks().empty() && IsReceived(MainReward()); }
    /// Marks of a pack; the one that the bar shows is the first with something still to be taken, or the last.
    struct Stretch {
        int firstMark = 0, lastMark = 0, from = 0, to = 0;
    };
    Stretch ShownPack() const;

    CashData RewardOf(int mark) const override;
    std::optional<OwedReward> Owed() override;
    /// Forgets the event before, of which the player has all by now.
    void Introduce() { SavedTrack(EventId(), true); }
    void SetFireworks(int count, const WalletFlowMessage& message) { SetScore(count, message); }

private:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    std::optional<TrackRecord> SavedTrack(const std::string& eventId, bool orNew) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event) override;
    WalletFlowMessage RewardSource(int mark) const override;

    void LevelStarted(const LevelInfo*) override {}   // what it is worth shows at its end
    void LevelEnded(bool isWon) override;
    bool IsLevelRunning() const { return played.IsPlaying() && played.Line() == Line; }
    bool IsFinished(const std::string& eventId) const override;
    void TimeOver() override;

    const July4DataSet& config;
};

/// Rewards may hold some, too.
class July4WalletController : public OneItemWallet {
public:
    July4WalletController();
    int Count() const override { return event->Score(); }

private:
    void Save(int count) override { event->SetFireworks(count, {"july_fourth", "wallet"}); }
    Lazy<July4Event> event = Inject();
};

struct July4Hotel : EventHotel {
    explicit July4Hotel(July4Event& event = Inject()) : EventHotel(July4Event::Line, event) {}
    bool HasPresents() const override;

private:
    void BeginAnew() override;
};

struct July4LivesWallet : LivesWalletController {
    July4LivesWallet() : LivesWalletController("July4Live") {}
};

class July4Lives : public EventHotelLives {
public:
    July4Lives();

private:
    LivesProfile Saved() const override;
    July4Event& event = Inject();
};

}
