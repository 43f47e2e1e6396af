#pragma once
#include <exception>
#include <functional>
#include <string>

namespace Engine {

enum class LogType { Info, Warning, Error, Exception };

// Receives every log line; by default prints to stderr. A replacement can forward to the previous handler.
using LogHandler = std::function<void(LogType type, const std::string& text)>;
extern LogHandler logHandler;

void LogInfo(const std::string& text);
void LogWarning(const std::string& text);
void LogError(const std::string& text);
void LogErrorOnce(const std::string& text);  // for errors that would otherwise repeat in every frame
void LogException(std::exception_ptr failure);  // ignores null and Cancelled

}  // namespace Engine
