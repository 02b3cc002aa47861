#pragma once
#include "state/wallet/CashData.h"

/// Reads rewards that are written in one line: "Crystal:5,Coin:100,CoinRegion:current SuperStaff:2".
namespace velmora::CashStringParser {

/// Throws what is wrong with the first entry that can't be read.
CashData ParseCashData(std::string_view text);

/// Of one item, by its id or the plain name of a currency, booster or buff.
CashData ComposeCashDataFromItemString(std::string_view itemString, int count);
std::string ComposeSimpleParsableCashString(std::string_view itemString, int count);

}
