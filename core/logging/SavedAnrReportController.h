#pragma once
#include "core/StateController.h"

namespace velmora {

class AnalyticsController;
class ICrashReportsLogger;

/// Reports once how the last game crashed or stood still.
class SavedAnrReportController : public StateControllerBase {
public:
    void Init() override;

private:
    All<ICrashReportsLogger> reports = Inject();
    AnalyticsController& analytics = Inject();
};

}
