#include "people/unions/windows/ChatContentManager.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<ChatContentManager>(), true);

void ChatContentManager::Describe(Fields&) {}

void ChatContentManager::UnionStateUpdateHandler() {}

}
