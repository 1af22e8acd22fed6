#pragma once
// One list of fields for each class. It serves level data, copies of templates and inspection.
//
//   struct Blink { float Seconds = 1; Color Tint; RECORD(Blink); };          a record: plain data inside a component
//   class Lamp : public Component { COMPONENT(Lamp, Component); ... };       a component (Component.h)
//
// and in the source file, each member named once, private ones too:
//
//   FIELDS(Blink, Seconds, Tint);
//   FIELDS(Lamp, m_Blink, m_Door, m_Targets);
//
// Data need not keep to upper and lower case in the names of fields. Where a name is taken, an underscore follows it in
// the code alone: the member `Type_` is "Type" in data. Operations.h tells what else data may name.
//
// A record whose class the data chooses ({"type": "Wait", "Seconds": 2}) is held by a std::shared_ptr to its base:
//
//   class Step : public VariantRecord { VARIANT(Step, VariantRecord); public: virtual void Run() = 0; };
//   class Wait : public Step { VARIANT(Wait, Step); public: void Run() override; float Seconds = 1; };
//
// A class with `void Check(ReadContext&)` is asked after each reading whether its fields go together.
//
// A field may be a number, bool, string, enum with a table, vector, colour, curve, record, shared record, asset,
// argument of an operation, Ref to an object or a component (by class or interface), or a std::vector, std::array or
// std::optional of these. A record that has one field, beside those of its base, may be written as that field's value
// alone.

#include <array>
#include <cstddef>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <variant>
#include <vector>

#include "platform/Ref.h"
#include "platform/data/Enum.h"
#include "platform/data/Json.h"
#include "platform/math/Math.h"

namespace platform {

class Component;
class SceneObject;
class TypeInfo;
namespace detail {
struct ComponentTraits;
}

// What reading a value may need from its surroundings.
class ReadContext {
 public:
  virtual ~ReadContext() = default;
  // "#id" inside the file, or "path.json" for a template (the path's root, or path.json#id).
  virtual SceneObject* FindObject(const std::string& reference) = 0;
  [[noreturn]] void Fail(const std::string& what) const;   // DataError naming file, object and field

  struct Step {   // names the place while a nested value is read
    Step(ReadContext& c, std::string name) : context(c) { c.m_Path.push_back(std::move(name)); }
    ~Step() { context.m_Path.pop_back(); }
    ReadContext& context;
  };

 protected:
  std::vector<std::string> m_Path;
};

// Objects and components of an original mapped to those of its copy.
class CopyMap {
 public:
  virtual ~CopyMap() = default;
  virtual Entity* Find(Entity* original) const = 0;   // the entity itself when it is not part of the copy
};

// The operations on one C++ type that fields need, with the type erased.
struct ValueType {
  void (*read)(void* value, const Json& data, ReadContext& context);
  void (*write)(const void* value, Json& data);              // references are written as names, for inspection
  void (*copy)(void* to, const void* from, const CopyMap& map);
};
template <class T>
const ValueType& ValueTypeOf();

struct Field {
  std::string_view name;
  std::size_t offset;
  const ValueType* type;
};

// What data hands to an operation. An argument that it leaves out is 0, false, "" or none.
using Argument = std::variant<std::monostate, bool, double, std::string, Ref<SceneObject>>;

class VariantRecord;

class TypeInfo {
 public:
  const char* name = "";
  const TypeInfo* base = nullptr;
  std::vector<Field> fields;                 // of this class alone
  detail::ComponentTraits* component = nullptr;   // none for records
  std::shared_ptr<VariantRecord> (*makeVariant)() = nullptr;   // none for other and for abstract types
  void (*check)(void* object, ReadContext& context) = nullptr;

  bool IsA(const TypeInfo& other) const {
    for (const TypeInfo* t = this; t; t = t->base)
      if (t == &other) return true;
    return false;
  }
  const Field* FindField(std::string_view field) const;

