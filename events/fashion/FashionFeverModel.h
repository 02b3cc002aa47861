#pragma once
#include "events/fashion/FashionFeverDataSet.h"
#include "meta/track/TrackEvent.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class FashionFeverDailyQuestsModel;
class Wardrobe;
namespace state::fashion_fever {
struct FashionFeverEventProfileData;
struct FashionFeverProfileData;
}

/// The Fashion Weeks: three hotels, one after another. Guests' likes in won levels fill a chest in each, and with that the next one opens.
///
/// What the player has earned and not taken waits after the end, until the lobby has paid it.
class FashionFeverModel : public TrackEvent {
public:
    static constexpr std::string_view Name = "FashionFever";   // also of its line of hotels

    explicit FashionFeverModel(ApplicationConfig<FashionFeverDataSet>& data = Inject());

    /// Its part of the player's state. Ask for it anew each time.
    state::fashion_fever::FashionFeverProfileData& Saved() const;
    const FashionFeverDataSet& Data() const { return data; }
    /// Hotels and goods of the occurrence that runs; none: it doesn't.
    const FashionFeverEventConfig* Config() const;

    // Its hotels
    int HotelsCount() const { return int(Marks().size()); }
    int OpenHotelsCount() const;
    bool IsHotelOpen(int hotel) const { return hotel >= 0 && hotel < OpenHotelsCount(); }
    int LikesToOpen(int hotel) const { return hotel > 0 ? Marks().at(hotel - 1).target : 0; }
    /// Where the player stands or plays; -1: not in one of them.
    int CurrentHotel() const;

    /// Clothes and faces that the player has already are worth what the shop asks for them.
    CashData RewardOf(int chest) const override;
    bool IsRunning() const { return IsActive() && !IsTimeOver(); }

    /// He has been told how it ended, and it may go.
    bool IsEndDue() const;
    void HandleEndShown();

    std::optional<OwedReward> Owed() override { return {}; }   // FashionFeverOwed pays all in one step

private:
    state::fashion_fever::FashionFeverEventProfileData* Find(const std::string& eventId) const;
    state::fashion_fever::FashionFeverEventProfileData& Record(const std::string& eventId) const;
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    EventMarks SavedMarks(const std::string& eventId) const override;
    std::optional<TrackRecord> SavedTrack(const std::string& eventId, bool orNew) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    bool IsFinished(const std::string&) const override { return false; }   // who has won goes on with tasks and shop
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event) override;
    void LevelEnded(bool isWon) override;
    WalletFlowMessage RewardSource(int mark) const override;
    void TimeOver() override;
    void ForgetEvents() override;
    void SwitchedOff() override;
    CashData Prizes(const LiveopsConfigData& event) const override;

    const FashionFeverDataSet& data;
    Lazy<FashionFeverDailyQuestsModel> tasks = Inject();
    Lazy<Wardrobe> wardrobe = Inject();
};

}
