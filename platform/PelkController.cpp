#include "platform/PelkController.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "engine/record/Json.h"
#include "platform/bonuses/BonusesController.h"

namespace velmora {

static const Installer installer("PelkController", [](Container& c) { c.Single<PelkController>().As<IGameServiceController>(); });

static std::string FilePath() { return Folders::Persistent() + "/server_data.json"; }

PelkController::PelkController() { Listen<State_Loaded, &PelkController::LoadServerData>(); }

void PelkController::LoadServerData() {
    const std::optional<std::string> text = ReadWhole(FilePath());
    if (!text) return;
    Log::Guarded([&] { bonuses->ParsePelkJson(*text); });
    Log::Guarded([&] {
        const JsonDocument document(*text);
        OrderedMap<std::string, std::string> attribution;
        for (Json field : document.Root()["Attribution"]) attribution[std::string(field.GetKey())] = field.GetText();
        if (!attribution.IsEmpty()) bonuses->ParseAttributionBonus(attribution);
    });
}

static void AppendField(std::string& out, std::string_view key, const std::string& value) {
    if (out.back() != '{') out += ",\n";
    AppendJsonText(out, key);
    out += ": " + value;
}

/// Takes it out of the file.
void PelkController::ConfirmBonus(const std::string& bonusId) {
    const std::optional<std::string> text = ReadWhole(FilePath());
    if (!text) return;
    const JsonDocument document(*text);
    std::string rest = "{", gifts = "{";
    for (Json gift : document.Root()["Bonuses"])
        if (gift.GetKey() != bonusId) AppendField(gifts, gift.GetKey(), gift.ToText());
    AppendField(rest, "Bonuses", gifts + "}");
    for (Json field : document.Root())
        if (field.GetKey() != "Bonuses") AppendField(rest, field.GetKey(), field.ToText());
    WriteWhole(FilePath(), rest + "}\n");
}

}
