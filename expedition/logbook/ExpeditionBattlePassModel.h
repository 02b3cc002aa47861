#pragma once
#include "expedition/IslandTasks.h"
#include "expedition/logbook/ExpeditionBattlePassConfig.h"
#include "meta/rewards/Pass.h"
#include <map>

namespace velmora {

class Expedition;
class ExpeditionBattlePassModel;
class ExpeditionStock;
class INextIsland;
namespace state::expedition {
struct BattlePass;
}

/// Tasks on the island that bring stamps. Some are only for ticket holders.
class ExpeditionBattlePassQuestModel : public IslandTasks {
public:
    explicit ExpeditionBattlePassQuestModel(ExpeditionBattlePassModel& logbook) : logbook(logbook) {}
    bool IsQuestUnlocked(const Task& quest) const { return MayTake(*quest.task); }
    static bool IsAvailableByTicket(const IslandTask& task) { return static_cast<const BattlePassQuestData&>(task).AvailableByTicket; }
    bool IsQuestAvailableForRewardCollection(const Task& quest) const { return quest.HasPoints() && IsQuestUnlocked(quest); }
    int CountToCollect() const;
    bool AnyToCollect() const { return CountToCollect() > 0; }
    /// What something has happened to since it was shown last comes first, then what can be collected. Finished ones stand last.
    std::vector<std::uint64_t> InShowingOrder();
    CallbackList<const IslandTask*, int> OnQuestRewarded;

private:
    std::vector<const IslandTask*> Tasks() const override;
    List<Row>& Saved() const override;
    void Credit(const IslandTask& task, int points) override;
    bool MayTake(const IslandTask& task) const override;

    ExpeditionBattlePassModel& logbook;
    std::map<std::uint64_t, std::pair<int, int>> shown;   // steps, and how far the next one was
};

/// The logbook of an expedition. What the player does there earns stamps, and those lead along a road of presents, whose end is a chest
/// that fills again and again.
///
/// Stamps are money too. A mark that was reached stays so when they are spent: it has its row in the save from then on.
class ExpeditionBattlePassModel : public Object, public Pass {
public:
    explicit ExpeditionBattlePassModel(Expedition& expedition);
    Expedition& expedition;
    ExpeditionBattlePassQuestModel quests{*this};

    bool IsActive() const;
    /// The island that the save knows has one, but isn't there yet.
    bool WillOpen() const;
    const ExpeditionBattlePassConfig* CurrentBattlePassConfig() const;   // none: there is no logbook
    /// Begins the logbook of an island that has none yet. Without an island it closes.
    void Open();
    /// Pays all that waits, and forgets it.
    void Close();

    // Stamps
    int TotalTokenScore() const;
    void AddTotalTokenScore(int amount, const WalletFlowMessage& message);
    CallbackList<int, int, WalletFlowMessage> TotalTokensScoreUpdated;   // before, now
    CallbackList<int> MilestoneComplete;                                 // its number

    // The road
    int LineCount() const;   // marks before the chest
    bool IsOnMap() const;    // islands follow each other
    bool HasChest() const;   // else the main one's road leads to the next island
    int MarksCount() const { return LineCount() + HasChest(); }
    /// Also when all tasks are done that need no ticket: who has spent their stamps could never go on to the next island.
    bool IsLineCompleted() const;
    int MilestoneNumber(int index) const;
    PassMark Mark(int index) const override;
    int Score() const override;
    int SpentPoints() const override { return Score() - TotalTokenScore(); }
    bool HasTicket() const override;
    void SetIsTicketPurchased(bool isPurchased, const WalletFlowMessage& message);
    CallbackList<bool, WalletFlowMessage> TicketPurchaseStateChanged;
    bool IsTaken(int index, PassLine line) const override;
    /// All that the player would get if he left now.
    CashData CombinedUnclaimedReward();

    /// For testers: it rests, and keeps all.
    void SetIsActive(bool isActive);

private:
    friend ExpeditionBattlePassQuestModel;
    state::expedition::BattlePass* Saved() const;   // none: there is no logbook
    void Begin(const ExpeditionBattlePassConfig& config);
    void ForgetDraws(const std::string& expeditionId);
    void NoteReached();
    int TargetOf(int index) const;
    const std::vector<PassMark>& Line() const;
    PassMark Chest(int round) const;
    PassReward MakeReward(CashData fixed, const RandomRewardConfig* random, const std::string& key) const;
    CashData WithoutIslandsOwn(const CashData& reward) const;

    void SetTaken(int index, PassLine line) override;
    WalletFlowMessage RewardSource(int index, PassLine line) const override;
    void SumOwed(CashData* sum);
    void PayOwed();
    void OnItemChanged(const ItemCountDiff& change);

    mutable std::vector<PassMark> line;
    mutable std::string lineId;   // the expedition whose line it is
    bool isOpen = false;
    bool isLeaving = false;   // what is only of use on the island is worth nothing any more
    RandomRewardProvider& random = Inject();
    ExpeditionBattlePassConfigProvider& configs = Inject();
    ExpeditionStock& stock = Inject();
    All<INextIsland> next = Inject();
};

}
