/*
 * Reads, writes, moves and lists files, with failures told by return values and mostly logged
 * here. A FileWriter fills a hidden file beside the target, and Finish renames it into place;
 * without that the destructor deletes it. Its first error is kept and stops the steps after it.
 * WriteWhole also keeps a list, shared under a mutex, of paths that found the disk full, which
 * FoundNoRoom asks.
 */
#include "engine/file/File.h"
#include "engine/Log.h"
#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <set>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace velmora {

namespace fs = std::filesystem;

namespace {

/// An open file that closes itself.
struct OpenFile {
    OpenFile(const std::string& path, int flags) : handle(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    OpenFile(const OpenFile&) = delete;
    ~OpenFile() {
        if (handle >= 0) ::close(handle);
    }
    explicit operator bool() const { return handle >= 0; }
    int handle;
};

std::string FolderOf(const std::string& path) {
    std::string folder = fs::path(path).parent_path().string();
    // A bare "save.dat" has an empty parent, which could not be opened as a folder.
    return folder.empty() ? "." : folder;
}

/// A new name survives a power cut once its folder is written.
void SyncFolder(const std::string& path) {
    if (OpenFile folder(path, O_RDONLY | O_DIRECTORY); folder) ::fsync(folder.handle);
}

}

std::optional<std::string> ReadWhole(const std::string& path, std::uint64_t most) {
    OpenFile file(path, O_RDONLY | O_NONBLOCK);   // a named pipe would wait for its writer
    struct stat facts;
    // A folder can be opened for reading too, so the kind is checked, and the size before memory
    // is taken for it.
    if (!file || ::fstat(file.handle, &facts) != 0 || !S_ISREG(facts.st_mode) || std::uint64_t(facts.st_size) > most) return {};
    std::string bytes;
    std::size_t length = 0;
    // One byte more than the file has, so that its end is seen without another round.
    for (std::size_t room = facts.st_size + 1;; room = length + 65536) {
        // Only a file that has grown since it was measured needs a second round, with 65536 bytes
        // more.
        bytes.resize(room);
        while (length < room) {
            ssize_t got = ::read(file.handle, bytes.data() + length, room - length);
            if (got < 0 && errno == EINTR) continue;
            if (got < 0) return {};
            // Cuts off the spare room, also when the file has shrunk meanwhile. An empty file
            // gives an empty string, not nothing.
            if (got == 0) return bytes.resize(length), bytes;
            length += got;
        }
    }
}

namespace {

/// Those whose last attempt found the disk full. Never destroyed: the last saves are written while the program ends.
struct FilesWithoutRoom {
    std::mutex lock;
    std::set<std::string> paths;
};
FilesWithoutRoom& withoutRoom = *new FilesWithoutRoom;

// Gives "a/../save.dat" and "save.dat" the same entry in the list.
std::string FullPath(const std::string& path) { return fs::absolute(path).lexically_normal().string(); }

void TellOfRoom(const std::string& path, bool hasRoom) {
    std::lock_guard guard(withoutRoom.lock);
    if (!hasRoom) {
        // Only the first path is logged; the others join the list silently.
        if (withoutRoom.paths.empty()) Log::Error("The disk is full: {0} waits for room", path);
        withoutRoom.paths.insert(FullPath(path));
    } else if (withoutRoom.paths.contains(FullPath(path))) {
        // One listed path that can be written again clears the whole list. Success on an unlisted
        // path says nothing about the full disk and changes nothing.
        withoutRoom.paths.clear();
        Log::Info("There is room on the disk again");
    }
}

}

bool WriteWhole(const std::string& path, std::string_view bytes) {
    FileWriter writer(path);
    const bool isWritten = writer.Write(bytes) && writer.Finish();
    // Other failures leave the list as it is, since they say nothing about room.
    if (isWritten || writer.IsDiskFull()) TellOfRoom(path, isWritten);
    return isWritten;
}

bool FoundNoRoom(const std::string& path) {
    std::lock_guard guard(withoutRoom.lock);
    return withoutRoom.paths.contains(FullPath(path));
}

FileWriter::FileWriter(std::string target) : path(std::move(target)) {
    std::string folder = FolderOf(path);
    if (!MakeFolder(folder)) {
        // MakeFolder has already logged the reason. Any error but those of a full disk would do
        // here: it keeps Write and Finish from touching the handle, which is still -1.
        error = ENOTDIR;
        return;
    }
    // A name of its own, so that two who write the same file at once do not mix their bytes.
    unfinished = folder + "/." + fs::path(path).filename().string() + ".XXXXXX";
    // Replaces the six X in place, so the string then holds the real name. The file stands in the
    // target's folder because rename cannot cross file systems.
    handle = ::mkostemp(unfinished.data(), O_CLOEXEC);
    if (handle < 0) Fail();
}

FileWriter::~FileWriter() {
    if (handle < 0) return;
    ::close(handle);
    ::unlink(unfinished.c_str());
}

bool FileWriter::Fail() {
    if (error) return false;
    // Taken before anything is logged, since later calls may change errno.
    error = errno;
    if (!IsDiskFull()) Log::Error("Cannot write {0}: {1}", path, std::strerror(error));
    return false;
}

bool FileWriter::Write(std::string_view bytes) {
    // A write may take only part of the bytes, so the rest is offered again.
    while (!error && !bytes.empty()) {
        ssize_t written = ::write(handle, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return Fail();
        bytes.remove_prefix(written);
    }
    return !error;
}

bool FileWriter::Finish() {
    if (error) return false;
    // The bytes must reach the disk before the name does, or a power cut could leave the new name
    // on missing content. On failure the handle stays open, which tells the destructor to clean
    // up; after success it is -1.
    if (::fsync(handle) != 0 || ::rename(unfinished.c_str(), path.c_str()) != 0) return Fail();
    ::close(std::exchange(handle, -1));
    SyncFolder(FolderOf(path));
    return true;
}

// A used-up quota counts as a full disk.
bool FileWriter::IsDiskFull() const { return error == ENOSPC || error == EDQUOT; }

void DeleteUnfinished(const std::string& path) {
    std::string start = "." + fs::path(path).filename().string() + ".";
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(FolderOf(path), error)) {
        std::string name = entry.path().filename().string();
        // The six are the characters mkostemp filled in: for "save.dat" this matches
        // ".save.dat.a1B2c3" but not ".save.dat.old".
        if (name.size() == start.size() + 6 && name.starts_with(start)) fs::remove(entry.path(), error);
    }
}

bool PutAside(const std::string& path) {
    constexpr int mostKept = 5;
    if (!IsThere(path)) return true;
    std::string aside = path + ".bad";
    // Stops at the first free name. When all from ".bad" to ".bad5" are taken it ends on ".bad5",
    // which the move then replaces.
    for (int i = 2; i <= mostKept && IsThere(aside); ++i) aside = Format("{0}.bad{1}", path, i);
    if (!MoveFile(path, aside)) return false;
    Log::Info("{0} could not be read and is kept as {1}", path, fs::path(aside).filename().string());
    return true;
}

bool HasFile(const std::string& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}

bool IsThere(const std::string& path) {
    std::error_code error;
    // Looks at a link itself, so one that leads nowhere is still there. A path that cannot be
    // examined also counts as there.
    return fs::symlink_status(path, error).type() != fs::file_type::not_found;
}

std::optional<std::uint64_t> FileSize(const std::string& path) {
    std::error_code error;
    std::uint64_t size = fs::file_size(path, error);
    if (error) return {};
    return size;
}

bool DeleteFile(const std::string& path) {
    std::error_code error;
    // A missing file is no error to remove, hence true for it.
    fs::remove(path, error);
    if (error) Log::Error("Cannot delete {0}: {1}", path, error.message());
    return !error;
}

bool MoveFile(const std::string& from, const std::string& to) {
    std::error_code error;
    if (MakeFolder(FolderOf(to))) fs::rename(from, to, error);
    else return false;
    if (error) Log::Error("Cannot move {0} to {1}: {2}", from, to, error.message());
    return !error;
}

bool MakeFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    if (error) Log::Error("Cannot make the folder {0}: {1}", path, error.message());
    return !error;
}

