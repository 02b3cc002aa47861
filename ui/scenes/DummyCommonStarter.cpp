/*
 * Wakes the listed nodes only after the base class has started; a refused second starter throws
 * there and wakes none of its own.
 */
#include "ui/scenes/DummyCommonStarter.h"
#include "engine/record/Fields.h"

namespace velmora {

void DummyCommonStarter::Describe(Fields& f) { f(FIELDS(deferredActivates)); }

void DummyCommonStarter::OnCreate() {
    CommonStarter::OnCreate();
    for (const Ref<Node>& each : deferredActivates) each->SetActive(true);
}

}
