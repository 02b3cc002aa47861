/*
 * Goes through SDL's clipboard once its video runs, and otherwise through a string kept in the
 * program.
 */
#include "engine/ui/Clipboard.h"
#include "engine/Log.h"
#include <SDL2/SDL.h>

namespace velmora {

static std::string own;

void Clipboard::Copy(const std::string& text) {
    own = text;
    if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_SetClipboardText(text.c_str()) != 0) Log::Warning("Nothing was copied: {0}", SDL_GetError());
}

std::string Clipboard::Paste() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return own;
    char* copied = SDL_GetClipboardText();
    std::string text = copied ? copied : "";
    // SDL allocates the string that it returns, so it is freed here after the copy.
    SDL_free(copied);
    return text;
}

}
