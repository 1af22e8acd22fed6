/*
 * Reads, writes and copies values whose kind is known only at run time. A variant record is stored
 * as an object whose "type" names its TypeInfo, which then makes the record and handles its
 * fields; an Argument takes its kind from the JSON value itself.
 */
#include "platform/data/Fields.h"
#include "platform/scene/SceneObject.h"

namespace platform {

const TypeInfo& VariantRecord::StaticType() {
  static const TypeInfo type = [] {
    TypeInfo t;
    t.name = "VariantRecord";
    return t;
  }();
  return type;
}

namespace detail {

void ReadVariant(std::shared_ptr<VariantRecord>& v, const TypeInfo& base, const Json& d, ReadContext& c) {
  v = nullptr;
  if (d.IsNull()) return;
  const Json* name = d.IsObject() ? d.Find("type") : nullptr;
  // Fail must not return: the lines below use `name` and `type` unchecked.
  if (!name) c.Fail(std::string("expected a ") + base.name + " with its \"type\"");
  const TypeInfo* type = FindType(name->ToString());
  // The type must exist, be one that can be made, and derive from the base that the field asks
  // for.
  if (!type || !type->makeVariant || !type->IsA(base))
    c.Fail("there is no " + std::string(base.name) + " \"" + name->ToString() + "\"");
  v = type->makeVariant();
  ReadContext::Step step(c, type->name);
  type->Read(v.get(), d, c, {"type"});
}

// Makes the copy from the record's own run-time type, so a derived one keeps its fields.
std::shared_ptr<VariantRecord> CopyVariant(const VariantRecord* from, const CopyMap& m) {
  if (!from) return nullptr;
  std::shared_ptr<VariantRecord> to = from->Type().makeVariant();
  from->Type().Copy(to.get(), from, m);
  return to;
}

void WriteVariant(const VariantRecord* v, Json& d) {
  if (!v) {
    d = Json();
    return;
  }
  v->Type().Write(v, d);
  // Set last, so the name stands whatever the fields wrote; Set also makes an object of `d` if it
  // is none yet.
  d.Set("type", v->Type().name);
}

void Value<Argument>::Read(Argument& v, const Json& d, ReadContext& c) {
  switch (d.GetKind()) {
    case Json::Kind::Null: v = {}; break;
    case Json::Kind::Bool: v = d.ToBool(); break;
    case Json::Kind::Number: v = d.ToDouble(); break;
    case Json::Kind::String:
      // A leading "#" marks a reference to a scene object; other strings stay text.
      if (d.ToString().starts_with('#')) Value<Ref<SceneObject>>::Read(v.emplace<Ref<SceneObject>>(), d, c);
      else v = d.ToString();
      break;
    default: c.Fail("expected a single value");
  }
}

void Value<Argument>::Write(const Argument& v, Json& d) {
  if (auto* flag = std::get_if<bool>(&v)) d = Json(*flag);
  else if (auto* number = std::get_if<double>(&v)) d = Json(*number);
  else if (auto* text = std::get_if<std::string>(&v)) d = Json(*text);
  else if (auto* object = std::get_if<Ref<SceneObject>>(&v)) Value<Ref<SceneObject>>::Write(*object, d);
  else d = Json();
}

void Value<Argument>::Copy(Argument& to, const Argument& from, const CopyMap& m) {
  // Brings over the kind and plain values; a reference is then copied again by its own rule, which
  // gets the copy map.
  to = from;
  if (auto* object = std::get_if<Ref<SceneObject>>(&from))
    Value<Ref<SceneObject>>::Copy(std::get<Ref<SceneObject>>(to), *object, m);
}

}  // namespace detail
}  // namespace platform
