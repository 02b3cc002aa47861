#pragma once
#include "engine/asset/Texts.h"

namespace velmora {

class Node;
class Scenes;

/// A short word over everything else. It needs no answer and leaves by itself, at once when a newer one comes:
/// `toasts.Invoke("Captions/Copied");`
class ToastNotificationsModel : public Object {
public:
    /// It stays for so many seconds, in the middle or as far from the top as `height` says.
    void Invoke(std::string_view term, const TextParameters& parameters = {}, float stay = 1, float height = 0.5f);
    /// Something went wrong, and nobody knows what.
    void InvokeUnknownError() { Invoke("Bundles/WindowMysteriousError/Title"); }

private:
    Ref<Node> current;
    Texts& texts = Inject();
    Scenes& scenes = Inject();
};

}
