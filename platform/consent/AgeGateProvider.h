#pragma once
#include "engine/object/Object.h"
#include "engine/record/Enum.h"
#include <optional>

namespace velmora {

ENUM(PelkAgeRangeLegalStatus, Verified, Supervised, SupervisedApprovalPending, SupervisedApprovalDenied, Unknown, Empty);
ENUM(AgeGateAdsStateEnum, None, Personalized, NonPersonalized, Blocked);
ENUM(EnableByAgeGateEnum, Default, TCF, CCPA);

/// How old the player is, as the store knows, and what follows from it. Without a store the file age_range.json beside the saves says it:
/// `{"UserLegalStatus": "Supervised", "AgeLower": 12}`. Without that file nobody has said anything, and the player is a grown-up.
class AgeGateProvider : public Object {
public:
    /// Asks again. A question that fails blocks nobody.
    void UpdateStateRequest();

    PelkAgeRangeLegalStatus UserLegalStatus() const { return status; }
    std::optional<int> AgeLower() const { return ageLower; }
    AgeGateAdsStateEnum AdsStateEnum() const { return adsState; }
    bool IsBlocked() const { return adsState == AgeGateAdsStateEnum::Blocked; }
    /// Whether this question is one for a player of his age.
    bool IsEnable(EnableByAgeGateEnum framework) const { return framework == EnableByAgeGateEnum::Default || !IsTeenager(); }

private:
    bool IsTeenager() const;
    AgeGateAdsStateEnum Decide() const;

    PelkAgeRangeLegalStatus status = PelkAgeRangeLegalStatus::Unknown;
    std::optional<int> ageLower;
    AgeGateAdsStateEnum adsState = AgeGateAdsStateEnum::None;
};

}
