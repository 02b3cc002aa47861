#include "level/upgrades/JournalSummoner.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/JournalWindow.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<JournalSummoner>(), true);

void JournalSummoner::Describe(Fields& f) { f(FIELDS(id, button)); }
void JournalSummoner::OnEnable() { Listen<&JournalSummoner::Summon>(button->OnClick); }
void JournalSummoner::Summon() { windows.ShowWindow<JournalWindow>("lobby", id); }

}
