#include "engine/object/Object.h"
#include "engine/Log.h"
#include "engine/task/Task.h"
#include <algorithm>
#include <stdexcept>
#include <string>

namespace velmora {

struct Callbacks::Walk {
    Walk* outer;
    bool isListGone = false;
};

Callbacks::~Callbacks() {
    for (Walk* w = walk; w; w = w->outer) w->isListGone = true;
    for (Listener& listener : listeners)
        if (listener.call) listener.owner->objectLinks.Forget(this);
}

bool Callbacks::IsEmpty() const {
    return std::none_of(listeners.begin(), listeners.end(), [](const Listener& l) { return l.call; });
}

bool Callbacks::Add(Listener listener) {
    for (Listener& l : listeners)
        if (l.owner == listener.owner && l.method == listener.method) {
            bool wasGivenUp = !l.call;
            l.call = listener.call;   // heard again in the same delivery: keeps its place
            return wasGivenUp;
        }
    listeners.push_back(listener);
    return true;
}

void Callbacks::Remove(Object* owner, const void* method, bool isOwnerGone) {
    for (Listener& l : listeners)
        if (l.owner == owner && l.method == method) {
            l.call = nullptr;
            if (isOwnerGone) l.owner = nullptr;   // its place is not for the next object at this address
            hasGaps = true;
        }
    if (hasGaps && !walk) Tidy();
}

void Callbacks::Tidy() {
    std::erase_if(listeners, [](const Listener& l) { return !l.call; });
    hasGaps = false;
}

void Callbacks::Call(const void* const* arguments) {
    Walk here{walk};
    walk = &here;
    for (std::size_t i = 0, end = listeners.size(); i < end; ++i) {
        Listener listener = listeners[i];
        if (!listener.call) continue;
        try {
            listener.call(listener.target, arguments);
        } catch (...) { Log::Exception(); }
        if (here.isListGone) return;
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

void ObjectLinks::Hear(Callbacks& list, const void* method, void* target, void (*call)(void*, const void* const*)) {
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
