#pragma once
#include "engine/draw/Canvas.h"
#include <SDL2/SDL_render.h>
#include <span>

namespace velmora {

/// Brings strokes to the screen: each by itself, or where a group fades or is cut round, together.
class StrokePlayer {
public:
    StrokePlayer(SDL_Renderer* renderer, Textures& textures, int width, int height)
        : renderer(renderer), textures(textures), width(width), height(height) {}
    StrokePlayer(const StrokePlayer&) = delete;
    ~StrokePlayer();

    /// What they show, until the next call.
    SDL_Texture* Play(std::span<const Stroke> strokes);

private:
    void PlayAll(std::span<const Stroke> strokes, float alpha);
    void PlayGroup(const Stroke& group, std::span<const Stroke> members, float alpha);
    void PlayFaded(const Stroke& group, std::span<const Stroke> members, float alpha);
    void PlayRound(const Stroke& group, std::span<const Stroke> members, float alpha);
    void Draw(const Stroke& stroke, float alpha);
    SDL_Texture* Sheet(std::size_t number);
    void AimAt(std::size_t sheet);

    SDL_Renderer* renderer;
    Textures& textures;
    int width, height;
    std::vector<SDL_Texture*> sheets;   // as large as the screen; a group that needs one takes the next
    std::size_t target = 0, taken = 1;
};

}
