#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Node.h"
#include "engine/task/Task.h"

namespace velmora {

class Scenes;
class Texts;

/// One item that pops up over its picture.
struct PoppingResources {
    Ref<Node> PoppingImageTransform;
    std::string ItemName;
    int ItemCount = 0;
    Ref<Node> SourceRewardContainer;   // fades meanwhile, where there is one
};

/// Items that are collected where they stand pop up there one after another, each with its number: what no plate on the screen counts.
/// It credits nothing.
class PoppingResourceController : public Object {
public:
    /// Until all have popped up; they stay for a moment.
    Task<> LaunchAsync(std::vector<PoppingResources> items);
    /// The number at the foot of an item's picture.
    void AddCounter(Node& picture, std::string_view itemId, int count) const;
    /// "+5", "+1h 5m", or nothing for what there is only one of.
    std::string CreatePlusCounterString(std::string_view itemId, int count) const;

private:
    void Pop(const PoppingResources& item);

    Scenes& scenes = Inject();
    Texts& texts = Inject();
};

}
