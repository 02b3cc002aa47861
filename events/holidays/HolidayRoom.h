#pragma once
#include "events/holidays/HolidaysManager.h"
#include "events/room/EventRoom.h"
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

class Button;
class GivingOutAwardsController;
class Image;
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
    void ShowLack();
    HolidaysManager& holidays = Inject();
};

/// The things in the hall, as the running holiday has them.
class HolidayHall : public Object, public FurnishedPlace {
public:
    HolidayHall();
    std::vector<PlacedThing> Things() const override;
    std::string Picture(const std::string& thing, const std::string& look) const override;
    bool Buy(const std::string& thing, const std::string& look) override;

private:
    void Tell() { OnChanged(); }
    HolidaysManager& holidays = Inject();
};

/// The hall of a holiday, which the player decorates with what levels have brought. Presents come for so many things done.
class HolidayRoomSceneManager : public EventRoom {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    FurnishedPlace& Place() override { return place; }
    bool IsOpen() const override { return holidays.CurrentHolidayState(); }
    TimeSpan Left() const override { return holidays.EventEndTimeSpan(); }
    void Prepare() override;
    Task<bool> PlayNext() override;
    Task<> Teach();
    Task<> ShowProgress();
    Task<> GivePresents();
    void SetupProgress();
    void OnBought() { hasProgress = true; }
    void OnCannotPay(const std::string& thing);
    void OnInfoButtonClick();
    void OpenMarket();
    void RefreshMarket();
    const HolidayRoomUpgrade* NextDialogue() const;

    Ref<Image> hall, future;
    Ref<Node> FutureCard;
    Ref<Button> infoButton, marketButton;
    Ref<ShowableTooltipWidget> notEnough;
    Ref<RewardedMilestonesProgressBarView> bar;
    bool hasProgress = false;   // something was done, and its points are not shown yet
    bool isTaught = false;      // or was tried, in this visit

    HolidayHall& place = Inject();
    HolidaysManager& holidays = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

}
