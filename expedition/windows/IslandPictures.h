#pragma once
#include <string>
#include <string_view>

namespace velmora {

class Island;
struct Thing;

/// How things and resources look and are called beside the island.
struct IslandPictures {
    /// "stick", "ExpeditionEnergy", and what is made but never kept.
    static std::string OfResource(std::string_view id);
    /// What a quest has as its picture: a resource, or a thing.
    static std::string OfKey(const Island& island, const std::string& key);
    static std::string OfThing(const Thing& thing, const std::string& look);

    // Terms
    static std::string NameOfResource(std::string_view id);
    static std::string NameOfThing(const Island& island, const Thing& thing);
};

/// From a window or a quest to a thing on the island: the camera goes there, and the thing nods. Null is what doesn't exist yet: the
/// player is told so. False when nothing is shown.
bool LeadTo(const Thing* thing);

}
