/*
 * Checks drawing by its result: most fixture tests build nodes or call the canvas, and compare
 * single pixels with the colours worked out for them. See leads the way: a canvas at one pixel per
 * unit collects strokes, the player plays them into a target, the pixels are read back, and At
 * looks one up. The fixture makes its own renderer, textures and root node for each test. The
 * tests without it look at ways, paintings, pictures, the screen and fonts directly.
 */
#include "engine/asset/Assets.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Skins.h"
#include "engine/draw/StrokePlayer.h"
#include "engine/draw/Textures.h"
#include "engine/draw/WarpText.h"
#include "engine/draw/Way.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Component.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

constexpr Color red{200, 0, 0}, green{0, 200, 0}, blue{0, 0, 200};

/// Fills its node's place with one colour.
class Colored : public Component {
public:
    Color color;
    float radius = 0;

private:
    void OnDraw(Canvas& canvas) override { canvas.Shape(node->rect, radius, color, color); }
};

struct CanvasTest : testing::Test {
    static constexpr int width = 400, height = 300;

    CanvasTest() { root->rect = {0, 0, float(width), float(height)}; }
    // The order matters: the player uses the textures, those belong to the renderer, and the
    // renderer draws into the surface, so each goes before what it stands on.
    ~CanvasTest() override {
        Object::Destroy(root);
        player.reset();
        textures.reset();
        SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(picture);
    }

    Node& Add(Node& parent, Rect place, Color color) {
        Node& node = parent.AddChild();
        // Places are in canvas units from the corner of the screen, not from the parent's.
        node.rect = place;
        node.Add<Colored>().color = color;
        return node;
    }

    /// What the screen shows after the canvas drew, one pixel for each unit.
    template <class Draw> void See(Draw&& draw) {
        // At this scale a unit is a pixel, so tests can use the same numbers for places and for
        // At.
        Canvas canvas(*textures, {width, height}, 1);
        draw(canvas);
        // Pixels are read from the current target, so the player's picture has to be the target
        // until they are.
        SDL_SetRenderTarget(renderer, player->Play(canvas.Strokes()));
        const SDL_Rect seen{0, 0, width, height};
        // A row takes four bytes for each pixel, matching the 32 bits of the format.
        SDL_RenderReadPixels(renderer, &seen, SDL_PIXELFORMAT_ARGB8888, pixels.data(), width * 4);
        SDL_SetRenderTarget(renderer, nullptr);
        // Makes each See a frame of its own for the textures, which the tests of growing and of
        // letting go build on.
        textures->EndFrame();
    }
    void See() {
        See([this](Canvas& canvas) { canvas.Draw(*root); });
    }
    Color At(int x, int y) const {
        // Red is in bits 16 to 23, green and blue below it. The highest byte is left out.
        std::uint32_t p = pixels[std::size_t(y * width + x)];
        return {std::uint8_t(p >> 16), std::uint8_t(p >> 8), std::uint8_t(p)};
    }

    // Members are made in the order they stand here, and each of the next three needs the ones
    // before it.
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(picture);
    std::unique_ptr<Textures> textures = std::make_unique<Textures>(renderer);
    std::unique_ptr<StrokePlayer> player = std::make_unique<StrokePlayer>(renderer, *textures, width, height);
    std::vector<std::uint32_t> pixels = std::vector<std::uint32_t>(std::size_t(width * height));
    Node* root = new Node("root");
};

void ExpectNear(Color seen, Color wanted, const char* where) {
    // A channel may be off by 5, which leaves room for rounding when colours are blended.
    EXPECT_TRUE(std::abs(seen.r - wanted.r) < 6 && std::abs(seen.g - wanted.g) < 6 && std::abs(seen.b - wanted.b) < 6)
        << where << ": " << ToText(seen) << " instead of " << ToText(wanted);
}

}

