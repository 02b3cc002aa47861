#pragma once
#include "engine/draw/Box.h"
#include <map>
#include <vector>

namespace velmora {

/// What a template says of one node and of all below it.
struct NodePlan {
    /// A component by the name of its class; `fields` is a JSON record.
    struct Component {
        std::string type, fields;
        int index = 0;   // among those of the same class
    };

    std::string name;
    bool isActive = true;
    float alpha = 1;
    Box box;
    std::string term;                 // a text of the game's language
    std::vector<std::string> parts;   // which members of components above it are filled with this node
    std::string slot;                 // takes what the template leaves out and belongs here
    std::string data;                 // a JSON record: fields of the component that the part makes, and "$name" in its template
    std::map<std::string, std::vector<std::string>> lists;   // parts that are lists and not placed: data for each item
    std::vector<Component> components;
    std::vector<NodePlan> children;
    std::string where;   // file and place, for those who look for a mistake

    [[noreturn]] void Refuse(const std::string& why) const;
};

/// Reads assets/KEY.json. Where it says "$name", `data` has the value.
const NodePlan& ReadPlan(const std::string& key, const std::string& data = "");
bool HasPlan(const std::string& key);
/// Files are read again when next asked for.
void ForgetPlans();
/// The template's text, as one would write it by hand.
std::string WritePlan(const NodePlan& plan);

/// The texts of a JSON record, by name.
std::map<std::string, std::string> TextsIn(const std::string& record);

}
