// What the Grand Prix adds to boosters and buffs, and what it takes away again.
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/WalletEvents.h"
#include "engine/object/Container.h"
#include "events/grandprix/GrandPrixConfigDataSet.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "level/goals/ILevelTimeBonus.h"
#include "messages/GrandPrixData.h"
#include "state/configs/ApplicationConfig.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/IBoosterConditionProvider.h"
#include "state/wallet/IItemAlias.h"
#include "state/wallet/ItemIds.h"
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"
#include <algorithm>

namespace velmora {
namespace {

/// Boosters, buffs and tickets under names of the race's own: "GPOptionalOvertimeBooster". They are paid unless a setting says no.
class GrandPrixOptionalBoosterCountProvider : public IItemAlias {
    // The two kinds of "no" differ. No value means that the name is not one of these aliases: the
    // prefix is missing, or what follows it is neither ticket, booster nor buff. An empty string
    // means that the alias is known but its setting is off. With the setting on, the answer is the
    // name without its prefix, so "GPOptionalOvertimeBooster" becomes "OvertimeBooster".
    std::optional<std::string> ItemOf(std::string_view name) const override {
        if (!name.starts_with(ItemIds::GrandPrixOptionalPrefix)) return {};
        const std::string item(name.substr(ItemIds::GrandPrixOptionalPrefix.size()));
        const TournamentsRemoteSettingsData& said = settings->Data();
        // Tickets follow a switch of their own, while boosters and buffs share BoostersEnabled.
        if (item == ItemIds::GrandPrixTicket) return said.TicketsEnabled ? item : "";
        if (!ItemIds::TryGetBoosterName(item) && !ItemIds::TryGetBuffName(item)) return {};
        return said.BoostersEnabled ? item : "";
    }
    Lazy<TournamentsRemoteSettingsProvider> settings = Inject();
};

/// Some buffs last only as long as a race. Nothing is taken away before one knows whether there is one.
class GrandPrixBuffsLimiter : public Object {
public:
    // The two subscriptions cover both orders of events: a buff that was active when the race
    // ended, and a buff that is given after it.
    GrandPrixBuffsLimiter() {
        Listen<&GrandPrixBuffsLimiter::OnRaceChanged>(race.OnDataUpdated);
        Listen<&GrandPrixBuffsLimiter::OnBuffSet>();
    }

private:
    bool IsOver() const { return race.IsKnown() && !race.IsInProgress(); }
    void OnRaceChanged() {
        if (!IsOver()) return;
        // The list comes from the settings, so which buffs end with the race can change without
        // touching this code.
        for (const BuffName buff : settings.DataSet().buffsListToReset)
            if (buffs.IsBuffActive(buff)) buffs.RemoveBuff(buff);
    }
    // Events with IsAvailable false are passed over, so news of a buff going away never leads to
    // another removal here.
    void OnBuffSet(const Buff_HadSet& buff) {
        if (buff.IsAvailable && IsOver() && std::ranges::count(settings.DataSet().buffsListToReset, buff.Name)) buffs.RemoveBuff(buff.Name);
    }

    GrandPrixServerDataModel& race = Inject();
    ApplicationConfig<GrandPrixConfigDataSet>& settings = Inject();
    BuffController& buffs = Inject();
};

/// It doubles what leads to stars, so it ends with the last one.
class CorvelCondition : public IBoosterRule {
    BoosterName Booster() const override { return BoosterName::Corvel; }
    // The milestone is asked for at every call and not remembered, so the booster ends as soon as
    // the last star is reached.
    bool IsAvailable() const override { return !stars->MaximalMilestoneReached(); }
    Lazy<GrandPrixStarProgress> stars = Inject();
};

/// More time for the levels of a race.
class BuffBoosterConfig : public ILevelTimeBonus {
    // The booster and the endless buff add up. With settings of 10 and 15 seconds and both active,
    // a race level gets 25 more; with neither it gets 0, as does a level outside the race.
    int GetTimeBonus(const LevelInfo& level) const override {
        if (!level.IsGrandPrix) return 0;
        int seconds = 0;
        if (boosters->IsBoosterActive(BoosterName::Overtime)) seconds += settings->DataSet().overtimeBoosterPowerSeconds;
        if (buffs->IsBuffActive(BuffName::OvertimeInfinite)) seconds += settings->DataSet().overtimeInfiniteBuffPowerSeconds;
        return seconds;
    }
    Lazy<ApplicationConfig<GrandPrixConfigDataSet>> settings = Inject();
    Lazy<BoostersController> boosters = Inject();
    Lazy<BuffController> buffs = Inject();
};

/// A remote setting can take everything back that the race has given.
class GrandPrixProfileRemoteCleaner : public Object {
public:
    GrandPrixProfileRemoteCleaner() { Clean(); }

private:
    // It waits for the remote settings to be fetched, where the alias provider reads whatever
    // Data() holds at the time. Without ClearProgress it ends there and the profile stays as it
    // was.
    Task<> Clean() {
        if (!(co_await settings.GetRemoteSettingsDataAsync()).ClearProgress) co_return;
        // These buffs are named here and not taken from buffsListToReset, which serves the end of
        // a race. A new buff of the race has to be added to this list too if the reset should take
        // it.
        for (const BuffName buff : {BuffName::GrandprixTicketsIncrease, BuffName::GrandprixTicketsSecondIncrease, BuffName::AutoCorvel,
                                    BuffName::AutoOvertime, BuffName::GrandPrixGoldenOrdersInfinite, BuffName::OvertimeInfinite})
            buffs.RemoveBuff(buff);
        for (const BoosterName booster : {BoosterName::Corvel, BoosterName::Overtime, BoosterName::SuperDjinn}) {
            // Changing the count by its own negative brings it to zero: 3 become 3 - 3, and 0 stay
            // 0. The announcement follows the change, so whoever listens reads the new count.
            boosters.ChangeCount(booster, -boosters.GetBoosterCount(booster));
            boosters.AnnounceCount(booster);
        }
        tickets.ClearProfileData();
        race.Saved().levelsAttempts = 0;
    }

    TournamentsRemoteSettingsProvider& settings = Inject();
    GrandPrixServerDataModel& race = Inject();
    GrandPrixTicketsModel& tickets = Inject();
    BoostersController& boosters = Inject();
    BuffController& buffs = Inject();
};

// The first three are bound to the interfaces through which others find them. The last two serve
// no interface and work from their constructors, so AtStart has to build them.
const Installer grandPrixBoosters("GrandPrixBoosters", [](Container& c) {
    c.Single<GrandPrixOptionalBoosterCountProvider>().As<IItemAlias>();
    c.Single<CorvelCondition>().As<IBoosterRule>();
    c.Single<BuffBoosterConfig>().As<ILevelTimeBonus>();
    c.Single<GrandPrixBuffsLimiter>();
    c.Single<GrandPrixProfileRemoteCleaner>();
    AtStart<GrandPrixBuffsLimiter, GrandPrixProfileRemoteCleaner>(c);
});

}
}
