/*
 * Parses the text of a data set in the background and turns every failure it catches into an empty
 * result. Blank text is refused before any work is handed over. Both kinds of failure pass through
 * Report, which fires an event and writes to the log, so callers need only test the result.
 */
#include "state/configs/JsonConfigParser.h"
#include "core/EventManager.h"
#include "core/events/ConfigEvents.h"
#include "engine/Log.h"
#include "engine/task/Background.h"
#include "state/configs/ContentDownloadUtils.h"

namespace velmora {

static void Report(const DataSetType& type, const ConfigMetaExtended& meta, std::string_view announced, std::string_view logged) {
    EventManager::Fire(ConfigErrorTechEvent{std::string(type.name), meta, ConfigErrorCode::ParseFailed, std::string(announced)});
    Log::Error("{0}", logged);
}

Task<DataSetRef> JsonConfigParser::TryParseConfigDataSet(std::string json, DataSetType type, ConfigMetaExtended meta,
                                                         UnknownFields unknown) {
    if (json.find_first_not_of(" \t\r\n") == json.npos) {
        std::string message = Format(json.empty() ? "{0}. Config json is empty." : "{0}. Config json is whitespace.", type.name);
        Report(type, meta, message, message);
        co_return nullptr;
    }
    std::string mistake;
    try {
        // The lambda holds copies, so the other thread shares no data with this coroutine and json
        // is still whole for the report below.
        co_return co_await InBackground([=, isRemote = ContentDownloadUtils::IsRemoteURL(meta.Link)] {
            return ParseJsonToDataSet(json, type, meta.Group, isRemote, unknown);
        });
    } catch (const std::exception& error) { mistake = error.what(); }
    // The event carries the full text, while the log gets only its length and hash.
    Report(type, meta, json,
           Format("JsonConfigParser. {0}. Can't parse config json from Link:'{1}'. StrLen: '{2}', StrHash: '{3}'. OriginMsg: '{4}'.",
                  type.name, meta.Link, json.size(), std::hash<std::string>()(json), mistake));
    co_return nullptr;
}

}
