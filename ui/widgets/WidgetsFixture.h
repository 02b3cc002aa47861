#pragma once
#include "engine/file/File.h"
#include "engine/ui/Templates.h"
#include "ui/windows/WindowsFixture.h"

namespace velmora {

/// For tests of widgets: a template, written out, comes to life on a screen of 1920 by 1080.
struct WidgetsFixture : WindowsFixture {
    Node& Make(std::string_view plan) {
        const std::string name = "widgets/Tried" + std::to_string(++made);
        WriteWhole(folder / (name + ".json"), plan);
        Node& node = Templates::Make(name, scenes.Kept());
        Frame();
        return node;
    }
    void Frame(double seconds = 1 / 60.0) {
        Loop::Frame(seconds);
        Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
    }

    Scenes& scenes = container.Get<Scenes>();

private:
    int made = 0;
};

}
