/*
 * Opens fonts with SDL_ttf, finds one that has the letters of a text, and renders lines and emoji
 * into paintings. Letter fonts are cached by size, edge and source, while emoji are rendered once
 * at a fixed size and resized for each request. Measuring and writing choose their font in the
 * same way, so that widths match what is drawn. The caches and the list of added fonts are shared
 * without a lock, so calls must not overlap.
 */
#include "engine/draw/Fonts.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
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

/// Those that came as content; their bytes are read as long as they are open.
std::vector<AssetRef> added;

// The font closes its stream, but bytes of content are only pointed to, so the asset must outlive
// the font.
TTF_Font* Open(const char* file, int size, unsigned dotsPerInch = 72, const Asset* content = nullptr) {
    static const bool isReady = TTF_Init() == 0;
    SDL_RWops* bytes = content ? SDL_RWFromConstMem(content->bytes.data(), int(content->bytes.size())) : SDL_RWFromFile(file, "rb");
    TTF_Font* font = isReady && bytes ? TTF_OpenFontDPIRW(bytes, true, size, dotsPerInch, dotsPerInch) : nullptr;
    if (!font) Log::Error("The font {0} can't be opened: {1}", file, TTF_GetError());
    return font;
}

/// Sizes go in quarters of a pixel. The font is one of those added, or the system's.
TTF_Font* OpenLetters(float size, int edge, const Asset* content) {
    using Font = std::unique_ptr<TTF_Font, void (*)(TTF_Font*)>;
    static Cache<Font> fonts(64);
    // At 1 point and 18 dots per inch for each quarter, a quarter makes 18/72 of a pixel. Size 26
    // gives 104 quarters, 1872 dots per inch and so 26 pixels. Less than one pixel is never asked
    // for.
    int quarters = std::max(4, int(size * 4 + 0.5f));
    std::string key = std::to_string(quarters) + "/" + std::to_string(edge) + "/" + (content ? content->address : "");
    if (Font* known = fonts.Find(key)) return known->get();
    fonts.Trim();
    TTF_Font* font =
        fonts.Keep(key, Font(Open(content ? content->address.c_str() : lettersFile, 1, unsigned(quarters) * 18, content), TTF_CloseFont))
            .get();
    // A font that failed is kept as null too, so the error isn't logged again while the entry
    // lasts.
    if (!font) return nullptr;
    TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
    // The outline is a setting of the font itself, which is why the edge is part of the key.
    if (edge) TTF_SetFontOutline(font, edge);
    return font;
}

// Needs `at` inside the text and moves it past the letter, stopping at the end if the letter is
// cut short. For é, C3 A9, the first byte leaves 3, and 3 << 6 | 29 gives E9.
Uint32 NextLetter(std::string_view text, std::size_t& at) {
    unsigned char first = text[at++];
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    Uint32 letter = more ? first & (0x3F >> more) : first;
    for (; more > 0 && at < text.size(); --more) letter = letter << 6 | (text[at++] & 0x3F);
    return letter;
}

bool HasLetters(TTF_Font* font, std::string_view text) {
    for (std::size_t at = 0; font && at < text.size();)
        if (!TTF_GlyphIsProvided32(font, NextLetter(text, at))) return false;
    // Without a font the answer is no; an open font has all letters of an empty text.
    return font;
}

/// The first font that has every letter, else the system's.
TTF_Font* LettersFor(std::string_view text, float size, int edge) {
    TTF_Font* first = OpenLetters(size, edge, nullptr);
    if (added.empty() || HasLetters(first, text)) return first;
    for (const AssetRef& each : added)
        if (TTF_Font* font = OpenLetters(size, edge, each.get()); HasLetters(font, text)) return font;
    return first;
}

/// The library gives emoji with colours that are multiplied by their alpha, and letters without.
Painting Render(TTF_Font* font, const std::string& text, Color ink, bool isEmoji = false) {
    if (!font) return {};
    Surface surface(TTF_RenderUTF8_Blended(font, text.c_str(), {ink.r, ink.g, ink.b, ink.a}));
    return surface ? Painting(surface->pixels, surface->w, surface->h, surface->pitch, isEmoji) : Painting();
}

// At least one pixel; size 26 gives 1.82, rounded to 2.
int EdgeWidth(float size) { return std::max(1, int(size * 0.07f + 0.5f)); }

}

void Fonts::Add(AssetRef font) {
    if (font && std::ranges::find(added, font) == added.end()) added.push_back(std::move(font));
}

float Fonts::WidthOf(std::string_view text, float size) {
    int width = 0;
    if (TTF_Font* font = LettersFor(text, measuredSize, 0); font && !text.empty())
        TTF_SizeUTF8(font, std::string(text).c_str(), &width, nullptr);
    // Measured at one large size and scaled down, because hinting and rounding at each size would
    // make widths grow unevenly.
    return float(width) * size / measuredSize;
}

// The shadow lies one edge lower than the outline and so reaches two edges below the letters. Size
// 26 has an edge of 2, which gives 5.
float Fonts::EdgeOf(float size) { return float(EdgeWidth(size)) * 2 + 1; }

void Fonts::Write(Painting& painting, std::string_view text, Vec2 at, const Letters& letters) {
    if (text.find_first_not_of(' ') == text.npos) return;
    std::string line(text);
    Painting face = Render(LettersFor(line, letters.size, 0), line, letters.ink);
    // The face is centred in the line's height, so fonts of different heights sit on the same
    // middle.
    int x = int(std::lround(at.x)), y = int(std::lround(at.y + (letters.size * lineHeight - float(face.height)) / 2));
    // Shadow, outline and face go on in this order, each over the last. The outlined picture is
    // larger by one edge on every side, hence the step back by an edge.
    if (letters.edge.a > 0) {
        int edge = EdgeWidth(letters.size);
        Painting around = Render(LettersFor(line, letters.size, edge), line, letters.edge);
        painting.Put(around, x - edge, y, 0.55f);
        painting.Put(around, x - edge, y - edge);
    }
    // A second copy to the right thickens the strokes. At size 16 it stands 1 pixel over with a
    // strength of 0.72, so small letters don't clog.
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
    // The smaller ratio wins and keeps the proportions: 100 by 50 in a place of 50 by 50 becomes
    // 50 by 25.
    float scale = std::min(float(width) / float(original->width), float(height) / float(original->height));
    return original->Resized(std::max(1, int(float(original->width) * scale)), std::max(1, int(float(original->height) * scale)));
}

}
