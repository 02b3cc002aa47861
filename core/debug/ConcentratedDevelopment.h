#pragma once
#include "core/debug/IConcentratedDevelopment.h"
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "engine/record/OrderedMap.h"
#include <string>

namespace velmora {

class Preferences;

/// A feature on the switchboard.
struct FeatureParameters {
    std::string_view key;     // by which the feature asks
    std::string_view group;   // where the screen lists it
    bool Allowed;
    bool IsRestartRequired;   // a change takes full effect only after that
};

/// Lets developers turn features off on their own device, to have the one in front of them that they work on.
/// In the players' game everything is allowed.
class ConcentratedDevelopment : public Object, public IConcentratedDevelopment {
public:
    using Keys = std::vector<std::string_view>;

    ConcentratedDevelopment();

    Task<> ShowScreenAtAppStart() override;
    /// Somebody is there who can choose. As long as nobody is, and nothing was chosen on this device, everything is allowed.
    bool IsWatched = false;

    /// Whether it can turn anything off now.
    bool Active() const;
    bool IsFeatureAllowed(std::string_view key) const override;
    /// True for one that stands on the switchboard; all others are always allowed.
    bool IsFeatureAffected(std::string_view key) const { return Find(key); }
    const std::vector<FeatureParameters>& Allows() const { return features; }
    Keys GetFeaturesInGroup(std::string_view group) const;

    void ChangeFeatureAllowed(std::string_view key, bool allowed);
    void AllowAll(const Keys& keys);
    void AllowNone(const Keys& keys);
    void AllowDefault(const Keys& keys);
    CallbackList<std::string> Changed;   // the key of a feature

    bool Enabled = true;
    bool ShowAtStart = false;

    /// Changes count at once, and for the next start when they are saved.
    void SaveSettings();
    void LoadSettings();
    bool FirstLaunch() const;   // nothing is saved yet

private:
    const FeatureParameters* Find(std::string_view key) const;

    Preferences& preferences = Inject();
    Lazy<ISwitchboardScreen> screen = Inject();
    bool hasAsked = false;
    std::vector<FeatureParameters> features;
    OrderedMap<std::string, bool> saved;   // also what an older game knew
};

}
