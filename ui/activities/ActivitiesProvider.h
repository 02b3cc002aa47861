#pragma once
#include "engine/Log.h"
#include "engine/object/Object.h"
#include <string>
#include <typeinfo>
#include <vector>

namespace velmora {

/// Finds what the current lobby may show, by class or by id: `activities.GetFirstActivity<ShowJournal>()`.
class ActivitiesProvider {
public:
    void ClearActivities() { current.clear(); }
    template <class T> void AddActivity(T& activity) { current.push_back({activity.ActivityId(), dynamic_cast<Object*>(&activity)}); }

    /// False when the lobby has none of exactly this class.
    template <class T> Ref<T> GetFirstActivity() const {
        for (const Entry& entry : current)
            if (auto* found = entry.activity ? dynamic_cast<T*>(&*entry.activity) : nullptr)
                if (typeid(*found) == typeid(T)) return found;
        return {};
    }
    template <class T> Ref<T> GetActivityById(std::string_view id) const {
        for (const Entry& entry : current)
            if (entry.activity && entry.id == id) return dynamic_cast<T*>(&*entry.activity);
        Log::Error("Activity with id {0} not found.", id);
        return {};
    }

private:
    struct Entry {
        std::string id;
        Ref<Object> activity;
    };
    std::vector<Entry> current;
};

}
