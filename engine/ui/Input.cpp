/*
 * Empties SDL's event queue once a frame and passes on what it finds. Events of the mouse, the
 * wheel, the fingers and the keys go to the Pointer, while those of the window and the system go
 * to the callback lists. Places are turned from window to canvas coordinates on the way, so the
 * Pointer deals in canvas units alone.
 */
#include "engine/ui/Input.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Clipboard.h"
#include "engine/ui/Pointer.h"
#include <SDL2/SDL.h>
#include <cmath>

namespace velmora {

static constexpr float pinchStrength = 3;   // fingers that part over the whole screen

void Input::Poll(const Screen& screen) {
    auto at = [&](int x, int y) { return screen.ToCanvas({float(x), float(y)}); };
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT:
                OnFocusChanged(false);   // what leaving the game for a while would save
                OnQuit();
                break;
            case SDL_APP_LOWMEMORY: OnLowMemory(); break;
            case SDL_WINDOWEVENT:
                // The flag is set before the listeners run, so one that reads it during the call
                // finds the new state.
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) OnFocusChanged(HasFocus = true);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) OnFocusChanged(HasFocus = false);
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) OnPauseChanged(IsMinimised = true);
                if (event.window.event == SDL_WINDOWEVENT_RESTORED) OnPauseChanged(IsMinimised = false);
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) pointer.Down(at(event.button.x, event.button.y));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) pointer.Up(at(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION: pointer.Move(at(event.motion.x, event.motion.y)); break;
            case SDL_MOUSEWHEEL: pointer.Wheel(event.wheel.preciseY); break;
            case SDL_MULTIGESTURE:
                if (event.mgesture.numFingers == 2) {
                    const Vec2 size = screen.CanvasSize();
                    // SDL gives the middle of the gesture as 0 to 1 of the window, hence the
                    // canvas size. The exponent makes parting and closing undo each other: a dDist
                    // of 0.1 zooms by about 1.35 and -0.1 by about 0.74.
                    pointer.Pinch({event.mgesture.x * size.x, event.mgesture.y * size.y}, std::exp(event.mgesture.dDist * pinchStrength));
                }
                break;
            case SDL_TEXTINPUT: pointer.Type(event.text.text); break;
            case SDL_KEYDOWN:
                if (event.key.keysym.sym == SDLK_BACKSPACE) pointer.Erase();
                if (event.key.keysym.sym == SDLK_RETURN || event.key.keysym.sym == SDLK_KP_ENTER) pointer.Enter();
                // Ctrl+V comes as a key and not as text, so the clipboard is typed in from here.
                if (event.key.keysym.sym == SDLK_v && event.key.keysym.mod & KMOD_CTRL) pointer.Type(Clipboard::Paste());
                if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK) pointer.BackKey();
                break;
        }
    }
}

}
