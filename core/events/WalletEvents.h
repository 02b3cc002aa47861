#pragma once
#include "core/Lent.h"
#include "engine/time/DateTime.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "messages/CurrencyName.h"
#include "messages/OffTimerData.h"
#include <string>

namespace velmora {

class CashData;
struct WalletFlowMessage;

// Balances are those after the change; a Reason or Source is that of the wallet's flow.
struct Coins_CountChange {
    int Coins = 0;
    std::string Reason;
    int Diff = 0;
    int Region = 0;
};
struct Currency_CountChange {
    int Amount = 0;
    velmora::CurrencyName CurrencyName{};
    std::string Source;
    int Diff = 0;
};
struct OnFakeCrystsChange {};
struct MoneyboxCurrencyIncome {};
struct Income_TimerChange {
    std::string Name;   // of the location
    Lent<OffTimerData> Timer;
};
struct RewardReceived { int Tier = 0; };   // the day of the daily bonus
struct PresentReached {};                  // one waits in the lobby: a level that is won leads there first

struct Booster_CountChange {
    velmora::BoosterName BoosterName{};
    int Count = 0;
};
struct Booster_Activated { velmora::BoosterName BoosterName{}; };
struct Booster_Spent { velmora::BoosterName BoosterName{}; };
struct Booster_Unlock { velmora::BoosterName BoosterName{}; };

struct Buff_HadSet {
    BuffName Name{};
    bool IsAvailable = false;
};
struct Buff_TimerChange {
    BuffName Name{};
    bool IsAvailable = false;
    TimeSpan Timer;   // left; Max for a buff without end
};

struct Lives_CountChange { int Lives = 0; };
struct Lives_TimerChange { TimeSpan Timer; };   // until the next one; nothing when all are there

}
