#pragma once
#include <exception>
#include <functional>
#include <string>

namespace Engine {

enum class LogType { Info, Warning, Error, Exception };

// Where every line of the log goes. Whoever replaces it may pass lines on to the one before.
using LogHandler = std::function<void(LogType type, const std::string& text)>;
extern LogHandler logHandler;

void LogInfo(const std::string& text);
void LogWarning(const std::string& text);
void LogError(const std::string& text);
void LogErrorOnce(const std::string& text);  // for what would be told with every frame or touch
void LogException(std::exception_ptr failure);  // a cancelled flow is no failure and leaves no line

}  // namespace Engine
