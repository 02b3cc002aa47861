/*
 * Fills a debug page with the unlock switch, a button to leave all pets at home, and a row for
 * each configured pet. The buttons go through Pets, so its checks and change notices apply here
 * too.
 */
#include "core/debug/DebugPage.h"
#include "people/pets/Pets.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

namespace {

class DebugPetsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Switch("Unlocked", pets.IsUnlocked(), [this](bool on) { pets.SetUnlocked(on); });
        rows.Button("None goes with him", [this] { pets.Choose("", "debug"); });
        for (const auto& [id, pet] : data.DataSet().Pets) ListPet(rows, id);
    }
    void ListPet(DebugRows& rows, const std::string& id) {
        const bool has = pets.Has(id);
        DebugRow& row = rows.Text("{0}{1}", id, pets.Current() == id ? " goes with him" : has ? " is his" : "").Picture(Pets::GetIcon(id));
        // The lambda keeps has as it was when the row was made, so the button does what its label
        // says.
        row.Button(has ? "Take away" : "Give", [this, id, has] { pets.SetPetReceived(id, !has); });
        if (has) row.Button("Choose", [this, id] { pets.Choose(id, "debug"); });
    }
    Pets& pets = Inject();
    ApplicationConfig<PetsDataSet>& data = Inject();
};

const DebugPageEntry petsPage("Pets", TypeOf<DebugPetsPanel>());
}

}
