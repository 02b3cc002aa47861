#pragma once
#include "events/holidays/HolidaysManager.h"
#include "level/windows/DontGiveUpWindow.h"

namespace velmora {

class Image;
class PrettyTimer;
class SimpleRewardWidget;
class Text;

/// Tells that a holiday has begun, and leads to its hall.
class HolidaysEventStartWindow : public WindowController {
public:
    /// The player may want to go there at once.
    void Setup(const std::string& holidayId, TimeSpan left, std::shared_ptr<bool> wantsToTheHall);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;
    void OnDisable() override { talk.Stop(); }

private:
    void OnStartClick();

    Ref<Text> title, message;
    Ref<Image> picture;
    Ref<PrettyTimer> timer;
    Ref<Button> StartButton;
    std::string dialogue;
    std::shared_ptr<bool> answer;
    Task<> talk;
};

/// What the house gives for the toys that were left when a holiday ended.
class HolidayConsolationWindow : public WindowController {
public:
    void Setup(std::string endedHolidayId);
    void Describe(Fields& f) override;
    void BackgroundClicked() override { OnTakeButtonClick(); }
    std::function<void()> CreateCommand() override {
        return [this] { OnTakeButtonClick(); };
    }

protected:
    void OnEnable() override;

private:
    void OnTakeButtonClick();

    Ref<Text> SpeechLabel, toysLabel;
    Ref<Image> toy;
    Ref<SimpleRewardWidget> consolation;
    Ref<Button> TakeConsolationButton;
    std::string endedId;
    HolidaysManager& holidays = Inject();
};

/// What the guests have brought for the holiday's hall: who leaves the level leaves it there.
class HolidayCurrencyLoseConfirmWindow : public DontGiveUpWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    Ref<Image> currencyImage;
    Ref<Text> currencyAmountLabel, loseCurrencyLabel;
    HolidaysManager& holidays = Inject();
};

}
