#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

/// The game's bus. A record is a plain struct; whoever listens for exactly its type hears it before Fire returns:
/// `EventManager::Fire(Level_End{.Win = true});`
class EventManager {
public:
    template <class Record> static void Fire(const Record& record) {
        if (isQuitting) return;
        if (onFire) onFire(TypeName<Record>(), &record);
        busOf<Record>(record);
    }
    template <class Record> static bool HasWatchers() { return !busOf<Record>.IsEmpty(); }

    /// Set when the application begins to end: nothing is announced any more.
    static inline bool isQuitting = false;

private:
    friend class EventRecorder;
    static inline void (*onFire)(std::string_view record, const void* members) = nullptr;
};

/// Waits for the next record that passes the filter. It hears from its making on, and until it ends.
template <class Record, class Filter> class EventWait : public Object, public Wait {
public:
    explicit EventWait(Filter filter) : filter(std::move(filter)) { Listen<&EventWait::OnRecord>(); }

    /// The record, unless it only lends what it shows.
    auto await_resume() {
        Wait::await_resume();
        auto taken = std::exchange(heard, {});
        if constexpr (isKept) return std::move(*taken);
    }

private:
    static constexpr bool isKept = std::is_copy_constructible_v<Record>;

    void OnRecord(const Record& record) {
        if (heard || !filter(record)) return;
        if constexpr (isKept) heard = record;
        else heard = true;
    }
    bool IsOver() override { return bool(heard); }

    Filter filter;
    std::conditional_t<isKept, std::optional<Record>, bool> heard{};
};

/// `co_await Event<Window_Hide>([&](const Window_Hide& e) { return e.Window == window; });` goes on in the next frame.
/// Make it before the step that causes the event, and await it after.
template <class Record, class Filter> EventWait<Record, Filter> Event(Filter filter) {
    return EventWait<Record, Filter>(std::move(filter));
}
template <class Record> auto Event() {
    return Event<Record>([](const Record&) { return true; });
}

}
