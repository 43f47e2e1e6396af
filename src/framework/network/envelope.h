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

// Envelope of every response. The keys of the actual record, or of ErrorResponseFormat, are beside these, or encrypted in Crypt.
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
