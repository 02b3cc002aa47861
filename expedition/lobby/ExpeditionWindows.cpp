/*
 * Fills the windows that announce an expedition and tell of its end. Tell sets the picture and the
 * texts from the skin and a page name; Announce adds the button's text and the reward, and the
 * derived windows choose which event or page it is. Agreeing to an announcement leads through the
 * entrance to the expedition that Announced names.
 */
#include "expedition/lobby/ExpeditionWindows.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/lobby/ExpeditionEntrance.h"
#include "expedition/map/ExpeditionMapDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ExpeditionAnnounceWindow> announced;
static const WindowClass<TemporaryExpeditionAnnounceWindow> temporaryAnnounced;
static const WindowClass<ExpeditionOverWindow> over;
static const WindowClass<ExpeditionEndWindow> ended;

// For the skin Sandbank, the page Announce and Title this gives
// Expedition/Sandbank/Announce/Title, so each skin needs its own terms.
static std::string Term(const std::string& skinId, std::string_view page, std::string_view which) {
    return Format("Expedition/{0}/{1}/{2}", skinId, page, which);
}

void ExpeditionWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(picture, title, text));
}

void ExpeditionWindow::Tell(const std::string& skinId, std::string_view page) {
    picture->SetSprite("pictures/expedition/" + skinId);
    title->SetTerm(Term(skinId, page, "Title"));
    text->SetTerm(Term(skinId, page, "Text"));
}

void ExpeditionAnnounceWindowBase::Describe(Fields& f) {
    ExpeditionWindow::Describe(f);
    f(FIELDS(agreeText, timer, rewardRoot, rewards));
}

void ExpeditionAnnounceWindowBase::Announce(const std::string& eventId, const std::string& skinId) {
    ApplicationConfig<ExpeditionMapDataSet>& map = Inject();
    Tell(skinId, "Announce");
    agreeText->SetTerm(Term(skinId, "Announce", "Button"));
    const ExpeditionMapEntry* entry = map.DataSet().Find(eventId);
    // An event that has no entry on the map shows no reward, and neither does an entry with an
    // empty one.
    rewardRoot->SetActive(entry && !entry->announceReward.IsEmpty());
    if (entry) rewards->SetReward(entry->announceReward);
}

/// The island that is open, or the first that will be.
void ExpeditionAnnounceWindow::Setup() {
    const MainExpedition& main = expeditions.main;
    const std::vector<std::string> ids = main.OrderedEventIds();
    // Without an active expedition the first id in order is used. No ids, or an id without data,
    // leave a null pointer, which is refused before it is read.
    const ExpeditionEventData* event = main.IsActive() ? main.Data() : ids.empty() ? nullptr : main.FindEvent(ids.front());
    if (!event) throw std::invalid_argument("There is no expedition");
    Announce(event->id, event->skinId);
}

void ExpeditionAnnounceWindowBase::OnEnable() {
    ExpeditionWindow::OnEnable();
    // The time left is asked for anew through the function, so the countdown follows the event and
    // not a value from the opening.
    timer->CountDown([this] { return Announced().EventEndTimeSpan(); });
    timer->node->Parent()->SetActive(Announced().EventEndTimeSpan() < TimeSpan::FromDays(365));   // else it waits for the player
}

/// Whoever waits for the letter's end knows then whether the player goes there.
void ExpeditionAnnounceWindowBase::OnAgreeButtonClick() {
    entrance.Enter(Announced());
    ExpeditionWindow::OnAgreeButtonClick();
}

void ExpeditionEndWindow::Setup(std::string skinId, ExpeditionEndWindowState windowState) {
    // Only a finished plot gets the page End; any other state is told with Over.
    Tell(skinId, windowState == ExpeditionEndWindowState::PlotFinished ? "End" : "Over");
}

}
