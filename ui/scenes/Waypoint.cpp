/*
 * Finds scene nodes by tag through a list that the constructor and destructor keep, so it also
 * holds inactive waypoints, which GetAll has to leave out.
 */
#include "ui/scenes/Waypoint.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/GlobalVariables.h"

namespace velmora {

template struct Components<Waypoint>;

void Waypoint::Describe(Fields& f) { f(FIELDS(tag, globalVariable)); }

void Waypoint::OnEnable() {
    if (globalVariable) GlobalVariables::Set(tag, node);
}

std::vector<Ref<Node>> Waypoint::GetAll(std::string_view tag) {
    std::vector<Ref<Node>> found;
    for (const Waypoint* one : all)
        if (one->tag == tag && one->IsActive()) found.push_back(one->node);
    return found;
}

Ref<Node> Waypoint::Get(std::string_view tag) {
    if (tag.empty()) return {};
    if (std::vector<Ref<Node>> marked = GetAll(tag); !marked.empty()) return Random::Shared().ElementOf(marked);
    const std::size_t slash = tag.find('/');
    // Only the first slash splits: "a/b/c" looks for the tag a, then for "b/c" below it. A
    // waypoint whose whole tag has the slash wins, as GetAll came first. The inner Get logs its
    // own warning when the first part is missing.
    const Ref<Node> above = slash == tag.npos ? Ref<Node>() : Get(tag.substr(0, slash));
    const Ref<Node> below = above ? above->FindNode(tag.substr(slash + 1)) : Ref<Node>();
    if (!below) Log::Warning("Waypoint {0} not found", tag);
    return below;
}

}
