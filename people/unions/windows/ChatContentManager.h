#pragma once
#include "people/unions/windows/UnionsPageContentManagerBase.h"

namespace velmora {

/// What the members write to each other, with their requests for lives and their presents.
class ChatContentManager : public UnionsPageContentManagerBase {
public:
    void Describe(Fields& f) override;

private:
    void UnionStateUpdateHandler() override;
};

}
