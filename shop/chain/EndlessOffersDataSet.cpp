/*
 * Registers the settings of the chains and of their dates, and makes what was read fit for use.
 * Ids are taken from the map keys, and settings that could not be shown stop the check with an
 * exception.
 */
#include "shop/chain/EndlessOffersDataSet.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<EndlessOffersDataSet> chains("EndlessOffersSettings");
static const SettingsEntry<EndlessOffersScheduleSet> schedule("EndlessOffersScheduleSettings");

void EndlessOffersDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(Settings, EndlessOffers, AdditionalRewards));
}

// An id written in an entry is overwritten by its key. An empty AdditionalRewardsId passes, since
// it means no badges.
void EndlessOffersDataSet::Check() {
    for (auto& [id, offer] : EndlessOffers) offer.OfferId = id;
    for (auto& [id, reward] : AdditionalRewards) reward.Id = id;
    for (auto& [id, settings] : Settings) {
        settings.SettingId = id;
        if (settings.SlotsInWindow < 1) throw std::runtime_error("\"" + id + "\" shows no lots");
        if (!settings.AdditionalRewardsId.empty() && !AdditionalRewards.Has(settings.AdditionalRewardsId))
            throw std::runtime_error("\"" + id + "\" has no rewards \"" + settings.AdditionalRewardsId + "\"");
    }
}

}
