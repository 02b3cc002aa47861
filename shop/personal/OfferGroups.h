#pragma once
#include "engine/record/Opt.h"
#include "shop/BaseOffersDataSet.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigFilter.h"

namespace velmora {

ENUM(NextOfferLinkType, PurchasedLink, ExpiredLink);

/// Where the player goes from an offer, instead of the next step of its group.
struct NextOfferLink {
    velmora::NextOfferLinkType NextOfferLinkType{};
    std::string Group;
    int Step = 0;
    void Describe(Fields& f) { f(FIELDS(NextOfferLinkType, Group, Step)); }
};

/// One of a group's offers: at which step it comes, and for how long. What a kind has no use for stays 0.
struct OffersGroupOfferBase {
    std::string offerId;
    int step = 0;
    Opt<std::vector<NextOfferLink>> nextOfferLinks;   // without this list, be it empty, the player stays at this step
    int lifetime = 0, cooldown = 0;   // minutes
    bool disabled = false;
    int quantity = 0;
    ConditionContainers conditions;
    void Describe(Fields& f) {
        f(FIELDS(offerId, step, nextOfferLinks, lifetime, cooldown, disabled, quantity, conditions));
    }
};

/// Offers that come one after another to the players whom the filter means. They are those whose id begins with the prefix.
struct OfferGroupsDataBase {
    std::string groupId, offerPrefix;
    int maxStep = 0;
    ConfigFilter filter;
    void Describe(Fields& f) { f(FIELDS(groupId, offerPrefix, maxStep, filter)); }
};

struct OffersSettings {
    std::string EntryLevel;   // "0-0-003"; empty: never
    void Describe(Fields& f) { f(FIELDS(EntryLevel)); }
};

/// Offers in groups.
class OfferGroupsDataSet : public BaseOffersDataSet {
public:
    OrderedMap<std::string, OffersGroupOfferBase> offers;   // by id
    OrderedMap<std::string, OfferGroupsDataBase> group;     // by id
    OffersSettings offersSettings;

    void Describe(Fields& f);
    void Check();   // refuses a link that leads nowhere

    std::vector<const OffersGroupOfferBase*> GetOffersByPrefix(std::string_view prefix) const;
};

struct CyclicOffersDataSet : OfferGroupsDataSet {};
struct MicroInAppOfferDataSet : OfferGroupsDataSet {};
struct WinOffersDataSet : OfferGroupsDataSet {};
struct LoseOffersDataSet : OfferGroupsDataSet {};

}
