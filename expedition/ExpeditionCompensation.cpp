/*
 * Gives the player something for a main expedition that finishes when the configuration no longer
 * lists it. Just before the finish its queue entry is marked, and the mark waits in the save. Owed
 * adds up the rewards of all marked entries for the window, and Receive pays them one by one and
 * clears the marks.
 */
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "expedition/Expedition.h"
#include "messages/QueueSaveDataObject.h"
#include "meta/rewards/OwedRewards.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

namespace {

/// Who was on an expedition that is withdrawn gets something for it.
class ExpeditionCompensationController : public Object {
public:
    ExpeditionCompensationController() {
        Listen<&ExpeditionCompensationController::OnBeforeFinished>(expedition.Scheduler().OnBeforeEventFinished);
    }
    std::optional<OwedReward> Owed() {
        CashData all;
        for (const QueueSaveDataObject& entry : expedition.Save().Queue)
            if (entry.NeedCompensation) all.Add(RewardFor(entry));
        // An empty sum means that no window is owed, also when entries are marked but their
        // configured reward is empty.
        if (all.IsEmpty()) return {};
        return OwedReward{
            BonusesWindowModel{.Items = all, .Title = "Expedition/Compensation/Title", .Body = "Expedition/Compensation/Text"},
            [this] { Receive(); }};
    }

private:
    const ExpeditionListDataSet& List() const { return config.DataSet(); }
    const CashData& RewardFor(const QueueSaveDataObject& entry) const {
        // The ticket is looked up when the reward is shown and again when it is paid, not when the
        // entry is marked.
        return entry.HasBattlePassTicket ? List().compensationConfig.specialReward : List().compensationConfig.commonReward;
    }
    bool IsPeriod() const {
        const std::int64_t now = time.DateTimeNowUtc().Ticks();
        // Both ends are exclusive: the exact start and end ticks lie outside the period.
        return List().compensationConfig.startDateTimeUtcTicks < now && now < List().compensationConfig.endDateTimeUtcTicks;
    }
    void OnBeforeFinished() {
        const std::string id = expedition.Save().EventId;
        if (std::ranges::count(List().expeditionMainInfos, id, &ExpeditionMainInfo::EventId) || !IsPeriod()) return;
        // Entry makes a new line where the event has none, so the mark always has a place.
        expedition.Save().Entry(id).NeedCompensation = true;
        StateChangedEvent::Fire();
    }
    void Receive() {
        // The mark is cleared in the same step that reads it, so a second call pays nothing.
        for (QueueSaveDataObject& entry : expedition.Save().Queue)
            if (std::exchange(entry.NeedCompensation, false)) wallet.Payroll(RewardFor(entry), {"expedition_compensation", entry.EventId});
        StateChangedEvent::Fire();
    }

    MainExpedition& expedition = Inject();
    ApplicationConfig<ExpeditionListDataSet>& config = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
};

const OwedRewards owedForWithdrawn("ExpeditionCompensation", &OwedBy<ExpeditionCompensationController>);
const Installer compensation("ExpeditionCompensationInstaller", [](Container& c) {
    c.Single<ExpeditionCompensationController>();
    AtStart<ExpeditionCompensationController>(c);
});

}

}
