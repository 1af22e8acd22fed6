#pragma once
// One list of an object's saved values, by key, that serves both reading and writing:
//
//   void Lamp::ListSaved(SavedFields& saved) {
//     saved("Lit", m_Lit);
//     saved("Power", m_Power);
//   }
//
// Read, a missing key gives false, 0 or "", and is added with it.

#include <string>
#include <string_view>
#include <type_traits>

#include "platform/data/Json.h"
#include "platform/math/Math.h"

namespace Talvo {

class SavedFields {
 public:
  enum class Way { Read, Write };
  SavedFields(platform::Json& object, Way way) : m_Object(object), m_Way(way) {}

  Way GetWay() const { return m_Way; }
  bool IsReading() const { return m_Way == Way::Read; }

  void operator()(std::string_view key, bool& value);
  void operator()(std::string_view key, int& value);
  void operator()(std::string_view key, float& value);
  void operator()(std::string_view key, std::string& value);
  void operator()(const std::string& key, platform::Vector3& value);   // as keyX, keyY and keyZ
  void operator()(const std::string& key, platform::Color& value);     // as key_R, key_G, key_B and key_A
  template <class E>
    requires std::is_enum_v<E>
  void operator()(std::string_view key, E& value) {
    int number = static_cast<int>(value);
    (*this)(key, number);
    value = static_cast<E>(number);
  }

 private:
  template <class T, class Read>
  void Exchange(std::string_view key, T& value, Read read);

  platform::Json& m_Object;
  Way m_Way;
};

}  // namespace Talvo
