/*
 * Counts the seconds of play in the player's state and tells analytics when the total reaches a
 * configured milestone; PostLoad ties Count to the ticker.
 */
#include "state/InGameTimeCounter.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/time/Ticker.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/TimeState.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<AnalyticsInfoDataSet> settings("AnalyticsInfoSettings");
static const Installer inGameTimeCounterInstaller("InGameTimeCounter",
                                                  [](Container& c) { c.Single<InGameTimeCounter>().As<IStateControllerInterface>(); });

void InGameTimeCounter::PostLoad() { Listen<&InGameTimeCounter::Count>(ticker.OnOneSecondTickUnscaled); }

void InGameTimeCounter::Count() {
    auto& total = stateProvider.State().time.OrNew().totalInGameTime;
    // Keeps the total from before the tick, since a milestone is met between two totals: 60 at the
    // step from 59 to 60.
    const auto before = double(total++);
    SendReached(analyticsController, analyticsConfig.DataSet().analyticsInGameTime, before, before + 1);
}

}
