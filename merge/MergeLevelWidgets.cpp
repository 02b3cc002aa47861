#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "merge/MergeIncome.h"
#include "ui/external/LevelWidget.h"

namespace velmora {

namespace {

int NextIncome() {
    DizerUzuzaIngredientsController& ingredients = Inject();
    return ingredients.GetCurrentLevelWinAmount();
}
int LastIncome() {
    DizerUzuzaIngredientsController& ingredients = Inject();
    return ingredients.LastWinIngredientsIncome();
}

/// Ingredients for the attic, in the windows around a level: what it will bring, has brought, or would have.
class DizerUzuzaLevelView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(counter, isWon, sign)); }

private:
    void OnEnable() override { counter->SetText(Format("{0}{1}", sign, isWon ? LastIncome() : NextIncome())); }
    Ref<Text> counter;
    std::string sign = "+";
    bool isWon = false;
};
const bool dizerUzuzaLevelViewIsKnown = (ComponentTypes::Add<DizerUzuzaLevelView>(), true);

struct DizerUzuzaLevelWidget : LevelWidget {
    DizerUzuzaLevelWidget()
        : LevelWidget("DizerUzuza", {{WidgetPlace::PlayWindow, "merge/PlayWidget", &NextIncome},
                                     {WidgetPlace::WinWindow, "merge/WinWidget", &LastIncome},
                                     {WidgetPlace::SecondChanceWindow, "merge/LostWidget", &NextIncome},
                                     {WidgetPlace::RetryLevelWindow, "merge/LostWidget", &NextIncome}}) {}
};

const Installer dizerUzuzaLevelWidgetInstaller("DizerUzuzaLevelWidgets",
                                               [](Container& c) { c.Single<DizerUzuzaLevelWidget>().As<IExternalWidget>(); });
}

}
