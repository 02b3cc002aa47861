#pragma once
#include "state/wallet/CashData.h"
#include "ui/lobby/LivesWidgetBase.h"

namespace velmora {

/// Lives that levels cost in place of hearts, where an event has a hotel of its own. Plate, shop and start of a level ask for them.
class IOwnLives : public ILivesWidgetInfoProvider {
public:
    /// Null where hearts count.
    static IOwnLives* Here();

    virtual bool AreHere() const = 0;
    virtual bool CanStartLevel() const = 0;
    virtual std::string Picture() const = 0;
    virtual bool IsLiveAtStake() const = 0;

    // More of them are for sale
    /// A tap on the plate leads there.
    virtual bool IsWorthBuying() const { return !CanStartLevel(); }
    virtual std::string ShopTitle() const { return "Windows/Additional/LivesTitle"; }
    virtual std::string ShopText() const { return "Lives/MakeToCont"; }
    virtual int SoldAtOnce() const = 0;
    virtual CashData Price() const = 0;
    virtual bool Buy() = 0;
};

}
