#pragma once
#include "state/wallet/ItemsWallet.h"

namespace velmora {

/// Keeps one kind of item: lives of an event, the contents of a money box.
class OneItemWallet : public ItemsWallet {
public:
    explicit OneItemWallet(std::string itemId) : itemId(std::move(itemId)) {}
    const std::string itemId;

    virtual int Count() const = 0;
    void Add(int difference, const WalletFlowMessage& message) { Change(itemId, difference, message); }
    bool Keeps(std::string_view id) const final { return id == itemId; }

protected:
    virtual void Save(int count) = 0;

private:
    int CountOf(std::string_view) const final { return Count(); }
    void SaveCount(const std::string&, int count, const WalletFlowMessage&) final { Save(count); }
};

}
