#pragma once
#include "engine/AtEnd.h"
#include "ui/windows/WindowController.h"

namespace velmora {

/// A window that stays open, at its page, while something moves in it: `auto moving = window.Hold();`
class HeldWindow : public WindowController {
public:
    [[nodiscard]] auto Hold() {
        SetAnimating(true);
        return AtEnd([window = Ref<HeldWindow>(this)] {
            if (window) window->SetAnimating(false);
        });
    }
    bool IsAnimating() const { return isAnimating; }
    void Hide(bool force = false) override {
        if (force || !isAnimating) WindowController::Hide(force);
    }
    using WindowController::Hide;

protected:
    void OnDisable() override { SetAnimating(false); }
    /// Comes once more when nothing moves any longer.
    virtual void Refresh() = 0;

private:
    void SetAnimating(bool now) {
        isAnimating = now;
        node->isInteractable = !now;
        if (!now && IsRunning()) Refresh();
    }
    bool isAnimating = false;
};

}