bool DeleteFolder(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    if (error) Log::Error("Cannot delete the folder {0}: {1}", path, error.message());
    return !error;
}

std::vector<std::string> FilesIn(const std::string& folder) {
    std::vector<std::string> files;
    std::error_code error;
    fs::recursive_directory_iterator each(folder, fs::directory_options::follow_directory_symlink, error), end;
    for (; !error && each != end; each.increment(error)) {
        // A folder with a dot is not entered either, so ".git/config" is left out; so are the
        // hidden files of unfinished writes.
        if (each->path().filename().string().starts_with('.')) each.disable_recursion_pending();
        else if (std::error_code unknown; each->is_regular_file(unknown))
            files.push_back(each->path().native().substr(folder.size() + !folder.ends_with('/')));
    }
    // The file system lists names in no fixed order.
    std::ranges::sort(files);
    return files;
}

bool StaysInside(std::string_view path) {
    // A backslash separates folders on some systems, and a zero byte would end the path early in
    // system calls.
    if (path.empty() || path.front() == '/' || path.find('\\') != path.npos || path.find('\0') != path.npos) return false;
    while (!path.empty()) {
        std::size_t slash = std::min(path.find('/'), path.size());
        // Compares whole parts: "a/..b/c" passes, while "a/.." fails although it leads no higher
        // than the folder.
        if (path.substr(0, slash) == "..") return false;
        path.remove_prefix(std::min(slash + 1, path.size()));
    }
    return true;
}

}
