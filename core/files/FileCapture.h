#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace velmora {

/// Sole use of one file, given in the order of asking. Made on the main thread, it may move into the job that uses it;
/// a job never makes one itself, or two jobs could wait for each other.
class FileCapture {
public:
    explicit FileCapture(const std::string& path);
    FileCapture(FileCapture&& other) noexcept : file(std::exchange(other.file, nullptr)), place(other.place) {}
    ~FileCapture();

    /// All bytes, none when there is no file yet; nothing when there is one that cannot be read.
    std::optional<std::string> Read();
    /// Whole or not at all. False when the old file still stands.
    bool Write(std::string_view bytes);
    bool Delete();
    /// What stands there now makes no sense: the next write puts it aside instead of replacing it.
    void KeepAside();

private:
    struct File;
    void WaitForTurn();

    File* file;
    std::uint64_t place;
};

}
