#include "events/flower/FloretModel.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "events/schedule/EventNotificationScheduler.h"
#include "events/track/RedirectToPlayWindow.h"
#include "events/track/TrackEventActivities.h"
#include "events/track/TrackEventAnalytics.h"
#include "events/track/TrackEventExternalWidget.h"
#include "events/track/TrackWidget.h"
#include "messages/FloretData.h"
#include "messages/PlayerState.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

FloretModel::FloretModel(ApplicationConfig<FloretDataSet>& tracks)
    : TrackEvent("Floret", LiveopsConfig<FloretScheduleSet>(), tracks.DataSet()) {}

state::floret::FloretData& FloretModel::Saved() const { return stateProvider.State().floret.OrNew(); }

static const SettingsEntry<FloretDataSet> tracks("FloretSettings");
static const SettingsEntry<FloretScheduleSet> schedule("FloretScheduleSettings");

namespace {

struct FloretAnalyticsController : TrackEventAnalytics {
    explicit FloretAnalyticsController(FloretModel& event = Inject()) : TrackEventAnalytics(event) {}
};
struct FloretExternalWidget : TrackEventExternalWidget {
    explicit FloretExternalWidget(FloretModel& event = Inject()) : TrackEventExternalWidget(event, ExternalWidgetType::Floret) {}
};
struct FloretWidget : TrackWidget {
    explicit FloretWidget(FloretModel& event = Inject()) : TrackWidget(event) {}
};
struct FloretWinWindowWidget : TrackWinWidget {
    explicit FloretWinWindowWidget(FloretModel& event = Inject()) : TrackWinWidget(event) {}
};
struct FloretAnnounceWindow : TrackEventWindow {
    explicit FloretAnnounceWindow(FloretModel& event = Inject()) : TrackEventWindow(event) {}
};
struct FloretSoonEndWindow : TrackEventWindow {
    explicit FloretSoonEndWindow(FloretModel& event = Inject()) : TrackEventWindow(event) {}
};
struct FloretAnnounceWindowActivity : ActivityOf<FloretModel, AnnounceWindowActivity, FloretAnnounceWindow> {};
struct FloretSoonEndWindowActivity : ActivityOf<FloretModel, SoonEndWindowActivity, FloretSoonEndWindow> {};
struct FloretGiveRewardsActivity : ActivityOf<FloretModel, GiveTrackRewardsActivity> {};
/// Tells when the next flower comes.
struct FloretNotificationsScheduler : EventNotificationScheduler {
    explicit FloretNotificationsScheduler(FloretModel& event = Inject())
        : EventNotificationScheduler(event, {.startPushId = "FloretStart", .isOnlyNextStart = true}) {}
};
struct FloretResolver {
    FloretAnalyticsController& analytics = Inject();
};

const WindowClass<FloretAnnounceWindow> announceWindow(WindowType::FloretAnnounceWindow);
const WindowClass<FloretSoonEndWindow> soonEndWindow(WindowType::FloretSoonEndWindow);
const LobbyGenerator announce("FloretAnnounceWindowActivity", &LobbyGenerator::Service<FloretAnnounceWindowActivity>);
const LobbyGenerator soonEnd("FloretSoonEndWindowActivity", &LobbyGenerator::Service<FloretSoonEndWindowActivity>);
const LobbyGenerator giveRewards("FloretGiveRewardsActivity", &LobbyGenerator::Service<FloretGiveRewardsActivity>);

const Installer installer("FloretInstaller", [](Container& c) {
    c.Single<FloretModel>().As<IBundledFeatureModel>().As<ILiveFeature>().As<LiveEvent>();
    c.Single<FloretExternalWidget>().As<IExternalWidget>();
    c.Single<FloretAnalyticsController>();
    c.Single<FloretNotificationsScheduler>().As<IExternalNotificationScheduler>();
    c.Single<FloretAnnounceWindowActivity>();
    c.Single<FloretSoonEndWindowActivity>();
    c.Single<FloretGiveRewardsActivity>();
    c.Single<FloretResolver>();
    ComponentTypes::Add<FloretWidget, FloretWinWindowWidget>();
});

}

}
