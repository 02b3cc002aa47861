#pragma once
#include "engine/Loop.h"
#include "engine/object/Inject.h"
#include "engine/record/Fields.h"
#include "engine/task/Task.h"

namespace velmora {

class AnalyticsController;
class IRemoteSettingsProvider;
class Scenes;

struct FpsAnalyticsRemoteSettings {
    bool Enabled = false;
    int TimeInterval = 0;   // seconds from one report to the next
    void Describe(Fields& f) { f(FIELDS(Enabled, TimeInterval)); }
};

/// Tells from time to time how smoothly the game runs, as the remote setting "FpsAnalytics" asks for it.
class FpsAnalytics : public Object, public ITickable {
public:
    FpsAnalytics() { InitRemoteSettingsData(); }
    void Tick() override;

private:
    Task<> InitRemoteSettingsData();
    void Begin();

    IRemoteSettingsProvider& remoteSettings = Inject();
    AnalyticsController& analytics = Inject();
    Scenes& scenes = Inject();
    FpsAnalyticsRemoteSettings settings;
    // since the last report
    double start = 0, seconds = 0, longest = 0;
    int frames = 0;
};

}
