#pragma once
#include "engine/object/Inject.h"
#include "engine/record/Fields.h"
#include "engine/task/Task.h"
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace velmora {

class Http;

/// One file of content. All who load it share it.
struct Asset {
    std::string address;
    std::string bytes;
    UnknownFields unknownFields{};   // refused in what came with the game
};
using AssetRef = std::shared_ptr<const Asset>;

enum class DownloadError { None, UnknownKey, NoConnection, DiskFull, WrongContent };

/// What came of a download: `if (!co_await assets.Download("shop")) return;`
struct DownloadResult {
    DownloadError error{};
    std::string message;
    explicit operator bool() const { return error == DownloadError::None; }
};

/// Means what has every one of these keys: "sounds/coin", or {"fonts", "Remote"}.
struct AssetKeys {
    AssetKeys(std::string key) : all{std::move(key)} {}
    AssetKeys(const char* key) : all{key} {}
    AssetKeys(std::initializer_list<std::string> keys) : all(keys) {}
    std::vector<std::string> all;
};

/// The game's content. Part of it comes with the game, in the folder of assets; catalogs name more that is fetched when needed.
///
/// A key is an address ("sounds/coin.json", or "sounds/coin"), a folder ("sounds/"), a group that a catalog names,
/// or "Local" and "Remote" for all that came with the game and all that did not.
class Assets : public Object {
public:
    Assets();
    Assets(std::string folder, std::string cache);
    ~Assets() override;

    /// One of them. Nothing and a line in the log when it can't be had.
    /// It stays loaded as long as someone holds it; with a tag, at least until that is released.
    Task<AssetRef> Load(AssetKeys keys, std::string tag = "");
    void Release(const std::string& tag) { tagged.erase(tag); }
    /// The same at once, from what is on this device.
    AssetRef LoadNow(const AssetKeys& keys);

    /// False for a key that nobody knows; a group may be known and empty.
    bool Has(const AssetKeys& keys) const;
    std::vector<std::string> Groups() const;   // in order
    /// The addresses, in order; all, or what needs no download.
    std::vector<std::string> Find(const AssetKeys& keys, bool onlyHere = false) const;

    /// How many bytes are not here yet; -1 for a key that nobody knows.
    std::int64_t DownloadSize(const AssetKeys& keys) const;
    /// In this run it is not thrown out of the cache any more.
    void MarkUsed(const AssetKeys& keys);
    /// Fetches what is missing, and logs nothing. The progress goes from 0 to 1.
    Task<DownloadResult> Download(AssetKeys keys, std::function<void(float)> onProgress = {});

    /// Something may be missing again.
    CallbackList<> OnCatalogsChanged;
    /// Adds content from elsewhere, and groups. False and a line in the log when the text is wrong.
    bool AddCatalog(std::string name, std::string_view json);
    /// Takes in a file from elsewhere, in place of the one that had this address before. Each has a name of its own below it: the key.
    std::string Add(const std::string& address, std::string_view ending, std::string_view bytes);
    static bool IsCatalog(std::string_view json);
    void RemoveCatalog(std::string_view name);
    bool ClearCache();

    /// Gives another place to fetch an address from.
    std::function<std::string(const std::string& address)> toUrl;
    /// What was not used for the longest time goes first; what was used in this run stays.
    std::uint64_t mostCachedBytes = std::uint64_t(1) << 30;

private:
    struct Entry;
    struct Catalog;
    /// A file on its way. All who want it wait for the same one.
    struct Transfer {
        Task<DownloadResult> task;
        float progress = 0;
    };

    static Catalog ReadCatalog(std::string_view json);
    void Index();
    std::vector<const Entry*> Matches(const AssetKeys& keys) const;
    const Entry* Choose(const AssetKeys& keys) const;
    std::string FileOf(const Entry& entry) const;
    std::string FetchedFile(const std::string& address) const;
    bool IsHere(const Entry& entry) const;
    std::shared_ptr<Transfer> Begin(const Entry& entry);
    Task<DownloadResult> Fetch(Entry entry);
    Task<> DropOldest();
    AssetRef Keep(const Entry& entry, std::optional<std::string> bytes);

    std::string folder, cache;
    bool isOfTheGame = false;   // and not a test's own
    std::vector<Catalog> catalogs;
    std::vector<Entry> entries;
    std::unordered_map<std::string, std::vector<int>> byKey;                // in ascending order
    std::unordered_map<std::string, std::weak_ptr<const Asset>> loaded;     // by file
    std::unordered_map<std::string, std::shared_ptr<Transfer>> transfers;   // by file
    std::unordered_map<std::string, std::vector<AssetRef>> tagged;
    std::unordered_set<std::string> used;   // in this run, by sha256
    Lazy<Http> http = Inject();
};

}
