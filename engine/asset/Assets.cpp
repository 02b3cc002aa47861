#include "engine/asset/Assets.h"
#include "engine/Log.h"
#include "engine/file/Digest.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/net/Http.h"
#include "engine/record/Fields.h"
#include "engine/task/Background.h"
#include <algorithm>
#include <filesystem>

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

bool IsSha256(std::string_view text) { return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos; }

std::string Trimmed(const std::string& address) {
    std::size_t dot = address.rfind('.');
    return dot == address.npos || address.find('/', dot) != address.npos ? address : address.substr(0, dot);
}

// These run on a worker's thread.

void MarkUsed(const std::string& file) {
    std::error_code error;
    fs::last_write_time(file, fs::file_time_type::clock::now(), error);
}

bool Verify(const std::string& file, const std::string& sha256) {
    std::optional<std::string> bytes = ReadWhole(file);
    if (bytes && ToHex(Sha256(*bytes)) == sha256) return true;
    DeleteFile(file);
    return false;
}

void DropOldest(const std::string& folder, std::uint64_t most) {
    std::vector<std::pair<fs::file_time_type, fs::path>> files;
    std::uint64_t total = 0;
    std::error_code error;
    for (const fs::directory_entry& each : fs::directory_iterator(folder, error)) {
        files.emplace_back(each.last_write_time(error), each.path());
        total += each.file_size(error);
    }
    std::ranges::sort(files);
    for (const auto& [time, path] : files) {
        if (total <= most) return;
        total -= fs::file_size(path, error);
        fs::remove(path, error);
    }
}

}

Assets::Assets() : Assets(Folders::Assets(), Folders::Persistent() + "/content") {}

Assets::Assets(std::string folder, std::string cache) : folder(std::move(folder) + "/"), cache(std::move(cache) + "/") {
    std::optional<std::string> groups = ReadWhole(this->folder + "catalog.json");
    if (!groups || !AddCatalog("", *groups)) Index();
}

Assets::~Assets() = default;

bool Assets::AddCatalog(std::string name, std::string_view json) {
    Catalog catalog;
    try {
        FromJson(json, catalog);
        for (const Entry& file : catalog.files)
            if (!IsSha256(file.sha256)) throw std::runtime_error(file.address + " has no sha256");
    } catch (const std::exception& e) { return Log::Error("Catalog \"{0}\": {1}", name, e.what()), false; }
    RemoveCatalog(name);
    catalog.name = std::move(name);
    catalogs.push_back(std::move(catalog));
    Index();
    return true;
}

void Assets::RemoveCatalog(std::string_view name) {
    if (std::erase_if(catalogs, [name](const Catalog& each) { return each.name == name; })) Index();
}

void Assets::Index() {
    entries.clear();
    byKey.clear();
    for (const Catalog& catalog : catalogs) entries.insert(entries.end(), catalog.files.begin(), catalog.files.end());
    for (std::string& path : FilesIn(folder)) entries.push_back({std::move(path)});
    for (int i = 0; i < int(entries.size()); ++i) {
        const std::string& address = entries[i].address;
        byKey[address].push_back(i);
        if (std::string trimmed = Trimmed(address); trimmed != address) byKey[trimmed].push_back(i);
        for (std::size_t slash = address.find('/'); slash != address.npos; slash = address.find('/', slash + 1))
            byKey[address.substr(0, slash + 1)].push_back(i);
        byKey[entries[i].IsRemote() ? "Remote" : "Local"].push_back(i);
    }
    for (const Catalog& catalog : catalogs)
        for (const auto& [group, keys] : catalog.groups) {
            std::vector<int> members = byKey[group];
            for (const std::string& key : keys)
                if (auto found = byKey.find(key); found != byKey.end())
                    members.insert(members.end(), found->second.begin(), found->second.end());
            std::ranges::sort(members);
            members.erase(std::ranges::unique(members).begin(), members.end());
            byKey[group] = std::move(members);
        }
}

std::string Assets::FileOf(const Entry& entry) const { return entry.IsRemote() ? cache + entry.sha256 : folder + entry.address; }

bool Assets::IsHere(const Entry& entry) const { return !entry.IsRemote() || HasFile(FileOf(entry)); }

bool Assets::Has(const AssetKeys& keys) const {
    return std::ranges::all_of(keys.all, [this](const std::string& key) { return byKey.contains(key); });
}

