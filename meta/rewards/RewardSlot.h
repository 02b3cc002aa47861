#pragma once
#include "messages/BoosterName.h"
#include "ui/items/ItemWidget.h"

namespace velmora {

class Texts;
class TokensController;

/// One item of a reward, which may still be locked. Tokens turn over and show how near they bring their booster.
class RewardSlot : public ItemWidgetOverridable {
public:
    void Describe(Fields& f) override;
    void SetItemVisualData(const ItemVisualData& item) override;
    void SetLocked(bool isLocked) { lock->SetActive(isLocked); }
    bool IsLocked() const { return lock->IsActiveSelf(); }

    bool IsToken() const { return token != BoosterName::None; }   // that makes a booster
    /// Fills the bar from what he had. `isCredited`: he has them already.
    void TurnOverAndCount(bool isCredited) { Run(Count(isCredited)); }
    bool staysFull = false;   // its bar, until a lesson has spoken of it

protected:
    Ref<Node> lock;

private:
    Task<> Count(bool isCredited);
    void ShowTokens(float has, float stillComing);

    Ref<Node> tokenRoot, tokensBar;
    Ref<Text> tokenBarText, tokenCounter;
    BoosterName token{};
    Lazy<TokensController> tokens = Inject();
    Texts& texts = Inject();
};

}
