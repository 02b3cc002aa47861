#pragma once
#include "engine/record/Enum.h"
#include "engine/record/Opt.h"
#include "engine/record/OrderedMap.h"
#include <cstdint>
#include <limits>
#include <string>
#include <vector>

namespace velmora {

class Fields;
class Json;
template <class T> class Ref;
struct PartKind;
template <class T> const PartKind& PartKindOf();

/// A record names its fields: `void AdInfo::Describe(Fields& f) { f(FIELDS(type, amount)); }`, those of its base first.
/// `void Check()`, where it has one, runs when it has been read: it mends the record or refuses it by throwing.
template <class T>
concept Described = requires(T& t, Fields& f) {
    t.Describe(f);
};
/// A type that is written as another one: `void Percent::DescribeValue(Fields& f) { f.Value(amount); }`
template <class T>
concept DescribedAsValue = requires(T& t, Fields& f) {
    t.DescribeValue(f);
};

/// Any JSON value, kept as its text.
struct JsonText {
    std::string text = "null";
};

/// Goes through what records describe: a reader fills it, a writer or an inspector shows it.
class Fields {
public:
    virtual ~Fields() = default;
    virtual bool IsReading() const { return false; }

    /// One field, or several with their keys in one text: f("type", type), f(FIELDS(id, skinId, enabled)).
    template <class... T> void operator()(std::string_view names, T&... values) { (Field(TakeName(names), values), ...); }

    template <class T> void Value(T& value);
    template <class T> void Value(Opt<T>& value);
    template <class T> void Value(std::vector<T>& list);
    template <class K, class V> void Value(OrderedMap<K, V>& map);
    template <class T> void Value(Ref<T>& part) { Part(&part, PartKindOf<T>()); }
    template <class T> void Value(std::vector<Ref<T>>& parts) { PartList(&parts, PartKindOf<T>()); }

protected:
    struct Range {
        std::int64_t least;
        std::uint64_t most;
    };

    virtual bool Enter(std::string_view name) = 0;   // false: absent, the field keeps its value
    virtual void Leave() = 0;                        // a field, item, key or value
    virtual void BeginRecord() = 0;
    virtual void EndRecord() = 0;
    virtual void Check(void* record, void (*check)(void*)) {}
    virtual std::size_t BeginList(std::size_t present) = 0;   // gives the length that the list shall have
    virtual void EnterItem() = 0;
    virtual void EndList() = 0;
    virtual std::size_t BeginMap(std::size_t present) = 0;
    virtual void EnterKey() = 0;
    virtual void EnterValue() = 0;
    virtual void EndMap() = 0;
    virtual bool Exists(bool present) = 0;   // whether the optional value shall be there

    virtual void Scalar(bool& value) = 0;
    virtual void Scalar(std::int64_t& value, Range range) = 0;   // the same bits for an unsigned one
    virtual void Scalar(double& value) = 0;
    virtual void Scalar(float& value) = 0;
    virtual void Scalar(std::string& value) = 0;
    virtual void Scalar(JsonText& value) = 0;
    virtual void Scalar(int& value, const EnumNames& names) = 0;

    /// Members that a template fills; data has none.
    virtual void Part(void* ref, const PartKind& kind) {}
    virtual void PartList(void* list, const PartKind& kind) {}

private:
    static std::string_view TakeName(std::string_view& names);
    template <class T> void Field(std::string_view name, T& value) {
        if (!Enter(name)) return;
        Value(value);
        Leave();
    }
    template <class T> void Whole(T& value) {
        std::int64_t wide = std::int64_t(value);
        Scalar(wide, {std::int64_t(std::numeric_limits<T>::min()), std::uint64_t(std::numeric_limits<T>::max())});
        if (T(wide) != value) value = T(wide);   // a writer may look at a constant
    }
};

template <class T> void Fields::Value(T& value) {
    if constexpr (DescribedAsValue<T>) value.DescribeValue(*this);
    else if constexpr (Described<T>) {
        BeginRecord();
        value.Describe(*this);
        EndRecord();
        if constexpr (requires { value.Check(); }) Check(&value, [](void* record) { static_cast<T*>(record)->Check(); });
    } else if constexpr (std::is_enum_v<T>) {
        int number = int(value);
        if constexpr (requires { NamesOf(value); }) Scalar(number, NamesOf(value));
        else Whole(number);
        if (T(number) != value) value = T(number);
    } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) Whole(value);
    else Scalar(value);
}

template <class T> void Fields::Value(Opt<T>& value) {
    if (!Exists(value.has_value())) {
        if (value) value.reset();
        return;
    }
    Value(value.OrNew());
}

template <class T> void Fields::Value(std::vector<T>& list) {
    std::size_t count = BeginList(list.size());
    if (IsReading()) {
        list.clear();
        list.resize(count);
    }
    for (std::size_t i = 0; i < count; ++i) {
        EnterItem();
        if constexpr (std::is_same_v<T, bool>) {
            bool item = list[i];
            Value(item);
            list[i] = item;
        } else Value(list[i]);
        Leave();
    }
    EndList();
}

template <class K, class V> void Fields::Value(OrderedMap<K, V>& map) {
    std::size_t count = BeginMap(map.Count());
    auto entry = [this](K& key, auto&& value) {
        EnterKey();
        Value(key);
        Leave();
        EnterValue();
        Value(value());
        Leave();
    };
    if (IsReading()) {
        map.Clear();
        for (K key{}; count > 0; --count, key = K()) entry(key, [&]() -> V& { return map[key]; });
    } else
        for (auto& [key, value] : map) entry(key, [&]() -> V& { return value; });
    EndMap();
}

using DescribeRecord = void (*)(void* record, Fields& f);
template <Described T> void DescribeAs(void* record, Fields& f) { f.Value(*static_cast<T*>(record)); }

/// A save or a server may be newer than this game. What the game brings along is not: there an unknown field is a misspelt one.
enum class UnknownFields { Ignored, Refused };

/// Fills a record from JSON: exact names, missing keeps the value. Throws with the place that is wrong.
void FromJson(std::string_view text, void* record, DescribeRecord describe, UnknownFields unknown);
void FromJson(const Json& value, void* record, DescribeRecord describe, UnknownFields unknown);
template <Described T> void FromJson(std::string_view text, T& record, UnknownFields unknown = UnknownFields::Ignored) {
    FromJson(text, &record, DescribeAs<T>, unknown);
}
template <Described T> void FromJson(const Json& value, T& record, UnknownFields unknown = UnknownFields::Ignored) {
    FromJson(value, &record, DescribeAs<T>, unknown);
}

/// Compact, in the order of the fields; enumerations as numbers, maps as lists of "m_keys" and "m_values".
std::string ToJson(void* record, DescribeRecord describe);
template <Described T> std::string ToJson(const T& record) { return ToJson(const_cast<T*>(&record), DescribeAs<T>); }

}

/// Members whose keys are their own names.
#define FIELDS(...) #__VA_ARGS__, __VA_ARGS__
