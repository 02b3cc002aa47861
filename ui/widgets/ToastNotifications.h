#pragma once
#include "engine/asset/Texts.h"

namespace velmora {

class Node;
class Scenes;

/// A short word over everything else. It needs no answer and leaves by itself, at once when a newer one comes:
/// `toasts.Invoke("Captions/Copied");`
class ToastNotificationsModel : public Object {
public:
    void Invoke(std::string_view term, const TextParameters& parameters = {}, float stay = 1);
    /// Something went wrong, and nobody knows what.
    void InvokeUnknownError() { Invoke("Bundles/WindowMysteriousError/Title"); }

private:
    Ref<Node> current;
    Texts& texts = Inject();
    Scenes& scenes = Inject();
};

}