TEST_F(CanvasTest, LaterSiblingsStandAboveAndFloatingOnesAboveAll) {
    Add(*root, {0, 0, 100, 100}, red).box.isFloating = true;
    Add(*root, {50, 0, 100, 100}, green);
    Add(*root, {100, 0, 100, 100}, blue);
    Add(*root, {0, 200, 50, 50}, red).SetActive(false);
    See();
    ExpectNear(At(75, 50), red, "floating over flowing");
    ExpectNear(At(125, 50), blue, "later over earlier");
    ExpectNear(At(25, 225), {0, 0, 0}, "inactive");
    // This is the green one. Its order lifts it over the blue, but not over the floating red,
    // whose order is still 0.
    root->Children()[1]->box.order = 0.5f;
    See();
    ExpectNear(At(125, 50), green, "lifted by its order");
    ExpectNear(At(75, 50), red, "floating ones have an order of their own");
}

TEST_F(CanvasTest, LeavesOutWhatStandsBehindAWholeScreen) {
    const Rect whole{0, 0, width, height};
    // The whole green shape removes the red one and stays alone. At half alpha red, the group and
    // green are kept, which makes 3. One pixel too narrow, it hides nothing, which makes 2.
    for (auto [place, alpha, strokes] : {std::tuple(whole, 1.f, 1u), {whole, 0.5f, 3u}, {{0, 0, width - 1, height}, 1.f, 2u}}) {
        Canvas canvas(*textures, {width, height}, 1);
        canvas.Shape({10, 10, 50, 50}, 0, red, red);
        canvas.Push({}, {1, 1}, 0, {}, alpha);
        canvas.Shape(place, 0, green, green);
        canvas.Pop();
        EXPECT_EQ(canvas.Strokes().size(), strokes);
    }
}

TEST_F(CanvasTest, DrawsThickLines) {
    // Moved by 100, the level part runs from x = 100 to 200 and covers y = 40 to 60.
    See([](Canvas& canvas) { canvas.Line({100, 0}, {{0, 50}, {100, 50}, {200, 150}}, 20, red); });
    for (Vec2 at : {Vec2{110, 42}, {110, 58}, {250, 100}}) ExpectNear(At(int(at.x), int(at.y)), red, "on it");
    // The first two are 12 from the middle of the line, more than half its width. The third is
    // about 21 from the slope, and the last shows that the line ends flat at x = 100.
    for (Vec2 at : {Vec2{110, 38}, {110, 62}, {230, 110}, {95, 50}}) ExpectNear(At(int(at.x), int(at.y)), {0, 0, 0}, "beside it");
}

TEST(Way, GoesThroughItsPointsAndIsToldByLength) {
    const Way way({{0, 0}, {100, 0}, {200, 100}, {300, 100}});
    EXPECT_EQ(way.At(way.DistanceOf(2)), (Vec2{200, 100}));
    EXPECT_EQ(way.At(-5), (Vec2{0, 0}));
    EXPECT_EQ(way.At(way.Length() + 5), (Vec2{300, 100}));
    // The middle part climbs at 45 degrees from point to point.
    EXPECT_GT(way.TurnAt(way.Length() / 2), 40);
    // Equal steps of length must lead equally far, wherever the points lie. In a bend the straight
    // distance is a little shorter, hence the half unit.
    for (float at = 0; at + 20 < way.Length(); at += 20) {
        const Vec2 stride = way.At(at + 20) - way.At(at);
        EXPECT_NEAR(std::hypot(stride.x, stride.y), 20, 0.5) << at;
    }
}

