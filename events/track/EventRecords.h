#pragma once
#include "engine/message/Records.h"

namespace velmora {

/// What is saved of the last occurrences of an event: `repeated SnowmanEventData eventsData`, each with an eventId, the newest last.
template <class Record> Record* FindEventRecord(const List<Record>& records, const std::string& eventId) {
    const int index = records.FindIndex([&](const Record& record) { return record.eventId == eventId; });
    return index < 0 ? nullptr : &records[index];
}

/// Made when it is not there; of the older ones some are kept.
template <class Record> Record& EventRecord(List<Record>& records, const std::string& eventId, std::size_t kept = 3) {
    if (Record* known = FindEventRecord(records, eventId)) return *known;
    Record& added = records.Add();
    added.eventId = eventId;
    if (records.size() > kept) records.RemoveAt(0);
    return added;
}

}
