#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// A server with content that did not come with the game.
struct BundlesCdnData {
    std::string CdnType;     // its name
    std::string ServerURL;   // ends with a slash
    std::string BucketId;    // of a storage service, which is asked for a path and has a badge for each version of the game
    void Describe(Fields& f) { f(FIELDS(CdnType, ServerURL, BucketId)); }
};

/// What differs between builds of the game: assets/Configs/BuildConfigsSettings.json.
struct BuildConfigsSettings {
    BuildConfigsSettings();

    std::string applicationVersion = "1.0.0";
    int buildNumber = 0;
    int bundleBuildNumber = 0;                          // of the content that came with the game
    std::vector<BundlesCdnData> BundlesCdnDatas;        // the best first; none: all content came with the game
    std::string TopUpAddress;                           // the page that sells packs for this game; none: players hear of no such page
    std::string SaveURL, ServerKey;                     // of a server that keeps saves; none: only the player's own cloud does
    std::string PolicyServerAddress, PolicyServerKey;   // of the publisher, who hears what players agree to; none: nothing is sent
    std::string TestServerHost, ProdServerHost;         // of the game's server, for testers and players; none: the game answers itself
    int ConnectionTimeoutMs = 5000;                     // of downloads of the configuration, for which the player waits
    int ReceiveDataTimeoutMs = 10000;
    void Describe(Fields& f) {
        f(FIELDS(applicationVersion, buildNumber, bundleBuildNumber, BundlesCdnDatas, TopUpAddress, SaveURL, ServerKey, PolicyServerAddress,
                 PolicyServerKey, TestServerHost, ProdServerHost, ConnectionTimeoutMs, ReceiveDataTimeoutMs));
    }
};

}
