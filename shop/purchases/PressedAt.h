#pragma once
#include "engine/time/DateTime.h"

namespace velmora {

struct Payment;

/// When the player pressed the button, however late the payment comes. Now for one that nobody has pressed.
DateTime PressedAt(const Payment& payment);

}
