/*
 * Reads the combo settings and reward packs from the balance of the hotel where the player is now.
 * Without a hotel, callers get default settings and no packs.
 */
#include "level/combo/ComboHotelController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/PhaseController.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

std::shared_ptr<const ComboHotelData> ComboHotelController::CurrentHotelData() const {
    const LocationInfoRef hotel = progressController.IsReady() ? progressController.CurrentProgress().CurrentLocation() : nullptr;
    // Points at Combo inside the hotel but shares ownership of the hotel itself, so the data lives
    // as long as the caller holds it.
    return hotel ? std::shared_ptr<const ComboHotelData>(hotel, &hotel->Balance().Combo) : nullptr;
}

bool ComboHotelController::ComboEnabled() const { return CurrentComboMainData().enabled; }

ComboMainData ComboHotelController::CurrentComboMainData() const {
    const auto data = CurrentHotelData();
    return data ? data->comboMain : ComboMainData();
}

std::vector<ComboPack> ComboHotelController::CurrentComboPacks() const {
    const auto data = CurrentHotelData();
    if (!data) return {};
    const LevelId level = progressController.CurrentProgress().CurrentLevelId();
    const LevelInfo* played = confsController.LocationInfosProvider().FindAppropriateLevelInfo(level);
    const std::vector<std::string> phases = phaseController.GetAvailablePhases(level);
    // Without a phase the name is empty, and without a matching level the player's own level
    // number is used.
    return data->GetComboPacks(phases.empty() ? "" : phases.front(), played ? played->GetLevelId().level : level.level);
}

}