  // Missing keys leave the member as it is; an unknown key is an error. `skip` names keys that the caller reads.
  void Read(void* object, const Json& data, ReadContext& context, std::initializer_list<std::string_view> skip = {}) const;
  void Write(const void* object, Json& data) const;
  void Copy(void* to, const void* from, const CopyMap& map) const;
};

const TypeInfo* FindType(std::string_view name);   // none when no such component or record is known

class VariantRecord {
 public:
  using BaseType = void;
  static const TypeInfo& StaticType();
  virtual ~VariantRecord() = default;
  virtual const TypeInfo& Type() const = 0;
};

// ---------------------------------------------------------------------------------------------------------------
// What follows is the machinery behind the macros.

namespace detail {

template <class T>
concept Reflected = requires { { T::StaticType() } -> std::same_as<const TypeInfo&>; };
template <class T>
concept LoadedAsset = requires(const std::string& path) { { T::Load(path) } -> std::same_as<std::shared_ptr<T>>; };

std::string DescribeEntity(const Entity* entity);
std::shared_ptr<void> CachedAsset(const std::type_info& type, const std::string& path,
                                  std::shared_ptr<void> (*load)(const std::string& path));

double ReadNumber(const Json& data, ReadContext& context);
void ReadNumbers(const Json& data, ReadContext& context, float* out, int least, int most);
std::int32_t ReadEnum(const Json& data, ReadContext& context, const EnumTable& table);
std::string ReadReference(const Json& data, ReadContext& context);
using Fits = bool (*)(Component& component);
Entity& ReadEntity(const Json& data, ReadContext& context);         // an object, or a component whose type is named
SceneObject& ReadObject(const Json& data, ReadContext& context);
Component& ReadComponent(const Json& data, ReadContext& context, Fits fits);   // the only one that fits
Component* FindComponent(SceneObject* object, Fits fits);                      // the first one; none without an object
std::string ItemPlace(const Json& item, std::size_t index);   // how errors name an item of a list
Json NumbersToJson(const float* values, int count);

template <class B = void>
struct BaseOf {
  using type = B;
};

// Specialise this for further types.
template <class T>
struct Value;

template <class T>
  requires std::is_arithmetic_v<T>
struct Value<T> {
  static void Read(T& v, const Json& d, ReadContext& c) {
    if constexpr (std::is_same_v<T, bool>) {
      if (d.GetKind() != Json::Kind::Bool) c.Fail("expected true or false");
      v = d.ToBool();
    } else {
      double number = ReadNumber(d, c);
      if constexpr (std::is_integral_v<T>) {
        if (number != std::trunc(number) || number < static_cast<double>(std::numeric_limits<T>::min()) ||
            number > static_cast<double>(std::numeric_limits<T>::max()))
          c.Fail("expected a whole number in range");
      }
      v = static_cast<T>(number);
    }
  }
  static void Write(const T& v, Json& d) {
    if constexpr (std::is_same_v<T, bool>) d = Json(v);
    else d = Json(static_cast<double>(v));
  }
  static void Copy(T& to, const T& from, const CopyMap&) { to = from; }
};

template <class T>
  requires std::is_enum_v<T>
struct Value<T> {
  static void Read(T& v, const Json& d, ReadContext& c) {
    static_assert(TabledEnum<T>, "an enum that data may set has a table");
    v = static_cast<T>(ReadEnum(d, c, GetEnumTable(T{})));
  }
  static void Write(const T& v, Json& d) {
    const std::string& name = NameOf(v);
    d = name.empty() ? Json(static_cast<double>(v)) : Json(name);
  }
  static void Copy(T& to, const T& from, const CopyMap&) { to = from; }
};

template <>
struct Value<std::string> {
  static void Read(std::string& v, const Json& d, ReadContext& c) {
    if (!d.IsString()) c.Fail("expected a text");
    v = d.ToString();
  }
  static void Write(const std::string& v, Json& d) { d = Json(v); }
  static void Copy(std::string& to, const std::string& from, const CopyMap&) { to = from; }
};

// null, true, 2 or "text"; "#id" is an object.
template <>
struct Value<Argument> {
  static void Read(Argument& v, const Json& d, ReadContext& c);
  static void Write(const Argument& v, Json& d);
  static void Copy(Argument& to, const Argument& from, const CopyMap& m);
};

// Types that are a few floats in a row are written as an array of them.
template <class T, int Least, int Most>
struct FloatsValue {
  static void Read(T& v, const Json& d, ReadContext& c) { ReadNumbers(d, c, &First(v), Least, Most); }
  static void Write(const T& v, Json& d) { d = NumbersToJson(&First(const_cast<T&>(v)), Most); }
  static void Copy(T& to, const T& from, const CopyMap&) { to = from; }
  static float& First(T& v) { return *reinterpret_cast<float*>(&v); }
};
template <> struct Value<Vector2> : FloatsValue<Vector2, 2, 2> {};
template <> struct Value<Vector3> : FloatsValue<Vector3, 2, 3> {};
template <> struct Value<Vector4> : FloatsValue<Vector4, 4, 4> {};
template <> struct Value<Rect> : FloatsValue<Rect, 4, 4> {};
template <> struct Value<Bounds> : FloatsValue<Bounds, 4, 4> {};
template <> struct Value<Range> : FloatsValue<Range, 2, 2> {
  static void Read(Range& v, const Json& d, ReadContext& c) {
    if (d.IsArray()) return FloatsValue::Read(v, d, c);
    Value<float>::Read(v.min, d, c);
    v.max = v.min;
  }
};
template <> struct Value<Color> : FloatsValue<Color, 3, 4> {   // [r, g, b] is opaque
  static void Read(Color& v, const Json& d, ReadContext& c) {
    v.a = 1;
    FloatsValue::Read(v, d, c);
  }
};
template <> struct Value<Quaternion> {   // a single number is an angle about z; three are Euler angles
  static void Read(Quaternion& v, const Json& d, ReadContext& c);
  static void Write(const Quaternion& v, Json& d) { d = NumbersToJson(&v.x, 4); }
  static void Copy(Quaternion& to, const Quaternion& from, const CopyMap&) { to = from; }
};

template <class T>
  requires(Reflected<T> && !std::is_base_of_v<Entity, T>)
struct Value<T> {
  static void Read(T& v, const Json& d, ReadContext& c) { T::StaticType().Read(&v, d, c); }
  static void Write(const T& v, Json& d) { T::StaticType().Write(&v, d); }
  static void Copy(T& to, const T& from, const CopyMap& m) {
    if constexpr (std::is_copy_assignable_v<T>) to = from;
    T::StaticType().Copy(&to, &from, m);
  }
};

template <class T>
struct Value<std::vector<T>> {
  static void Read(std::vector<T>& v, const Json& d, ReadContext& c) {
    if (!d.IsArray() && !std::is_same_v<T, Argument>) c.Fail("expected a list");
    v.clear();
    if constexpr (std::is_same_v<T, Argument>)
      if (!d.IsArray()) return Value<T>::Read(v.emplace_back(), d, c);   // one may stand alone
    v.resize(d.Size());
    for (std::size_t i = 0; i < v.size(); ++i) {
      ReadContext::Step step(c, ItemPlace(d[i], i));
      if constexpr (std::is_same_v<T, bool>) v[i] = d[i].ToBool();
      else Value<T>::Read(v[i], d[i], c);
    }
  }
  static void Write(const std::vector<T>& v, Json& d) {
    d = Json::Array();
    for (const auto& item : v) Value<T>::Write(item, d.Add({}));
  }
  static void Copy(std::vector<T>& to, const std::vector<T>& from, const CopyMap& m) {
    if constexpr (std::is_same_v<T, bool>) {
      to = from;
    } else {
      to.clear();
      to.resize(from.size());
      for (std::size_t i = 0; i < from.size(); ++i) Value<T>::Copy(to[i], from[i], m);
    }
  }
};

template <class T, std::size_t N>
struct Value<std::array<T, N>> {
  static void Read(std::array<T, N>& v, const Json& d, ReadContext& c) {
    if (!d.IsArray() || d.Size() > N) c.Fail("expected a list of at most " + std::to_string(N));
    for (std::size_t i = 0; i < d.Size(); ++i) {
      ReadContext::Step step(c, ItemPlace(d[i], i));
      Value<T>::Read(v[i], d[i], c);
    }
  }
  static void Write(const std::array<T, N>& v, Json& d) {
    d = Json::Array();
    for (const T& item : v) Value<T>::Write(item, d.Add({}));
  }
  static void Copy(std::array<T, N>& to, const std::array<T, N>& from, const CopyMap& m) {
    for (std::size_t i = 0; i < N; ++i) Value<T>::Copy(to[i], from[i], m);
  }
};

template <class T>
struct Value<std::optional<T>> {
  static void Read(std::optional<T>& v, const Json& d, ReadContext& c) {
    if (d.IsNull()) return v.reset();
    if (!v) v.emplace();
    Value<T>::Read(*v, d, c);
  }
  static void Write(const std::optional<T>& v, Json& d) {
    if (v) Value<T>::Write(*v, d);
    else d = Json();
  }
  static void Copy(std::optional<T>& to, const std::optional<T>& from, const CopyMap& m) {
    if (!from) return to.reset();
    to.emplace();
    Value<T>::Copy(*to, *from, m);
  }
};

// Of the class that data chose, each holder its own.
void ReadVariant(std::shared_ptr<VariantRecord>& v, const TypeInfo& base, const Json& d, ReadContext& c);
std::shared_ptr<VariantRecord> CopyVariant(const VariantRecord* from, const CopyMap& m);
void WriteVariant(const VariantRecord* v, Json& d);

template <class T>
  requires std::is_base_of_v<VariantRecord, T>
struct Value<std::shared_ptr<T>> {
  static void Read(std::shared_ptr<T>& v, const Json& d, ReadContext& c) {
    std::shared_ptr<VariantRecord> record;
    ReadVariant(record, T::StaticType(), d, c);
    v = std::static_pointer_cast<T>(record);
  }
  static void Write(const std::shared_ptr<T>& v, Json& d) { WriteVariant(v.get(), d); }
  static void Copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& from, const CopyMap& m) {
    to = std::static_pointer_cast<T>(CopyVariant(from.get(), m));
  }
};

bool IsSharedRecord(const void* record);   // came from a file of its own
std::shared_ptr<void> SharedRecord(const TypeInfo& type, const std::string& path, std::shared_ptr<void> (*make)(),
                                   ReadContext& context);

// An asset (a class with a static Load(path)) is shared and named by its path; a record stands in place, or in a file
// of its own that all who name it share.
template <class T>
struct Value<std::shared_ptr<T>> {
  static void Read(std::shared_ptr<T>& v, const Json& d, ReadContext& c) {
    if (d.IsNull()) return v.reset();
    if constexpr (LoadedAsset<T>) {
      std::string path = ReadReference(d, c);
      try {
        v = std::static_pointer_cast<T>(CachedAsset(typeid(T), path, [](const std::string& p) -> std::shared_ptr<void> { return T::Load(p); }));
      } catch (const std::exception& e) {
        c.Fail(e.what());
      }
    } else if (d.IsString()) {
      v = std::static_pointer_cast<T>(SharedRecord(T::StaticType(), d.ToString(), []() -> std::shared_ptr<void> { return std::make_shared<T>(); }, c));
    } else {
      if (!v) v = std::make_shared<T>();
      Value<T>::Read(*v, d, c);
    }
  }
  static void Write(const std::shared_ptr<T>& v, Json& d) {
    if constexpr (Reflected<T>) {
      if (v) { Value<T>::Write(*v, d); return; }
    }
    d = Json();
  }
  static void Copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& from, const CopyMap& m) {
    if constexpr (Reflected<T> && !LoadedAsset<T>) {
      if (from && !IsSharedRecord(from.get())) {
        to = std::make_shared<T>();
        Value<T>::Copy(*to, *from, m);
        return;
      }
    }
    to = from;
  }
};

