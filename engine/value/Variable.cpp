/*
 * Keeps the table of names under which data may ask for a kind of variable, and turns settings
 * text into values. The table starts with the built-in kinds and grows through Add, while Find
 * reads it. The readers below do the scalar and list parts for the templates of the header.
 */
#include "engine/value/Variable.h"
#include "engine/Format.h"
#include "engine/draw/Geometry.h"
#include <charconv>
#include <map>
#include <stdexcept>

namespace velmora {

using Kinds = std::map<std::string, const VariableKind*, std::less<>>;

template <class T> static Kinds::value_type Named(std::string name) {
    KindOf<T>().name = name;
    return {name, &KindOf<T>()};
}

// Built on the first call, so an Add from a static initialiser of another file finds the built-in
// kinds already there.
static Kinds& Known() {
    static Kinds known{Named<bool>("bool"),
                       Named<int>("int"),
                       Named<float>("float"),
                       Named<std::string>("text"),
                       Named<Ref<Node>>("object"),
                       Named<Color>("color"),
                       Named<std::vector<int>>("ints"),
                       Named<std::vector<std::string>>("texts"),
                       Named<std::vector<Ref<Node>>>("objects")};
    return known;
}

void VariableKind::Add(VariableKind& kind, std::string name) {
    kind.name = name;
    // A second kind under the same name takes the place of the first.
    Known().insert_or_assign(std::move(name), &kind);
}

const VariableKind* VariableKind::Find(std::string_view name) {
    auto found = Known().find(name);
    return found == Known().end() ? nullptr : found->second;
}

void Variable::SetNumber(double) { Refuse(KindOf<float>()); }

void Variable::Refuse(const VariableKind& wanted) const {
    throw std::runtime_error("a variable is of the kind " + Kind().name + ", not " + wanted.name);
}

bool Variable::ReadValue(std::string_view text, bool& value) {
    std::string low = ToLower(text);
    value = low == "true";
    return value || low == "false";
}

// The number must fill the whole text: "6x" and "" give false and leave value as it was.
template <class T> static bool ReadWhole(std::string_view text, T& value) {
    T read{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = read;
    return true;
}
bool Variable::ReadValue(std::string_view text, int& value) { return ReadWhole(text, value); }
bool Variable::ReadValue(std::string_view text, float& value) { return ReadWhole(text, value); }

// "[a, b]" gives a and b. Brackets are dropped wherever they stand, a comma or a space ends an
// item, and empty items vanish, so a text with a space inside becomes two items.
std::vector<std::string> Variable::SplitList(std::string_view text) {
    std::vector<std::string> items;
    std::string item;
    auto take = [&] {
        if (!item.empty()) items.push_back(std::exchange(item, ""));
    };
    for (char c : text) {
        if (c == '[' || c == ']') continue;
        if (c == ',' || c == ' ') take();
        else item += c;
    }
    take();
    return items;
}

}
