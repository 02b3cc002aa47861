#pragma once
#include <string>

namespace velmora {

/// Hands something to the player that he may pass on to others. True when he has it.
class IShare {
public:
    virtual ~IShare() = default;
    virtual bool ShareText(const std::string& text) = 0;
    virtual bool ShareFile(const std::string& path) = 0;
};

}