template <class T>
bool Is(Component& component) { return dynamic_cast<T*>(&component) != nullptr; }

template <class T>
struct Value<Ref<T>> {
  static void Read(Ref<T>& v, const Json& d, ReadContext& c) {
    v = nullptr;
    if (d.IsNull()) return;
    if constexpr (std::is_same_v<T, Entity>) v = &ReadEntity(d, c);
    else if constexpr (std::is_same_v<T, SceneObject>) v = &ReadObject(d, c);
    else v = dynamic_cast<T*>(&ReadComponent(d, c, Is<T>));
  }
  static void Write(const Ref<T>& v, Json& d) {
    const T* target = v.Get();
    d = target ? Json(DescribeEntity(dynamic_cast<const Entity*>(target))) : Json();
  }
  static void Copy(Ref<T>& to, const Ref<T>& from, const CopyMap& m) {
    T* target = from.Get();
    if (!target) { to = nullptr; return; }
    if constexpr (std::is_base_of_v<Entity, T>) to = static_cast<T*>(m.Find(target));
    else to = dynamic_cast<T*>(m.Find(dynamic_cast<Entity*>(target)));
  }
};

const TypeInfo& RegisterType(const TypeInfo& type);   // so that data finds it by name

// A field's name in data.
constexpr std::string_view NameInData(std::string_view member) {
  return member.ends_with('_') ? member.substr(0, member.size() - 1) : member;
}

}  // namespace detail

