/*
 * Shows the holiday currency earned in a level and teaches the player about it once. The counter
 * in the level and the widgets in the end windows read the same map in HolidaysManager, and take
 * its first entry as the currency and amount to show. The tutorial waits for a guest who orders a
 * toy, points at the bubble, and stores a key so that it does not come back. The installer offers
 * the widgets and the tutorial under their interfaces.
 */
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/holidays/HolidayToy.h"
#include "events/holidays/HolidaysManager.h"
#include "level/people/Guest.h"
#include "level/tutorial/LevelTutorialController.h"
#include "messages/CommonKeysData.h"
#include "messages/PlayerState.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorScreen.h"
#include "ui/external/LevelWidget.h"
#include "ui/widgets/ItemPicture.h"

namespace velmora {

namespace {

/// The toys that the level has brought so far. It comes with the first.
class HolidaysCurrencyGainingController : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(Icon, count)); }

protected:
    void OnEnable() override {
        Listen<HolidayCurrency_Earned, &HolidaysCurrencyGainingController::Show>();
        Listen<Level_Prepare, &HolidaysCurrencyGainingController::Hide>();
        // Nothing is shown on entry either; the first earned toy brings the icon up through Show.
        Hide();
    }

private:
    void Hide() { Icon->SetActive(false); }
    void Show() {
        // Reads the first entry without asking whether there is one, so HolidayCurrency_Earned
        // must be fired after the amount is in the map.
        const auto& earned = *holidays.EarnedHolidayCurrencyOnLevel.begin();
        Icon->SetSprite(ItemPicture(earned.key));
        count->SetText(Format("{0}", earned.value));
        Icon->SetActive(true);
        Tween::Punch(Icon->node, 0.3f, 0.5f).Play();
    }

    Ref<Image> Icon;
    Ref<Text> count;
    HolidaysManager& holidays = Inject();
};

/// What a level has brought, or what its loss has cost.
class HolidayWinWindowWidget : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(icon, Counter)); }

protected:
    void OnEnable() override {
        // With nothing earned there is no first entry to read, so icon and text stay as they are.
        if (holidays.EarnedHolidayCurrencyOnLevel.IsEmpty()) return;
        const auto& earned = *holidays.EarnedHolidayCurrencyOnLevel.begin();
        icon->SetSprite(ItemPicture(earned.key));
        Counter->SetText(Format("{0}", earned.value));
    }

private:
    Ref<Image> icon;
    Ref<Text> Counter;
    HolidaysManager& holidays = Inject();
};

// The number that the widgets below are registered with. It is the amount of the first currency,
// or 0 when the level brought none; further currencies in the map would not be added.
int EarnedInLevel() {
    HolidaysManager& holidays = Inject();
    return holidays.EarnedHolidayCurrencyOnLevel.IsEmpty() ? 0 : (*holidays.EarnedHolidayCurrencyOnLevel.begin()).value;
}

struct HolidayExternalWidget : LevelWidget {
    HolidayExternalWidget() : LevelWidget("Holiday", {{WidgetPlace::WinWindow, "HolidayWinWidget", &EarnedInLevel}}) {}
};

/// It hides what the tournament has lost.
struct LastLevelHolidayScoreController : LevelWidget {
    LastLevelHolidayScoreController()
        : LevelWidget("LastLevelHoliday", {{WidgetPlace::SecondChanceWindow, "HolidayLoseWidget", &EarnedInLevel},
                                           {WidgetPlace::LevelExitWindow, "HolidayLoseWidget", &EarnedInLevel},
                                           {WidgetPlace::RetryLevelWindow, "HolidayLoseWidget", &EarnedInLevel},
                                           {WidgetPlace::SuperHardLevelDeclineWindow, "HolidayLoseWidget", &EarnedInLevel}}) {}
};

/// Points at the first toy that somebody brings.
class FirstHolidayCurrencyTutor : public Object, public ILevelTutorial {
public:
    static constexpr const char* Id = "first_holiday_currency";

    bool IsAvailable() override {
        // A null pointer means that the key was never stored. A key stored as false counts as not
        // shown too.
        const bool* isShown = state.State().commonKeys.OrNew().keys.Find(Id);
        return holidays->IsStartWindowShown() && !(isShown && *isShown);
    }
    bool InProgress() const override { return isSpeaking; }
    Task<> Play() override {
        Ref<Node> bubble;
        // The assignment inside the condition keeps the very bubble that ended the wait. The tutor
        // screen must exist and be free, and no screen lock may be held, or the lesson would start
        // on top of something else.
        co_await Until([&] { return (bubble = FindToy()) && screen && !screen->IsShown() && !ScreenLock::IsAny(); });
        // The wait may outlast the holiday. Leaving here stores nothing, so the lesson is still to
        // come.
        if (!holidays->CurrentHoliday()) co_return;
        isSpeaking = true;
        // Clears the flag on every way out, also when the step below is broken off; otherwise
        // InProgress would go on answering true.
        AtEnd silent([this] { isSpeaking = false; });
        Lesson lesson{Id};
        if (!co_await lesson.Step({.says = holidays->CurrentHoliday()->HolidayId + "/Tutor2/Text_1",
                                   .at = {{bubble, {1.1f, 1.1f}}},
                                   .tap = LessonTap::Anywhere}))
            co_return;
        // Stored only after the step was completed. A lesson broken off earlier leaves the key
        // alone, and IsAvailable can offer it again.
        state.State().commonKeys.OrNew().keys.Set(Id, true);
        StateChangedEvent::Fire();
        lesson.End();
    }

private:
    // The first enabled guest with a toy in the bubble wins. An empty Ref means that there is none
    // yet, which keeps Play waiting.
    static Ref<Node> FindToy() {
        for (const Guest* guest : Guest::EnabledGuests())
            if (const Ref<Node> bubble = guest->OrderBubble(); bubble && HolidayToy::Find(*bubble)) return bubble;
        return {};
    }

    Lazy<HolidaysManager> holidays = Inject();
    IStateProvider& state = Inject();
    SceneSingleton<TutorScreen> screen;
    bool isSpeaking = false;
};

// The comma expression yields true, so that the registration can run as the initializer of a
// constant.
const bool holidayInLevelAreKnown = (ComponentTypes::Add<HolidaysCurrencyGainingController, HolidayWinWindowWidget>(), true);
const Installer holidayInLevelInstaller("HolidayInLevel", [](Container& c) {
    c.Single<HolidayExternalWidget>().As<IExternalWidget>();
    c.Single<LastLevelHolidayScoreController>().As<IExternalWidget>();
    c.Single<FirstHolidayCurrencyTutor>().As<ILevelTutorial>();
});
}

}
