#pragma once
// Turns scene and template files into objects, a part in each frame where a whole scene would stall it.

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/data/Fields.h"

namespace platform {

class Scene;

// Builds the objects of one file. Nothing is active before the caller activates the roots.
class ObjectBuilder : public ReadContext {
 public:
  // `scene` is none for a template. A tolerant builder logs what is wrong in an object and goes on.
  ObjectBuilder(std::string file, Json data, Scene* scene, bool tolerant);

  bool Continue(int pieces);   // true when all is built
  float Progress() const;
  const std::vector<SceneObject*>& Roots() const { return m_Roots; }

  SceneObject* FindObject(const std::string& reference) override;
  SceneObject* FindById(const std::string& id);

 private:
  struct ToRead {
    Component* component;
    const Json* data;
  };
  void Build(const Json& data, SceneObject* parent, SceneObject* existing);
  struct Inherited {   // what an object has from its template, and its data has not changed yet
    SceneObject& object;
    std::vector<Component*> components;
    std::vector<SceneObject*> children;
  };
  void BuildComponent(const std::string& name, const Json& data, Inherited& inherited);
  SceneObject& Template(const std::string& reference) const;
  template <class F>
  void Try(F&& f);

  Json m_Data;
  Scene* m_Scene;
  bool m_Tolerant;
  const Json* m_List = nullptr;
  std::size_t m_NextRoot = 0, m_NextRead = 0;
  std::vector<ToRead> m_ToRead;
  std::vector<SceneObject*> m_Roots;
  std::unordered_map<std::string, SceneObject*> m_Ids;
};

namespace SceneLoader {
void Continue();   // once a frame
void Reset();
}  // namespace SceneLoader

}  // namespace platform