TEST_F(CanvasTest, PicturesFillUpFromEachSideInTheirInk) {
    TemporaryAssets folder;
    WriteWhole(folder / "pictures/white.json", R"({"size": [100, 100], "layers": [{"box": [0, 0, 100, 100], "colors": ["#FFFFFF"]}]})");
    Node& node = root->AddChild();
    node.rect = node.content = {100, 100, 100, 100};
    node.box.sprite = "pictures/white";
    // White times the ink gives the ink itself.
    node.box.ink = red;
    // Of the 100 pixels 30 show, so a point 10 from the side where filling starts is red, and the
    // points at the other three sides stay black.
    node.box.fill = 0.3f;
    constexpr Vec2 left{110, 150}, right{190, 150}, top{150, 110}, bottom{150, 190};
    for (auto [from, full] :
         {std::pair{FillFrom::Left, left}, {FillFrom::Right, right}, {FillFrom::Top, top}, {FillFrom::Bottom, bottom}}) {
        node.box.fillFrom = from;
        See();
        for (Vec2 side : {left, right, top, bottom})
            ExpectNear(At(int(side.x), int(side.y)), side == full ? red : Color{0, 0, 0}, std::string(ToText(from)).c_str());
    }
    // 0.3 of the clock is 108 degrees from the top. The four points lie at about 14, 76, 135 and
    // 346.
    node.box.fillFrom = FillFrom::Around;
    See();
    ExpectNear(At(160, 110), red, "one o'clock");
    ExpectNear(At(190, 140), red, "before a quarter past");
    ExpectNear(At(190, 190), {0, 0, 0}, "half past four");
    ExpectNear(At(140, 110), {0, 0, 0}, "eleven");
    // The hand now starts at a quarter past and covers 90 to 198 degrees, so 104 is inside and 14
    // is not.
    node.turn = 90;
    See();
    ExpectNear(At(190, 160), red, "turned with its node");
    ExpectNear(At(160, 110), {0, 0, 0}, "turned away");
    node.box.fillFrom = FillFrom::Left;
    See();
    ExpectNear(At(150, 110), red, "its left side is on top now");
    ExpectNear(At(110, 150), {0, 0, 0}, "only there");
}

/// However wide it is, and wherever in its picture it stands.
TEST_F(CanvasTest, APictureWithASizeShowsAllOfItsThingInTheMiddle) {
    TemporaryAssets folder;
    WriteWhole(folder / "pictures/desk.json",
               R"({"size": [400, 300], "layers": [{"box": [0, 200, 50, 100], "colors": ["#C80000"]},
                                                  {"box": [50, 200, 150, 100], "colors": ["#00C800"]}]})");
    Node& node = root->AddChild();
    node.rect = node.content = {100, 100, 100, 100};
    node.box.sprite = "pictures/desk";
    // The things fill 200 by 100 of the picture. At 80 wide they are 40 high around (150, 150),
    // from 110 to 190 and from 130 to 170, and the red quarter ends at 130. The empty rest takes
    // no room.
    node.box.spriteSize = 80;
    See();
    ExpectNear(At(115, 150), red, "its left end");
    ExpectNear(At(185, 150), green, "its right end");
    for (int y : {125, 175}) ExpectNear(At(150, y), {0, 0, 0}, "above and below");
}

TEST_F(CanvasTest, MovesScalesAndTurnsAroundTheMiddleWithAllBelow) {
    Node& wide = Add(*root, {100, 100, 100, 20}, red);
    Add(wide, {180, 100, 20, 20}, green);
    // The middle (150, 110) moves to (150, 130), and the bar then reaches from y = 80 to 180. The
    // child at its right end comes to lie at 160 to 180.
    wide.turn = 90;
    wide.position = {0, 20};
    See();
    ExpectNear(At(150, 90), red, "turned upright and moved");
    ExpectNear(At(150, 170), green, "its right end is now below");
    ExpectNear(At(110, 110), {0, 0, 0}, "where it lay");

    wide.turn = 0;
    wide.position = {};
    // The bar reaches from x = 50 to 250, and the child, 30 to 50 right of the middle, goes to 60
    // to 100 left of it.
    wide.scale = {-2, 2};
    See();
    ExpectNear(At(65, 110), green, "mirrored and twice as large");
    ExpectNear(At(235, 125), red, "the other end");
}

TEST_F(CanvasTest, ATintColoursThePicturesThatFollow) {
    See([](Canvas& canvas) {
        // Drawn before the tints, to measure the glyph's own colour, which need not be pure white.
        canvas.Sprite({0, 0, 100, 100}, "⬜");
        canvas.Tint({200, 255, 0});
        canvas.Tint({255, 100, 255});
        canvas.Sprite({100, 0, 100, 100}, "⬜");
        canvas.Pop();
        canvas.Pop();
    });
    const Color plain = At(50, 50), tinted = At(150, 50);
    // Without enough blue here, its absence in the tinted one would prove nothing.
    EXPECT_GT(plain.b, 150);
    // The tints multiply to {200, 100, 0}.
    ExpectNear(tinted, {std::uint8_t(plain.r * 200 / 255), std::uint8_t(plain.g * 100 / 255), 0}, "both colours");
}

