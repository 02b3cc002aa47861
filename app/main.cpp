#include "app/Game.h"
#include "engine/ui/Templates.h"
#include <cstdio>

using namespace velmora;

int main(int count, char** arguments) {
    try {
        Options options = ReadOptions({arguments + 1, arguments + count});
        if (options.wantsHelp) {
            std::fputs(optionsHelp, stdout);
            return 0;
        }
        return Game(options).Play();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
