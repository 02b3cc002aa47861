/*
 * Debug pages for moving about in the hotels. DebugProgressWidgets lists the hotels of each branch
 * and region, and each row opens a HotelPage that is told its branch and hotel through Setup.
 * HotelPage looks its location up again at each listing and offers downloads, balances, upgrades
 * and levels. Its level buttons go through JumpToLevel, which applies the page's two switches
 * before handing over to LevelJump.
 */
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/debug/DebugPage.h"
#include "core/events/StateEvents.h"
#include "debug/LevelJump.h"
#include "state/progress/HotelLocationBalanceController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {
namespace {

/// One hotel: any of its levels is a press away.
class HotelPage : public DebugPage {
public:
    // Must come before the first listing, since List finds its hotel by these two names.
    void Setup(std::string wantedBranch, std::string wantedHotel) {
        branch = std::move(wantedBranch);
        hotel = std::move(wantedHotel);
    }

private:
    void List(DebugRows& rows) override {
        const LocationInfoRef info = hotels.GetLocationInfo(branch, hotel);
        // Everything below reads info, so an unknown pair of names ends here with one row. The
        // cast drops the row that Text returns.
        if (!info) return void(rows.Text("{0} has no {1}", branch, hotel));
        rows.Text("{0}: {1}", branch, hotel);
        ListContent(rows);
        ListBalances(rows, info);
        const LocationMainInfo& main = info->Main;
        ProgressStrategy& strategy = *progress[branch];
        // Upgrades are offered only for a location the player has visited. The button copies main,
        // because info is local to this call.
        if (strategy.IsLocationVisited(main.RegionIndex, main.LocationIndex))
            rows.Button("All upgrades", [&strategy, main] { strategy.UpgradeAllToMax(main.RegionIndex, main.LocationIndex); });
        // The switch says the opposite of the field: turned on, it sets withLessons to false.
        rows.Switch("Leave out lessons on the way", !withLessons, [this](bool isOn) { withLessons = !isOn; });
        // Only these two branches offer the switch; on the others opensCore keeps its initial
        // false and JumpToLevel skips that step.
        if (branch == HotelsId::BonusHotelId || branch == HotelsId::RenovationHotelId)
            rows.Switch("Open all that the ordinary hotels teach", opensCore, [this](bool isOn) { opensCore = isOn; });
        rows.Button("Last level", [this, last = info->lastProgressLevel.level, main] {
            return JumpToLevel({main.RegionIndex, main.LocationIndex, last});
        });
        // Levels count from 0 inside and from 1 in the caption: the button "3" jumps to level
        // index 2.
        for (int level = 0; level < info->Balance().DefaultLevelsCount(); ++level) {
            const LevelId id{main.RegionIndex, main.LocationIndex, level};
            rows.Button(Format("{0} ({1})", level + 1, id.ToString()), [this, id] { return JumpToLevel(id); });
        }
    }

    void ListContent(DebugRows& rows) {
        const std::string key = hotels[branch]->GetLocationName(hotel);
        // Content that is already here needs no row, so the page shows one only while something is
        // left to fetch.
        if (bundles.IsBundlesForKeyDownloaded(key)) return;
        rows.Text(IsBusy() ? "Loading {0:F0}%" : "Its content is not on this device", loaded * 100).Button("Download", [this, key] {
            // The download can outlive the page, which is destroyed when the tester goes back or
            // the scenes change. The callback therefore holds a Ref and checks it before writing
            // the share.
            return bundles.DownloadBundlesForKeyAsync(key, [page = Ref(this)](float share) {
                if (page) page->loaded = share;
            });
        });
    }

    void ListBalances(DebugRows& rows, const LocationInfoRef& info) {
        // With a single balance there is nothing to choose.
        if (info->BalanceDictionary.Count() < 2) return;
        std::vector<std::string> ids;
        for (const auto& [id, balance] : info->BalanceDictionary) ids.push_back(id);
        const auto chosen = std::ranges::find(ids, balances.DebugGetLocationBalance(*info, branch));
        // The chosen number is an index into ids, so the callback keeps a copy of the same list
        // that gave the captions.
        rows.Choice("Balance", int(chosen - ids.begin()), ids, [this, info, ids](int index) {
            balances.SwitchLocationBalance(branch, const_cast<LocationInfo&>(*info), ids[std::size_t(index)]);
        });
    }

    Task<> JumpToLevel(LevelId target) {
        // Comes before the jump starts, so the features are already open on the way. The task of
        // the jump is passed on, and the page stays busy until it ends.
        if (opensCore) jump.OpenCoreFeatures();
        return jump.To(branch, target, withLessons);
    }

    std::string branch, hotel;
    float loaded = 0;
    bool withLessons = true, opensCore = false;
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    HotelLocationBalanceController& balances = Inject();
    BundlesController& bundles = Inject();
    LevelJump& jump = Inject();
};

/// All hotels of all branches, and the way there.
class DebugProgressWidgets : public DebugPage {
    void List(DebugRows& rows) override {
        ProgressStrategy& current = progress.CurrentProgress();
        rows.Text("You are at {0} {1}", current.Id(), current.CurrentLevelId().ToString()).Button("Restart", [] {
            EventManager::Fire(System_Reload());
        });
        for (const HotelLocationInfosProvider& branch : hotels.AllProviders())
            for (const auto& [region, info] : branch.GetRegions())
                for (const std::string& hotel : info.Locations) {
                    // The first argument is the row's caption; the branch and the second hotel are
                    // what Setup receives.
                    DebugRow& row = rows.Open<HotelPage>(hotel, std::string(branch.Id()), hotel);
                    row.text = Format("{0} {1}", branch.Id(), region);
                }
    }

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
};

}

static const DebugPageEntry hotelsPage("Hotels", TypeOf<DebugProgressWidgets>());
}
