#pragma once
// For records read from a file that stands outside every scene.

#include "platform/data/Fields.h"

namespace platform {

class FileContext : public ReadContext {
 public:
  explicit FileContext(const std::string& file) { m_Path.push_back(file); }
  SceneObject* FindObject(const std::string&) override { return nullptr; }
};

}  // namespace platform
