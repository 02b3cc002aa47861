/*
 * Passes what happens while configurations load on to the technical analytics. Three events are
 * listened to: the state of a source, a loaded data set and an error. The last two are dropped
 * unless their meta came from the Firebase source. Loads go through a comparison with the
 * parameters saved for the same data set, which outlive the session; errors and source events are
 * sent without it.
 */
#include "state/configs/ConfigsTechAnalyticsController.h"
#include "core/events/ConfigEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "state/configs/FirebaseRemoteConfigsSource.h"

namespace velmora {

static constexpr const char* eventGroup = "ConfigsTechEvents";

ConfigsTechAnalyticsController::ConfigsTechAnalyticsController() {
    Listen<&ConfigsTechAnalyticsController::SendSourceTechEvent>();
    Listen<&ConfigsTechAnalyticsController::SendConfigLoadedTechEvent>();
    Listen<&ConfigsTechAnalyticsController::SendConfigErrorTechEvent>();
}

void ConfigsTechAnalyticsController::SendSourceTechEvent(const ConfigSourceTechEvent& event) {
    // The count is sent one higher than it is held: 0 goes out as 1.
    sender.SendEvent({"config_source", "config_source", eventGroup}, {{"source_name", event.SourceName},
                                                                      {"source_init", event.InitTimeStep},
                                                                      {"source_ready", event.ReadyTimeStep},
                                                                      {"complete_before_timeout", event.BeforeTimeout},
                                                                      {"request_count", event.RequestCount + 1}});
}

void ConfigsTechAnalyticsController::SendConfigLoadedTechEvent(const ConfigLoadedTechEvent& event) {
    const ConfigMetaExtended& meta = *event.ConfigMeta;
    // SourceName decides whether the load is told, but OriginalSourceName is what the event
    // reports.
    if (meta.SourceName != source.SourceName()) return;
    // Nobody awaits this task. It takes the name and the parameters by value, so they last when
    // the event is gone.
    TrySendConfigEvent(event.ConfigKey, {{"meta_received", meta.MetaTimeStep},
                                         {"data_received", event.LoadedTimeStep},
                                         {"from_cache", event.FromCache},
                                         {"config_key", event.ConfigKey},
                                         {"config_source", meta.OriginalSourceName},
                                         {"config_link", TechAnalyticsSender::ClampValueLength(meta.Link)},
                                         {"test_group", meta.TestGroup},
                                         {"priority", meta.Priority},
                                         {"group", meta.Group}});
}

/// Each load where the settings ask for it, else only what has changed since the last one that was told.
Task<> ConfigsTechAnalyticsController::TrySendConfigEvent(std::string dataSet, EventParameters parameters) {
    // When this event was sent the load has been told, and the comparison below is skipped,
    // leaving the saved parameters alone.
    if (co_await sender.SendEvent({"config", "config", eventGroup, false}, parameters)) co_return;
    // Looked up only after the co_await, so the reference into the map isn't held while other code
    // may run.
    SerializableParams& last = saved.Data().configsEventSerializableParamsDict[dataSet];
    // The two times are left out of the comparison, since they differ with nearly every load: 100
    // and then 200 with all else equal sends nothing. The file is written only when something was
    // sent.
    if (sender.TrySendTechEvent({"config", "config_by_change", eventGroup}, parameters, last, {"meta_received", "data_received"}))
        saved.SaveData();
}

void ConfigsTechAnalyticsController::SendConfigErrorTechEvent(const ConfigErrorTechEvent& event) {
    const ConfigMetaExtended& meta = *event.ConfigMeta;
    if (meta.SourceName != source.SourceName()) return;
    // Each error is told, even one equal to the last. Whether a network is active and whether it
    // can be reached are reported apart, as a device may be connected and still reach nothing.
    sender.SendEvent({"config_error", "config_error", eventGroup},
                     {{"error_code", event.ErrorCode},
                      {"error_msg", TechAnalyticsSender::ClampValueLength(event.ErrorMessage)},
                      {"network_status", network.IsNetworkPhysicalActive() ? "available" : "not_available"},
                      {"network_access", network.IsNetworkReachable() ? "success" : "failed"},
                      {"config_source", meta.OriginalSourceName},
                      {"config_key", event.ConfigKey},
                      {"config_link", TechAnalyticsSender::ClampValueLength(meta.Link)}});
}

}
