#include "core/debug/DebugPage.h"
#include "headquarters/Headquarters.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// Takes a tester through weeks of furnishing.
class HeadquartersDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("The house is {0}", house.IsActive() ? "open" : house.IsPreviewActive() ? "announced" : "closed");
        for (const std::string_view item : {ItemIds::HeadquartersCoin, ItemIds::HeadquartersPrestigePoint})
            rows.Text("{0}: {1}", item, wallet.GetItemCount(item))
                .Button("+10", [this, item] { Give(item, 10); })
                .Button("+1000", [this, item] { Give(item, 1000); });
        for (const FloorData& floor : house.data.floors)
            if (!house.IsOpen(floor.id)) rows.Button("Open " + floor.id, [this, id = floor.id] { Give(id, 1); });
        for (const DecorData& decor : house.data.decors) {
            DebugRow& row = rows.Text("{0}, {1}", house.Now(decor).id, house.GeneratorState(decor));
            for (const DecorStateData& look : decor.states)
                if (look.index > house.Now(decor).index) row.Button(std::to_string(look.index), [this, id = look.id] { Give(id, 1); });
            if (house.GeneratorState(decor) == DecorGeneratorStateType::InProgress)
                row.Button("Finish", [this, &decor] { house.ForceComplete(decor); });
        }
    }
    void Give(std::string_view item, int amount) { wallet.Payroll({{item, amount}}, {"debug"}); }

    Headquarters& house = Inject();
    WalletController& wallet = Inject();
};

const DebugPageEntry headquartersPage("The house", TypeOf<HeadquartersDebugPage>());

}

}
