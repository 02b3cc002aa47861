#pragma once
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

class Headquarters;
class WindowManager;

/// "1,5k" for 1500. A plate in the house has little room.
std::string ToCounterFormat(int number);

/// How many of the house's coins the player has. A press explains them.
class HeadquartersCoinWidget : public BalanceWidget {
public:
    bool Takes(std::string_view itemId) const override;

protected:
    void OnEnable() override;

private:
    int ActualBalance() const override;
    std::string Written(int number) const override { return ToCounterFormat(number); }
    void Explain();

    Headquarters& house = Inject();
    WindowManager& windows = Inject();
};

}
