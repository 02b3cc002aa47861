/*
 * Ties four kinds of grouped offers to their settings entries and completes their data: Check
 * writes each map key into its record and throws on a link to an unknown group, and offers are
 * then gathered by the prefix of their id.
 */
#include "shop/personal/OfferGroups.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<CyclicOffersDataSet> cyclicSettings("CyclicOffersSettings");
static const SettingsEntry<MicroInAppOfferDataSet> microInAppSettings("MicroInAppOfferSettings");
static const SettingsEntry<WinOffersDataSet> winSettings("WinOffersSettings");
static const SettingsEntry<LoseOffersDataSet> loseSettings("LoseOffersSettings");

void OfferGroupsDataSet::Describe(Fields& f) {
    BaseOffersDataSet::Describe(f);
    f(FIELDS(offers, group, offersSettings));
}

void OfferGroupsDataSet::Check() {
    BaseOffersDataSet::Check();
    for (auto& [id, data] : group) data.groupId = id;
    for (auto& [id, offer] : offers) {
        offer.offerId = id;
        for (const NextOfferLink& link : offer.nextOfferLinks.value_or(std::vector<NextOfferLink>()))
            if (!group.Has(link.Group)) throw std::runtime_error("\"" + id + "\" leads to the unknown group \"" + link.Group + "\"");
    }
}

std::vector<const OffersGroupOfferBase*> OfferGroupsDataSet::GetOffersByPrefix(std::string_view prefix) const {
    std::vector<const OffersGroupOfferBase*> found;
    // An empty prefix matches every id. The pointers lead into `offers` itself, so they hold only
    // while that map stays as it is.
    for (const auto& [id, offer] : offers)
        if (id.starts_with(prefix)) found.push_back(&offer);
    return found;
}

}
