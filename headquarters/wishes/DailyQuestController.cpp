/*
 * Keeps the house supplied with a set number of wishes, from the draw to the payment. A tick each
 * second waits until the remote switch, the house and the launch conditions allow it, then hands
 * the configs to QuestFacade and fills the free places; later ticks update the timers and refill.
 * Claiming pays through QuestFacade and fills the gap at once. Which wishes hang there is read
 * from QuestFacade each time, while the marks for the first launch and the difficulty are in the
 * saved state.
 */
#include "headquarters/wishes/DailyQuestController.h"
#include "core/AtStart.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/StringUtils.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "headquarters/Headquarters.h"
#include "messages/DailyQuestData.h"
#include "messages/PlayerState.h"
#include "shop/ads/AdsController.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/stats/PlayerStatistics.h"
#include "tournaments/tasks/TournamentQuestTransitionController.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<DailyQuestConfig> dailyQuestSettings("DailyQuestSettings");

static const Installer dailyQuestInstaller("DailyQuestInstaller", [](Container& c) {
    c.Single<DailyQuestContentProvider>();
    c.Single<DailyQuestController>();
    AtStart<DailyQuestController>(c);
});

static constexpr std::string_view firstWish = "TutorialQuestOpenHQ_FirstTasks_Easy";

const DailyQuest* DailyQuestConfig::Find(std::string_view questId) const { return FindBy(questData, questId, &DailyQuest::id); }

std::string FamilyOfDailyQuest(std::string_view questId) {
    // Comes first and looks anywhere in the id, in any case, so these share one family whatever
    // their ending is.
    if (ToLower(questId).find("ads") != std::string::npos) return "_Ads";
    const std::size_t end = questId.rfind('_');
    if (end == std::string_view::npos) return "";
    // Only the end of the last part has to match, so something may stand before the difficulty.
    const auto endsWith = [&](std::string_view difficulty) { return questId.substr(end + 1).ends_with(difficulty); };
    if (std::ranges::none_of(std::array{"Easy", "Medium", "Hard"}, endsWith)) return "";
    std::string family(questId.substr(0, end));
    // "WinLevelsInRow_Medium" has lost its ending by now; the 14 letters of "WinLevelsInRow"
    // become "WinLevels", the same family that "WinLevels_Easy" gives.
    if (const std::size_t row = family.find("WinLevelsInRow"); row != std::string::npos) family.replace(row, 14, "WinLevels");
    return family;
}

// What is saved and paid

QuestCoreData* DailyQuestFacade::Saved() const { return &owner.Saved().questData.OrNew(); }

/// Nothing counts for wishes that the player has not heard of yet: he does so inside.
bool DailyQuestFacade::CanProgressQuest(std::string_view questId) {
    // This one wish counts even before the first visit; the others wait until that scenario is
    // completed.
    return questId == firstWish || owner.house.IsScenarioCompleted(Headquarters::VisitedKey);
}

CashData DailyQuestFacade::GetQuestReward(const QuestData& quest) {
    const DailyQuest* wish = owner.config.Find(quest.id);
    if (!wish) return quest.reward;
    // altReward replaces the usual reward, while adReward comes on top of whichever was chosen.
    // The flag is up only while Claim is paying, so whoever asks at another time gets the amount
    // without the film.
    CashData reward = owner.house.prestige.IsFinished() && !wish->altReward.CashId.empty() ? wish->altReward : wish->reward;
    if (isClaimingAdReward) reward.Add(wish->adReward);
    return reward;
}

WalletFlowMessage DailyQuestFacade::GetRewardFlowMessage(const CashData&) {
    return {"headquarters_quests", isClaimingAdReward ? "ads" : "free"};
}

static const DailyQuestConfig& GetWishes() {
    ApplicationConfig<DailyQuestConfig>& config = Inject();
    return config.DataSet();
}

DailyQuestController::DailyQuestController() : config(GetWishes()) {
    Ticker& ticker = Inject();
    Listen<&DailyQuestController::OnOneSecondTick>(ticker.OnOneSecondTickUnscaled);
    Listen<State_Loaded, &DailyQuestController::OnStateLoaded>();
    Listen<&DailyQuestController::OnQuestAdded>(QuestFacade.QuestAddedSignal);
    Listen<&DailyQuestController::OnQuestCompleted>(QuestFacade.QuestCompletedSignal);
    Listen<&DailyQuestController::OnRefresh>(QuestFacade.QuestConditionChangedSignal);
    Listen<&DailyQuestController::OnRefresh>(content.OnContentLoaded);
    Ask();
}

DailyQuestData& DailyQuestController::Saved() const { return state.State().dailyQuestData.OrNew(); }

// Whether there are any

Task<> DailyQuestController::Ask() {
    // Only a clear Off clears anything away; any other answer leaves the save as it is. SwitchOff
    // writes to the saved state, so it has to wait until progress is ready.
    if (co_await remote.Ask() != SwitchState::Off) co_return;
    co_await Until([this] { return progress.IsReady(); });
    SwitchOff();
}

