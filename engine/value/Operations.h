#pragma once
#include "engine/value/Variable.h"
#include <span>

namespace velmora {

/// A method of a component that data calls by name.
struct Operation {
    std::vector<const VariableKind*> takes;
    const VariableKind* gives = nullptr;   // none: nothing that a variable could keep
    /// On the nearest component of its class, at the node or above it. False when there is none.
    bool (*call)(Node& node, std::span<Variable* const> with, Variable* result);
};

/// After `Operations::Add<&GuestQueue::GetSeat>()` trees, clips and scenes know "GuestQueue.GetSeat". What it takes and gives are
/// values, nodes or components.
class Operations {
public:
    template <auto... Methods> static void Add() { (Add(NameOf<Methods>(), Make<Methods>(Methods)), ...); }
    static const Operation* Find(std::string_view name);
    static std::vector<std::string_view> Names();

private:
    static void Add(std::string name, Operation operation);

    template <auto Method> static std::string NameOf() {
        std::string_view text = __PRETTY_FUNCTION__;   // "... [Method = &velmora::GuestQueue::GetSeat]"
        text = text.substr(text.rfind("Method = &") + 10);
        text.remove_suffix(1);
        return std::string(TypeName<typename ListenerMethod<Method>::Class>()) + "." + std::string(text.substr(text.rfind(':') + 1));
    }

    template <class R> static constexpr bool isKept = !std::is_void_v<R> && !std::is_convertible_v<std::remove_cvref_t<R>*, const AnyTask*>;
    template <class R> static const VariableKind* Given() {
        if constexpr (isKept<R>) return &KindOf<Kept<std::remove_cvref_t<R>>>();
        else return nullptr;
    }
    template <auto Method, class C, class R, class... A> static Operation Make(R (C::*)(A...)) {
        return {{&KindOf<Kept<std::remove_cvref_t<A>>>()...}, Given<R>(), &Call<Method, C, R, A...>};
    }
    template <auto Method, class C, class R, class... A> static Operation Make(R (C::*)(A...) const) {
        return {{&KindOf<Kept<std::remove_cvref_t<A>>>()...}, Given<R>(), &Call<Method, C, R, A...>};
    }

    template <auto Method, class C, class R, class... A> static bool Call(Node& node, std::span<Variable* const> with, Variable* result) {
        Ref<C> component = node.FindAbove<C>();
        if (!component) return false;
        [&]<std::size_t... I>(std::index_sequence<I...>) {
            auto call = [&]() -> R { return ((*component).*Method)(FromKept<A>(with[I]->As<Kept<std::remove_cvref_t<A>>>())...); };
            if constexpr (isKept<R>) {
                VariableOf<Kept<std::remove_cvref_t<R>>> given(ToKept(call()));
                if (result) result->Assign(given);
            } else call();
        }
        (std::index_sequence_for<A...>());
        return true;
    }
};

}
