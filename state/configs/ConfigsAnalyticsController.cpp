/*
 * Compares each applied configuration with the record that the player's state keeps for the same
 * type, and sends events for the differences. The version goes out when the variant changed or the
 * kept time is a day old, followed by the start and the end of tests. The record is overwritten
 * last, because everything before needs the old values.
 */
#include "state/configs/ConfigsAnalyticsController.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/analytics/TechAnalyticsSender.h"
#include "core/events/ConfigEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeDataExtensions.h"
#include "messages/AnalyticsConfigMeta.h"
#include "messages/ConfigMeta.h"
#include "messages/ConfigsAnalyticsState.h"
#include "messages/PlayerState.h"
#include "state/configs/IConfigProvider.h"
#include "state/configs/RemoteConfigsSettings.h"

namespace velmora {

using state::configs::AnalyticsConfigMeta;

ConfigsAnalyticsController::ConfigsAnalyticsController() { Listen<&ConfigsAnalyticsController::OnConfigApplied>(); }

void ConfigsAnalyticsController::OnConfigApplied(const ConfigApplied& applied) {
    // Returning here leaves the record as it was, so the next real meta is compared with the last
    // real one.
    if (!applied.configMeta) return;   // it could be had nowhere, and stands at its defaults
    const ConfigMetaExtended& meta = *applied.configMeta;
    auto& metas = state.State().configsAnalytics.OrNew().configsMetas;
    Shared<AnalyticsConfigMeta> saved = metas.Find([&](const AnalyticsConfigMeta& each) { return each.typeKey == applied.configType; });
    const bool isKnown = bool(saved);
    if (!isKnown) saved = metas.Add();

    // Taken as a value before the record is overwritten below. OrNew also makes sure that baseMeta
    // exists for the dereference there.
    const ConfigMeta last = ConfigMeta::ConvertToConfigMeta(saved->baseMeta.OrNew());
    const bool isOtherTest = last.ABName != meta.ABName;
    // SourceName, Priority and Group are not compared: a change in these alone sends nothing by
    // itself.
    const bool isSame = isKnown && !isOtherTest && last.Link == meta.Link && last.TestGroup == meta.TestGroup &&
                        saved->originalSourceName == meta.OriginalSourceName;
    const DateTime now = Clock::UtcNow();
    if (!isSame || HasPassed(ToDateTime(saved->lastEventTime), TimeSpan::FromDays(1), now)) TellVersion(meta, applied);
    // From "prices" A to "prices" B is a start without an end; from "prices" to "hotels" is both.
    // An empty name is no test and starts nothing.
    if (!meta.ABName.empty() && (isOtherTest || last.TestGroup != meta.TestGroup)) TellTest("ab_start", meta);
    // The end is told with the old meta, so it has the group and link that the player leaves.
    if (!last.ABName.empty() && isOtherTest) TellTest("ab_end", last);

    meta.ConvertToProto(*saved->baseMeta);
    saved->typeKey = applied.configType;
    saved->sourceName = meta.SourceName;
    saved->originalSourceName = meta.OriginalSourceName;
    SetTime(saved->lastEventTime, now);
    StateChangedEvent::Fire();
}

/// "offers_v2_test" is told as "config_offers".
static std::string GetConfigKey(std::string_view remoteKey) { return Format("config_{0}", remoteKey.substr(0, remoteKey.find('_'))); }

void ConfigsAnalyticsController::TellVersion(const ConfigMetaExtended& meta, const ConfigApplied& applied) {
    const DataSetType* type = settings.FindType(applied.configType);
    if (!type) return;
    // A key without an underscore is kept whole after the prefix.
    const std::string key = GetConfigKey(settings.ConfigDataSet().Find(*type)->RemoteConfigKey);
    const std::string name = TechAnalyticsSender::ClampValueLength(meta.Link);
    analytics.SendEvent(key, {{"test_group", meta.TestGroup},
                              {"is_test", !meta.TestGroup.empty()},
                              {"config_version", applied.configVersion},
                              {"config_name", name},
                              {"priority", meta.Priority},
                              {"group", meta.Group}});
    // This version is read from the data set that the provider has now, while the event above has
    // the number that came with the applied event.
    analytics.SendEvent("config_updated", {{"variable_name", key},
                                           {"config_name", name},
                                           {"config_version", configs->GetActualDataSet(*type).dataSet->Version().ToPrettyString()},
                                           {"priority", meta.Priority}});
}

void ConfigsAnalyticsController::TellTest(std::string_view event, const ConfigMeta& test) {
    analytics.SendEvent(
        event, {{"ab_name", test.ABName}, {"ab_group", test.TestGroup}, {"ab_config", TechAnalyticsSender::ClampValueLength(test.Link)}});
}

}