/// What was granted is still to be collected when they come back.
void DailyQuestController::SwitchOff() {
    Saved().questData.OrNew().quests.RemoveAll([](const QuestSaveData& quest) { return quest.status == QuestStatus::Active; });
    // Empty means that FillQuests will begin with the first-launch wishes again.
    Saved().lastDailyQuestUpdateTime.clear();
    StateChangedEvent::Fire();
}

/// Another save has wishes of its own.
void DailyQuestController::OnStateLoaded() {
    QuestFacade.Clear();
    // The next tick then checks the launch conditions afresh and hands over the configs again.
    isActive = false;
}

void DailyQuestController::OnOneSecondTick() {
    // Once active, neither the switch nor the conditions are asked again; only a newly loaded
    // state leads back to the checks below.
    if (isActive) {
        QuestFacade.TickTimerUpdate();
        return FillQuests();   // also for one that has failed
    }
    const auto& launch = config.mainData.launchCondition.conditions;
    if (remote.State() != SwitchState::On || !house.IsActive() || !conditions.AreAllConditionsMet(launch)) return;
    content.LoadContent();
    std::vector<const QuestData*> all;
    for (const DailyQuest& quest : config.questData) all.push_back(&quest);
    // The configs have to be known before FillQuests looks at what is held and runs more.
    QuestFacade.SetQuestConfigs(all);
    isActive = true;
    FillQuests();
    // FillQuests tells of a change only if it added something, but wishes that were held already
    // have to be shown too.
    OnRefresh();
}

// Which ones

std::vector<QuestRuntime*> DailyQuestController::GetVisibleQuests() const {
    // Failed ones are left out, which frees their places for FillQuests. A completed one keeps its
    // place until its reward is claimed.
    std::vector<QuestRuntime*> held = QuestFacade.GetQuestsByStatus({QuestStatus::Active, QuestStatus::Completed});
    std::erase_if(held, [](const QuestRuntime* quest) { return quest->IsRewardClaimed(); });
    return held;
}

bool DailyQuestController::HasUnclaimedReward() const {
    return std::ranges::any_of(GetVisibleQuests(), [](const QuestRuntime* quest) { return quest->CanClaimReward(); });
}

void DailyQuestController::Run(const DailyQuest& quest) {
    if (QuestFacade.TryGetQuest(quest.id)) QuestFacade.ResetQuest(quest.id);   // it was granted before
    // What was last shown belongs to the earlier round, so the new one starts from 0.
    SetQuestProgress(quest.id, 0);
    QuestFacade.RunQuest(quest, true);
}

/// Up to the number that there shall be. One that was just collected does not come again at once.
void DailyQuestController::FillQuests(const std::string& justClaimed) {
    const DailyQuestMainData& rules = config.mainData;
    // Counted anew at each call, as every Run may take a place. With questPoolCount 3 and one wish
    // held it gives 2.
    const auto countMissing = [&] { return rules.questPoolCount - int(GetVisibleQuests().size()); };
    const auto isHeld = [this](const std::string& id) {
        return std::ranges::any_of(GetVisibleQuests(), [&](const QuestRuntime* held) { return held->Id() == id; });
    };
    const int missing = countMissing();
    if (missing <= 0) return;
    // Wishes for the first launch come in the order of questData, not of their id list, and stop
    // when the places are full.
    if (Saved().lastDailyQuestUpdateTime.empty())
        for (const DailyQuest& quest : config.questData)
            if (Contains(rules.firstLaunchQuestIds, quest.id) && !isHeld(quest.id) && countMissing() > 0) Run(quest);
    // Any text would do here: it is only tested for being empty.
    Saved().lastDailyQuestUpdateTime = "First";

    QuestDraw draw{.themes = rules.questPoolSettings, .familyOf = &FamilyOfDailyQuest};
    for (const DailyQuest& quest : config.questData)
        if (QuestFacade.IsQuestCompletedOrFailed(quest.id)) draw.used.push_back(quest.id);
    // The average picks a cohort, and the cohort the difficulty of this draw.
    const float average = wins.GetAverageValue(rules.cohortActiveDaysCount);
    draw.difficulty = CalculateQuestDifficulty(rules.questDifficultyItems, rules.winPlayerCohortsConfig.TryGetCohortId(average));
    Saved().questDifficulty = ToText(draw.difficulty);
    const auto isFamilyHeld = [this](const std::string& id) {
        const std::string family = FamilyOfDailyQuest(id);
        const auto isOfIt = [&](const QuestRuntime* held) { return FamilyOfDailyQuest(held->Id()) == family; };
        return !family.empty() && std::ranges::any_of(GetVisibleQuests(), isOfIt);
    };
    // If 2 places are free and the first pass fills one, the second may draw 1 more. It cannot
    // pick the same wish again, as isHeld is asked afresh. justClaimed is kept out for this call
    // only: if a place stays empty, the next tick fills without it.
    for (const bool mayRepeat : {false, true}) {   // two of a family hang there only when there is nothing else
        draw.quests.clear();
        for (const DailyQuest& quest : config.questData)
            if (!quest.excludeFromGeneralPool && quest.id != justClaimed && !isHeld(quest.id) && (mayRepeat || !isFamilyHeld(quest.id)))
                draw.quests.push_back(&quest);
        draw.maxQuests = countMissing();
        for (const QuestData* quest : CalculateQuestPool(draw)) Run(*config.Find(quest->id));
    }
    // This runs every second, so listeners are told only when the number has changed.
    if (countMissing() != missing) OnRefresh();
}

