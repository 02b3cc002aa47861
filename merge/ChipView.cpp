/*
 * Show copies the state of one board cell onto the pictures of a chip and keeps nothing but the
 * chip's id, so the dial moves on only when Show is called again. The mark for a wanted chip is
 * set apart from it, and Show leaves that as it is. The sparks are worked out anew at each draw
 * from the time since their creation, and destroy their node when it is over.
 */
#include "merge/ChipView.h"
#include "engine/Format.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "merge/ChipPicture.h"
#include "merge/MergeBoard.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<ChipView, MergeSparks>;

void ChipView::Describe(Fields& f) { f(FIELDS(body, glow, picture, dial, cobweb, bubble, adBadge, crystalBadge, ready, cost, amount)); }

void ChipView::Show(const MergeBoard& board, int cell) {
    // The cell must hold a chip, for it is read at once.
    const ChipSaveData& chip = *board.ChipAt(cell);
    const ChipConfig& config = board.ConfigAt(cell);
    const ChipState state = board.StateOf(cell);
    const bool isResting = state == ChipState::Reloading || state == ChipState::Delayed;
    chipId = chip.id;
    picture->SetSprite(PictureOf(config));
    picture->SetInk(state == ChipState::Locked ? Color{200, 190, 180, 190}
                    : isResting                ? Color{190, 190, 200, 255}
                                               : Color{255, 255, 255, 255});
    cobweb->SetActive(state == ChipState::Locked);
    bubble->SetActive(state == ChipState::Bubbled);
    adBadge->SetActive(config.bubbleAdUnlockable);
    // A bubble that opens for an ad and for crystals alike shows the ad badge alone.
    crystalBadge->SetActive(!config.bubbleAdUnlockable && config.bubbleCrystalUnlockable);
    dial->SetActive(isResting || state == ChipState::Bubbled);
    const TimeSpan whole = state == ChipState::Reloading ? config.ReloadTime()
                           : state == ChipState::Delayed ? config.DelayTime()
                                                         : TimeSpan::FromSeconds(std::max(1, chip.bubbleDuration));
    // With 15 of 60 seconds left the dial is filled to 0.75. A length of zero counts as one
    // second, so nothing is divided by zero.
    dial->SetFill(1 - float(board.RemainingTime(cell).TotalSeconds() / std::max(1.0, whole.TotalSeconds())));
    cost->SetActive(state == ChipState::Ready && config.useCost > 0);
    amount->SetActive(chip.amount > 1);
    amount->SetText(Format("{0}", chip.amount));
}

void ChipView::SetReadyForTask(bool isReady) { ready->SetActive(isReady); }

// Sparks

void MergeSparks::OnCreate() { start = Clock::RealNow(); }

void MergeSparks::OnDraw(Canvas& canvas) {
    static constexpr int count = 10;
    static constexpr float seconds = 0.55f;
    const float time = float(Clock::RealNow() - start) / seconds;
    if (time >= 1) return node->Destroy();
    const Vec2 middle = node->rect.Centre();
    for (int i = 0; i < count; ++i) {
        // Ten lights stand 36 degrees apart, the odd ones half a step further: number 1 flies at
        // 54 degrees. They end 50, 76 or 102 away, fast at first and then slower; at half time
        // three quarters of the way is done.
        const float angle = (float(i) + 0.5f * float(i % 2)) * 6.2832f / count,
                    way = (50 + 26 * float(i % 3)) * (1 - (1 - time) * (1 - time));
        const float size = (i % 2 ? 15.f : 21.f) * (1 - time);
        const Vec2 at{middle.x + std::cos(angle) * way, middle.y + std::sin(angle) * way + 30 * time * time};
        const Color color = i % 3 ? Color{255, 226, 122, 255} : Color{255, 255, 255, 255};
        canvas.Shape({at.x - size / 2, at.y - size / 2, size, size}, size / 2, color, color);
    }
}

}
