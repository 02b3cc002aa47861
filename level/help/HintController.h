#pragma once
#include "core/SceneSingleton.h"
#include "engine/ui/Image.h"
#include "level/stations/Interactable.h"

namespace velmora {

class ObjectPool;

/// Shows why something can't be done: rings around what would help, and a cloud above whoever lacks it.
/// It stands above the hotel, and holds whatever floats over its stations.
class HintController : public Component {
public:
    void Describe(Fields& f) override;
    CallbackList<std::string> OnHintAdded;

    /// Nothing without a key, or without a hotel.
    static void Show(const HintParams& params);
    void ShowPing(const Ref<Node>& target);
    void ShowCloud(const HintParams& params);
    void HideAll();
    std::string GetCloudIcon(const std::string& key) const;

private:
    Ref<ObjectPool> pings, clouds, doubleClouds;
    OrderedMap<std::string, std::string> customHints;   // pictures for what is no item
};

/// A cloud with two pictures.
class DoubleCloudBubble : public Component {
public:
    void Describe(Fields& f) override;
    std::vector<Ref<Image>> Images;
};

}
