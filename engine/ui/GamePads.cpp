/*
 * Merges all connected game pads into one push and one held click. Read runs once a frame: it
 * starts SDL's controller part if needed, lets Find close the pads that left and open new ones,
 * then gathers sticks, crosses and buttons anew. The pads in the list are open handles that this
 * object owns, and it closes them when they detach or when it is destroyed itself.
 */
#include "engine/ui/GamePads.h"
#include <SDL2/SDL.h>
#include <algorithm>
#include <cmath>

namespace velmora {

/// Sensors and keys of phones that say they are game pads.
static constexpr std::string_view phantoms[] = {"uinput",    "fingerprint", "goodix",   "gf66xx", "fpc",       "focaltech",  "elan_fp",
                                                "elanfp",    "silead",      "cdfinger", "egis",   "ets_fp",    "microarray", "fortsense",
                                                "chipone",   "jiiov",       "sunwave",  "betree", "synaptics", "vfsspi",     "sec_fp",
                                                "gpio-keys", "gpio_keys",   "qpnp_pon", "pwrkey", "pmic-keys", "mtk-kpd"};
static constexpr float restless = 0.2f;   // a stick that nobody touches stands a little beside its middle

static bool IsPhantom(const char* name) {
    std::string small = name ? name : "";
    std::ranges::transform(small, small.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    // A part of the name is enough, in upper or lower case; a pad without a name counts as real.
    return std::ranges::any_of(phantoms, [&](std::string_view each) { return small.find(each) != std::string::npos; });
}

GamePads::~GamePads() {
    for (SDL_GameController* pad : pads) SDL_GameControllerClose(pad);
}

void GamePads::Find() {
    // Pads that left go first, so that one unplugged and another plugged in between two frames
    // still make the counts below differ.
    std::erase_if(pads, [](SDL_GameController* pad) {
        const bool isGone = !SDL_GameControllerGetAttached(pad);
        if (isGone) SDL_GameControllerClose(pad);
        return isGone;
    });
    if (int(pads.size()) == SDL_NumJoysticks()) return;
    for (int i = 0; i < SDL_NumJoysticks(); ++i) {
        if (!SDL_IsGameController(i) || IsPhantom(SDL_GameControllerNameForIndex(i))) continue;
        // A device whose instance is already open is skipped, or its pad would stand in the list
        // twice.
        if (SDL_GameControllerFromInstanceID(SDL_JoystickGetDeviceInstanceID(i))) continue;
        if (SDL_GameController* pad = SDL_GameControllerOpen(i)) pads.push_back(pad);
    }
}

static Vec2 StickOf(SDL_GameController* pad, SDL_GameControllerAxis x, SDL_GameControllerAxis y) {
    const Vec2 stick{float(SDL_GameControllerGetAxis(pad, x)) / SDL_JOYSTICK_AXIS_MAX,
                     float(SDL_GameControllerGetAxis(pad, y)) / SDL_JOYSTICK_AXIS_MAX};
    const float length = std::hypot(stick.x, stick.y);
    // What lies beyond the rest zone is stretched to the full range, so the push starts at 0
    // without a jump: a length of 0.6 becomes (0.6 - 0.2) / 0.8 = 0.5. The early answer also keeps
    // a length of 0 from being divided by.
    return length <= restless ? Vec2() : stick * ((length - restless) / (1 - restless) / length);
}

static Vec2 CrossOf(SDL_GameController* pad) {
    auto isDown = [&](SDL_GameControllerButton button) { return float(SDL_GameControllerGetButton(pad, button)); };
    // Opposite keys held together cancel out.
    return {isDown(SDL_CONTROLLER_BUTTON_DPAD_RIGHT) - isDown(SDL_CONTROLLER_BUTTON_DPAD_LEFT),
            isDown(SDL_CONTROLLER_BUTTON_DPAD_DOWN) - isDown(SDL_CONTROLLER_BUTTON_DPAD_UP)};
}

void GamePads::Read() {
    if (!isOpen) return;
    if (!SDL_WasInit(SDL_INIT_GAMECONTROLLER) && SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) {
        isOpen = false;   // this device has none, and each try takes long
        return;
    }
    SDL_GameControllerUpdate();
    Find();
    push = {};
    isClickHeld = false;
    for (SDL_GameController* pad : pads) {
        for (Vec2 way : {StickOf(pad, SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY),
                         StickOf(pad, SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY), CrossOf(pad)})
            if (std::hypot(way.x, way.y) > std::hypot(push.x, push.y)) push = way;
        for (SDL_GameControllerButton button : {SDL_CONTROLLER_BUTTON_A, SDL_CONTROLLER_BUTTON_LEFTSTICK, SDL_CONTROLLER_BUTTON_RIGHTSTICK})
            isClickHeld |= SDL_GameControllerGetButton(pad, button) != 0;
    }
    // Right and down on the cross give {1, 1}, 1.41 long, which becomes about {0.71, 0.71};
    // shorter pushes keep their strength.
    if (const float length = std::hypot(push.x, push.y); length > 1) push = push * (1 / length);
}

}
