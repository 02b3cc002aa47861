#pragma once
#include "engine/Loop.h"
#include "engine/asset/Texts.h"
#include "engine/draw/Screen.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "expedition/TestIsland.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// The same player with a screen. With SHOTS=FOLDER pictures stay there.
struct IslandWindows : IslandPlayer {
    explicit IslandWindows(const std::string& saves) : IslandPlayer(saves) {
        Stage().rect = {0, 0, 1920, 1080};
        if (const char* language = std::getenv("LANGUAGE_SHOWN")) game.Get<Texts>().SetLanguage(language);
    }
    Node& Stage() { return game.Get<Scenes>().Stage(); }
    void Frames(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Loop::Frame(1 / 60.0)) Background::WaitForAll();
        Layout::Arrange(Stage(), Stage().rect);
    }
    template <class T, class... A> T& Open(A... a) {
        windows.ShowWindow<T>("test", a...);
        Frames(1);
        return *windows.CurrentWindow<T>();
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(Stage(), std::string(folder) + "/" + name + ".png");
    }

    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
};

}
