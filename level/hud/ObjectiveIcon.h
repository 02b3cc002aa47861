/*
 * An image whose sprite follows from an objective type, given in data or by SetType.
 */
#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/ui/Image.h"

namespace velmora {

class ObjectivesAssetProvider;

/// The picture of something that a level wants.
class ObjectiveIcon : public Image {
public:
    void Describe(Fields& f) override;

    ObjectiveType Type() const { return type; }
    void SetType(ObjectiveType newType);

protected:
    // Draws the type that the data may have set without SetType.
    void OnCreate() override { UpdateSprite(); }

private:
    void UpdateSprite();

    ObjectiveType type = ObjectiveType::None;
    ObjectivesAssetProvider& assets = Inject();
};

}
