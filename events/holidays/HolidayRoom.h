#pragma once
#include "core/SceneSingleton.h"
#include "engine/ui/Image.h"
#include "events/holidays/HolidaysManager.h"
#include "ui/scenes/CommonStarter.h"
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

class BundleSceneManager;
class GivingOutAwardsController;
class PrettyTimer;
class RewardedMilestonesProgressBarView;
class ShowableTooltipWidget;
class WindowManager;

/// How many toys the player has.
class HolidaysCurrencyWidget : public BalanceWidget {
public:
    bool Takes(std::string_view itemId) const override { return itemId == CurrencyName(); }

protected:
    void OnEnable() override;

private:
    int ActualBalance() const override { return holidays.ToysLeft(CurrencyName()); }
    std::string CurrencyName() const;
    HolidaysManager& holidays = Inject();
};

/// What something in the hall costs, and what would be done there.
class HolidayRoomHammerButton : public Component {
public:
    void Describe(Fields& f) override;
    void SetUpgrade(const HolidayRoomUpgrade& upgrade);
    Ref<Button> button;

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<Text> titleText;
    Ref<Image> Icon;
    std::string currency;
    int price = 0;
    HolidaysManager& holidays = Inject();
};

/// A thing in the hall, named like its upgrade.
class HolidayRoomUpgradeObject : public Component {
public:
    void Describe(Fields& f) override;
    void ActivateChosenOne(const std::string& variantId) { look->SetSprite(Preview(variantId)); }
    /// Its picture in this variant.
    std::string Preview(const std::string& variantId) const;
    void SetHammer(const HolidayRoomUpgrade* upgrade);   // none: nothing can be done here
    Ref<HolidayRoomHammerButton> hammer;
    CallbackList<Ref<HolidayRoomUpgradeObject>> OnHammerClick;

protected:
    void OnEnable() override;

private:
    void Tell() { OnHammerClick(this); }
    Ref<Image> look;
    HolidaysManager& holidays = Inject();
};

/// One of the looks to choose from.
class HolidayRoomUpgradePreview : public Component {
public:
    void Describe(Fields& f) override;
    void SetPreview(std::string variantId, std::string picture);
    void SetChosen(bool isChosen);
    const std::string& VariantId() const { return variantId; }
    CallbackList<std::string> OnChosen;

protected:
    void OnEnable() override;

private:
    void Tell() { OnChosen(variantId); }

    Ref<Button> toggle;
    Ref<Image> Icon;
    std::string variantId;
};

/// The looks of one thing. The hall shows the chosen one at once; it is bought when the player accepts it.
class HolidayRoomVariantsLayout : public Component {
public:
    void Describe(Fields& f) override;
    void ShowVariantsLayout(const HolidayRoomUpgrade& upgrade, Ref<HolidayRoomUpgradeObject> thing);
    Ref<Button> Close, Accept;
    const HolidayRoomUpgrade* Upgrade() const { return upgrade; }
    const std::string& Chosen() const { return chosen; }
    Ref<HolidayRoomUpgradeObject> Thing() const { return thing; }

private:
    void Choose(const std::string& variantId);

    Ref<Node> Layout;
    Ref<HolidayRoomUpgradePreview> sample;
    std::vector<Ref<HolidayRoomUpgradePreview>> previews;
    const HolidayRoomUpgrade* upgrade = nullptr;
    Ref<HolidayRoomUpgradeObject> thing;
    std::string chosen;
};

/// The hall of a holiday, which the player decorates with what levels have brought. Presents come for so many things done.
class HolidayRoomSceneManager : public CommonStarter {
public:
    void Describe(Fields& f) override;
    void Leave();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;

private:
    Task<> Stay();
    Task<> Teach();
    Task<> ShowProgress();
    Task<> GivePresents();
    void SetRoomState();
    void SetupProgress();
    void OnHammerClick(const Ref<HolidayRoomUpgradeObject>& thing);
    void OnAcceptClick();
    void OnCloseClick();
    void OnInfoButtonClick();
    void OpenMarket();
    void RefreshMarket();
    const HolidayRoomUpgrade* NextDialogue() const;
    Ref<HolidayRoomUpgradeObject> ThingOf(const HolidayRoomUpgrade& upgrade) const;

    Ref<Image> hall;
    Ref<Button> ExitButton, infoButton, marketButton;
    Ref<PrettyTimer> timer;
    Ref<ShowableTooltipWidget> notEnough;
    Ref<RewardedMilestonesProgressBarView> bar;
    Ref<HolidayRoomVariantsLayout> variantsLayout;
    std::vector<Ref<HolidayRoomUpgradeObject>> things;
    bool hasChanged = false, isLeaving = false;   // something was done, and its points are not shown yet

    HolidaysManager& holidays = Inject();
    BundleSceneManager& hotels = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

}
