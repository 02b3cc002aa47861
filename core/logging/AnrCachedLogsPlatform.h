#pragma once
#include "engine/object/Object.h"
#include <array>
#include <mutex>
#include <pthread.h>
#include <string>

namespace velmora {

struct Log_Line;

/// Keeps the newest lines of the log in memory, for the moment when the game can no longer tell what happened.
/// A crash writes them to a file of its own, and so does whoever sees that the game stands still.
class AnrCachedLogsPlatform : public Object {
public:
    AnrCachedLogsPlatform();
    ~AnrCachedLogsPlatform() override;

    /// The game stands still, says another thread.
    void SaveLogsToFile();
    static std::string FilePath();
    /// Stands beside the saves while a start is on its way to its hotel. One that crashes there leaves a byte in it.
    static std::string CrashedStartsPath();

    /// From the thread that has crashed, and knows where: no lock is ever opened again.
    void Write(const char* whatHappened, bool knowsWhere) const;
    void CountCrashedStart() const;

private:
    void HandleLog(const Log_Line& line);

    const std::string path = FilePath(), crashedStarts = CrashedStartsPath();
    const pthread_t mainThread = pthread_self();
    std::mutex gate;
    std::array<char, 48000> lines;   // written round and round
    std::size_t end = 0;
    bool isFull = false;
};

}
