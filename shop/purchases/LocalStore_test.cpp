#include "shop/purchases/LocalStoreWindow.h"
#include "ui/windows/WindowSample.h"

using namespace velmora;

static const WindowSample<LocalStoreWindow> question("", StoreProduct{"pack", "80 crystals", 4'990'000, "USD", 5},
                                                     std::function<void(PurchaseAnswer)>());
