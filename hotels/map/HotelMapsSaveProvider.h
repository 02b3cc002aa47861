#pragma once
#include "engine/object/Inject.h"
#include <string>
#include <string_view>

namespace velmora {

class IStateProvider;

/// What the player has already seen of the map.
class HotelMapsSaveProvider {
public:
    bool HasFeatureTutorShown() { return Flag("FeatureTutorShown"); }
    void SetFeatureTutorShown() { Mark("FeatureTutorShown"); }
    bool HasBundlesTutorShown() { return Flag("BundlesTutorShown"); }
    void SetBundlesTutorShown() { Mark("BundlesTutorShown"); }

    /// The newest hotel whose opening he has watched.
    std::string LastShownUnlockedCoreHotelAnimationLocationName();
    void SetLastShownUnlockedCoreHotelAnimationLocationName(std::string hotel);

    /// The special hotel that the lobby has told him of.
    std::string LastAnnouncedInWidgetLocationName();
    void SetLastAnnouncedInWidgetLocationName(std::string hotel);

private:
    bool Flag(std::string_view key);
    void Mark(std::string_view key);

    Lazy<IStateProvider> state = Inject();
};

}
