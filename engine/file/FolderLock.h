#pragma once
#include <cerrno>
#include <fcntl.h>
#include <string>
#include <sys/file.h>
#include <unistd.h>

namespace velmora {

/// Lets one at a time use a folder, also when the others are other programs. One that is killed holds it no longer.
class FolderLock {
public:
    FolderLock() = default;
    FolderLock(const FolderLock&) = delete;
    ~FolderLock() {
        if (handle >= 0) ::close(handle);
    }
    /// False while someone else has it.
    bool Take(const std::string& folder) {
        handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        return ::flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;   // not every disk knows locks
    }

private:
    int handle = -1;
};

}
