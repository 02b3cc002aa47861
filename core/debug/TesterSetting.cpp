/*
 * Keeps a list of the living tester settings, which enter and leave it by constructor and
 * destructor, and shows them on one page.
 */
#include "core/debug/TesterSetting.h"
#include "core/debug/DebugPage.h"
#include <algorithm>

namespace velmora {

static std::vector<const AnyTesterSetting*>& Known() {
    // Made at first use, so settings that are static objects can register in whatever order files
    // are initialised.
    static std::vector<const AnyTesterSetting*> known;
    return known;
}

AnyTesterSetting::AnyTesterSetting(std::string_view key) : key(key) { Known().push_back(this); }
AnyTesterSetting::~AnyTesterSetting() { std::erase(Known(), this); }

std::vector<const AnyTesterSetting*> AnyTesterSetting::All() {
    // Sorts the shared list itself; the caller gets a copy.
    std::ranges::sort(Known(), {}, &AnyTesterSetting::key);
    return Known();
}

namespace {

/// Whatever testers have chosen on this device.
class TesterSettingsPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("They stay on this device, and players never meet them");
        for (const AnyTesterSetting* setting : AnyTesterSetting::All()) setting->Show(rows);
    }
};

}

static const DebugPageEntry settingsOfTestersPage("Settings of testers", TypeOf<TesterSettingsPage>());
}
