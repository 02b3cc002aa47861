#include "core/debug/DebugPage.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// Takes a tester over an island without a step.
class ExpeditionDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        for (Expedition* each : {static_cast<Expedition*>(&expeditions.main), static_cast<Expedition*>(&expeditions.temporary)})
            rows.Text("{0}: {1}", each->FeatureName(), each->IsActive() ? each->EventId() : "rests").Button("Begin anew", [each] {
                each->ClearSavedEventsData();
            });
        Expedition& expedition = expeditions.InPlay();
        const Ref<Island> island = expedition.TheIsland();
        if (!island) return;
        Item(rows, std::string(ItemIds::ExpeditionEnergy));
        for (const LocationResource& resource : island->data.locationResourceDates)
            if (wallet.IsKept(resource.id)) Item(rows, resource.id);
        if (const IslandDialog* dialog = island->story.NextDialog())
            rows.Text("Dialog {0} waits", dialog->Id).Button("Skip", [island, id = dialog->Id] { island->story.EndDialog(id); });
        for (const IslandStory::Running& running : island->story.Quests())
            rows.Text("Quest {0}: {1}", running.quest->Id, running.quest->Note);
        for (const Thing& thing : island->map.Things()) {
            if (thing.kind->is != ThingType::building || island->Status(thing.zone) != MapObjectStatusEnum::Open) continue;
            rows.Text("{0}: {1}", thing.key, island->Look(thing)).Button("Finish", [island, id = thing.id] {
                const Thing& found = *island->map.Find(id);
                island->SetLook(found, found.Steps());
            });
        }
    }
    void Item(DebugRows& rows, const std::string& id) {
        rows.Text("{0}: {1}", id, wallet.GetItemCount(id)).Button("+10", [this, id] { wallet.Payroll({{id, 10}}, {"debug"}); });
    }

    Expeditions& expeditions = Inject();
    WalletController& wallet = Inject();
};

const DebugPageEntry expeditionPage("The expedition", TypeOf<ExpeditionDebugPage>());

}

}
