/*
 * Turns text with markup into pieces, each with one look and a place, and paints them. Read
 * gathers letters and sprites into a word, EndWord moves the word to the line or starts a new one,
 * and PlaceLine hands the finished line to the layout. Places are settled only after the last
 * line, when the widest is known. Layouts are cached by text, font size and width.
 */
#include "engine/draw/TextLayout.h"
#include "engine/draw/Cache.h"
#include "engine/draw/Emoji.h"
#include "engine/draw/Pictures.h"
#include <charconv>

namespace velmora {

/// Reads the markup and puts word after word where it fits.
class TextBreaker {
public:
    // The lowest style is the plain one; ReadTag never takes it off, so styles.back() can be used
    // anywhere.
    TextBreaker(TextLayout& layout, float fontSize, float maxWidth) : layout(layout), maxWidth(maxWidth), styles(1) {
        styles[0].size = fontSize;
    }

    void Read(std::string_view text) {
        while (!text.empty()) {
            std::size_t end = std::min(text.find_first_of(" \n<"), text.size());
            if (end > 0) AddLetters(text.substr(0, end));
            if (end == text.size()) break;
            char mark = text[end];
            text.remove_prefix(end + 1);
            if (mark == '\n') EndLine();
            else if (mark == ' ') EndWord(), ++spaces;
            else if (std::size_t close = text.find('>'); close != text.npos && ReadTag(text.substr(0, close)))
                text.remove_prefix(close + 1);
            else AddToWord("<", false);
        }
        EndLine();
        // Centring waits for the widest line: in a layout 200 wide a line of 120 moves by 40. An
        // align tag holds for the whole text wherever it stands, and the last one counts.
        for (TextLayout::Piece& piece : layout.pieces) piece.x += isLeft ? 0 : (layout.size.x - lines[piece.line].width) / 2;
        for (TextLayout::Piece& piece : layout.pieces) {
            const Line& line = lines[piece.line];
            // A piece smaller than the tallest of its line stands in the middle of the line's
            // height.
            piece.y = line.top + (line.height - piece.size * Fonts::lineHeight) / 2;
        }
    }

private:
    using Piece = TextLayout::Piece;
    struct Line {
        float top, height, width;
    };

    // False means that this isn't a tag: Read then keeps the bracket as a letter and goes on right
    // behind it, so such text is shown as written.
    bool ReadTag(std::string_view tag) {
        std::size_t equals = tag.find('=');
        std::string_view name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        if (name == "br") return EndLine(), true;
        if (name == "align") return isLeft = value == "left", true;
        if (name == "sprite" && !value.empty()) return AddToWord(value, true), true;
        if (name == "/b" || name == "/color" || name == "/size") {
            // Closing tags don't look at what they close: each takes off the newest style.
            if (styles.size() > 1) styles.pop_back();
            return true;
        }
        Piece style = styles.back();
        if (name == "b") style.isHeavy = true;
        else if (name == "color") {
            try {
                style.ink = ToColor(value);
            } catch (const std::exception&) { return false; }
        } else if (name != "size" || std::from_chars(value.data(), value.data() + value.size(), style.size).ec != std::errc() ||
                   !(style.size > 0))
            return false;
        styles.push_back(style);
        return true;
    }

    /// Emoji stand among the letters as pictures.
    void AddLetters(std::string_view text) {
        std::size_t at = 0;
        while (at < text.size()) {
            const std::size_t length = LengthOfEmoji(text.substr(at));
            // Walks on byte by byte until an emoji starts or the text ends. With two plain letters
            // before an emoji `at` is 2: the letters go as one piece, then the emoji, and the rest
            // starts again at 0.
            if (length == 0 && ++at < text.size()) continue;
            if (at > 0) AddToWord(text.substr(0, at), false);
            if (length > 0) AddToWord(text.substr(at, length), true);
            text.remove_prefix(at + length);
            at = 0;
        }
    }

    void AddToWord(std::string_view text, bool isSprite) {
        Piece piece = styles.back();
        piece.text = text;
        piece.isSprite = isSprite;
        piece.width = WidthOf(piece);
        word.push_back(std::move(piece));
    }

    static float WidthOf(const Piece& piece) { return piece.isSprite ? piece.size * 1.25f : Fonts::WidthOf(piece.text, piece.size); }
    static bool LooksAlike(const Piece& a, const Piece& b) {
        return !a.isSprite && !b.isSprite && a.isHeavy == b.isHeavy && a.size == b.size && a.ink == b.ink;
    }

