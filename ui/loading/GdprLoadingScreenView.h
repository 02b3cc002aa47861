#pragma once
#include "ui/loading/LoadingScreenView.h"

namespace velmora {

/// The first picture of the game. Its bar creeps on a little where the progress stands still.
class GdprLoadingScreenView : public LoadingScreenView {
public:
    bool IsProgressComplete() const { return actualProgress == 1; }
    bool IsVisualProgressComplete() const { return visualProgress == 1; }

protected:
    void Move(float seconds) override;
};

}
