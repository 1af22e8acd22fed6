#pragma once
// Records that cross to the publisher's libraries as JSON text. A record is plain data with a list of its fields:
// numbers, flags, texts, records and lists, of which the last three may be missing.

#include <concepts>
#include <limits>
#include <map>
#include <stdexcept>

#include "platform/data/JsonValue.h"
#include "platform/system/NativeLibrary.h"
#include "publisher/FieldList.h"

namespace Talvo {

using namespace platform;

using Text = MaybeText;   // where labels of the interface are meant too, those are ::platform::Text

struct JsonSerializable : NoFields {};
template <class T>
using ListOf = std::optional<std::vector<T>>;
using TextMap = std::map<std::string, std::string>;

template <class T>
concept JsonRecord = std::derived_from<T, JsonSerializable>;

template <JsonRecord T> void Fill(T& record, const JsonValue& value);   // missing keys leave a member as it is
template <JsonRecord T> T ReadRecord(const Text& json);                 // throws unless it is an object that fits
template <JsonRecord T> JsonValue OskelJsonDict(const T& record);       // by key, without what is missing
template <JsonRecord T> JsonValue JsonDict(const T& record);            // by the members' own names
template <JsonRecord T> std::string ToString(const T& record) { return OskelJsonDict(record).Dump(); }
template <JsonRecord T> std::string ToJsonString(const T& record) { return JsonDict(record).Dump(); }
std::string ToString(const TextMap& texts);

// --- machinery --------------------------------------------------------------------------------------------------

namespace JsonConversion {

// Each throws when the value cannot be made one; the errors never quote it, for it may be a secret.
std::int64_t ToInteger(const JsonValue& value, std::int64_t least, std::int64_t most);
double ToNumber(const JsonValue& value);
bool ToFlag(const JsonValue& value);
Text ToText(const JsonValue& value);
double Widened(float value);   // 0.1 stays 0.1

template <class T>
void Read(T& member, const JsonValue& value) {
  if constexpr (std::is_same_v<T, bool>) member = ToFlag(value);
  else if constexpr (std::is_integral_v<T>) member = static_cast<T>(ToInteger(value, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  else if constexpr (std::is_floating_point_v<T>) member = static_cast<T>(ToNumber(value));
  else if constexpr (std::is_same_v<T, std::string>) member = ToText(value).value_or("");
  else Fill(member, value);
}
inline void Read(Text& member, const JsonValue& value) { member = ToText(value); }
template <JsonRecord T>
void Read(std::optional<T>& member, const JsonValue& value) {
  T record;
  Fill(record, value);
  member = std::move(record);
}
template <class T>
void Read(std::optional<std::vector<T>>& member, const JsonValue& value) {
  const JsonList* items = value.As<JsonList>();
  if (!items || member) return;
  member.emplace(items->size());
  for (std::size_t i = 0; i < items->size(); ++i) Read((*member)[i], (*items)[i]);
}

template <class T>
JsonValue Write(const T& member, bool byKey) {
  if constexpr (JsonRecord<T>) return byKey ? OskelJsonDict(member) : JsonDict(member);
  else if constexpr (std::is_same_v<T, bool>) return member;
  else if constexpr (std::is_integral_v<T>) return static_cast<std::int64_t>(member);
  else if constexpr (std::is_same_v<T, float>) return Widened(member);
  else return member;
}
template <class T>
JsonValue Write(const std::vector<T>& list, bool byKey) {   // a record in a list crosses as the text of its JSON
  JsonList items;
  for (const T& item : list) {
    if constexpr (JsonRecord<T>) items.emplace_back(ToString(item));
    else items.push_back(Write(item, byKey));
  }
  return items;
}
template <class T>
JsonValue Write(const std::optional<T>& member, bool byKey) { return member ? Write(*member, byKey) : JsonValue(); }

template <JsonRecord T>
JsonValue Dictionary(const T& record, bool byKey) {
  JsonObject object;
  T::EachField(record, [&](const char* key, const char* name, const auto& member) {
    JsonValue value = Write(member, byKey);
    if (!value.IsNull()) object.emplace_back(byKey ? key : name, std::move(value));
  });
  return object;
}

}  // namespace JsonConversion

template <JsonRecord T>
void Fill(T& record, const JsonValue& value) {
  if (value.IsNull()) throw std::invalid_argument("json cannot be null");
  if (!value.As<JsonObject>()) throw std::invalid_argument("we take Dictionary<string,object> only");
  T::EachField(record, [&](const char* key, const char*, auto& member) {
    if (const JsonValue* found = value.Find(key)) JsonConversion::Read(member, *found);
  });
}
template <JsonRecord T>
T ReadRecord(const Text& json) {
  T record;
  Fill(record, JsonValue::Parse(json.value_or("")));
  return record;
}
template <JsonRecord T>
JsonValue OskelJsonDict(const T& record) { return JsonConversion::Dictionary(record, true); }
template <JsonRecord T>
JsonValue JsonDict(const T& record) { return JsonConversion::Dictionary(record, false); }

}  // namespace Talvo
