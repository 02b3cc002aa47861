/*
 * Declares the listener that turns tutorial events into analytics events; its handlers can be
 * private, as the constructor itself subscribes them.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class AnalyticsController;
struct TutorialEnd;
struct TutorialStart;
struct TutorialStep;

/// Tells how far players get in the lessons.
class TutorialAnalytics : public Object {
public:
    TutorialAnalytics();

private:
    void OnStart(const TutorialStart& event);
    void OnStep(const TutorialStep& event);
    void OnEnd(const TutorialEnd& event);

    AnalyticsController& analytics = Inject();
};

}
