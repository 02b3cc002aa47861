/*
 * Builds a debug page on which a tester can change the card album by hand. List writes the rows
 * from top to bottom and leaves the tin to ListTin and each page of the album to ListPage. What
 * the rows show is read from the shared CardCollectionsModel while they are built. Abstract cards
 * are paid through the wallet like a reward, while exact counts are set on the model. Where saved
 * fields are written directly, StateChangedEvent is fired afterwards.
 */
#include "core/debug/DebugPage.h"
#include "core/events/StateEvents.h"
#include "events/cards/CardCollectionsWindow.h"
#include "messages/CardCollectionsData.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

// The answer for a total that replaces the old one, so zero is allowed and a negative number
// throws in Check.
struct Copies {
    int count = 0;
    void Describe(Fields& f) { f(FIELDS(count)); }
    void Check() const {
        if (count < 0) throw std::runtime_error("nobody has less than no picture");
    }
};

struct OnePicture {
    int count = 1;
    void Describe(Fields& f) { f(FIELDS(count)); }
};

class DebugCardCollectionsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Switch("The player has an album", album.IsOn(), [this](bool on) { album.SetOn(on); });
        // Without an album the switch is the whole page; the rows below may rely on it being on.
        if (!album.IsOn()) return;
        if (!album.IsFeatureEnabled()) rows.Text("It waits for the rest of the game, or this device is too weak for it");
        rows.Button("Open it", [this] {
            CloseScreen();
            windows.ShowWindow<CardCollectionsWindow>("debug");
        });
        rows.Button("Forget what was shown and taught", [this] { Forget(); });
        for (const AbstractCardConfig& card : album.Data().abstractCards)
            rows.Ask<OnePicture>(card.name, [this, name = card.name](const OnePicture& asked) {
                // The callback has its own copy of the name, because the loop has long moved on
                // when the answer comes.
                const CashData reward{{name, asked.count}};
                wallet.Payroll(reward, {"debug", "debug_add_abstract_card"});
            });
        ListTin(rows);
        for (const CardCollectionConfig& page : album.Data().collections) ListPage(rows, page);
    }
    void ListTin(DebugRows& rows) {
        rows.Ask<Copies>(
            Format("In the tin, of {0}", album.MoneyboxSize()),
            [this](const Copies& asked) { album.SetCount(std::string(ItemIds::CollectionsMoneyboxItem), asked.count); },
            Copies{album.MoneyboxItemsCount()});
        if (album.MoneyboxRewardDefaultAvailable()) rows.Button("Swap", [this] { album.ReceiveMoneyboxRewardDefault(); });
        if (album.MoneyboxRewardPaidAvailable()) rows.Button("Swap big", [this] { album.ReceiveMoneyboxRewardPaid(); });
    }
    void ListPage(DebugRows& rows, const CardCollectionConfig& page) {
        CardCollection filled(page);
        DebugRow& row =
            rows.Text("{0}: {1} of {2}{3}", page.Name(), filled.Score(), page.cardPacks.size(), filled.IsReceived() ? ", paid" : "");
        // Builds a new CardCollection, since filled is gone once this method returns. The page is
        // held by reference and must outlive the row.
        if (filled.HasAvailableRewards()) row.Button("Take", [&page] { CardCollection(page).Receive(0); });
        for (const CardPackConfig& pack : page.cardPacks) {
            rows.Ask<Copies>(
                Format("{0}, of {1}", pack.Name(), pack.cardsCount),
                [this, card = pack.Name()](const Copies& asked) { album.SetCount(card, asked.count); },
                Copies{album.CurrentCardsCount(pack)});
            rows.Switch(Format("{0} is stuck in", pack.Name()), album.FirstRewardReceived(pack), [this, card = pack.Name()](bool on) {
                CardPackProgressData& place = album.Saved().cardPacksData.OrNew(card);
                place.rewardReceived = on;
                // The switch turns into a number here: on stores 1 and off stores 0, so a place
                // filled three times goes to 0 and then to 1.
                place.receivedRewardsCount = on;
                StateChangedEvent::Fire();
            });
            if (album.RewardAvailable(pack)) rows.Button("Stick in", [this, &pack] { album.ReceiveCardsReward(pack); });
        }
    }
    // Clears the flags for what was presented; cards, places and the tin keep their contents.
    void Forget() {
        CardCollectionsData& saved = album.Saved();
        saved.featurePresented = saved.cardRewardPresented = saved.cardRewardNotFullPresented = false;
        saved.fashionFeverRewardPresented = saved.fashionFeverRewardNotFullPresented = saved.featureDisablePresented = false;
        StateChangedEvent::Fire();
    }

    CardCollectionsModel& album = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

const DebugPageEntry cardsPage("Album", TypeOf<DebugCardCollectionsPanel>());
}

}
