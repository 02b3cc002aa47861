#pragma once
#include "engine/message/Records.h"
#include "engine/object/Callbacks.h"
#include "state/wallet/WalletFlowMessage.h"
#include <functional>

namespace velmora {

/// A bonus that the player may get for one occurrence of an event, such as by buying it. The event saves for which he has it:
/// `EventBonusModel bonus{[this]() -> Values<std::string>& { return Saved().purchasedBonuses; }};`
class EventBonusModel {
public:
    explicit EventBonusModel(std::function<Values<std::string>&()> saved) : saved(std::move(saved)) {}
    CallbackList<WalletFlowMessage> OnBonusStatusChanged;   // only when he gets it

    bool IsBonusActivated(const std::string& eventId) const { return !eventId.empty() && saved().Contains(eventId); }
    void ActivateBonus(const std::string& eventId, const WalletFlowMessage& message);
    void DeactivateBonus(const std::string& eventId);
    void DeactivateAllEventsBonuses();

private:
    const std::function<Values<std::string>&()> saved;
};

}
