#include "save/SavedFields.h"

namespace Talvo {

using platform::Json;

template <class T, class Read>
void SavedFields::Exchange(std::string_view key, T& value, Read read) {
  if (IsReading()) value = (m_Object.*read)(key);
  else m_Object.Set(key, value);
}

void SavedFields::operator()(std::string_view key, bool& value) { Exchange(key, value, &Json::AsBool); }
void SavedFields::operator()(std::string_view key, int& value) { Exchange(key, value, &Json::AsInt); }
void SavedFields::operator()(std::string_view key, float& value) { Exchange(key, value, &Json::AsFloat); }
void SavedFields::operator()(std::string_view key, std::string& value) { Exchange(key, value, &Json::AsString); }

}  // namespace Talvo
