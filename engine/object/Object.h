#pragma once
#include "engine/object/Callbacks.h"

namespace velmora {

class TaskFrame;

/// What others hold of an object: who it hears, who looks at it, which tasks keep its memory.
/// One member of Object, so that its names stay out of the game's classes.
class ObjectLinks {
public:
    struct Life {
        Object* object;
        int refs = 0;
        bool isAlive = true;
        TaskFrame* tasks = nullptr;
    };

    explicit ObjectLinks(Object* self) : self(self) {}
    ~ObjectLinks();
    void Hear(Callbacks& list, const void* method, void* target, void (*call)(void*, const void*));
    void Ignore(Callbacks& list, const void* method);
    void IgnoreAll();
    void IgnoreSinceEnabled();
    void Forget(Callbacks* list);
    Life* GetLife();
    bool HasTasks() const { return life && life->tasks; }
    static void Release(Life* life);

    bool isEnabling = false;

private:
    friend class Tasks;
    struct Heard {
        Callbacks* list;
        const void* method;
        bool untilDisable;
    };
    Object* self;
    Life* life = nullptr;
    std::vector<Heard> heard;
};

/// Finds out from `&X::OnY` whose it is and what it takes.
template <auto Method> struct ListenerMethod {
    template <class C, class M> static C ClassIn(M C::*);
    template <class C, class R> static std::remove_cvref_t<R> RecordIn(void (C::*)(R));
    using Class = decltype(ClassIn(Method));
    static inline char identity = 0;

    template <class... A> static void Call(void* target, const void* arguments) {
        auto* self = static_cast<Class*>(target);
        if constexpr (sizeof...(A) == 1 && requires(const A&... a) { (self->*Method)(a...); })
            (self->*Method)(*static_cast<const A*>(arguments)...);
        else if constexpr (requires(const A&... a) { (self->*Method)(a...); })
            [&]<std::size_t... I>(std::index_sequence<I...>) {
                (self->*Method)(*static_cast<const A*>(static_cast<const void* const*>(arguments)[I])...);
            }(std::index_sequence_for<A...>());
        else if constexpr (requires { (self->*Method)(); }) (self->*Method)();
        else static_assert(!sizeof...(A), "a listener takes what is announced, by const& where that can't be copied, or nothing");
    }
};
template <auto Method> using RecordOf = decltype(ListenerMethod<Method>::RecordIn(Method));

/// Whatever listens, waits, or is looked at through a Ref. Everything else derives from nothing.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    virtual ~Object() = default;

    /// Ends the object for everyone. Its memory stays until its last task has ended.
    static void Destroy(Object* object);

protected:
    /// Hears the record that the method takes: until OnDisable when begun in OnEnable, else until destroyed.
    template <auto Method> void Listen() { Listen<Method>(busOf<RecordOf<Method>>); }
    /// The same for a method that does not need the record.
    template <class Record, auto Method> void Listen() { Listen<Method>(busOf<Record>); }
    /// Hears another object's announcement, with a method or by raising a list of its own.
    template <auto Method, class... A> void Listen(CallbackList<A...>& list) {
        using M = ListenerMethod<Method>;
        objectLinks.Hear(list, &M::identity, dynamic_cast<typename M::Class*>(this), &M::template Call<A...>);
    }

    template <auto Method> void Ignore() { Ignore<Method>(busOf<RecordOf<Method>>); }
    template <class Record, auto Method> void Ignore() { Ignore<Method>(busOf<Record>); }
    template <auto Method> void Ignore(Callbacks& list) { objectLinks.Ignore(list, &ListenerMethod<Method>::identity); }

private:
    friend class Callbacks;
    friend class Component;
    friend class TaskFrame;
    friend class Tasks;
    friend class AnyRef;
    ObjectLinks objectLinks{this};
};

class AnyRef {
public:
    AnyRef() = default;
    explicit AnyRef(Object* object);
    AnyRef(const AnyRef& other) : life(other.life) {
        if (life) ++life->refs;
    }
    AnyRef(AnyRef&& other) noexcept : life(std::exchange(other.life, nullptr)) {}
    AnyRef& operator=(AnyRef other) noexcept {
        std::swap(life, other.life);
        return *this;
    }
    ~AnyRef() {
        if (life) ObjectLinks::Release(life);
    }
    bool IsAlive() const { return life && life->isAlive; }
    /// The same object: one that stands where a dead one stood is another.
    bool operator==(const AnyRef& other) const { return life == other.life; }

protected:
    [[noreturn]] static void ThrowMissing(const char* type);

private:
    ObjectLinks::Life* life = nullptr;
};

/// Looks at an object that someone else owns: false once it is destroyed, and `->` then throws.
template <class T> class Ref : AnyRef {
public:
    Ref() = default;
    Ref(T* target) : AnyRef(AsObject(target)), target(target) {}
    explicit operator bool() const { return IsAlive(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!IsAlive()) ThrowMissing(__PRETTY_FUNCTION__);
        return *target;
    }
    bool operator==(const Ref& other) const { return AnyRef::operator==(other); }

private:
    static Object* AsObject(T* t) {
        if constexpr (std::is_base_of_v<Object, T>) return t;
        else return dynamic_cast<Object*>(t);
    }
    T* target = nullptr;
};

}
