#pragma once
#include "people/unions/windows/UnionsPageContentManagerBase.h"

namespace velmora {

/// The best unions and players, here and in the world.
class RatingContentManager : public UnionsPageContentManagerBase {
public:
    void Describe(Fields& f) override;

private:
    void UnionStateUpdateHandler() override;
};

}
