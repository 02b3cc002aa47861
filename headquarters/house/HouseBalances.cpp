/*
 * Shows how many house coins the player has, in a short form, and explains them at a press. The
 * number comes from the wallet, and a change of the house updates it.
 */
#include "headquarters/house/HouseBalances.h"
#include "engine/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "headquarters/Headquarters.h"
#include "headquarters/house/HouseWindows.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<HeadquartersCoinWidget>;

// The tenth is cut off, not rounded, and left out when it is zero or from ten units up: 1990 gives
// "1,9k", 1050 "1k", 12500 "12k". Below 1000 the number is written in full.
std::string ToCounterFormat(int number) {
    // The larger unit comes first, or 2000000 would end as "2000k".
    for (const auto& [unit, letter] : {std::pair{1'000'000, "m"}, {1'000, "k"}}) {
        if (number < unit) continue;
        const int whole = number / unit, tenth = number % unit / (unit / 10);
        return whole < 10 && tenth > 0 ? Format("{0},{1}{2}", whole, tenth, letter) : Format("{0}{1}", whole, letter);
    }
    return Format("{0}", number);
}

bool HeadquartersCoinWidget::Takes(std::string_view itemId) const { return itemId == ItemIds::HeadquartersCoin; }

int HeadquartersCoinWidget::ActualBalance() const {
    WalletController& wallet = Inject();
    return wallet.GetItemCount(ItemIds::HeadquartersCoin);
}

void HeadquartersCoinWidget::OnEnable() {
    BalanceWidget::OnEnable();
    Listen<&HeadquartersCoinWidget::UpdateBalance>(house.OnChanged);
    Listen<&HeadquartersCoinWidget::Explain>(button->OnClick);
}

void HeadquartersCoinWidget::Explain() { windows.ShowWindow<HeadquartersCoinInfoWindow>("headquarters"); }

}
