/*
 * Passes each message to the replaceable logHandler, which initially prints to stderr.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <unordered_set>

#include "engine/base/error.h"

namespace Engine {

static void Print(LogType type, const std::string& text) {
  // Indexed by LogType, so the order must match the enum.
  static const char* const names[] = {"info", "warning", "error", "exception"};
  std::fprintf(stderr, "[%s] %s\n", names[static_cast<int>(type)], text.c_str());
}
LogHandler logHandler = Print;

void LogInfo(const std::string& text) { logHandler(LogType::Info, text); }
void LogWarning(const std::string& text) { logHandler(LogType::Warning, text); }
void LogError(const std::string& text) { logHandler(LogType::Error, text); }

void LogErrorOnce(const std::string& text) {
  // Never destroyed, so it outlives static objects. It keeps each distinct text, so a message with
  // a changing number is logged anew each time.
  static auto& logged = *new std::unordered_set<std::string>;
  if (logged.insert(text).second) LogError(text);
}

void LogException(std::exception_ptr failure) {
  if (!failure) return;
  try {
    // Rethrowing recovers the type. Without its own clause, Cancelled would reach the last one and
    // be logged.
    std::rethrow_exception(failure);
  } catch (const Cancelled&) {
  } catch (const std::exception& known) {
    logHandler(LogType::Exception, known.what());
  } catch (...) {
    logHandler(LogType::Exception, "an exception of unknown type");
  }
}

}  // namespace Engine
