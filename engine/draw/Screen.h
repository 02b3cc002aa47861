#pragma once
#include "engine/draw/Canvas.h"
#include <string>

namespace velmora {

/// The window, or without a display a picture of the same size that is drawn only when someone wants to see it.
class Screen {
public:
    Screen(bool hasDisplay, int width, int height);
    ~Screen();

    void Draw(Node& stage);
    /// Writes what Draw shows as a PNG. False when the file can't be written.
    bool SaveScreenshot(Node& stage, const std::string& file);
    /// From window pixels to canvas units.
    Vec2 ToCanvas(Vec2 pixel) const;

private:
    struct Device;
    Device* device;
};

}
