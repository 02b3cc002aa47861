#pragma once
#include "core/IRemoteSettingsProvider.h"
#include "engine/object/Component.h"
#include "state/wallet/BoostersDataSet.h"
#include "ui/tooltips/TooltipContent.h"

namespace velmora {

template <class T> class ApplicationConfig;
class BoostersController;
class GuestBoosterController;
class IConcentratedDevelopment;
class PoppingResourceController;
class TokensController;
class TooltipSummoner;
class WalletController;
struct Booster_CountChange;

/// Whether the journal sells boosters, says the remote setting "BoosterShop": {"Enabled": true}.
class BoosterShopEnabledDataProvider : public Object {
public:
    BoosterShopEnabledDataProvider() { InitRemoteSettings(); }
    bool IsFeatureEnabled() const { return isEnabled; }
    CallbackList<> DataChanged;

private:
    Task<> InitRemoteSettings();

    bool isEnabled = false;
    IRemoteSettingsProvider& remoteSettings = Inject();
    IConcentratedDevelopment& concentratedDevelopment = Inject();
};

/// A booster that the journal sells.
class JournalWindowBoosterItem : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const BoosterShopItemData& item);

protected:
    void OnEnable() override;

private:
    void UpdateView();
    void OnCountChange(const Booster_CountChange& event);
    void Buy();
    void Explain();

    BoosterShopItemData data;
    Ref<Text> boosterName, openedCounterText, priceText;
    Ref<Image> openIcon;
    Ref<Button> closeState;   // the player does not know it yet
    Ref<Node> plus;           // and has none
    Ref<TooltipSummoner> infoTooltip;
    Ref<Button> purchaseButton;
    BoostersController& boosters = Inject();
    WalletController& wallet = Inject();
    PoppingResourceController& popping = Inject();
};

/// The journal's page of boosters.
class JournalWindowBoostersPage : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Ref<Node> holder;
    Ref<JournalWindowBoosterItem> prototypeItem;
    ApplicationConfig<BoostersDataSet>& config = Inject();
    GuestBoosterController& guests = Inject();
};

/// What a booster does, and how many tokens of the next one are there.
class BoosterShopTooltipContent : public TooltipContent {
public:
    static constexpr std::string_view RequiredParameter = "BoosterName";
    void Describe(Fields& f) override;
    void Init(const TooltipContentData& data) override;

private:
    Ref<Text> titleText, descriptionText, progressText;
    Ref<Image> boosterImage;
    Ref<Node> progressBar, progressBarFill;
    TokensController& tokens = Inject();
};

}
