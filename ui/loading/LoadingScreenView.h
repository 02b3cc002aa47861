#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Image;

/// A full-screen picture with a bar that moves smoothly towards the progress.
class LoadingScreenView : public Component {
public:
    void Describe(Fields& f) override;

    /// Shows one of its pictures, by chance.
    void ChooseLoader();
    /// From 0 to 1. The bar goes back at once; forced, it also jumps ahead.
    void SetProgress(float progress, bool force = false);
    float DisplayedProgress() const { return visualProgress; }

protected:
    /// Moves the bar for one frame.
    virtual void Move(float seconds);

    float actualProgress = 0, visualProgress = 0;

private:
    void OnUpdate() override;
    void Show();

    Ref<Image> progressBar;
    Ref<Node> rider;   // travels with the end of the bar
    std::vector<Ref<Node>> loaders;
};

}
