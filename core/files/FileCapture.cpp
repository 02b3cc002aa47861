/*
 * Lets captures of the same file take turns, in the order in which they were made. Each capture
 * draws a rising place number and joins the line of its path; the smallest number in a line has
 * the turn until its destructor removes it. The lock guards the lines only: reading and writing
 * run outside it, so a slow file does not hold up the others.
 */
#include "core/files/FileCapture.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include <condition_variable>
#include <filesystem>
#include <map>
#include <mutex>
#include <set>

namespace velmora {

namespace fs = std::filesystem;

struct FileCapture::File {
    std::string path;
    std::set<std::uint64_t> line;
    bool isBad = false;   // only for the one whose turn it is
};

namespace {

constexpr std::uint64_t mostBytes = 64 << 20;   // a save of an old player has less than one

/// Never destroyed: the last saves are written while the program ends.
struct Files {
    std::mutex lock;
    std::condition_variable changed;
    std::uint64_t lastPlace = 0;
};
Files& files = *new Files;

}

FileCapture::FileCapture(const std::string& path) {
    static auto& byPath = *new std::map<std::string, File>;
    std::string full = fs::absolute(path).lexically_normal().string();
    std::lock_guard guard(files.lock);
    // A map never moves its entries and none is erased here, so the pointer stays good for the
    // life of the capture.
    file = &byPath[full];
    // An empty path marks the first capture of this file, so leftovers are deleted once, before a
    // write of this run can begin.
    if (file->path.empty()) DeleteUnfinished(file->path = full);
    file->line.insert(place = ++files.lastPlace);
}

FileCapture::~FileCapture() {
    // A capture that was moved from has no file, and its place now belongs to the other one.
    if (!file) return;
    std::lock_guard guard(files.lock);
    file->line.erase(place);
    // Waiters for all files share one condition, so waking a single one could wake the wrong one
    // and leave the next in line asleep.
    files.changed.notify_all();
}

void FileCapture::WaitForTurn() {
    std::unique_lock guard(files.lock);
    files.changed.wait(guard, [this] { return *file->line.begin() == place; });
}

std::optional<std::string> FileCapture::Read() {
    WaitForTurn();
    std::optional<std::string> bytes = ReadWhole(file->path, mostBytes);
    // A missing file reads as empty; one that is there but cannot be read is marked bad instead.
    if (!bytes && !IsThere(file->path)) bytes = "";
    if (!bytes) file->isBad = true;
    return bytes;
}

bool FileCapture::Write(std::string_view bytes) {
    WaitForTurn();
    // If the bad file cannot be put aside, nothing is written and the mark stays for the next
    // attempt.
    if (file->isBad && !PutAside(file->path)) return false;
    file->isBad = false;
    return WriteWhole(file->path, bytes);
}

bool FileCapture::Delete() {
    WaitForTurn();
    file->isBad = false;
    return DeleteFile(file->path);
}

void FileCapture::KeepAside() {
    WaitForTurn();
    file->isBad = true;
}

}
