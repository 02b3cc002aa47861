#pragma once
#include "engine/task/Task.h"
#include "state/configs/ConfigMeta.h"

namespace velmora {

/// Turns the text of a data set into the data set, on another thread.
class JsonConfigParser : public Object {
public:
    /// Nothing when it can't be read: that is logged and announced.
    Task<DataSetRef> TryParseConfigDataSet(std::string json, DataSetType type, ConfigMetaExtended meta,
                                           UnknownFields unknown = UnknownFields::Ignored);
};

}
