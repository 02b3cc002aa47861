/*
 * Plays a flat list of strokes onto sheets, textures at least as large as the screen, and hands
 * back the first. A stroke with members is a group, and its members follow it in the list. A group
 * that fades as a whole or has round corners borrows the next sheet, counted in `taken`, and gives
 * it back before it returns, so nested groups use the sheets like a stack. SetSize must not come
 * during Play, as it may destroy them.
 */
#include "engine/draw/StrokePlayer.h"
#include "engine/draw/Textures.h"
#include <numbers>

namespace velmora {

namespace {

// Rounds outwards so that no touched pixel is lost: a start of 10.2 with a width of 5 covers 10 to
// 16, so 6 pixels.
SDL_Rect Whole(Rect r) {
    int left = int(std::floor(r.x)), top = int(std::floor(r.y));
    return {left, top, int(std::ceil(r.x + r.w)) - left, int(std::ceil(r.y + r.h)) - top};
}

// Strokes that don't touch can fade one by one, since none shines through another. Every pair is
// compared, but of six strokes at most, and a group among them gives false.
bool StandApart(std::span<const Stroke> strokes) {
    if (strokes.size() > 6) return false;
    for (std::size_t i = 0; i < strokes.size(); ++i) {
        if (strokes[i].members > 0) return false;
        for (std::size_t j = 0; j < i; ++j)
            if (strokes[i].bounds.Touches(strokes[j].bounds)) return false;
    }
    return true;
}

/// Where one round corner of a mask lies on the screen, and which part of an oval has its shape.
struct Corner {
    SDL_Rect place, part;
};

std::vector<Corner> CornersOf(SDL_Rect mask, int radius, SDL_Rect screen) {
    std::vector<Corner> corners;
    for (int right : {0, 1})
        for (int low : {0, 1}) {
            SDL_Rect all{mask.x + right * (mask.w - radius), mask.y + low * (mask.h - radius), radius, radius}, seen;
            if (!SDL_IntersectRect(&all, &screen, &seen)) continue;
            // The oval's painting is twice the radius wide, so with radius 20 the lower right
            // corner starts at 20, 20 in it. What the screen cuts off on the left or above is
            // added to that.
            corners.push_back({seen, {seen.x - all.x + right * radius, seen.y - all.y + low * radius, seen.w, seen.h}});
        }
    return corners;
}

/// White inside of an oval and black around it, or the other way round.
Painting PaintOval(int radius, bool isInside) {
    Color oval = isInside ? Color{} : Color{0, 0, 0}, around = isInside ? Color{0, 0, 0} : Color{};
    Rect all{0, 0, 2.f * float(radius), 2.f * float(radius)};
    Painting painting(2 * radius, 2 * radius);
    painting.Fill(Outline::Box(all, 0), {{around}});
    painting.Fill(Outline::Oval(all), {{oval}});
    return painting;
}

}

StrokePlayer::~StrokePlayer() { DropSheets(); }

void StrokePlayer::DropSheets() {
    for (SDL_Texture* sheet : sheets) SDL_DestroyTexture(sheet);
    sheets.clear();
}

/// SDL keeps some memory for each size that a target ever had: there are few.
void StrokePlayer::SetSize(int newWidth, int newHeight) {
    constexpr int step = 512;
    width = newWidth, height = newHeight;
    if (width <= sheetWidth && height <= sheetHeight) return;
    DropSheets();
    // Rounded up to whole steps: 1920 by 1080 becomes 2048 by 1536. Sheets never shrink, so a
    // smaller window keeps them.
    sheetWidth = std::max(sheetWidth, (width + step - 1) / step * step);
    sheetHeight = std::max(sheetHeight, (height + step - 1) / step * step);
}

SDL_Texture* StrokePlayer::Sheet(std::size_t number) {
    while (sheets.size() <= number) {
        sheets.push_back(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_TARGET, sheetWidth, sheetHeight));
        SDL_SetTextureBlendMode(sheets.back(), SDL_BLENDMODE_NONE);
    }
    return sheets[number];
}

