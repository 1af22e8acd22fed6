#include "publisher/sdk/JsonSerializable.h"

#include <charconv>
#include <cmath>

#include "platform/data/Words.h"

namespace Talvo {

std::string ToString(const TextMap& texts) {
  JsonObject object;
  for (const auto& [key, text] : texts) object.emplace_back(key, text);
  return JsonValue(object).Dump();
}

namespace JsonConversion {
namespace {

template <class T>
T Parsed(const std::string& text) {
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) throw std::invalid_argument("a text is not a number");
  return number;
}

}  // namespace

std::int64_t ToInteger(const JsonValue& value, std::int64_t least, std::int64_t most) {
  std::int64_t whole;
  if (const auto* number = value.As<std::int64_t>()) {
    whole = *number;
  } else if (const auto* text = value.As<std::string>()) {
    whole = Parsed<std::int64_t>(*text);
  } else {
    const double nearest = std::nearbyint(ToNumber(value));
    if (!(nearest >= -0x1p63 && nearest < 0x1p63)) throw std::out_of_range("a number is too large");
    whole = static_cast<std::int64_t>(nearest);
  }
  if (whole < least || whole > most) throw std::out_of_range("a number is too large");
  return whole;
}

double ToNumber(const JsonValue& value) {
  if (const auto* number = value.As<double>()) return *number;
  if (const auto* number = value.As<std::int64_t>()) return static_cast<double>(*number);
  if (const auto* flag = value.As<bool>()) return *flag;
  if (const auto* text = value.As<std::string>()) return Parsed<double>(*text);
  throw std::invalid_argument("expected a number");
}

bool ToFlag(const JsonValue& value) {
  const auto* text = value.As<std::string>();
  if (!text) return ToNumber(value) != 0;
  if (EqualIgnoringCase(*text, "true")) return true;
  if (EqualIgnoringCase(*text, "false")) return false;
  throw std::invalid_argument("a text is neither true nor false");
}

Text ToText(const JsonValue& value) {
  if (value.IsNull()) return {};
  if (const auto* text = value.As<std::string>()) return *text;
  if (const auto* flag = value.As<bool>()) return *flag ? "True" : "False";
  if (value.As<JsonList>() || value.As<JsonObject>()) throw std::invalid_argument("expected a text");
  return value.Dump();
}

double Widened(float value) {
  char text[32];
  const char* end = std::to_chars(text, text + sizeof text, value).ptr;
  double wide = value;
  std::from_chars(text, end, wide);
  return wide;
}

}  // namespace JsonConversion
}  // namespace Talvo
