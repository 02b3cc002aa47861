/*
 * Collects what the automated player did as rows in memory and appends them to a CSV file, twenty
 * at a time or whenever Save is called. Create stamps a row with the time, the balances and the
 * level of that moment, Send queues it, and Save writes the queue out through ToRow. Header and
 * ToRow must keep one column order: the name, the common parameters, then the custom ones.
 */
#include "debug/bot/BotJournal.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <fstream>
#include <utility>

namespace velmora {

static constexpr std::size_t poolLength = 20;
static constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

std::string BotEvent::Header() {
    std::string header = "Event name";
    for (std::size_t i = 0; i < commonParametersCount; ++i) header.append(";").append(ToText(CommonParameter(i)));
    for (std::size_t i = 0; i < customParametersCount; ++i) header.append(";").append(ToText(CustomParameter(i)));
    return header;
}

/// No cell may look like two, or like two rows.
static std::string ToCell(const std::string& value) {
    std::string cell;
    for (char letter : value)
        if (letter == ';' || letter == '\n') cell += " | ";
        else cell += letter;
    // A parameter that was never set still fills its column. "a;b" becomes "a | b", so a value
    // adds no column.
    return cell.empty() ? "---" : cell;
}

std::string BotEvent::ToRow() const {
    std::string row = name;
    for (const std::string& value : values) row.append(";").append(ToCell(value));
    return row;
}

std::string BotJournal::Path() { return Folders::Persistent() + "/BotJournal.csv"; }

BotEvent BotJournal::Create(std::string name) {
    // Until the progress is ready a default LevelId is used, so a row can be made that early too.
    const LevelId level = progress->IsReady() ? progress->CurrentProgress().CurrentLevelId() : LevelId();
    BotEvent event(std::move(name));
    event.SetParameter(CommonParameter::Time, time->DateTimeNow().ToText("yyyy-MM-dd HH:mm:ss"));
    event.SetParameter(CommonParameter::CoinsBalance, Format("{0}", wallet->Commons.ActualCoins()));
    event.SetParameter(CommonParameter::CrystalBalance, Format("{0}", wallet->Commons.CurrentCrystals()));
    event.SetParameter(CommonParameter::Location, Format("{0}", level.location));
    event.SetParameter(CommonParameter::Level, Format("{0}", level.level));
    return event;
}

void BotJournal::Send(BotEvent event) {
    if (!isEnabled) return;
    events.push_back(std::move(event));
    if (events.size() >= poolLength) Save();
}

void BotJournal::Send(std::string name, std::string details) {
    BotEvent event = Create(std::move(name));
    event.SetParameter(CustomParameter::Details, std::move(details));
    Send(std::move(event));
}

/// One of a game that had other columns gives way.
static bool HasRightColumns(const std::string& path) {
    std::ifstream file(path);
    std::string header;
    std::getline(file, header);
    // A missing or empty file gives a first line without semicolons, 0 against 17, and so is begun
    // anew. The byte order mark does not disturb the count.
    return std::ranges::count(header, ';') == std::ranges::count(BotEvent::Header(), ';');
}

void BotJournal::Save() {
    if (events.empty()) return;
    // Asked before the stream opens, as opening creates or empties the file.
    const bool isNew = !HasRightColumns(Path());
    std::ofstream file(Path(), isNew ? std::ios::trunc : std::ios::app);
    if (isNew) file << byteOrderMark << BotEvent::Header() << "\n";
    for (const BotEvent& event : std::exchange(events, {})) file << event.ToRow() << "\n";
    // Closing flushes the buffer, so the test below also sees a write that fails only now.
    file.close();
    if (file) Log::Info("Bot events saved at {0}", Path());
    else Log::Error("The bot's journal could not be written to {0}", Path());
}

}
