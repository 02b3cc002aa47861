/*
 * Runs the tester's screen as a stack of pages of which only the last is visible. Each entry keeps
 * the function that made its page, so that pages can be built again after a change of scenes, and
 * the scroll position to come back to. Each update opens a requested page, rebuilds pages if
 * needed, then lists the current page and fills the row views, which are shared by the pages and
 * reused. Opening and going back both clear the search, as it filters whichever page is on top.
 */
#include "debug/DebugScreen.h"
#include "core/utils/StringUtils.h"
#include "debug/DebugRowView.h"
#include "debug/DebugScreenVisibilityController.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <cmath>
#include <numeric>

namespace velmora {

static constexpr std::size_t mostRows = 400;   // whoever looks for one among more searches

namespace {

/// Leads to all others.
class DebugPageList : public DebugPage {
    void List(DebugRows& rows) override {
        // The type is known only at run time, so the new component is cast to a page; the
        // reference cast throws std::bad_cast for a type that is none.
        for (const auto& [name, type] : DebugPageEntry::Sorted())
            rows.Button(std::string(name),
                        [this, type] { GoTo([type](Node& at) -> DebugPage& { return dynamic_cast<DebugPage&>(at.Add(*type)); }); });
    }
};

}

void DebugScreen::Describe(Fields& f) { f(FIELDS(message, fps, marker, backButton, search, list, pages, sample)); }

void DebugScreen::OnCreate() {
    // The sample is only the pattern that ShowRows copies.
    sample->SetActive(false);
    Listen<&DebugScreen::GoBack>(backButton->OnClick);
    Listen<&DebugScreen::OnSceneChange>(scenes.OnLoaded);
    Listen<&DebugScreen::OnSceneChange>(scenes.OnUnloaded);
    // The stack must not be empty: OnUpdate takes its last page without asking, and GoBack leaves
    // the first one in place.
    Open([](Node& at) -> DebugPage& { return at.Add<DebugPageList>(); });
}

DebugPage& DebugScreen::Make(const DebugPage::MakePage& make) { return make(pages->AddChild("page")); }

void DebugScreen::Open(DebugPage::MakePage make) {
    // The page below is hidden, not destroyed, so its state is still there on return. The exchange
    // also puts the list back to the start for the new page.
    if (!open.empty()) {
        open.back().page->SetActive(false);
        open.back().scroll = std::exchange(list->scroll, {});
    }
    search->SetText("");
    // make is used before it is moved into the stack.
    DebugPage& page = Make(make);
    open.push_back({std::move(make), &page});
}

void DebugScreen::GoBack() {
    if (open.size() < 2) return;
    open.back().page->node->Destroy();
    open.pop_back();
    open.back().page->SetActive(true);
    list->scroll = open.back().scroll;
    search->SetText("");
}

// References injected into a page can't be bound again, so new scenes need new pages. What the old
// ones held in their own fields starts afresh, while the stack and its scroll positions stay.
void DebugScreen::MakePagesAnew() {
    for (OpenPage& each : open) {
        // The old page may have gone already.
        if (each.page) each.page->node->Destroy();
        each.page = &Make(each.make);
        each.page->SetActive(&each == &open.back());
    }
}

void DebugScreen::Mark(const Ref<Node>& thing, const std::string& word) {
    marker->SetActive(bool(thing));
    if (!thing) return;
    marker->SetText(word);
    const Rect own = Layout::OnScreen(*node);
    // The shift counts from the screen's own corner: with the corner at (20, 0), a thing centred
    // at (500, 300) gives (480, 300).
    marker->node->box.shift = Layout::OnScreen(*thing).Centre() - Vec2{own.x, own.y};
}

void DebugScreen::OnUpdate() {
    if (DebugPage::MakePage next = open.back().page->TakeNext()) Open(std::move(next));
    // The flag is cleared as it is read, so several scene events before one update cost one
    // rebuild.
    if (std::exchange(hasSceneChanged, false)) MakePagesAnew();
    ShowFps();
    // Taken only now, because both steps above can change which page is last, and the second
    // destroys the old ones.
    DebugPage& page = *open.back().page;
    ShowRows(page);
    backButton->SetInteractable(open.size() > 1);
    message->SetText(page.Message());
    message->SetActive(!page.Message().empty());
    if (page.TakeWishToClose()) node->FindAbove<DebugScreenVisibilityController>()->HideScreen();
}

void DebugScreen::ShowRows(DebugPage& page) {
    const std::vector<DebugRow>& rows = page.Refresh();
    const std::size_t count = std::min(rows.size(), mostRows);
    while (views.size() < count) views.push_back(&Templates::Copy(*sample, *list));
    // Goes over all views, not just count, to hide those left from a longer page.
    for (std::size_t i = 0; i < views.size(); ++i) {
        auto isFound = [&](const std::string& name) { return IsNameSimilar(search->GetText(), name); };
        const bool isShown = i < count && (search->GetText().empty() || isFound(rows[i].text) ||
                                           std::ranges::any_of(rows[i].buttons, isFound, &DebugRow::Press::caption));
        views[i]->SetActive(isShown);
        // i is the row's place in the page's list, not on the screen, so presses reach the right
        // row even when the search hides others.
        if (isShown) views[i]->Show(page, i, rows[i]);
    }
}

/// Of the last sixty frames, five times a second: a number that can be read.
void DebugScreen::ShowFps() {
    constexpr std::size_t most = 60;
    constexpr double interval = 0.2;
    frames.push_back(Clock::UnscaledDelta());
    if (frames.size() > most) frames.pop_front();
    // Frame times are gathered at each update; only the text waits for the interval.
    if (Clock::RealNow() < nextFps) return;
    nextFps = Clock::RealNow() + interval;
    const float seconds = std::accumulate(frames.begin(), frames.end(), 0.f);
    // 30 frames that took 0.75 seconds give 40. A sum of zero is skipped, as it can't be divided
    // by.
    if (seconds > 0) fps->SetText(Format("{0}", int(std::nearbyint(float(frames.size()) / seconds))));
}

}
