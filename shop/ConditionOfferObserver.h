/*
 * Declares a saved counter of shown offers and the two records that it keeps. Each type has its
 * own entry beside a common total, and both are changed through OfferShown, whether by the event
 * or by a direct call.
 */
#pragma once
#include "core/StateController.h"
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct Offer_Showed;

struct ConditionOfferTypeData {
    std::string type;   // of the offers
    int count = 0;
    void Describe(Fields& f) { f(FIELDS(type, count)); }
};

struct ConditionOfferObserverPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "ConditionOfferObserver";
    static constexpr int LocalVersion = 0;
    // A type gets its entry at its first counted change; until then it counts as 0.
    std::vector<ConditionOfferTypeData> offerTypeDatas;
    // Moves by the same difference as the type's own count, so the two must be changed together.
    int totalOffersShown = 0;
    void Describe(Fields& f) { f(FIELDS(offerTypeDatas, totalOffersShown)); }
};

/// Counts the offers that the player was shown.
class ConditionOfferObserver : public StateControllerBase {
public:
    ConditionOfferObserver();

    int GetOffersShownByType(std::string_view type);
    int GetTotalOffersShown(const std::vector<std::string>& excludedTypes = {});
    /// By one more, or less.
    void OfferShown(std::string_view type, int difference = 1);

private:
    void OnOfferShowed(const Offer_Showed& event);

    PersistentDataProvider<ConditionOfferObserverPersistentData>& saved = Inject();
};

}