std::vector<const Assets::Entry*> Assets::Matches(const AssetKeys& keys) const {
    std::vector<const Entry*> matches;
    if (keys.all.empty() || !Has(keys)) return matches;
    for (int entry : byKey.at(keys.all[0]))
        if (std::ranges::all_of(keys.all, [&](const std::string& key) { return std::ranges::binary_search(byKey.at(key), entry); }))
            matches.push_back(&entries[entry]);
    return matches;
}

std::vector<std::string> Assets::Find(const AssetKeys& keys) const {
    std::vector<std::string> addresses;
    for (const Entry* entry : Matches(keys)) addresses.push_back(entry->address);
    return addresses;
}

/// The first that is here. What a catalog names stands before what came with the game, because it is newer.
const Assets::Entry* Assets::Choose(const AssetKeys& keys) const {
    std::vector<const Entry*> matches = Matches(keys);
    if (matches.empty()) return Log::Error("There is no asset \"{0}\"", keys.all.empty() ? "" : keys.all[0]), nullptr;
    auto here = std::ranges::find_if(matches, [this](const Entry* entry) { return IsHere(*entry); });
    return here == matches.end() ? matches[0] : *here;
}

AssetRef Assets::Keep(const Entry& entry, std::optional<std::string> bytes) {
    if (!bytes) return Log::Error("The asset \"{0}\" cannot be read", entry.address), nullptr;
    std::weak_ptr<const Asset>& known = loaded[FileOf(entry)];
    AssetRef asset = known.lock();
    if (!asset) known = asset = std::make_shared<Asset>(Asset{entry.address, std::move(*bytes)});
    return asset;
}

AssetRef Assets::LoadNow(const AssetKeys& keys) {
    const Entry* entry = Choose(keys);
    if (!entry) return nullptr;
    if (AssetRef known = loaded[FileOf(*entry)].lock()) return known;
    return Keep(*entry, ReadWhole(FileOf(*entry)));
}

Task<AssetRef> Assets::Load(AssetKeys keys) {
    const Entry* chosen = Choose(keys);
    if (!chosen) co_return nullptr;
    Entry entry = *chosen;   // a catalog may come or go while we wait
    std::string file = FileOf(entry);
    if (AssetRef known = loaded[file].lock()) co_return known;
    if (!IsHere(entry) && !co_await Fetch(entry, {})) co_return nullptr;
    co_return Keep(entry, co_await InBackground([file, isRemote = entry.IsRemote()] {
                       if (isRemote) MarkUsed(file);
                       return ReadWhole(file);
                   }));
}

std::int64_t Assets::DownloadSize(const AssetKeys& keys) const {
    std::int64_t size = 0;
    for (const Entry* entry : Matches(keys))
        if (!IsHere(*entry)) size += entry->size;
    return size;
}

Task<bool> Assets::Download(AssetKeys keys, std::function<void(float)> onProgress) {
    if (!Has(keys)) co_return Log::Error("There is no content \"{0}\"", keys.all[0]), false;
    std::vector<Entry> missing;
    for (const Entry* entry : Matches(keys))
        if (!IsHere(*entry)) missing.push_back(*entry);
    double total = std::max(1.0, double(DownloadSize(keys))), done = 0;
    for (const Entry& entry : missing) {
        auto onPart = [&](float part) {
            if (onProgress) onProgress(float((done + part * double(entry.size)) / total));
        };
        if (!co_await Fetch(entry, onPart)) co_return false;
        done += double(entry.size);
    }
    co_return true;
}

Task<bool> Assets::Fetch(Entry entry, std::function<void(float)> onProgress) {
    std::string file = FileOf(entry);
    HttpResponse response =
        co_await http->Send({.url = toUrl ? toUrl(entry.address) : entry.address, .file = file, .onProgress = std::move(onProgress)});
    if (!response.IsSuccess()) co_return Log::Error("{0} was not fetched: {1} {2}", entry.address, response.status, response.error), false;
    bool isWhole = co_await InBackground([file, sha256 = entry.sha256, folder = cache, most = mostCachedBytes] {
        if (!Verify(file, sha256)) return false;
        DropOldest(folder, most);
        return true;
    });
    if (!isWhole) Log::Error("{0} is not what its catalog promised", entry.address);
    co_return isWhole;
}

bool Assets::ClearCache() { return DeleteFolder(cache); }

}
