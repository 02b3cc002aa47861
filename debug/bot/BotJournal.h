#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/Enum.h"
#include <array>
#include <string>
#include <vector>

namespace velmora {

class ProgressControllerFacade;
class TimeController;
class WalletController;

ENUM(CommonParameter, Time, CoinsBalance, CrystalBalance, Location, Level);
ENUM(CustomParameter, Details, CoinsEarned, LikesEarned, SmilesEarned, CorrectCheckIn, GreenOrders, OrangeOrders, RedOrders, LeavedGuests,
     TimeLeft, LoseReason, JournalUpgrades);

/// One row of the journal. It knows how things stood when it was made.
class BotEvent {
public:
    explicit BotEvent(std::string name) : name(std::move(name)) {}
    BotEvent& SetParameter(CommonParameter parameter, std::string value) { return Set(std::size_t(parameter), std::move(value)); }
    BotEvent& SetParameter(CustomParameter parameter, std::string value) {
        return Set(commonParametersCount + std::size_t(parameter), std::move(value));
    }
    std::string ToRow() const;
    static std::string Header();

private:
    static constexpr std::size_t commonParametersCount = std::size_t(CommonParameter::Level) + 1;
    static constexpr std::size_t customParametersCount = std::size_t(CustomParameter::JournalUpgrades) + 1;

    BotEvent& Set(std::size_t column, std::string value) {
        values[column] = std::move(value);
        return *this;
    }
    std::string name;
    std::array<std::string, commonParametersCount + customParametersCount> values;
};

/// What the automated player did and what came of it: a table beside the saves, twenty rows at a time.
class BotJournal : public Object {
public:
    static std::string Path();

    BotEvent Create(std::string name);
    void Send(BotEvent event);
    /// With nothing to tell but this.
    void Send(std::string name, std::string details);
    /// Writes what still waits.
    void Save();

    bool IsEnabled() const { return isEnabled; }
    /// One with a gap would not add up, so it begins again only when he does.
    void SetEnabled(bool enabled) { isEnabled = enabled; }

private:
    std::vector<BotEvent> events;
    bool isEnabled = true;
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<TimeController> time = Inject();
    Lazy<WalletController> wallet = Inject();
};

}
