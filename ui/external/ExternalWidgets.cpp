/*
 * Fills a row with small views that features offer for a screen. Enabling the controller takes a
 * turn number from the shared WidgetTurns, then Prepare sorts the willing widgets, drops those
 * that clash, makes views until the places are taken and shrinks the row to its height. Outside
 * the lobby the views then play their animations one after another. When a widget reports a
 * change, the row is rebuilt only if the choice differs.
 */
#include "ui/external/ExternalWidgets.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "ui/widgets/ItemsDisplayLimiter.h"
#include <algorithm>
#include <map>

namespace velmora {

/// How often each place was opened since the game began.
struct WidgetTurns : Object {
    std::map<WidgetPlace, int> opened;
};
// One for the whole container, so the count goes on when a controller is made anew.
static const Installer widgetTurns("WidgetTurns", [](Container& c) { c.Single<WidgetTurns>(); });

template struct Components<ExternalWidgetsController, ExternalWidgetView>;

static constexpr float smallest = 0.72f;   // of a card that can still be read

void ExternalWidgetPriorityConfig::Describe(Fields& f) { f(FIELDS(widgetType, priority, incompatibleWidgets, displayPlaces)); }
void ExternalWidgetsController::Describe(Fields& f) { f(FIELDS(place, priorityConfigs, widgetsLimit, row)); }

void ExternalWidgetsController::OnCreate() {
    // Moves the limit from the box into this controller, which scales the row against it. Reading
    // it a second time would give 0, which means no limit.
    height = std::exchange(row->box.maxHeight, 0.f);
    for (IExternalWidget& widget : widgets) Listen<&ExternalWidgetsController::OnWidgetCanBeShowedChanged>(widget.OnNeedCheckDisplayWidget);
}

void ExternalWidgetsController::OnEnable() {
    turn = turns.opened[place]++;
    // Relies on the order of WidgetPlace: the lobby places stand before PlayWindow and are not
    // animated.
    Prepare(place >= WidgetPlace::PlayWindow);
}

const ExternalWidgetPriorityConfig* ExternalWidgetsController::ConfigOf(std::string_view type) const {
    // Null for a widget without a config: it is open everywhere, refuses nobody and sorts as -1.
    return FindBy(priorityConfigs, type, &ExternalWidgetPriorityConfig::widgetType);
}

bool ExternalWidgetsController::CanDisplayWidget(IExternalWidget& widget) const {
    const ExternalWidgetPriorityConfig* config = ConfigOf(widget.WidgetType());
    const bool isPlaceOpen = !config || config->displayPlaces.empty() || std::ranges::count(config->displayPlaces, place);
    // A feature that throws counts as unwilling, and the others are still asked.
    try {
        return isPlaceOpen && widget.CheckCanBeShowed(place);
    } catch (const std::exception& error) { return Log::Error("{0} can't tell: {1}", widget.WidgetType(), error.what()), false; }
}

bool ExternalWidgetsController::AreCompatible(std::string_view one, std::string_view other) const {
    auto refuses = [this](std::string_view it, std::string_view neighbour) {
        const ExternalWidgetPriorityConfig* config = ConfigOf(it);
        return config && std::ranges::count(config->incompatibleWidgets, neighbour);
    };
    // Asked both ways, as it is enough that one of the two names the other.
    return !refuses(one, other) && !refuses(other, one);
}

/// One that is refused by another still refuses those behind it.
std::vector<IExternalWidget*> ExternalWidgetsController::PrepareWidgetsQueue() const {
    std::vector<IExternalWidget*> willing, queue;
    for (IExternalWidget& widget : widgets)
        if (CanDisplayWidget(widget)) willing.push_back(&widget);
    std::ranges::sort(willing, std::greater(), [this](IExternalWidget* widget) {
        const ExternalWidgetPriorityConfig* config = ConfigOf(widget->WidgetType());
        return config ? config->priority : -1;
    });
    for (auto widget = willing.begin(); widget != willing.end(); ++widget)
        if (std::all_of(willing.begin(), widget, [&](auto* ahead) { return AreCompatible(ahead->WidgetType(), (*widget)->WidgetType()); }))
            queue.push_back(*widget);
    const std::size_t places = widgetsLimit < 0 ? queue.size() : widgetsLimit;
    // Lets those from the last place on take turns. With two places and A B C D, turn 1 gives A C
    // D B and turn 3 is back at A B C D. With no places, `last` would lie before the beginning.
    if (places > 0 && places < queue.size()) {
        const auto last = queue.begin() + std::ptrdiff_t(places) - 1;
        std::rotate(last, last + turn % (queue.end() - last), queue.end());
    }
    return queue;
}

std::vector<IExternalWidget*> ExternalWidgetsController::FirstOf(std::vector<IExternalWidget*> queue) const {
    if (widgetsLimit >= 0) queue.resize(std::min(queue.size(), std::size_t(widgetsLimit)));
    return queue;
}

/// It takes no room any more, though it lives until the frame ends.
static void TakeAway(ExternalWidgetView& view) {
    view.node->SetActive(false);
    view.node->Destroy();
}

void ExternalWidgetsController::Clear() {
    // The animation works on these views, so it stops before they are taken away.
    animation.Stop();
    currentAnimatedWidget = {};
    for (const Ref<ExternalWidgetView>& view : views)
        if (view) TakeAway(*view);
    views.clear();
    shown.clear();
}

/// What comes later, while the screen is open, stands there without moving first.
void ExternalWidgetsController::Prepare(bool isAnimated) {
    Clear();
    const Ref<ItemsDisplayLimiter> room = row->Get<ItemsDisplayLimiter>();
    const std::vector<IExternalWidget*> queue = PrepareWidgetsQueue();
    // Holds the choice, not the views that were really made, so that later comparisons set like
    // against like.
    shown = FirstOf(queue);
    // Walks the whole queue, since a widget that gets no view leaves its place to one further
    // back.
    for (IExternalWidget* widget : queue) {
        if (views.size() == shown.size()) break;
        Log::Guarded([&] {
            Ref<ExternalWidgetView> view = Templates::Make(widget->GetTemplate(place), *row).Get<ExternalWidgetView>();
            if (!view) return Log::Error("The widget {0} has no view", widget->WidgetType());
            // Measured with the new card already in the row. The first card stays however high it
            // is.
            if (!views.empty() && IsTooHigh()) return TakeAway(*view);   // a lower one may find room
            views.push_back(view);
            if (Ref<RestrictedDisplayItemBase> item = view->node->Get<RestrictedDisplayItemBase>(); room && item) room->RegisterItem(*item);
        });
    }
    if (room) room->UpdateDisplayItems();
    Fit();
    if (isAnimated) animation = PlayShowAnims();
}

float ExternalWidgetsController::SizeToFit() const {
    if (height <= 0 || row->box.flow != Flow::Column) return 1;
    // Never enlarges: 300 of room for 400 gives 0.75, for 200 it gives 1.
    return std::min(height / Layout::SizeOf(*row, row->box.maxWidth).y, 1.f);
}

bool ExternalWidgetsController::IsTooHigh() const { return SizeToFit() < smallest; }

void ExternalWidgetsController::Fit() {
    const float size = std::max(SizeToFit(), smallest);
    row->scale = {size, size};
}

void ExternalWidgetsController::OnWidgetCanBeShowedChanged() {
    // `turn` stays the same while the screen is open, so the rotation alone never changes the
    // choice.
    if (IsRunning() && shown != FirstOf(PrepareWidgetsQueue())) Prepare(false);
}

Task<> ExternalWidgetsController::PlayShowAnims() {
    // Reset before the wait, so that a SkipAll during that frame still counts.
    skipAllAnims = false;
    co_await NextFrame();
    for (std::size_t i = 0; i < views.size(); ++i) {
        if (!(currentAnimatedWidget = views[i])) continue;
        Task<> moving = currentAnimatedWidget->PlayShowAnim();
        AtEnd stop([moving]() mutable { moving.Stop(); });   // with the screen
        // After SkipAll the remaining animations are still started, then cut short at once.
        if (skipAllAnims) currentAnimatedWidget->SkipCurrentAnim();
        co_await Until([moving] { return moving.IsDone(); });
    }
    currentAnimatedWidget = {};
}

void ExternalWidgetsController::SkipAll() {
    // The flag is for the views still to come, the call for the one that moves now.
    skipAllAnims = true;
    if (currentAnimatedWidget) currentAnimatedWidget->SkipCurrentAnim();
}

}
