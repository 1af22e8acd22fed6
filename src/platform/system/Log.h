#pragma once
// The platform log: one line a call, text unchanged, to every listener and to the standard error stream. Information is
// for developers: that stream, which players see, has it only while it was asked for.

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace platform {

// Something in the data that the game was given is wrong; the text names the place.
class DataError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

namespace Log {

enum class Level { Info, Warning, Error };

void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

// Called by the thread that writes the line, and by several at once when several write.
using Listener = std::function<void(Level, std::string_view)>;
int AddListener(Listener listener);   // the id to remove it with
void RemoveListener(int id);
void ShowInfo(bool shows);            // on the stream too
void SetQuiet(bool quiet);            // nothing on the stream, listeners only

}  // namespace Log
}  // namespace platform
