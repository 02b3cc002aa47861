#pragma once
#include "engine/object/Inject.h"
#include "engine/record/Fields.h"
#include "engine/task/Task.h"
#include <algorithm>

namespace velmora {

class PersistentDataSerializer;

/// What the record of a data file begins with. It names its file and its version:
/// `static constexpr std::string_view File = "LunaPark";` and `static constexpr int LocalVersion = 1;`
struct PersistentDataBase {
    static constexpr int globalVersion = 1;
    int PersistVersion = 0;   // the version that the file was written with
};

/// Changes a record that was written with one version into the next.
template <class T> class IConcreteVersionMigrator {
public:
    virtual ~IConcreteVersionMigrator() = default;
    virtual int FromVersion() const = 0;
    virtual int ToVersion() const = 0;
    virtual void Migrate(T& data) = 0;
};

/// A data file, whatever its record.
class PersistentDataFile : public Object {
public:
    static std::string PathOf(std::string_view name);
    /// For tools: the files of all features.
    static void DeleteAllSaves();

    CallbackList<> OnBeforeSave;

    bool DataLoaded() const { return isLoaded; }
    /// Writes the record as it is now, after all that was saved before. False when it did not reach the disk.
    Task<bool> SaveData();
    void ResetData();

protected:
    PersistentDataFile(std::string_view name, int version);
    void LoadPersistedData();

private:
    virtual void Renew() = 0;
    virtual std::string ToText(int version) = 0;
    virtual void FromText(std::string_view json) = 0;
    virtual bool MigrateIfNeeded(int version) = 0;
    virtual void AfterLoad() = 0;

    bool ReadFile();
    Task<bool> Write(std::string bytes);

    PersistentDataSerializer& serializer = Inject();
    std::string path;
    int version;
    bool isLoaded = false;
};

/// Small data that a feature keeps beside the player's state: what was shown already, what a widget showed last.
/// The file is read when `Data` is first asked for.
template <class T> class PersistentDataProvider : public PersistentDataFile {
public:
    explicit PersistentDataProvider(std::string_view name = T::File) : PersistentDataFile(name, T::globalVersion + T::LocalVersion) {}

    T& Data() {
        if (!DataLoaded()) LoadPersistedData();
        return data;
    }
    /// Changes one field and saves: `provider.Set(&LunaParkPersistentData::isShowedAnimChangeCar, true);`
    template <class Value> void Set(Value T::*field, std::type_identity_t<Value> value) {
        Data().*field = std::move(value);
        SaveData();
    }

protected:
    /// Mends what an older file lacks.
    virtual void PostLoadData(T& data) {}

private:
    struct Content {
        T& data;
        void Describe(Fields& f) {
            f("PersistVersion", data.PersistVersion);
            data.Describe(f);
        }
    };
    void Renew() override { data = T(); }
    std::string ToText(int version) override {
        data.PersistVersion = version;
        return ToJson(Content{data});
    }
    void FromText(std::string_view json) override {
        Content content{data};
        FromJson(json, content);
    }
    bool MigrateIfNeeded(int version) override;
    void AfterLoad() override { PostLoadData(data); }

    All<IConcreteVersionMigrator<T>> migrators = Inject();
    T data;
};

/// True when the file must be written again.
template <class T> bool PersistentDataProvider<T>::MigrateIfNeeded(int version) {
    std::vector<IConcreteVersionMigrator<T>*> steps;
    for (auto& migrator : migrators) steps.push_back(&migrator);
    std::ranges::sort(steps, {}, [](auto* step) { return step->FromVersion(); });
    int reached = data.PersistVersion;
    bool hasChanged = reached != version;
    for (auto* step : steps) {
        if (step->FromVersion() != reached) continue;
        step->Migrate(data);
        reached = step->ToVersion();
        hasChanged = true;
    }
    return hasChanged;
}

}
