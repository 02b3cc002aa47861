#pragma once
#include "engine/draw/Canvas.h"
#include <string>

namespace velmora {

/// The window, or without a display a picture of the same size that is drawn only when someone wants to see it.
class Screen {
public:
    Screen(bool hasDisplay, int width, int height);
    Screen(const Screen&) = delete;
    ~Screen();

    /// What the layout fills: 1920 by 1080 units, and what a wider or higher window has besides.
    Vec2 CanvasSize() const;
    void Draw(Node& stage);
    /// Writes what Draw shows as a PNG. False when the file can't be written.
    bool SaveScreenshot(Node& stage, const std::string& file);
    /// Gives back the memory of all that the next frame doesn't show.
    void ForgetUnseen();
    /// The player has asked for the game from outside of its window.
    void ComeToFront();
    /// What draws it: "opengl". Empty before the first picture of a run without a display.
    std::string GraphicsDevice() const;
    /// From window pixels to canvas units.
    Vec2 ToCanvas(Vec2 pixel) const;

private:
    struct Device;
    Vec2 WindowSize() const;
    Device& Ready();

    bool hasDisplay;
    int width, height;
    Device* device = nullptr;
};

}
