#pragma once
#include <stdexcept>
#include <string>

namespace Engine {

// The kinds of error that callers tell apart. Their texts are part of what the system says, and stand where they are thrown.
struct InvalidOperation : std::logic_error { using std::logic_error::logic_error; };
struct ArgumentError : std::invalid_argument { using std::invalid_argument::invalid_argument; };
struct ArgumentNull : ArgumentError { using ArgumentError::ArgumentError; };
struct OutOfRange : ArgumentError { using ArgumentError::ArgumentError; };
struct KeyNotFound : std::out_of_range { using std::out_of_range::out_of_range; };
struct InvalidCast : std::runtime_error { using std::runtime_error::runtime_error; };
struct FormatError : std::runtime_error { using std::runtime_error::runtime_error; };
struct OverflowError : std::runtime_error { using std::runtime_error::runtime_error; };
struct CipherError : std::runtime_error { using std::runtime_error::runtime_error; };

// Something was used after its end.
struct Destroyed : std::logic_error { using std::logic_error::logic_error; };

// Unwinds a flow whose wait can never end: a killed tween, an event whose owner is gone. Never an error.
struct Cancelled {};

// A file, a layout or another input that does not fit: the text names the place, what was expected and what came.
struct ContentError : std::runtime_error { using std::runtime_error::runtime_error; };

}  // namespace Engine
