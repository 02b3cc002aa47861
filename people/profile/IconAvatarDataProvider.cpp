/*
 * Collects the faces of the avatar sets and tells which picture stands for an id or a player.
 * PrepareFeature runs LoadSets for the sets still absent, and Index takes in the faces whose icon
 * exists and announces them through OnFeatureReady. Lookups go through Find, which puts the
 * player's own picture beside those of the sets. GetData falls back on the default face,
 * GetPicture on a repeatable draw.
 */
#include "people/profile/IconAvatarDataProvider.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/file/Digest.h"
#include "engine/object/Container.h"
#include "people/profile/IconConfigDataSet.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

static const Installer iconAvatarDataProviderInstaller("IconAvatarDataProviderInstaller", [](Container& c) {
    c.Single<IconAvatarDataProvider>().As<IMandatoryDependencyForFeatures>();
});

const std::vector<std::string> IconAvatarDataProvider::AvatarsAssetKeys = {"AvatarSetLocal", "AvatarSetRemote"};

/// assets/avatars/AvatarSetLocal.json
struct AvatarSetAsset {
    std::string DefaultAvatarId;
    OrderedMap<std::string, IconAvatarData> avatarsAvatarsConfigs;
    void Describe(Fields& f) { f(FIELDS(DefaultAvatarId, avatarsAvatarsConfigs)); }
};

IconAvatarDataProvider::IconAvatarDataProvider() { PrepareFeature(); }

Task<bool> IconAvatarDataProvider::PrepareFeature() {
    // Whoever asks while a load is under way waits for that same one; a new load starts only when
    // the last has ended with a set still absent.
    if (preparation.IsDone() && !AllAvatarsReady()) preparation = LoadSets();
    co_await preparation;
    co_return AllAvatarsReady();
}

Task<> IconAvatarDataProvider::LoadSets() {
    for (const std::string& key : AvatarsAssetKeys) {
        if (Contains(loadedSets, key)) continue;
        AvatarSetAsset set;
        const std::string address = "avatars/" + key;
        AssetRef file;
        if (assets.Find(address, true).empty()) file = co_await assets.Load(address);
        else file = assets.LoadNow(address);   // a reward may come with the first frame
        // A set that fails stays out of loadedSets, so AllAvatarsReady remains false and a later
        // PrepareFeature tries it again. The loop goes on to the next set.
        if (!file || !TryParse(*file, set)) Log::Warning("AvatarSetAsset {0} dont loaded", key);
        else Index(key, set);
    }
}

void IconAvatarDataProvider::Index(const std::string& key, const AvatarSetAsset& set) {
    // A picture that is not there becomes an empty reference. Only an absent icon costs a face its
    // place; the framed ones may be empty.
    auto known = [this](const std::string& picture) { return assets.Has(picture) ? picture : ""; };
    for (const auto& [id, config] : set.avatarsAvatarsConfigs) {
        // If two sets have the same id, the one taken in first keeps it.
        if (CheckAvatarIdExists(id)) continue;
        IconAvatarData data{known(config.iconSpriteRef), known(config.framedSpriteRef), known(config.framedWithTextSpriteRef)};
        if (data.iconSpriteRef.empty()) Log::Error("avatarSet {0} -> sprites for avatar {1} dont loaded", key, id);
        else preparedConfigs[id] = std::move(data);
    }
    // Has to follow the loop: only a face that was taken in can be the default. If it was not, the
    // next set may supply one.
    if (defaultAvatarId.empty() && CheckAvatarIdExists(set.DefaultAvatarId)) defaultAvatarId = set.DefaultAvatarId;
    // Noted before the callback, so that listeners already find the set among the loaded ones.
    loadedSets.push_back(key);
    OnFeatureReady();
}

std::vector<std::string> IconAvatarDataProvider::ReadyAvatarsIds() const {
    std::vector<std::string> ids;
    for (const auto& [id, pictures] : preparedConfigs) ids.push_back(id);
    return ids;
}

void IconAvatarDataProvider::SetOwnPicture(std::string sprite) {
    ownPicture = {sprite, sprite, sprite};
    OnFeatureReady();
}

const IconAvatarData* IconAvatarDataProvider::Find(std::string_view id) const {
    return ownPicture && id == OwnPictureId ? &*ownPicture : preparedConfigs.Find(id);
}

const IconAvatarData* IconAvatarDataProvider::GetData(std::string_view id) const {
    const IconAvatarData* known = Find(id);
    return known ? known : preparedConfigs.Find(defaultAvatarId);
}

/// Which of the free faces stands in for a player, everywhere the same.
static std::size_t Draw(const AvatarInfo& info, std::size_t count) {
    // The source is part of the text, so the same id from two sources may draw different faces.
    const std::string digest = Md5(info.Details.Id + std::string(ToText(info.Source)));
    std::uint32_t bits = 0;
    // Puts the first four bytes together, lowest first: 01 02 00 00 gives 0x00000201, which is
    // 513.
    for (int i = 3; i >= 0; --i) bits = bits << 8 | std::uint8_t(digest[std::size_t(i)]);
    // Widened to 64 bits first, as the lowest 32-bit number has no positive counterpart. For 513
    // and 10 faces the index is 3. The count must not be 0, which GetPicture sees to.
    return std::size_t(std::abs(std::int64_t(std::int32_t(bits)))) % count;
}

std::string IconAvatarDataProvider::GetPicture(const AvatarInfo& info) const {
    // Only a Local face is shown by its id; with another source even an id that exists here goes
    // on to the draw.
    if (info.Source == AvatarSource::Local && CheckAvatarIdExists(info.Details.Id)) return GetData(info.Details.Id)->iconSpriteRef;
    if (info.Details.Id.empty()) return "";
    std::vector<std::string_view> free;
    // The draw picks by position, so two devices agree as long as their settings list the same
    // faces in the same order and the same sets are loaded.
    for (const IconProfileData& icon : iconDataSet->DataSet().iconProfileMetaDatas)
        if (!icon.TechLvl.IsUnknown() && !icon.OnlyBuy && CheckAvatarIdExists(icon.Name)) free.push_back(icon.Name);
    if (!free.empty()) return GetData(free[Draw(info, free.size())])->iconSpriteRef;
    Log::Warning("There aren't any available avatars to display!");
    return "";
}

}
