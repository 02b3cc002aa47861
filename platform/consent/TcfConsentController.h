#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"

namespace velmora {

class AgeGateProvider;
class IConcentratedDevelopment;
class IRemoteSettingsProvider;
class Preferences;

/// What the remote setting "TCFConsent" says.
struct TcfConsentRemoteData {
    bool Enabled = false;
    bool EnableNonPersonalizedADS = false;   // who wants none that know him gets others
    void Describe(Fields& f);
};

/// Whether the player agrees to advertisements, and to ones that know him. Only where his country's law has the rule is he asked:
/// once, before the first menu. In the settings he may change his mind.
class TcfConsentController : public Object {
public:
    /// Learns whether the question is used at all. Until then no advertisement comes.
    Task<> Initialize();
    bool IsReady() const { return isReady; }

    /// The rule holds for this player.
    bool IsConsentRequired() const;
    /// And he has not answered yet.
    bool MustAsk() const;
    bool IsAdsAllowed() const;
    bool IsPersonalizedAdsAllowed() const;
    /// Both: what those who show advertisements ask.
    bool MayShowAds() const { return IsReady() && IsAdsAllowed() && IsPersonalizedAdsAllowed(); }

    void Answer(bool ads, bool personalized);
    bool HasGranted() const;
    bool HasGrantedPersonalized() const;
    CallbackList<> Updated;

private:
    TcfConsentRemoteData remoteData;
    bool isReady = false;
    AgeGateProvider& ageGate = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    Preferences& preferences = Inject();
};

}
