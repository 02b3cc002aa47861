#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class Image;

/// The start menu's way into the game: the play button, or how far the hotel's content has come.
class StartMenuBundleController : public Component {
public:
    void Describe(Fields& f) override;

    CallbackList<> OnReady;
    /// Whether the view knows what to show.
    bool IsReady() const { return isReady; }

private:
    Ref<Node> defaultButtonPanel;
    Ref<Button> playButon;
    Ref<Node> loadingProgressPanel;
    Ref<Image> progressBar;
    bool isReady = false;
};

}
