#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// How a change runs through its time. Back and Elastic overshoot, Flash flickers between start and end.
ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
     InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce, InFlash,
     OutFlash, InOutFlash);

/// From the share of the time that has passed to the share of the way.
float Eased(Ease ease, float passed);

}
