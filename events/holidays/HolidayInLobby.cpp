/*
 * Brings the running holiday into the lobby: its decorations, the door to its hall, and the
 * windows that announce it, open its market or settle an ended one. HolidaysManager holds the
 * state that they all ask, and the lobby steps each decide in IsDue, or through the announcing
 * base class, whether they have something to show. Both the hall button and the start window lead
 * through GoToTheHall. Presents left over from past holidays are handed to OwedRewards, and a
 * debug page pays out currency for trying things.
 */
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/debug/DebugPage.h"
#include "core/events/FeatureEvents.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "events/holidays/HolidayWindows.h"
#include "messages/HolidayState.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/schedule/LiveEventActivities.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "shop/OffersController.h"
#include "shop/book/MultiOfferWindow.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

namespace {

/// Shows its nodes while a holiday runs, with what that one has for them: `pictures/holidays/xmas-garland` for the node "garland".
class IsHolidayTimeChecker : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(views)); }

protected:
    void OnEnable() override {
        Listen<Holiday_StateChanged, &IsHolidayTimeChecker::Check>();
        // The event tells only of changes, so the state at the moment of enabling has to be asked
        // for.
        Check();
    }

private:
    void Check() {
        // The name of the holiday is read below without a null test. This relies on
        // IsStartWindowShown being true only while there is a current holiday.
        const bool isHoliday = holidays.IsStartWindowShown();
        for (const Ref<Node>& view : views) {
            if (isHoliday) view->box.sprite = Format("pictures/holidays/{0}-{1}", holidays.CurrentHoliday()->HolidayId, view->name);
            view->SetActive(isHoliday);
        }
    }
    std::vector<Ref<Node>> views;
    HolidaysManager& holidays = Inject();
};
const bool isHolidayTimeCheckerKnown = (ComponentTypes::Add<IsHolidayTimeChecker>(), true);

// Does nothing when no holiday runs, so callers need not check first; the holiday may have ended
// while a window was open.
Task<> GoToTheHall() {
    HolidaysManager& holidays = Inject();
    ISceneLoader& scenes = Inject();
    if (const Holiday* holiday = holidays.CurrentHoliday()) co_await scenes.LoadScene(holiday->SceneName);
}

/// Leads into the hall. Its mark says that something can be done there.
class HolidayHallButton : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(timer));
    }

private:
    void OnEnable() override {
        // Without a holiday the door keeps the picture it has.
        if (const Holiday* holiday = holidays.CurrentHoliday()) node->box.sprite = "pictures/doors/" + holiday->HolidayId;
        LobbyButton::OnEnable();
    }
    Task<> Answer() override { return GoToTheHall(); }
    // Asking for the mark also sets the timer, so the remaining time is brought up to date
    // whenever the mark is asked for.
    bool HasPresent() override {
        timer->Set(holidays.EventEndTimeSpan());
        return holidays.HasAffordableUpgrade();
    }
    std::string Door() const override { return "holiday"; }

    Ref<PrettyTimer> timer;
    HolidaysManager& holidays = Inject();
};

// The button counts as active only once the start window has been shown, not as soon as the
// holiday begins.
struct HolidayHallPlace : LiveEventWidgetPreloader<HolidaysManager, HolidayHallButton> {
    bool IsFeatureActive() const override { return event.IsStartWindowShown(); }
};

/// Each holiday's hall has a name and a picture of its own.
class HolidayHallItem : public AlwaysDisplayItem {
    // The holiday's id serves as the door, and it is empty while none runs.
    std::string Door() const override { return holidays.CurrentHoliday() ? holidays.CurrentHoliday()->HolidayId : ""; }
    HolidaysManager& holidays = Inject();
};

class ShowHolidayStartActivityGenerator : public AnnounceWindowActivity {
    LiveEvent& Event() const override { return *holidays; }
    Task<> ShowWindow() override {
        // Shared with the window, so the answer can still be read here after the window has gone.
        // It starts as false: a window closed without a choice leads nowhere.
        const auto wantsToTheHall = std::make_shared<bool>();
        co_await windows.ShowWindowCoroutine<HolidaysEventStartWindow>("lobby", holidays->CurrentHoliday()->HolidayId,
                                                                       holidays->EventEndTimeSpan(), wantsToTheHall);
        if (*wantsToTheHall) co_await GoToTheHall();
    }
    Lazy<HolidaysManager> holidays = Inject();
};

