#pragma once
#include "core/IStateProvider.h"
#include "engine/message/Records.h"
#include "state/migration/XmlUtils.h"

namespace velmora {

/// Takes over a player of the first games, which kept all in "save.xml".
class StateMigratorXML {
public:
    static constexpr int MigratorsCount = 31;   // the younger ones are the StateMigrator's

    /// His state as this game keeps it; nothing and a line in the log when that fails. Changes the document only.
    static Shared<PlayerState> Migrate(pugi::xml_document& document);

private:
    static Shared<PlayerState> Migrator_Default_ToProtobuf(pugi::xml_document& document);
};

}
