/*
 * Shows the loading hints in turn, in a loop that starts when the component is enabled and has no
 * end of its own.
 */
#include "ui/loading/LoadingBundlesHints.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"

namespace velmora {

template struct Components<LoadingBundlesHints>;
static constexpr int mostHints = 10;
static constexpr float secondsEach = 5;

void LoadingBundlesHints::Describe(Fields& f) { f(FIELDS(HintsText)); }

/// "Bundles/LoadingScreen/Replica1", 2 and so on, as many as there are.
Task<> LoadingBundlesHints::ShowHints() {
    auto termOf = [](int index) { return Format("Bundles/LoadingScreen/Replica{0}", index + 1); };
    for (;; co_await Seconds(secondsEach)) {
        // With two hints, index 2 finds no text and goes back to 0.
        if (!texts.Has(termOf(hintIndex))) hintIndex = 0;
        // There are no hints at all; continue still passes through the wait in the loop's head.
        if (!texts.Has(termOf(hintIndex))) continue;
        HintsText->SetTerm(termOf(hintIndex));
        // Moves on at once, so a restarted loop begins with the next hint.
        hintIndex = (hintIndex + 1) % mostHints;
    }
}

}
