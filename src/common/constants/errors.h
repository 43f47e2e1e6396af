#pragma once
#include "common/constants.h"

namespace Server::Const::MasterConst {

constexpr int32_t NetworkErrorCodeOffset = 20000;  // added to an HTTP status to get its error code
constexpr int32_t NetworkErrorCodeMediaAssetNotFound = 21000;  // the lists of downloadable files couldn't be loaded

// actions after an error dialog, as named in the table of error messages
struct ApiErrorAction {
  static constexpr const char *MoveTitle = "ReturnTitle", *MoveHome = "ReturnHome", *None = "CloseDialog",
                    *None2 = "ReturnPrevState", *MoveAdvent = "ReturnAdvent", *Retry = "RetryConnect";
};

}  // namespace Server::Const::MasterConst
