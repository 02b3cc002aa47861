#pragma once
#include "engine/draw/Canvas.h"
#include <SDL2/SDL_render.h>
#include <span>

namespace velmora {

/// Brings strokes to the screen: each by itself, or where a group fades or is cut round, together.
class StrokePlayer {
public:
    StrokePlayer(SDL_Renderer* renderer, Textures& textures, int width, int height) : renderer(renderer), textures(textures) {
        SetSize(width, height);
    }
    StrokePlayer(const StrokePlayer&) = delete;
    ~StrokePlayer();

    void SetSize(int width, int height);
    /// What they show, in its upper left corner, until the next call.
    SDL_Texture* Play(std::span<const Stroke> strokes);

private:
    void DropSheets();
    void PlayAll(std::span<const Stroke> strokes, float alpha);
    void PlayGroup(const Stroke& group, std::span<const Stroke> members, float alpha);
    void PlayFaded(const Stroke& group, std::span<const Stroke> members, float alpha);
    void PlayRound(const Stroke& group, std::span<const Stroke> members, float alpha);
    void Draw(const Stroke& stroke, float alpha);
    SDL_Texture* Sheet(std::size_t number);
    void AimAt(std::size_t sheet);

    SDL_Renderer* renderer;
    Textures& textures;
    int width = 0, height = 0;
    int sheetWidth = 0, sheetHeight = 0;
    std::vector<SDL_Texture*> sheets;   // at least as large as the screen; a group that needs one takes the next
    std::size_t target = 0, taken = 1;
};

}
