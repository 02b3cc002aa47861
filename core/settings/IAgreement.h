#pragma once
#include "engine/task/Task.h"

namespace velmora {

/// Why the player is asked to agree to the policy.
enum class AgreementReason { None, Initial, VersionUpdate, PublisherUpdate };

struct Agreement {
    AgreementReason reason = AgreementReason::None;
    std::int64_t date = 0;   // of the policy, in seconds since 1970; 0: not known
};

/// The publisher's side of the privacy policy: it knows which one holds and what this player agreed to.
class IAgreement {
public:
    virtual ~IAgreement() = default;
    virtual Task<Agreement> ShouldShowAgreementAsync() = 0;
    virtual void ReportAccepted(bool withAdvertising) = 0;
    /// The player takes it back. He is asked again at the next start.
    virtual void RejectPolicy() = 0;
    virtual bool IsAccepted() const = 0;
};

}
