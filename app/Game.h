#pragma once
#include "app/GameServices.h"
#include "app/Options.h"
#include "engine/Log.h"
#include "engine/file/FolderLock.h"
#include "engine/object/Owned.h"

namespace velmora {

class ApplicationDisabler;
class BotRun;
class Scenes;
class Screen;

/// The running program: all services, the scenes and their frames.
class Game : public Object {
public:
    explicit Game(const Options& options);
    ~Game() override;

    /// Until the player leaves, or the time of a run without display is over. Gives the program's status:
    /// 1 when a tap failed or an error was logged in a run without display.
    int Play();

private:
    void PlayInWindow();
    bool PlayHeadless();
    bool SaveScreenshot();
    void Frame(double realSeconds);
    void ComeToFront();
    void OnCleanMemory();
    void Quit();

    /// Of the log, from the first service on.
    struct Errors : Object {
        Errors() { Listen<&Errors::OnLine>(); }
        void OnLine(const Log_Line& line) { count += line.Level >= LogLevel::Error; }
        int count = 0;
    } errors;
    const Options options;
    std::string throwAwayFolder;
    FolderLock saves;   // two games would undo what the other saved
    GameServices container;
    std::unique_ptr<Screen> screen;
    Ref<Scenes> scenes;
    Ref<ApplicationDisabler> application;
    std::unique_ptr<BotRun> bot;
};

}
