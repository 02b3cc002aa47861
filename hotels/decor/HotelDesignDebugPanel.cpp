/*
 * A debug page that lists the brushes of every hotel in the data and the rooms of the current one,
 * with buttons to change both. Brushes go through the wallet as a real payment would, while rooms
 * are set directly through HotelDesign.
 */
#include "core/debug/DebugPage.h"
#include "hotels/decor/HotelDesign.h"
#include "hotels/decor/HotelDesignItems.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// The brushes of each hotel, and the rooms of this one.
class HotelDesignResourcePanel : public DebugPage {
    void List(DebugRows& rows) override {
        for (const HotelDesignInfo& hotel : design.Hotels()) {
            DebugRow& row = rows.Text("{0}: {1} brushes", hotel.hotelId, design.Brushes(hotel.hotelId));
            // The count is read when the button is pressed, so it empties what is there then and
            // not what was listed.
            row.Button("0", [this, id = hotel.hotelId] { Change(id, -design.Brushes(id)); });
            for (int amount : {-100, -10, -1, 1, 10, 100})
                row.Button(Format(amount > 0 ? "+{0}" : "{0}", amount), [this, id = hotel.hotelId, amount] { Change(id, amount); });
        }
        const HotelDesignInfo* here = design.Here();
        if (!here) return void(rows.Text("Nothing can be made new here"));
        for (const InteriorData& room : here->interiors) {
            const InteriorStateData& shown = design.Shown(*here, room);
            rows.Text("{0}: {1}", room.id, shown.id).Button("Previous", [this, &room] { Step(room, -1); }).Button("Next", [this, &room] {
                Step(room, 1);
            });
        }
    }
    void Change(const std::string& hotel, int amount) {
        // The amount is given without its sign, which picks the direction instead: -10 becomes a
        // debit of 10.
        const CashData brushes{{BrushItem(hotel), std::abs(amount)}};
        if (amount > 0) wallet.Payroll(brushes, {"hotel_design", "debug"});
        else wallet.Debit(brushes, {"hotel_design", "debug"});
    }
    void Step(const InteriorData& room, int steps) {
        const HotelDesignInfo* here = design.Here();
        if (!here) return;
        // Neither price nor requirements are asked here. Past either end no look has the wanted
        // index, and nothing happens.
        const int wanted = design.Shown(*here, room).index + steps;
        for (const InteriorStateData& each : room.states)
            if (each.index == wanted) return design.SetLook(*here, room, each);
    }
    HotelDesign& design = Inject();
    WalletController& wallet = Inject();
};

const DebugPageEntry hotelDesignPage("Hotel design", TypeOf<HotelDesignResourcePanel>());
}

}
