/*
 * Keeps one table from a class's name to its type: the engine's own classes are there from the
 * first use, and Add puts in those of features.
 */
#include "engine/ui/ComponentTypes.h"
#include "engine/animator/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/draw/WarpText.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchEventTrigger.h"
#include <map>
#include <stdexcept>

namespace velmora {

using Types = std::map<std::string_view, const ComponentType*>;

template <class... T> static Types Named() { return {{TypeOf<T>().name, &TypeOf<T>()}...}; }

static Types& Known() {
    // Built at the first call, because Components adds types while statics are still being
    // initialised, in no fixed order between files.
    static Types known =
        Named<Animator, AudioSource, Button, Image, InputField, ScrollList, Slider, Text, Toggle, TouchEventTrigger, WarpText>();
    return known;
}

void ComponentTypes::Add(const ComponentType& type) {
    // A new name gets a null entry here; the same type added twice changes nothing, but another
    // type of that name throws.
    const ComponentType*& known = Known()[type.name];
    if (known && known != &type) throw std::logic_error("Two classes of components are named " + std::string(type.name));
    known = &type;
}

const ComponentType* ComponentTypes::Find(std::string_view name) {
    auto found = Known().find(name);
    return found == Known().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> ComponentTypes::All() {
    std::vector<const ComponentType*> all;
    for (auto& [name, type] : Known()) all.push_back(type);
    return all;
}

}
