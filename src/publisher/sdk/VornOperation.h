#pragma once
// The operations of the account library, each one line: what it takes and gives, its function in the library, its name in
// the line of a failure, and the line that tells of the call.
//
//   inline constexpr VornOperation<bool(Text channel, int32_t page)> Find{"findAdapter", "Find", "Find channel={} page={}"};
//   bool found = VornFriend::Find("Guest", 1);
//
// In the line {} is the next argument and {1} the second; secrets are left out. Without arguments {} is the answer, and the
// line is written after the call. Records and maps cross as their JSON. A failure is logged and never leaves the call: it
// gives the `failure` value. The outcome of most operations comes later, as an event.

#include <span>
#include <variant>

#include "platform/data/Enum.h"
#include "publisher/sdk/VornLog.h"
#include "publisher/sdk/VornRecords.h"

namespace Talvo {

inline constexpr NativeLibrary VornLibrary{"VornOskelAdapter"};

namespace VornDetail {

// One that asks for more values than there are does not compile.
template <std::size_t Values>
struct LogLine {
  consteval LogLine(const char* line) : text(line) {
    std::size_t next = 0;
    for (const char* c = line; *c; ++c) {
      if (*c != '{') continue;
      const std::size_t value = *++c == '}' ? next++ : static_cast<std::size_t>(*c++ - '0');
      if (value >= Values || *c != '}') throw "there is no such value";
    }
  }
  std::string_view text;
};
std::string FormatLine(std::string_view line, std::span<const std::string> values);

template <class T>
const T& ToSent(const T& value) { return value; }
inline std::string ToSent(const TextMap& texts) { return ToString(texts); }
template <JsonRecord T>
std::string ToSent(const std::optional<T>& record) {
  if (!record) throw std::invalid_argument("the record is missing");
  return ToString(*record);
}

template <class T>
std::string ToLogged(const T& value) {
  if constexpr (std::is_same_v<T, bool>) return value ? "True" : "False";
  else if constexpr (TabledEnum<T>) return NameOf(value);
  else if constexpr (std::is_enum_v<T>) return std::to_string(static_cast<int32_t>(value));
  else if constexpr (std::is_arithmetic_v<T>) return JsonConversion::Write(value, true).Dump();
  else return value;
}
inline std::string ToLogged(const Text& text) { return text.value_or(""); }

}  // namespace VornDetail

template <class Signature>
struct VornOperation;

template <class R, class... Args>
struct VornOperation<R(Args...)> {
  static constexpr bool HasAnswer = !std::is_void_v<R>;
  static constexpr bool GivesRecord = HasAnswer && !std::is_same_v<R, Text> && !std::is_scalar_v<R>;
  using Failure = std::conditional_t<std::is_same_v<R, Text>, std::optional<std::string_view>,
                                     std::conditional_t<HasAnswer && !GivesRecord, R, std::monostate>>;

  const char* function;
  const char* name;
  VornDetail::LogLine<HasAnswer && sizeof...(Args) == 0 ? 1 : sizeof...(Args)> line = "";
  Failure failure{};
  const char* failed = " with unknown error = \n";

  R operator()(Args... args) const {
    try {
      return Call(VornDetail::ToSent(args)...);
    } catch (const std::exception& e) {
      VornLog::LogError(std::string(name) + failed + e.what() + "\n" + StackText(e));
    }
    if constexpr (GivesRecord) return {};
    else if constexpr (HasAnswer) return R(failure);
  }

 private:
  R Call(const auto&... sent) const {
    if constexpr (HasAnswer && sizeof...(sent) == 0) {
      const auto answer = VornLibrary.Call<std::conditional_t<GivesRecord, Text, R>>(function);
      Log(answer);
      if constexpr (!GivesRecord) return answer;
      else return answer.value_or("").empty() ? R() : R(ReadRecord<typename R::value_type>(answer));
    } else {
      Log(sent...);
      return VornLibrary.Call<R>(function, sent...);
    }
  }
  void Log(const auto&... values) const {
    const std::vector<std::string> texts{VornDetail::ToLogged(values)...};
    if (!line.text.empty()) VornLog::Log(VornDetail::FormatLine(line.text, texts));
  }
};

}  // namespace Talvo