TEST_F(CanvasTest, LettersFollowACurve) {
    Node& title = root->AddChild();
    title.rect = title.content = {0, 100, 400, 60};
    title.box.text = "-----------";
    title.box.fontSize = 50;
    title.box.ink = red;
    // The first row from above with ink, or the height where the column has none, so that a gap
    // between letters never counts as highest.
    auto highestIn = [this](int column) {
        for (int y = 0; y < height; ++y)
            if (At(column, y).r > 100) return y;
        return height;
    };
    auto highestBetween = [&](int left, int right) {
        int highest = height;
        for (int x = left; x < right; ++x) highest = std::min(highest, highestIn(x));
        return highest;
    };
    See();
    const int middle = highestBetween(190, 210), level = highestBetween(0, 400);
    // Without a curve the middle is as high as the rest.
    EXPECT_NEAR(middle, level, 1);
    title.Add<WarpText>().VertexCurve = {{0, 0}, {0.5f, 4}, {1, 0}};
    See();
    // Rows count downwards, so lifted letters have a smaller number.
    EXPECT_NEAR(highestBetween(190, 210), level - 40, 4);
    EXPECT_GT(highestBetween(0, 110), level - 15);
}

TEST_F(CanvasTest, AGroupFadesAsOnePicture) {
    Add(*root, root->rect, blue);
    Node& group = root->AddChild();
    Add(group, {50, 50, 100, 100}, red);
    Add(group, {100, 50, 100, 100}, green);
    group.alpha = 0.5f;
    Node& inner = Add(group, {100, 100, 50, 50}, red);
    inner.alpha = 0.5f;
    See();
    ExpectNear(At(60, 60), {100, 0, 100}, "alone");
    // Green hides red inside the group, and half of it over blue gives {0, 100, 100}. Faded one by
    // one, red would come through as {50, 100, 50}.
    ExpectNear(At(125, 75), {0, 100, 100}, "nothing shines through where they overlap");
    // Red at half over green is {100, 100, 0}, and that at half over blue is {50, 50, 100}.
    ExpectNear(At(125, 125), {50, 50, 100}, "a fading one inside");
    ExpectNear(At(250, 75), blue, "beside them");
}

TEST_F(CanvasTest, AMaskCutsWhatIsBelowItRoundAsItsPanel) {
    Add(*root, root->rect, blue);
    Node& mask = root->AddChild();
    mask.rect = {100, 100, 100, 100};
    mask.box.isMask = true;
    Add(mask, {0, 0, 300, 300}, red);
    See();
    ExpectNear(At(101, 101), red, "a corner without a panel");
    ExpectNear(At(99, 150), blue, "outside");

    mask.box.skin = "glass";
    // Half the side, so the mask is a circle around (150, 150).
    mask.box.radius = 50;
    See();
    ExpectNear(At(150, 150), red, "the middle of a round mask");
    ExpectNear(At(150, 102), red, "its upper end");
    // About 66 from the middle and so outside the circle. They are compared with a point just
    // above the mask.
    for (Vec2 corner : {Vec2{103, 103}, {196, 103}, {103, 196}, {196, 196}})
        ExpectNear(At(int(corner.x), int(corner.y)), At(150, 99), "what was there before shows at the corners");

    // The circle's middle is now (25, 150), with a part of it off the screen. (1, 108) is 48 away
    // and inside, (1, 103) is 53 away and outside. Were the mask cut at the screen before it is
    // rounded, the first would be outside as well.
    mask.rect = {-25, 100, 100, 100};
    See();
    ExpectNear(At(1, 108), red, "cut by the edge of the screen");
    ExpectNear(At(1, 103), blue, "its corner there");
    ExpectNear(At(71, 103), blue, "its other corner");
}

