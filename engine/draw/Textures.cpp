/*
 * Turns paintings into textures on the graphics device and keeps them by key, each booked with the
 * bytes it takes. While a frame is drawn, textures, sharpness and scales are asked for; EndFrame
 * must follow, since it trims both caches and makes this frame's scales the ones that Rests
 * compares with in the next.
 */
#include "engine/draw/Textures.h"

namespace velmora {

Texture::Texture(SDL_Renderer* renderer, const Painting& painting)
    : width(painting.width), height(painting.height), isOpaque(painting.IsOpaque()) {
    // An empty painting leaves the handle null, and the destructor then has nothing to destroy.
    if (width == 0 || height == 0) return;
    handle = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
    if (!handle) return;
    SDL_UpdateTexture(handle, nullptr, painting.Straight().data(), width * 4);
    SDL_SetTextureBlendMode(handle, isOpaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
}

const Texture& Textures::Keep(const std::string& key, const Painting& painting) {
    return kept.Keep(key, Texture(renderer, painting), std::size_t(painting.width) * painting.height * 4 + 64);
}

// Scales count as equal when they round to the same 1/4096: 1.0 and 1.0001 both give 4096.
static int StepOf(float scale) { return int(scale * 4096 + 0.5f); }

float Textures::SharpnessFor(const std::string& thing, float wanted, bool isMoving, bool isCostly) {
    wanted = float(StepOf(wanted)) / 4096;   // at its turning point a breathing button hardly grows any more
    float* known = sharpness.Find(thing);
    if (!known) return sharpness.Keep(thing, wanted);
    // With 1 wanted, a costly thing at rest keeps a known 1.5, while 0.9 or 2.5 is replaced.
    bool isSharpEnough = isCostly && *known > wanted * 0.999f && *known <= wanted * 2;
    if (!isMoving && !isSharpEnough) *known = wanted;
    return *known;
}

bool Textures::Rests(float scale) {
    scales.insert(StepOf(scale));
    return isFirstFrame || scalesBefore.contains(StepOf(scale));
}

void Textures::Forget() {
    kept.Clear();
    sharpness.Clear();
}

void Textures::EndFrame() {
    if (std::exchange(isCleaning, false)) kept.ForgetUnwanted();
    else kept.NextRound();
    kept.Trim();
    sharpness.Trim();
    scalesBefore = std::exchange(scales, {});
    isFirstFrame = false;
}

}
