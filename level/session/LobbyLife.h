#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Who lives in the hotel while the player is in the lobby. A level sends them away, and they come back after it.
class LobbyLife : public Component {
protected:
    void OnCreate() override;

private:
    void Leave() { SetActive(false); }
    void Return() { SetActive(true); }
};

/// What is below answers taps only while a level is played. In the lobby they go to the people behind it.
class LevelTaps : public Component {
protected:
    void OnCreate() override;

private:
    void Begin() { node->isInteractable = true; }
    void End() { node->isInteractable = false; }
};

}
