/*
 * Dresses one place of a body. Wear either stacks a flat picture, which OnDraw paints around the
 * joint, or makes a child node from a template, which draws and moves by itself. TakeOff removes
 * both kinds, so a change of look calls it before the new Wear calls.
 */
#include "ui/people/BodyPart.h"
#include "engine/animator/Animator.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pictures.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"

namespace velmora {

namespace {

/// Moves on its own, and faster while the one who wears it walks.
class LivingThing : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(resting, walking)); }

private:
    // The search starts at the parent, so that the thing's own Animator isn't taken for the
    // wearer's. Without a wearer it keeps the resting speed.
    void OnCreate() override { wearer = node->Parent() ? node->Parent()->FindAbove<Animator>() : Ref<Animator>(); }
    void OnUpdate() override {
        if (const Ref<Animator> own = node->Get<Animator>()) own->speed = wearer && wearer->IsIn("Walk") ? walking : resting;
    }
    Ref<Animator> wearer;
    float resting = 1, walking = 1;
};

}

// LivingThing has to be named here, as its unnamed namespace hides it from other files.
template struct Components<BodyPart, LivingThing>;

void BodyPart::Describe(Fields& f) { f(FIELDS(place, turn, hangs)); }

void BodyPart::TakeOff() {
    layers.clear();
    for (const Ref<Node>& thing : std::exchange(things, {}))
        if (thing) thing->Destroy();
}

// Later pictures lie over earlier ones. "things/propeller" becomes the template
// "widgets/things/propeller", for which the color isn't used.
void BodyPart::Wear(std::string_view picture, Color color) {
    if (picture.starts_with("things/")) {
        things.push_back(&Templates::Make("widgets/" + std::string(picture), *node));
        return;
    }
    std::string key = "pictures/people/" + std::string(picture);
    // Measured before the key is moved into the layer, which leaves the local string unspecified.
    const Vec2 size = Pictures::SizeOf(key);
    layers.push_back({std::move(key), color, size});
}

void BodyPart::OnDraw(Canvas& canvas) {
    const Vec2 joint = node->rect.Centre();
    if (hangs) {
        float turned = 0;
        // Sums the turns up to the root: a part at 20 under a body at 10 gives 30, and turning by
        // -30 around the joint sets it upright.
        for (const Node* at = &*node; at; at = at->Parent()) turned += at->turn;
        canvas.Push({}, {1, 1}, -turned, joint, 1);   // the painter ends it after the children
    }
    for (const Layer& layer : layers)
        canvas.Sprite({joint.x - layer.size.x / 2, joint.y - layer.size.y / 2, layer.size.x, layer.size.y}, layer.picture, layer.color);
}

}
