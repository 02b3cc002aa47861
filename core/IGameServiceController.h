#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// The maker's platform, from which gifts come, and what was paid outside the game.
class IGameServiceController {
public:
    virtual ~IGameServiceController() = default;
    /// The player has received it: the platform need not send it again.
    virtual void ConfirmBonus(const std::string& bonusId) = 0;
    /// What it has for the player now, as JSON. Empty when it is silent.
    virtual std::string ServerData() const = 0;
    /// What is known of the link that brought the player here: its "campaign", for one. Empty when nobody knows.
    virtual std::string Attribution(std::string_view name) const = 0;
    /// The same for something that was paid. False: it did not hear so.
    virtual bool NotifyPelkAboutConsume(const std::string& transactionId) = 0;
};

}
