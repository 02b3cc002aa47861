#pragma once
#include "engine/record/Enum.h"
#include <string>

namespace velmora {

ENUM(BundleErrorType, None, NetworkError, FileContentError, NotEnoughDiskSpace, GetAssetError);

/// Why content did not come. Without a kind there was no error.
struct BundleErrorInfo {
    BundleErrorType ErrorType{};
    std::string ErrorMessage;
    int RequiredDiscSpace = 0;    // in megabytes
    int NotEnoughDiscSpace = 0;   // how many of them are missing

    bool IsError() const { return ErrorType != BundleErrorType::None; }
};

ENUM(BundleAnalyticsType, None, Actual, All, Any);

/// Which hotel a download is for.
struct BundleAnalyticsData {
    BundleAnalyticsType Type{};
    int Region = -1, Location = -1;
};

}