template <class T>
const ValueType& ValueTypeOf() {
  using V = detail::Value<T>;
  static constexpr ValueType type{
      [](void* v, const Json& d, ReadContext& c) { V::Read(*static_cast<T*>(v), d, c); },
      [](const void* v, Json& d) { V::Write(*static_cast<const T*>(v), d); },
      [](void* to, const void* from, const CopyMap& m) { V::Copy(*static_cast<T*>(to), *static_cast<const T*>(from), m); }};
  return type;
}

namespace detail {
template <class T>
struct ComponentTraits* MakeComponentTraits();   // Component.h

template <class T>
TypeInfo MakeType(const char* name, std::initializer_list<Field> fields) {
  TypeInfo type;
  type.name = name;
  if constexpr (requires { typename T::BaseType; }) {
    if constexpr (!std::is_void_v<typename T::BaseType>) type.base = &T::BaseType::StaticType();
  }
  type.fields = fields;
  if constexpr (std::is_base_of_v<Entity, T>) type.component = MakeComponentTraits<T>();
  if constexpr (std::is_base_of_v<VariantRecord, T> && !std::is_abstract_v<T>)
    type.makeVariant = []() -> std::shared_ptr<VariantRecord> { return std::make_shared<T>(); };
  if constexpr (requires(T& object, ReadContext& context) { object.Check(context); })
    type.check = [](void* object, ReadContext& context) { static_cast<T*>(object)->Check(context); };
  return type;
}
}  // namespace detail

}  // namespace platform

