#pragma once
#include "core/Installer.h"
#include "meta/rewards/BonusesWindowController.h"
#include "ui/activities/LobbyStep.h"
#include <optional>
#include <variant>

namespace velmora {

class GivingOutAwardsController;

/// Something that is due to the player: what he had reached when an event ended, the price of what was cut short.
struct OwedReward {
    std::variant<RewardDisplayingModel, BonusesWindowModel> window;   // a present to open, or a list with words that say why
    std::function<void()> pay;                                        // credits it, and notes that it was paid
};

/// A feature says here what it owes, one thing after another: `static const OwedRewards refunds("PetsRefund", [] { ... });`
/// It is asked all the time in the lobby, and answers from what is saved.
class OwedRewards : Named<std::optional<OwedReward> (*)()> {
public:
    using Named::Named;
    /// The first that there is.
    static std::optional<OwedReward> Find();
};

/// Hands out in the lobby what features owe the player. What he doesn't take from the window is credited when it closes.
class GiveOwedRewardsActivity : public LobbyStep {
public:
    bool IsWanted() const override { return OwedRewards::Find().has_value(); }
    Task<> Show() override;

private:
    GivingOutAwardsController& awards = Inject();
};

}
