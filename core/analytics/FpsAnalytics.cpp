/*
 * Counts frames and their time over an interval that the remote settings give, then sends one
 * event with the rates and starts the next interval. Until the settings arrive, Tick does nothing,
 * because the defaults have it disabled.
 */
#include "core/analytics/FpsAnalytics.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include <cmath>

namespace velmora {

static const Installer fpsAnalyticsInstaller("FpsAnalytics", [](Container& c) { c.Single<FpsAnalytics>().As<ITickable>(); });

Task<> FpsAnalytics::InitRemoteSettingsData() {
    const std::string said = co_await remoteSettings.GetStringAsync("FpsAnalytics");
    // Without this, start would still be 0, and the first enabled Tick could report after a single
    // frame.
    Begin();
    TryParse(said, settings);
}

void FpsAnalytics::Begin() {
    start = Clock::RealNow();
    seconds = longest = 0;
    frames = 0;
}

/// A rate that is endless says nothing.
static void AddRate(EventParameters& parameters, const char* name, double frames, double seconds) {
    if (seconds > 0) parameters[name] = std::llrint(frames / seconds);
}

void FpsAnalytics::Tick() {
    if (!settings.Enabled || settings.TimeInterval <= 0) return;
    const double frame = Clock::UnscaledDelta();
    ++frames;
    seconds += frame;
    longest = std::max(longest, frame);
    if (Clock::RealNow() - start < settings.TimeInterval) return;

    EventParameters parameters;
    AddRate(parameters, "avg_fps", double(Clock::Frame()), Clock::Now());
    AddRate(parameters, "scoped_fps", frames, seconds);
    // The longest frame alone gives the lowest rate: one of 0.05 seconds is told as 20.
    AddRate(parameters, "scoped_min_fps", 1, longest);
    parameters["time_frame_sec"] = settings.TimeInterval;
    parameters["scene"] = scenes.Current() ? scenes.Current()->name : "";
    Begin();
    analytics.SendEvent("qzr_fps_sample", std::move(parameters));
}

}
