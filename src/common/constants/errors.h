#pragma once
#include "common/constants.h"

namespace Server::Const::MasterConst {

constexpr int32_t NetworkErrorCodeOffset = 20000;  // an HTTP status counts from here as an error code
constexpr int32_t NetworkErrorCodeMediaAssetNotFound = 21000;

// what follows an error dialog, as the error messages name it
struct ApiErrorAction {
  static constexpr const char *MoveTitle = "ReturnTitle", *MoveHome = "ReturnHome", *None = "CloseDialog",
                    *None2 = "ReturnPrevState", *MoveAdvent = "ReturnAdvent", *Retry = "RetryConnect";
};

}  // namespace Server::Const::MasterConst