void StrokePlayer::AimAt(std::size_t sheet) {
    target = sheet;
    SDL_SetRenderTarget(renderer, Sheet(sheet));
}

SDL_Texture* StrokePlayer::Play(std::span<const Stroke> strokes) {
    AimAt(0);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    PlayAll(strokes, 1);
    SDL_SetRenderTarget(renderer, nullptr);
    return Sheet(0);
}

void StrokePlayer::PlayAll(std::span<const Stroke> strokes, float alpha) {
    // Steps over a group's members too, nested ones included: a group at 2 with 3 members is
    // followed by the stroke at 6.
    for (std::size_t i = 0; i < strokes.size(); i += 1 + strokes[i].members) {
        if (strokes[i].members == 0) Draw(strokes[i], alpha);
        else PlayGroup(strokes[i], strokes.subspan(i + 1, strokes[i].members), alpha);
    }
}

void StrokePlayer::PlayGroup(const Stroke& group, std::span<const Stroke> members, float alpha) {
    alpha *= float(group.tint.a) / 255;
    if (group.radius > 0) return PlayRound(group, members, alpha);
    // A group that is opaque, or whose strokes stand apart, needs no sheet of its own and passes
    // its alpha on to the members.
    if (alpha >= 1 || StandApart(members)) return PlayAll(members, alpha);
    PlayFaded(group, members, alpha);
}

/// Onto a copy of what is below, and that copy then shines through the more the less the group has faded.
void StrokePlayer::PlayFaded(const Stroke& group, std::span<const Stroke> members, float alpha) {
    SDL_Rect place = Whole(group.bounds);
    std::size_t below = target;
    AimAt(taken++);
    SDL_RenderCopy(renderer, Sheet(below), &place, &place);
    // Members are played at full strength here. With alpha 0.4 each pixel then becomes 0.4 of this
    // copy and 0.6 of what was there; where no member drew, both are the same and nothing changes.
    PlayAll(members, 1);
    SDL_Texture* copy = Sheet(--taken);
    AimAt(below);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetTextureBlendMode(copy, SDL_BLENDMODE_BLEND);
    SDL_SetTextureAlphaMod(copy, std::uint8_t(alpha * 255 + 0.5f));
    SDL_RenderCopy(renderer, copy, &place, &place);
    // Other steps copy sheets as they are, so this one has to lose its fading again.
    SDL_SetTextureAlphaMod(copy, 255);
    SDL_SetTextureBlendMode(copy, SDL_BLENDMODE_NONE);
}

/// Only the corners need care: what was there comes back where the mask is empty.
void StrokePlayer::PlayRound(const Stroke& group, std::span<const Stroke> members, float alpha) {
    int radius = int(std::ceil(group.radius));
    std::vector<Corner> corners = CornersOf(Whole(group.mask), radius, {0, 0, width, height});
    std::string key = "corners" + std::to_string(radius);
    SDL_Texture* inside = textures.Get(key + "+", [&] { return PaintOval(radius, true); }).handle;
    SDL_Texture* outside = textures.Get(key + "-", [&] { return PaintOval(radius, false); }).handle;
    SDL_SetTextureBlendMode(inside, SDL_BLENDMODE_MOD);
    SDL_SetTextureBlendMode(outside, SDL_BLENDMODE_MOD);

    std::size_t below = target;
    SDL_Texture* kept = Sheet(taken);
    AimAt(taken++);
    for (const Corner& corner : corners) {
        SDL_RenderCopy(renderer, Sheet(below), &corner.place, &corner.place);
        // Multiplying by the outside mask leaves the old picture only beyond the curve, and black
        // within it.
        SDL_RenderCopy(renderer, outside, &corner.part, &corner.place);
    }
    AimAt(below);
    PlayAll(members, alpha);
    // The last member's clip still holds here and could cut the corners.
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetTextureBlendMode(kept, SDL_BLENDMODE_ADD);
    for (const Corner& corner : corners) {
        // Now the new picture keeps only what lies within the curve, and the old one is added: a
        // rim pixel covered by a quarter gets 0.25 of the new and 0.75 of the old.
        SDL_RenderCopy(renderer, inside, &corner.part, &corner.place);
        SDL_RenderCopy(renderer, kept, &corner.place, &corner.place);
    }
    SDL_SetTextureBlendMode(kept, SDL_BLENDMODE_NONE);
    --taken;
}

