#pragma once

namespace velmora {

/// What the player sees above the hotel while a level runs.
class IStageUI {
public:
    virtual ~IStageUI() = default;
    virtual void Show(bool instant = false) = 0;
    /// With `dontDisable` it stays active, out of sight.
    virtual void Hide(bool instant = false, bool dontDisable = false) = 0;
};

}
