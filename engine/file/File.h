#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace velmora {

/// All bytes of a file; nothing when it is missing, cannot be read, or has more than that.
std::optional<std::string> ReadWhole(const std::string& path, std::uint64_t most = UINT64_MAX);

/// Whole or not at all: whoever reads the path, also after a power cut, finds the old bytes or the new ones.
/// Makes the folders on the way. False and a line in the log on failure; a full disk is told once, until there is room again.
bool WriteWhole(const std::string& path, std::string_view bytes);
/// True when the last attempt to write this file found the disk full.
bool FoundNoRoom(const std::string& path);

/// The same for bytes that come in pieces: what was not finished leaves no trace.
class FileWriter {
public:
    explicit FileWriter(std::string path);
    FileWriter(const FileWriter&) = delete;
    ~FileWriter();

    bool Write(std::string_view bytes);
    /// Puts the file in its place. False and a line in the log when any step failed, but for a full disk.
    bool Finish();
    bool IsDiskFull() const;

private:
    bool Fail();
    std::string path, unfinished;
    int handle = -1;
    int error = 0;
};

/// Removes what a killed program left of an unfinished write to this path. Not while someone writes it.
void DeleteUnfinished(const std::string& path);

/// Makes way for a new file where one stands that makes no sense: it becomes "save.dat.bad", at most five of them are kept.
bool PutAside(const std::string& path);

bool HasFile(const std::string& path);
bool IsThere(const std::string& path);   // a file or anything else
std::optional<std::uint64_t> FileSize(const std::string& path);
/// True when nothing is left there; also when nothing was.
bool DeleteFile(const std::string& path);
/// Replaces what stands at the new path.
bool MoveFile(const std::string& from, const std::string& to);

bool MakeFolder(const std::string& path);
bool DeleteFolder(const std::string& path);
/// Every file below the folder, as "inner/name.json", in the order of the alphabet. Names that begin with a dot are left out.
std::vector<std::string> FilesIn(const std::string& folder);

/// True for "inner/name.json": a path from data that stays below the folder that it is put after.
bool StaysInside(std::string_view path);

}
