#pragma once
#include <string>

#include "common/constants.h"

// Name and icon of a currency. Throws if the id is unknown.
namespace Velnor::CurrencyIdExtensions {
std::string ToIconFileName(int currencyId);
std::string ToItemName(int currencyId);
bool IsHardCurrency(int currencyId);  // crystals, rubies and real money
}  // namespace Velnor::CurrencyIdExtensions

// Name and icon of a reward or price. Throws if the category isn't supported or the id is unknown.
namespace Velnor::ItemUtility {
std::string GetIconPath(Server::Const::AppConst::Category category, int referenceId);  // for items and currencies
std::string GetName(Server::Const::AppConst::Category category, int referenceId);      // for items, currencies, characters and stills
}  // namespace Velnor::ItemUtility