/// What a clock's hand has passed over, as triangles around the middle.
static void DrawSector(SDL_Renderer* renderer, const Stroke& stroke, std::uint8_t opacity) {
    int width = 1, height = 1;
    SDL_QueryTexture(stroke.texture, nullptr, nullptr, &width, &height);
    const Transform turned = Transform::Of({}, {stroke.isMirrored ? -1.f : 1.f, 1}, stroke.turn, {});
    const Vec2 middle = stroke.place.Centre(), half{stroke.place.w / 2, stroke.place.h / 2};
    std::vector<SDL_Vertex> corners;
    auto add = [&](Vec2 at) {   // from -1 to 1
        const Vec2 seen = middle + turned(at * half);
        const Vec2 source = stroke.source.Centre() + Vec2{stroke.source.w / 2, stroke.source.h / 2} * at;
        corners.push_back({{seen.x, seen.y},
                           {stroke.tint.r, stroke.tint.g, stroke.tint.b, opacity},
                           {source.x / float(width), source.y / float(height)}});
    };
    add({});
    add({0, -1});
    constexpr Vec2 edges[] = {{1, -1}, {1, 1}, {-1, 1}, {-1, -1}};
    // The hand passes the corners at 1/8, 3/8, 5/8 and 7/8 of the way round. Half way, 4 is above
    // 1 and 3 but not 5, so two corners are added, and then the hand at the middle of the bottom.
    for (int i = 0; i < 4 && stroke.around * 8 > float(2 * i + 1); ++i) add(edges[i]);
    const float angle = stroke.around * 2 * std::numbers::pi_v<float>;
    const Vec2 hand{std::sin(angle), -std::cos(angle)};
    add(hand * (1 / std::max(std::abs(hand.x), std::abs(hand.y))));

    std::vector<int> triangles;
    for (int i = 2; i < int(corners.size()); ++i) triangles.insert(triangles.end(), {0, i - 1, i});
    SDL_RenderGeometry(renderer, stroke.texture, corners.data(), int(corners.size()), triangles.data(), int(triangles.size()));
}

void StrokePlayer::Draw(const Stroke& stroke, float alpha) {
    SDL_Rect clip = Whole(stroke.clip);
    SDL_RenderSetClipRect(renderer, &clip);
    std::uint8_t opacity = std::uint8_t(float(stroke.tint.a) * alpha + 0.5f);
    SDL_SetTextureColorMod(stroke.texture, stroke.tint.r, stroke.tint.g, stroke.tint.b);
    SDL_SetTextureAlphaMod(stroke.texture, opacity);
    SDL_BlendMode mode;
    SDL_GetTextureBlendMode(stroke.texture, &mode);
    // A texture without blending would ignore its alpha, so a faded one blends. The mode is put
    // back because another stroke may share the texture; tint and alpha are set anew for each
    // stroke.
    const bool hasOwnMode = stroke.isLight || opacity < 255;
    if (hasOwnMode) SDL_SetTextureBlendMode(stroke.texture, stroke.isLight ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
    SDL_Rect source = Whole(stroke.source);
    SDL_FRect place{stroke.place.x, stroke.place.y, stroke.place.w, stroke.place.h};
    if (stroke.around < 1) DrawSector(renderer, stroke, opacity);
    else if (stroke.turn == 0 && !stroke.isMirrored) SDL_RenderCopyF(renderer, stroke.texture, &source, &place);
    else
        SDL_RenderCopyExF(renderer, stroke.texture, &source, &place, stroke.turn, nullptr,
                          stroke.isMirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE);
    if (hasOwnMode) SDL_SetTextureBlendMode(stroke.texture, mode);
}

}
