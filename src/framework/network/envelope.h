#pragma once
#include "framework/network/json.h"

// Envelopes of the records in requests and responses.
namespace Orsik::Network {

enum class ApiErrorType { ClientError, ServerError, NetworkError, CryptoError, JsonParseError };

struct ErrorObject {
  ApiErrorType ErrorType{};
  int32_t ResponseCode{};  // network errors: the HTTP status, 0 without a response
  String Message, Trace;
  WIRE_KEYS("ResponseCode,message,trace", ResponseCode, Message, Trace)
};

// Body of an encrypted request.
struct CryptRequest {
  String Crypt;
  WIRE(Crypt)
};

// Part that all responses have in common. The same JSON object also has the keys of the response's own record or, after an error, of
// ErrorResponseFormat. In an encrypted response, Crypt contains them.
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
