#pragma once
#include "core/SceneSingleton.h"
#include "messages/BoosterName.h"
#include "state/wallet/CashData.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class BoostersController;
class ILevelSession;
class IOwnLives;
class Image;
class BoostersDataSet;
template <class T> class ApplicationConfig;
class LivesController;
class Text;
class WalletController;
struct Ads_RewardedEvent;

/// Sells one more of something: a life, or a pack of boosters.
class AdditionalWindow : public WindowController {
public:
    /// Without a booster, a life: one of those that levels cost where the player is.
    void Setup(BoosterName wanted = BoosterName::None);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    CashData Price() const;
    bool IsFull() const;
    void OnBuyButtonClick();
    void RefreshAd();
    void OnRewarded(const Ads_RewardedEvent& event);
    bool BuyLife();
    bool BuyBoosters();

    SceneSingleton<ILevelSession> level;
    BoosterName booster = BoosterName::None;
    IOwnLives* own = nullptr;   // whose lives are sold; none: hearts
    Ref<Text> title, description;
    Ref<Node> livePlace, boostersPlace, adPlace, ticketPlace;
    Ref<Image> boosterIcon;
    Ref<Text> packAmount, amountText;
    Ref<Button> buyBtn;
    ApplicationConfig<BoostersDataSet>& packs = Inject();
    BoostersController& boosters = Inject();
    LivesController& lives = Inject();
    WalletController& wallet = Inject();
};

}
