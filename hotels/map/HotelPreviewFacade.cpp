/*
 * Decides whether a special branch may be previewed and which level the player has to reach for
 * it. The branch needs a facade, the remote switch and its own remote data; for the map, an active
 * event with a condition met rules the preview out again. For the progress, the unlock conditions
 * are searched for their lowest level, which then goes to the calculator.
 */
#include "hotels/map/HotelPreviewFacade.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Opt.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/configs/LocationsListDataSet.h"

namespace velmora {

static const Installer hotelPreviewInstaller("HotelPreviewInstaller", [](Container& c) { c.Single<HotelPreviewFacade>(); });

bool HotelPreviewFacade::IsAvailableForBranch(std::string_view branch) const {
    const ExternalBranchHotelFacadeBase* facade = ExternalBranchHotelFacadeBase::Find(branch);
    return facade && remote.State() == SwitchState::On && facade->IsRemoteDataEnabled();
}

bool HotelPreviewFacade::IsAvailableForHotelMap(std::string_view branch) const {
    ExternalBranchHotelFacadeBase* facade = ExternalBranchHotelFacadeBase::Find(branch);
    // The facade is used only after the first test has passed, and that fails when there is none,
    // so the order of the two must stay.
    return IsAvailableForBranch(branch) && !(facade->IsEventActive() && facade->IsAnyConditionsMet());
}

/// The earliest level that one of its hotels waits for.
static Opt<LevelId> FindUnlockLevel(const LocationsListDataSetBase& list) {
    Opt<LevelId> first;
    for (const HotelUnlockCondition& hotel : list.conditionContainers)
        for (const ConditionContainer& container : hotel.unlockConditions)
            for (const ConditionData& condition : container.conditionList) {
                // Conditions of another kind or without values are passed over, and so is a level
                // that cannot be read. If nothing else is left, no level is found and the progress
                // comes out empty.
                if (condition.RuntimeId() != "Hotel_Level" || condition.comparisonValues.empty()) continue;
                const LevelId level = LevelId::TryLoadFromString(condition.comparisonValues[0]);
                if (!level.IsUnknown() && (!first || level < *first)) first = level;
            }
    return first;
}

std::vector<HotelUnlockProgress> HotelPreviewFacade::GetUnlockProgress(std::string_view branch) {
    const ExternalBranchHotelFacadeBase* facade = ExternalBranchHotelFacadeBase::Find(branch);
    const Opt<LevelId> level = facade ? FindUnlockLevel(facade->branch.hotels()) : Opt<LevelId>();
    return level ? progress->GetUnlockProgress(*level) : std::vector<HotelUnlockProgress>();
}

}
