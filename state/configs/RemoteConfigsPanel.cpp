/*
 * Draws two debug pages that show where the data sets come from. The first has a row for each data
 * set, which opens the second with the places that can supply it. A button there only fires an
 * event; DebugConfigsSource writes the choice to the player's state, and the content in use stays
 * as it is.
 */
#include "core/EventManager.h"
#include "core/debug/DebugPage.h"
#include "core/events/ConfigEvents.h"
#include "state/configs/ConfigMetaList.h"
#include "state/configs/IConfigProvider.h"
#include "state/configs/SavedConfigsSource.h"

namespace velmora {
namespace {

// The search starts from the front after each cut, so a part that forms around the gap goes too.
// The part must not be empty: that would be found for ever.
std::string Without(std::string text, std::string_view part) {
    for (std::size_t at; (at = text.find(part)) != text.npos;) text.erase(at, part.size());
    return text;
}

/// "SpreadSheetDefault" is "Default".
std::string GetConfigSourceName(const std::string& source) {
    return Without(Without(Without(source, "SpreadSheet"), "RemoteSettings"), "Configs");
}

// "BoostersDataSet" gives "Boosters"; a name without "DataSet" stays whole.
std::string GetConfigTypeName(std::string_view type) { return std::string(type.substr(0, type.rfind("DataSet"))); }

/// All places of one data set. What a tester chooses counts from the next start on.
class ConfigDetailsView : public DebugPage {
public:
    void Setup(DataSetType wanted) { dataSet = wanted; }

private:
    void List(DebugRows& rows) override {
        const LoadedDataSet& used = provider.GetActualDataSet(dataSet);
        rows.Text("{0}, version {1}", GetConfigTypeName(dataSet.name), used.dataSet->Version().ToPrettyString());
        rows.Text("From {0}", used.meta ? used.meta->Link : "the game's own code");
        rows.Text("What is selected counts from the next start on:");
        const std::vector<ConfigMetaExtended>* places = all.MetaDict().Find(dataSet);
        // The choice between a list and an empty one makes a temporary copy, which lives as long
        // as the loop.
        for (const ConfigMetaExtended& place : places ? *places : std::vector<ConfigMetaExtended>()) {
            // These two sources repeat places remembered from others, which would otherwise be
            // listed twice.
            if (place.SourceType == MetaSourceType::Debug || place.SourceType == MetaSourceType::State) continue;
            const bool isChosen = chosen.ContainsMetaExtended(place, dataSet.name);
            // The button outlives the loop's copy, so it needs a place of its own.
            rows.Text("{0}", place.Link).Button(isChosen ? "Cancel" : "Select", [this, place] {
                EventManager::Fire(DebugConfigSelected{place, dataSet.name});
            });
            rows.Text("Priority {0} ({1}), {2}. Group \"{3}\", test group \"{4}\", test {5} {6}", place.Priority, place.TotalPriority,
                      GetConfigSourceName(place.OriginalSourceName), place.Group, place.TestGroup, place.ABName, place.ABGroup);
        }
    }

    DataSetType dataSet;
    IConfigProvider& provider = Inject();
    ConfigMetaList& all = Inject();
    DebugConfigsSource& chosen = Inject();
};

/// From where each data set was taken.
class RemoteConfigsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        for (const auto& [type, places] : all.MetaDict()) {
            const LoadedDataSet& used = provider.GetActualDataSet(type);
            DebugRow& row = rows.Open<ConfigDetailsView>(GetConfigTypeName(type.name), type);
            // Content without a meta must be sorted out first, as the other branches read the
            // meta.
            if (!used.meta) row.text = "Built in:";
            else if (used.meta->SourceType == MetaSourceType::Debug) row.text = "Override:";
            else row.text = GetConfigSourceName(used.meta->OriginalSourceName) + ":";
        }
    }

    ConfigMetaList& all = Inject();
    IConfigProvider& provider = Inject();
};

}

static const DebugPageEntry configurationPage("Configuration", TypeOf<RemoteConfigsPanel>());
}
