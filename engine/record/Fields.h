#pragma once
#include "engine/record/Enum.h"
#include <cstdint>
#include <string>
#include <vector>

namespace velmora {

class Fields;
template <class T>
concept Described = requires(T& t, Fields& f) { t.Describe(f); };

/// Goes through the fields that a record names in its Describe: a reader fills them, a writer or an inspector shows them.
class Fields {
public:
    virtual ~Fields() = default;

    /// One field, or several with their keys in one text: f("type", type), f(FIELDS(id, skinId, enabled)).
    template <class... T> void operator()(std::string_view names, T&... values) { (One(TakeName(names), values), ...); }

protected:
    virtual bool Enter(std::string_view name) = 0;   // false: absent, the field keeps its default
    virtual void Leave() = 0;
    virtual void BeginRecord() = 0;
    virtual void EndRecord() = 0;
    virtual std::size_t BeginList(std::size_t present) = 0;   // gives the length that the list shall have
    virtual void NextItem(std::size_t index) = 0;
    virtual void EndList() = 0;
    virtual void Value(bool& value) = 0;
    virtual void Value(std::int64_t& value, int bytes) = 0;
    virtual void Value(double& value) = 0;
    virtual void Value(std::string& value) = 0;
    virtual void Value(int& value, const EnumNames& names) = 0;

private:
    static std::string_view TakeName(std::string_view& names);
    template <class T> void One(std::string_view name, T& value) {
        if (!Enter(name)) return;
        Value(value);
        Leave();
    }
    template <class T> void Value(T& value) {
        if constexpr (Described<T>) {
            BeginRecord();
            value.Describe(*this);
            EndRecord();
        } else if constexpr (std::is_enum_v<T>) {
            int number = int(value);
            Value(number, NamesOf(value));
            value = T(number);
        } else if constexpr (std::is_integral_v<T>) {
            std::int64_t wide = value;
            Value(wide, sizeof(T));
            value = T(wide);
        } else {
            double wide = value;
            Value(wide);
            value = T(wide);
        }
    }
    template <class T> void Value(std::vector<T>& list) {
        list.resize(BeginList(list.size()));
        for (std::size_t i = 0; i < list.size(); ++i) {
            NextItem(i);
            Value(list[i]);
        }
        EndList();
    }
};

/// Fills a record from JSON: exact names, missing keeps the default, unknown is ignored.
void FromJson(std::string_view text, void* record, void (*describe)(void*, Fields&));
template <Described T> void FromJson(std::string_view text, T& record) {
    FromJson(text, &record, [](void* r, Fields& f) { static_cast<T*>(r)->Describe(f); });
}
std::string ToJson(void* record, void (*describe)(void*, Fields&));
template <Described T> std::string ToJson(const T& record) {
    return ToJson(const_cast<T*>(&record), [](void* r, Fields& f) { static_cast<T*>(r)->Describe(f); });
}

}

/// Members whose keys are their own names.
#define FIELDS(...) #__VA_ARGS__, __VA_ARGS__
