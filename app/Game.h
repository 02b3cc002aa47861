#pragma once
#include "app/GameServices.h"
#include "app/Options.h"
#include "engine/file/FolderLock.h"
#include "engine/object/Owned.h"

namespace velmora {

class ApplicationDisabler;
class Scenes;
class Screen;

/// The running program: all services, the scenes and their frames.
class Game : public Object {
public:
    explicit Game(const Options& options);
    ~Game() override;

    /// Until the player leaves, or the time of a run without display is over. Gives the program's status.
    int Play();

private:
    void PlayInWindow();
    bool PlayHeadless();
    bool SaveScreenshot();
    void Frame(double realSeconds);
    void Quit();

    const Options options;
    std::string throwAwayFolder;
    FolderLock saves;   // two games would undo what the other saved
    GameServices container;
    std::unique_ptr<Screen> screen;
    Ref<Scenes> scenes;
    Ref<ApplicationDisabler> application;
};

}
