/*
 * Keeps a saved tally of how often offers were shown, one count per type and one overall. The
 * event of a display is passed to OfferShown, which changes both numbers and saves them at once.
 * The two getters read the same saved record.
 */
#include "shop/ConditionOfferObserver.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/OfferEvents.h"
#include "engine/object/Container.h"
#include <algorithm>

namespace velmora {

static const Installer conditionOfferObserverInstaller("ConditionOfferObserver", [](Container& c) {
    c.Single<PersistentDataProvider<ConditionOfferObserverPersistentData>>();
    c.Single<ConditionOfferObserver>().As<IStateControllerInterface>();
});

ConditionOfferObserver::ConditionOfferObserver() { Listen<&ConditionOfferObserver::OnOfferShowed>(); }

void ConditionOfferObserver::OnOfferShowed(const Offer_Showed& event) { OfferShown(event.OfferType); }

int ConditionOfferObserver::GetOffersShownByType(std::string_view type) {
    for (const ConditionOfferTypeData& data : saved.Data().offerTypeDatas)
        if (data.type == type) return data.count;
    return 0;
}

int ConditionOfferObserver::GetTotalOffersShown(const std::vector<std::string>& excludedTypes) {
    int total = saved.Data().totalOffersShown;
    // The total covers all types, so the excluded ones are taken off it: 10 in all with 3 of
    // "LoseOffer" excluded gives 7. A name should come once in the list, as each mention is
    // subtracted.
    for (const std::string& type : excludedTypes) total -= GetOffersShownByType(type);
    return total;
}

void ConditionOfferObserver::OfferShown(std::string_view type, int difference) {
    // A change that would bring the count below zero is dropped whole, before an entry is made or
    // the total is touched.
    if (GetOffersShownByType(type) + difference < 0) return;
    auto& datas = saved.Data().offerTypeDatas;
    auto data = std::ranges::find(datas, type, &ConditionOfferTypeData::type);
    // Inserting may move the vector's storage, so the iterator that insert returns replaces the
    // old one.
    if (data == datas.end()) data = datas.insert(data, {std::string(type)});
    data->count += difference;
    saved.Data().totalOffersShown += difference;
    saved.SaveData();
}

}
