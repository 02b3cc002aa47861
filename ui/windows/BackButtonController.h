#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include <functional>
#include <string>
#include <vector>

namespace velmora {

class ISceneLoader;
class Pointer;

/// Who is asked before whom. Opened: a drawer or a bubble that the player has opened where he is.
enum class BackKeyTurn { Lesson, Window, Opened, Place, EventLobby, Level, Lobby };

/// Has an answer to the back key, sometimes.
class BackButtonHandler {
public:
    explicit BackButtonHandler(BackKeyTurn turn) : turn(turn) {}
    virtual ~BackButtonHandler() = default;
    virtual std::function<void()> GetCommand() = 0;   // none: the next one is asked

    const BackKeyTurn turn;
};

/// Gives each press of the back key to the first that has an answer.
class BackButtonController : public StateControllerBase {
public:
    BackButtonController();

    /// While any stands, presses are lost.
    void AddBlocker(std::string id) { blockers.push_back(std::move(id)); }
    void RemoveBlocker(std::string_view id);   // one of that name

private:
    void OnBackKey();

    Pointer& pointer = Inject();
    Lazy<ISceneLoader> scenes = Inject();
    All<BackButtonHandler> handlers = Inject();
    std::vector<std::string> blockers;
};

}
