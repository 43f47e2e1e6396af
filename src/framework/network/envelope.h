#pragma once
#include "framework/network/json.h"

// What surrounds the records on their way.
namespace Orsik::Network {

enum class ApiErrorType { ClientError, ServerError, NetworkError, CryptoError, JsonParseError };

struct ErrorObject {
  ApiErrorType ErrorType{};
  int32_t ResponseCode{};  // of the network: the HTTP status, 0 without a reply
  String Message, Trace;
  WIRE_KEYS("ResponseCode,message,trace", ResponseCode, Message, Trace)
};

// An encrypted request.
struct CryptRequest {
  String Crypt;
  WIRE(Crypt)
};

// Every reply. Its record stands beside these members, or encrypted in one of them; so does the error of a failed call.
struct ResponseFormat {
  int32_t ResultCode{};
  String Crypt;
  Engine::DateTime Time;
  WIRE(ResultCode, Crypt, Time)
};
struct ErrorResponseFormat {
  Record<ErrorObject> Error;
  WIRE(Error)
};

}  // namespace Orsik::Network
