/*
 * Feeds a dated row of offers from configuration. A schedule entry names a settings record by id,
 * and that record yields the lots by prefix, the look, the layout and the window cooldown. The
 * base class receives the schedule in the constructor and reads the rest through the overrides
 * here. Progress and the list of started offers live in the player's saved state, not in the
 * controller.
 */
#include "shop/row/MosaicOffersController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "messages/MosaicOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<MosaicOfferDataSet> settings("MosaicOfferSettings");
static const SettingsEntry<MosaicOfferScheduleSet> schedule("MosaicOfferScheduleSettings");
static const Installer mosaicOffersControllerInstaller("MosaicOffersController",
                                                       [](Container& c) { c.Single<MosaicOffersController>().As<OfferKind>(); });

void MosaicOfferDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(lots, contentInfos, settingsList));
}

void MosaicOfferDataSet::Check() const {
    for (const MosaicOfferSettings& one : settingsList) {
        if (std::ranges::find(contentInfos, one.contentInfoId, &ConsecutiveOfferContentInfo::id) == contentInfos.end())
            throw std::runtime_error("\"" + one.id + "\" has no look \"" + one.contentInfoId + "\"");
        // An empty prefix is refused because every id starts with an empty text, so LotsFor would
        // take the lots of all rows.
        if (one.lotPrefix.empty() || std::ranges::none_of(lots, [&](const auto& lot) { return lot.lotId.starts_with(one.lotPrefix); }))
            throw std::runtime_error("\"" + one.id + "\" has no lots");
    }
}

/// Without a remote setting it sleeps.
MosaicOffersController::MosaicOffersController(ApplicationConfig<MosaicOfferDataSet>& config)
    : ConsecutiveOffers(OfferType::MosaicOffer, "MosaicOffers", LiveopsConfig<MosaicOfferScheduleSet>(), SwitchState::Asleep,
                        "MosaicOffer"),
      data(config.DataSet()) {}

ConsecutiveOffers::Progress MosaicOffersController::Saved() const {
    return ProgressOf(state.State().offers.OrNew().mosaicOffer.OrNew().currentOffer.OrNew());
}
// Saved and Showed create the outer levels of the state with OrNew. Record and Clear go through
// them with plain arrows, so both levels must exist before either is called.
Message* MosaicOffersController::Record() const { return &state.State().offers->mosaicOffer->currentOffer.OrNew(); }
void MosaicOffersController::Clear() { state.State().offers->mosaicOffer->currentOffer = New<state::offers::MosaicState>(); }
Values<std::string>& MosaicOffersController::Showed() const { return state.State().offers.OrNew().mosaicOffer.OrNew().startedOffers; }

const MosaicOfferSettings* MosaicOffersController::FindSettings(std::string_view id) const {
    return FindBy(data.settingsList, id, &MosaicOfferSettings::id);
}

// The lots keep their order in the config and are pointers into data.lots, so that vector must not
// change while they are in use. A prefix "m1" takes "m1_a" but also "m10_a"; "m1_" keeps the two
// apart. An unknown setting id gives an empty row.
ConsecutiveOffers::Lots MosaicOffersController::LotsFor(const LiveopsConfigData& schedule) const {
    Lots lots;
    if (const MosaicOfferSettings* settings = FindSettings(schedule.settingId))
        for (const ConsecutiveOfferLotConfig& lot : data.lots)
            if (lot.lotId.starts_with(settings->lotPrefix)) lots.push_back(&lot);
    return lots;
}

const ConsecutiveOfferContentInfo& MosaicOffersController::ContentInfo() const {
    // The caller gets a reference, so the fallback has to outlive the call.
    static const ConsecutiveOfferContentInfo usual;
    const auto* found = FindBy(data.contentInfos, Settings() ? Settings()->contentInfoId : "", &ConsecutiveOfferContentInfo::id);
    return found ? *found : usual;
}

}
