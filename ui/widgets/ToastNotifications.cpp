/*
 * Builds a toast in code and plays its whole life as one sequence: fade in, settle, wait, rise
 * while fading, destroy. Only the newest toast is remembered, and a new one sends it away early if
 * it still stands in its place.
 */
#include "ui/widgets/ToastNotifications.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/LetsThrough.h"

namespace velmora {

static const Installer toastNotificationsInstaller("ToastNotificationsInstaller",
                                                   [](Container& c) { c.Single<ToastNotificationsModel>(); });

static constexpr float appearTime = 0.1f, settleTime = 0.15f, toastLeaveTime = 0.66f, toastRise = 160;

static Tween Leave(const Ref<Node>& toast) {
    // The movement and the fading run side by side. The last step holds its own reference to the
    // toast, because `current` may point to a newer one by then.
    return Sequence()
        .Append(Tween::Move(toast, {0, -toastRise}, toastLeaveTime).Ease(Ease::OutSine))
        .Join(Tween::Fade(toast, 0, toastLeaveTime).Ease(Ease::OutSine))
        .OnComplete([toast] { toast->Destroy(); });
}

void ToastNotificationsModel::Invoke(std::string_view term, const TextParameters& parameters, float stay, float height) {
    // Leaving moves a toast up from 0, so any other height means that it is on its way out and
    // needs no second push.
    if (current && current->position.y == 0) {   // it is not leaving yet
        // The old sequence still contains its wait and its own leaving, which would otherwise run
        // beside the new one.
        Tweens::Kill(*current);
        Leave(current).Play();
    }
    Node& toast = scenes.Kept().AddChild("toast");
    current = &toast;
    Box& box = toast.box;
    box.isFloating = true;
    box.anchor = {0.5f, height};
    box.skin = "plate";
    box.radius = 36;
    box.pad = {48, 24};
    box.fontSize = 42;
    box.maxWidth = 900;
    box.text = texts.Get(term, parameters);
    toast.Add<LetsThrough>();   // he plays on below it
    toast.alpha = 0;
    toast.scale = {1.2f, 1.2f};
    // With the usual stay of one second a toast lives 0.1 + 0.15 + 1 + 0.66 = 1.91 seconds.
    Sequence()
        .Append(Tween::Fade(&toast, 1, appearTime))
        .Append(Tween::Scale(&toast, 1, settleTime))
        .Interval(stay)
        .Append(Leave(&toast))
        .Play();
}

}
