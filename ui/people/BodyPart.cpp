#include "ui/people/BodyPart.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pictures.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<BodyPart>;

void BodyPart::Describe(Fields& f) { f(FIELDS(place, turn, hangs)); }

void BodyPart::Wear(std::string_view picture, Color color) {
    std::string key = "pictures/people/" + std::string(picture);
    const Vec2 size = Pictures::SizeOf(key);
    layers.push_back({std::move(key), color, size});
}

void BodyPart::OnDraw(Canvas& canvas) {
    const Vec2 joint = node->rect.Centre();
    if (hangs) {
        float turned = 0;
        for (const Node* at = &*node; at; at = at->Parent()) turned += at->turn;
        canvas.Push({}, {1, 1}, -turned, joint, 1);   // the painter ends it after the children
    }
    for (const Layer& layer : layers)
        canvas.Sprite({joint.x - layer.size.x / 2, joint.y - layer.size.y / 2, layer.size.x, layer.size.y}, layer.picture, layer.color);
}

}
