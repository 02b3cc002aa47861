#pragma once
#include "core/Lent.h"
#include "engine/record/Enum.h"
#include <cstdint>
#include <string>

namespace velmora {

class ConfigMetaExtended;

ENUM(ConfigErrorCode, None, EmptyLink, LoadFailed, ParseFailed);

// Types of data sets are known by TypeName; times are real milliseconds since the application started.
struct ConfigApplied {
    Lent<ConfigMetaExtended> configMeta;
    std::string_view configType;
    std::int64_t configVersion = 0;
};
struct ConfigErrorTechEvent {
    std::string ConfigKey;
    Lent<ConfigMetaExtended> ConfigMeta;
    ConfigErrorCode ErrorCode{};
    std::string ErrorMessage;
};
struct ConfigLoadedTechEvent {
    std::string ConfigKey;
    Lent<ConfigMetaExtended> ConfigMeta;
    int LoadedTimeStep = 0;
    bool FromCache = false;
};
struct ConfigSourceTechEvent {
    std::string SourceName;
    int InitTimeStep = 0;
    int ReadyTimeStep = -1;   // the keys have not come, or not well
    bool BeforeTimeout = false;
    int RequestCount = 1;
};
struct DebugConfigSelected {
    Lent<ConfigMetaExtended> configMeta;
    std::string_view configType;
};
struct EndDownloadRemoteConfigs {};

}
