#pragma once
#include <string>

#include "common/constants.h"

// What a currency is called and looks like. One without a row is an error.
namespace Velnor::CurrencyIdExtensions {
std::string ToIconFileName(int currencyId);
std::string ToItemName(int currencyId);
bool IsHardCurrency(int currencyId);  // paid for, or as good as that
}  // namespace Velnor::CurrencyIdExtensions

// The same for whatever can be a reward or a price.
namespace Velnor::ItemUtility {
std::string GetIconPath(Server::Const::AppConst::Category category, int referenceId);  // of items and currencies
std::string GetName(Server::Const::AppConst::Category category, int referenceId);      // and of characters and stills
}  // namespace Velnor::ItemUtility
