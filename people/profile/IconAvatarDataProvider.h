#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "engine/record/OrderedMap.h"
#include "people/profile/AvatarInfo.h"

namespace velmora {

template <class T> class ApplicationConfig;
class Assets;
struct AvatarSetAsset;
struct IconConfigDataSet;

/// The pictures of a face.
struct IconAvatarData {
    std::string iconSpriteRef, framedSpriteRef, framedWithTextSpriteRef;
    void Describe(Fields& f) { f(FIELDS(iconSpriteRef, framedSpriteRef, framedWithTextSpriteRef)); }
};

/// Knows all faces that the game brings along: assets/avatars. One without a picture is left out.
class IconAvatarDataProvider : public Object, public IMandatoryDependencyForFeatures {
public:
    IconAvatarDataProvider();

    /// Loads the sets that are not here yet. True when all are.
    Task<bool> PrepareFeature() override;
    bool AllAvatarsReady() const { return loadedSets.size() == AvatarsAssetKeys.size(); }
    bool FeatureReady() const { return !loadedSets.empty(); }
    CallbackList<> OnFeatureReady;   // there are more faces

    /// The player's own picture: no face of the game, and nobody else has it.
    static constexpr std::string_view OwnPictureId = "user_gps_avatar.png";
    void SetOwnPicture(std::string sprite);

    bool CheckAvatarIdExists(std::string_view id) const { return Find(id); }
    std::vector<std::string> ReadyAvatarsIds() const;
    /// Those of the default face for one that does not exist; null before any set has come.
    const IconAvatarData* GetData(std::string_view id) const;
    const std::string& DefaultAvatarId() const { return defaultAvatarId; }

    /// The picture for a player: his own face, or one that always is the same for him when he has none that can be shown.
    /// Empty when nothing is known of him.
    std::string GetPicture(const AvatarInfo& info) const;

private:
    const IconAvatarData* Find(std::string_view id) const;
    Task<> LoadSets();
    void Index(const std::string& key, const AvatarSetAsset& set);

    static const std::vector<std::string> AvatarsAssetKeys;
    Assets& assets = Inject();
    Lazy<ApplicationConfig<IconConfigDataSet>> iconDataSet = Inject();
    OrderedMap<std::string, IconAvatarData> preparedConfigs;
    std::optional<IconAvatarData> ownPicture;
    std::string defaultAvatarId;
    std::vector<std::string> loadedSets;
    Task<> preparation;
};

}
