#pragma once
#include "core/files/PersistentDataProvider.h"
#include "core/settings/RemoteSwitch.h"
#include "headquarters/wishes/DailyQuestConfig.h"
#include "meta/quests/QuestContentProvider.h"
#include "meta/quests/QuestFacade.h"

namespace velmora {

class AdsController;
class AnalyticsController;
class DailyQuestController;
class Headquarters;
class IStateProvider;
class ProgressControllerFacade;
class TournamentQuestTransitionController;
class WinPlayerStatistic;
namespace state::daily_quest {
struct DailyQuestData;
}
using state::daily_quest::DailyQuestData;

struct DailyQuestContentProvider : QuestContentProvider {
    DailyQuestContentProvider() : QuestContentProvider("tournament_quest_common", "DailyQuestContentConfig") {}
};

/// How far each wish was when the player last looked.
struct DailyQuestPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "DailyQuest";
    static constexpr int LocalVersion = 0;

    struct DailyQuestOldProgressData {
        std::string questId;
        int oldProgress = 0;
        void Describe(Fields& f) { f(FIELDS(questId, oldProgress)); }
    };
    std::vector<DailyQuestOldProgressData> questOldProgress;
    void Describe(Fields& f) { f(FIELDS(questOldProgress)); }
};

class DailyQuestFacade : public QuestFacade {
public:
    explicit DailyQuestFacade(DailyQuestController& owner) : owner(owner) {}
    using QuestFacade::Clear;
    /// What it pays now.
    CashData GetQuestReward(const QuestData& quest) override;

private:
    friend class DailyQuestController;
    QuestCoreData* Saved() const override;
    bool CanProgressQuest(std::string_view questId) override;
    WalletFlowMessage GetRewardFlowMessage(const CashData& reward) override;

    DailyQuestController& owner;
    bool isClaimingAdReward = false;
};

/// What the house wishes for: always the same number of small tasks. Each that is granted and collected makes room for a new one.
class DailyQuestController : public Object {
public:
    DailyQuestController();

    /// There are wishes, and their pictures are here.
    bool IsEnabled() const { return isActive && content.IsContentReady(); }
    CallbackList<> OnRefresh;   // whatever a list of them shows

    /// Those that run, and those whose reward waits.
    std::vector<QuestRuntime*> GetVisibleQuests() const;
    bool HasUnclaimedReward() const;
    /// False when there is none to be had.
    bool ClaimQuestReward(const std::string& questId) { return Claim(questId, false); }
    /// The same and more, when the film was seen to its end.
    Task<bool> ClaimQuestRewardWithAds(std::string questId);
    bool IsAvailableAdsReward() const;
    /// Puts this wish among them, in place of one that runs.
    bool ReplaceActiveQuest(const std::string& questId);

    bool QuestHasTransition(const QuestData& quest) const;
    /// To where it can be done, also out of the house.
    Task<> TransitionToQuestTarget(QuestData quest);

    int GetOldQuestProgress(const std::string& questId);
    void SetQuestProgress(const std::string& questId, int progress);

    void DebugRestartDailyQuests();

    const DailyQuestConfig& config;
    DailyQuestContentProvider& content = Inject();
    DailyQuestFacade QuestFacade{*this};

private:
    friend class DailyQuestFacade;
    DailyQuestData& Saved() const;
    Task<> Ask();
    void OnStateLoaded();
    void OnOneSecondTick();
    void SwitchOff();
    void FillQuests(const std::string& justClaimed = "");
    void Run(const DailyQuest& quest);
    bool Claim(const std::string& questId, bool withAd);
    void OnQuestAdded(const std::string& questId, bool isRestart);
    void OnQuestCompleted(const std::string& questId);

    RemoteSwitch remote{"DailyQuestRemoteData"};
    PersistentDataProvider<DailyQuestPersistentData> seen;
    bool isActive = false;
    Headquarters& house = Inject();
    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    ConditionProvider& conditions = Inject();
    WinPlayerStatistic& wins = Inject();
    AnalyticsController& analytics = Inject();
    Lazy<AdsController> ads = Inject();
    Lazy<TournamentQuestTransitionController> transitions = Inject();
};

}
