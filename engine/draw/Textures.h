#pragma once
#include "engine/draw/Cache.h"
#include "engine/draw/Painting.h"
#include <SDL2/SDL_render.h>
#include <set>
#include <utility>

namespace velmora {

/// A painting on the graphics device.
struct Texture {
    Texture(SDL_Renderer* renderer, const Painting& painting);
    Texture(Texture&& other) noexcept
        : handle(std::exchange(other.handle, nullptr)), width(other.width), height(other.height), isOpaque(other.isOpaque) {}
    ~Texture() {
        if (handle) SDL_DestroyTexture(handle);
    }

    SDL_Texture* handle = nullptr;
    int width, height;
    bool isOpaque;
};

/// All paintings that were drawn lately, and the device that shows them.
class Textures {
public:
    static constexpr std::size_t usualRoom = 384 << 20;   // bytes

    explicit Textures(SDL_Renderer* renderer, std::size_t room = usualRoom) : renderer(renderer), kept(room) {}

    /// Painted when first asked for; stays at least until the frame ends.
    template <class Paint> const Texture& Get(const std::string& key, Paint&& paint) {
        if (Texture* known = kept.Find(key)) return *known;
        return Keep(key, paint());
    }
    /// How many pixels each unit of a thing gets in its painting. A moving thing is stretched as it is; a costly one also
    /// at rest, while it is sharp enough.
    float SharpnessFor(const std::string& thing, float wanted, bool isMoving, bool isCostly);
    /// True for a scale in which things were drawn in the last frame too: nothing grows or shrinks through it.
    bool Rests(float scale);
    void EndFrame();
    /// For a screen of another size all is painted anew.
    void Forget();
    /// After the next frame only what is seen in it is kept.
    void ForgetUnseen() { isCleaning = true; }
    std::size_t Used() const { return kept.Used(); }

private:
    const Texture& Keep(const std::string& key, const Painting& painting);

    SDL_Renderer* renderer;
    Cache<Texture> kept;
    Cache<float> sharpness{4096};
    std::set<int> scales, scalesBefore;
    bool isFirstFrame = true, isCleaning = false;
};

}
