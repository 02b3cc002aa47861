#pragma once
#include "engine/object/Inject.h"

namespace velmora {

/// A feature's own of what many have, such as its widget, window, report or reminder:
/// `struct FloretWidget : Of<FloretModel, TrackWidget> {};`
/// `struct PetShowNotificationScheduler : Of<PetShowController, RaceReminders, 24> {};`
template <class Model, class Part, auto... more> struct Of : Part {
    explicit Of(Model& model = Inject()) : Part(model, more...) {}
};

}
