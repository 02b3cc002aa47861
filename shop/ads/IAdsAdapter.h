#pragma once
#include "engine/object/Callbacks.h"
#include "engine/record/Enum.h"
#include "engine/task/Task.h"
#include <functional>
#include <string>

namespace velmora {

ENUM(AdFormat, Rewarded, Interstitial);   // the player has asked for it; it comes by itself
/// To its end; closed before; it never showed. One that comes by itself is seen once it shows: the player may close it.
ENUM(AdEnd, Seen, BrokenOff, Failed);

/// An ad that was shown, and what it has brought in.
struct AdImpression {
    AdFormat format{};
    std::string place;    // in the game
    double revenue = 0;   // dollars
};

/// Who brings the advertisements.
class IAdsAdapter {
public:
    virtual ~IAdsAdapter() = default;
    /// In reports, in small letters.
    virtual std::string_view SourceName() const = 0;
    /// False: there will be none in this run.
    virtual Task<bool> Initialize() = 0;

    /// One can be shown at once.
    virtual bool IsReady(AdFormat format) const = 0;
    CallbackList<> OnReadyChanged;
    virtual bool NeedsNetwork() const { return true; }
    /// The player has said that he wants none.
    virtual bool IsRefused() const { return false; }

    /// Tells when it stands on the screen, and ends when it has left it.
    virtual Task<AdEnd> Show(AdFormat format, std::string place, std::function<void()> onOpened) = 0;
    CallbackList<AdImpression> OnImpression;
    /// What the next one may bring in, in dollars. None: nobody can tell.
    virtual std::optional<double> LastAdRevenue(AdFormat format) const { return {}; }
};

}