/// What is owed for the toys of an ended holiday, one holiday after another.
class ShowHolidayEndActivityGenerator : public LiveEventActivity {
    LiveEvent& Event() const override { return *holidays; }
    bool IsDue() const override { return holidays->FindConsolation(); }
    // Looks the consolation up again and reads it at once, so Show may run only while IsDue would
    // still be true.
    Task<> Show() override { return windows.ShowWindowCoroutine<HolidayConsolationWindow>("lobby", holidays->FindConsolation()->id); }
    Lazy<HolidaysManager> holidays = Inject();
};

/// Opens the market once in each holiday.
class ShowHollidayOfferActivity : public LiveEventActivity {
    LiveEvent& Event() const override { return *holidays; }
    bool IsDue() const override {
        // The order matters: the open market is checked before the holiday's state is
        // dereferenced, and the list of goods, which has to be built, comes last.
        return IBankUIProvider::IsStoreReady() && holidays->IsMarketOpen() && !holidays->CurrentHolidayState()->offersShown &&
               !Goods().empty();
    }
    Task<> Show() override {
        // Marked before the window opens. If the game is closed while the window is up, it does
        // not open by itself again in this holiday.
        holidays->CurrentHolidayState()->offersShown = true;
        StateChangedEvent::Fire();
        co_await windows.ShowWindowCoroutine<MultiOfferWindow>("lobby", Goods(), std::string("auto_show"));
    }
    // Strips the running offers down to the pointers that the window takes. IsDue and Show each
    // build the list anew, so the window gets what is running at that moment.
    std::vector<OfferPtr> Goods() const {
        std::vector<OfferPtr> running;
        for (const RunningOffer& each : offers.Running(OfferType::HolidayOffer)) running.push_back(each.offer);
        return running;
    }
    Lazy<HolidaysManager> holidays = Inject();
    OffersController& offers = Inject();
};

/// Presents that were reached in the hall of an ended holiday, and not taken.
std::optional<OwedReward> OwedPresents() {
    // Answers with one present at a time, from the first past holiday that has any; 0 points from
    // FindPresent means that nothing is left there. The callback keeps the holiday's id and the
    // points, not the pointer to the state, because it is called later.
    HolidaysManager& holidays = Inject();
    for (HolidayState* state : holidays.GetUsersPastHolidays())
        if (const int points = holidays.FindPresent(*state))
            return OwedReward{
                RewardDisplayingModel{.CashData = *holidays.PresentFor(*state, points), .AnalyticsSource = "holiday_milestone_present"},
                [&holidays, id = state->id, points] { holidays.TakeUpgradeRoomReward(id, points); }};
    return {};
}
const OwedRewards owed("Holiday", &OwedPresents);

struct HolidayReminder : EventNotificationScheduler {
    explicit HolidayReminder(HolidaysManager& event = Inject())
        : EventNotificationScheduler(event, {.startPushId = "HolidayStart", .endPushId = "HolidayEnd", .beforeEndOffsetInHours = 24}) {}
};

class HolidaysDebugController : public DebugPage {
    void List(DebugRows& rows) override {
        const Holiday* holiday = holidays.CurrentHoliday();
        DebugRow& now = rows.Text("{0}", holiday ? holidays.EventId() : "No holiday runs: see \"Live events\"");
        if (!holiday) return;
        // The name is copied into the button's action, which outlives both the loop and this call.
        // Each button pays 50 of its currency through the wallet.
        for (const HolidayCurrencyData& each : holiday->currenciesList)
            now.Button("50 " + each.Name, [this, name = each.Name] { wallet.Payroll({{name, 50}}, {"debug"}); });
        rows.Button("Into the hall", [] { return GoToTheHall(); });
    }
    HolidaysManager& holidays = Inject();
    WalletController& wallet = Inject();
};
const DebugPageEntry holidaysPage("Holidays", TypeOf<HolidaysDebugController>());

// Three separate steps: the announcement, the consolation for an ended holiday, and the market.
const LobbySteps<ShowHolidayStartActivityGenerator> start;
const LobbySteps<ShowHolidayEndActivityGenerator> end;
const LobbySteps<ShowHollidayOfferActivity> market;

const Installer showHolidayStartActivityGeneratorInstaller("ShowHolidayStartActivityGenerator", [](Container& c) {
    c.Single<HolidayReminder>().As<IExternalNotificationScheduler>();
});
}

template struct Components<HolidayHallButton, HolidayHallPlace, HolidayHallItem>;

}
