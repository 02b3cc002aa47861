/*
 * Runs the game's services in a test and lets it write templates as text. Make() stores the text
 * in a temporary folder, builds the node through the usual templates and runs a frame, so that it
 * is laid out when the test gets it. Frame() and Run() then move the time on.
 */
#pragma once
#include "app/GameServices.h"
#include "engine/Loop.h"
#include "engine/asset/Assets.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/NodePlan.h"
#include "engine/ui/Templates.h"
#include <gtest/gtest.h>

namespace velmora {

/// For tests of widgets: a template, written out, comes to life on a screen of 1920 by 1080, beside those of the game.
struct WidgetsFixture : testing::Test {
    WidgetsFixture() {
        // Only names with the test's prefix lead to the temporary folder. All others go to the
        // former finder, if there was one.
        Folders::findNewer = [this](const std::string& address) {
            if (address.starts_with(tried)) return folder / address;
            return findNewer ? findNewer(address) : "";
        };
    }
    ~WidgetsFixture() override {
        // The finder set above holds `this` and must not outlive it. The numbers of the names
        // begin anew with each fixture, so old plans have to go as well.
        Folders::findNewer = findNewer;
        ForgetPlans();
    }

    Node& Make(std::string_view plan) {
        // Each text gets a name of its own: "widgets/Tried1", then "widgets/Tried2".
        const std::string name = tried + std::to_string(++made);
        WriteWhole(folder / (name + ".json"), plan);
        Node& node = Templates::Make(name, scenes.Kept());
        Frame();
        return node;
    }
    void Frame(double seconds = 1 / 60.0) {
        Loop::Frame(seconds);
        Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
    }
    void Run(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) Frame();
    }

    TemporaryFolder folder;
    GameServices container;
    Scenes& scenes = container.Get<Scenes>();

private:
    const std::string tried = "widgets/Tried";
    Assets& assets = container.Get<Assets>();   // knows where fetched files are
    // Members are set before the constructor's body runs, so this still catches the former finder.
    std::function<std::string(const std::string&)> findNewer = Folders::findNewer;
    int made = 0;
};

}
