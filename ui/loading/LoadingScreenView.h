#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Image;

/// A full-screen picture with a bar that moves smoothly towards the progress.
class LoadingScreenView : public Component {
public:
    void Describe(Fields& f) override;

    /// One of its pictures, by chance.
    void ChooseLoader();
    /// From 0 to 1. A bar that is already further goes back at once; forced, it also jumps ahead.
    void SetProgress(float progress, bool force = false);
    float DisplayedProgress() const { return visualProgress; }

protected:
    /// Where the bar moves to.
    virtual float Target() const { return actualProgress; }

    float actualProgress = 0, visualProgress = 0;

private:
    void OnUpdate() override;
    void ShowProgress(float progress);

    Ref<Image> progressBar;
    std::vector<Ref<Node>> loaders;
};

}