// Calls m(T, x) for each x, up to 256 of them.
#define PLATFORM_PARENS ()
#define PLATFORM_EXPAND(...) PLATFORM_EXPAND4(PLATFORM_EXPAND4(PLATFORM_EXPAND4(PLATFORM_EXPAND4(__VA_ARGS__))))
#define PLATFORM_EXPAND4(...) PLATFORM_EXPAND3(PLATFORM_EXPAND3(PLATFORM_EXPAND3(PLATFORM_EXPAND3(__VA_ARGS__))))
#define PLATFORM_EXPAND3(...) PLATFORM_EXPAND2(PLATFORM_EXPAND2(PLATFORM_EXPAND2(PLATFORM_EXPAND2(__VA_ARGS__))))
#define PLATFORM_EXPAND2(...) PLATFORM_EXPAND1(PLATFORM_EXPAND1(PLATFORM_EXPAND1(PLATFORM_EXPAND1(__VA_ARGS__))))
#define PLATFORM_EXPAND1(...) __VA_ARGS__
#define PLATFORM_EACH(m, T, ...) __VA_OPT__(PLATFORM_EXPAND(PLATFORM_EACH_(m, T, __VA_ARGS__)))
#define PLATFORM_EACH_(m, T, x, ...) m(T, x) __VA_OPT__(PLATFORM_EACH_AGAIN PLATFORM_PARENS(m, T, __VA_ARGS__))
#define PLATFORM_EACH_AGAIN() PLATFORM_EACH_
#define PLATFORM_JOIN_(a, b) a##b
#define PLATFORM_JOIN(a, b) PLATFORM_JOIN_(a, b)

#define PLATFORM_FIELD(T, x) {::platform::detail::NameInData(#x), offsetof(T, x), &::platform::ValueTypeOf<decltype(T::x)>()},

// In a record. The second argument names the record it extends.
#define RECORD(T, ...)                        \
 public:                                      \
  using BaseType = ::platform::detail::BaseOf<__VA_ARGS__>::type; \
  static const ::platform::TypeInfo& StaticType()

// In a record whose class data may choose.
#define VARIANT(T, Base)                                                            \
 public:                                                                            \
  using BaseType = Base;                                                            \
  static const ::platform::TypeInfo& StaticType();                                  \
  const ::platform::TypeInfo& Type() const override { return StaticType(); }        \
                                                                                    \
 private:

// In a source file, once for each record or component.
#define FIELDS(T, ...)                                                                            \
  const ::platform::TypeInfo& T::StaticType() {                                                   \
    static const ::platform::TypeInfo type =                                                      \
        ::platform::detail::MakeType<T>(#T, {PLATFORM_EACH(PLATFORM_FIELD, T, __VA_ARGS__)});     \
    return type;                                                                                  \
  }                                                                                               \
  [[maybe_unused]] static const ::platform::TypeInfo& PLATFORM_JOIN(s_Type, __COUNTER__) =        \
      ::platform::detail::RegisterType(T::StaticType())
