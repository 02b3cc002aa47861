#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ILevelObjective;
class ObjectiveIcon;
class ObjectivesController;

/// Something that the level wants, as it shows while one plays.
class ObjWidget : public Component {
public:
    Ref<ObjectiveIcon> GetIcon() const;
    /// Its icon has flown in.
    virtual void ShowIcon();
};

/// What must not happen: there only in levels that forbid it.
class ConstraintObjWidget : public ObjWidget {
protected:
    void OnCreate() override;
    virtual const ILevelObjective& Objective() const = 0;
    ObjectivesController& objectives = Inject();

private:
    void OnPrepare();
};

class NoBanishedObjWidget : public ConstraintObjWidget {
    const ILevelObjective& Objective() const override;
};

class NoExpiredObjWidget : public ConstraintObjWidget {
    const ILevelObjective& Objective() const override;
};

class NoTrashObjWidget : public ConstraintObjWidget {
    const ILevelObjective& Objective() const override;
};

}
