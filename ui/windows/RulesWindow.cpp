/*
 * Shows one page at a time. Opening and both buttons go through ShowPage, which limits the index,
 * switches the pages, updates the buttons and dots, and slides a new page in.
 */
#include "ui/windows/RulesWindow.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<RulesWindow>;

void RulesWindow::Describe(Fields& f) { f(FIELDS(pages, toggles, previousButton, nextButton)); }

void RulesWindow::OnCreate() {
    Listen<&RulesWindow::OnPrevious>(previousButton->OnClick);
    Listen<&RulesWindow::OnNext>(nextButton->OnClick);
}

/// A page comes from the side to which the player goes.
void RulesWindow::ShowPage(int index) {
    // With three pages, 3 becomes 2 and -1 becomes 0. Without pages the upper limit would be -1,
    // below the lower one, which clamp doesn't allow, so it is raised to 0.
    const int before = std::exchange(page, std::clamp(index, 0, std::max(PageCount() - 1, 0)));
    for (int i = 0; i < int(pages.size()); ++i) pages[i]->SetActive(i == page);
    UpdateControlViews();
    if (page == before || pages.empty()) return;
    // Going forward the page starts 240 to the right, going back 240 to the left.
    pages[page]->position = {page > before ? 240.f : -240.f, 0};
    Tween::Move(pages[page], {}, 0.3f).Ease(Ease::OutBack).Play();
}

void RulesWindow::UpdateControlViews() {
    previousButton->SetActive(page > 0);
    nextButton->SetActive(page + 1 < PageCount());
    for (int i = 0; i < int(toggles.size()); ++i) {
        toggles[i]->SetActive(i < PageCount());
        toggles[i]->alpha = i == page ? 1 : 0.35f;
    }
}

}
