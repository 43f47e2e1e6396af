#pragma once
#include <stdexcept>
#include <string>

namespace Engine {

// Exception types that callers distinguish. The messages are part of the program's behavior: don't reword them.
struct InvalidOperation : std::logic_error { using std::logic_error::logic_error; };
struct ArgumentError : std::invalid_argument { using std::invalid_argument::invalid_argument; };
struct ArgumentNull : ArgumentError { using ArgumentError::ArgumentError; };
struct OutOfRange : ArgumentError { using ArgumentError::ArgumentError; };
struct KeyNotFound : std::out_of_range { using std::out_of_range::out_of_range; };
struct InvalidCast : std::runtime_error { using std::runtime_error::runtime_error; };
struct FormatError : std::runtime_error { using std::runtime_error::runtime_error; };
struct OverflowError : std::runtime_error { using std::runtime_error::runtime_error; };
struct CipherError : std::runtime_error { using std::runtime_error::runtime_error; };

// A Ref was dereferenced after its target had been destroyed.
struct Destroyed : std::logic_error { using std::logic_error::logic_error; };

// Unwinds a coroutine that was canceled, or whose wait can never end: a killed tween, an event with a destroyed owner. Not an error, so
// it isn't derived from std::exception and never logged.
struct Cancelled {};

// Invalid file, layout or other input. The message names the location, what was expected and what was found.
struct ContentError : std::runtime_error { using std::runtime_error::runtime_error; };

}  // namespace Engine
