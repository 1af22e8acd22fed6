#pragma once
// The binary records of the publisher's game service and analytics. A record is plain data with a list of its fields, which
// cross one after the other, without tags or lengths of their own; integers with their highest byte first. The order of the
// fields is all that both sides agree on.
//
//   struct VoteItem : VerelBufferBase {
//     NAMED_FIELDS(VerelBufferBase, (int32_t, vote_id), (int32_t, count));
//   };

#include <concepts>
#include <cstdint>
#include <span>
#include <type_traits>
#include <vector>

#include "publisher/FieldList.h"

namespace Talvo {

struct VerelBufferBase : NoFields {};
template <class T>
concept VerelRecord = std::derived_from<T, VerelBufferBase>;

template <VerelRecord T> std::vector<std::uint8_t> Encode(const T& record);
template <VerelRecord T> bool Decode(T& record, std::span<const std::uint8_t> bytes);   // what a shorter answer lacks stays as it is

// Numbers, flags, enums, texts and records; lists and maps of them, with their count before them.
class VerelBufferWriter {
 public:
  template <class T>
  void Write(const T& value) {
    if constexpr (VerelRecord<T>) {
      T::EachField(value, [this](const char*, const char*, const auto& member) { Write(member); });
    } else if constexpr (std::is_enum_v<T>) {
      static_assert(sizeof value == sizeof(std::int32_t));
      Write(static_cast<std::int32_t>(value));
    } else if constexpr (std::is_integral_v<T>) {
      const auto bits = static_cast<std::uint64_t>(value);
      for (std::size_t i = sizeof value; i-- > 0;) m_Bytes.push_back(static_cast<std::uint8_t>(bits >> (8 * i)));
    } else if constexpr (requires { value.first; value.second; }) {
      Write(value.first);
      Write(value.second);
    } else {
      Write(static_cast<std::int32_t>(value.size()));
      for (const auto& item : value) Write(item);
    }
  }
  const std::vector<std::uint8_t>& GetBufferData() const { return m_Bytes; }
  void Reset() { m_Bytes.clear(); }   // keeps the memory

 private:
  std::vector<std::uint8_t> m_Bytes;
};

class VerelBufferReader {
 public:
  explicit VerelBufferReader(std::span<const std::uint8_t> bytes) : m_Bytes(bytes) {}

  bool IsEof() const { return m_Position == m_Bytes.size(); }
  bool HasFailed() const { return m_HasFailed; }   // a value or a list went on behind the end

  // Behind the end nothing is changed, but a flag becomes false. An empty text is as good as none, and changes nothing.
  template <class T>
  void Read(T& value) {
    if (m_HasFailed) return;
    if constexpr (VerelRecord<T>) {
      T::EachField(value, [this](const char*, const char*, auto& member) { Read(member); });
    } else if constexpr (std::is_enum_v<T>) {
      auto number = static_cast<std::int32_t>(value);
      Read(number);
      value = static_cast<T>(number);
    } else if constexpr (std::is_same_v<T, bool>) {
      std::uint8_t byte = 0;
      Read(byte);
      value = byte != 0;
    } else if constexpr (std::is_integral_v<T>) {
      if (IsEof()) return;
      std::uint64_t bits = 0;
      for (std::uint8_t byte : Take(sizeof value)) bits = bits << 8 | byte;
      if (!m_HasFailed) value = static_cast<T>(bits);
    } else if constexpr (requires { value.first; value.second; }) {
      Read(value.first);
      Read(value.second);
    } else {
      std::int32_t count = 0;
      Read(count);
      if constexpr (sizeof(typename T::value_type) == 1) {
        if (count < 1) return;
        const auto bytes = Take(static_cast<std::size_t>(count));
        if (!m_HasFailed) value.assign(bytes.begin(), bytes.end());
      } else {
        value.clear();
        for (; count > 0 && !m_HasFailed; --count) {
          if (IsEof()) m_HasFailed = true;   // else a few bytes could ask for any amount of memory
          else ReadItem(value);
        }
      }
    }
  }

 private:
  std::span<const std::uint8_t> Take(std::size_t count) {
    if (count > m_Bytes.size() - m_Position) {
      m_HasFailed = true;
      return {};
    }
    m_Position += count;
    return m_Bytes.subspan(m_Position - count, count);
  }
  template <class T>
  void ReadItem(std::vector<T>& list) { Read(list.emplace_back()); }
  template <class Map>
  void ReadItem(Map& map) {
    std::pair<typename Map::key_type, typename Map::mapped_type> item;
    Read(item);
    map.insert_or_assign(std::move(item.first), std::move(item.second));
  }

  std::span<const std::uint8_t> m_Bytes;
  std::size_t m_Position = 0;
  bool m_HasFailed = false;
};

template <VerelRecord T>
std::vector<std::uint8_t> Encode(const T& record) {
  VerelBufferWriter writer;
  writer.Write(record);
  return writer.GetBufferData();
}
template <VerelRecord T>
bool Decode(T& record, std::span<const std::uint8_t> bytes) {
  VerelBufferReader reader(bytes);
  reader.Read(record);
  return !reader.HasFailed();
}

}  // namespace Talvo
