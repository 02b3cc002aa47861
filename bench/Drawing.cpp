#include "engine/draw/StrokePlayer.h"
#include "engine/draw/Textures.h"
#include "engine/object/Node.h"
#include <benchmark/benchmark.h>

using namespace velmora;

namespace {

/// A full screen: a painted background, people in the rooms, plates and buttons above.
class BusyScreen {
public:
    BusyScreen() {
        root.rect = {0, 0, 1920, 1080};
        Add(root.rect, "", "pictures/hotel-day", "");
        for (int i = 0; i < 24; ++i) {
            Node& guest = Add({60 + 150.f * float(i % 12), 500 + 200.f * float(i / 12), 120, 120}, "", i % 2 ? "🧍‍♀️" : "🛎️", "");
            guest.box.spriteSize = 120;
        }
        for (int i = 0; i < 8; ++i) Add({40 + 230.f * float(i), 30, 210, 70}, "plate", "💎", "1,250");
        for (int i = 0; i < 10; ++i) Add({30 + 188.f * float(i), 930, 170, 120}, "card", "🎁", "Offer");
        Add({1500, 780, 360, 130}, "green", "", "Level 12").box.fontSize = 60;
    }

    Node root;

private:
    Node& Add(Rect place, const char* skin, const char* sprite, const char* text) {
        Node& node = root.AddChild();
        node.rect = place;
        node.box.skin = skin;
        node.box.sprite = sprite;
        node.box.text = text;
        return node;
    }
};

}

static void DrawBusyScreenInSoftware(benchmark::State& state) {
    BusyScreen screen;
    Vec2 pixels{1280, 720};
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(picture);
    {
        Textures textures(renderer);
        StrokePlayer player(renderer, textures, 1280, 720);
        for (auto _ : state) {
            Canvas canvas(textures, pixels, pixels.x / 1920);
            canvas.Draw(screen.root);
            player.Play(canvas.Strokes());
            textures.EndFrame();
        }
    }
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(picture);
}
BENCHMARK(DrawBusyScreenInSoftware)->Unit(benchmark::kMicrosecond);

static void RecordBusyScreen(benchmark::State& state) {
    BusyScreen screen;
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(picture);
    {
        Textures textures(renderer);
        for (auto _ : state) {
            Canvas canvas(textures, {1280, 720}, 1280.f / 1920);
            canvas.Draw(screen.root);
            textures.EndFrame();
        }
    }
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(picture);
}
BENCHMARK(RecordBusyScreen)->Unit(benchmark::kMicrosecond);