TEST_F(CanvasTest, TextFillsTheRoomThatWasMeasured) {
    struct Case {
        const char* text;
        float fontSize, maxWidth;
        int lines;
    };
    for (const Case& c :
         {Case{"Play", 26, 0, 1}, Case{"Nobody waits at the reception", 17, 120, 3}, Case{"One<br>two\n<b>three</b>", 30, 0, 3},
          Case{"a < b", 40, 0, 1}, Case{"<size=60>Big</size> and <color=#101010>small</color>", 20, 0, 1}}) {
        Vec2 size = MeasureText(c.text, c.fontSize, c.maxWidth);
        if (c.maxWidth > 0) EXPECT_LE(size.x, c.maxWidth) << c.text;
        See([&](Canvas& canvas) {
            // A white ground, so that dark pixels can only be ink.
            canvas.Shape({0, 0, width, height}, 0, {}, {});
            canvas.Text({20, 20, size.x, size.y}, c.text, c.fontSize, {0, 0, 0});
        });
        int left = width, right = 0, bottom = 0, lines = 0;
        bool wasInk = false;
        for (int y = 0; y < height; ++y) {
            bool isInk = false;
            for (int x = 0; x < width; ++x)
                if (At(x, y).g < 128) left = std::min(left, x), right = std::max(right, x), bottom = y, isInk = true;
            // A line begins where a row with ink follows one without. A dot that stands apart adds
            // to the count, so it is checked only from below.
            lines += isInk && !wasInk;
            wasInk = isInk;
        }
        EXPECT_GE(lines, c.lines) << c.text;
        EXPECT_GE(left, 19) << c.text;
        EXPECT_LE(float(right), 20 + size.x + 1) << c.text;
        // The measured width must not be too generous either: ink has to span over nine tenths of
        // it.
        EXPECT_GT(float(right - left), size.x * 0.9f) << c.text;
        EXPECT_LE(float(bottom), 20 + size.y) << c.text;
    }
}

TEST_F(CanvasTest, WhatGrowsIsStretchedAndPaintedAnewWhereItComesToRest) {
    Node& panel = root->AddChild();
    panel.rect = {150, 100, 60, 60};
    panel.box.skin = "green";
    See();
    const std::size_t used = textures->Used();
    for (int step = 1; step <= 20; ++step) {
        // From 1.02 to 1.4, another scale in each frame, so the panel does not come to rest and
        // its first painting is stretched.
        panel.scale = {1 + 0.02f * float(step), 1 + 0.02f * float(step)};
        See();
        EXPECT_EQ(textures->Used(), used) << "step " << step;
    }
    // The same scale a second time: now it rests, and a sharper painting is added.
    See();
    EXPECT_GT(textures->Used(), used);
}

TEST_F(CanvasTest, LightMakesWhatIsBelowBrighter) {
    See([](Canvas& canvas) {
        canvas.Shape({0, 0, 50, 50}, 0, {100, 40, 0}, {100, 40, 0});
        canvas.Light(0.5f);
        canvas.Shape({0, 0, 50, 25}, 0, {80, 80, 200}, {80, 80, 200});
        canvas.Pop();
        canvas.Shape({50, 0, 50, 50}, 0, {10, 10, 10}, {10, 10, 10});
    });
    // Half of {80, 80, 200} is added to {100, 40, 0}.
    ExpectNear(At(25, 12), {140, 80, 100}, "lit");
    ExpectNear(At(25, 37), {100, 40, 0}, "not lit");
    ExpectNear(At(75, 12), {10, 10, 10}, "drawn after it");
}

TEST_F(CanvasTest, AComponentThatFailsDisturbsNobodyElse) {
    struct Broken : Component {
        void OnDraw(Canvas& canvas) override {
            // Left without its Pop before the throw. If the layer stayed, the neighbour would be
            // moved by 200 and faded.
            canvas.Push({200, 0}, {1, 1}, 0, {}, 0.5f);
            throw std::runtime_error("broken");
        }
    };
    root->AddChild().Add<Broken>();
    Add(*root, {0, 0, 50, 50}, red);
    See();
    ExpectNear(At(25, 25), red, "its neighbour");
}

TEST_F(CanvasTest, PaintingsThatNobodyWantsAreLetGo) {
    constexpr std::size_t room = 1 << 20;
    // The player refers to the textures, so it goes before they are replaced and is made anew with
    // the new ones.
    player.reset();
    textures = std::make_unique<Textures>(renderer, room);
    player = std::make_unique<StrokePlayer>(renderer, *textures, width, height);
    // Each size needs a painting of its own, so the older ones have to go, while the small shape
    // is wanted in each frame and must stay.
    for (int size = 100; size < 200; ++size) {
        See([&](Canvas& canvas) {
            canvas.Shape({0, 0, 50, 50}, 0, red, red);
            canvas.Panel({100, 100, float(size), float(size)}, "green", 20);
            // Even at the largest side allowed, a painting of this would be far beyond the room.
            canvas.Panel({float(width) + 60, 0, 5000, 5000}, "green", 20);   // out of sight: not painted at all
        });
        ASSERT_LE(textures->Used(), room);
        ExpectNear(At(25, 25), red, "what is in use");
    }
}

