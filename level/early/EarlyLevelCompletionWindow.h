#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class Text;

/// The goal is reached, and the guests who need not be served any more pay as well. It goes by itself.
class EarlyLevelCompletionWindow : public WindowController {
public:
    void Setup(int bonusCoins);
    void Describe(Fields& f) override;

protected:
    void HandleWindowShown() override;
    void OnDisable() override;

private:
    Task<> AutoHide();

    Ref<Text> extraCoinsText;
    int coins = 0;
    Task<> autoHide;
    Tween counting;
};

}
