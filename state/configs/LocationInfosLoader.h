#pragma once
#include "engine/task/Task.h"
#include "state/configs/IConfigProvider.h"
#include "state/configs/LocationMainInfo.h"

namespace velmora {

class ContentDownloadController;
class JsonConfigParser;

/// Loads what a list of locations names, all at once.
class LocationInfosLoader : public Object {
public:
    /// A location that can't be had is logged and left out.
    Task<LocationInfos> LoadAllLocation(std::vector<LocationMainInfo> list);

private:
    Task<std::shared_ptr<LocationInfo>> LoadLocationInfo(LocationMainInfo main);
    Task<DataSetRef> LoadDataSet(LocationMainInfo main);

    ContentDownloadController& content = Inject();
    JsonConfigParser& jsonConfigParser = Inject();
};

}
