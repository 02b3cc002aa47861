/*
 * Offers looks as a row of previews, each copied from one hidden sample. A tap travels from the
 * button through the preview's OnChosen to Choose, which marks that preview alone and then tells
 * whoever listens to the choice. Buying and closing are left to the owner of the two buttons.
 */
#include "ui/place/LookChoice.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"

namespace velmora {

template struct Components<LookPreview, LookChoice>;

void LookPreview::Describe(Fields& f) { f(FIELDS(toggle, Icon)); }
void LookPreview::OnEnable() { Listen<&LookPreview::Tell>(toggle->OnClick); }

void LookPreview::Set(std::string itsLook, std::string picture) {
    look = std::move(itsLook);
    // The button's node takes the look's name, so that each copy can be told apart.
    toggle->node->name = look;
    Icon->SetSprite(std::move(picture));
}

void LookPreview::SetChosen(bool isChosen) {
    toggle->SetSkin(isChosen ? "orange" : "card");
    node->scale = isChosen ? Vec2{1.08f, 1.08f} : Vec2{1, 1};
}

void LookChoice::Describe(Fields& f) { f(FIELDS(Close, Accept, Layout, sample)); }

void LookChoice::Show(const std::string& itsThing, const std::vector<Look>& looks) {
    thing = itsThing;
    // The list is emptied as the previews of the last thing go, so Choose never meets one of them.
    for (const Ref<LookPreview>& old : std::exchange(previews, {})) old->node->Destroy();
    sample->SetActive(false);
    for (const Look& look : looks) {
        LookPreview& preview = Templates::Copy(*sample, *Layout);
        preview.Set(look.id, look.picture);
        preview.SetActive(true);
        Listen<&LookChoice::Choose>(preview.OnChosen);
        previews.emplace_back(&preview);
    }
    SetActive(true);
    // The first look is chosen as by a tap, so listeners hear of it at once and can show it.
    if (!looks.empty()) Choose(looks.front().id);
}

void LookChoice::Choose(const std::string& look) {
    chosen = look;
    for (const Ref<LookPreview>& preview : previews) preview->SetChosen(preview->Look() == chosen);
    OnChosen(chosen);
}

}
