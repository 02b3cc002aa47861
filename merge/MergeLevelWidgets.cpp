/*
 * Shows the ingredients of a level in the play, win, second chance and retry windows. The view
 * writes the last win's amount if isWon is set and the forecast otherwise, both read from
 * MergeIngredients. The amount won is right only after MergeIngredients has handled the level's
 * end.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "merge/MergeIngredients.h"
#include "ui/external/LevelWidget.h"
#include <cmath>

namespace velmora {

namespace {

int NextIncome() {
    MergeIngredients& ingredients = Inject();
    return ingredients.GetCurrentLevelWinAmount();
}
int LastIncome() {
    MergeIngredients& ingredients = Inject();
    return ingredients.LastWinIngredientsIncome();
}

/// Ingredients for the attic, in the windows around a level: what it will bring, has brought, or would have.
class DizerUzuzaLevelView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(counter, isWon, sign)); }

private:
    // The full amount stands here at once, also when no counting follows.
    void OnEnable() override { Write(float(isWon ? LastIncome() : NextIncome())); }
    /// What he has won is counted out.
    Task<> PlayShowAnim() override {
        if (!isWon) co_return;
        Tween::Punch(node, 0.06f, 1).Play();
        // Counts from 0 up to the sum; the tween is kept in a member so that SkipCurrentAnim can
        // complete it.
        counting = Tween::Value(0, float(LastIncome()), 1, [this](float now) { Write(now); }).For(this);
        co_await counting.Play().Ended();
    }
    void SkipCurrentAnim() override { counting.Complete(); }
    // The tween passes fractions, which are rounded: with the default sign 2.4 shows as +2 and 2.5
    // as +3.
    void Write(float amount) { counter->SetText(Format("{0}{1}", sign, std::lround(amount))); }

    Ref<Text> counter;
    std::string sign = "+";
    bool isWon = false;
    Tween counting;
};
// The comma expression makes the registration run while statics are set up; the bool only gives it
// a place to stand.
const bool dizerUzuzaLevelViewIsKnown = (ComponentTypes::Add<DizerUzuzaLevelView>(), true);

struct MergeLevelWidget : LevelWidget {
    MergeLevelWidget()
        : LevelWidget("DizerUzuza", {{WidgetPlace::PlayWindow, "merge/PlayWidget", &NextIncome},
                                     {WidgetPlace::WinWindow, "merge/WinWidget", &LastIncome},
                                     {WidgetPlace::SecondChanceWindow, "merge/LostWidget", &NextIncome},
                                     {WidgetPlace::RetryLevelWindow, "merge/LostWidget", &NextIncome}}) {}
};

const Installer dizerUzuzaLevelWidgetInstaller("DizerUzuzaLevelWidgets",
                                               [](Container& c) { c.Single<MergeLevelWidget>().As<IExternalWidget>(); });
}

}
