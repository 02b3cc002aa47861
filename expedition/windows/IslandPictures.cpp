#include "expedition/windows/IslandPictures.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"
#include "engine/Format.h"
namespace velmora {
std::string IslandPictures::OfKey(const Island& island, const std::string& key) {
    for (auto& r : island.data.locationResourceDates) if (r.id == key) return "pictures/island/bag/" + key;
    for (auto& r : island.data.craftData) if (r.CraftId == key) return "pictures/island/bag/" + key;
    return "pictures/island/" + key;
}
bool LeadTo(const Thing* thing) { IslandStage& s = Inject(); if (!thing || !s.Scene()) return false; s.Scene()->LookAt(*thing); return true; }
}
