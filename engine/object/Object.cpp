#include "engine/object/Object.h"
#include "engine/Log.h"
#include "engine/task/Task.h"
#include <algorithm>
#include <stdexcept>
#include <string>

namespace velmora {

/// One delivery. It looks at the list from here, so that a call costs no more than one through a function object.
struct Callbacks::Walk {
    Walk* outer;
    const Listener* listeners;
    std::vector<Listener>* gone = nullptr;   // what is left of a list that was destroyed meanwhile; the outermost frees it
};

/// Stands in the place of a call that was given up.
static void CallNobody(void*, const void*) {}

bool Callbacks::Listener::IsGone() const { return call == &CallNobody; }

Callbacks::~Callbacks() {
    for (Listener& listener : listeners) {
        if (!listener.IsGone()) listener.owner->objectLinks.Forget(this);
        listener.call = &CallNobody;
    }
    if (!walk) return;
    auto* gone = new std::vector(std::move(listeners));
    for (Walk* w = walk; w; w = w->outer) w->gone = gone;
}

bool Callbacks::IsEmpty() const { return std::ranges::all_of(listeners, &Listener::IsGone); }

bool Callbacks::Add(Listener listener) {
    for (Listener& l : listeners)
        if (l.owner == listener.owner && l.method == listener.method) {
            bool wasGivenUp = l.IsGone();
            l.call = listener.call;   // heard again in the same delivery: keeps its place
            return wasGivenUp;
        }
    listeners.push_back(listener);
    for (Walk* w = walk; w; w = w->outer) w->listeners = listeners.data();
    return true;
}

void Callbacks::Remove(Object* owner, const void* method, bool isOwnerGone) {
    for (Listener& l : listeners)
        if (l.owner == owner && l.method == method) {
            l.call = &CallNobody;
            if (isOwnerGone) l.owner = nullptr;   // its place is not for the next object at this address
            hasGaps = true;
        }
    if (hasGaps && !walk) Tidy();
}

void Callbacks::Tidy() {
    std::erase_if(listeners, [](const Listener& l) { return l.IsGone(); });
    hasGaps = false;
}

void Callbacks::Call(const void* arguments) {
    Walk here{walk, listeners.data()};
    walk = &here;
    const Listener *first = here.listeners, *end = first + listeners.size();
#pragma clang loop unroll_count(4)   // bench/Events.cpp tells what it brings
    for (const Listener* listener = first; listener != end; ++listener) {
        try {
            listener->call(listener->target, arguments);
        } catch (...) { Log::Exception(); }
        if (here.listeners != first) [[unlikely]] {   // a new one came, and all have moved
            listener = here.listeners + (listener - first);
            end = here.listeners + (end - first);
            first = here.listeners;
        }
    }
    if (here.gone) [[unlikely]] {
        if (!here.outer) delete here.gone;
        return;
    }
    walk = here.outer;
    if (hasGaps && !walk) Tidy();
}

ObjectLinks::~ObjectLinks() {
    IgnoreAll();
    if (!life) return;
    life->isAlive = false;
    life->object = nullptr;
    while (life->tasks) life->tasks->EndWithItsObject();   // a constructor threw, or the object stood on the stack
    Release(life);
}

void ObjectLinks::Hear(Callbacks& list, const void* method, void* target, void (*call)(void*, const void*)) {
    if (!target) throw std::logic_error("an object can only listen with its own methods");
    if (life && !life->isAlive) return;   // a task that goes on after its object's end
    if (list.Add({self, method, target, call})) heard.push_back({&list, method, isEnabling});
}

void ObjectLinks::Ignore(Callbacks& list, const void* method) {
    list.Remove(self, method);
    std::erase_if(heard, [&](const Heard& h) { return h.list == &list && h.method == method; });
}

void ObjectLinks::IgnoreAll() {
    for (const Heard& h : heard) h.list->Remove(self, h.method, true);
    heard.clear();
}

void ObjectLinks::IgnoreSinceEnabled() {
    for (const Heard& h : heard)
        if (h.untilDisable) h.list->Remove(self, h.method);
    std::erase_if(heard, [](const Heard& h) { return h.untilDisable; });
}

void ObjectLinks::Forget(Callbacks* list) {
    std::erase_if(heard, [&](const Heard& h) { return h.list == list; });
}

ObjectLinks::Life* ObjectLinks::GetLife() {
    if (!life) life = new Life{self, 1};
    return life;
}

void ObjectLinks::Release(Life* life) {
    if (--life->refs == 0) delete life;
}

void Object::Destroy(Object* object) {
    if (!object) return;
    ObjectLinks& links = object->objectLinks;
    links.IgnoreAll();
    if (!links.HasTasks()) delete object;
    else links.GetLife()->isAlive = false;
}

AnyRef::AnyRef(Object* object) : life(object ? object->objectLinks.GetLife() : nullptr) {
    if (life) ++life->refs;
}

void AnyRef::ThrowMissing(const char* type) {
    std::string name = type;   // "... [T = velmora::Text]"
    name = name.substr(name.rfind("= ") + 2);
    name.pop_back();
    throw std::runtime_error(name + " is missing");
}

}
