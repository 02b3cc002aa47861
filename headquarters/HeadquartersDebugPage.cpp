/*
 * Shows a tester the state of the house, its currencies, presents, floors and things, with buttons
 * that change them. Steps forward are paid out through the wallet like a reward. Steps back edit
 * the save directly and then call Changed. Some buttons keep references into house.data, so its
 * lists must stay in place for as long as the rows can be pressed.
 */
#include "core/debug/DebugPage.h"
#include "headquarters/Headquarters.h"
#include "messages/HeadquartersData.h"
#include "messages/HeadquartersDecorData.h"
#include "messages/HeadquartersLocationData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

namespace {

/// Takes a tester through weeks of furnishing, and back again.
class HeadquartersDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("The house is {0}", house.IsActive() ? "open" : house.IsPreviewActive() ? "announced" : "closed");
        for (const std::string_view item : {ItemIds::HeadquartersCoin, ItemIds::HeadquartersPrestigePoint})
            rows.Text("{0}: {1}", item, wallet.GetItemCount(item))
                .Button("-10",
                        [this, item] {
                            // Takes no more than there is: 10 of 25, but 7 of 7.
                            wallet.Debit({{item, std::min(10, wallet.GetItemCount(item))}}, {"debug"});
                        })
                .Button("+10", [this, item] { Give(item, 10); })
                .Button("+1000", [this, item] { Give(item, 1000); });
        ListPresents(rows);
        const FloorData* last = house.LastAvailableFloor();
        for (const FloorData& floor : house.data.floors) {
            // Only the last open floor can get a Close button, so floors are closed one by one
            // from that end.
            if (!house.IsOpen(floor.id)) rows.Button("Open " + floor.id, [this, id = floor.id] { Give(id, 1); });
            else if (&floor == last && MayClose(floor)) rows.Button("Close " + floor.id, [this, &floor] { Close(floor); });
        }
        for (const DecorData& decor : house.data.decors) {
            const DecorStateData& now = house.Now(decor);
            DebugRow& row = rows.Text("{0}, {1} {2}", now.id, house.GeneratorState(decor), Describe(house.CurrentReward(decor)));
            for (const DecorStateData& look : decor.states)
                if (look.index != now.index) row.Button(std::to_string(look.index), [this, &decor, &look] { SetLook(decor, look); });
            if (house.GeneratorState(decor) == DecorGeneratorStateType::InProgress)
                row.Button("Finish", [this, &decor] { house.ForceComplete(decor); });
        }
    }

    void ListPresents(DebugRows& rows) {
        const PrestigeProgress& prestige = house.prestige;
        rows.Text("Compliments above {0}: {1} of {2}", prestige.FloorId().empty() ? "no floor" : prestige.FloorId(), prestige.Score(),
                  prestige.MaxProgress());
        for (std::size_t mark = 0; mark < prestige.Marks().size(); ++mark)
            rows.Text("{0} at {1}: {2}", prestige.IsReceived(int(mark)) ? "✅" : "▫️", prestige.Marks()[mark].target,
                      Describe(prestige.Marks()[mark].reward));
    }
    static std::string Describe(const CashData& reward) {
        std::string all;
        // Two items read "a x5, b x1"; an empty reward gives an empty string.
        for (const auto& [id, amount] : reward.Items()) all += Format("{0}{1} x{2}", all.empty() ? "" : ", ", id, amount);
        return all;
    }

    void Give(std::string_view item, int amount) { wallet.Payroll({{item, amount}}, {"debug"}); }

    /// The game itself never goes back, so this changes the save.
    void SetLook(const DecorData& decor, const DecorStateData& look) {
        // A later look is paid out, and ActingItems hands it to the house. The save is written by
        // hand only for going back.
        if (look.index > house.Now(decor).index) return Give(look.id, 1);
        HeadquartersDecorData& saved = house.Saved().decorData.OrNew();
        saved.states[decor.id] = look.id;
        // The start of the old look's production must not be measured against the duration of the
        // new one. Without an entry, a generator counts as waiting for its launch.
        saved.generatorLaunchTimes.Remove(decor.id);
        house.Changed();
    }
    // Closing means removing the entry from the save, so a floor that is open without one gets no
    // button.
    bool MayClose(const FloorData& floor) const { return house.Saved().locationData.OrNew().availableFloors.Contains(floor.id); }
    /// The way to it begins anew, or its door would open at once.
    void Close(const FloorData& floor) {
        // The first floor has no way leading to it. For the others the neighbour is found by
        // pointer, which works only while floor is an element of house.data.floors and not a copy.
        if (&floor != &house.data.floors.front()) {
            const FloorData& below = *(&floor - 1);
            // Points go back to where the way to this floor began: if that is 100 and the player
            // has 180, then 80 are taken. With 100 or fewer none are.
            const int start = house.data.FindMilestones(below.id)->front().previousTargetPoints;
            const int more = wallet.GetItemCount(ItemIds::HeadquartersPrestigePoint) - start;
            if (more > 0) wallet.Debit({{ItemIds::HeadquartersPrestigePoint, more}}, {"debug"});
        }
        HeadquartersLocationData& open = house.Saved().locationData.OrNew();
        open.availableFloors.Remove(floor.id);
        // Rooms have entries of their own in the save and would stay open without their floor.
        for (const RoomData& room : floor.rooms) open.availableRooms.Remove(room.id);
        house.Changed();
    }

    Headquarters& house = Inject();
    WalletController& wallet = Inject();
};

const DebugPageEntry headquartersPage("The house", TypeOf<HeadquartersDebugPage>());

}

}
