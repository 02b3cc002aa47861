/*
 * Decides whether a condition's tags fit where the player is now. Validate looks a key up in
 * knownTags and compares what its function reads from the progress with the names asked for. The
 * expedition has a branch of its own, since its state comes from the live features and not from
 * the progress.
 */
#include "state/conditions/ConditionTags.h"
#include "core/ILiveFeature.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

namespace {

std::string CoreHotel(ProgressControllerFacade& progress) {
    LocationInfoRef location = progress["Core"]->CurrentLocation();
    return location ? location->Name : std::string();
}

std::string HotelBranch(ProgressControllerFacade& progress) { return std::string(progress.CurrentProgress().Id()); }

std::string HotelStatus(ProgressControllerFacade& progress) {
    return progress.CurrentProgress().CurrentLocation()->Name == CoreHotel(progress) ? "Current" : "Any";
}

struct ConditionTag {
    std::string_view id;
    std::string (*value)(ProgressControllerFacade& progress);
};
constexpr ConditionTag knownTags[] = {{"HotelBranch", HotelBranch}, {"HotelStatus", HotelStatus}, {"HotelId", CoreHotel}};

/// "Any" expedition, the one of that name, or none: "Deactivated".
bool IsExpedition(const std::string& wanted) {
    const All<ILiveFeature> features = Inject();
    // The first feature called "Expedition" decides alone; without one, only "Deactivated" fits.
    for (const ILiveFeature& feature : features)
        if (feature.FeatureName() == "Expedition")
            return wanted == "Deactivated" ? !feature.IsFeatureActive() : feature.IsFeatureIn("Active", wanted);
    return wanted == "Deactivated";
}

}

bool ConditionTagManager::Validate(const std::vector<ConditionData::TagsItem>& tags) {
    return std::ranges::all_of(tags, [this](const ConditionData::TagsItem& wanted) -> bool {
        // Every name listed must hold here, while for the other tags one match is enough.
        if (wanted.key == "ExpeditionStatus") return std::ranges::all_of(wanted.tags, IsExpedition);
        auto* tag = FindBy(knownTags, wanted.key, &ConditionTag::id);
        if (!tag) return false;
        // Answered before the progress is asked, so "Any" fits even while that is not ready.
        if (tag->id == "HotelStatus" && std::ranges::count(wanted.tags, "Any")) return true;
        return std::ranges::count(wanted.tags, progress.IsReady() ? tag->value(progress) : std::string());
    });
}

}
