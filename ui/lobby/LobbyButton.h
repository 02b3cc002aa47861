#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;

/// A feature's button in the lobby. Its red dot tells that something new waits there.
/// In assets/scenes/GameScene.json: `{"template": "widgets/LobbyButton", "data": {"icon": "🎁"}, "components": {"DailyGiftButton": {}}}`
class LobbyButton : public Component {
public:
    void Describe(Fields& f) override;

protected:
    /// Mostly opens a window. The dot is looked at again afterwards.
    virtual Task<> Press() = 0;
    /// Asked once a second.
    virtual bool HasNews() = 0;

    void OnCreate() override;
    void OnEnable() override;
    void RefreshDot();

private:
    void OnPressed();
    Task<> Answer();
    Task<> WatchDot();

    Ref<Button> button;
    Ref<Node> dot;
    Task<> answer;
};

}
