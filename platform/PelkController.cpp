/*
 * Plays the platform's part from one JSON file: once the state has loaded, it hands the bonuses
 * and the attribution found there to BonusesController. What the player has received is taken out
 * by writing the file anew, so that the next start does not find it again. The contents are not
 * kept in memory; each call reads the file afresh.
 */
#include "platform/PelkController.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "engine/record/Json.h"
#include "platform/bonuses/BonusesController.h"

namespace velmora {

static const Installer pelkControllerInstaller("PelkController",
                                               [](Container& c) { c.Single<PelkController>().As<IGameServiceController>(); });

static std::string FilePath() { return Folders::Persistent() + "/server_data.json"; }

PelkController::PelkController() { Listen<State_Loaded, &PelkController::LoadServerData>(); }

void PelkController::LoadServerData() {
    const std::optional<std::string> text = ReadWhole(FilePath());
    if (!text) return;
    Log::Guarded([&] { bonuses->ParsePelkJson(*text); });
    // Guarded apart from the line above, so that bad bonuses do not keep the attribution from
    // being read.
    Log::Guarded([&] {
        const JsonDocument document(*text);
        OrderedMap<std::string, std::string> attribution;
        for (Json field : document.Root()["Attribution"]) attribution[std::string(field.GetKey())] = field.GetText();
        if (attribution.IsEmpty()) return;
        for (const auto& [property, name] :
             {std::pair("af_campaign", "campaign"), {"af_status", "af_status"}, {"af_media_source", "media_source"}})
            analytics.SetUserProperty(property, attribution.Get(name));
        bonuses->ParseAttributionBonus(attribution);
    });
}

std::string PelkController::Attribution(std::string_view name) const {
    std::string value;
    Log::Guarded([&] {
        const JsonDocument document(ServerData());
        value = document.Root()["Attribution"][name].GetText();
    });
    return value;
}

std::string PelkController::ServerData() const { return ReadWhole(FilePath()).value_or("{}"); }

static void Append(std::string& out, const std::string& item) {
    // The text must already hold its opening bracket, for that last character tells that no comma
    // is due yet: "[" becomes "[a", and the next item puts a comma before itself.
    if (out.back() != '{' && out.back() != '[') out += ",\n";
    out += item;
}

static std::string WithName(Json value, const std::string& text) {
    std::string field;
    // The key is escaped here, while text must be JSON already.
    AppendJsonText(field, value.GetKey());
    return field + ": " + text;
}

/// Writes the file without what `isDone` finds in one of its parts.
template <class IsDone> static bool Forget(std::string_view part, IsDone isDone) {
    const std::optional<std::string> text = ReadWhole(FilePath());
    // Without a file there is nothing to forget, which counts as done.
    if (!text) return true;
    const JsonDocument document(*text);
    std::string all = "{";
    for (Json field : document.Root()) {
        // isDone is asked about the items of every field, though only the named part is written
        // without what it finds.
        std::string rest = field.IsList() ? "[" : "{";
        for (Json item : field)
            if (!isDone(item)) Append(rest, field.IsList() ? item.ToText() : WithName(item, item.ToText()));
        rest += field.IsList() ? "]" : "}";
        Append(all, WithName(field, field.GetKey() == part ? rest : field.ToText()));
    }
    return WriteWhole(FilePath(), all + "}\n");
}

void PelkController::ConfirmBonus(const std::string& bonusId) {
    // Bonuses are keyed by their id, while payments are a list and carry theirs inside.
    Forget("Bonuses", [&](Json gift) { return gift.GetKey() == bonusId; });
}

bool PelkController::NotifyPelkAboutConsume(const std::string& transactionId) {
    return Forget("Payments", [&](Json payment) { return payment["transactionId"].GetText() == transactionId; });
}

}
