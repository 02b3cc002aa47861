/*
 * Draws the board's storage as one button with its top thing and a count, and is the place where
 * new things fly to. Retain keeps things in flight out of both, Release lets them show again, and
 * each redraws at once.
 */
#include "merge/ChipStorageWidget.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "merge/ChipPicture.h"
#include "merge/MergeBoard.h"
#include <algorithm>

namespace velmora {

template struct Components<MergeChipStorageWidget>;

void MergeChipStorageWidget::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(storagePicture, storageCount, chipAmount));
}

/// Empty it keeps its place, where something may fly to.
void MergeChipStorageWidget::Refresh() {
    // With 5 stored and 2 retained, 3 count: index 2 is drawn, and the two behind it stay unseen
    // until Release. The clamp keeps the count from falling below zero when more is retained than
    // stored.
    const int count = std::max(0, int(board.Storage().size()) - retained);
    node->alpha = count > 0 ? 1.f : 0.f;
    SetInteractable(count > 0);
    if (count < 1) return;
    const ChipSaveData& top = board.Storage()[count - 1];
    storagePicture->SetSprite(PictureOf(*board.Data().FindChip(top.id)));
    storageCount->SetText(Format("{0}", count));
    storageCount->SetActive(count > 1);
    chipAmount->SetText(Format("{0}", top.amount));
    chipAmount->SetActive(top.amount > 1);
}

bool MergeChipStorageWidget::Takes(std::string_view itemId) const { return board.Data().FindChip(itemId); }
Vec2 MergeChipStorageWidget::Position() const { return Layout::OnScreen(*node).Centre(); }

void MergeChipStorageWidget::Retain(int amount) {
    retained += amount;
    Refresh();
}
void MergeChipStorageWidget::Release(int amount) {
    retained = std::max(0, retained - amount);
    Refresh();
    Tween::Punch(node, 0.12f, 0.3f, 2).Play();
}

}
