/*
 * Finds content by key, loads it, and fetches and caches what catalogs name. Catalog entries and
 * the files in the folder are laid into one list, and an index leads from each key to positions in
 * it. A load picks an entry, downloads it if it is missing, reads it on a worker and shares the
 * result while someone holds it. Downloads are checked against size and sha256, and then push out
 * the oldest cached files. Each rebuild of the list makes pointers into it invalid, so what waits
 * keeps copies.
 */
#include "engine/asset/Assets.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/file/Digest.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/net/Http.h"
#include "engine/record/FieldNames.h"
#include "engine/record/Json.h"
#include "engine/task/Background.h"
#include <algorithm>
#include <filesystem>
#include <set>

namespace velmora {

namespace fs = std::filesystem;

struct Assets::Entry {
    std::string address;
    std::int64_t size = 0;
    std::string sha256;   // empty: it came with the game
    bool IsRemote() const { return !sha256.empty(); }
    void Describe(Fields& f) { f(FIELDS(address, size, sha256)); }
};

struct Assets::Catalog {
    std::string name;
    std::vector<Entry> files;
    OrderedMap<std::string, std::vector<std::string>> groups;   // to the keys of what is in them
    void Describe(Fields& f) { f(FIELDS(files, groups)); }
};

namespace {

// The text becomes a file name in the cache and is compared with a digest; 64 lowercase hex digits
// leave no room for a slash or a dot.
bool IsSha256(std::string_view text) { return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos; }

// Cuts the ending from the last dot on, unless a slash follows it: "sounds/coin.json" gives
// "sounds/coin", while "v1.2/coin" stays whole.
std::string Trimmed(const std::string& address) {
    std::size_t dot = address.rfind('.');
    return dot == address.npos || address.find('/', dot) != address.npos ? address : address.substr(0, dot);
}

// These run on a worker's thread.

void Touch(const std::string& file) {
    // The time of writing stands for the time of last use. A failure is ignored; the file then
    // merely looks older than it is.
    std::error_code error;
    fs::last_write_time(file, fs::file_time_type::clock::now(), error);
}

/// Only what is right gets the name under which it is looked for.
bool Accept(const std::string& incoming, const std::string& file, std::int64_t size, const std::string& sha256) {
    std::optional<std::string> bytes = ReadWhole(incoming);
    if (bytes && std::int64_t(bytes->size()) == size && ToHex(Sha256(*bytes)) == sha256) return MoveFile(incoming, file);
    DeleteFile(incoming);
    return false;
}

struct CachedFile {
    fs::file_time_type usedAt;
    std::string name;
    std::uint64_t size;
};

/// The oldest first.
std::vector<CachedFile> CachedIn(const std::string& folder) {
    std::vector<CachedFile> files;
    std::error_code error;
    for (fs::directory_iterator each(folder, error), end; !error && each != end; each.increment(error)) {
        // A file may vanish during the walk. With an error code of its own the loop goes on, and
        // the size stays 0.
        std::error_code gone;
        CachedFile file{each->last_write_time(gone), each->path().filename(), 0};
        if (std::uint64_t size = each->file_size(gone); !gone) file.size = size;
        files.push_back(std::move(file));
    }
    std::ranges::sort(files, {}, &CachedFile::usedAt);
    return files;
}

}

Assets::Assets() : Assets(Folders::Assets(), Folders::Persistent() + "/content") {
    isOfTheGame = true;
    // Lets code that reads by file name get the fetched file. The function holds `this`, so the
    // destructor of this one instance takes it back.
    Folders::findNewer = [this](const std::string& address) { return FetchedFile(address); };
}

Assets::Assets(std::string folder, std::string cache) : folder(std::move(folder) + "/"), cache(std::move(cache) + "/") {
    std::optional<std::string> groups = ReadWhole(this->folder + "catalog.json");
    if (!groups || !AddCatalog("", *groups)) Index();
}

Assets::~Assets() {
    if (isOfTheGame) Folders::findNewer = {};
}

Assets::Catalog Assets::ReadCatalog(std::string_view json) {
    Catalog catalog;
    JsonDocument document{std::string(json)};
    if (!NamesFieldOf(document.Root(), catalog)) throw std::runtime_error("it names neither files nor groups");
    FromJson(document.Root(), catalog);
    // An empty sha256 would make IsRemote false, and the entry would be looked for in the game's
    // folder.
    for (const Entry& file : catalog.files)
        if (!IsSha256(file.sha256)) throw std::runtime_error(file.address + " has no sha256");
    return catalog;
}

bool Assets::IsCatalog(std::string_view json) {
    try {
        return ReadCatalog(json), true;
    } catch (const std::exception&) { return false; }
}

bool Assets::AddCatalog(std::string name, std::string_view json) {
    Catalog catalog;
    try {
        // Reading comes before removing, so a text that is wrong leaves the earlier catalog of
        // this name in place.
        catalog = ReadCatalog(json);
    } catch (const std::exception& e) { return Log::Error("Catalog \"{0}\": {1}", name, e.what()), false; }
    RemoveCatalog(name);
    catalog.name = std::move(name);
    catalogs.push_back(std::move(catalog));
    Index();
    return true;
}

// For "level", ".json" and a digest D the entry is "level/D.json" and the key "level/D", which
// Index gets by cutting the ending. The catalog is named after the address, so the next call
// replaces it.
std::string Assets::Add(const std::string& address, std::string_view ending, std::string_view bytes) {
    const std::string sha256 = ToHex(Sha256(bytes)), key = address + "/" + sha256;
    // The digest is the name, so a file of the right size is taken as written already. When
    // writing fails, the earlier file keeps its place.
    if (FileSize(cache + sha256) != bytes.size() && !WriteWhole(cache + sha256, bytes)) return "";
    used.insert(sha256);
    RemoveCatalog(address);
    catalogs.push_back({address, {{key + std::string(ending), std::int64_t(bytes.size()), sha256}}, {}});
    Index();
    return key;
}

void Assets::RemoveCatalog(std::string_view name) {
    if (std::erase_if(catalogs, [name](const Catalog& each) { return each.name == name; })) Index();
}

void Assets::Index() {
    entries.clear();
    byKey.clear();
    // Catalog entries come first and get the lower positions, which is why Choose meets them
    // before files of the same address in the folder.
    for (const Catalog& catalog : catalogs) entries.insert(entries.end(), catalog.files.begin(), catalog.files.end());
    for (std::string& path : FilesIn(folder)) entries.push_back({std::move(path)});
    for (int i = 0; i < int(entries.size()); ++i) {
        const std::string& address = entries[i].address;
        byKey[address].push_back(i);
        if (std::string trimmed = Trimmed(address); trimmed != address) byKey[trimmed].push_back(i);
        // The slash stays in the key: "a/b/c.json" is found under "a/" and "a/b/", but not under
        // "a".
        for (std::size_t slash = address.find('/'); slash != address.npos; slash = address.find('/', slash + 1))
            byKey[address.substr(0, slash + 1)].push_back(i);
        byKey[entries[i].IsRemote() ? "Remote" : "Local"].push_back(i);
    }
    for (const Catalog& catalog : catalogs)
        for (const auto& [group, keys] : catalog.groups) {
            // A copy, because a group may name itself, and a vector can't be inserted into itself.
            // Storing it even when empty makes the group known to Has.
            std::vector<int> members = byKey[group];
            for (const std::string& key : keys)
                if (auto found = byKey.find(key); found != byKey.end())
                    members.insert(members.end(), found->second.begin(), found->second.end());
            // Matches searches these lists by halves and needs them ascending; a file that two
            // keys reach must count once.
            std::ranges::sort(members);
            members.erase(std::ranges::unique(members).begin(), members.end());
            byKey[group] = std::move(members);
        }
    OnCatalogsChanged();
}

// Entries with the same content share one cached file, and with it one transfer and one loaded
// asset, whatever their addresses.
std::string Assets::FileOf(const Entry& entry) const { return entry.IsRemote() ? cache + entry.sha256 : folder + entry.address; }

std::string Assets::FetchedFile(const std::string& address) const {
    for (const Entry* entry : Matches({address, "Remote"}))
        if (IsHere(*entry)) return FileOf(*entry);
    return "";
}

/// One that lost its end on this device is fetched again.
bool Assets::IsHere(const Entry& entry) const { return !entry.IsRemote() || FileSize(FileOf(entry)) == std::uint64_t(entry.size); }

bool Assets::Has(const AssetKeys& keys) const {
    return std::ranges::all_of(keys.all, [this](const std::string& key) { return byKey.contains(key); });
}

std::vector<const Assets::Entry*> Assets::Matches(const AssetKeys& keys) const {
    std::vector<const Entry*> matches;
    if (keys.all.empty() || !Has(keys)) return matches;
    // Walks the first key's positions and keeps those that the other keys have too: {1, 3} and {2,
    // 3} leave 3. The order stays ascending.
    for (int entry : byKey.at(keys.all[0]))
        if (std::ranges::all_of(keys.all, [&](const std::string& key) { return std::ranges::binary_search(byKey.at(key), entry); }))
            matches.push_back(&entries[entry]);
    return matches;
}

std::vector<std::string> Assets::Groups() const {
    std::set<std::string> names;
    for (const Catalog& catalog : catalogs)
        for (const auto& [name, keys] : catalog.groups) names.insert(name);
    return {names.begin(), names.end()};
}

std::vector<std::string> Assets::Find(const AssetKeys& keys, bool onlyHere) const {
    std::vector<std::string> addresses;
    for (const Entry* entry : Matches(keys))
        if (!onlyHere || IsHere(*entry)) addresses.push_back(entry->address);
    return addresses;
}

/// The first that is here. What a catalog names stands before what came with the game, because it is newer.
const Assets::Entry* Assets::Choose(const AssetKeys& keys) const {
    std::vector<const Entry*> matches = Matches(keys);
    if (matches.empty()) return Log::Error("There is no asset \"{0}\"", keys.all.empty() ? "" : keys.all[0]), nullptr;
    auto here = std::ranges::find_if(matches, [this](const Entry* entry) { return IsHere(*entry); });
    // Entries from the folder count as here, so with none here all matches are remote, and the
    // first is the one to fetch.
    return here == matches.end() ? matches[0] : *here;
}

AssetRef Assets::Keep(const Entry& entry, std::optional<std::string> bytes) {
    if (!bytes) return Log::Error("The asset \"{0}\" cannot be read", entry.address), nullptr;
    // Another load of the same file may have finished while these bytes were read. Its asset then
    // wins, and the new bytes are dropped.
    std::weak_ptr<const Asset>& known = loaded[FileOf(entry)];
    AssetRef asset = known.lock();
    if (!asset)
        known = asset = std::make_shared<Asset>(
            Asset{entry.address, std::move(*bytes), entry.IsRemote() ? UnknownFields::Ignored : UnknownFields::Refused});
    return asset;
}

AssetRef Assets::LoadNow(const AssetKeys& keys) {
    const Entry* entry = Choose(keys);
    if (!entry) return nullptr;
    used.insert(entry->sha256);
    if (AssetRef known = loaded[FileOf(*entry)].lock()) return known;
    return Keep(*entry, ReadWhole(FileOf(*entry)));
}

Task<AssetRef> Assets::Load(AssetKeys keys, std::string tag) {
    const Entry* chosen = Choose(keys);
    if (!chosen) co_return nullptr;
    Entry entry = *chosen;   // a catalog may come or go while we wait
    used.insert(entry.sha256);
    std::string file = FileOf(entry);
    AssetRef asset = loaded[file].lock();
    if (!asset && !IsHere(entry)) {
        // The temporary pointer holds the transfer through the wait, though Fetch takes it out of
        // the map when it ends.
        DownloadResult result = co_await Begin(entry)->task;
        if (!result) co_return Log::Error("{0}", result.message), nullptr;
    }
    if (!asset) {
        std::optional<std::string> bytes = co_await InBackground([file, isRemote = entry.IsRemote()] {
            if (isRemote) Touch(file);
            return ReadWhole(file);
        });
        asset = Keep(entry, std::move(bytes));
    }
    if (asset && !tag.empty()) tagged[tag].push_back(asset);
    co_return asset;
}

std::int64_t Assets::DownloadSize(const AssetKeys& keys) const {
    if (!Has(keys)) return -1;
    std::int64_t size = 0;
    for (const Entry* entry : Matches(keys))
        if (!IsHere(*entry)) size += entry->size;
    return size;
}

void Assets::MarkUsed(const AssetKeys& keys) {
    std::vector<std::string> files;
    // The set is filled even for a file that is not here yet, so it is spared once it arrives.
    // Only the first mark in a run touches the file.
    for (const Entry* entry : Matches(keys))
        if (entry->IsRemote() && used.insert(entry->sha256).second && IsHere(*entry)) files.push_back(FileOf(*entry));
    if (!files.empty()) InBackground([files] { std::ranges::for_each(files, Touch); });
}

Task<DownloadResult> Assets::Download(AssetKeys keys, std::function<void(float)> onProgress) {
    std::int64_t size = DownloadSize(keys);
    if (size < 0) co_return DownloadResult{DownloadError::UnknownKey, Format("There is no content \"{0}\"", keys.all[0])};
    MarkUsed(keys);
    std::vector<Entry> missing;
    // Copies, since a catalog change during the waits would leave pointers into entries dangling.
    for (const Entry* entry : Matches(keys))
        if (!IsHere(*entry)) missing.push_back(*entry);
    double total = std::max(1.0, double(size)), done = 0;
    float told = 0;
    for (const Entry& entry : missing) {
        std::shared_ptr<Transfer> transfer = Begin(entry);
        while (!transfer->task.IsDone()) {
            co_await NextFrame();
            // With 300 bytes in all, 200 done and a file of 100 half here, this gives 250 / 300,
            // about 0.83. Steps of up to 0.01 are not told, and 1 is kept for the end.
            float now = float((done + transfer->progress * double(entry.size)) / total);
            if (onProgress && now > told + 0.01f && now < 1) onProgress(told = now);
        }
        if (DownloadResult result = co_await transfer->task; !result) co_return result;
        done += double(entry.size);
    }
    if (onProgress) onProgress(1);
    co_return DownloadResult{};
}

std::shared_ptr<Assets::Transfer> Assets::Begin(const Entry& entry) {
    std::string file = FileOf(entry);
    if (auto running = transfers.find(file); running != transfers.end()) return running->second;
    // It must be in the map before Fetch starts, because the progress callback looks it up there.
    std::shared_ptr<Transfer> transfer = transfers[file] = std::make_shared<Transfer>();
    transfer->task = Fetch(entry);
    return transfer;
}

Task<DownloadResult> Assets::Fetch(Entry entry) {
    std::string file = FileOf(entry), incoming = file + ".incoming";
    // Runs on every way out, so that a later Begin starts afresh after a failure.
    AtEnd leave([this, file] { transfers.erase(file); });
    HttpRequest request{.url = toUrl ? toUrl(entry.address) : entry.address, .file = incoming, .mostBytes = std::uint64_t(entry.size)};
    request.onProgress = [this, file](float part) { transfers.at(file)->progress = part; };
    HttpResponse response = co_await http->Send(std::move(request));

    if (response.failure == HttpFailure::DiskFull)
        co_return DownloadResult{DownloadError::DiskFull, Format("There is no room for {0}", entry.address)};
    // Too many bytes is no fault of the connection; it goes on to be reported as wrong content.
    if (!response.IsSuccess() && response.failure != HttpFailure::TooLarge)
        co_return DownloadResult{DownloadError::NoConnection,
                                 Format("{0} was not fetched: {1} {2}", entry.address, response.status, response.error)};
    bool isRight =
        response.IsSuccess() && co_await InBackground([incoming, file, entry] { return Accept(incoming, file, entry.size, entry.sha256); });
    if (!isRight) co_return DownloadResult{DownloadError::WrongContent, Format("{0} is not what its catalog promised", entry.address)};
    // Load and Download put the file into `used` before they call Begin, so it survives its own
    // clean-up.
    co_await DropOldest();
    co_return DownloadResult{};
}

Task<> Assets::DropOldest() {
    std::vector<CachedFile> files = co_await InBackground([folder = cache] { return CachedIn(folder); });
    std::uint64_t total = 0;
    for (const CachedFile& file : files) total += file.size;
    bool hasDropped = false;
    for (const CachedFile& file : files) {
        if (total <= mostCachedBytes) break;
        // The name up to the dot is the sha256, also for a file still incoming. What stays is
        // still counted: three files of 600 bytes, a limit of 1000 and two in use end at 1200.
        if (used.contains(file.name.substr(0, file.name.find('.'))) || !DeleteFile(cache + file.name)) continue;
        total -= file.size;
        hasDropped = true;
    }
    if (hasDropped) OnCatalogsChanged();
}

// Files used in this run go too. The index can stay, since IsHere asks the disk each time.
bool Assets::ClearCache() {
    bool isClear = DeleteFolder(cache);
    OnCatalogsChanged();
    return isClear;
}

}