    void EndWord() {
        if (word.empty()) return;
        // Tries the word on a copy of the line. If that is too wide, the line is placed as it was
        // and the word opens the next without the spaces; a word too wide for any line stays
        // whole. With maxWidth 0 nothing is broken here.
        std::vector<Piece> longer = line;
        Append(longer, std::string(std::size_t(spaces), ' '));
        if (maxWidth > 0 && !line.empty() && Width(longer) > maxWidth + 0.01f) {
            PlaceLine();
            longer.clear();
            Append(longer, "");
        }
        line = std::move(longer);
        word.clear();
        spaces = 0;
    }

    /// A line in one look stays one piece: letters stand as close as the font wants them.
    void Append(std::vector<Piece>& to, const std::string& gap) const {
        bool isFirst = true;
        for (Piece piece : word) {
            if (isFirst) piece.text = piece.isSprite ? piece.text : gap + piece.text;
            // A sprite's text is its name, so the spaces before it need a piece of their own.
            if (isFirst && piece.isSprite && !gap.empty()) {
                Piece space = piece;
                space.isSprite = false;
                space.text = gap;
                space.width = WidthOf(space);
                to.push_back(space);
            }
            isFirst = false;
            if (!to.empty() && LooksAlike(to.back(), piece)) {
                to.back().text += piece.text;
                to.back().width = WidthOf(to.back());
                continue;
            }
            piece.width = WidthOf(piece);
            to.push_back(std::move(piece));
        }
    }

    static float Width(const std::vector<Piece>& pieces) {
        float width = 0;
        for (const Piece& piece : pieces) width += piece.width;
        return width;
    }

    void EndLine() {
        EndWord();
        PlaceLine();
        spaces = 0;
    }

    void PlaceLine() {
        // An empty line is as high as the current style, so two line breaks in a row leave a gap.
        float height = line.empty() ? styles.back().size : 0, x = 0;
        for (Piece& piece : line) {
            height = std::max(height, piece.size);
            piece.x = x;
            piece.line = lines.size();
            x += piece.width;
            layout.pieces.push_back(std::move(piece));
        }
        line.clear();
        lines.push_back({layout.size.y, height * Fonts::lineHeight, x});
        layout.size = {std::max(layout.size.x, x), layout.size.y + height * Fonts::lineHeight};
    }

    TextLayout& layout;
    float maxWidth;
    std::vector<Piece> styles, word, line;
    std::vector<Line> lines;
    int spaces = 0;
    bool isLeft = false;
};

const TextLayout& TextLayout::Of(std::string_view text, float fontSize, float maxWidth) {
    static Cache<TextLayout> layouts(4096);
    std::string key(text);
    // With the bytes of both numbers in the key, one text in two sizes makes two entries.
    key.append(reinterpret_cast<const char*>(&fontSize), sizeof fontSize).append(reinterpret_cast<const char*>(&maxWidth), sizeof maxWidth);
    if (TextLayout* known = layouts.Find(key)) return *known;
    layouts.Trim();
    TextLayout layout;
    layout.fontSize = fontSize;
    // Empty text skips the reader, which would add one empty line.
    if (!text.empty()) TextBreaker(layout, fontSize, maxWidth).Read(text);
    return layouts.Keep(key, std::move(layout));
}

Painting TextLayout::Paint(float scale, Color ink, Color edge) const {
    float margin = Margin(fontSize * scale);
    Painting painting(int(std::ceil(size.x * scale + 2 * margin)), int(std::ceil(size.y * scale + 2 * margin)));
    // A piece's own ink wins, but one with alpha 0 gives way to the ink passed in.
    for (const Piece& piece : pieces) {
        Vec2 at = Vec2{piece.x, piece.y} * scale + Vec2{margin, margin};
        if (piece.isSprite) {
            // A sprite of size 40 takes 50 units of the line and is painted at 0.94 of that,
            // centred in its room.
            int side = int(piece.width * scale * 0.94f);
            Painting glyph =
                Pictures::IsPicture(piece.text) ? Pictures::Paint(piece.text, side, side) : Fonts::Glyph(piece.text, side, side);
            float middle = piece.size * scale * Fonts::lineHeight / 2;
            painting.Put(glyph, int(at.x + (piece.width * scale - float(glyph.width)) / 2), int(at.y + middle - float(glyph.height) / 2));
        } else Fonts::Write(painting, piece.text, at, {piece.size * scale, piece.isHeavy, piece.ink.a ? piece.ink : ink, edge});
    }
    return painting;
}

}
