#pragma once
#include "engine/object/Owned.h"
#include "expedition/ExpeditionEventData.h"
#include "messages/ExpeditionData.h"
#include "messages/SaveDataObject.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/schedule/LiveEvent.h"

namespace velmora {

class Assets;
class Island;
class Scenes;
class WalletController;

/// What is saved of an expedition: the same in both messages. Ask for it anew each time.
struct ExpeditionSave {
    std::string& EventId;
    bool &TimeOverNotified, &EventCanBeFinished;
    Map<std::string, bool>& flags;      // what the story has told
    Shared<SaveDataObject>& Current;    // the island
    List<QueueSaveDataObject>& Queue;   // a line for each on which the player was
    /// What was paid for, and waits until he is there.
    Map<std::string, std::int32_t>& owed;

    QueueSaveDataObject& Entry(const std::string& eventId);   // a new one, where there is none
};

/// A journey to an island. It begins for each player when he may go, and lasts some days from then on.
///
/// There are two: the main one, and one for a short time that runs beside it. Both sleep until "ExpeditionEventRemoteData" is there.
class Expedition : public LiveEvent {
public:
    ~Expedition() override;

    const ExpeditionEventData* Data() const { return data; }   // of the one that runs, or none
    const ExpeditionEventData* FindEvent(const std::string& eventId) const;
    /// Null while none runs. Its rules need no scene.
    Ref<Island> TheIsland() const;
    CallbackList<> OnIslandOpened;   // it is another one now
    virtual ExpeditionSave Save() const = 0;
    SaveDataObject& Current() const { return Save().Current.OrNew(); }

    DateTime BegunAt(const std::string& eventId) const;   // DateTime::Min: never
    bool GetFlag(const std::string& flag) const;
    void SetFlag(const std::string& flag, bool value = true);
    CallbackList<std::string, bool> OnFlagChanged;

    /// He has set foot on the island.
    bool HasTakenPart() const override { return GetFlag(SceneViewedFlag); }
    static constexpr const char *SceneViewedFlag = "ExpeditionSceneViewed", *OverToldFlag = "shown_over_window";
    /// What the player has reached and not taken, once the time is over.
    std::optional<OwedReward> Owed();
    /// Whoever keeps more of it adds that to the sum, and credits it when all is paid.
    CallbackList<CashData*> OnSumOwed;
    CallbackList<> OnPayOwed;

    std::string_view FeatureName() const override { return featureName; }
    /// "Completed": he has been there, and is there no more.
    bool IsFeatureIn(std::string_view state, std::string_view which) const override;

protected:
    Expedition(std::string name, const ExpeditionListDataSet& list);

    virtual std::string AnnouncedFlag() const { return "shown_start_event_window_"; }   // and the event's id
    const std::vector<ExpeditionMainInfo>& List() const { return list.expeditionMainInfos; }
    bool MayBeVisited(const ExpeditionEventData& event) const;   // an island needs a scene

private:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    EventMarks SavedMarks(const std::string& eventId) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    void WriteSchedule(EventSchedule& schedule, DateTime now) override;
    void Refreshed() override;
    void StateReplaced() override;
    void TimeOver() override;
    void ForgetEvents() override;
    void SwitchedOff() override;

    virtual bool HasTime() const { return true; }   // else an island stays
    virtual void IslandBegins(SaveDataObject& island) {}
    /// When he may go at the earliest; never: DateTime::Max.
    virtual DateTime MayBeginFrom(const ExpeditionEventData& event) const = 0;
    void OnStarted();
    void OnSceneLeft(const std::string& scene);
    void PayAll();

    const std::string featureName;
    const ExpeditionListDataSet& list;
    std::vector<const ExpeditionEventData*> events;   // in its order; null: can't be read
    const ExpeditionEventData* data = nullptr;
    Owned<Island> island;
    WalletController& wallet = Inject();
    Assets& assets = Inject();
};

/// One after another. With the remote setting "ExpeditionMapRemoteData" they lie on a map, and each stays until the player goes on to the
/// next; else they last some days, with others between them. One that has begun ends as it began.
class MainExpedition : public Expedition {
public:
    MainExpedition();
    ExpeditionSave Save() const override;
    bool HasMap() const;

    /// In their order: where he was, where he is, where he may come.
    std::vector<std::string> OrderedEventIds() const;
    std::vector<std::string> CompletedEventIds() const;
    /// Leaves the island for the next one.
    void GoOn();

private:
    static constexpr const char* FinalRewardReceived = "ExpeditionMapFinalRewardReceived_";   // and the event's id

    Task<> AskForMap();
    bool MayStart(const LiveopsConfigData&) const override { return isMapKnown; }
    bool IsFinished(const std::string& eventId) const override { return HasMap() && GetFlag(FinalRewardReceived + eventId); }
    DateTime MayBeginFrom(const ExpeditionEventData& event) const override;
    bool HasTime() const override { return !HasMap(); }
    void IslandBegins(SaveDataObject& island) override;

    RemoteSwitch map{"ExpeditionMapRemoteData"};
    bool isMapKnown = false;
    Task<> asking;
};

/// Each once.
class TemporaryExpedition : public Expedition {
public:
    TemporaryExpedition();
    ExpeditionSave Save() const override;

private:
    std::string AnnouncedFlag() const override { return "temporary_event_announce_shown__"; }
    DateTime MayBeginFrom(const ExpeditionEventData& event) const override;
};

/// Both of them.
class Expeditions : public Object {
public:
    MainExpedition& main = Inject();
    TemporaryExpedition& temporary = Inject();
    /// That of the scene that is open, else the main one.
    Expedition& InPlay() const;

private:
    Scenes& scenes = Inject();
};

}
