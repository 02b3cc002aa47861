#pragma once
#include "core/debug/TesterSetting.h"
#include "level/balance/SmartBalanceFacade.h"

namespace velmora {

class Http;
class ObjectivesController;

/// Tells those who balance levels, after each of them, how it went and with which numbers: in the log, and in a table on the web.
class SmartBalanceLoggerController : public Object {
public:
    SmartBalanceLoggerController();

    static const TesterSetting<bool> EnabledConsoleLogger, EnabledGoogleSheetLogger;
    static const TesterSetting<std::string> GoogleSheetUrl;   // of its script

private:
    using Record = OrderedMap<std::string, std::string>;
    void OnLevelStarted(const Level_Started& e);
    void OnTimeForceReset();
    void OnSecondChance() { usedSecondChance = true; }
    void OnLevelEnd(const Level_End& e);
    Record MakeRecord(const Level_End& e) const;
    void AddVariables(const LevelInfo& level, Record& record) const;
    Task<> Post(Record record);

    LevelId startedLevel = LevelId::Unknown;
    int startEfficiency = 0;
    bool usedBooster = false, usedSecondChance = false;
    std::optional<float> duration;   // of one whose time was ended

    SmartBalanceFacade& balance = Inject();
    ObjectivesController& objectives = Inject();
    ProgressControllerFacade& progress = Inject();
    Http& http = Inject();
};

}
