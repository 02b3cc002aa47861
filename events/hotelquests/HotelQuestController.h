#pragma once
#include "core/settings/RemoteSwitch.h"
#include "events/hotelquests/HotelQuestMainData.h"
#include "events/hotelquests/HotelQuestPersistentData.h"
#include "meta/quests/QuestContentProvider.h"
#include "meta/quests/QuestFacade.h"
#include "meta/rewards/EventGifts.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/rewards/RewardTrack.h"
#include <set>

namespace velmora {

class HotelLocationInfosFacade;
class HotelQuestController;
class IStateProvider;
class ProgressControllerFacade;
class Ticker;
namespace state::hotel_quest {
struct HotelData;
struct HotelQuestData;
}

struct HotelQuestContentProvider : QuestContentProvider {
    HotelQuestContentProvider() : QuestContentProvider("tournament_quest_common", "HotelQuestContentConfig") {}
};

/// The quests of the hotel where the player is. They rest while the event's time is over, and pay as soon as they are done.
class HotelQuestFacade : public QuestFacade {
public:
    explicit HotelQuestFacade(HotelQuestController& owner) : owner(owner) {}
    using QuestFacade::Clear;

private:
    QuestCoreData* Saved() const override;
    bool IsResting() const override;
    bool IsRewardTakenAtOnce() const override { return true; }
    WalletFlowMessage GetRewardFlowMessage(const CashData& reward) override;

    HotelQuestController& owner;
};

/// The way to the rewards of one hotel. Its marks are the milestones; a later one counts those before it as taken.
class HotelQuestTrack : public RewardTrack {
public:
    HotelQuestTrack() = default;
    HotelQuestTrack(std::string ofHotel, const HotelQuestMainData* data) { ShowHotel(std::move(ofHotel), data); }
    int Score() const override;
    bool IsReceived(int mark) const override;
    void ReceiveInOrder();

    state::hotel_quest::HotelQuestData& Saved() const;
    /// As it is saved; none before its event has begun.
    state::hotel_quest::HotelData* FindSaved(const std::string& ofHotel) const;

protected:
    void ShowHotel(std::string ofHotel, const HotelQuestMainData* data);
    IStateProvider& state = Inject();
    std::string hotel;

private:
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override;
};

/// An event of each hotel: a board of quests that pay points, and a track on which the points lead to rewards.
///
/// It belongs to the hotel from its lobby on until it is left. When its time is over the player may buy more of it, once.
/// Its track is that of the hotel where the player is, also after the event.
class HotelQuestController : public Object, public HotelQuestTrack, public IGivesAway {
public:
    HotelQuestController();

    bool IsInitialized() const { return remote.State() == SwitchState::On && !remote.IsRefused(); }
    bool IsFeatureReady() const;   // its pictures are here, too
    bool IsCurrentHotelQuestActive() const { return activeData; }
    bool IsEnabled() const { return activeData && IsFeatureReady(); }
    bool IsCurrentQuestActiveByTime() const { return activeData && !IsHotelQuestPeriodExpired(); }

    const std::string& CurrentHotel() const { return hotel; }   // empty on the way
    /// None for a hotel without quests.
    const HotelQuestMainData* GetHotelData(const std::string& ofHotel) const;
    const HotelQuestMainData* GetCurrentHotelData() const { return GetHotelData(hotel); }
    /// They have begun there, and there is still something to win.
    bool IsHotelActiveOrScheduled(const std::string& ofHotel) const;
    std::vector<EventGift> Gifts() const override;   // of the hotel where he is
    std::optional<std::string> CohortId(const HotelQuestMainData& data) const;

    TimeSpan GetRemainingEventTime() const;
    TimeSpan GetRemainingTimeUntilSideQuestsRefresh() const;
    int GetCompletedQuestAmount(QuestPoolType pool) const;
    int GetActiveQuestAmount(QuestPoolType pool) const;   // as many as there are to be done
    bool HasPassedDaysSinceLastVisit() const;
    void UpdateLastVisitTime();

    // Points and milestones
    void AddHotelQuestPoint(const std::string& toHotel, int amount);
    bool HasUnclaimedLastReward() const { return !Marks().empty() && IsAvailableToReceive(int(Marks().size()) - 1); }
    /// The last one ends the event.
    void TryGainCurrentHotelMilestoneReward();

    // Time is over: more of it for crystals, or the end
    bool CanOfferSecondChance() const;
    CashData GetCurrentHotelSecondChancePrice() const;
    int GetCurrentHotelSecondChanceDuration() const;
    /// False, and nothing is paid, when the player can't.
    bool TryBuyCurrentHotelSecondChance();
    void DeclineSecondChance();

    /// The event was switched off while a second chance ran: its price is owed.
    bool IsHotelEligibleForCompensation(const std::string& ofHotel) const;
    void MarkHotelAsCompensated(const std::string& ofHotel);
    /// That, and what the player has reached where he can no longer take it from the board: the event is over, or he has moved on.
    std::optional<OwedReward> Owed();

    void DebugResetSideQuests();
    void DebugResetMainQuests();
    void ExpireCurrentHotelQuest();
    void DebugRestartCurrentHotelQuest();
    /// Players are put into cohorts by this average instead of their own.
    std::optional<float> DebugAverageWins;

    CallbackList<> OnRefresh;   // it began, ended, or its content has come
    CallbackList<> OnAddCurrentHotelQuestPoint, OnActivateSecondChangeAwait, OnBuySecondChange;
    CallbackList<> OnSideQuestsRefreshed;
    CallbackList<std::string, std::string> OnHotelLaunch;   // hotel, cohort
    CallbackList<std::string> OnHotelEnd;

    HotelQuestFacade QuestFacade{*this};

private:
    Task<> Init();
    void OnLobbyOpened();
    void OnHotelLeft();
    void OnStateLoaded();
    void OnOneSecondTick();
    void TryBegin();
    Task<> LoadSkin(std::string skinId);
    void RunQuests(const QuestDraw& draw);
    QuestDraw MakeDraw(QuestPoolType pool);
    void ActivateMainQuests();
    void RegenerateSideQuests();
    void RefreshSideQuests();
    void Deactivate();
    void ResetExpiredHotelQuests();
    void FindHotelsToCompensate();
    TimeSpan TimeLeft(const std::string& since, int minutes) const;
    bool IsHotelQuestPeriodExpired() const;
    bool IsCompletedSuccessfully() const;

    RemoteSwitch remote{"HotelQuestRemoteData"};
    IRemoteSettingsProvider& remoteSettings = Inject();
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& locations = Inject();
    ConditionProvider& conditions = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    WinPlayerStatistic& winPlayerStatistic = Inject();
    HotelQuestPersistentDataProvider& seen = Inject();
    BundlesController& bundles = Inject();
    HotelQuestContentProvider& content = Inject();

    std::set<std::string> availableQuestHotelIds;
    const HotelQuestMainData* activeData = nullptr;   // of its event, while it runs or waits for the second chance
    bool onAwaitSecondChange = false;
    mutable std::map<std::string, HotelQuestMainData> questDataCache;
};
}
