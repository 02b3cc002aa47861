#pragma once
#include "engine/object/Inject.h"
#include "platform/cloud/ISaveServer.h"

namespace velmora {

class Preferences;

/// A folder that the player has named, such as one that his own cloud keeps in step.
class FolderSaveServer : public Object, public ISaveServer {
public:
    /// From now on this one; empty: none any more.
    static void Choose(const std::string& folder, Preferences& preferences);
    /// False when there is no such folder.
    static bool TryChoose(std::string folder, Preferences& preferences);
    static std::string Chosen(const Preferences& preferences);
    /// The player may put a picture of himself beside his hotel: velmora.png. Empty when there is none.
    static Task<std::string> GetPicture(const Preferences& preferences);

    bool IsAvailable() const override { return !Folder().empty(); }
    Task<std::optional<std::string>> Get(const CloudAccount& account) override;
    Task<> Put(const CloudAccount& account, std::string save) override;
    Task<std::optional<std::string>> GetWorld(const CloudAccount& account) override;
    Task<> PutWorld(const CloudAccount& account, std::string world) override;
    std::string PlaceOf(const CloudAccount& account) const override { return FileOf(account, ".save"); }

private:
    std::string Folder() const { return Chosen(preferences); }
    std::string FileOf(const CloudAccount& account, std::string_view kind) const;

    Preferences& preferences = Inject();
};

}
