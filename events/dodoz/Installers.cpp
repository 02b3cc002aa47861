/*
 * Connects the event with the rest of the game and registers all of it in the container. The
 * biscuits are a wallet item that lives in the event's saved state; a change to them is saved
 * first and then announced by DodozCurrencyChange. That message feeds a counting for conditions
 * and makes the notifications be planned anew. The other classes read the controller: for a second
 * feature name, for level statistics and for the testers' page.
 */
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/debug/DebugPage.h"
#include "engine/object/Container.h"
#include "events/dodoz/DodozController.h"
#include "events/dodoz/DodozReports.h"
#include "events/dodoz/DodozSkinInfo.h"
#include "level/session/LevelStats.h"
#include "messages/DodozState.h"
#include "messages/PlayerState.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "state/conditions/Counting.h"
#include "state/wallet/OneItemWallet.h"

namespace velmora {

namespace {

/// The biscuits.
class DodozYummies : public OneItemWallet {
public:
    DodozYummies() : OneItemWallet(std::string(DodozController::Yummies)) {}
    // Reading creates nothing in the save: without a state or a current event there are 0.
    int Count() const override {
        const Shared<DodozState>& saved = state.State().dodoz;
        return saved && saved->currentInfo ? saved->currentInfo->currency : 0;
    }

private:
    void Save(int count) override {
        // Written before the message goes out, because its hearers read the count from the state
        // and not only from the message.
        state.State().dodoz.OrNew().currentInfo.OrNew().currency = count;
        EventManager::Fire(DodozCurrencyChange{count});
    }
    IStateProvider& state = Inject();
};

// What the staff remarks on

const Counting map("DodozMapForgotten", [](const DodozDontOpenMapYet&) { return 1; });
const Counting grandPrize("DodozGrandPrizeNext", [](const DodozLastNodeReady&) { return 1; });
/// For the first bowls. Who spends them all is reminded anew when there are some again.
struct HadEnough {
    // The filter isn't needed; each counting begins with too few biscuits.
    explicit HadEnough(const CountingFilter&) {}
    bool hadEnough = false;
};
// Counts 1 when the number rises to 6 or more from below. For 5, 7, 9, 2, 6 it gives 0, 1, 0, 0,
// 1. The exchange has to stand first in the condition: behind the comparison it would be skipped
// at 2, and the second rise would go unnoticed.
const Counting biscuits("DodozBiscuitsEnough", [](const DodozCurrencyChange& now, HadEnough& before) {
    return !std::exchange(before.hadEnough, now.Currency >= 6) && now.Currency >= 6 ? 1 : 0;
});

/// The same event in another skin, as conditions call it.
class JoeEvent : public Object, public ILiveFeature {
public:
    JoeEvent() { Listen<&JoeEvent::Tell>(dodoz.OnActiveChanged); }
    std::string_view FeatureName() const override { return "Joe"; }
    // Both are needed, as the same controller also runs the event in its other skins.
    bool IsFeatureActive() const override { return dodoz.IsRunning() && dodoz.SkinId() == DodozController::JoeSkin; }

private:
    void Tell() { OnActiveChanged(); }
    DodozController& dodoz = Inject();
};

// The desktop

/// Says that Otto is awake, when he has gone to bed, and in between each evening that he can be led on.
class DodozNotifications : public EventNotificationScheduler {
public:
    // Biscuits are listened to as well as the map, since either decides whether a bowl can be
    // bought, and with it which notifications are due.
    explicit DodozNotifications(DodozController& dodoz = Inject()) : EventNotificationScheduler(dodoz, {}), dodoz(dodoz) {
        Listen<&DodozNotifications::OnMapChanged>(dodoz.OnMapChanged);
        Listen<DodozCurrencyChange, &DodozNotifications::OnMapChanged>();
    }

private:
    void AddCustomNotifications(const LiveopsConfigData& occurrence, std::vector<NotificationTimeData>& out) override {
        const DataFile<DodozSkinInfo> skin = occurrence.skinId;
        // An occurrence whose skin has no data file gets no notifications.
        if (!skin) return;
        const DateTime start = occurrence.StartDateTimeUtc(), end = occurrence.EndDateTimeUtc();
        AddNotification(skin->StartPush, GetNotSilentTime(start), out);
        // The start is announced for every occurrence that comes in here. What follows depends on
        // the player's progress, which exists only for the one that is running.
        if (!dodoz.IsRunning() || dodoz.EventId() != occurrence.id) return;
        if (dodoz.Current().currency > 0) AddNotification(skin->LosePush, GetNotSilentTime(end), out);
        if (!dodoz.Map().IsPathCompleted()) AddNotification(skin->NotEndPush, GetNotSilentTime(end - TimeSpan::FromDays(1)), out);
        if (!dodoz.IsCanPurchaseAny()) return;
        // From the second day up to the day before the last push. With a start on the 1st and an
        // end on the 8th at the same hour, these are the 2nd to the 6th; the 7th belongs to
        // NotEndPush.
        for (DateTime day = start + TimeSpan::FromDays(1); day < end - TimeSpan::FromDays(1); day += TimeSpan::FromDays(1))
            AddNotification(skin->EverydayPush, GetNotSilentTime(day), out);
    }
    void OnMapChanged() { OnNeedUpdate(); }
    DodozController& dodoz;
};

/// Statistics compare how levels go with what is at stake.
struct DodozAtStake : Object, ILevelScore {
    // Not the saved multiplier, which is already back at 1 when a level has begun.
    void UpdateLevelStart(EventParameters& parameters) const override { parameters["dodoz_multiplier"] = dodoz.ActualMultiplier(); }
    DodozController& dodoz = Inject();
};

// For testers

class DebugDodozPanel : public DebugPage {
    struct Numbers {
        int Multiplier = 0, Currency = 0;
        void Describe(Fields& f) { f(FIELDS(Multiplier, Currency)); }
    };
    void List(DebugRows& rows) override {
        const DodozMap map = dodoz.Map();
        rows.Text("{0}: {1} of {2} bowls", dodoz.IsRunning() ? dodoz.EventId() : "Otto sleeps: see \"Live events\"",
                  std::ranges::count_if(map, &DodozNode::isPurchased), map.size())
            .Button("Begin anew", [this] { dodoz.ClearSavedEventsData(); })
            .Button("End", [this] { dodoz.Scheduler().DebugTimeOverEvent(); });
        rows.Text("The way")
            .Button("To the last bowl", [this] { dodoz.ForcedMoveToLast(); })
            .Button("Fill all", [this] { dodoz.ForcedComplete(); })
            .Button("Forget lessons", [this] { dodoz.ResetTutorTime(); });
        Numbers now{dodoz.Current().multiplier, yummies.Count()};
        // Goes on only when a tester has changed a number.
        if (!rows.Record(now)) return;
        dodoz.ForcedSetMult(now.Multiplier);
        // The wallet takes a difference: from 10 to 25 it is given 15, from 10 to 4 it is given
        // -6.
        yummies.Add(now.Currency - yummies.Count(), {"debug", "debug"});
    }
    DodozController& dodoz = Inject();
    DodozYummies& yummies = Inject();
};
const DebugPageEntry dodozPage("Dodoz", TypeOf<DebugDodozPanel>());

// The types bound with As are found by their interface, so the code that collects level scores,
// features or schedulers needs no knowledge of this event.
const Installer dodozInstaller("DodozInstaller", [](Container& c) {
    BindLiveEvent<DodozController>(c);
    c.Single<DodozAnalyticsController>();
    c.Single<DodozAtStake>().As<ILevelScore>();
    c.Single<DodozYummies>();
    c.Single<JoeEvent>().As<ILiveFeature>();
    c.Single<DodozNotifications>().As<IExternalNotificationScheduler>();
    // Biscuits are paid by their item id and not through this class, so the wallet is made at the
    // start instead of waiting until somebody asks for its type.
    AtStart<DodozYummies>(c);
});
}

}
