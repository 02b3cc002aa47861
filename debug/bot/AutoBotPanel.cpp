/*
 * Builds the testers' page for the automated player. Its switches and the choice act on the bot
 * directly, through small callbacks. The other settings make a round trip: Read copies them from
 * the bot into a BotSettings, the rows let the tester edit that copy, and Apply writes it back
 * when the rows report a change.
 */
#include "core/debug/DebugPage.h"
#include "debug/bot/AutoBot.h"

namespace velmora {
namespace {

/// How the automated player plays, as a tester changes it.
struct BotSettings {
    // A flat copy of values that live in the bot, its level handler, its parameters and the
    // schedule. A new setting needs a field, a place in Describe and a line in both Read and
    // Apply; without the last, an edit would be lost at the next Read.
    float TargetTimeScale = 1, ReactionSpeed = 0;
    bool AutoFinishEnabled = false;
    int AutoFinishLevel = 0;
    bool FullUpgradeJournalEnabled = false, SessionEmulationEnabled = false;
    int WinsPerSession = 0, HoursBetweenSessions = 0, SessionsPerDay = 0, SleepHours = 0;
    int LossesForBooster = 0, LossesForForcedUpgrade = 0;

    void Describe(Fields& f) {
        f(FIELDS(TargetTimeScale, ReactionSpeed, AutoFinishEnabled, AutoFinishLevel, FullUpgradeJournalEnabled, SessionEmulationEnabled));
        f(FIELDS(WinsPerSession, HoursBetweenSessions, SessionsPerDay, SleepHours, LossesForBooster, LossesForForcedUpgrade));
    }
};

/// Switches the automated player on and off.
class AutoBotPanel : public DebugPage {
    void List(DebugRows& rows) override {
        SharedParams& params = bot.Params;
        rows.Switch("Plays by itself", bot.IsActive(), [this](bool on) { bot.SetActive(on); });
        rows.Text("Won {0}, lost {1}", params.WinCount, params.LoseCount);
        rows.Switch("Keeps a journal", bot.Journal.IsEnabled(), [this](bool on) {
            // Switching off works at any time, switching on only while he is not playing;
            // otherwise the request is ignored.
            if (!on || !bot.IsActive()) bot.Journal.SetEnabled(on);
        });
        // The enum is cast to an index and back, so the labels must follow the order of its
        // values.
        rows.Choice("Buys upgrades", int(params.JournalUpgradesMode), {"Casual", "Hardcore"},
                    [&params](int chosen) { params.JournalUpgradesMode = JournalUpgradesMode(chosen); });
        for (BoosterName booster : {BoosterName::SuperStaff, BoosterName::SuperStation, BoosterName::DoubleIncome})
            rows.Switch(Format("Uses {0}", booster), params.UsedBoosters.contains(booster),
                        [this, booster](bool on) { bot.UseBooster(booster, on); });
        // Read afresh for each listing, so Apply does not write back old values over a change made
        // elsewhere.
        BotSettings settings = Read();
        if (rows.Record(settings)) Apply(settings);
    }

    BotSettings Read() const {
        const SharedParams& params = bot.Params;
        const SessionsSchedule& schedule = params.SessionsSchedule;
        return {.TargetTimeScale = params.TargetTimeScale(),
                .ReactionSpeed = bot.LevelHandler.ReactionSpeed,
                .AutoFinishEnabled = bot.AutoFinishLevel.has_value(),
                .AutoFinishLevel = bot.AutoFinishLevel.value_or(finishLevel),
                .FullUpgradeJournalEnabled = params.FullUpgradeJournalEnabled,
                .SessionEmulationEnabled = params.SessionEmulationEnabled,
                .WinsPerSession = schedule.WinsPerSession,
                .HoursBetweenSessions = schedule.HoursBetweenSessions,
                .SessionsPerDay = schedule.SessionsPerDay,
                .SleepHours = schedule.SleepHours,
                .LossesForBooster = params.LossesForBooster,
                .LossesForForcedUpgrade = params.LossesForForcedUpgrade};
    }
    void Apply(const BotSettings& wanted) {
        SharedParams& params = bot.Params;
        params.SetTargetTimeScale(wanted.TargetTimeScale);
        bot.LevelHandler.ReactionSpeed = wanted.ReactionSpeed;
        // Remembered even when the limit is off. With 12 entered and the switch off, the bot holds
        // no limit, yet Read still shows 12, and switching on puts 12 in force again.
        finishLevel = wanted.AutoFinishLevel;
        bot.AutoFinishLevel = wanted.AutoFinishEnabled ? std::optional(finishLevel) : std::nullopt;
        params.FullUpgradeJournalEnabled = wanted.FullUpgradeJournalEnabled;
        params.SessionEmulationEnabled = wanted.SessionEmulationEnabled;
        // Replaces the schedule as a whole, so a member not named here would fall back to its
        // default.
        params.SessionsSchedule = {.SessionsPerDay = wanted.SessionsPerDay,
                                   .WinsPerSession = wanted.WinsPerSession,
                                   .HoursBetweenSessions = wanted.HoursBetweenSessions,
                                   .SleepHours = wanted.SleepHours};
        params.LossesForBooster = wanted.LossesForBooster;
        params.LossesForForcedUpgrade = wanted.LossesForForcedUpgrade;
    }

    int finishLevel = 0;   // also while it is not in force
    AutoBot& bot = Inject();
};

}

static const DebugPageEntry automatedPlayerPage("Automated player", TypeOf<AutoBotPanel>());
}
