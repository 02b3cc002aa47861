/*
 * Draws the stage into a window, or without a display into a surface in memory. The device holds
 * the SDL objects: with a display it is made at once, otherwise when a picture is first asked for.
 * Draw and SaveScreenshot both let it play the stage onto a sheet, which is then copied to the
 * window or read back for a PNG. One scale ties canvas units to pixels.
 */
#include "engine/draw/Screen.h"
#include "engine/Log.h"
#include "engine/draw/StrokePlayer.h"
#include "engine/draw/Textures.h"
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <SDL2/SDL_opengl.h>
#include <memory>
#include <stdexcept>

namespace velmora {

namespace {

constexpr Vec2 canvas{1920, 1080};

/// Whether the processor stands in for the graphics card that OpenGL expects. SDL's own drawing does that with a sixth of the work.
bool IsOpenGlComputed() {
    using GetString = const GLubyte*(APIENTRY*)(GLenum);
    const auto getString = SDL_GL_GetCurrentContext() ? GetString(SDL_GL_GetProcAddress("glGetString")) : nullptr;
    const GLubyte* name = getString ? getString(GL_RENDERER) : nullptr;
    const std::string_view device = name ? reinterpret_cast<const char*>(name) : "";
    return device.starts_with("llvmpipe") || device.starts_with("softpipe");
}

// The smaller ratio lets the whole canvas fit: a window of 2560 by 1080 gives min(1.33, 1) = 1, so
// the height is filled and the width has 640 units to spare.
float PixelsPerUnit(Vec2 pixels) { return std::min(pixels.x / canvas.x, pixels.y / canvas.y); }

}

struct Screen::Device {
    SDL_Window* window = nullptr;
    SDL_Surface* picture = nullptr;   // stands for the window where there is none
    SDL_Renderer* renderer = nullptr;
    std::unique_ptr<Textures> textures;
    std::unique_ptr<StrokePlayer> player;
    int width = 0, height = 0;

    Device(bool hasDisplay, int wantedWidth, int wantedHeight) {
        if (hasDisplay) {
            Uint32 look = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
            window = SDL_CreateWindow("Velmora", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, wantedWidth, wantedHeight, look);
            constexpr Uint32 needs = SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE;
            if (window) renderer = SDL_CreateRenderer(window, -1, needs);
            if (renderer && IsOpenGlComputed()) {
                // The hints must be set before the second renderer is made, since they decide what
                // SDL picks for it. The window stays.
                SDL_DestroyRenderer(renderer);
                SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
                SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
                renderer = SDL_CreateRenderer(window, -1, needs);
            }
        } else {
            picture = SDL_CreateRGBSurfaceWithFormat(0, wantedWidth, wantedHeight, 32, SDL_PIXELFORMAT_RGB888);
            if (picture) renderer = SDL_CreateSoftwareRenderer(picture);
        }
        if (!renderer) throw std::runtime_error(std::string("Nothing can be drawn: ") + SDL_GetError());
        textures = std::make_unique<Textures>(renderer);
        player = std::make_unique<StrokePlayer>(renderer, *textures, width, height);
    }
    ~Device() {
        // The order matters: the player uses the textures, these belong to the renderer, and a
        // software renderer draws into the surface, so each goes before what it leans on.
        player.reset();
        textures.reset();
        SDL_DestroyRenderer(renderer);
        if (window) SDL_DestroyWindow(window);
        SDL_FreeSurface(picture);
    }

    SDL_Texture* Play(Node& stage) {
        int newWidth = 0, newHeight = 0;
        SDL_GetRendererOutputSize(renderer, &newWidth, &newHeight);
        // At the first call the stored size is still 0 by 0, so the player gets its real size here
        // and not in the constructor.
        if (newWidth != width || newHeight != height) {
            width = newWidth, height = newHeight;
            textures->Forget();
            player->SetSize(width, height);
        }
        Vec2 pixels{float(width), float(height)};
        Canvas canvas(*textures, pixels, PixelsPerUnit(pixels));
        canvas.Draw(stage);
        return player->Play(canvas.Strokes());
    }
};

Screen::Screen(bool hasDisplay, int width, int height) : hasDisplay(hasDisplay), width(width), height(height) {
    if (!hasDisplay) return;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("There is no display: ") + SDL_GetError());
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (driver == "offscreen" || driver == "dummy" || driver == "evdev") {   // nobody would see the game
        // The destructor doesn't run for a constructor that throws, so the subsystem is given back
        // here.
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("There is no display. Without one the game runs with --headless.");
    }
    // WindowSize reads the device without a check, so with a display it must exist from here on.
    Ready();
}

Screen::~Screen() {
    delete device;
    if (hasDisplay) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Screen::Device& Screen::Ready() {
    if (!device) device = new Device(hasDisplay, width, height);
    return *device;
}

std::string Screen::GraphicsDevice() const {
    SDL_RendererInfo info{};
    return device && SDL_GetRendererInfo(device->renderer, &info) == 0 ? info.name : "";
}

void Screen::ForgetUnseen() {
    if (device) device->textures->ForgetUnseen();
}

void Screen::ComeToFront() {
    if (!hasDisplay) return;
    SDL_RestoreWindow(Ready().window);
    SDL_RaiseWindow(device->window);
}

Vec2 Screen::WindowSize() const {
    int nowWide = width, nowHigh = height;
    if (hasDisplay) SDL_GetWindowSize(device->window, &nowWide, &nowHigh);
    // At least 1, since the canvas size divides by a ratio made from these.
    return {float(std::max(nowWide, 1)), float(std::max(nowHigh, 1))};
}

Vec2 Screen::CanvasSize() const { return WindowSize() * (1 / PixelsPerUnit(WindowSize())); }
Vec2 Screen::ToCanvas(Vec2 pixel) const { return pixel * (1 / PixelsPerUnit(WindowSize())); }

void Screen::Draw(Node& stage) {
    // Asked in this order, a run without a display returns before Ready could make a device.
    if (!hasDisplay || SDL_GetWindowFlags(Ready().window) & SDL_WINDOW_MINIMIZED) return;
    SDL_Texture* sheet = Ready().Play(stage);
    // The sheet may be larger than the screen, so just the part in use is shown.
    const SDL_Rect seen{0, 0, device->width, device->height};
    SDL_RenderCopy(device->renderer, sheet, &seen, nullptr);
    SDL_RenderPresent(device->renderer);
    device->textures->EndFrame();
}

bool Screen::SaveScreenshot(Node& stage, const std::string& file) {
    SDL_Texture* sheet = Ready().Play(stage);
    SDL_Surface* seen = SDL_CreateRGBSurfaceWithFormat(0, device->width, device->height, 24, SDL_PIXELFORMAT_RGB24);
    // Pixels are read from the current target, so the sheet takes that place for a moment. The
    // target is set back even when reading fails.
    SDL_SetRenderTarget(device->renderer, sheet);
    const SDL_Rect part{0, 0, device->width, device->height};
    bool isRead = seen && SDL_RenderReadPixels(device->renderer, &part, SDL_PIXELFORMAT_RGB24, seen->pixels, seen->pitch) == 0;
    SDL_SetRenderTarget(device->renderer, nullptr);
    device->textures->EndFrame();
    bool isSaved = isRead && IMG_SavePNG(seen, file.c_str()) == 0;
    if (!isSaved) Log::Error("The screenshot {0} can't be written: {1}", file, SDL_GetError());
    SDL_FreeSurface(seen);
    return isSaved;
}

}
