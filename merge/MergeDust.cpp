/*
 * Lays dust over the clouded parts of the merge board and sells its removal. Spread() builds
 * sheets and a label for each group that still covers cells and keeps them in parts; Lift() and
 * Refresh() find them there by group. Numbers and prices come from the board at each refresh, so
 * Refresh() has to follow a change in them. A lifted part loses its node at once, and the tween
 * destroys what was there.
 */
#include "merge/MergeDust.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "merge/BoardViewController.h"
#include "ui/IBankUIProvider.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<CloudItemWidget, MergeDust>;

static constexpr double priceReadIn = 1.5;   // seconds, as it comes up where he has just tapped the dust

void CloudItemWidget::Describe(Fields& f) { f(FIELDS(guestAmount, crystalAmount, crystalButton)); }
void CloudItemWidget::OnCreate() { Listen<&CloudItemWidget::Buy>(crystalButton->OnClick); }

/// While the sheet blows away its button can still be hit.
void CloudItemWidget::Buy() {
    // If dust that is for sale cannot be bought, crystals are taken to be lacking and the bank
    // opens.
    if (board.IsCloudForSale(group) && !board.TryOpenCloudByCrystals(group)) IBankUIProvider::ShowBank("merge");
}

void CloudItemWidget::Show(int shown) {
    // The group comes first, because Refresh() looks up its cloud by it. The price stays hidden
    // until the dust as a whole decides who may tell it.
    group = shown;
    Refresh(false);
}

void CloudItemWidget::Refresh(bool tellsPrice) {
    // The group must be one from the board's data, as the result is used without a check.
    const MergeCloud& cloud = *board.Data().config.startingBoardData.FindCloud(group);
    guestAmount->SetActive(cloud.guestAmount > 0);
    guestAmount->SetText(Format("{0}", board.GuestsUntilOpen(cloud)));
    const bool isForSale = tellsPrice && cloud.crystalAmount > 0;
    // Asked before the button is switched on below, so the reading time starts when the price
    // appears and not again at each refresh.
    if (isForSale && !crystalButton->node->IsActiveSelf()) BeginReading(priceReadIn);
    crystalButton->SetActive(isForSale);
    crystalAmount->SetText(Format("{0}", board.CloudPrice(cloud)));
}

// The sheets

void MergeDust::Describe(Fields& f) { f(FIELDS(cloudItem)); }

void MergeDust::Spread() {
    // The list is emptied first. Parts already lifted have no node here and are left to their
    // tween.
    for (const Part& part : std::exchange(parts, {}))
        if (part.node) part.node->Destroy();
    for (const MergeCloud& cloud : board.Data().config.startingBoardData.Clouds) {
        std::vector<int> covered;
        for (int cell = 0; cell < board.CellsCount(); ++cell)
            if (board.CloudOf(cell) == cloud.group && board.IsClouded(cell)) covered.push_back(cell);
        if (!covered.empty()) Cover(cloud, covered);
    }
    Refresh();
}

/// With one sheet; where none has this size, with one over each cell.
void MergeDust::Cover(const MergeCloud& cloud, const std::vector<int>& covered) {
    static constexpr float cellSize = BoardViewController::cellSize;
    Vec2 least = BoardViewController::CentreOf(board, covered[0]), most = least;
    for (int cell : covered) {
        const Vec2 at = BoardViewController::CentreOf(board, cell);
        least = {std::min(least.x, at.x), std::min(least.y, at.y)};
        most = {std::max(most.x, at.x), std::max(most.y, at.y)};
    }
    // Centres are one cell less apart than the patch is wide, hence the added 1: two cells side by
    // side differ by one cellSize, which gives 1 + 1 = 2. A single cell gives 0 + 1 = 1.
    const Vec2 middle = (least + most) * 0.5f, span = (most - least) * (1 / cellSize) + Vec2{1, 1};
    const std::string size = Format("{0}x{1}", std::lround(span.x), std::lround(span.y));
    auto spread = [&](const std::string& picture, Vec2 at, Vec2 cellsWide) {
        Node& sheet = node->AddChild("dust");
        sheet.box.sprite = "pictures/merge/dust-" + picture;
        sheet.box.size = cellsWide * cellSize;
        sheet.position = at;
        parts.push_back({cloud.group, &sheet});
    };
    // The size is columns by rows, so "2x1" has no sheet of its own and gets single ones.
    if (size == "2x2" || size == "1x2") spread(size, middle, span);
    else
        for (int cell : covered) spread("1x1", BoardViewController::CentreOf(board, cell), {1, 1});
    Node& item = Templates::Copy(*cloudItem->node, *node);
    item.position = middle;
    item.SetActive(true);
    item.Get<CloudItemWidget>()->Show(cloud.group);
    parts.push_back({cloud.group, &item});
}

void MergeDust::Lift(int group) {
    for (Part& part : parts) {
        if (part.group != group || !part.node) continue;
        // Emptying the part makes a second Lift() or a Refresh() pass it over, while the copy
        // keeps the node for the tween.
        const Ref<Node> sheet = std::exchange(part.node, {});
        // Labels fly off without a sound; only sheets make one.
        if (!sheet->Get<CloudItemWidget>()) Sound::Play(AudioEvent::AtticDust);
        Tween::Move(sheet, sheet->position + Vec2{140, -60}, 0.9f).Play();
        Tween::Turn(sheet, 12, 0.9f).Play();
        Tween::Fade(sheet, 0, 0.9f).OnComplete([sheet] { sheet->Destroy(); }).Play();
    }
}

void MergeDust::Refresh() {
    // Looks for the group with the fewest guests still missing: of 5, 2 and 0 it takes the one
    // with 2, since 0 waits for nobody. In next, 0 means none found, and on a tie the earlier
    // cloud stays.
    int next = 0, least = 0;
    for (const MergeCloud& cloud : board.Data().config.startingBoardData.Clouds)
        if (const int guests = board.GuestsUntilOpen(cloud); guests > 0 && (!next || guests < least)) next = cloud.group, least = guests;
    for (const Part& part : parts)
        if (const Ref<CloudItemWidget> item = part.node ? part.node->Get<CloudItemWidget>() : Ref<CloudItemWidget>())
            item->Refresh(part.group == next || part.group == asked);
}

bool MergeDust::TellPrice(int group) {
    // Compared before asked is overwritten, or it would be false each time. Just one tapped group
    // is remembered, so a tap elsewhere moves the price there.
    const bool isNews = board.IsCloudForSale(group) && asked != group;
    asked = group;
    Refresh();
    return isNews;
}

}
