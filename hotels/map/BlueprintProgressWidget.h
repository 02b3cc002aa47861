#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ExternalBranchHotelFacadeBase;
class Image;
class Text;

/// How many of the keys that open a special hotel the player has.
class BlueprintProgressWidget : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void SetData(ExternalBranchHotelFacadeBase& newBranch, std::string hotel);

private:
    void UpdateView();

    ExternalBranchHotelFacadeBase* branch = nullptr;
    std::string hotelName;
    Ref<Text> progressText;
    Ref<Image> progressImage, keyIcon;
};

}
