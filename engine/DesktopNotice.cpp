/*
 * Shows a notice by running notify-send in the background, since Send waits until that program has
 * ended.
 */
#include "engine/DesktopNotice.h"
#include "engine/task/Background.h"
#include <SDL2/SDL.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace velmora {

static void Send(std::string title, std::string text) {
    // After "--" a title that begins with a hyphen is still read as text. No shell is involved, so
    // quotes need no care.
    std::string program = "notify-send", sender = "--app-name=Velmora Grand Hotels", end = "--";
    char* const words[] = {program.data(), sender.data(), end.data(), title.data(), text.data(), nullptr};
    if (pid_t process = 0; posix_spawnp(&process, words[0], nullptr, nullptr, words, environ) == 0) waitpid(process, nullptr, 0);
}

void ShowDesktopNotice(const std::string& title, const std::string& text) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) InBackground([title, text] { Send(title, text); });
}

}
