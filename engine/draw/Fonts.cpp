#include "engine/draw/Fonts.h"
#include "engine/Log.h"
#include "engine/draw/Cache.h"
#include <SDL2/SDL_ttf.h>
#include <memory>

namespace velmora {

namespace {

constexpr const char* lettersFile = "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf";
constexpr const char* emojiFile = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
constexpr int emojiSize = 109;   // the only one that the font has
constexpr int measuredSize = 96;

struct Surface : std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> {
    explicit Surface(SDL_Surface* surface) : unique_ptr(surface, SDL_FreeSurface) {}
};

TTF_Font* Open(const char* file, int size, unsigned dotsPerInch = 72) {
    static const bool isReady = TTF_Init() == 0;
    TTF_Font* font = isReady ? TTF_OpenFontDPI(file, size, dotsPerInch, dotsPerInch) : nullptr;
    if (!font) Log::Error("The font {0} can't be opened: {1}", file, TTF_GetError());
    return font;
}

/// Sizes go in quarters of a pixel.
TTF_Font* LettersOf(float size, int edge) {
    using Font = std::unique_ptr<TTF_Font, void (*)(TTF_Font*)>;
    static Cache<Font> fonts(64);
    int quarters = std::max(4, int(size * 4 + 0.5f));
    std::string key = std::to_string(quarters) + "/" + std::to_string(edge);
    if (Font* known = fonts.Find(key)) return known->get();
    fonts.Trim();
    TTF_Font* font = fonts.Keep(key, Font(Open(lettersFile, 1, unsigned(quarters) * 18), TTF_CloseFont)).get();
    if (!font) return nullptr;
    TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
    if (edge) TTF_SetFontOutline(font, edge);
    return font;
}

/// The library gives emoji with colours that are multiplied by their alpha, and letters without.
Painting Render(TTF_Font* font, const std::string& text, Color ink, bool isEmoji = false) {
    if (!font) return {};
    Surface surface(TTF_RenderUTF8_Blended(font, text.c_str(), {ink.r, ink.g, ink.b, ink.a}));
    return surface ? Painting(surface->pixels, surface->w, surface->h, surface->pitch, isEmoji) : Painting();
}

int EdgeWidth(float size) { return std::max(1, int(size * 0.07f + 0.5f)); }

}

float Fonts::WidthOf(std::string_view text, float size) {
    int width = 0;
    if (TTF_Font* font = LettersOf(measuredSize, 0); font && !text.empty()) TTF_SizeUTF8(font, std::string(text).c_str(), &width, nullptr);
    return float(width) * size / measuredSize;
}

float Fonts::EdgeOf(float size) { return float(EdgeWidth(size)) * 2 + 1; }

void Fonts::Write(Painting& painting, std::string_view text, Vec2 at, const Letters& letters) {
    if (text.find_first_not_of(' ') == text.npos) return;
    std::string line(text);
    Painting face = Render(LettersOf(letters.size, 0), line, letters.ink);
    int x = int(std::lround(at.x)), y = int(std::lround(at.y + (letters.size * lineHeight - float(face.height)) / 2));
    if (letters.edge.a > 0) {
        int edge = EdgeWidth(letters.size);
        Painting around = Render(LettersOf(letters.size, edge), line, letters.edge);
        painting.Put(around, x - edge, y, 0.55f);
        painting.Put(around, x - edge, y - edge);
    }
    if (float heavier = letters.size * 0.045f; letters.isHeavy)
        painting.Put(face, x + std::max(1, int(heavier + 0.5f)), y, std::min(1.f, heavier));
    painting.Put(face, x, y);
}

Painting Fonts::Glyph(std::string_view glyph, int width, int height) {
    static Cache<Painting> originals(256);
    static TTF_Font* font = Open(emojiFile, emojiSize);
    std::string key(glyph);
    Painting* original = originals.Find(key);
    if (!original) {
        originals.Trim();
        original = &originals.Keep(key, Render(font, key, {}, true));
    }
    if (original->width == 0 || width <= 0 || height <= 0) return {};
    float scale = std::min(float(width) / float(original->width), float(height) / float(original->height));
    return original->Resized(std::max(1, int(float(original->width) * scale)), std::max(1, int(float(original->height) * scale)));
}

}
