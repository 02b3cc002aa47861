/*
 * Turns log lines into short-lived texts on the screen. A line that passes the testers' settings
 * goes from OnLine to Show, which takes a text from the pool and appends an entry; OnUpdate then
 * fades the entries and gives the expired ones back.
 */
#include "debug/OnScreenLoggingView.h"
#include "core/debug/TesterSetting.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include <algorithm>

namespace velmora {

template struct Components<OnScreenLoggingView>;

static const TesterSetting<bool> isFeatureEnabled("IsFeatureEnabled", true), collapseLogs("CollapseLogsByStack", true),
    logErrors("LogErrors", true), logWarnings("LogWarnings", false), logLogs("LogLogs", false);

static constexpr double fadeTime = 0.05;
static constexpr std::size_t mostLines = 12;

// Indexed by the line's level, so the rows must stay in the order of that enum's values; the last
// two both follow the setting for errors.
static constexpr struct {
    const TesterSetting<bool>& wanted;
    Color ink;
    double seconds;
} looks[] = {{logLogs, {255, 255, 255}, 5}, {logWarnings, {255, 235, 4}, 5}, {logErrors, {255, 0, 0}, 10}, {logErrors, {255, 0, 255}, 10}};

void OnScreenLoggingView::Describe(Fields& f) { f(FIELDS(pool, container)); }

void OnScreenLoggingView::OnEnable() { Listen<&OnScreenLoggingView::OnLine>(); }

/// What goes wrong here is not shown here, or it would never end.
void OnScreenLoggingView::OnLine(const Log_Line& line) {
    if (isShowing || !isFeatureEnabled.Get() || !looks[int(line.Level)].wanted.Get()) return;
    isShowing = true;
    Log::Guarded([&] { Show(line); });
    isShowing = false;
}

void OnScreenLoggingView::Show(const Log_Line& line) {
    Entry entry{.text = std::string(line.Text), .count = 1, .from = Clock::RealNow()};
    std::ranges::replace(entry.text, '\n', ' ');
    const auto same = std::ranges::find(entries, entry.text, &Entry::text);
    if (collapseLogs.Get() && same != entries.end()) {
        // The new entry takes over the old count, so a text that came three times before now reads
        // [4], and its time starts afresh at the end of the list.
        entry.count += same->count;
        ReturnToPool(*same->line);
        entries.erase(same);
    }
    const auto& look = looks[int(line.Level)];
    // For 5 seconds this gives 5 + 2 * 0.05 = 5.1, so the full 5 remain between the two fades.
    entry.until = entry.from + look.seconds + 2 * fadeTime;
    entry.line = &pool->Get(*container);
    const Ref<Text> text = entry.line->Get<Text>();
    text->SetInk(look.ink);
    text->SetText(entry.count > 1 ? Format("[{0}] {1}", entry.count, entry.text) : entry.text);
    entry.line->SetIndex(int(entries.size()));
    entry.line->SetActive(true);
    entries.push_back(std::move(entry));
}

void OnScreenLoggingView::OnUpdate() {
    const double now = Clock::RealNow();
    // One surplus line goes per frame, without a fade: of 14 the one at index 1, in the next frame
    // the one at 0.
    if (entries.size() > mostLines) entries[entries.size() - mostLines - 1].until = now;
    std::erase_if(entries, [now](const Entry& entry) {
        if (entry.until <= now) ReturnToPool(*entry.line);
        return entry.until <= now;
    });
    for (Entry& entry : entries) entry.line->alpha = float(std::clamp(std::min(now - entry.from, entry.until - now) / fadeTime, 0.0, 1.0));
}

}
