/*
 * Measures one busy screen in two ways: recorded and then played to a software renderer, and
 * recorded only, so that the difference is the price of playing. In both, a Canvas collects the
 * strokes and one Textures serves all passes.
 */
#include "engine/draw/StrokePlayer.h"
#include "engine/draw/Textures.h"
#include <benchmark/benchmark.h>

using namespace velmora;

namespace {

/// A full screen: a painted background, people in the rooms, plates and buttons above.
void DrawBusyScreen(Canvas& canvas) {
    canvas.Sprite({0, 0, 1920, 1080}, "pictures/old-new-york");
    // Two rows of twelve, with i / 12 divided as whole numbers: i = 13 stands at x = 210, y = 700.
    for (int i = 0; i < 24; ++i)
        canvas.Sprite({60 + 150.f * float(i % 12), 500 + 200.f * float(i / 12), 120, 120}, i % 2 ? "🧍‍♀️" : "🛎️");
    auto panel = [&](Rect place, const char* skin, const char* sprite, const char* text, float fontSize) {
        canvas.Panel(place, skin, 30);
        canvas.Sprite({place.x, place.y, place.w, place.h / 2}, sprite);
        canvas.Text(place, text, fontSize, {}, {60, 40, 90});
    };
    for (int i = 0; i < 8; ++i) panel({40 + 230.f * float(i), 30, 210, 70}, "plate", "💎", "1,250", 30);
    for (int i = 0; i < 10; ++i) panel({30 + 188.f * float(i), 930, 170, 120}, "card", "🎁", "Offer", 30);
    panel({1500, 780, 360, 130}, "green", "", "Level 12", 60);
}

/// The software renderer of runs without a display.
struct SoftwareRenderer {
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(picture);
    ~SoftwareRenderer() {
        // The renderer draws into the picture, so it has to go first.
        SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(picture);
    }
};

}

static void DrawBusyScreenInSoftware(benchmark::State& state) {
    SoftwareRenderer software;
    // Declared after the renderer they use, the textures and the player are destroyed before it.
    Textures textures(software.renderer);
    StrokePlayer player(software.renderer, textures, 1280, 720);
    for (auto _ : state) {
        // A new canvas for each pass, so strokes do not pile up. The scale of 2/3 brings the 1920
        // by 1080 layout down to 1280 by 720.
        Canvas canvas(textures, {1280, 720}, 1280.f / 1920);
        DrawBusyScreen(canvas);
        player.Play(canvas.Strokes());
        textures.EndFrame();
    }
}
BENCHMARK(DrawBusyScreenInSoftware)->Unit(benchmark::kMicrosecond);

static void RecordBusyScreen(benchmark::State& state) {
    SoftwareRenderer software;
    Textures textures(software.renderer);
    for (auto _ : state) {
        Canvas canvas(textures, {1280, 720}, 1280.f / 1920);
        DrawBusyScreen(canvas);
        textures.EndFrame();
    }
}
BENCHMARK(RecordBusyScreen)->Unit(benchmark::kMicrosecond);
