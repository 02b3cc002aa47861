#pragma once
#include "engine/object/Object.h"
#include <array>
#include <mutex>
#include <string>

namespace velmora {

struct Log_Line;

/// Keeps the newest lines of the log in memory, for the moment when the game can no longer tell what happened.
/// A crash writes them to a file of its own, and so does whoever sees that the game stands still.
class AnrCachedLogsPlatform : public Object {
public:
    AnrCachedLogsPlatform();
    ~AnrCachedLogsPlatform() override;

    /// The file begins with what happened. Any thread may say so.
    void SaveLogsToFile(const char* whatHappened);
    static std::string FilePath();

    /// The same in a crash, when no lock is ever opened again.
    void Write(const char* whatHappened) const;

private:
    void HandleLog(const Log_Line& line);

    const std::string path = FilePath();
    std::mutex gate;
    std::array<char, 48000> lines;   // written round and round
    std::size_t end = 0;
    bool isFull = false;
};

}
