#pragma once
#include "engine/object/Component.h"
#include "engine/record/Fields.h"
#include <memory>
#include <optional>
#include <stdexcept>

namespace velmora {

class Variable;

/// A type that variables may have. After `VariableKind::Add<DataFile<OrderAsset>>("order")` data may declare an "order OrderDeck".
struct VariableKind {
    std::string name;
    std::shared_ptr<Variable> (*make)();

    template <class T> static void Add(std::string name);
    static const VariableKind* Find(std::string_view name);

private:
    static void Add(VariableKind& kind, std::string name);
};

/// A value that several may hold together: what one of them writes, all see.
class Variable {
public:
    virtual ~Variable() = default;
    virtual const VariableKind& Kind() const = 0;
    /// Takes over the value. A number may become one with decimals; throws for all other kinds.
    virtual void Assign(const Variable& from) = 0;
    virtual void Read(Fields& f) = 0;
    /// From a text of the settings: "6", "true", "[a, b]", "MainDeck". False, and the kind's first value, when it says none.
    virtual bool ReadText(std::string_view text) = 0;
    /// What it counts in a formula; none when it is no number. True is 1.
    virtual std::optional<double> Number() const { return {}; }
    virtual void SetNumber(double number);

    template <class T> T& As();

protected:
    [[noreturn]] void Refuse(const VariableKind& wanted) const;
    static bool ReadValue(std::string_view text, bool& value);
    static bool ReadValue(std::string_view text, int& value);
    static bool ReadValue(std::string_view text, float& value);
    static std::vector<std::string> SplitList(std::string_view text);
};

template <class T> inline constexpr bool isRef = false;
template <class T> inline constexpr bool isRef<Ref<T>> = true;
template <class T> inline constexpr bool isList = false;
template <class T> inline constexpr bool isList<std::vector<T>> = true;
template <class T>
concept ComponentRef = isRef<T> && std::is_convertible_v<decltype(&*std::declval<T>()), const Component*>;

template <class T> VariableKind& KindOf();

/// A value that data gives by a name: `bool ReadName(std::string_view name, OrderAssetRef& order);` beside its type. False when there
/// is none.
template <class T>
concept HasName = requires(std::string_view name, T& value) {
    static_cast<bool>(ReadName(name, value));
};

template <class T> void ReadKept(Fields& f, T& value) {
    if constexpr (HasName<T>) {
        std::string name;
        f.Value(name);
        if (!name.empty() && !ReadName(name, value)) throw std::runtime_error("there is no " + KindOf<T>().name + " " + name);
    } else if constexpr (!isRef<T> || std::is_same_v<T, Ref<Node>>) f.Value(value);
}

template <class T> class VariableOf final : public Variable {
public:
    VariableOf() = default;
    explicit VariableOf(T value) : value(std::move(value)) {}

    const VariableKind& Kind() const override { return KindOf<T>(); }
    void Assign(const Variable& from) override {
        if (&from.Kind() == &Kind()) value = static_cast<const VariableOf&>(from).value;
        else if constexpr (std::is_same_v<T, float>) {
            if (&from.Kind() != &KindOf<int>()) Refuse(from.Kind());
            value = float(*from.Number());
        } else Refuse(from.Kind());
    }
    void Read(Fields& f) override { ReadKept(f, value); }
    bool ReadText(std::string_view text) override {
        value = T();
        return ReadInto(text, value);
    }
    std::optional<double> Number() const override {
        if constexpr (std::is_arithmetic_v<T>) return double(value);
        else return {};
    }
    void SetNumber(double number) override {
        if constexpr (std::is_same_v<T, bool>) value = number != 0;
        else if constexpr (std::is_same_v<T, int>) value = int(std::lround(std::clamp(number, -2147483648., 2147483647.)));
        else if constexpr (std::is_same_v<T, float>) value = float(number);
        else Variable::SetNumber(number);
    }

    T value{};

private:
    template <class V> static bool ReadInto(std::string_view text, V& value) {
        if constexpr (HasName<V>) return ReadName(text, value);
        else if constexpr (std::is_arithmetic_v<V>) return ReadValue(text, value);
        else if constexpr (std::is_enum_v<V>) return FromText(text, value);
        else if constexpr (isList<V>) {
            bool isWhole = true;
            for (const std::string& item : SplitList(text)) {
                typename V::value_type one{};
                isWhole &= ReadInto(item, one);
                value.push_back(std::move(one));
            }
            return isWhole;
        } else if constexpr (std::is_constructible_v<V, std::string> && !isRef<V>) {
            value = V(std::string(text));
            return true;
        } else return false;
    }
};

template <class T> VariableKind& KindOf() {
    static VariableKind kind{std::string(TypeName<T>()), []() -> std::shared_ptr<Variable> { return std::make_shared<VariableOf<T>>(); }};
    return kind;
}

template <class T> void VariableKind::Add(std::string name) { Add(KindOf<T>(), std::move(name)); }

template <class T> T& Variable::As() {
    if (&Kind() != &KindOf<T>()) Refuse(KindOf<T>());
    return static_cast<VariableOf<T>&>(*this).value;
}

/// As which value a variable keeps it: a component as its node, every text as a string.
template <class T> auto ToKept(const T& value) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>) return std::string(std::string_view(value));
    else if constexpr (std::is_same_v<T, double>) return float(value);
    else if constexpr (std::is_same_v<T, Node>) return Ref<Node>(const_cast<Node*>(&value));
    else if constexpr (std::is_base_of_v<Component, T>) return value.node;
    else if constexpr (ComponentRef<T>) return value ? value->node : Ref<Node>();
    else return value;
}
template <class T> using Kept = decltype(ToKept(std::declval<const T&>()));

/// Back again, as what someone takes it.
template <class T> T FromKept(const Kept<std::remove_cvref_t<T>>& kept) {
    using Value = std::remove_cvref_t<T>;
    if constexpr (std::is_same_v<Value, Node>) return *kept;
    else if constexpr (std::is_base_of_v<Component, Value>) return *kept->template Get<Value>();
    else if constexpr (ComponentRef<Value>) return kept ? kept->template Get<std::remove_reference_t<decltype(*Value())>>() : Value();
    else return kept;
}

}
