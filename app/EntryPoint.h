#pragma once
#include "app/CommonStarter.h"

namespace velmora {

/// The menu's scene: it starts the game's state and music and opens the start menu.
class EntryPoint : public CommonStarter {
public:
    void Describe(Fields& f) override;

protected:
    void OnStart() override;

private:
    Ref<Node> startMenuParent;
    std::string startMenu = "widgets/StartMenu";
};

}
