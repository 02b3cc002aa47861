/*
 * Remembers the price of the exchange under way, from OnBeforeExchangeStart until
 * OnSuccessfulExchange, so that code told of a payment can ask what it cost.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/wallet/WalletController.h"

namespace velmora {

/// What a reward costs, for who reports it while it is paid: nothing for a present.
class ExchangePrice : public Object {
public:
    ExchangePrice() {
        Listen<&ExchangePrice::Begin>(wallet.OnBeforeExchangeStart);
        Listen<&ExchangePrice::End>(wallet.OnSuccessfulExchange);
    }
    CashData Of(const CashData& paid, const WalletFlowMessage& message) const {
        // The reward and both sources must match, so another payment made during the exchange
        // isn't given its price.
        const bool isIt = reward == paid && source == message.source && subSource == message.subSource;
        return isIt ? price : CashData();
    }

private:
    void Begin(const CashData& itsPrice, const CashData& itsReward, const WalletFlowMessage& message) {
        price = itsPrice, reward = itsReward, source = message.source, subSource = message.subSource;
    }
    // The sources may stay: once the price is empty, a match gives an empty record too.
    void End() { price = reward = {}; }

    WalletController& wallet = Inject();
    CashData price, reward;
    std::string source, subSource;
};

}
