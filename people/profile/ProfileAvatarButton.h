#pragma once
#include "engine/object/Component.h"

namespace velmora {

class AvatarViewController;
class Button;
class HotelLocationInfosFacade;
struct IconProfileData;
class Texts;
class TooltipSummoner;

/// One of the faces in the profile. One that no level has opened yet says which one will.
class ProfileAvatarButton : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;

    enum class IconButtonState { Default, Selected, Locked };
    void Set(const IconProfileData& icon, IconButtonState state, bool isNew);
    CallbackList<std::string> OnSelect;

protected:
    void OnCreate() override;

private:
    void Select();
    void ExplainLock(const IconProfileData& icon);

    std::string id;
    Ref<Button> button;
    Ref<AvatarViewController> avatar;
    Ref<Node> selectObject, newIconNotif;
    Ref<TooltipSummoner> lockObject;
    HotelLocationInfosFacade& hotels = Inject();
    Texts& texts = Inject();
};

}
