/*
 * Registers the serializers and loaders for save files with the container. One environment
 * variable chooses between text and the packed forms, and only its presence counts, so a value of
 * "0" turns text on, too.
 */
#include "core/Installer.h"
#include "core/files/PersistentDataSerializer.h"
#include "engine/object/Container.h"
#include "state/files/ProtobufMessageSaveLoader.h"
#include "state/files/StateSaveBlockHolder.h"
#include <cstdlib>

namespace velmora {

/// A developer who sets VELMORA_READABLE_FILES gets saves as text. Both forms are read either way.
static bool WantsReadableFiles() { return std::getenv("VELMORA_READABLE_FILES"); }

static const Installer messages("ProtobufMessageSerializationUtilsInstaller", [](Container& c) {
    if (WantsReadableFiles()) c.Single<JsonProtobufMessageSerializer>().As<IProtobufMessageSerializer>();
    else c.Single<BinaryProtobufMessageSerializer>().As<IProtobufMessageSerializer>();
    c.Transient<ProtobufMessageSaveLoader>();
});

static const Installer dataFiles("PersistentDataInstaller", [](Container& c) {
    c.Single<PersistentDataSerializer>();
    // Both providers are registered in either case and only their order differs: the first one
    // writes, and the other is still there to read files in its form.
    if (WantsReadableFiles()) c.Single<JsonSerializationProvider>().As<ISerializationProvider>();
    c.Single<EncryptedSerializationProvider>().As<ISerializationProvider>();
    if (!WantsReadableFiles()) c.Single<JsonSerializationProvider>().As<ISerializationProvider>();
});

static const Installer blocks("StateSaveBlockHolder", [](Container& c) { c.Single<StateSaveBlockHolder>(); });

}
