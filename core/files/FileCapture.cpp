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

constexpr int MostKeptAside = 5;

/// Never destroyed: the last saves are written while the program ends.
struct Files {
    std::mutex lock;
    std::condition_variable changed;
    std::uint64_t lastPlace = 0;
};
Files& files = *new Files;

bool IsThere(const std::string& path) {
    std::error_code error;
    return fs::symlink_status(path, error).type() != fs::file_type::not_found;
}

}

FileCapture::FileCapture(const std::string& path) {
    static auto& byPath = *new std::map<std::string, File>;
    std::string full = fs::absolute(path).lexically_normal().string();
    std::lock_guard guard(files.lock);
    file = &byPath[full];
    if (file->path.empty()) DeleteUnfinished(file->path = full);
    file->line.insert(place = ++files.lastPlace);
}

FileCapture::~FileCapture() {
    if (!file) return;
    std::lock_guard guard(files.lock);
    file->line.erase(place);
    files.changed.notify_all();
}

void FileCapture::WaitForTurn() {
    std::unique_lock guard(files.lock);
    files.changed.wait(guard, [this] { return *file->line.begin() == place; });
}

std::optional<std::string> FileCapture::Read() {
    WaitForTurn();
    std::optional<std::string> bytes = ReadWhole(file->path);
    if (!bytes && !IsThere(file->path)) bytes = "";
    if (!bytes) file->isBad = true;
    return bytes;
}

bool FileCapture::Write(std::string_view bytes) {
    WaitForTurn();
    return PutAside() && WriteWhole(file->path, bytes);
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

bool FileCapture::PutAside() {
    if (!std::exchange(file->isBad, false) || !IsThere(file->path)) return true;
    std::string aside = file->path + ".bad";
    for (int i = 2; i <= MostKeptAside && IsThere(aside); ++i) aside = Format("{0}.bad{1}", file->path, i);
    if (MoveFile(file->path, aside)) Log::Info("{0} could not be read and is kept as {1}", file->path, fs::path(aside).filename().string());
    else file->isBad = true;
    return !file->isBad;
}

}
