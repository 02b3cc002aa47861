#pragma once
#include "engine/object/Container.h"

namespace velmora {

struct MadeAtStart {};

/// `AtStart<FloretAnalyticsController>(c);` makes it as soon as the player's state has loaded. For who only listens: nobody asks for him.
template <class... Services> void AtStart(Container& c) {
    struct All : MadeAtStart {
        All() { (static_cast<void>(static_cast<Services&>(Inject())), ...); }
    };
    c.Single<All>().template As<MadeAtStart>();
}

}
