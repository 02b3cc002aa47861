#pragma once
#include "engine/object/Inject.h"

namespace velmora {

/// A feature's own of what many have, such as its widget, window, report or reminder:
/// `struct FloretWidget : Of<FloretModel, TrackWidget> {};`
/// `struct FloretExternalWidget : Of<FloretModel, TrackEventExternalWidget, ExternalWidgetType::Floret> {};`
template <class Model, class Part, auto... more> struct Of : Part {
    explicit Of(Model& model = Inject()) : Part(model, more...) {}
};

}
