/*
 * Runs the holiday sale on top of TimedOffer: it picks the schedule, turns the lots into offers
 * and remembers when the window last opened by itself. A schedule leads to its goods through the
 * setting id, and `scheduleId` names the one that runs. OpenSchedule makes the choice for both
 * Begin and IsOver, so that the two agree on which sale has its turn.
 */
#include "shop/holidaysale/HolidaySaleOfferFacade.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "messages/HolidaySaleOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<HolidaySaleOfferDataSet> settings("HolidaySaleOffersSettings");
static const SettingsEntry<HolidaySaleOfferScheduleSet> dates("HolidaySaleOfferScheduleSettings");
static const Installer holidaySaleOfferInstaller("HolidaySaleOfferInstaller",
                                                 [](Container& c) { c.Single<HolidaySaleOfferFacade>().As<OfferKind>(); });

void HolidaySaleOfferDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(offersData));
}

void HolidaySaleOfferDataSet::Check() {
    // Removes the lots from the data themselves, so neither the offers nor the window come across
    // them later.
    for (HolidaySettingData& setting : offersData)
        std::erase_if(setting.lotsData, [](const HolidayOfferLotData& lot) {
            if (lot.imageId.empty()) Log::Error("The holiday lot \"{0}\" has no picture", lot.lotId);
            return lot.imageId.empty();
        });
}

HolidaySaleOfferFacade::HolidaySaleOfferFacade(ApplicationConfig<HolidaySaleOfferDataSet>& config)
    : TimedOffer(OfferType::HolidaySaleOffer, "HolidaySaleOffer", LiveopsConfig<HolidaySaleOfferScheduleSet>()), data(config.DataSet()) {
    for (const LiveopsConfigData& date : schedule.schedules)
        if (date.enabled && !FindSetting(date)) Log::Error("settings not found, SettingId={0};", date.settingId);
}

const HolidaySettingData* HolidaySaleOfferFacade::FindSetting(const LiveopsConfigData& date) const {
    return FindBy(data.offersData, date.settingId, &HolidaySettingData::settingId);
}

/// Of several the first. Those behind it wait, also when it sells nothing.
const LiveopsConfigData* HolidaySaleOfferFacade::OpenSchedule() const {
    // If the first open date has no setting, the answer is null and the second is not tried.
    const std::vector<const LiveopsConfigData*> open = OpenSchedules();
    return open.empty() || !FindSetting(*open[0]) ? nullptr : open[0];
}

bool HolidaySaleOfferFacade::Begin(const LiveopsConfigData& next) {
    // Compares addresses, not ids: `next` has to be the very entry that OpenSchedule picks.
    if (OpenSchedule() != &next) return false;
    scheduleId = next.id;
    return true;
}

/// One that stands before it in the data takes its place.
bool HolidaySaleOfferFacade::IsOver() const {
    const LiveopsConfigData* open = OpenSchedule();
    // Null does not count as over here. If B runs and A, which stands before it, opens, this turns
    // true, and Begin then accepts A but not B.
    return open && open->id != scheduleId;
}

void HolidaySaleOfferFacade::List(std::vector<Offer>& offers) {
    // Takes the lots of every setting, running or not, so that a lot's offer can be found by its
    // id whichever sale is on.
    for (const HolidaySettingData& setting : data.offersData)
        for (const HolidayOfferLotData& lot : setting.lotsData)
            offers.push_back({.OfferId = lot.lotId,
                              .OfferType = type,
                              .Price = lot.price,
                              .DefaultReward = lot.reward,
                              .SetTierUpTo = lot.setTierUpTo,
                              .Discount = lot.discount,
                              .Image = lot.imageId});
}

std::vector<RunningOffer> HolidaySaleOfferFacade::Running() {
    // A running sale gives its own schedule and end. Otherwise the dates alone decide, which is
    // how a switched-off sale still shows up for conditions.
    const LiveopsConfigData* now = IsActive() ? Schedule() : OpenSchedule();
    if (!now) return {};
    Offer sale{.OfferId = now->id, .OfferType = type, .Widget = now->skinId, .Window = now->skinId};
    return {{.offer = std::make_shared<Offer>(std::move(sale)), .end = IsActive() ? EndDate() : now->EndDateTimeUtc(), .id = now->id}};
}

static HolidaySaleOfferState& Saved(IStateProvider& state) { return state.State().offers.OrNew().holidaySaleOfferState.OrNew(); }

bool HolidaySaleOfferFacade::WasDisplayedToday() const {
    const HolidaySaleOfferState& saved = Saved(state);
    // Both must match: a different sale may open on the same day, and the same one on the next.
    // The day is that of UTC, so a window shown at 23:50 UTC no longer counts at 00:05.
    return saved.lastAutoShowedOfferScheduleId == scheduleId &&
           ToDateTime(saved.lastAutoShowOfferTimeData).Date() == time.DateTimeNowUtc().Date();
}

void HolidaySaleOfferFacade::OnDisplayOffer() {
    HolidaySaleOfferState& saved = Saved(state);
    saved.lastAutoShowedOfferScheduleId = scheduleId;
    SetTime(saved.lastAutoShowOfferTimeData, time.DateTimeNowUtc());
    // Fired after both fields are written, so listeners do not see the new id with the old time.
    StateChangedEvent::Fire();
}

}
