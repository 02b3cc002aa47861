#pragma once
#include "engine/Log.h"
#include "engine/object/Object.h"
#include "engine/task/Background.h"

namespace velmora {

/// In a test: keeps what is logged while it lives, instead of the terminal. `EXPECT_EQ(log.errors, 1);`
class LogRecorder : public Object {
public:
    LogRecorder() {
        MainThread::RunPosted();   // what threads have logged before
        Listen<&LogRecorder::OnLine>();
    }
    ~LogRecorder() override { Log::ShowOnTerminal(wasShown); }

    int errors = 0;   // exceptions too
    int warnings = 0;
    std::string text;     // all lines
    std::string faults;   // only the errors and warnings

private:
    bool wasShown = Log::ShowOnTerminal(false);

    void OnLine(const Log_Line& line) {
        if (line.Level >= LogLevel::Error) ++errors;
        if (line.Level == LogLevel::Warning) ++warnings;
        text.append(line.Text).append("\n");
        if (line.Level >= LogLevel::Warning) faults.append(line.Text).append("\n");
    }
};

}
