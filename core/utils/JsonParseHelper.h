#pragma once
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/object/Inject.h"
#include "engine/record/Fields.h"

namespace velmora {

/// Reads a record from a text that came from outside. False, and the record stays as it was, for an empty or a wrong text;
/// a wrong one is logged.
template <Described T> bool TryParse(std::string_view json, T& record, UnknownFields unknown = UnknownFields::Ignored) {
    if (json.empty()) return false;
    try {
        T fresh = record;
        FromJson(json, fresh, unknown);
        record = std::move(fresh);
        return true;
    } catch (const std::exception& error) { return Log::Error("{0} can't be read: {1}", TypeName<T>(), error.what()), false; }
}

/// The same from the game's content.
template <Described T> bool TryParse(const Asset& file, T& record) { return TryParse(file.bytes, record, file.unknownFields); }

}