bool DailyQuestController::ReplaceActiveQuest(const std::string& questId) {
    const DailyQuest* quest = config.Find(questId);
    if (!quest) return Log::Error("[ReplaceActiveQuest] Quest {0} does not exist", questId), false;
    const std::vector<QuestRuntime*> held = GetVisibleQuests();
    // Already there, perhaps with its reward waiting: running it again would throw its progress
    // away.
    if (std::ranges::any_of(held, [&](const QuestRuntime* other) { return other->Id() == questId; })) return true;
    const auto* running = FindBy(held, QuestStatus::Active, &QuestRuntime::Status);   // never one whose reward waits
    // If all that are held wait to be collected, none is given up and the new one comes in
    // addition. With 3 places that makes 4, and FillQuests adds nothing until fewer than 3 are
    // left.
    if (running) QuestFacade.ResetQuest(std::string((*running)->Id()));
    Run(*quest);
    OnRefresh();
    return true;
}

// Collecting

bool DailyQuestController::Claim(const std::string& questId, bool withAd) {
    // GetQuestReward and GetRewardFlowMessage read this flag, so it has to be set before the
    // payment. It is lowered before the result is looked at, so that a refused claim does not
    // leave it up.
    QuestFacade.isClaimingAdReward = withAd;
    const bool isPaid = QuestFacade.ReceiveReward(questId);
    QuestFacade.isClaimingAdReward = false;
    if (!isPaid) return false;
    analytics.SendCustomEvent(
        "headquarters_quest_reward",
        {{"id", questId}, {"node_id", questId}, {"action", "claimed"}, {"type", ""}, {"sub_source", withAd ? "ads" : "free"}});
    // Only after the payment, when the claimed wish no longer counts as visible and its place is
    // free.
    FillQuests(questId);
    house.Changed();
    return true;
}

bool DailyQuestController::IsAvailableAdsReward() const { return ads->IsAdAvailableAndLoaded(AdTypes::DailyQuestRewardsByAds); }

Task<bool> DailyQuestController::ClaimQuestRewardWithAds(std::string questId) {
    const QuestRuntime* quest = QuestFacade.TryGetQuest(questId);
    // The order matters: no film starts for a reward that cannot be claimed, and nothing is paid
    // unless Watch says yes. After the wait only the id is used, not the quest found before it.
    co_return quest && quest->CanClaimReward() && co_await ads->Watch(AdTypes::DailyQuestRewardsByAds) && Claim(questId, true);
}

bool DailyQuestController::QuestHasTransition(const QuestData& quest) const {
    return !quest.transitionActionId.empty() && transitions->HasTransitionAction(quest);
}

Task<> DailyQuestController::TransitionToQuestTarget(QuestData quest) {
    // The transition is asked for only after the house has been left. quest is a copy, as the
    // caller's may be gone by then.
    if (house.IsInside()) co_await house.Leave();
    transitions->OnTransitionRequested(quest);
}

// What is told

int DailyQuestController::GetOldQuestProgress(const std::string& questId) {
    for (const auto& each : seen.Data().questOldProgress)
        if (each.questId == questId) return each.oldProgress;
    return 0;
}

void DailyQuestController::SetQuestProgress(const std::string& questId, int shown) {
    // Spares a save when nothing has changed.
    if (GetOldQuestProgress(questId) == shown) return;
    auto& all = seen.Data().questOldProgress;
    std::erase_if(all, [&](const auto& each) { return each.questId == questId; });
    // 0 is kept as no entry at all, which GetOldQuestProgress reads back as 0. Going from 3 to 0
    // thus just removes the entry.
    if (shown != 0) all.push_back({questId, shown});
    seen.SaveData();
}

void DailyQuestController::OnQuestAdded(const std::string&, bool isRestart) {
    // A wish that is started again is not reported as a new start.
    if (!isRestart) analytics.SendCustomEvent("event_start", {{"id", "headquarters_quests"}, {"type", ""}});
}

void DailyQuestController::OnQuestCompleted(const std::string&) {
    analytics.SendCustomEvent("event_end", {{"id", "headquarters_quests"}, {"type", ""}, {"result", "win"}});
    OnRefresh();
}

void DailyQuestController::DebugRestartDailyQuests() {
    for (const DailyQuest& quest : config.questData)
        if (QuestFacade.TryGetQuest(quest.id)) QuestFacade.ResetQuest(quest.id);
    // The shown progress goes before the refill. The mark for the first launch stays, so
    // FillQuests draws from the pool as usual.
    seen.ResetData();
    FillQuests();
}

}
