#pragma once
#include "engine/record/Fields.h"
#include <map>
#include <memory>
#include <stdexcept>

namespace velmora {

/// The text of assets/FOLDER/NAME.json; nothing when it is missing.
std::optional<std::string> ReadDataFile(std::string_view folder, const std::string& name);
void LogWrongDataFile(std::string_view folder, const std::string& name);   // with the exception that is being handled

/// A record in a file of its own, which all who name it share. With `static constexpr std::string_view folder = "guests";` in
/// GuestLook, a record's member `DataFile<GuestLook> look;` is in data "look": "lady", and means assets/guests/lady.json.
///
/// It is read when first asked. False, after a line in the log, when it is missing or wrong.
template <class T> class DataFile {
public:
    DataFile(std::string name = "") : name(std::move(name)) {}

    const std::string& Name() const { return name; }
    explicit operator bool() const { return Get(); }
    const T* operator->() const { return &**this; }
    const T& operator*() const {
        if (!Get()) throw std::runtime_error("there is no " + std::string(T::folder) + "/" + name);
        return *file;
    }
    bool operator==(const DataFile& other) const { return name == other.name; }
    void DescribeValue(Fields& f) {
        f.Value(name);
        file = nullptr;
    }

private:
    const T* Get() const {
        if (!file && !name.empty()) file = Read(name);
        return file;
    }
    static const T* Read(const std::string& name) {
        static std::map<std::string, std::unique_ptr<T>> known;
        auto [place, isNew] = known.try_emplace(name);
        if (!isNew) return place->second.get();
        try {
            auto read = std::make_unique<T>();
            std::optional<std::string> text = ReadDataFile(T::folder, name);
            if (!text) throw std::runtime_error("it can't be read");
            FromJson(*text, *read);
            place->second = std::move(read);
        } catch (const std::exception&) { LogWrongDataFile(T::folder, name); }
        return place->second.get();
    }

    std::string name;
    mutable const T* file = nullptr;
};

}
