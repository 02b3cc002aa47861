#pragma once
#include "engine/message/Records.h"

namespace velmora {

template <class Record> auto& EventIdOf(Record& record) {
    if constexpr (requires { record.eventId; }) return record.eventId;
    else return record.EventId;
}

/// What is saved of the last occurrences of an event: `repeated SnowmanEventData eventsData`, each with an eventId, the newest last.
template <class Record> Record* FindEventRecord(const List<Record>& records, const std::string& eventId) {
    const int index = records.FindIndex([&](const Record& record) { return EventIdOf(record) == eventId; });
    return index < 0 ? nullptr : &records[index];
}

/// Made when it is not there; of the older ones some are kept.
template <class Record> Record& EventRecord(List<Record>& records, const std::string& eventId, std::size_t kept = 3) {
    if (Record* known = FindEventRecord(records, eventId)) return *known;
    Record& added = records.Add();
    EventIdOf(added) = eventId;
    if (records.size() > kept) records.RemoveAt(0);
    return added;
}

}
