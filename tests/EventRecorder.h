/*
 * Turns the events fired on the bus into one line of text, by taking the place of
 * EventManager::onFire. That hook is a plain function pointer, so the static current tells it
 * which recorder to write to. Recorders may be nested: the inner one gets all events and hands the
 * hook back when it ends, so they must end in reverse order.
 */
#pragma once
#include "core/EventManager.h"
#include "engine/Format.h"
#include <functional>
#include <map>
#include <set>

namespace velmora {

/// Writes down every event of the bus while it lives:
/// `EXPECT_EQ(events.Take(), "Level_Prepare, Level_Started, Level_End(True)");`
class EventRecorder {
public:
    EventRecorder() : outer(std::exchange(current, this)), outerOnFire(std::exchange(EventManager::onFire, &Write)) {}
    // A copy would put the outer hook back at its end, while the first recorder still lives.
    EventRecorder(const EventRecorder&) = delete;
    ~EventRecorder() {
        current = outer;
        EventManager::onFire = outerOnFire;
    }

    /// Writes members beside the name: `events.Show<&Level_End::Win, &Level_End::FailCount>();`
    template <auto First, auto... More> void Show() {
        // The event's type is drawn from the first member, so the others must belong to it too.
        // The values are joined by spaces, as in "True False".
        Show<RecordIn<First>>([](const RecordIn<First>& record) {
            std::string text = Format("{0}", record.*First);
            ((text += Format(" {0}", record.*More)), ...);
            return text;
        });
    }
    // The cast holds because the description is found by the name of the same type. A second Show
    // for a type replaces the first.
    template <class Record> void Show(std::function<std::string(const Record&)> describe) {
        shown[TypeName<Record>()] = [describe](const void* record) { return describe(*static_cast<const Record*>(record)); };
    }
    /// From now on only these, or all but these.
    template <class... Record> void Only() { only = {TypeName<Record>()...}; }
    // Each call replaces its earlier list. Both lists count together, and an empty only sets no
    // limit.
    template <class... Record> void Without() { without = {TypeName<Record>()...}; }

    /// What has been fired since the last call.
    std::string Take() { return std::exchange(written, ""); }

private:
    // Has no body, as it is used for its type alone: given &Level_End::Win it yields Level_End.
    template <class C, class M> static C ClassIn(M C::*);
    template <auto Member> using RecordIn = decltype(ClassIn(Member));

    static void Write(std::string_view name, const void* record) {
        EventRecorder& self = *current;
        if (self.without.count(name) || (!self.only.empty() && !self.only.count(name))) return;
        if (!self.written.empty()) self.written += ", ";
        self.written += name;
        if (auto described = self.shown.find(name); described != self.shown.end()) self.written += "(" + described->second(record) + ")";
    }

    static inline EventRecorder* current = nullptr;
    EventRecorder* outer;
    void (*outerOnFire)(std::string_view, const void*);
    std::map<std::string_view, std::function<std::string(const void*)>> shown;
    std::set<std::string_view> only, without;
    std::string written;
};

}
