#pragma once
#include "engine/record/Fields.h"
#include <map>
#include <memory>
#include <stdexcept>

namespace velmora {

/// Where assets/FOLDER/NAME.json lies today; nowhere for a name that leads out of the folder.
std::string FindDataFile(std::string_view folder, const std::string& name);
std::string ReadDataFile(const std::string& path);
/// Refused in a file that came with the game.
UnknownFields UnknownFieldsIn(const std::string& path);
void LogWrongDataFile(std::string_view folder, const std::string& name);   // with the exception that is being handled

/// For readers that want to know at once which files are named.
class INamedFiles {
public:
    virtual ~INamedFiles() = default;
    virtual void OnNamedFile(std::string_view folder, const std::string& name) = 0;
};
void TellNamedFile(Fields& f, std::string_view folder, const std::string& name);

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
        TellNamedFile(f, T::folder, name);
    }

private:
    const T* Get() const {
        if (!file && !name.empty()) file = Read(name);
        return file;
    }
    static const T* Read(const std::string& name) {
        static std::map<std::string, std::unique_ptr<T>> known;   // by path
        const std::string path = FindDataFile(T::folder, name);
        auto [place, isNew] = known.try_emplace(path);
        if (!isNew) return place->second.get();
        try {
            auto read = std::make_unique<T>();
            FromJson(ReadDataFile(path), *read, UnknownFieldsIn(path));
            place->second = std::move(read);
        } catch (const std::exception&) { LogWrongDataFile(T::folder, name); }
        return place->second.get();
    }

    std::string name;
    mutable const T* file = nullptr;
};

}
