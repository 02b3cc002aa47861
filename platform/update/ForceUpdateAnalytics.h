/*
 * Declares the listener that turns update events into analytics; its handlers do not wait for the
 * Task methods they start.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "platform/update/ForceUpdateWindowController.h"

namespace velmora {

class AnalyticsController;
class ForceUpdateInfoProvider;
class IStateProvider;
struct BuildConfigsSettings;
struct ForceUpdateEvents_ButtonClickEvent;
struct ForceUpdateEvents_Error;

/// Tells how players take it that there is a new version, and who has come back with it.
class ForceUpdateAnalytics : public Object {
public:
    ForceUpdateAnalytics();

private:
    void OnWindowShown(const Window_Show& event);
    void OnWindowButtonClick(const ForceUpdateEvents_ButtonClickEvent& event);
    void OnForceUpdateError(const ForceUpdateEvents_Error& event);
    void OnStateLoaded() { CheckAndSendUpdatedEvent(); }
    Task<> SendError(std::string message);
    Task<> CheckAndSendUpdatedEvent();
    // Name and parameters come by value because the coroutine still needs them after a wait, when
    // the caller's own may be gone.
    Task<> Send(std::string name, bool isHard, EventParameters more = {});
    // A reference into the state; fire StateChangedEvent after writing to it.
    std::string& StartUpdateVersion();

    AnalyticsController& analytics = Inject();
    BuildConfigsSettings& build = Inject();
    ForceUpdateInfoProvider& info = Inject();
    IStateProvider& state = Inject();
};

}