TEST(Painting, KeepsItsColoursWhenItIsTurned) {
    Painting white(40, 40), below(60, 60);
    std::ranges::fill(white.pixels, 0xffffffff);
    below.Put(white, Transform::Of({10, 10}, {1, 1}, 20, {20, 20}));
    // Only a pixel with four equal bytes can be divided by this. White that fades at a turned edge
    // must lose colour and alpha alike, as 0x80808080 does, or the edge would get darker or
    // tinted.
    EXPECT_TRUE(std::ranges::all_of(below.pixels, [](auto pixel) { return pixel % 0x01010101 == 0; }));
}

TEST(Pictures, AllSkinsAndPicturesOfTheGameCanBePainted) {
    for (const char* name : {"window", "card", "chip", "plate", "green", "red", "blue", "orange", "purple", "grey", "gold", "dim", "sky",
                             "picture", "glass", "night", "wood", "paper"}) {
        const Skin* skin = Skin::Find(name);
        ASSERT_TRUE(skin) << name;
        Painting panel = skin->Paint({60, 40}, 20, 1);
        // Half of all pixels leads to the start of the middle row, and half a width to its middle.
        // The top byte is the alpha.
        EXPECT_GT(panel.pixels[panel.pixels.size() / 2 + std::size_t(panel.width) / 2] >> 24, 40u) << name;
    }
    for (const std::string& file : FilesIn(Folders::Assets() + "/pictures")) {
        if (file == "parts.json") continue;
        std::string key = "pictures/" + file.substr(0, file.rfind('.'));
        const Vec2 size = Pictures::SizeOf(key);
        // An eighth of the size keeps the test quick, and a tiny picture still gets one pixel.
        Painting picture = Pictures::Paint(key, std::max(int(size.x / 8), 1), std::max(int(size.y / 8), 1));
        EXPECT_TRUE(std::ranges::any_of(picture.pixels, [](auto pixel) { return pixel >> 24 > 40; })) << key;
    }
}

TEST(Screen, ShowsMoreInAWiderWindowAndSavesWhatIsSeen) {
    Screen screen(false, 1600, 720);
    // A canvas unit is two thirds of a pixel here: 1080 units for 720 pixels of height, and 2400
    // for the width of 1600.
    EXPECT_EQ(screen.CanvasSize(), (Vec2{2400, 1080}));
    EXPECT_EQ(screen.ToCanvas({800, 360}), (Vec2{1200, 540}));

    TemporaryAssets folder;
    Node stage;
    stage.rect = {0, 0, 2400, 1080};
    stage.box.skin = "sky";
    ASSERT_TRUE(screen.SaveScreenshot(stage, folder / "seen.png"));
    // The saved picture has the window's pixels, not the canvas's units.
    EXPECT_EQ(Pictures::SizeOf("seen"), (Vec2{1600, 720}));
    // A folder that is not there must be reported by the result.
    EXPECT_FALSE(screen.SaveScreenshot(stage, folder / "missing/seen.png"));
}

TEST(Fonts, TakeWhatOneLacksFromTheNext) {
    const char* file = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";
    // The file exists only on some systems, and elsewhere the test is skipped.
    if (!HasFile(file)) GTEST_SKIP();
    const char *greek = "Παίξε", *english = "Play";
    // Measured before the font is added, as there is no way back to this state afterwards.
    float greekWidth = Fonts::WidthOf(greek, 40), englishWidth = Fonts::WidthOf(english, 40);
    Fonts::Add(std::make_shared<Asset>(Asset{"fonts/more.ttf", *ReadWhole(file)}));
    EXPECT_NE(Fonts::WidthOf(greek, 40), greekWidth);
    // Letters that an earlier font has must still come from there, so adding one leaves their
    // width alone.
    EXPECT_EQ(Fonts::WidthOf(english, 40), englishWidth);
}
