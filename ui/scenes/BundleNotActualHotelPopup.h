#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class Text;
class Texts;

/// The wanted hotel could not be opened, and the player is in another.
class BundleNotActualHotelPopup : public WindowController {
public:
    void Setup(std::string hotelName);
    void Describe(Fields& f) override;

private:
    Ref<Text> InfoText;
    Lazy<Texts> texts = Inject();
};

}
