#pragma once

namespace velmora {

/// What plays the level in a hotel's scene.
class ILevelSession {
public:
    virtual ~ILevelSession() = default;
    virtual void Prepare(bool isRetryLevel) = 0;
    /// Shows what the level wants, and then begins it.
    virtual void StartScene() = 0;
    virtual void Reset() = 0;
    virtual bool IsPlaying() const = 0;   // from its beginning until it is won or lost
};

}
