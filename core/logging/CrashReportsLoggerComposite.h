#pragma once
#include "core/logging/ICrashReportsLogger.h"
#include "engine/Log.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

/// Gives what the game logs to all who collect reports, until the game ends.
class CrashReportsLoggerComposite : public Object {
public:
    CrashReportsLoggerComposite();

private:
    void OnLine(const Log_Line& line);

    All<ICrashReportsLogger> loggers = Inject();
};

}
