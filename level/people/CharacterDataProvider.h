#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/objectives/CharacterConfigSettings.h"
#include <optional>
#include <string_view>

namespace velmora {

class ProgressControllerFacade;

/// How fast people of the hotel walk that is played.
class ICharacterDataProvider {
public:
    virtual ~ICharacterDataProvider() = default;
    /// Percent; none when the hotel says nothing of them. Guests are known by the start of their names.
    virtual std::optional<int> TryGetServantSpeedMultiplier(ServantRole role) = 0;
    virtual std::optional<int> TryGetGuestSpeedMultiplier(std::string_view guest) = 0;
    virtual GuestSpeedGroup GetGuestSpeedGroup(std::string_view guest) = 0;
};

class CharacterDataProvider : public Object, public ICharacterDataProvider {
public:
    std::optional<int> TryGetServantSpeedMultiplier(ServantRole role) override;
    std::optional<int> TryGetGuestSpeedMultiplier(std::string_view guest) override;
    GuestSpeedGroup GetGuestSpeedGroup(std::string_view guest) override;

private:
    CharacterConfigSettings Settings() const;
    std::optional<GuestSpeedData> Find(std::string_view guest) const;

    Lazy<ProgressControllerFacade> progress = Inject();
};

}
