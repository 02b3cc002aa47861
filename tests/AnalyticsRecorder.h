/*
 * Keeps analytics events as text, so that a test can compare them with one string. The constructor
 * binds the recorder to the container by reference, so it has to live as long as events may come.
 * Events and user properties then gather in one text until Take empties it.
 */
#pragma once
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"

namespace velmora {

/// Writes down what analytics is told: `AnalyticsRecorder told(container);` binds all that it takes.
/// `EXPECT_EQ(told.Take(), R"(reward {"source":"lobby"})");`
class AnalyticsRecorder : public IAnalyticsAdapter {
public:
    explicit AnalyticsRecorder(Container& container, AnalyticsAdapterType type = AnalyticsAdapterType::RemoteAnalytics) : type(type) {
        container.Single(*this).As<IAnalyticsAdapter>();
        if (!container.Has<AnalyticsController>()) container.Single<AnalyticsController>();
    }

    AnalyticsAdapterType AdapterType() const override { return type; }
    void SendEvent(std::string_view name, const EventParameters& parameters) override {
        // A copy, since the two times differ from run to run and must be taken out before the text
        // is compared.
        EventParameters shown = parameters;
        shown.Remove("seconds_since_startup");
        shown.Remove("seconds_since_startup_last_unfocus");
        // An event with nothing left to show is written as its bare name.
        Write(name, shown.IsEmpty() ? "" : ToText(shown));
    }
    void SetUserProperty(std::string_view name, std::string_view value) override { Write(name, Format("= {0}", value)); }

    /// What has come since the last call.
    std::string Take() { return std::exchange(written, ""); }

private:
    void Write(std::string_view name, std::string_view what) {
        if (!written.empty()) written += ", ";
        written.append(name);
        if (!what.empty()) written.append(" ").append(what);
    }

    AnalyticsAdapterType type;
    std::string written;
};

}
