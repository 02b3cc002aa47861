/*
 * Hands addresses to the desktop through SDL; both public functions end in Open, which returns
 * false without a warning while SDL's video isn't initialised.
 */
#include "engine/net/Browser.h"
#include "engine/Log.h"
#include <SDL2/SDL.h>
#include <filesystem>

namespace velmora {

static bool Open(const std::string& address) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return false;
    if (SDL_OpenURL(address.c_str()) == 0) return true;
    Log::Warning("{0} can't be shown: {1}", address, SDL_GetError());
    return false;
}

bool OpenInBrowser(const std::string& address) {
    if (address.starts_with("https://") || address.starts_with("http://")) return Open(address);
    Log::Error("Not a page of the web: {0}", address);
    return false;
}

bool ShowFolderOf(const std::string& path) { return Open("file://" + std::filesystem::absolute(path).parent_path().string()); }

}
