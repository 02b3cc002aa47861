/*
 * Draws the switchboard as rows: two switches for the board itself, then one switch per feature,
 * under headings whose buttons set a whole group. Values are read from the board at each listing.
 * Each change passes through Save, so it is applied and stored in one step.
 */
#include "core/debug/ConcentratedDevelopment.h"
#include "core/debug/DebugPage.h"

namespace velmora {
namespace {

/// The switchboard of features, by their groups.
class ConcentratedDevelopmentPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Switch("In force", board.Enabled, [this](bool on) { Save([&] { board.Enabled = on; }); });
        rows.Switch("Asks at each start", board.ShowAtStart, [this](bool on) { Save([&] { board.ShowAtStart = on; }); });
        ConcentratedDevelopment::Keys everything;
        for (const FeatureParameters& feature : board.Allows()) everything.push_back(feature.key);
        ListGroup(rows, "Everything", everything);
        std::string_view group;
        for (const FeatureParameters& feature : board.Allows()) {
            // A heading comes whenever the group differs from that of the feature before: groups
            // A, A, B give headings before the first and third. Features of one group must
            // therefore stand together in Allows(), or their heading comes twice.
            if (std::exchange(group, feature.group) != feature.group) ListGroup(rows, group, board.GetFeaturesInGroup(group));
            DebugRow& row = rows.Switch(std::string(feature.key), feature.Allowed,
                                        [this, key = feature.key](bool on) { Save([&] { board.ChangeFeatureAllowed(key, on); }); });
            if (feature.IsRestartRequired && !isBeforeFirstGame) row.text += " (from the next start on)";
        }
    }
    void ListGroup(DebugRows& rows, std::string_view group, const ConcentratedDevelopment::Keys& keys) {
        // The buttons copy the keys, because they are pressed after List has returned. The keys
        // are views, so their text must outlive the rows.
        rows.Text("— {0} —", group)
            .Button("All", [this, keys] { Save([&] { board.AllowAll(keys); }); })
            .Button("None", [this, keys] { Save([&] { board.AllowNone(keys); }); })
            .Button("Default", [this, keys] { Save([&] { board.AllowDefault(keys); }); });
    }
    // If the change throws, nothing is saved, and DebugPage::Do shows the reason.
    template <class F> void Save(F change) {
        change();
        board.SaveSettings();
    }

    ConcentratedDevelopment& board = Inject();
    // Read once when the page is made, since the first Save ends that state. It needs board, which
    // must stay declared above it.
    const bool isBeforeFirstGame = board.FirstLaunch();
};

}

static const DebugPageEntry featuresPage("Features", TypeOf<ConcentratedDevelopmentPage>());
}
