/*
 * Lists the state of the running Fashion Weeks as rows of text, with buttons that change it. List
 * goes from the open hotels and their tasks to chests, factors, shop and what is owed, and leaves
 * the tasks to ListTask and the factors to ListFactors. Most buttons call the same models as the
 * game does, so rules and prices there apply here too; the shop button edits the saved state
 * itself.
 */
#include "core/debug/DebugPage.h"
#include "core/events/StateEvents.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "events/fashion/FashionFeverHotel.h"
#include "events/fashion/FashionFeverShop.h"
#include "events/fashion/FashionFeverShopWindow.h"
#include "events/fashion/FashionFeverTasksWindow.h"
#include "messages/FashionFeverProfileData.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// Hotels, tasks, chests, factors and the shop of the Fashion Weeks. Likes and their chests are on "Points of events", dates on "Live
/// events".
class FashionFeverDebugPage : public DebugPage {
    // The buttons' functions run after this has returned, so they copy hotel, slot and chest and
    // keep only the page itself by pointer.
    void List(DebugRows& rows) override {
        if (!event.IsRunning()) return void(rows.Text("The Fashion Weeks are not on"));
        rows.Text("{0} of {1} hotels are open", event.OpenHotelsCount(), event.HotelsCount())
            .Button("Tasks", [this] { Show<FashionFeverTasksWindow>(); })
            .Button("Shop", [this] { Show<FashionFeverShopWindow>(); })
            .Button("A new day", [this] { tasks.DebugNewDay(); });
        // Hotels count from 0 in the models and from 1 in the text. Those that are still closed
        // are left out.
        for (int hotel = 0; hotel < event.OpenHotelsCount(); ++hotel) {
            rows.Text("<b>Hotel {0}</b>{1}", hotel + 1, hotel == event.CurrentHotel() ? ", here" : "").Button("Go", [this, hotel] {
                way.Enter(hotel);
                CloseScreen();
            });
            for (int slot = 0; slot < tasks.SlotsCount(); ++slot) ListTask(rows, hotel, slot);
        }
        rows.Text("{0} tasks done today", chests.Score());
        for (int chest = 0; chest < int(chests.Marks().size()); ++chest) {
            // Whether it is reached is asked first, so "taken" and "waits" are told apart only for
            // reached chests.
            DebugRow& row = rows.Text("Chest at {0}: {1}", chests.Marks()[chest].target,
                                      !chests.IsReached(chest)   ? "not reached"
                                      : chests.IsReceived(chest) ? "taken"
                                                                 : "waits");
            if (chests.IsAvailableToReceive(chest)) row.Button("Take", [this, chest] { chests.Receive(chest); });
        }
        ListFactors(rows);
        // Forgets what was bought, so that limited goods count from zero again. The record is
        // changed directly, which is why the event has to be fired by hand. The countdown in the
        // row isn't touched here.
        rows.Text("New goods in {0}", shop.GetRemainingTime()).Button("Now", [this] {
            event.Saved().eventsModelData.OrNew().shop.OrNew().purchasesCount.clear();
            StateChangedEvent::Fire();
        });
        // Asked without isOver, thus for an event that still runs. The pay function is copied into
        // the button because the local result is gone when it is pressed.
        const std::optional<OwedReward> owed = tasks.FindOwed();
        if (owed) rows.Button("Pay what is owed", [pay = owed->pay] { pay(); });
    }

    // A due task can only be taken here, while any other can be counted up, even one that rests.
    // "Done" adds the whole target, not the missing part: at 3 of 10 it asks for 10 more.
    void ListTask(DebugRows& rows, int hotel, int slot) {
        const FashionTaskSlot now = tasks.At(hotel, slot);
        if (!now.task) return void(rows.Text("{0}: none", slot));
        DebugRow& row = rows.Text("{0}: {1} {2}/{3} (+{4}), x{5}{6}", slot, now.task->configId, now.count, now.task->triggerCountTarget,
                                  now.atStake, now.factor.Multiplier, now.rest > TimeSpan() ? ", rests" : "");
        if (now.isDue) row.Button("Take", [this, hotel, slot] { tasks.Take(hotel, slot); });
        else
            row.Button("+1", [this, hotel, slot] { tasks.DebugCount(hotel, slot, 1); })
                .Button("Done", [this, hotel, slot, all = now.task->triggerCountTarget] { tasks.DebugCount(hotel, slot, all); });
        if (tasks.CanExchange(hotel, slot)) row.Button("Exchange", [this, hotel, slot] { tasks.Exchange(hotel, slot); });
        // Depends on the rest alone and not on the price; the model answers false when the player
        // can't pay.
        if (now.rest > TimeSpan()) row.Button("Wake", [this, hotel, slot] { tasks.Wake(hotel, slot); });
    }

    // The free factor is a timed buff, added here for 3600 seconds. Coins belong to the hotel
    // where the player is, so their row is left out when CurrentHotel is negative.
    void ListFactors(DebugRows& rows) {
        constexpr BuffName free = BuffName::FashionFeverWechselMultFree;
        rows.Text("All tasks pay more: {0}", buffs.IsBuffActive(free) ? Format("for {0}", buffs.BuffTimer(free)) : "not now")
            .Button("An hour", [this] { buffs.AddBuff(free, 3600); })
            .Button("End", [this] { buffs.RemoveBuff(free); });
        rows.Button("Golden needle", [this] { tasks.factors.AddHardBuff(1); });
        if (event.CurrentHotel() < 0) return;
        rows.Text("{0} of {1} coins double a task", tasks.factors.Coins(), tasks.factors.CoinsToDouble()).Button("+500", [this] {
            wallet.Payroll({{ItemIds::ActualRegionCoinId, 500}}, {"dbg_add_coins"}, {.branch = FashionFeverModel::Name});
        });
    }

    template <class Window> void Show() {
        windows.ShowWindow<Window>("debug");
        CloseScreen();
    }

    FashionFeverModel& event = Inject();
    FashionFeverDailyQuestsModel& tasks = Inject();
    FashionFeverDailyQuestsMilestonesModel& chests = Inject();
    FashionFeverHotel& way = Inject();
    FashionFeverShopStateController& shop = Inject();
    BuffController& buffs = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

// Nothing calls the page by name: this object is built with the program's other globals and hands
// over its title and type.
const DebugPageEntry page("Fashion Weeks", TypeOf<FashionFeverDebugPage>());
}

}
