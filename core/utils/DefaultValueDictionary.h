#pragma once
#include <functional>
#include <map>

namespace velmora {

/// Makes the value of a key that it does not know yet when it is asked for it, and keeps it.
template <class Key, class Value> class DefaultValueDictionary : public std::map<Key, Value> {
public:
    explicit DefaultValueDictionary(std::function<Value()> getDefaultValue) : getDefaultValue(std::move(getDefaultValue)) {}

    Value& operator[](const Key& key) {
        auto known = this->find(key);
        return known != this->end() ? known->second : this->emplace(key, getDefaultValue()).first->second;
    }

private:
    std::function<Value()> getDefaultValue;
};

}
