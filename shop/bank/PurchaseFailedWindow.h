#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

/// The store could not sell it: nothing was paid.
class PurchaseFailedWindow : public WindowController {};

/// The same in the look of the new bank.
class PurchaseFailedNewWindow : public WindowController {};

}
