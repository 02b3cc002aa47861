#pragma once
#include "engine/draw/Fill.h"
#include "engine/draw/Geometry.h"
#include <string_view>
#include <vector>

struct SDL_Texture;

namespace velmora {

class Node;
class Textures;
struct Texture;

/// One picture on its way to the screen, in pixels; or a group, which stands before what belongs to it.
struct Stroke {
    SDL_Texture* texture = nullptr;
    Rect source, place;   // the place before it is turned
    float turn = 0;
    bool isMirrored = false;
    bool isLight = false;   // makes what is below brighter
    float around = 1;       // the share that shows, like a clock's hand
    Color tint;
    Rect clip, bounds;   // where it shows at most

    std::size_t members = 0;   // of a group
    Rect mask;                 // a group shows only inside, with these round corners
    float radius = 0;
};

/// Draws in canvas units. What Push and Clip begin, Pop ends.
class Canvas {
public:
    Canvas(Textures& textures, Vec2 pixels, float pixelsPerUnit);

    /// All that follows is moved, turned and scaled around a point; with alpha it fades as one picture.
    void Push(Vec2 move, Vec2 scale, float turn, Vec2 around, float alpha);
    /// All that follows shows only inside. What is turned is cut by the upright box around the place.
    void Clip(Rect inside, float radius);
    /// All pictures that follow are multiplied by a colour.
    void Tint(Color color);
    /// All that follows falls as light on what is there. A thing drawn once more shines.
    void Light(float strength);
    void Pop();
    std::size_t Depth() const { return layers.size(); }

    /// A panel in the colours of a skin: "green", "window", "card".
    void Panel(Rect place, std::string_view skin, float radius, Fill fill = {});
    /// A glyph keeps its proportions inside the place; a picture by asset key covers it.
    void Sprite(Rect place, std::string_view sprite, Color tint = {}, Fill fill = {});
    /// Text with markup, centred in the place, broken into lines where it is too narrow. The edge surrounds the letters.
    void Text(Rect place, std::string_view text, float fontSize, Color ink, Color edge = {0, 0, 0, 0});
    void Shape(Rect place, float radius, Color top, Color bottom);
    /// A thick line, moved to its place.
    void Line(Vec2 move, const std::vector<Vec2>& line, float width, Color color);

    /// Draws a node with all below it.
    void Draw(Node& root);

    /// The nearest place with whole pixels: what stands beside it leaves no gap.
    Rect OnWholePixels(Rect place) const;
    /// Whether something in that place could be seen.
    bool Shows(Rect place) const;
    const std::vector<Stroke>& Strokes() const { return strokes; }

private:
    struct Layer {
        Transform transform;
        Rect clip;
        std::size_t group;   // the stroke that holds the layer together, or none
        float scale;         // pixels for each unit
        bool isMoving;       // something above grows or shrinks just now
        Color tint;
        float light = 0;
    };
    static constexpr std::size_t noGroup = ~std::size_t(0);

    std::size_t BeginGroup();
    /// `margin`: how far the texture reaches over the place, in pixels.
    void Put(const Texture& texture, Rect place, float margin, Color tint = {}, Fill fill = {});
    bool HidesAll(const Stroke& stroke) const;
    struct Painted {
        const Texture& texture;
        float scale;
    };
    /// The painting of a thing, made with `paint(scale)` where there is none yet.
    template <class Paint> Painted Find(std::string thing, Rect place, Paint&& paint, bool isCostly = false);

    Textures& textures;
    std::vector<Layer> layers;
    std::vector<Stroke> strokes;
};

/// How much room a text takes, in canvas units; drawing uses the same lines.
Vec2 MeasureText(std::string_view text, float fontSize, float maxWidth = 0);

}
