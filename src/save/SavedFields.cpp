/*
 * Moves values between an object's members and its Json tree, in the direction chosen at
 * construction. The scalar overloads go through Exchange, while vectors and colours are split into
 * floats that come back through the float overload.
 */
#include "save/SavedFields.h"

namespace Talvo {

using platform::Json;

// `read` points to the Json member function for T and is used only when reading.
template <class T, class Read>
void SavedFields::Exchange(std::string_view key, T& value, Read read) {
  if (IsReading()) value = (m_Object.*read)(key);
  else m_Object.Set(key, value);
}

void SavedFields::operator()(std::string_view key, bool& value) { Exchange(key, value, &Json::AsBool); }
void SavedFields::operator()(std::string_view key, int& value) { Exchange(key, value, &Json::AsInt); }
void SavedFields::operator()(std::string_view key, float& value) { Exchange(key, value, &Json::AsFloat); }
void SavedFields::operator()(std::string_view key, std::string& value) { Exchange(key, value, &Json::AsString); }

void SavedFields::operator()(const std::string& key, platform::Vector3& value) {
  (*this)(key + "X", value.x);
  (*this)(key + "Y", value.y);
  (*this)(key + "Z", value.z);
}

void SavedFields::operator()(const std::string& key, platform::Color& value) {
  (*this)(key + "_R", value.r);
  (*this)(key + "_G", value.g);
  (*this)(key + "_B", value.b);
  (*this)(key + "_A", value.a);
}

}  // namespace Talvo
